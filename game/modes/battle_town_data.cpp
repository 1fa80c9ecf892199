/*
 * Names the fields of the four row types of the infinity challenge for DESCRIBE_TYPE; a renamed
 * field must be changed here too.
 */
#include "game/modes/battle_town_data.h"

DESCRIBE_TYPE(BattleTown, fields(ID, Type, Price, Rate, Prob1, Prob2, FirstGift))
DESCRIBE_TYPE(BattleTownConfig, fields(ID, Rate, Debris, Gift))
DESCRIBE_TYPE(BattleTownRoll, fields(ID, Times))
DESCRIBE_TYPE(BattleHero,
              fields(ID, RoleName, RoleID, Level, Quality, Attack, HP, MagicDefense, PhysicsDefense, Dodge, CritChance,
                     CritDamage, ColdDown, IgnoreDefense, AntiPd, AntiMd, AntiCrit, HitRate, AntiIgoD, AntiCriDmg))
