#pragma once
// What the hometown keeps. Times are seconds of the game's clock since 1970, 0 is never; lengths are seconds.
#include "engine/core/describe.h"
#include "game/hometown/build_data.h"

ENUM(HomeBuildingType, 指挥塔 = 1, 火花熔炉, 核心舱, 第一空港, 第二空港, 第三空港)
ENUM(HomeTaskType, 无, 升级, 改造)
ENUM(HomeSpeedType, 无, 建筑加速, 远征加速)
ENUM(HomeTaskQuality, 日常级 = 1, 冒险级, 试炼级, 精英级, 挑战级, 罕见任务)

constexpr int kHomeBuildings = 6;
constexpr bool isAirport(HomeBuildingType type) { return type >= HomeBuildingType::第一空港; }

struct FuelPot {  // what the command tower has made and nobody has collected yet
    float value = 0;
    int64_t time = 0;  // when it was filled last
};

struct AdvanceTask {  // a building that is being raised or remade
    int id = 0;       // the building
    HomeTaskType taskType = HomeTaskType::无;
    int64_t startTime = 0;
    int durationTime = 0;
    bool isRunning() const { return taskType != HomeTaskType::无 && startTime; }
    bool isOver(int64_t now) const { return isRunning() && now - startTime >= durationTime; }
};

struct AirPortTask {  // an expedition on offer, under way or back
    int id = 0;       // its quest
    bool done = false;
    int level = 0, quality = 0;
    int64_t startTime = 0;
    int durationTime = 0;
    bool bigReward = false;
    std::vector<int> constantIds, constantNums, norItemIds, norItemNums, rareItemIds, rareItemNums;
    bool isRunning() const { return !done && startTime; }
    bool isBack(int64_t now) const { return isRunning() && now - startTime > durationTime; }
};

struct RefreshTime {  // whether an airport has its expeditions of the day
    int id = 0;
    bool done = false;
    int64_t lastTime = 0;
};

struct TaskRole {  // who is on an expedition
    int taskId = 0;
    float successProb = 0;
    int durationTime = 0;
    std::vector<int> roles;
};

struct TaskReward {  // goods that are being made, or wait to be collected
    int id = 0;      // the box, in the core cabin
    static constexpr int kPlaces = 4;
    int count = kPlaces;
    bool isFull = false;
    int64_t startTime = 0;
    int durationTime = 0;
    bool extra = false;  // the furnace made more than usual
    std::vector<int> itemId = std::vector<int>(kPlaces), itemNum = std::vector<int>(kPlaces);  // 0: an empty place
    bool isRunning() const { return startTime != 0; }
    bool isOver(int64_t now) const { return isRunning() && now - startTime >= durationTime; }
    bool hasGoods() const;
    bool hasRoom() const;
    void Reset();
    void mend();  // after a damaged save
};

struct HomeSaveData {
    bool hasData = false;
    FuelPot fuel;
    int totalFuel = 0;
    std::vector<int> buildLevel = std::vector<int>(kHomeBuildings), buildBreak = std::vector<int>(kHomeBuildings);
    std::vector<AdvanceTask> tasks;
    TaskReward ccReward, sfReward;
    std::vector<TaskReward> rcReward;
    std::vector<AirPortTask> firstPort, secondPort, thirdPort;
    std::vector<RefreshTime> refreshTime;
    std::vector<int> selectedRoleList;
    std::vector<TaskRole> taskRoles;
};

struct HomeDataToString {
    static std::string DataToString(const HomeSaveData& data);
    static HomeSaveData StringToData(const std::string& text);  // what can't be read counts as new
};

// A building's named values at its level
struct BuildPro {
    // Their places
    enum TowerPro { FuelPerHour, FuelRoom, SupplyMinutes };
    enum FurnacePro { RunMinutes, Diamonds, MoreChance, MoreTimes };
    enum CabinPro { OpenBoxes, TimeSaved };
    enum AirportPro { FlightTimeSaved, BestLevel, BestQuality, RareChance, AtATime };

    std::vector<std::string> proDesc;
    std::vector<float> proValue;
    int ProCount() const { return int(proDesc.size()); }
    float GetPropety(int place) const;  // 0: it has none there
    // "补给间隔", "01:00:00"
    std::pair<std::string, std::string> GetPropetyInShow(HomeBuildingType type, int place) const;
};

struct HomeBuildingData : BuildPro {
    int id = 0, level = 0;
    int changeLv = 0;  // how often it was remade
    int maxLv = 0;     // until it is remade again
    int tarLv = 0;     // the command tower's level that opens it
    std::string curName, desc;
    HomeBuildingType type() const { return HomeBuildingType(id); }
    void SetData(int id, int level);  // by the tables
};
