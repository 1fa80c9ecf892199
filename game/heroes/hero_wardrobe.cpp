// What a hero wears of the player's: runes and skins
#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "engine/screen/layout.h"
#include "engine/screen/scroll.h"
#include "game/cards_skins/skin_deals.h"
#include "game/cards_skins/skin_mail_manager.h"
#include "game/cards_skins/skin_upgrade_windows.h"
#include "game/cards_skins/strengthen_skin_manager.h"
#include "game/core/panel_name.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/hero_tabs.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(HeroRunes, fields(Bless, Facts))
DESCRIBE_TYPE(HeroSkins, fields(SkinList, Equip, Worn, Own, Buy, Tip),
              calls(BtnOfEquipSkin, BtnOfBuySkin, OnClickOpenUpgradeSkinPanel, onClickOpenStrengthSkinPanel))

// ---- Runes --------------------------------------------------------------------------------------------------------

void HeroRunes::show(const Shared<HeroData>& hero) {
    auto& runes = RuneDataManager::getRoleRuneList(*hero);
    const int open = RoleDataManager::getOpenRuneHole(*hero);
    for (size_t i = 0; i < Bless.size(); i++) {
        const auto& rune = runes.at(i);
        const bool isOpen = int(i) < open;  // a rune that is there stays, whatever the level
        Bless[i]->child("Face")->setActive(bool(rune));
        Bless[i]->child("Free")->setActive(!rune && isOpen);
        Bless[i]->child("Lock")->setActive(!rune && !isOpen);
        Bless[i]->get<Button>()->on = rune || isOpen;
        if (!rune) continue;
        auto tile = Bless[i]->child("Face")->get<Tile>();
        tile->showGear(*rune);
    }
    static constexpr std::array kGiven{&FightAttribute::HP,
                                       &FightAttribute::Attack,
                                       &FightAttribute::PhysicsDefense,
                                       &FightAttribute::MagicDefense,
                                       &FightAttribute::Dodge,
                                       &FightAttribute::CritChance,
                                       &FightAttribute::IgnoreDefense,
                                       &FightAttribute::CritDamage};
    FightAttribute all = RuneDataManager::getRuneAttribute(*hero);
    for (size_t i = 0; i < Facts.size(); i++)
        Facts[i]->child("Value")->get<Label>()->text = withCommas(std::lround(all.*kGiven.at(i)));
}

// ---- Skins --------------------------------------------------------------------------------------------------------

static constexpr int kLastSkinLevel = 25, kLevelsOfAStar = 5;

void HeroSkins::show(const Shared<HeroData>& hero) {
    if (role != hero) shownSkin = -1;
    role = hero;
    settleLayout(*object());
    SkinList->setRows(int(hero->skins.size()), {this, &HeroSkins::fill});
    ChangeSkin(shownSkin < 0 ? std::max(0, HeroExceptions::FindSkinPos(*hero, hero->RoleID)) : shownSkin);
}

void HeroSkins::fill(int place, ObjectRef cell) {
    const int id = role->skins.at(size_t(place));
    auto row = RoleDataManager::FindRoleNotClone(id);
    const int level = SkinDataManager::getSkinLevel(id);
    const bool isOwn = place == 0 || RoleDataManager::Instance()->FindSkin(id)->isOwn;
    auto tile = cell->child("Face")->get<Tile>();
    tile->showGoods(id, 1, std::max(row->SkinRarity + 1, 1));
    tile->lock(!isOwn);
    tile->choose(place == shownSkin);
    cell->below("SkinName")->get<Label>()->text = row->BackIcon;
    showSkinRarity(cell->below("Rarity"), id);
    cell->below("strengthenLevel")->get<Label>()->text = "强化等级:" + textOf(isOwn ? level : 0);
    const float bonus = SkinDataManager::getSkinFulllAttributeBonus(id) * 100;
    cell->below("FulllAttributeBonus")->get<Label>()->text =
        "战斗属性加成:" + (isOwn ? fixedText(bonus, 1) + "%" : "0");
    auto stars = cell->below("levelInfoRoot")->children();
    for (size_t i = 0; i < stars.size(); i++)
        stars[i]->get<Image>()->amount = clamp01(float(level - int(i) * kLevelsOfAStar) / kLevelsOfAStar);
    cell->get<Button>()->click.only(this, [this, place] { ChangeSkin(place); });
}

void HeroSkins::ChangeSkin(int place) {
    shownSkin = place;
    SkinMailManager::ShowSkinRole = RoleDataManager::Instance()->PreviewSkin(*role, place);
    SkinMailManager::CurSkin = place;
    SkinList->refresh();
    HerosPanelManager::Instance()->figure()->get<HeroStage>()->present(*SkinMailManager::ShowSkinRole.get());
    UpdateBuySkinButton();
}

void HeroSkins::UpdateBuySkinButton() {
    auto& skin = *SkinMailManager::ShowSkinRole.get();
    const bool isWorn = skin.RoleID == role->RoleID, isOwn = shownSkin == 0 || skin.isOwn;
    auto [goods, price] = SkinDeals::priceOf(skin);
    Worn->setActive(isWorn);
    Equip->setActive(isOwn && !isWorn);
    Own->setActive(isOwn);
    Own->child("Upgrade")->setActive(SkinDataManager::getSkinLevel(skin.RoleID) < kLastSkinLevel);
    Buy->object()->setActive(!isOwn && price > 0);
    Tip->object()->setActive(!isOwn && !price);
    if (isOwn) return;
    if (price) Buy->ask(goods, price);
    else Tip->text = SkinDeals::originOf(skin);
}

void HeroSkins::BtnOfBuySkin() {
    if (SkinDeals::buy(role, shownSkin)) show(role);
}
void HeroSkins::BtnOfEquipSkin() {
    SkinDeals::wear(role, shownSkin);
    HerosPanelManager::Instance()->UpdateHerosPanelInfo();
    HerosPanelManager::Instance()->figure()->get<HeroStage>()->react("Show");
}

void HeroSkins::OnClickOpenUpgradeSkinPanel() {
    HerosPanelManager::Instance()->ShowPanel<UpgradeSkinPanelManager>(role->skins.at(size_t(shownSkin)),
                                                                      Action<>(this, [this] { show(role); }));
}
void HeroSkins::onClickOpenStrengthSkinPanel() {
    StrengthenSkinManager::CurrentSkinID = role->skins.at(size_t(shownSkin));
    HerosPanelManager::Instance()->ShowPanel(PanelName::StrengthenSkinPanel_Window);
}
