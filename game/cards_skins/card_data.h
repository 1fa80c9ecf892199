#pragma once
// A card: a row of the table, and as a clone of it what the account owns. Cards strengthen all heroes.
#include "engine/core/describe.h"
#include "engine/core/shared.h"

struct SkillData;

// What a card can draw, and what it has drawn.
struct CardAttribute {
    int ID = 0;  // 1 to 15
    std::string Attribute;
    float Value = 0;  // percent
    int Probability = 0;
    float ValueMax = 0;
    DESCRIBED
};

struct CardData {
    int id = 0;
    std::string name, icon;
    int Quality = 1;
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Dodge = 0, CritChance = 0, CritDamage = 0,
          ColdDown = 0, IgnoreDefense = 0, AntiPd = 0, AntiMd = 0, AntiCri = 0, HitRate = 0, AntiIgoD = 0,
          AntiCriDmg = 0;  // percent
    int Skill = 0;
    std::vector<CardAttribute> Attribute;  // its own first, then those drawn
    Shared<SkillData> cardSkill;           // with quality 6
    DESCRIBED
};
