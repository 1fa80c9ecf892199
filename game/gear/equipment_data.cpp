#include "game/gear/equipment_data.h"

DESCRIBE_TYPE(EquipmentData, fields(ID, Name, Icon, Describe, Part, Quality, Price, Level, Race, Attribute1, Attribute2,
                                    HP, Attack, PhysicsDefense, MagicDefense, Dodge, IgnoreDefense, CritChance,
                                    ColdDown, HPInc, AttackInc, PhysicsDefenseInc, MagicDefenseInc, DodgeInc,
                                    IgnoreDefenseInc, CritChanceInc, ColdDownInc, AntiPd, AntiMd, AntiCri, HitRate,
                                    AntiIgoD, AntiCriDmg, UpId, UpPrice, AttributeId, AttributeValue, isEquip))
DESCRIBE_TYPE(EquipmentResetAttribute, fields(ID, Attribute, Value, Probability, Type, Color))
DESCRIBE_TYPE(Strengthening, fields(Strenglevel, GoldCount, TotalDiamond, Material1, Material2, Prob))
