#pragma once
// Power gems: their table, and the gem that lies in the bag or sits in a skin's socket.
#include "engine/core/describe.h"
#include "game/core/fight_attribute.h"

struct PowerGemData {
    int ID = 0, Level = 0;
    std::string Name, NameIcon;
    int Type = 0;
    int Rarity = 0;                          // also how many attributes a new gem has
    int Attribute = 0;                       // the main one
    std::string AttributeProb;               // its lowest and highest value
    std::string ComposeTarget, ComposeProb;  // what three of them can become, with weights
    std::string AddId;                       // further attributes to draw from
    int Price = 0;                           // gold
    DESCRIBED
};

struct PowerGemAttributeXML {
    int ID = 0;
    std::string Attribute;
    float ValueMin = 0, ValueMax = 0;  // percent
    DESCRIBED
};

struct SkinPowerGemData {
    int ID = 0, Level = 0, type = 0, Rarity = 0;
    std::vector<AttributeSaveData> Attribute;  // the main one first

    std::string ToString() const;                            // "15012_3_1_2:1_4.5=16_2.3"
    static SkinPowerGemData Parse(const std::string& text);  // "" is an empty one; throws if it can't be read
};
