#include "game/flow/goods_sources.h"

#include <span>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/main_panel.h"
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
#include "game/stages/map_data.h"
#include "game/stages/w_sweep_manager.h"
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

static GivingPlace placeThatGives(GoodsId goods) {
    using enum PanelName;
    static constexpr int kSummons[]{4011, 4012, 4013, 4014}, kTailor[]{4016, 4017};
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
    for (auto& [goods, place] : kSellingScreens)
        if (goods == item) return ui->OpenPanel(place.choose());
    hideWindows();
    if (item != int(AllItems::荣誉币)) {
        const GivingPlace place = placeThatGives(item);
        WShopManager::OnShow(place.screen == WShopPanel ? place.tab : WShopManager::Summons);
        return ui->OpenPanel(WShopPanel);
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
