// How strong a hero is: what he is at his level and quality, what his skin makes of it, and what gear, cards and ties
// add. Single-precision sums in the written order, so that a saved hero comes back the same to the last digit.
#include <cmath>

#include "engine/base/numbers.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/data_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/heroes/ties_data_manager.h"

namespace {
constexpr std::array kMain{&FightAttribute::HP, &FightAttribute::Attack, &FightAttribute::PhysicsDefense,
                           &FightAttribute::MagicDefense};  // those that grow

FightAttribute ones() {
    FightAttribute factors;
    for (auto value : kFightAttributes) factors.*value = 1;
    return factors;
}
// Only the four main values profit from a skin: a bonus of 0.1 gives them the factor 1.1, the
// others keep 1.
FightAttribute withSkin(float bonus) {
    FightAttribute factors = ones();
    for (auto value : kMain) factors.*value = bonus + 1;
    return factors;
}

// Equipment and runes add their values, and once more with the hero's own what devices and cards give in percent.
FightAttribute external(const HeroData& hero, const FightAttribute& base, const FightAttribute& ties) {
    // Returns only what is added; the hero's own value is left for finalOf to count. With base
    // 100, gear 20, runes 10 and 5 percent each from device and cards, it is 130 * 0.1 + 30 = 43.
    const FightAttribute gear = EquipmentDataManager::getAttribute(hero),
                         runes = RuneDataManager::getRuneAttribute(hero), device = KyvexDataManager::getAttribute(hero),
                         cards = CardDataManager::getCardAttributeInCardList(hero.Cards);
    FightAttribute sum;
    for (auto v : kFightAttributes)
        sum.*v = ((base.*v + gear.*v) + runes.*v) * (device.*v / 100 + cards.*v / 100) + gear.*v + runes.*v;
    // Ties come after the percentages, so devices and cards don't multiply them. They count for
    // the four main values, Dodge and CritChance; whatever else they hold is ignored.
    for (auto v : kMain) sum.*v += ties.*v;
    sum.Dodge += ties.Dodge;
    sum.CritChance += ties.CritChance;
    return sum;
}

FightAttribute tiesOf(const HeroData& hero, bool includeTies) {
    return includeTies ? TiesDataManager::GetFightAttribute(hero) : FightAttribute();
}

// The factors apply to the hero's own values alone, while external works with the plain ones. Base
// 100, factor 1.1 and 43 from outside make 153. ColdDown is divided last, after everything has
// been added, and combatPower multiplies it by 30 again.
FightAttribute finalOf(const HeroData& hero, const FightAttribute& factors, const FightAttribute& ties) {
    FightAttribute base = RoleDataManager::getRoleAttribute(hero, hero.Level, hero.Quality);
    FightAttribute sum = external(hero, base, ties);
    for (auto value : kFightAttributes) sum.*value += factors.*value * base.*value;
    sum.ColdDown /= 30;
    return sum;
}
}

// Starts from a copy of the table's row, so values without a formula here stay as they are there.
// Growth counts the levels after the first: at level 5 there are 4 steps, and with an increase of
// 10 and an exponent of 1.5 life gains 10 * 8 = 80; from 100 and with a ratio of 1.2 that makes
// 216. The quality must have a row of its own, because ratio is used unchecked.
FightAttribute RoleDataManager::grown(const HeroData& row, int level, int quality) {
    FightAttribute values = row;
    Shared<RoleQuality> ratio = getRoleQualityData(quality);
    // Above the usual top level the other exponent applies to all steps, not just to those beyond
    // it. The defences grow evenly at any level.
    bool isHigh = level > HeroData::kUsualTopLevel;
    float steps = float(level - 1);
    float life = row.HPInc * std::pow(steps, isHigh ? row.HPWeighingsuper : row.HPWeighing);
    float attack = row.AttackInc * std::pow(steps, isHigh ? row.AttactWeighingsuper : row.AttactWeighing);
    values.HP = (row.HP + life) * ratio->HPRatio;
    values.Attack = (row.Attack + attack) * ratio->AttackRatio;
    values.PhysicsDefense = (row.PhysicsDefense + row.PhysicsDefenseInc * steps) * ratio->PDRatio;
    values.MagicDefense = (row.MagicDefense + row.MagicDefenseInc * steps) * ratio->MDRatio;
    return values;
}

// A skin listed in skinsWithAttributes is read from its own row, any other from that of its hero.
// A missing row, or a level or quality below 1, gives an empty set instead of a failure.
FightAttribute RoleDataManager::getRoleAttribute(const HeroData& hero, int level, int quality) {
    const bool hasOwn = contains(HeroExceptions::skinsWithAttributes, hero.RoleID);
    Shared<HeroData> row = FindRoleNotClone(hasOwn ? hero.RoleID : hero.heroID());
    return row && level >= 1 && quality >= 1 ? grown(*row, level, quality) : FightAttribute();
}

// Computes from the table and not from the values already in the hero, so calling it repeatedly
// doesn't pile up the skin's bonus. Only the main four are written, without gear, cards or ties.
void RoleDataManager::refreshAttributes(HeroData& hero) {
    FightAttribute base = getRoleAttribute(hero, hero.Level, hero.Quality);
    float bonus = SkinDataManager::getSkinFulllAttributeBonus(hero.RoleID);
    for (auto value : kMain) hero.*value = (bonus + 1) * base.*value;
}

FightAttribute DataManager::getExternalAttribute(const HeroData& hero, bool includeTies) {
    return external(hero, RoleDataManager::getRoleAttribute(hero, hero.Level, hero.Quality), tiesOf(hero, includeTies));
}

// With intoRole the skin's bonus is left out and the finished values are halved, except Speed and
// CritChance: HP 1000 becomes 500.
FightAttribute DataManager::getFightAttribute(const HeroData& hero, bool intoRole, bool includeTies) {
    const FightAttribute ties = tiesOf(hero, includeTies);
    if (!intoRole) return finalOf(hero, withSkin(SkinDataManager::getSkinFulllAttributeBonus(hero.RoleID)), ties);
    FightAttribute copy = finalOf(hero, ones(), ties);
    for (auto value : kFightAttributes)
        if (value != &FightAttribute::Speed && value != &FightAttribute::CritChance) copy.*value *= .5f;
    return copy;
}

// Gems don't add points but raise the factor on the hero's own value: a skin bonus of 0.1 and a
// gem of 0.05 on Attack give 1.15. Attribute ids count from 1, so id 3 means Dodge, and
// raisesPower must let through none outside 1 to 7. Only gems in the skin that the given record
// wears are counted. The unnamed parameter has no effect.
FightAttribute DataManager::getFightAttributeForpower(const HeroData& hero, bool, bool includeTies) {
    static constexpr std::array kOfGems{&FightAttribute::Attack,       &FightAttribute::HP,
                                        &FightAttribute::Dodge,        &FightAttribute::PhysicsDefense,
                                        &FightAttribute::MagicDefense, &FightAttribute::CritChance,
                                        &FightAttribute::CritDamage};  // by the attribute's id, from 1
    FightAttribute factors = withSkin(SkinDataManager::getSkinFulllAttributeBonus(hero.RoleID)), gems;
    // The player's own hero has the gems, whatever record is asked about.
    if (auto own = RoleDataManager::Instance()->FindRoleInRolelist(hero))
        if (auto worn = own->SkinEquipmentDic.find(HeroExceptions::FindSkinPos(*own, hero.RoleID));
            worn != own->SkinEquipmentDic.end())
            for (auto& [socket, gem] : worn->second)
                for (auto& [id, value] : gem->Attribute)
                    if (PowerGemDataManager::raisesPower(id)) gems.*kOfGems[id - 1] += value;
    for (auto value : kOfGems) factors.*value += gems.*value;
    return finalOf(hero, factors, tiesOf(hero, includeTies));
}

// Answers for a given skin at a given level, whatever he wears. Outside PVP, a hero with forms is
// computed from a copy with the form's id, level and quality, so the caller's record stays
// untouched. The ties are still those of the hero as he was passed in. If no form is found, his
// own level and quality count.
FightAttribute DataManager::getFightAttributeForpowerWithSkinLevel(const HeroData& hero, int SkinID, int skinLevel,
                                                                   bool isPVP, bool includeTies) {
    FightAttribute factors = withSkin(SkinDataManager::getSkinFullAttributeBonusWithLevel(SkinID, skinLevel));
    Shared<HeroData> form;  // each may grow on its own
    if (!isPVP && hero.hasForms()) form = RoleDataManager::Instance()->FindSkinInfo(SkinID);
    const FightAttribute ties = tiesOf(hero, includeTies);
    if (!form) return finalOf(hero, factors, ties);
    HeroData inForm = hero;
    inForm.RoleID = SkinID;
    inForm.Level = form->Level;
    inForm.Quality = form->Quality;
    return finalOf(inForm, factors, ties);
}

// A rival's skin level comes from his own record, not from the player's skins. For his ties, each
// friend is looked for in the given team and computed with empty ties, which keeps two friends
// from asking for each other endlessly. A friend outside the team yields nothing.
FightAttribute DataManager::getRivalAttribute(const HeroData& hero, const Rows<HeroData>& team) {
    auto of = [](const HeroData& rival, const FightAttribute& ties) {
        return finalOf(
            rival, withSkin(SkinDataManager::getSkinFullAttributeBonusWithLevel(rival.RoleID, rival.SkinLevel)), ties);
    };
    return of(hero, TiesDataManager::inherited(hero, [&](int friendly) {
                  auto found = std::ranges::find(team, friendly, [](auto& one) { return one->heroID(); });
                  return found == team.end() ? std::optional<FightAttribute>() : of(**found, {});
              }));
}

// Weighs all values into one whole number. HP 1000, Attack 200 and both defences at 10, with the
// rest zero, give 40 + 200 + 260 = 500. ColdDown is expected as finalOf leaves it, already divided
// by 30.
int combatPower(const FightAttribute& of) {
    return cut(of.HP * .04f + of.Attack + (of.PhysicsDefense + of.MagicDefense) * 13 + of.CritDamage * 3 +
               (of.Dodge + of.CritChance) * 13 + of.IgnoreDefense * 13 + (of.AntiPd + of.AntiMd) * 13 +
               (of.AntiCri + of.HitRate + of.ColdDown * 30) * 15 + of.AntiIgoD * 24 + of.AntiCriDmg * 11);
}
