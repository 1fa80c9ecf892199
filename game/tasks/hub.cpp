/*
 * Ties hub entries to panels and conditions through static objects. A button and its sign are
 * joined by nothing but the same name string, so "BtnJoureny" must be spelled alike in both.
 * Conditions are handed over as functions and not as values, so the managers are asked when a
 * condition is evaluated, not while the static objects are being built.
 */
#include <algorithm>
#include <array>

#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/hub_entries.h"
#include "game/sdk/q_base_data.h"
#include "game/sdk/qchannel_id.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/achievement_manager.h"
#include "game/tasks/channel_windows.h"
#include "game/tasks/daily_modes.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/tasks/seven_day_panels.h"
#include "game/tasks/sign_in.h"
#include "game/tasks/welfare_center.h"

// The first tab has the tasks of the day. They stand with what today has.
static const HubButton dayTasksButton("DayTasks", PanelName::AchievementPanel,
                                      [] { return AchievementManager::CheckAch(false, 1); });
// Tag 1 belongs to the tab above; one of these three tags is enough, and the search stops at the
// first that has something.
static const HubButton achievementsButton("Achievements", PanelName::AchievementPanel, [] {
    return std::ranges::any_of(std::array{2, 3, 4}, [](int tag) { return AchievementManager::CheckAch(false, tag); });
});
static const HubButton dailyTasksButton("dailyTaskButton", PanelName::DailyTask_Window,
                                        DailyTask_Window::CanShowRedpoint, HubCall::Invites);
// Absent as long as the count of game days is still 0.
static const HubSign dailyTasksAreThere("dailyTaskButton", [] { return TimeDataManager::GetTotalGameDay() > 0; });
// Both are needed: the end is a saved mark of its own, and the current step is null once every
// step's reward has been taken.
static bool isJourneyGoing() {
    auto journey = AchievementDataManager::Instance();
    return !journey->IsEndJoureny() && journey->getCurrentHeroJourney();
}
static bool isJourneyStepReached() {
    auto journey = AchievementDataManager::Instance();
    // isReached is brought up to date by this check, so without it the answer would be as old as
    // the last one. Asking can therefore change the step.
    journey->CheckHeroJourney();
    auto step = journey->getCurrentHeroJourney();
    return step && step->isReached;
}
static const HubButton journeyButton("BtnJoureny", PanelName::HerosJourney_Window, isJourneyStepReached);
static const HubSign journeyGoesOn("BtnJoureny", isJourneyGoing);
static const HubButton welfareButton("Welfare", PanelName::WelfareCenter_Window, WelfareCenterWindow::CanShowRedDot);

static const HubButton sevenDaysButton("SevenDays", PanelName::SevenDayPanel, [] { return firstWeek()->hasReward(); });
static const HubSign sevenDaysGoOn("SevenDays", [] { return firstWeek()->ActivityInTime(); });

static const HubButton realNameButton("RealName", PanelName::RealName_Window);
// The same condition decides on the offer of this panel at the end of the list.
static const HubSign realNameWaits("RealName", RealNamePanel::isWanted);
static const HubButton tamuButton("Tamu", PanelName::TamuActivity_Window);
static const HubSign tamuIsHere("Tamu", QChannelID::IsTAMU);
static const HubButton tervButton("Terv", PanelName::SignTerv_Window);
// The channel alone isn't enough. The server has to send 1; without the parameter the default 0
// keeps it away.
static const HubSign tervIsHere("Terv",
                                [] { return QChannelID::IsTerv() && QBaseData::GetServerParamI("TervCDKey", 0) == 1; });
static const HubSign vexaIsHere("Vexa", QChannelID::IsVexa);

static const HubOffer medalOffer(4, PanelName::RongzhenchenGift_Window, RongzhenchenGiftWindow::isWanted);
static const HubOffer sevenDaysOffer(5, PanelName::SevenDayActivity_Window, SevenDayActivityWindow::isWanted);
static const HubOffer signInOffer(-2, PanelName::SignInAward_Window, SignInAwardManager::isWanted, 1);
static const HubOffer realNameOffer(7, PanelName::RealName_Window, RealNamePanel::isWanted);
