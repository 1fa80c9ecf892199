#pragma once
// A rune: a row of the table, and as a clone of it what the player owns.
#include "engine/core/describe.h"

struct RunesData {
    int ID = 0;
    std::string Name, Icon, Describe;
    int Level = 0, MaxLevel = 9, Quality = 1, Price = 0;
    int Exp = 0;       // what it gives to another one
    int TotalExp = 0;  // gathered towards the next level
    bool isLocked = false;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, CritDamage = 0,
          IgnoreDefense = 0;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0, DodgeInc = 0, CritChanceInc = 0,
          CritDamageInc = 0, IgnoreDefenseInc = 0;  // a level
    DESCRIBED
};
