#pragma once
// A rune: a row of the table, and as a clone of it what the player owns.
#include "game/core/fight_attribute.h"

struct RunesData : FightAttribute {  // what it gives: a row at level 1, a rune as it is now
    int ID = 0;
    std::string Name, Icon, Describe;
    int Level = 0, MaxLevel = 9;
    int Quality = 1;  // runes of quality 1 are only good for selling
    int Price = 0;
    int Exp = 0;       // what it gives to another one
    int TotalExp = 0;  // gathered towards the next level
    bool isLocked = false;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0, DodgeInc = 0, CritChanceInc = 0,
          CritDamageInc = 0, IgnoreDefenseInc = 0;  // a level

    FightAttribute valuesAt(int level) const;  // of a row
    DESCRIBED
};

// What a rune is there for, as screens name it.
struct KeyValue {
    std::string Key;
    float Value = 0;
};
