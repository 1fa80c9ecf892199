/*
 * Registers EnemyData's own fields with the type description; those of LookData are not named
 * here.
 */
#include "game/battle/enemies/enemy_data.h"

DESCRIBE_TYPE(EnemyData, fields(RoleID, RoleName, RoleIcon, RoleModel, Trade, AttackType, Level, Quality, HP, Attack,
                                PhysicsDefense, MagicDefense, Dodge, CritChance, HPInc, AttackInc, PhysicsDefenseInc,
                                MagicDefenseInc, Skill))
