#pragma once
// Equipment: a row of the table, and as a clone of it a piece that lies in the bag or is worn.
#include "game/core/fight_attribute.h"

struct EquipmentData : FightAttribute {  // what it gives: a row at level 1, a piece as it is now
    int ID = 0;
    std::string Name, Icon, Describe;
    int Part = 0;  // 1 to 4: also the place on the hero
    int Quality = 1, Price = 0, Level = 0, Race = 0, Attribute1 = 0, Attribute2 = 0;
    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0, DodgeInc = 0, IgnoreDefenseInc = 0,
          CritChanceInc = 0, ColdDownInc = 0;  // for each level above 1
    std::vector<int> UpId;                     // what a break can make of it
    int UpPrice = 0;                           // goods 2032
    int AttributeId = 0, AttributeValue = 0;   // the extra attribute that all of its kind have
    std::vector<int> changeAttributeID;        // those drawn for this piece
    bool isEquip = false;
    int belongTo = 0;  // the hero who wears it, by the id of the first skin

    static constexpr int kTopLevel = 30;
    static int MaxLevel();                                            // that pieces can reach now: the player's own
    FightAttribute valuesAt(int level) const;                         // of a row, without extra attributes
    std::array<float, 2> mainOf(const FightAttribute& values) const;  // the two that its part is there for
    DESCRIBED
};

// An extra attribute that pieces of a part can draw.
struct EquipmentResetAttribute {
    int ID = 0;
    std::string Attribute;
    int Value = 0;
    int Probability = 0;  // weight
    int Type = 0;         // the part
    int Color = 0;        // tier 1 to 4
    DESCRIBED
};

// The price of one level and the chance to get it.
struct Strengthening {
    int Strenglevel = 0, GoldCount = 0, TotalDiamond = 0;
    std::vector<int> Material1, Material2;  // counts of the materials
    int Prob = 0;                           // percent
    DESCRIBED
};
