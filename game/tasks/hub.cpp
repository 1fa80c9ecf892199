#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/tasks/achievement_data_manager.h"

static const HubButton achievementsButton("Achievements", PanelName::AchievementPanel);
static const HubButton dailyTasksButton("dailyTaskButton", PanelName::DailyTask_Window);
static const HubSign dailyTasksAreThere("dailyTaskButton", [] { return TimeDataManager::GetTotalGameDay() > 0; });
static bool isJourneyGoing() {
    auto journey = AchievementDataManager::Instance();
    return !journey->IsEndJoureny() && journey->getCurrentHeroJourney();
}
static bool isJourneyStepReached() {
    auto journey = AchievementDataManager::Instance();
    journey->CheckHeroJourney();
    auto step = journey->getCurrentHeroJourney();
    return step && step->isReached;
}
static const HubButton journeyButton("BtnJoureny", PanelName::HerosJourney_Window, isJourneyStepReached);
static const HubSign journeyGoesOn("BtnJoureny", isJourneyGoing);
static const HubButton welfareButton("Welfare", PanelName::WelfareCenter_Window);

static const HubOffer sevenDaysOffer(5, PanelName::SevenDayActivity_Window);
static const HubOffer welfareOffer(6, PanelName::WelfareCenter_Window);
