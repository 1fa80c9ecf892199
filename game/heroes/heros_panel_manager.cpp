#include "game/heroes/heros_panel_manager.h"
#include "game/core/panel_name.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/growth_gift.h"

#include "engine/base/lists.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/ads_mail/ads_use_chip_manager.h"
#include "game/flow/goods_sources.h"
#include "game/flow/levels.h"
#include "game/gear/bless_panel_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/hero_exceptions.h"
#include "game/heroes/hero_feeding.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/hero_stage.h"
#include "game/heroes/hero_tabs.h"
#include "game/heroes/heros_advance.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/hero_fragments.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/legends/yingche_fuse_panel.h"
#include "game/legends/zhenglu_forms_pages.h"
#include "game/shop_events/shop_hub.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Shared<HeroData>> HerosPanelManager::role;
DESCRIBE_TYPE(HerosPanelManager,
              fields(Tabs, Panel, Equipmens, Kyvex, KyvexName, SkinQuality, Stars, forSpecial, Others, Stage, Tag, Name,
                     rolePower),
              calls(BtnChangeRole, BtnOfAddExp, OpenAdsChipWindow, ShowRoleQualityUp, BtnOfHeroBreak, ChoiceHeroDes,
                    GoToUniversalDebrisPanel, BtnOfEquipment, BtnOfKyvex, BtnOfEquipBless, BtnOfOpenGrowthGift,
                    BtnOfSkillShow, BtnOfSpecial))

// ---- Who is shown -------------------------------------------------------------------------------------------------

void HerosPanelManager::_OnPanelCreated() { whenChosen(Tabs, {this, &HerosPanelManager::BtnOfSelectPanel}); }

void HerosPanelManager::_OnPanelShown() {
    auto& roster = RoleDataManager::Instance()->RoleList;
    if (!role.get() || !role->isOwn) {
        auto first = std::ranges::find_if(roster, &HeroData::isOwn);
        role = first == roster.end() ? roster.front() : *first;
    }
    listen(ItemsManager::onAddItems, &HerosPanelManager::ItemsManager_onAddItems);
    owned = RoleDataManager::Instance()->ScreenRole(AttributeEnum::RoleIsOwn, 1);
    Others->setActive(owned.size() > 1);
    present();
}
void HerosPanelManager::_OnPanelHidden() {
    for (auto& page : Panel) page->object()->hide();
    AdsEgySupManager::IsShowDia = false;
}

void HerosPanelManager::present() {
    for (auto& page : Panel) page->object()->hide();  // what it had shown was another hero
    tab = 0;
    if (Tabs[0]->isOn()) BtnOfSelectPanel(0);
    else Tabs[0]->set(true);
    if (role->IsNewRole) RoleDataManager::Instance()->SetHeroNew(*role.get(), false);
}

void HerosPanelManager::BtnChangeRole(int num) {
    const int count = int(owned.size()), at = indexOf(owned, role.get());
    if (count < 2) return;
    role = owned[size_t((at + num + count) % count)];
    present();
}

void HerosPanelManager::BtnOfSelectPanel(int ID) {
    constexpr int kTies = 4, kTiesLevel = 30;
    if (ID == kTies && role->Level < kTiesLevel) {
        sayTip("角色达到30级开启羁绊系统!");
        return Tabs[size_t(tab)]->set(true);
    }
    tab = ID;
    for (size_t i = 0; i < Panel.size(); i++) Panel[i]->object()->setActive(int(i) == ID);
    UpdateHerosPanelInfo();
}

void HerosPanelManager::onFrame() {
    if (isStale) UpdateHerosPanelInfo();
}

void HerosPanelManager::UpdateHerosPanelInfo() {
    isStale = false;
    SetBaseInfo();
    Panel[size_t(tab)]->show(role);
    SetRedPoint();
}

ObjectRef HerosPanelManager::figure() const { return Stage->object(); }

void HerosPanelManager::SetBaseInfo() {
    auto& hero = *role.get();
    auto& worn = EquipmentDataManager::getRoleEquipmentList(hero);
    for (size_t i = 0; i < Equipmens.size(); i++)
        if (auto tile = fillPlace(Equipmens[i], bool(worn[i]))) tile->showGear(*worn[i]);
    auto device = KyvexDataManager::getRoleKyvex(role);
    if (auto tile = fillPlace(Kyvex, bool(device))) {
        tile->showGoods(device->ID, 1, device->Quality);
        tile->showStars(device->Quality);
    }
    KyvexName->text = device ? device->Name : "";

    Stage->present(hero);
    Tag->sprite = Lookups::Instance()->Tags.at(size_t(hero.AttackType));
    Name->text = hero.RoleName;
    showSkinRarity(SkinQuality, hero.RoleID);
    SetShowStar(Stars, hero.Quality);
    forSpecial->setActive(contains(specailRoleId, hero.heroID()));
    if (forSpecial->shown())
        forSpecial->child("specailRImage")->get<Image>()->sprite = findSprite("head" + textOf(hero.heroID()));
    rolePower->text = withCommas(hero.CurrentPower());
}

// ---- Red dots -----------------------------------------------------------------------------------------------------

static bool IsEquipLower(const HeroData& hero, int slot) {
    return EquipmentDataManager::Instance()->HaveBetterPartEquip(slot + 1, hero.Equipments.at(size_t(slot)));
}
static bool IsKyvexLower(const HeroData& hero) { return KyvexDataManager::Instance()->HaveBestKyvox(hero.Kyvex); }
static bool IsLevelLower(const HeroData& hero) {
    return hero.Level < hero.MaxLevel() && ItemDataManager::Instance()->HaveExpDebris();
}

void HerosPanelManager::SetRedPoint() {
    auto& hero = *role.get();
    for (size_t i = 0; i < Equipmens.size(); i++) Equipmens[i]->child("Dot")->setActive(IsEquipLower(hero, int(i)));
    Kyvex->child("Dot")->setActive(IsKyvexLower(hero));
}

bool HerosPanelManager::CanShowRedpoint(const HeroData& hero) {
    bool hasBetterGear = false;
    for (int slot = 0; slot < int(hero.Equipments.size()); slot++) hasBetterGear |= IsEquipLower(hero, slot);
    return hasBetterGear || IsKyvexLower(hero) || IsLevelLower(hero);
}

// ---- Ways to what makes him stronger ------------------------------------------------------------------------------

static GoodsId bestChipInStages() {
    for (GoodsId chip : {AllItems::顶级经验芯片, AllItems::高级经验芯片, AllItems::中级经验芯片})
        if (GoodsSource source = GoodsSource::of(chip); source.stage && source.later.empty()) return chip;
    return AllItems::初级经验芯片;
}

void HerosPanelManager::BtnOfAddExp() {
    auto& hero = role.get();
    if (hero->Level >= hero->MaxLevel()) return sayTip("角色已达到最大等级");
    if (HeroId::growsByCapsules(hero->heroID())) return ShowPanel<CapsuleUpgrade>(hero);
    if (ItemDataManager::Instance()->HaveExpDebris()) return ShowPanel(PanelName::ChoiceleveLUpChip_Window);
    ItemsManager::Instances()->JudgePanel(GrowthGift::isAnyLeft() ? AllItems::顶级经验芯片 : bestChipInStages());
}

void HerosPanelManager::OpenAdsChipWindow() {
    AdsUseChipManager::levelRole = role;
    ShowPanel(PanelName::AdsUseChip_Window);
}

void HerosPanelManager::ShowRoleQualityUp() {
    if (role->Quality >= HeroData::kTopQuality) return sayTip("角色已到达最高星级");
    if (contains(specailRoleId, role->heroID())) return BtnOfSpecial();  // there are no fragments of him
    HerosAdvanceManager::role = role;
    ShowPanel(PanelName::HerosAdvance_Window);
}
void HerosPanelManager::BtnOfHeroBreak() { ShowPanel<HeroBreakManager>(role); }
void HerosPanelManager::ChoiceHeroDes() {
    HerosDebrisPanelManager::role = role;
    ShowPanel(PanelName::HerosDebris_Window);
}

void HerosPanelManager::GoToUniversalDebrisPanel() {
    if (!ItemsManager::Instances()->GetItems(AllItems::万能碎片)) {
        Action<> buy(this, [this] { ShowPanel<WShopManager>(WShopManager::Packs); });
        return TipsWindow::Instance()->CreatPopWindow("当前还未获取到万能碎片,\n是否前去购买?", buy, {}, true);
    }
    if (contains(HeroExceptions::cannotUseUniversalDebris, role->heroID())) return sayTip("该英雄无法使用万能碎片");
    ShowPanel<SwapDebrisWindow>(role, AllItems::万能碎片);
}

void HerosPanelManager::BtnOfEquipment(int slot) {
    EquipmentPanelManager::role = role;
    EquipmentPanelManager::SelectedInEquipBox = slot;
    ShowPanel(PanelName::EquipmentPanel);
}
void HerosPanelManager::BtnOfKyvex() { ShowPanel(PanelName::SpecialEquipmentPanel); }
void HerosPanelManager::BtnOfEquipBless() {
    BlessPanelManager::role = role;
    ShowPanel(PanelName::BlessPanel);
}
void HerosPanelManager::BtnOfOpenGrowthGift() { ShowPanel<GiftCenterWindow>(GIFT_ENUM::成长礼包); }
void HerosPanelManager::BtnOfSkillShow() { Levels::Instance()->EnterSkillShow(*role.get(), CurrentPanelName); }

void HerosPanelManager::BtnOfSpecial() {
    using enum PanelName;
    const bool isComplete = role->Quality == HeroData::kTopQuality;
    switch (role->heroID()) {
        case HeroId::峥麓:
            if (!isComplete) ZhengLuCompoundManager::OnShow(role->Quality - 1);
            return ShowPanel(isComplete ? ZhengLuMainPanel : ZhengLuCompoundPanel);
        case HeroId::隼濯泓: return ShowPanel(SunzhuohongMainPanel);
        case HeroId::骥晗: return ShowPanel(JihanMainPanel);
        default:  // who is born of capsules
            return ShowPanel<::YingcheFusePanel>(role->heroID());
    }
}
