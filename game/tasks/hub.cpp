#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"

static const HubButton achievementsButton("Achievements", PanelName::AchievementPanel);
static const HubButton dailyTasksButton("dailyTaskButton", PanelName::DailyTask_Window);
static const HubSign dailyTasksAreThere("dailyTaskButton", [] { return TimeDataManager::GetTotalGameDay() > 0; });
static const HubButton welfareButton("Welfare", PanelName::WelfareCenter_Window);

static const HubOffer sevenDaysOffer(5, PanelName::SevenDayActivity_Window);
static const HubOffer welfareOffer(6, PanelName::WelfareCenter_Window);
