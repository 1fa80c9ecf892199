#include "game/tasks/achievement_manager.h"

#include "engine/core/template.h"
#include "game/core/mdebug.h"
#include "game/flow/ui_game_manager.h"
#include "game/tasks/achievement_data_manager.h"

Global<bool> AchievementManager::IsFromAchievent;
Global<int> AchievementManager::ButtonID;

static Rows<Achievement> awardsToTake() {
    return filtered(AchievementDataManager::getAchievementList(), [](auto& ach) {
        return ach->isReached && !ach->isAwardGet && ach->MissionTag != Achievement::kJourney;
    });
}

bool AchievementManager::CheckAch(bool IsAll, int MissionTag) {
    return std::ranges::any_of(awardsToTake(), [&](auto& ach) { return IsAll || ach->MissionTag == MissionTag; });
}

void AchievementManager::CheckAchievement() {
    AchievementDataManager::Instance()->CheckMissionAchievement();
    if (!hasTemplate(enumName(PanelName::AchievementPanel))) return;  // there the award is taken
    auto news = filtered(awardsToTake(), [](auto& ach) { return !ach->isShow; });
    if (news.empty()) return;
    for (auto& ach : news) ach->isShow = true;
    MDebug::Log("打开成就窗口");
    UIGameManager::Instance()->OpenAchievementWindow(news[0]->Name, news[0]->MissionTag);
}
