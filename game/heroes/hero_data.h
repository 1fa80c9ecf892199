#pragma once
// A hero: a row of the table, and as a clone of it the player's own hero or an opponent. Each skin is a row of its own.
// The fight attributes are those of level 1 in a row. In the player's own hero HP, Attack and the two defences are what
// level, quality and skin make of them, for screens that show no more than that; all that counts comes from
// DataManager::getFightAttribute.
#include <array>
#include <map>

#include "engine/core/describe.h"
#include "engine/core/shared.h"
#include "game/core/fight_attribute.h"
#include "game/core/look_data.h"

struct CardData;
struct EquipmentData;
struct KyvexsData;
struct RunesData;
struct SkillData;
struct SkinPowerGemData;

struct HeroData : LookData, FightAttribute {
    static constexpr int kTopQuality = 6, kUsualTopLevel = 60, kTopLevel = 80;

    int RoleID = 0;          // a hero's or a skin's, see hero_ids.h
    int DebrisID = 0;        // the goods that the hero is composed of
    std::vector<int> skins;  // the first is the hero's own id, in every skin
    std::string RoleName, RoleIcon, BackIcon, RoleModel, Describe;
    int Species = 0, AttackType = 0, Rarity = 0;
    int SkinLevel = 0, SkinRarity = 0, SkinDebris = 0;

    float HPInc = 0, AttackInc = 0, PhysicsDefenseInc = 0, MagicDefenseInc = 0;  // a level
    float HPWeighing = 0, AttactWeighing = 0;                                    // exponents of that growth to level 60
    float HPWeighingsuper = 0, AttactWeighingsuper = 0;                          // and beyond
    int Ability = 0;

    std::string Style;  // how the hero fights
    std::string Sign;   // the mark that his effects are made of
    int CaptainSkill = 0;
    std::vector<int> Skill;     // what a new hero can do
    std::vector<int> SkillBox;  // all six; the last is passive
    std::vector<int> Passive, AddSkill;

    // The player's own hero
    bool IsNewRole = false;
    int Level = 1, Quality = 1;
    bool isOwn = false;
    int RoleExp = 0, breakExp = 0;
    int curSkin = 0;      // the one that he wears in a later game; this one doesn't know it
    float CurrentHP = 0;  // carried from scene to scene of one stage
    std::map<int, std::map<int, Shared<SkinPowerGemData>>> SkinEquipmentDic;  // by place in skins, then by socket
    std::array<Shared<EquipmentData>, 4> Equipments;                          // by part
    std::vector<Shared<CardData>> Cards;
    std::array<Shared<RunesData>, 8> Rune;
    Shared<KyvexsData> Kyvex;
    std::array<Shared<SkillData>, 10> OwnSkills;  // 0 to 5 by quality, 6 the captain's, 7 the device's
    std::array<int, 3> tiesLevel{};
    int currentPower = 0;  // when it was last asked for

    int heroID() const { return skins.empty() ? RoleID : skins[0]; }  // his own, whatever skin he wears
    bool hasForms() const;                                            // each of his skins grows on its own
    int MaxLevel() const;                                             // that his quality allows
    int lastLevel() const;                                            // the same, or what breaks lead to once he breaks
    void growLike(const HeroData& other);                             // level, quality and experience
    int CalculatePower() const;                                       // from all that strengthens him now
    int CurrentPower();
    int lastPower() const;  // that the player has seen last
    void SetLastPower();    // he has seen currentPower
    DESCRIBED
};

// What the values of a fighter are worth in one number.
int combatPower(const FightAttribute& of);
