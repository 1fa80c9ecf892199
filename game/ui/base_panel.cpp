#include "game/ui/base_panel.h"

#include <algorithm>

#include "engine/base/lists.h"
#include "engine/core/frame.h"
#include "engine/screen/controls.h"
#include "game/core/mdebug.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/screen_parts.h"
#include "game/heroes/fight_team.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/cue_not_open.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(AnyPanel, fields(NotNeedReturn, NotNeedConsumeLable, dontSaveOnLoad, isWindow, function),
              calls(BaseReturn, HidePanelSelf, HidePanel, InterfaceJump, SetPanelLayer, RotateModelParent, BaseDebug))

// A box that a panel shows over itself. Going back closes it first: `back` is what its own button does.
struct InnerBox : Component {
    Event<> back;
    DESCRIBE(InnerBox, fields(back))
};

static Ref<UIManagerBase> ui() { return UIManagerBase::Instances(); }

// ---- Its life -----------------------------------------------------------------------------------------------------

void AnyPanel::onCreated() {
    if (auto id = enumValue<PanelName>(object()->name())) CurrentPanelName = *id;
    else logError("no panel is called " + object()->name());
    auto& dropped = UIManagerBase::beDestroyPanel.get();
    if (dontSaveOnLoad && !contains(dropped, CurrentPanelName)) dropped.push_back(CurrentPanelName);
    _OnPanelCreated();
}

static void showCurrencies() {
    auto& bar = ScreenParts::Instance()->ConsumeAndSetting;
    if (!bar) return;
    bool unwanted = CurrentPlay::isInGame;  // also while a hero enters, before the display comes
    forEach<AnyPanel>([&](AnyPanel& panel) { unwanted |= panel.NotNeedConsumeLable && panel.active(); });
    bar->setActive(!unwanted);
}

void AnyPanel::onEnabled() {
    if (!NotNeedReturn) {
        ui()->DeletePanel(CurrentPanelName);
        ui()->UIPanel.push_back(CurrentPanelName);
        bool ownWay = !function.authored.empty();
        UIManagerBase::action->push_back(
            {CurrentPanelName, ownWay ? Action<>(this, &AnyPanel::goOwnWay) : Action<>(this, &AnyPanel::goBack)});
    }
    if (NotNeedConsumeLable) showCurrencies();
    _OnPanelShown();
    if (!active()) return ui()->DeletePanel(CurrentPanelName);  // it has closed itself or led on: nobody has seen it
    if (!ui()->JudgeWindow(CurrentPanelName)) SendPageJumpManager::fromPanelName = CurrentPanelName;
    SetRedPoint();
}

// What it called for may have been taken in a window.
void AnyPanel::refreshScreenBelow() {
    auto& panels = ui()->Panel;
    auto screen = panels.find(ui()->GetCurrentOpenPanel());
    if (screen != panels.end() && screen->second && screen->second->shown())
        screen->second->get<AnyPanel>()->SetRedPoint();
}
void AnyPanel::onDisabled() {
    if (isEnding()) return;  // nothing follows a screen that closes with the game
    if (!NotNeedReturn) {
        auto& steps = UIManagerBase::action.get();
        auto mine =
            std::find_if(steps.begin(), steps.end(), [this](auto& step) { return step.id == CurrentPanelName; });
        if (mine != steps.end()) steps.erase(mine);
        if (ui()->JudgeWindow(CurrentPanelName)) ui()->DeletePanel(CurrentPanelName);
    }
    if (NotNeedConsumeLable) showCurrencies();
    _OnPanelHidden();
    if (ui()->JudgeWindow(CurrentPanelName)) refreshScreenBelow();
}

// ---- Ways to other screens ----------------------------------------------------------------------------------------

void AnyPanel::ShowPanel(PanelName target, bool openMask) {
    // A screen is hidden by the one that takes its place.
    bool makesRoom = ui()->JudgeWindow(CurrentPanelName) || target == CurrentPanelName;
    if (makesRoom && !ui()->JudgeWindow(target) && UIManagerBase::CanOpenPanel(target)) HidePanelSelf();
    ui()->OpenPanel(target, true, openMask);
}
void AnyPanel::leaveFor(PanelName target) {
    ShowPanel(target);
    if (!active()) ui()->DeletePanel(CurrentPanelName);
}
void AnyPanel::HidePanel(PanelName id) { ui()->HidePanel(id); }
void AnyPanel::HidePanelSelf() { ui()->HidePanel(CurrentPanelName); }
void AnyPanel::BaseReturn() { ui()->MyReturn(); }

void AnyPanel::InterfaceJump(PanelName target) {
    PanelName opens = CheckCondition(target);
    if (opens == PanelName::Null) return;
    DoThingsWhenJump(opens);
    ShowPanel(opens);
}

// Whoever was left like this isn't come back to: else two screens would lead to each other for ever.
void AnyPanel::goOwnWay() {
    Ref<AnyPanel> self(this);
    const PanelName id = CurrentPanelName;
    function();
    if (!self || !self->active()) ui()->DeletePanel(id);
}

// The screen that was shown before comes back. If the server is needed for it and can't be reached, the hub does.
void AnyPanel::goBack() {
    for (auto& choices : object()->allBelow<DropDown>())
        if (choices->close()) return;
    if (auto boxes = object()->allBelow<InnerBox>(); !boxes.empty()) return boxes.back()->back();
    auto manager = ui();
    PanelName id = CurrentPanelName;
    if (manager->JudgeWindow(id)) manager->HidePanel(id);
    else {
        const PanelName before = manager->screenBefore(id);
        if (before == PanelName::Null) MDebug::Log(id);  // nowhere to go: it stays
        else {
            PanelName target = UIManagerBase::CanOpenPanel(before) ? before : PanelName::MainPanel;
            manager->HidePanel(id);
            manager->OpenPanel(target);
            const bool hasClosedItself = !manager->JudgeHaveNormalPanel("");  // like an event that is over by now
            if (hasClosedItself) manager->OpenPanel(PanelName::MainPanel);
            manager->DeletePanel(id);
        }
    }
}

PanelName AnyPanel::CheckCondition(PanelName target) {
    auto& row = screenRow(target);
    if (row.freeJumps || (row.needsTeam && TutorialStepAnaly::TutorialPlaying)) return target;
    if (!isUnlocked(target)) return CueNotOFuntionManager::NoticeOf(target);
    if (!row.needsTeam) return target;
    if (!UIManagerBase::IsOnline()) {
        sayTip("没有网络连接，请重试！");
        return PanelName::Null;
    }
    return FightTeam::Instance()->HasFullTeam() ? target : PanelName::Null;
}
