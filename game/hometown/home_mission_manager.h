#pragma once
// A list of what goes on in the hometown, for whoever wants to keep one. It saves nothing.
#include "game/hometown/home_records.h"

struct MissionAward {
    std::vector<int> itemId, itemNum;
};

struct MissionUnit {
    HomeBuildingType type = HomeBuildingType::指挥塔;
    int missionId = 0;
    int64_t startTime = 0;
    float durationTime = 0;  // seconds
    HomeTaskType missionType = HomeTaskType::无;
    std::vector<MissionAward> awards;
    bool IsFinished() const;
};

class HomeMissionManager {
public:
    static HomeMissionManager& Instance();
    const std::vector<MissionUnit>& Missions() const { return units; }
    void AddMission(const MissionUnit& unit) { units.push_back(unit); }
    void RemoveMission(const MissionUnit& unit);  // all of its building with its id
    void ClearMission() { units.clear(); }
    std::vector<MissionUnit> GetMissionsForType(HomeBuildingType type) const;
    std::vector<MissionUnit> GetMissionsForMissionType(HomeBuildingType type, HomeTaskType missionType) const;

private:
    std::vector<MissionUnit> units;
};
