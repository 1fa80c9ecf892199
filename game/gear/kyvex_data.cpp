/*
 * Describes the fields of transformation devices and tells what one is worth as food.
 */
#include "game/gear/kyvex_data.h"

// Quality 3 reads index 2 and gives 5000; outside 1 to 5 it gives 0.
int KyvexsData::Exp() const {
    static const int byQuality[] = {200, 1000, 5000, 25000, 125000};
    return Quality >= 1 && Quality <= 5 ? byQuality[Quality - 1] : 0;
}

DESCRIBE_TYPE(KyvexAttribute, fields(ID, Attribute, Value, Probability))
DESCRIBE_TYPE(KyvexsData, fields(ID, Name, Icon, Describe, Quality, Price, TotalExp, HP, Attack, PhysicsDefense,
                                 MagicDefense, Dodge, CritChance, CritDamage, ColdDown, IgnoreDefense, Increase))
