/*
 * Passes one won fight on to the missions, the event listeners, the seven-day tasks and the
 * achievement upload. A table keyed by the kind of fight holds what each of them needs, and a kind
 * without a row is dropped silently.
 */
#include "game/stages/won_stages.h"

#include <map>

#include "engine/base/text.h"
#include "game/legends/epic_mission_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/event_center.h"

namespace {
struct WonStage {
    int mission = 0;         // as which the legends' missions ask for it; 0: never
    const char* medal = "";  // the event that the medal pass listens to
    MapTypeEnum week = MapTypeEnum::无;
    bool isCountedByStage = false;  // in the first seven days
    const char* report = "";
};
const std::map<FROMTYPE, WonStage> kinds{
    {FROMTYPE::普通副本, {7, "StoryCopy", MapTypeEnum::剧情, true, "GeneralPass"}},
    {FROMTYPE::监狱, {1, "UniversePrison", MapTypeEnum::宇宙监狱, false, "CardPass"}},
    {FROMTYPE::能量塔, {3, "FireTower", MapTypeEnum::能量塔, true, "TowerPass"}},
    {FROMTYPE::无限挑战, {0, "UnlimitedChallenge", MapTypeEnum::无限挑战, false, "infinityPass"}},
    {FROMTYPE::暄铖靖挑战, {6, "BossChallenge", MapTypeEnum::暄铖靖, false, "DevilPass"}},
    {FROMTYPE::火花试炼, {0, "FirePractise", MapTypeEnum::火花试炼, true, "SparkPass"}},
    {FROMTYPE::警备队, {2, "AncientRuins", MapTypeEnum::远古遗迹, false, "CoinPass"}}};

void tell(const WonStage& won, int mapId) {
    if (won.mission) tellMissions(EPIC_MISSION_TYPE::通关, won.mission, mapId);
    EventCenter::Broadcast(won.medal);
    // Kinds that aren't counted by stage send 0 instead of the stage: winning stage 12 sends 12
    // for 能量塔 but 0 for 监狱.
    SevenDayDataManager::CompleteTask(won.week, won.isCountedByStage ? mapId : 0, 1);
    // Story stages above kEliteFrom go out as "HardPass" instead of the row's "GeneralPass"; the
    // stage equal to kEliteFrom is still a general one.
    bool isElite = won.week == MapTypeEnum::剧情 && mapId > MapDataManager::kEliteFrom;
    AchievementDataManager::UpLoadGameData(isElite ? "HardPass" : won.report, textOf(mapId));
}
}

void tellStageWon(FROMTYPE kind, int mapId) {
    if (auto won = kinds.find(kind); won != kinds.end()) tell(won->second, mapId);
}
