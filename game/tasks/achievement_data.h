#pragma once
// An achievement, a daily task or a step of the hero journey, and how far the player is with it.
#include "engine/core/describe.h"

// How far the player is with one: "12_True_False_False_False_3_0" in the save.
struct AchievementSaveData {
    int ID = 0;
    bool isReached = false, isAwardGet = false, isTeachFinish = false, isShow = false;
    int passedTimes = 0, intensifyTimes = 0;

    bool hasBegun() const;
    std::string ToString() const;
    static AchievementSaveData Parse(const std::string& text);  // throws if it can't be read
    DESCRIBED
};

struct Achievement : AchievementSaveData {
    std::string Name, Describe;
    static constexpr int kDaily = 1, kJourney = 5;
    int MissionTag = 0;   // kDaily, 2 to 4 lasting, kJourney
    int MissionType = 0;  // what is counted; decides which of the values below matter
    int LevelID = 0, LevelType = 0, LevelPassedTimes = 0;
    int EquipmentID = 0, EquipmentQuality = 0, EquipmentLevelUpTimes = 0, EquipmentAmount = 0;
    int RoleID = 0, RoleLevel = 0, RoleQuality = 0, RoleAmount = 0;
    int RuneQuality = 0, RuneAmount = 0;
    int PlayerLevel = 0;
    int CardQuality = 0, CardAmount = 0;
    int DailyAmount = 0;
    int AwardGold = 0, AwardDiamond = 0, AwardVigor = 0, AwardPlayerExp = 0, AwardItemID = 0, AwardItemNumber = 0;
    int Teach = 0;
    DESCRIBED
};
