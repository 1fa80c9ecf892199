#pragma once
// The hometown's buildings: what raises them, what they can do at each level, what they make.
#include "engine/core/describe.h"

// The price of a step: materials, a currency, and minutes.
struct BuildAdvance {
    std::vector<int> ItemId, ItemNum;
    int PriceType = 0, Price = 0;
    int Time = 0;
    DESCRIBED
};

struct BuildLevel : BuildAdvance {
    int Id = 0, Level = 0;
    int TagLv = 0;  // the command tower's level that unlocks the building
    int BreakLv = 0;
    std::vector<int> QuestLv;  // of an airport: levels of the quests on offer
    DESCRIBED
};

// A remake lifts the highest level and changes the looks.
struct BuildBreak : BuildAdvance {
    int ID = 0, ChangeLv = 0;
    std::string BName, BuildInfo;
    int LvMax = 0, BreakMax = 0;
    int VipLv = 0;
    std::vector<int> ItemShow;  // what it makes
    DESCRIBED
};

struct BuildEffect {
    int Id = 0, Level = 0;
    std::vector<float> Num;  // the building's properties in their order
    DESCRIBED
};

struct BuildReward {
    int Id = 0, Blevel = 0;
    std::vector<int> ItemId, Num, Prob;
    DESCRIBED
};

// A box of the core cabin.
struct BuildCore {
    int Id = 0;
    std::string PicName;
    int Power = 0, Time = 0;  // fuel and minutes
    std::vector<int> ItemId, ItemNum, Prob;
    int Lv = 0;  // unlocks it
    DESCRIBED
};

// An expedition from an airport.
struct BuildQuest {
    int Id = 0, BuildId = 0;
    std::string QName;
    int Level = 0, Quality = 0;
    std::string PicName;
    float QProb = 0;
    int Qtime = 0;                                         // minutes
    std::vector<int> Constant, ConstantNum, ConstantProb;  // one of these
    std::vector<int> ItemId, ItemNum, ItemProb;            // two of these
    std::vector<int> RareId, RareNum, PareProb;            // and with luck one of these
    std::vector<int> RewardPreview;
    float BigProb = 0;
    DESCRIBED
};
