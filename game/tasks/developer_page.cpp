// The developers' page on goals that take days or weeks: it lets the time pass, or begins them anew.
#include "game/core/developer_page.h"

#include "engine/base/text.h"
#include "engine/core/object.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/tasks/channel_windows.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// Until LoadOver is set the text stays empty and no manager is asked for anything.
static std::string goalsText(const std::string&) {
    if (!DataManager::LoadOver) return "";
    auto medals = MedalDataManager::Instance();
    auto week = SevenDayDataManager::Instance();
    std::string text = fillIn(
        "Season {0}: level {1}, experience {2}, {3} of it by this week's tasks\nFirst week: day {4}, {5} points\n\n"
        "Type a target's number to let it count on:\n",
        medals->MedalActivityPhaseIndex, medals->playerMedalLevel, medals->playerMedalExp, medals->hadReceivedExp,
        week->CurDay(), SevenDayDataManager::CurExp());
    // Just the tasks of the current day are listed. The number at the start of a line is the ID
    // that "Count on" expects to be typed: for a line beginning with 12, typing 12 moves that task
    // on.
    for (auto& target : SevenDayDataManager::GetTasks(week->CurDay()))
        text += fillIn("{0} {1}: {2}/{3}\n", target->ID, target->Describe, target->CompleteTimes, target->Target);
    return text;
}

// This also wipes the backups of the seasons, so it asks first. The clearing hangs on the
// confirming button alone; cancelling has an empty action.
static void forgetSeasons(const std::string&) {
    Object::find("Developer")->hide();
    TipsWindow::Instance()->CreatPopWindow("确认清除所有期战令数据？(该操作将清除所有战令备份数据!)", "确认", "取消",
                                           Action<>([] {
                                               MedalDataManager::Instance()->ClearAllMedalData();
                                               sayTip("战令备份存档已清除!");
                                           }),
                                           {});
}
static void showDailyModes(const std::string&) {
    // The developers' page is put away before the panel opens, as forgetSeasons does before its
    // question.
    Object::find("Developer")->hide();
    UIManagerBase::Instances()->OpenPanel(PanelName::DailyTaskPanel);
}

// Every action receives the typed text, but "Count on" is the one that uses it, with 0 as the
// fallback number. "Season anew" acts at once, unlike "Forget seasons", which goes through the
// question above. The text function comes before the buttons, and the static object enters the
// page without a call from elsewhere.
static const DeveloperPage goalsPage(
    "Goals", goalsText,
    {{"Medals +100", [](const std::string&) { MedalDataManager::Instance()->AddMedalExp(100, false); }},
     {"Week anew", [](const std::string&) { MedalDataManager::Instance()->ResetMedalTask(); }},
     {"Season anew", [](const std::string&) { MedalDataManager::Instance()->ClearMedalData(); }},
     {"Forget seasons", forgetSeasons},
     {"Next day", [](const std::string&) { SevenDayDataManager::Instance()->TestAddDay(); }},
     {"Points +10", [](const std::string&) { SevenDayDataManager::Instance()->TestAddExp(); }},
     {"Count on",
      [](const std::string& typed) { SevenDayDataManager::Instance()->TestAddCompleteTimes(readInt(typed, 0)); }},
     {"First day", [](const std::string&) { SevenDayDataManager::Instance()->TestClearData(); }},
     {"Store gifts", [](const std::string&) { TamuActivity_Window::ClearData(); }},
     {"Daily modes", showDailyModes}});
