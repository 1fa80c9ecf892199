#pragma once
// An opponent for the arena that nobody plays.
#include "engine/core/describe.h"

struct PlayerDataXml {
    std::string uid;
    int PlayerLv = 0, score = 0, vip = 0;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Speed = 0, Dodge = 0, IgnoreDefense = 0,
          CritChance = 0, CritDamage = 0, AbnormalCondition = 0, ColdDown = 0;
    std::string roleId, roleLv, roleStar;  // of the three heroes, with commas
    int power = 0;
    DESCRIBED
};
