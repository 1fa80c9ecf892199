#pragma once
// Transformation devices: a row of the table, and as a clone of it what the player owns.
#include "engine/core/describe.h"

// What a device can draw, and what it has drawn.
struct KyvexAttribute {
    int ID = 0;
    std::string Attribute;
    float Value = 0;  // percent, or a skill
    int Probability = 0;
    DESCRIBED
};

struct KyvexsData {
    int ID = 0;
    std::string Name, Icon, Describe;
    int Quality = 1, Price = 0, TotalExp = 0;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, CritDamage = 0,
          ColdDown = 0,
          IgnoreDefense = 0;  // percent
    float Increase = 0;       // of the first attribute, with each quality
    std::vector<KyvexAttribute> Attribute;

    int Exp() const;  // what it gives when it is fed to another one
    DESCRIBED
};
