// The information and the skills of a hero
#include "game/heroes/hero_tabs.h"
#include "engine/base/lists.h"
#include "game/ads_mail/ads_use_chip_manager.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/level_up_skill.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/growth_gift.h"
#include "game/ui/goods_tip.h"
#include "game/ui/growth.h"
#include "game/ui/next_step.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(HeroInformation,
              fields(Level, ExpNum, HerosDebrisNum, HerosQualityHint, EXP, DebrisBar, HerosIcon, Facts, MaxLevelTip,
                     GrowthGiftButton, BtnPlayVideo, BtnAdd, advancedButton, heroBreakButton, AddDebris, expPanelRedDot,
                     AttributeTip),
              calls(OnPointerDownOfAttribute, OnPointerUpOfAttribute))
DESCRIBE_TYPE(HeroSkills, fields(Skill, SkillName, SkillType, SkillDes, SkillEffect, SkillTipInfo, LevelUp, SkillTip),
              calls(Choose, BtnAddSkillLv))

static const Colour kEnough{.118f, .62f, .416f, 1}, kTooLittle{.886f, .255f, .243f, 1};

// ---- Information --------------------------------------------------------------------------------------------------

// In the order of the facts on the page. Of the last four he has none of his own.
static constexpr std::array kShownAttributes{
    &FightAttribute::HP,           &FightAttribute::Attack, &FightAttribute::PhysicsDefense,
    &FightAttribute::MagicDefense, &FightAttribute::Dodge,  &FightAttribute::CritChance,
    &FightAttribute::AntiPd,       &FightAttribute::AntiMd, &FightAttribute::HitRate,
    &FightAttribute::AntiCri};
static constexpr size_t kOwnAttributes = 6;

void HeroInformation::show(const Shared<HeroData>& hero) {
    if (role != hero) shownLevel = 0;
    role = hero;
    showLevel(*hero);
    showFragments(*hero);
    UpdateAddLevelBtn(*hero);

    RoleDataManager::refreshAttributes(*hero);
    FightAttribute gear = DataManager::getExternalAttribute(*hero, true);
    std::vector<int> values;
    for (size_t i = 0; i < kShownAttributes.size(); i++) {
        auto attribute = kShownAttributes[i];
        const bool isOwn = i < kOwnAttributes;
        const float value = isOwn ? (*hero).*attribute : gear.*attribute;
        values.push_back(attribute == &FightAttribute::AntiPd ? int(std::lround(value)) : int(value));
        Facts[i]->child("Value")->get<Label>()->text = withCommas(values.back());
        auto share = Facts[i]->child("Share");
        share->setActive(isOwn && int(gear.*attribute) > 0);
        share->get<Label>()->text = "(+" + withCommas(int(gear.*attribute)) + ")";
    }
    if (shownLevel && hero->Level > shownLevel) celebrate(*hero, values);
    shownLevel = hero->Level;
    shownValues = values;
}
void HeroInformation::onDisabled() {
    OnPointerUpOfAttribute();
    shownLevel = 0;
}

void HeroInformation::celebrate(const HeroData& hero, const std::vector<int>& values) {
    std::vector<GrownNumber> grown{{Level, double(shownLevel), double(hero.Level), "/" + textOf(hero.lastLevel())}};
    for (size_t i = 0; i < values.size(); i++)
        if (values[i] > shownValues[i])
            grown.push_back({Facts[i]->child("Value")->get<Label>(), double(shownValues[i]), double(values[i])});
    celebrateGrowth(HerosPanelManager::Instance()->figure(), grown);
}

void HeroInformation::showLevel(const HeroData& hero) {
    const bool isBreaking = hero.Level > HeroData::kUsualTopLevel;
    const int need = isBreaking ? RoleDataManager::GetBreakNeedExp(hero.Level)
                                : RoleDataManager::Instance()->getRoleLevelUpExp(hero);
    const float share = need > 0 ? float(isBreaking ? hero.breakExp : hero.RoleExp) / float(need) : 0;
    Level->text = fillIn("{0}/{1}", hero.Level, hero.lastLevel());
    EXP->amount = clamp01(share);
    ExpNum->text = hero.Level < HeroData::kTopLevel ? textOf(int(share * 100)) + "%" : "";
}

void HeroInformation::showFragments(const HeroData& hero) {
    const bool isComplete = hero.Quality >= HeroData::kTopQuality;
    const bool hasOwnWay = contains(HerosPanelManager::specailRoleId, hero.heroID());  // without fragments
    const bool isCounted = !isComplete && !hasOwnWay;
    const int held = RoleDataManager::Instance()->getNumofDebris(hero);
    const int need = isCounted ? RoleDataManager::getRoleQualityData(hero.Quality + 1)->Need : 0;
    const bool canAdvance = isCounted && RoleDataManager::Instance()->hasStarPrice(hero);
    HerosIcon->showGoods(hero.DebrisID);
    HerosDebrisNum->text = isCounted ? fillIn("{0}/{1}", held, need) : "";
    HerosDebrisNum->colour = held < need ? kTooLittle : kEnough;
    DebrisBar->object()->parent()->setActive(isCounted);
    DebrisBar->amount = clamp01(float(held) / float(std::max(need, 1)));
    HerosQualityHint->text = isComplete  ? "角色已达到最高星级 "
                             : hasOwnWay ? "走专属旅程，就能进阶"
                                         : "进阶需要额外的英雄碎片";
    AddDebris->setActive(isCounted || HeroBreakManager::fragmentsFor(hero) > 0);
    advancedButton->child("Dot")->setActive(canAdvance);
}

void HeroInformation::UpdateAddLevelBtn(const HeroData& hero) {
    const bool growsByTasks = hero.heroID() == HeroId::隼濯泓 || hero.heroID() == HeroId::骥晗;
    const bool canBreak = hero.Level >= HeroData::kUsualTopLevel;
    MaxLevelTip->setActive(hero.Level >= hero.MaxLevel() && !canBreak);
    BtnAdd->setActive(!canBreak && !growsByTasks);
    const bool isSpecial = contains(HerosPanelManager::specailRoleId, hero.heroID());
    const bool hasFilm = AdsUseChipManager::isWanted(hero);
    BtnPlayVideo->setActive(!isSpecial && hasFilm);
    GrowthGiftButton->setActive(!isSpecial && !hasFilm && GrowthGift::isAnyLeft());
    advancedButton->setActive(!canBreak);
    const bool isFull = hero.Level >= hero.MaxLevel();
    markNext(BtnAdd, !isFull);
    markNext(advancedButton, isFull);
    heroBreakButton->setActive(canBreak && hero.Level < HeroData::kTopLevel);
    expPanelRedDot->setActive(hero.Level < hero.MaxLevel() && ItemDataManager::Instance()->HaveExpDebris());
}

void HeroInformation::OnPointerDownOfAttribute(int id) {
    struct Worth {
        const char* text;
        float half, least;  // the value that is worth one half, and what even nothing is worth
    };
    static const std::map<int, Worth> worths{{2, {"物理减伤:", 300, 0}},
                                             {3, {"能量减伤:", 300, 0}},
                                             {4, {"闪避几率:", 1000, .05f}},
                                             {5, {"暴击几率:", 1000, .05f}}};
    auto worth = worths.find(id);
    if (worth == worths.end() || !role) return;
    auto attribute = kShownAttributes.at(size_t(id));
    const auto& [text, half, least] = worth->second;
    const float value = (*role).*attribute + DataManager::getExternalAttribute(*role, true).*attribute;
    AttributeTip->show(Facts[size_t(id)], text + fixedText((value / (value + half) + least) * 100, 1) + "%");
}
void HeroInformation::OnPointerUpOfAttribute() { AttributeTip->object()->hide(); }

// ---- Skills -------------------------------------------------------------------------------------------------------

// Forms share what they have learnt, but each uses only what its own stars bring.
bool HeroSkills::knows(int slot) const {
    const bool isOfOtherForm = role->hasForms() && slot < Captain && slot >= std::max(role->Quality, 2);
    return !isOfOtherForm && role->OwnSkills.at(size_t(slot));
}
Shared<SkillData> HeroSkills::skillAt(int slot) const {
    if (knows(slot)) return role->OwnSkills[size_t(slot)];
    return slot == Captain ? SkillDataManager::GetSkillBaseInfo(role->CaptainSkill)
                           : RoleDataManager::Instance()->getRoleSkills(*role).at(size_t(slot));
}

static std::string levelText(float level) { return "等级:" + textOf(std::lround(level)); }

void HeroSkills::show(const Shared<HeroData>& hero) {
    if (role != hero) curSkillIndex = shownLevel = 0;
    role = hero;
    for (int slot = 0; slot < int(Skill.size()); slot++) {
        auto skill = skillAt(slot);
        ObjectRef cell = Skill[size_t(slot)];
        cell->setActive(bool(skill));
        if (!skill) continue;
        auto icon = cell->child("Icon")->get<Image>();
        icon->sprite = skillSprite(*skill);
        icon->grey = knows(slot) ? 0 : 1;
        cell->child("Lock")->setActive(!knows(slot));
        cell->child("Level")->setActive(knows(slot) && slot != Captain);
        cell->child("Level")->get<Label>()->text = levelText(float(skill->Level));
        cell->child("Name")->get<Label>()->text = skill->Name;
    }
    Choose(curSkillIndex);
}
void HeroSkills::onDisabled() { shownLevel = 0; }

void HeroSkills::Choose(int slot) {
    if (slot != curSkillIndex) shownLevel = 0;
    curSkillIndex = slot;
    for (int i = 0; i < int(Skill.size()); i++) Skill[size_t(i)]->child("Chosen")->setActive(i == slot);
    showDetail();
}

void HeroSkills::showDetail() {
    auto skill = skillAt(curSkillIndex);
    if (!skill) return;
    const bool isKnown = knows(curSkillIndex), isActive = curSkillIndex != Passive && curSkillIndex != Captain;
    const std::string kind = Lookups::ShowSkillType(skill->SkillType);
    SkillName->text = skill->Name;
    SkillType->text = kind;
    SkillDes->text = skill->Describe;
    SkillEffect->object()->setActive(isKnown && curSkillIndex != Passive);
    SkillEffect->text = fillIn("冷却时间{0}秒", skill->CD - skill->CurrentCdRateAdd());
    if (isActive) SkillEffect->text += "    " + SkillDataManager::GetAttackDes(*skill);
    SkillTip->setActive(!isKnown);
    SkillTipInfo->text = "可获得技能的英雄星级:星级" + textOf(curSkillIndex + 1);
    LevelUp->setActive(isKnown && isActive && kind != "被动" && SkillDataManager::CanSkillLevelUP(*skill));

    auto level = Skill[size_t(curSkillIndex)]->child("Level")->get<Label>();
    if (shownLevel && skill->Level > shownLevel)
        celebrateGrowth(Skill[size_t(curSkillIndex)]->child("Icon"),
                        {{level, double(shownLevel), double(skill->Level), "", levelText}});
    shownLevel = skill->Level;
}

void HeroSkills::BtnAddSkillLv() {
    LevelUpSkillManager::LevelUpSkillRole = role;
    LevelUpSkillManager::CurLevelSkillIndex = curSkillIndex;
    HerosPanelManager::Instance()->ShowPanel(PanelName::LevelUpSkill_Window);
}
