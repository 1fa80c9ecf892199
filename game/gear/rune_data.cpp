#include "game/gear/rune_data.h"

DESCRIBE_TYPE(RunesData,
              fields(ID, Name, Icon, Describe, Level, MaxLevel, Quality, Price, Exp, TotalExp, isLocked, HP, Attack,
                     PhysicsDefense, MagicDefense, Dodge, CritChance, CritDamage, IgnoreDefense, HPInc, AttackInc,
                     PhysicsDefenseInc, MagicDefenseInc, DodgeInc, CritChanceInc, CritDamageInc, IgnoreDefenseInc))
