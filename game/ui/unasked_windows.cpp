// Windows that open by themselves would catch a press that was meant for what they cover. So they wait until nobody has
// pressed anything for a moment, nothing plays or lies over the page, and no guide leads the player.
#include "engine/screen/input.h"
#include "game/ads_mail/film_screen.h"
#include "game/core/panel_name.h"
#include "game/flow/cover.h"
#include "game/flow/current_play.h"
#include "game/flow/screen_parts.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

bool TipsWindow::isIdle() const {
    constexpr double kMoment = 1;
    auto ui = UIManagerBase::Instances();
    if (Clock::real() - lastPress <= kMoment || isHaveWindow || isTelling()) return false;
    if (ScreenParts::Instance()->LoadingPanel->shown() || !ui->JudgeHavePopUpWindow().empty()) return false;
    // Where the back key does nothing a show goes on, in which nobody presses anything.
    if (!ScreenParts::Instance()->isCanReturn || FilmScreen::Instance()->object()->active()) return false;
    if (!ui->JudgeHaveNormalPanel("")) return false;  // between two pages
    if (auto title = CoverManager::Instance(); title && title->active() && title->openBox()) return false;
    const bool isWhereGuidesBegin = ui->GetCurrentOpenPanel() == PanelName::MainPanel;
    return !TutorialStepAnaly::TutorialPlaying && !(isWhereGuidesBegin && TutorialStepAnaly::isLeading());
}

void TipsWindow::whenIdle(PanelName page, Action<> open) {
    auto& waiting = Instance()->unasked;
    if (std::ranges::none_of(waiting, [&](auto& one) { return one.page == page && one.open == open; }))
        waiting.push_back({page, open});
}

void TipsWindow::openNext() {
    if (toldOn && !toldOn->shown()) toldOn = {};
    if (unasked.empty() || toldOn) return;
    auto ui = UIManagerBase::Instances();
    const PanelName page = ui->GetCurrentOpenPanel();
    auto next = std::ranges::find_if(unasked, [&](auto& one) {
        return one.page == page || (one.page == PanelName::Null && !CurrentPlay::isInGame);
    });
    if (next == unasked.end() || !isIdle()) return;
    const Action<> open = next->open;
    unasked.erase(next);
    const ObjectRef here = ui->JudgeHaveNormalPanel("");
    open();
    if (!isIdle() && page != PanelName::Cover) toldOn = here;  // the title is visited once, and has more to say
}

void TipsWindow::onFrame() {
    if (Pointer::held() || Pointer::released()) lastPress = Clock::real();
    openNext();
    showHeldBack();
}
