// The window that opens by itself when the player comes into town. The others wait until he comes again, and tell of
// themselves by red dots.
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/flow/game_options.h"
#include "game/flow/main_panel.h"
#include "game/flow/open_new_functions.h"
#include "game/shop_events/month_card_gift.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/game_evaluate.h"
#include "game/ui/ui_manager.h"

using enum PanelName;

bool MainPanelManager::isQuiet() {
    constexpr int kQuietStages = 3;
    return stageReached() <= kQuietStages;
}

// What he has earned comes first, then what he is given, then what invites. Who is new, and who wants no guides, sees
// only how his hero's journey goes.
void MainPanelManager::OpenNextActivityWindow() {
    if (ShowJourenyHint() || isQuiet() || TutorialStepAnaly::isOff()) return;
    if (!std::exchange(hasCome, false) || openOffer() || hasJustStarted) return;
    constexpr int kPercent = 30;
    if (!GameOptions::isSpecialChannel() && MonthCardGift::CanShowGift() && Random::until(0, 100) < kPercent &&
        !isAnswered(enumName(MonthCardGift_Window))) {
        answer(enumName(MonthCardGift_Window));
        return ShowPanel(MonthCardGift_Window);
    }
    if (GameEvaluteDataManager::CanShowEvaluteUI(true)) ShowPanel(GameEvaluteMain_Window);
}

// Who has just started the game is invited to nothing.
bool MainPanelManager::openOffer() {
    if (GameOptions::isSpecialChannel()) return false;
    for (auto& [turn, offer] : HubEntries::all().offers) {
        const std::string name = enumName(offer.window);
        if ((hasJustStarted && !offer.isGift()) || isAnswered(name) || (offer.isWanted && !offer.isWanted())) continue;
        if (!UIManagerBase::CanOpenPanel(offer.window)) continue;
        answer(name, offer.days);
        ShowPanel(offer.window);
        return true;
    }
    return false;
}

// A step of the journey is reached. Who leaves his reward there isn't asked again today.
bool MainPanelManager::ShowJourenyHint() {
    auto journey = AchievementDataManager::Instance();
    journey->CheckHeroJourney();
    auto step = journey->IsEndJoureny() ? nullptr : journey->getCurrentHeroJourney();
    if (!step || !step->isReached || !UIManagerBase::CanOpenPanel(HerosJourney_Window)) return false;
    const std::string call = "step" + textOf(step->ID);
    if (isAnswered(call)) return false;
    answer(call);
    OpneHerosHeroTourism();
    return true;
}
void MainPanelManager::OpneHerosHeroTourism() {
    ShowPanel(AchievementDataManager::Instance()->GetSelectHeroId() ? HerosJourney_Window : HerosJourneyPanel);
}
