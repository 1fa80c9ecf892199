/*
 * Keeps a list of hometown missions in memory; RemoveMission edits it in place, while the two
 * queries return filtered copies, so changing a result leaves the list as it was.
 */
#include "game/hometown/home_mission_manager.h"

#include "engine/base/lists.h"
#include "engine/core/global.h"
#include "game/core/time_utility.h"

// A unit is finished from the moment the time passed equals durationTime; one with a duration of 0
// needs no wait.
bool MissionUnit::IsFinished() const { return float(TimeUtility::TimePassUntilNow(startTime)) >= durationTime; }

HomeMissionManager& HomeMissionManager::Instance() {
    static Global<HomeMissionManager> one;
    return one.get();
}
void HomeMissionManager::RemoveMission(const MissionUnit& unit) {
    std::erase_if(units, [&](auto& other) { return other.missionId == unit.missionId && other.type == unit.type; });
}
std::vector<MissionUnit> HomeMissionManager::GetMissionsForType(HomeBuildingType type) const {
    return filtered(units, [=](auto& unit) { return unit.type == type; });
}
std::vector<MissionUnit> HomeMissionManager::GetMissionsForMissionType(HomeBuildingType type,
                                                                       HomeTaskType missionType) const {
    return filtered(units, [=](auto& unit) { return unit.type == type && unit.missionType == missionType; });
}
