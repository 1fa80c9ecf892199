#include "game/heroes/hero_data.h"

DESCRIBE_TYPE(HeroData,
              fields(RoleID, DebrisID, skins, RoleName, RoleIcon, BackIcon, RoleModel, Describe, Species, AttackType,
                     Rarity, SkinLevel, SkinRarity, SkinDebris, HP, Attack, PhysicsDefense, MagicDefense, AntiMd,
                     AntiCri, AntiIgoD, AntiCriDmg, HitRate, AntiPd, Speed, Dodge, IgnoreDefense, CritChance,
                     CritDamage, AbnormalCondition, HPInc, AttackInc, PhysicsDefenseInc, MagicDefenseInc, HPWeighing,
                     AttactWeighing, HPWeighingsuper, AttactWeighingsuper, ColdDown, Ability, Style, CaptainSkill,
                     Skill, SkillBox, Passive, AddSkill, Level, Quality))
