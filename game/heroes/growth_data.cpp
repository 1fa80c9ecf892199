#include "game/heroes/growth_data.h"

DESCRIBE_TYPE(RoleQuality, fields(Level, Sell, Need, MaxLevel, Skill1, Skill2, Skill3, Skill4, Skill5, Skill6,
                                  AttackRatio, HPRatio, MDRatio, PDRatio))
DESCRIBE_TYPE(HeroBreakClass, fields(ID, Level, NeedExp, Plasma, Debris, Coin, AddExp, Pro))
DESCRIBE_TYPE(SkinLevelData,
              fields(ID, LV, Rarity, SkinDebris, Material, MaterialNum, CoreRarity, CoreNum, Gold, Value))
