// Windows that open by themselves over the hub, one after the other.
#include "engine/base/random.h"
#include "game/core/player_data_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/main_panel.h"
#include "game/heroes/role_data_manager.h"
#include "game/shop_events/month_card_gift.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/ui_manager.h"

using enum PanelName;

static int stagesWon() { return PlayerDataManager::Instance()->Player.Scene; }
void MainPanelManager::OpenFirstActivity() {
    if (stagesWon() <= 3 || TutorialStepAnaly::TutorialPlaying) return;
    if (showNewGift) return OpenNextActivityWindow();
    showNewGift = true;
    auto offer = [](PanelName window, int hero = 0) {  // a hero only to those who don't have him
        return [=] { return !RoleDataManager::Instance()->IsOwnRole(hero) && UIManagerBase::OpenIfBuilt(window); };
    };
    showActivitiesActions = {offer(ActivityJihan_Window, 5050), offer(ActivityZhenglu_Window, 5025),
                             offer(RongzhenchenGift_Window), offer(SevenDayActivity_Window),
                             offer(WelfareCenter_Window)};
    if (!UIManagerBase::OpenIfBuilt(NewGift_Window)) OpenNextActivityWindow();
}

void MainPanelManager::OpenNextActivityWindow() {
    while (!showActivitiesActions.empty()) {
        auto check = std::move(showActivitiesActions.front());
        showActivitiesActions.erase(showActivitiesActions.begin());
        if (check()) return;
    }
}

void MainPanelManager::offerMonthCard() {
    if (!MonthCardGift::CanShowGift() || Random::until(0, 100) > 29 || stagesWon() <= 3) return;
    if (TutorialStepAnaly::TutorialPlaying || GameOptions::isSpecialChannel()) return;
    if (UIManagerBase::Instances()->JudgeHavePopUpWindow().empty()) UIManagerBase::OpenIfBuilt(MonthCardGift_Window);
}
