#include "game/flow/goods_sources.h"

#include <span>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/current_play.h"
#include "game/flow/main_panel.h"
#include "game/hometown/build_data.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/value_packs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/stages/badge_levels.h"
#include "game/stages/map_data.h"
#include "game/stages/w_sweep_manager.h"
#include "game/tasks/welfare_center.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// A screen that gives goods, and its tab that does
struct GivingPlace {
    PanelName screen = PanelName::Null;
    int tab = 0;

    PanelName choose() const {
        if (screen == PanelName::GiftCenter_Window) GiftCenterWindow::OnShow(GIFT_ENUM(tab));
        if (screen == PanelName::WShopPanel) WShopManager::OnShow(tab);
        if (screen == PanelName::SkinShopPanel) SkinShopManager::OnShow(tab);
        if (screen == PanelName::WelfareCenter_Window) WelfareCenterWindow::OnShow(WELFARE_ENUM(tab));
        return screen;
    }
};

static constexpr int kFragmentOfZhenglu = 2025;
static constexpr GivingPlace kGrowthPacks{PanelName::GiftCenter_Window, int(GIFT_ENUM::成长礼包)},
    kLegend{PanelName::JihanLegendFightPanel}, kStarShop{PanelName::WShopPanel, WShopManager::StarShop},
    kSkinCard{PanelName::SkinShopPanel, SkinShopManager::MonthCard};
struct SellingScreen {
    GoodsId goods;
    GivingPlace place;
};
static constexpr SellingScreen kSellingScreens[]{
    {AllItems::钻石, {PanelName::ChargePanel_Window}},
    {AllItems::金币, {PanelName::ChargePanel_Window}},
    {AllItems::初级经验芯片, kGrowthPacks},
    {AllItems::中级经验芯片, kGrowthPacks},
    {AllItems::高级经验芯片, kGrowthPacks},
    {AllItems::顶级经验芯片, kGrowthPacks},
    {AllItems::终级经验芯片, kGrowthPacks},
    {AllItems::能量核心, kGrowthPacks},
    {AllItems::火花水晶, kGrowthPacks},
    {AllItems::星穹钥匙, {PanelName::BuyStarKey_Window}},
    {AllItems::星穹之源, {PanelName::BuyStarKey_Window}},
    {AllItems::寄宿宝石, {PanelName::YingcheCallPanel}},
    {AllItems::翊镝皮肤碎片, {PanelName::UniverseChaseOrdersPanel}},
    {AllItems::鸾霖琥锐水晶, kLegend},
    {AllItems::澜颢水晶, kLegend},
    {AllItems::曜翎水晶, kLegend},
    {AllItems::珺琮瑄珑水晶, kLegend},
    {AllItems::珂黎岱霓水晶, kLegend},
    {AllItems::獬钺黛水晶, kLegend},
    // Fragments of single heroes and skins
    {kFragmentOfZhenglu, {PanelName::GiftCenter_Window, int(GIFT_ENUM::月卡)}},
    {2068, kStarShop},
    {2197, kStarShop},
    {2199, kStarShop},
    {2201, kStarShop},
    {2202, kStarShop},
    {2203, kStarShop},
    {2207, kStarShop},
    {2071, {PanelName::SevenDayPanel}},
    {2175, kSkinCard},
    {2193, kSkinCard},
};

// What only an event gives, and where it does while it runs
struct EventGoods {
    GoodsId goods;
    GivingPlace place;
    bool (*isOn)();
};
static bool isVictoryOn() { return VictoryLevelChooseManager::kMode.isOn(); }
static bool isKirinOn() { return SashenglintaoLevelManager::kMode.isOn(); }
static constexpr GivingPlace kVictory{PanelName::WelfareCenter_Window, int(WELFARE_ENUM::胜利活动)},
    kKirin{PanelName::WelfareCenter_Window, int(WELFARE_ENUM::飒晟麟韬活动)},
    kFestival{PanelName::FestivalCenter_Window}, kAnniversary{PanelName::AnniversaryCelebration_Window};
template <EnumFestivalActivity activity>
static bool isFestivalWith() {
    return FestivalActivity_CenterManager::isOn(activity);
}
static constexpr EventGoods kEventGoods[]{
    {AllItems::胜利徽章, kVictory, isVictoryOn},
    {2039, kVictory, isVictoryOn},
    {AllItems::飒晟麟韬徽章, kKirin, isKirinOn},
    {2048, kKirin, isKirinOn},
    {AllItems::圣诞袜, kFestival, isFestivalWith<EnumFestivalActivity::许愿>},
    {AllItems::金钥匙, kFestival, isFestivalWith<EnumFestivalActivity::金蛋礼盒>},
    {2067, kAnniversary, AnniversaryCenterManager::HaveActivity},
    {2176, kAnniversary, AnniversaryCenterManager::HaveActivity},
    {2198, kAnniversary, AnniversaryCenterManager::HaveActivity},
};

static bool isDrawnFrom(std::span<const int> gifts, GoodsId goods) {
    return std::ranges::any_of(gifts, [&](int id) {
        auto gift = GiftDataManager::Instance()->getGiftData(id);
        return contains(gift->GoodID_1, goods) || contains(gift->GoodID_2, goods) || contains(gift->GoodID_3, goods);
    });
}
static bool isInValuePacks(GoodsId goods) {
    return std::ranges::any_of(AllValuePromotionManager::Instance()->offered(), [&](int pack) {
        return contains(DataManager::Instance()->giftBoxData->at(pack)->Good, goods);
    });
}
static bool isInSmallPacks(GoodsId goods) {
    return std::ranges::any_of(DataManager::Instance()->giftVIPInfo,
                               [&](auto& pack) { return contains(pack->Goods1, goods); });
}
static bool isBroughtHome(GoodsId goods) {  // by expeditions, or made there
    auto data = DataManager::Instance();
    auto among = [&](auto& rows, auto... lists) {
        return std::ranges::any_of(rows, [&](auto& row) { return (contains((*row).*lists, goods) || ...); });
    };
    return among(*data->BuildQuestInfo, &BuildQuest::Constant, &BuildQuest::ItemId, &BuildQuest::RareId) ||
           among(*data->BuildRewardInfo, &BuildReward::ItemId) || among(*data->BuildCoreInfo, &BuildCore::ItemId);
}
static bool isGivenByVip(GoodsId goods) {
    return std::ranges::any_of(VipTowerSys::VipList(), [&](const VipInfo& level) {
        auto has = [&](auto& awards) {
            return std::ranges::find(awards, int(goods), &VipAward::itemId) != awards.end();
        };
        return has(level.freeAwardList) || has(level.vipGiftList);
    });
}

static GivingPlace placeThatGives(GoodsId goods) {
    using enum PanelName;
    static constexpr int kSummons[]{4011, 4012, 4013, 4014}, kTailor[]{4016, 4017}, kCapsules[]{4018, 4019};
    for (auto& [given, place, isOn] : kEventGoods)
        if (given == goods) return isOn() ? place : GivingPlace();
    if (auto offer = ShopDataManager::getShopData(goods)) {
        if (offer->ShopID == ShopData::SkinFragments) return {SkinShopPanel, SkinShopManager::Fragments};
        if (offer->ShopID <= ShopData::Honour) return {WShopPanel, offer->ShopID};
    }
    for (auto& [sold, place] : kSellingScreens)
        if (sold == goods && place.screen != GiftCenter_Window) return place;
    const bool isGear = contains(std::array{GoodsKind::Equipment, GoodsKind::Device}, kindOf(goods));
    if (isGear) return {WShopPanel, WShopManager::Packs};  // boxes of it
    if (isInSmallPacks(goods)) return {GiftCenter_Window, int(GIFT_ENUM::礼包136)};
    if (isInValuePacks(goods)) return {WShopPanel, WShopManager::Packs};
    if (isDrawnFrom(kSummons, goods)) return {WShopPanel, WShopManager::Summons};
    if (isDrawnFrom(kTailor, goods)) return {SkinShopPanel, SkinShopManager::Draw};
    if (isDrawnFrom(kCapsules, goods)) return {YingcheCallPanel};
    if (isUnlocked(HomeDisplayPanel) && isBroughtHome(goods)) return {HomeDisplayPanel};
    if (isGivenByVip(goods)) return {VIPPanel_Window};
    auto item = ItemDataManager::Instance()->getItemInfo(goods);
    if (item && contains(item->SceneID, ItemData::kMonthCard)) return {GiftCenter_Window, int(GIFT_ENUM::月卡)};
    return {};
}

// ---- For who has too little of something ----------------------------------------------------------------------------

static void hideWindows() {
    auto ui = UIManagerBase::Instances();
    for (auto& [id, panel] : OrderedMap(ui->Panel))  // hiding one may open another
        if (ui->PanelOpen(id)) ui->HidePanel(id);
}

void ItemsManager::JudgePanel(GoodsId item) {
    using enum PanelName;
    MDebug::Log("前往指定界面");
    auto ui = UIManagerBase::Instances();
    if (item == int(AllItems::羁绊之核)) return TipsWindow::Instance()->CreatTips("通关精英关卡获得!");
    if (item == kFragmentOfZhenglu) ui->HidePanel(HerosAdvance_Window);  // which asks for it
    GivingPlace place;
    for (auto& [goods, sells] : kSellingScreens)
        if (goods == item) place = sells;
    if (!ui->JudgeWindow(place.screen)) hideWindows();  // they would lie over the page
    if (item != int(AllItems::荣誉币)) {
        if (place.screen == Null) place = placeThatGives(item);
        if (place.screen == Null) place = {WShopPanel, WShopManager::Summons};
        return ui->OpenPanel(place.choose());
    }
    if (auto hub = MainPanelManager::Instance()) return hub->InterfaceJump(WPlasmaTowerPanel);
    ui->OpenPanel(MainPanel);
}

// ---- For who looks at something and wants more of it ---------------------------------------------------------------

// Of several stages the furthest that is open.
static int stageThatDrops(int goods) {
    int found = 0;
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++) {
        auto map = DataManager::Instance()->MapDatas[stage];
        if (!map || (map->DropDebrisID != goods && !contains(map->DropThingsID, goods))) continue;
        if (found && stage > PlayerDataManager::Instance()->Player.Scene) break;
        found = stage;
    }
    return found;
}

GoodsSource GoodsSource::of(GoodsId goods) {
    if (goods == int(AllItems::羁绊之核)) return {"精英关卡", PanelName::TollgatePanel};
    if (kindOf(goods) == GoodsKind::Rune) return {"祈福台", PanelName::BlessPanel};
    if (int stage = stageThatDrops(goods)) {
        auto map = DataManager::Instance()->MapDatas[stage];
        return {fillIn("关卡{0} {1}", map->MapChapter, map->MapName), PanelName::WSweepPanel, stage};
    }
    const GivingPlace place = placeThatGives(goods);
    if (place.screen == PanelName::Null) return {};
    return {screenTitle(place.screen), place.screen, 0, place.tab};
}

PanelName GoodsSource::choose() const {
    if (!stage) return GivingPlace{screen, tab}.choose();
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    if (stage > PlayerDataManager::Instance()->Player.Scene) return PanelName::TollgatePanel;
    CurrentPlay::CurrentLevel = stage;
    WSweepManager::OnShow(WSweepManager::Story);
    return screen;
}
