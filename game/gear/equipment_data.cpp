/*
 * Works out what equipment gives at a level and picks the two values that stand for its part.
 * valuesAt is meant for a row of the table, whose own values are those of level 1; called on a
 * raised piece it would add the growth twice. Its result can go straight into mainOf. The
 * descriptions at the end list the fields by name.
 */
#include "game/gear/equipment_data.h"

#include "game/core/player_data_manager.h"

int EquipmentData::MaxLevel() { return PlayerDataManager::Instance()->Player.Level; }

FightAttribute EquipmentData::valuesAt(int level) const {
    // Level 1 adds nothing. A row with HP 100 and HPInc 10 gives 140 at level 5, as four steps are
    // added. Values not listed, such as HitRate, don't grow.
    return after(level - 1, {{&FightAttribute::HP, HPInc},
                             {&FightAttribute::Attack, AttackInc},
                             {&FightAttribute::PhysicsDefense, PhysicsDefenseInc},
                             {&FightAttribute::MagicDefense, MagicDefenseInc},
                             {&FightAttribute::Dodge, DodgeInc},
                             {&FightAttribute::IgnoreDefense, IgnoreDefenseInc},
                             {&FightAttribute::CritChance, CritChanceInc},
                             {&FightAttribute::ColdDown, ColdDownInc}});
}

std::array<float, 2> EquipmentData::mainOf(const FightAttribute& values) const {
    switch (Part) {
        case 1: return {values.Attack, values.CritChance};
        case 2: return {values.HP, values.PhysicsDefense};
        case 3: return {values.IgnoreDefense, values.ColdDown};
        case 4: return {values.MagicDefense, values.Dodge};
        // A part outside 1 to 4 gives two zeros.
        default: return {};
    }
}

// changeAttributeID and belongTo are not among the described fields.
DESCRIBE_TYPE(EquipmentData, fields(ID, Name, Icon, Describe, Part, Quality, Price, Level, Race, Attribute1, Attribute2,
                                    HP, Attack, PhysicsDefense, MagicDefense, Dodge, IgnoreDefense, CritChance,
                                    ColdDown, HPInc, AttackInc, PhysicsDefenseInc, MagicDefenseInc, DodgeInc,
                                    IgnoreDefenseInc, CritChanceInc, ColdDownInc, AntiPd, AntiMd, AntiCri, HitRate,
                                    AntiIgoD, AntiCriDmg, UpId, UpPrice, AttributeId, AttributeValue, isEquip))
DESCRIBE_TYPE(EquipmentResetAttribute, fields(ID, Attribute, Value, Probability, Type, Color))
DESCRIBE_TYPE(Strengthening, fields(Strenglevel, GoldCount, TotalDiamond, Material1, Material2, Prob))
