// Windows that open by themselves over the hub, one after the other.
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/flow/game_options.h"
#include "game/flow/main_panel.h"
#include "game/flow/open_new_functions.h"
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/vip_windows.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/game_evaluate.h"
#include "game/ui/ui_manager.h"

using enum PanelName;

// One at a time: the others wait until he comes into town again, and tell of themselves by red dots. Who has just
// started the game sees what he is given, and is invited to nothing.
static Global<bool> wasInTown;
bool MainPanelManager::isQuiet() {
    constexpr int kQuietStages = 3;
    return stageReached() <= kQuietStages;
}
// Who wants no guides wants no invitations either.
static bool isGuided() { return TutorialStepAnaly::isOff() || TutorialStepAnaly::isLeading(); }
void MainPanelManager::OpenFirstActivity() {
    hasJustStarted = !std::exchange(wasInTown.get(), true);
    hasOffered = !UIManagerBase::Instances()->JudgeHavePopUpWindow().empty();
    if (isQuiet() || isGuided()) return;
    if (!std::exchange(showNewGift, true))
        for (auto& [turn, offer] : HubEntries::all().offers) showActivitiesActions.push_back(offer);
    OpenNextActivityWindow();
}

void MainPanelManager::openOffer(PanelName window, int days) {
    answer(enumName(window), days);
    hasOffered = true;
    UIManagerBase::Instances()->OpenPanel(window);
}

// What was earned comes first, then what invites.
void MainPanelManager::OpenNextActivityWindow() {
    auto isFree = [] { return IsExistence && UIManagerBase::Instances()->JudgeHavePopUpWindow().empty(); };
    if (isFree()) ShowJourenyHint();
    if (isFree() && !isQuiet() && !isGuided() && VipRiseWindow::isWanted()) {
        hasOffered = true;
        return UIManagerBase::Instances()->OpenPanel(VIPPanel_Window);
    }
    if (TutorialStepAnaly::isLeading()) return;  // neither could be pressed below the other
    if (hasOffered || !isFree()) return;
    for (auto next = showActivitiesActions.begin(); next != showActivitiesActions.end();) {
        if (hasJustStarted && !next->isGift()) {
            ++next;
            continue;
        }
        const auto offer = std::move(*next);
        next = showActivitiesActions.erase(next);
        if (isAnswered(enumName(offer.window)) || (offer.isWanted && !offer.isWanted())) continue;
        return openOffer(offer.window, offer.days);
    }
}

void MainPanelManager::OfferNext() {
    auto hub = Instance();
    if (!hub || !hub->active()) return;
    hub->DelayAction(.1f, Action<>([hub = hub.get()] {
                         TipsWindow::whenIdle(MainPanel, {hub, &MainPanelManager::OpenNextActivityWindow});
                     }));
}

void MainPanelManager::ShowJourenyHint() {
    auto journey = AchievementDataManager::Instance();
    SetRedPoint();
    auto step = journey->IsEndJoureny() ? nullptr : journey->getCurrentHeroJourney();
    if (!UIManagerBase::Instances()->JudgeHavePopUpWindow().empty()) return;  // it follows when that closes
    if (!step || !step->isReached || TutorialStepAnaly::isLeading() || hasOffered) return;
    const std::string call = "step" + textOf(step->ID);  // who leaves his reward there isn't asked again today
    if (isAnswered(call) || !std::exchange(IsMainPanel, false)) return;
    answer(call);
    hasOffered = true;
    if (UIManagerBase::CanOpenPanel(HerosJourney_Window)) OpneHerosHeroTourism();
}
void MainPanelManager::OpneHerosHeroTourism() {
    ShowPanel(AchievementDataManager::Instance()->GetSelectHeroId() ? HerosJourney_Window : HerosJourneyPanel);
}

void MainPanelManager::askForOpinion() {
    GameEvaluteDataManager::IsFirstEnter = GameEvaluteDataManager::IsFirstEnter + 1;
    if (isGuided() || !UIManagerBase::Instances()->JudgeHavePopUpWindow().empty()) return;
    if (hasOffered || hasJustStarted || !GameEvaluteDataManager::CanShowEvaluteUI(true)) return;
    hasOffered = true;
    ShowPanel(GameEvaluteMain_Window);
}

void MainPanelManager::offerMonthCard() {
    constexpr int kPercent = 30;
    if (!MonthCardGift::CanShowGift() || Random::until(0, 100) >= kPercent || isQuiet()) return;
    if (isGuided() || GameOptions::isSpecialChannel() || hasOffered || hasJustStarted) return;
    if (!UIManagerBase::Instances()->JudgeHavePopUpWindow().empty()) return;
    if (!isAnswered(enumName(MonthCardGift_Window))) openOffer(MonthCardGift_Window);
}
