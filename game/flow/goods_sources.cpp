#include "game/flow/goods_sources.h"
#include "game/shop_events/gift_center.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_offers.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/main_panel.h"
#include "game/items/items_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/stages/map_data.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/screens.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

static void hideWindows() {
    auto ui = UIManagerBase::Instances();
    for (auto& [id, panel] : OrderedMap(ui->Panel))  // hiding one may open another
        if (ui->PanelOpen(id)) ui->HidePanel(id);
}

static constexpr int kFragmentOfZhenglu = 2025;
struct SellingScreen {
    GoodsId goods;
    PanelName screen;
};
static constexpr SellingScreen kSellingScreens[]{
    {AllItems::钻石, PanelName::ChargePanel_Window},
    {AllItems::金币, PanelName::ChargePanel_Window},
    {AllItems::初级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::中级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::高级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::顶级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::终级经验芯片, PanelName::GiftCenter_Window},
    {AllItems::能量核心, PanelName::GiftCenter_Window},
    {AllItems::火花水晶, PanelName::GiftCenter_Window},
    {AllItems::星穹钥匙, PanelName::BuyStarKey_Window},
    {AllItems::翊镝皮肤碎片, PanelName::UniverseChaseOrdersPanel},
    {AllItems::鸾霖琥锐水晶, PanelName::JihanLegendFightPanel},
    {AllItems::澜颢水晶, PanelName::JihanLegendFightPanel},
    {AllItems::曜翎水晶, PanelName::JihanLegendFightPanel},
    {AllItems::珺琮瑄珑水晶, PanelName::JihanLegendFightPanel},
    {AllItems::珂黎岱霓水晶, PanelName::JihanLegendFightPanel},
    {AllItems::獬钺黛水晶, PanelName::JihanLegendFightPanel},
    // Fragments of single heroes and skins
    {kFragmentOfZhenglu, PanelName::GiftCenter_Window},
    {2068, PanelName::WShopPanel},
    {2197, PanelName::WShopPanel},
    {2199, PanelName::WShopPanel},
    {2201, PanelName::WShopPanel},
    {2202, PanelName::WShopPanel},
    {2203, PanelName::WShopPanel},
    {2207, PanelName::WShopPanel},
    {2071, PanelName::SevenDayPanel},
    {2175, PanelName::SkinShopPanel},
    {2193, PanelName::SkinShopPanel},
};

void ItemsManager::JudgePanel(GoodsId item) {
    using enum PanelName;
    MDebug::Log("前往指定界面");
    auto ui = UIManagerBase::Instances();
    if (item == int(AllItems::羁绊之核)) return TipsWindow::Instance()->CreatTips("通关精英关卡获得!");
    if (item == kFragmentOfZhenglu) ui->HidePanel(HerosAdvance_Window);  // which asks for it
    for (auto& [goods, screen] : kSellingScreens)
        if (goods == item) {
            const GIFT_ENUM tab = item == kFragmentOfZhenglu ? GIFT_ENUM::月卡 : GIFT_ENUM::成长礼包;
            if (screen == GiftCenter_Window) GiftCenterWindow::OnShow(tab);
            if (screen == WShopPanel) WShopManager::OnShow(WShopManager::StarShop);
            if (screen == SkinShopPanel) SkinShopManager::OnShow(SkinShopManager::MonthCard);
            return ui->OpenPanel(screen);
        }
    hideWindows();
    if (item != int(AllItems::荣誉币)) {
        WShopManager::OnShow(WShopManager::Summons);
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

static GoodsSource screenThatGives(int goods) {
    using enum PanelName;
    for (auto& [sold, screen] : kSellingScreens)
        if (sold == goods) {
            const int tab = screen == SkinShopPanel ? int(SkinShopManager::MonthCard) : int(WShopManager::StarShop);
            return {screenTitle(screen), screen, 0, tab};
        }
    if (SkinOffers::getSkinID(goods)) return {screenTitle(SkinShopPanel), SkinShopPanel, 0, SkinShopManager::Fragments};
    const PanelName shop = WShopPanel;
    return {screenTitle(shop), shop, 0, WShopManager::tabThatSells(goods)};
}

GoodsSource GoodsSource::of(GoodsId goods) {
    if (goods == int(AllItems::羁绊之核)) return {"精英关卡", PanelName::TollgatePanel};
    if (kindOf(goods) == GoodsKind::Rune) return {"祈福台", PanelName::BlessPanel};
    if (int stage = stageThatDrops(goods)) {
        auto map = DataManager::Instance()->MapDatas[stage];
        return {fillIn("关卡{0} {1}", map->MapChapter, map->MapName), PanelName::WSweepPanel, stage};
    }
    return screenThatGives(goods);
}

PanelName GoodsSource::choose() const {
    if (screen == PanelName::WShopPanel) WShopManager::OnShow(shopTab);
    if (screen == PanelName::SkinShopPanel) SkinShopManager::OnShow(shopTab);
    if (!stage) return screen;
    CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
    if (stage > PlayerDataManager::Instance()->Player.Scene) return PanelName::TollgatePanel;
    CurrentPlay::CurrentLevel = stage;
    WSweepManager::OnShow(WSweepManager::Story);
    return screen;
}
