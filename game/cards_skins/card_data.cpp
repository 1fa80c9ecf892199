#include "game/cards_skins/card_data.h"

DESCRIBE_TYPE(CardAttribute, fields(ID, Attribute, Value, Probability, ValueMax))
DESCRIBE_TYPE(CardData,
              fields(id, name, icon, Quality, HP, Attack, PhysicsDefense, MagicDefense, Dodge, CritChance, CritDamage,
                     ColdDown, IgnoreDefense, AntiPd, AntiMd, AntiCri, HitRate, AntiIgoD, AntiCriDmg, Skill))
