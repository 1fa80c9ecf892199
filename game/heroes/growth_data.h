#pragma once
// What raises a hero: quality, breaks beyond level 60, and the levels of skins.
#include "engine/core/describe.h"

// A quality, from 1 to 6: stars in the player's eyes.
struct RoleQuality {
    int Level = 0;
    int Sell = 0;
    int Need = 0;      // fragments that reach it
    int MaxLevel = 0;  // of a hero of this quality
    int Skill1 = 0, Skill2 = 0, Skill3 = 0, Skill4 = 0, Skill5 = 0, Skill6 = 0;
    float AttackRatio = 0, HPRatio = 0, MDRatio = 0, PDRatio = 0;
    DESCRIBED
};

// One step beyond level 60, paid with goods 2032, fragments and gold. Each try gains one of the experiences.
struct HeroBreakClass {
    int ID = 0, Level = 0, NeedExp = 0;
    int Plasma = 0, Debris = 0, Coin = 0;
    std::vector<int> AddExp, Pro;  // Pro: chances in percent
    DESCRIBED
};

// What it takes to bring a skin of a rarity to a level, and what it gives.
struct SkinLevelData {
    int ID = 0, LV = 0, Rarity = 0;
    int SkinDebris = 0;
    int Material = 0, MaterialNum = 0, CoreRarity = 0, CoreNum = 0;  // goods and counts
    int Gold = 0;
    int Value = 0;  // more of all attributes, in hundredths of a percent
    DESCRIBED
};
