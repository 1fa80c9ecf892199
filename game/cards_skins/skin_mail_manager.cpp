#include "game/cards_skins/skin_mail_manager.h"

#include "engine/base/lists.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/skin_deals.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tile_list.h"

Global<Shared<HeroData>> SkinMailManager::ShowSkinRole;
Global<int> SkinMailManager::CurSkin;
DESCRIBE_TYPE(SkinMailManager,
              fields(Heroes, Stage, SkinName, RoleName, Bonus, SkinEffect, Position, Tip, SkillDes, Facts,
                     SkinSkillUIList, SkinQyality, BtnBuySkin, RoleStars, Left, Right, BtnEqumentSkin, HaveEqupmentSkin,
                     Changes, SkillTip),
              calls(ChangeShowRoleSkin, ClickBuySkin, ClickEqupmentSkin, ShowSkinSkill, OnPointDowm, OnPonitUp))

void SkinMailManager::_OnPanelShown() {
    auto heroes = RoleDataManager::Instance();
    SkinRoleDataList = heroes->ScreenRole(AttributeEnum::RoleSkin);
    auto tried = ShowSkinRole.get() ? heroes->FindRoleInRolelist(*ShowSkinRole.get()) : nullptr;
    if (contains(SkinRoleDataList, tried)) show(tried, CurSkin);
    else ClickShowRoleSkin(0);
}
void SkinMailManager::_OnPanelHidden() { AdsEgySupManager::IsShowDia = false; }

void SkinMailManager::ClickShowRoleSkin(int index) {
    auto& chosen = SkinRoleDataList.at(size_t(index));
    show(chosen, std::max(0, HeroExceptions::FindSkinPos(*chosen, chosen->RoleID)));
}
void SkinMailManager::ChangeShowRoleSkin(int step) {
    show(hero, std::clamp(CurSkin + step, 0, int(hero->skins.size()) - 1));
}

void SkinMailManager::show(const Shared<HeroData>& of, int skin) {
    hero = of;
    CurSkin = skin;
    ShowSkinRole = RoleDataManager::Instance()->PreviewSkin(*hero, skin);
    UpdateRoleSkin();
    SetBtnActive();
    Heroes->show(int(SkinRoleDataList.size()), {this, &SkinMailManager::draw},
                 {this, &SkinMailManager::ClickShowRoleSkin});
}
void SkinMailManager::draw(int index, Ref<Tile> tile) {
    auto& one = SkinRoleDataList[size_t(index)];
    tile->showGoods(one->RoleID);
    tile->lock(!one->isOwn);
    tile->choose(one == hero);
}

// ---- The skin -----------------------------------------------------------------------------------------------------

void SkinMailManager::UpdateRoleSkin() {
    static constexpr std::array kShown{
        &FightAttribute::HP,           &FightAttribute::Attack, &FightAttribute::PhysicsDefense,
        &FightAttribute::MagicDefense, &FightAttribute::Dodge,  &FightAttribute::CritChance};
    const HeroData& skin = *ShowSkinRole.get();
    const bool hasBonus = HeroExceptions::IsHaveSkinBouns(skin.RoleID);
    FightAttribute own = RoleDataManager::getRoleAttribute(skin, skin.Level, skin.Quality);
    Stage->present(skin);
    SkinName->text = skin.BackIcon;
    RoleName->text = fillIn("{0}  等级:{1}", skin.RoleName, skin.Level);
    SetShowStar(RoleStars, skin.Quality);
    Position->text = fillIn("{0}/{1}", CurSkin + 1, skin.skins.size());
    Bonus->object()->setActive(hasBonus || !CurSkin);
    Bonus->text = CurSkin
                      ? "战斗属性加成 +" + textOf(SkinDataManager::getSkinFulllAttributeBonus(skin.RoleID) * 100) + "%"
                      : "本来的样子";
    for (size_t i = 0; i < Facts.size(); i++)
        Facts[i]->child("Value")->get<Label>()->text = withCommas(int(own.*kShown.at(i)));
    Left->setActive(CurSkin > 0);
    Right->setActive(CurSkin + 1 < int(skin.skins.size()));
    for (size_t i = 0; i < SkinQyality.size(); i++)
        SkinQyality[i]->setActive(CurSkin > 0 && int(i) + 1 == skin.SkinRarity);

    auto base = RoleDataManager::FindRoleNotClone(skin.heroID());
    SkinSkillList = CurSkin ? HeroExceptions::GetSkinDiffentSkill(base->SkillBox, skin.SkillBox) : std::vector<int>();
    Changes->setActive(!SkinSkillList.empty());
    SkinEffect->text = fillIn("技能变化{0}个", SkinSkillList.size());
    for (size_t i = 0; i < SkinSkillUIList.size(); i++) {
        SkinSkillUIList[i]->setActive(i < SkinSkillList.size());
        if (i >= SkinSkillList.size()) continue;
        auto skill = DataManager::Instance()->Skills[SkinSkillList[i]];
        SkinSkillUIList[i]->child("Icon")->get<Image>()->sprite = skillSprite(*skill);
        SkinSkillUIList[i]->child("Name")->get<Label>()->text = skill->Name;
        const bool isAttack = skill->AttackType == 0 || skill->AttackType == 1;
        auto attackType = SkinSkillUIList[i]->below("AttackType");
        attackType->setActive(isAttack);
        if (isAttack)
            attackType->get<Image>()->sprite = Lookups::Instance()->SpriteOfAttackType[size_t(skill->AttackType)];
        SkinSkillUIList[i]->below("SkillType")->get<Label>()->text = Lookups::ShowSkillType(skill->SkillType);
    }
    OnPonitUp();
}

void SkinMailManager::SetBtnActive() {
    const HeroData& skin = *ShowSkinRole.get();
    const bool isOwn = CurSkin ? skin.isOwn : hero->isOwn, isWorn = hero->isOwn && hero->RoleID == skin.RoleID;
    auto [goods, count] = SkinDeals::priceOf(skin);
    HaveEqupmentSkin->setActive(isWorn);
    BtnEqumentSkin->setActive(isOwn && !isWorn && hero->isOwn);
    BtnBuySkin->object()->setActive(!isOwn && CurSkin && count);
    Tip->object()->setActive(!isWorn && !BtnEqumentSkin->shown() && !BtnBuySkin->object()->shown());
    Tip->text = hero->isOwn ? SkinDeals::originOf(skin) : "先请它的主人加入吧";
    if (count) BtnBuySkin->ask(goods, count);
}

void SkinMailManager::ClickBuySkin() {
    SkinDeals::askFirst(*hero, SkinDeals::priceOf(*ShowSkinRole.get()), {this, [this, hero = hero, skin = *CurSkin] {
                                                                             if (SkinDeals::buy(hero, skin))
                                                                                 show(hero, skin);
                                                                         }});
}
void SkinMailManager::ClickEqupmentSkin() {
    SkinDeals::wear(hero, CurSkin);
    show(hero, CurSkin);
    Stage->react("Show");
}
void SkinMailManager::ShowSkinSkill() { Levels::Instance()->EnterSkillShow(*ShowSkinRole.get(), CurrentPanelName); }

void SkinMailManager::OnPointDowm(int skill) {
    SkillTip->show();
    Vec3 icon = SkinSkillUIList.at(size_t(skill))->worldPosition();
    SkillTip->setWorldPosition({icon.x, icon.y + 50, icon.z});
    constexpr int kPassive = 5;
    auto data = DataManager::Instance()->Skills[SkinSkillList.at(size_t(skill))];
    SkillDes->text = data->Name + "\n" + data->Describe;
    if (data->SkillType != kPassive) SkillDes->text += fillIn("\n<color=#E2413E>冷却时间{0}秒</color>", data->CD);
}
void SkinMailManager::OnPonitUp() { SkillTip->hide(); }
