#pragma once
// The infinity challenge: each win multiplies the reward by the next number of a pool.
#include "engine/core/describe.h"

// A level. Its number is its place in the table.
struct BattleTown {
    int ID = 0;
    int Type = 0, Price = 0;          // what it costs, in goods 1 or 2
    std::vector<int> Rate;            // pools it can draw
    std::vector<float> Prob1, Prob2;  // their weights: the very first time, and later
    std::vector<int> FirstGift;       // the day's first: goods and count
    DESCRIBED
};

// What goes with each multiplier of the level at the same place.
struct BattleTownConfig {
    int ID = 0;
    std::vector<float> Rate;
    std::vector<int> Debris;  // goods 26
    std::vector<int> Gift;    // a GiftBattle, 0 for none
    DESCRIBED
};

// A pool: places in BattleTownConfig's Rate, from 1, win after win.
struct BattleTownRoll {
    int ID = 0;
    std::vector<int> Times;
    DESCRIBED
};

// A hero lent for the challenge.
struct BattleHero {
    int ID = 0;
    std::string RoleName;
    int RoleID = 0, Level = 0, Quality = 0;
    float Attack = 0, HP = 0, MagicDefense = 0, PhysicsDefense = 0, Dodge = 0;
    int CritChance = 0, CritDamage = 0, ColdDown = 0, IgnoreDefense = 0, AntiPd = 0, AntiMd = 0, AntiCrit = 0,
        HitRate = 0, AntiIgoD = 0, AntiCriDmg = 0;
    DESCRIBED
};
