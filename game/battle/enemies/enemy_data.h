#pragma once
// An ordinary enemy. Bosses are made from heroes.
#include "game/core/look_data.h"

struct EnemyData : LookData {
    int RoleID = 0;
    std::string RoleName, RoleIcon, RoleModel;
    std::string Trade;  // how it fights
    int AttackType = 0, Level = 1, Quality = 1;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0;  // for each level above 1
    int Skill = 0;                                                               // a passive one
    DESCRIBED
};
