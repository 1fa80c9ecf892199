#include "game/ui/ui_manager.h"

#include <algorithm>
#include <climits>

#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/core/frame.h"
#include "engine/core/template.h"
#include "engine/screen/leaving.h"
#include "engine/screen/screen.h"
#include "engine/screen/widget.h"
#include "engine/world/camera.h"
#include "game/core/mdebug.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_options.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/panel_layer.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"

Global<std::vector<UIManagerBase::BackStep>> UIManagerBase::action;
Global<std::vector<PanelName>> UIManagerBase::beDestroyPanel;
Global<int> UIManagerBase::getSeverTimeCounts;

DESCRIBE_TYPE(UIManagerBase, fields(NormalParent, PopUpParent))

using enum PanelName;
static Global<Ref<UIManagerBase>> current;

static constexpr int kWindowHeight = 100;  // in draw orders
static ObjectRef maskOf(const UIManagerBase& ui) { return ui.PopUpParent->child("mask"); }

Ref<UIManagerBase> UIManagerBase::Instances() {
    if (!current.get()) makeFrom("UI")->surviveScenes();
    return current;
}

void UIManagerBase::onCreated() {
    current = Ref<UIManagerBase>(this);
    for (ObjectRef root : {NormalParent, PopUpParent})
        for (auto& child : root->children())
            if (auto id = enumValue<PanelName>(child->name())) Panel[*id] = child;
}

// ---- Opening ------------------------------------------------------------------------------------------------------

void UIManagerBase::OpenPanel(PanelName id, bool Open, bool openMask) {
    if (isEnding()) return;  // a window that closes with the game leads nowhere
    if (!Panel.contains(id) && !hasTemplate(enumName(id))) return logError("there is no screen " + enumName(id));
    if (!CanOpenPanel(id)) return refuse();
    if (Open) SendPageJumpManager::Instance()->SendPageJump(id);
    ObjectRef panel = Panel.contains(id) ? Panel[id] : make(id);  // first: if it can't be made, the old one stays
    if (!Open) {
        // What is shown stays.
        HidePanel(id);
        return panel->prepare();
    }
    ObjectRef before;
    if (JudgeWindow(id)) raise(panel, openMask);
    else if ((before = JudgeHaveNormalPanel(enumName(id)))) HidePanel(*enumValue<PanelName>(before->name()));
    panel->show();
    if (panel && panel->active()) PlayBGM(id);
    else if (before && !JudgeHaveNormalPanel("")) before->show();  // it has closed itself: the player keeps a screen
}

ObjectRef UIManagerBase::make(PanelName id) {
    const std::string name = enumName(id);
    ObjectRef panel = copyOf(
        templateRoot(name),
        {.parent = JudgeWindow(id) ? PopUpParent : NormalParent, .name = name, .hidden = true, .before = [](Object& o) {
             o.stretch();
             o.setPosition({});
             o.setScale(1);
         }});
    Panel[id] = panel;
    return panel;
}

// The dimming mask lies right under the topmost window that wants it, and each further one 100 higher.
void UIManagerBase::raise(ObjectRef window, bool openMask) {
    ObjectRef mask = maskOf(*this);
    auto canvas = mask->get<Canvas>();
    auto layer = window->getOrAdd<ResetPanelLayer>();
    layer->overMask = openMask;
    layer->sharesMask = !openMask && mask->shown();
    if (!layer->sharesMask) {
        canvas->order += kWindowHeight;
        mask->toFront();
        mask->setActive(openMask);
    }
    layer->Layer = canvas->order + (layer->sharesMask ? kWindowHeight / 2 : 1);
    window->toFront();
    layer->SetLayer();
}

static bool dims(ObjectRef window) {
    auto layer = window->get<ResetPanelLayer>();
    return !layer || layer->overMask;
}

// The mask goes under the topmost window that dims what lies behind it: what lies above shares it.
void UIManagerBase::lowerMask() {
    ObjectRef mask = maskOf(*this);
    auto windows = filtered(PopUpParent->children(), [](auto& w) { return w->shown() && isWindowName(w->name()); });
    if (windows.empty()) {
        if (mask->shown()) fadeAway(mask);
        mask->hide();
        mask->get<Canvas>()->order = 0;
        return;
    }
    size_t owner = windows.size() - 1;
    for (size_t i = 0; i < windows.size(); i++)
        if (dims(windows[i])) owner = i;
    auto layer = windows[owner]->get<ResetPanelLayer>();
    mask->get<Canvas>()->order = layer ? layer->Layer - 1 : 0;
    mask->setActive(dims(windows[owner]));
    mask->toFront();
    for (size_t i = owner; i < windows.size(); i++) windows[i]->toFront();
}

static bool hidesMost(ObjectRef window) {
    constexpr float kMost = .7f;  // of the screen
    ObjectRef frame = window->shown() ? window->child("Frame") : ObjectRef();
    if (!frame) return false;
    const Vec2 size = frame->size(), screen = Screen::size();
    return size.x * size.y > kMost * screen.x * screen.y;
}

// A window may also have hidden its own object.
void UIManagerBase::onLateFrame() {
    ObjectRef mask = maskOf(*this);
    Camera::resting = mask->shown() && std::ranges::any_of(PopUpParent->children(), hidesMost);
    if ((mask->shown() || mask->get<Canvas>()->order) && JudgeHavePopUpWindow().empty()) lowerMask();
}

// ---- The screens that need the server -----------------------------------------------------------------------------

bool UIManagerBase::IsOnline() { return QKalvora::IsHaveInternet() && TimeDataManager::isServerTime; }

bool UIManagerBase::CanOpenPanel(PanelName id) {
    return !screenRow(id).needsServer || IsOnline() || TutorialStepAnaly::TutorialPlaying;
}

void UIManagerBase::refuse() {
    if (!QKalvora::IsHaveInternet()) return sayTip("需要打开网络！");
    if (getSeverTimeCounts >= 3) return sayTip("获取服务器时间失败");
    if (!TimeDataManager::isServerTime && getSeverTimeCounts == 0) {
        MDebug::LogError("正在获取服务器时间,请稍等!");
        QKalvora::Instance()->getPackageListData();
    } else {
        TimeDataManager::Instance()->GetTimeFromInternet(2);
    }
    sayTip("正在获取服务器时间,请稍等!");
    ++*getSeverTimeCounts;
}

// ---- Closing and going back ---------------------------------------------------------------------------------------

void UIManagerBase::HidePanel(PanelName id) {
    if (!Panel.contains(id) || !Panel[id]->shown()) return;
    if (!JudgeWindow(id)) return Panel[id]->hide();  // at once: its signs would hang over the next page
    fadeAway(Panel[id], .95f);
    auto own = Panel[id]->get<ResetPanelLayer>();
    const int left = own && !own->sharesMask ? own->Layer : INT_MAX;
    Panel[id]->hide();
    // What lies above comes down, also what has opened in the window's place.
    for (auto& window : PopUpParent->children())
        if (auto layer = window->get<ResetPanelLayer>(); layer && window->shown() && layer->Layer > left) {
            layer->Layer -= kWindowHeight;
            layer->SetLayer();
        }
    lowerMask();
}

void UIManagerBase::MyReturn() {
    if (IsChangingScene) return;
    if (TipsWindow::Instance()->GoBack()) return;
    if (!QKalvora::IsHaveInternet()) return sayTip("需要打开网络！");
    if (action->empty()) {
        MDebug::Log(action->size());
        MDebug::LogError("返回键失败");
        return;
    }
    // A window lies over the screen, even if that was opened after it.
    auto step = std::find_if(action->rbegin(), action->rend(), [](auto& s) { return isWindow(s.id); });
    auto run = step == action->rend() ? action->back().run : step->run;
    run();
}

// ---- What is open -------------------------------------------------------------------------------------------------

bool UIManagerBase::JudgeWindow(PanelName id) const { return isWindow(id); }
ObjectRef UIManagerBase::JudgeHaveNormalPanel(std::string_view exceptName) const {
    for (auto& child : NormalParent->children())
        if (child->shown() && child->name() != exceptName) return child;
    return {};
}

std::string UIManagerBase::JudgeHavePopUpWindow() {
    auto windows = PopUpParent->children();
    for (size_t i = windows.size(); i-- > 0;)
        if (windows[i]->shown() && isWindowName(windows[i]->name())) {
            transName = windows[i]->name();
            return transName;
        }
    return "";
}

static PanelName firstOpen(const UIManagerBase& ui, ObjectRef under, PanelName otherwise) {
    for (auto& [id, panel] : ui.Panel)
        if (panel && panel->parent() == under && panel->shown()) return id;
    return otherwise;
}
PanelName UIManagerBase::GetCurrentOpenPanel() const { return firstOpen(*this, NormalParent, MainPanel); }
PanelName UIManagerBase::GetPopOpenPanel() const { return firstOpen(*this, PopUpParent, Null); }
bool UIManagerBase::PanelOpen(PanelName window) const {
    auto found = Panel.find(window);
    return found != Panel.end() && found->second->parent() == PopUpParent && found->second->shown();
}

// ---- Around a level -----------------------------------------------------------------------------------------------

void UIManagerBase::RecordUIPanel() {
    uiPanelCache = UIPanel;
    std::erase_if(uiPanelCache, [](PanelName id) { return contains(*beDestroyPanel, id); });
}
void UIManagerBase::ResetUIPanel() { UIPanel = uiPanelCache; }
void UIManagerBase::CleanUIPanel() {
    std::erase_if(UIPanel, [](PanelName id) { return id != MainPanel && id != Cover; });
}
PanelName UIManagerBase::screenBefore(PanelName id) const {
    auto before = std::find_if(UIPanel.rbegin(), UIPanel.rend(), [&](PanelName p) { return p != id && !isWindow(p); });
    return before == UIPanel.rend() ? Null : *before;
}
void UIManagerBase::DeletePanel(PanelName id) {
    auto found = std::find(UIPanel.begin(), UIPanel.end(), id);
    if (found != UIPanel.end()) UIPanel.erase(found);
}

void UIManagerBase::DestroyPanel(PanelName id) {
    if (!Panel.contains(id)) return;
    HidePanel(id);
    ObjectRef panel = Panel[id];
    Panel.erase(id);
    DeletePanel(id);
    panel->destroyNow();
}

void UIManagerBase::DestroyPanel() {
    std::vector<PanelName> all;
    for (auto& [id, panel] : Panel) all.push_back(id);
    for (PanelName id : all) HidePanel(id);
    bool keepHub = !GameOptions::Instance()->isLowDevice;
    for (PanelName id : all)
        if (id != Chat_Window && id != Cover && !(id == MainPanel && keepHub)) DestroyPanel(id);
}

// ---- Music --------------------------------------------------------------------------------------------------------

void UIManagerBase::PlayBGM(PanelName id) {
    auto& row = screenRow(id);
    if (JudgeWindow(id) || row.keepsMusic) return;
    auto audio = AudioManager::Instance();
    if (row.music != AudioName::None) audio->PlayBGM(row.music);
    else if (row.musicOver != AudioName::None) audio->PlaySecondBGM(row.musicOver);
    else audio->PlayMainBGM();
}
