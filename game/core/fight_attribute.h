#pragma once
// The values that decide a fight. Whatever strengthens a hero reports its share as such a block.
#include <array>
#include <string>

#include "engine/core/describe.h"

struct FightAttribute {
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0;
    float Speed = 0, Dodge = 0, IgnoreDefense = 0, CritChance = 0, CritDamage = 0, AbnormalCondition = 0;
    float ColdDown = 0;  // percent
    float AntiMd = 0, AntiCri = 0, AntiIgoD = 0, AntiCriDmg = 0, HitRate = 0, AntiPd = 0;

    FightAttribute& operator+=(const FightAttribute& share);
    // These values after a number of steps, each of which adds the same.
    FightAttribute after(int steps, std::initializer_list<std::pair<float FightAttribute::*, float>> increases) const;
};

// All of them, for rules that treat them alike: for (auto value : kFightAttributes) sum.*value += share.*value;
inline constexpr std::array kFightAttributes{&FightAttribute::HP,
                                             &FightAttribute::Attack,
                                             &FightAttribute::PhysicsDefense,
                                             &FightAttribute::MagicDefense,
                                             &FightAttribute::Speed,
                                             &FightAttribute::Dodge,
                                             &FightAttribute::IgnoreDefense,
                                             &FightAttribute::CritChance,
                                             &FightAttribute::CritDamage,
                                             &FightAttribute::AbnormalCondition,
                                             &FightAttribute::ColdDown,
                                             &FightAttribute::AntiMd,
                                             &FightAttribute::AntiCri,
                                             &FightAttribute::AntiIgoD,
                                             &FightAttribute::AntiCriDmg,
                                             &FightAttribute::HitRate,
                                             &FightAttribute::AntiPd};

inline FightAttribute& FightAttribute::operator+=(const FightAttribute& share) {
    for (auto value : kFightAttributes) this->*value += share.*value;
    return *this;
}

// An attribute with its value, as saved texts hold them: "7_0.05".
struct AttributeSaveData {
    int ID = -1;  // none
    float Value = 0;

    std::string ToString() const;
    static AttributeSaveData Parse(const std::string& text);  // "" is none; throws if it can't be read
    DESCRIBED
};

// Lists of them: "7_0.05=3_120"
std::string textOf(const std::vector<AttributeSaveData>& attributes);
std::vector<AttributeSaveData> parseAttributes(const std::string& text);
