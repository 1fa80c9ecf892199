#include "game/pvp/virtual_player_data.h"

DESCRIBE_TYPE(PlayerDataXml,
              fields(uid, PlayerLv, score, vip, HP, Attack, PhysicsDefense, MagicDefense, Speed, Dodge, IgnoreDefense,
                     CritChance, CritDamage, AbnormalCondition, ColdDown, roleId, roleLv, roleStar, power))
