#pragma once
// Transformation devices: a row of the table, and as a clone of it what the player owns.
#include "game/core/fight_attribute.h"

// What a device can draw, and what it has drawn.
struct KyvexAttribute {
    int ID = 0;
    std::string Attribute;
    float Value = 0;  // percent, or a skill
    int Probability = 0;
    DESCRIBED
};

struct KyvexsData : FightAttribute {  // in percent: what a row begins with, and all that a device gives
    int ID = 0;
    std::string Name, Icon, Describe;
    int Quality = 1, Price = 0;
    int TotalExp = 0;                       // towards the next quality
    float Increase = 0;                     // of the first attribute, with each quality
    std::vector<KyvexAttribute> Attribute;  // one for each quality; the third is a skill

    int Exp() const;  // what it gives when it is fed to another one
    DESCRIBED
};
