#pragma once
// The targets of a player's first seven days, and what their points unlock.
#include "engine/core/describe.h"

struct SevenDayTask {
    int ID = 0, Day = 0;
    std::string Describe;
    int Type = 0;  // what is counted; decides which of the values below matter
    int MapType = 0, MapID = 0, EquType = 0, EquStar = 0, UseItem = 0, HeroStar = 0, HeroLevel = 0;
    int Target = 0;
    std::vector<int> Item, ItemNum;  // the reward
    int New = 0;                     // 1: counts what the player had before, too

    int CompleteTimes = 0;
    bool IsReceived = false;
    bool CalculateOld() const { return New == 1; }
    bool IsCompleted() const { return CompleteTimes >= Target; }
    bool CanReceive() const { return IsCompleted() && !IsReceived; }
    DESCRIBED
};

struct SevenDayReward {
    int ID = 0, Type = 0;
    int AwardSeven = 0;  // points
    std::string Item;    // "id:count"
    bool IsReceived = false;
    DESCRIBED
};
