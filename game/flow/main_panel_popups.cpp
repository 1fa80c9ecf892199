// Windows that open by themselves over the hub, one after the other.
#include "engine/base/random.h"
#include "game/core/player_data_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/main_panel.h"
#include "game/shop_events/month_card_gift.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/ui_manager.h"

using enum PanelName;

static int stagesWon() { return PlayerDataManager::Instance()->Player.Scene; }
void MainPanelManager::OpenFirstActivity() {
    if (stagesWon() <= 3 || TutorialStepAnaly::TutorialPlaying) return;
    if (!std::exchange(showNewGift, true))
        for (auto& [turn, offer] : HubEntries::all().offers) showActivitiesActions.push_back(offer);
    OpenNextActivityWindow();
}

void MainPanelManager::OpenNextActivityWindow() {
    while (!showActivitiesActions.empty()) {
        auto offer = std::move(showActivitiesActions.front());
        showActivitiesActions.erase(showActivitiesActions.begin());
        if ((!offer.isWanted || offer.isWanted()) && UIManagerBase::OpenIfBuilt(offer.window)) return;
    }
}

void MainPanelManager::offerMonthCard() {
    if (!MonthCardGift::CanShowGift() || Random::until(0, 100) > 29 || stagesWon() <= 3) return;
    if (TutorialStepAnaly::TutorialPlaying || GameOptions::isSpecialChannel()) return;
    if (UIManagerBase::Instances()->JudgeHavePopUpWindow().empty()) UIManagerBase::OpenIfBuilt(MonthCardGift_Window);
}
