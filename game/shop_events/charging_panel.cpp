/*
 * Sells packs that can be had once each and exchanges diamonds for gold, with the day's exchanges
 * counted in the player's settings. Whoever opens the panel may leave a first tab or an action for
 * its closing in static fields beforehand; both are taken out when used, so they count for one
 * showing. A purchase writes first and then calls RefreshUI, which sets labels, packs and buttons
 * from the stored state. The day's reset clears the count through ClearData, and the two goods
 * givers point here for diamonds and gold.
 */
#include "game/shop_events/charging_panel.h"

#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/goods_givers.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/shop_events/vip_windows.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

Global<Action<>> ChargingPanel::onShowAction;
Global<ChargingPanel::Tab> ChargingPanel::firstTab = ChargingPanel::Diamonds;

const PanelName ChargingPanel::kPanel = PanelName::ChargePanel_Window;
DESCRIBE_TYPE(ChargingPanel,
              fields(LevelWay, remainTimesOnMain, remainTimesTxt, diamondContent, coinContent, exchangeCoinWindow,
                     OpenExchange, Exchange, NothingLeft, DiamondTab, CoinTab, DiamondPacks, CoinPacks),
              calls(BtnOpenDiamondContent, BtnOpenCoinContent, BtnBuyDiamond, BtnBuyCoin, BtnOpenExchangeCoin,
                    BtnExchangeCoin, BtnToVipPanel))

static constexpr const char *SAVE_TODAY_REMAIN_TIME = "countExchange", *kDiamondPack = "diamonds", *kCoinPack = "gold";

static const AtReset exchangesOfDay("ChargingPanel::ClearData", ChargingPanel::ClearData);
static const GoodsGiver diamondPacks(GiverTurn::OwnPages, {.page = tabOf<ChargingPanel>(ChargingPanel::Diamonds),
                                                           .gives = only({AllItems::钻石})});
static const GoodsGiver goldPacks(GiverTurn::OwnPages,
                                  {.page = tabOf<ChargingPanel>(ChargingPanel::Gold), .gives = only({AllItems::金币})});

int ChargingPanel::remainExchangeTimes() { return MPlayerPrefs::GetInt(SAVE_TODAY_REMAIN_TIME); }
void ChargingPanel::ClearData() {
    MPlayerPrefs::SetInt(SAVE_TODAY_REMAIN_TIME, 0);
    // The reset can come while the panel is open, and would otherwise leave yesterday's count on
    // it.
    if (auto panel = Instance(); panel && panel->active()) panel->RefreshUI();
}

// The stored number counts exchanges made, not those left: with 5 allowed and 2 made, 3 are left.
// The max keeps it at 0 should the allowance be smaller than what was already made.
static int exchangesLeft() {
    return std::max(0, VipTowerSys::GetVipBouns().addCoinExchangeTimes - ChargingPanel::remainExchangeTimes());
}

void ChargingPanel::_OnPanelShown() {
    listen(VipTowerSys::OnTotalTold, &ChargingPanel::RefreshUI);
    openTab(std::exchange(firstTab.get(), Diamonds));
    RefreshUI();
    HeartBeatManager::CheckHeartOnStart();  // what the player has just spent may count already
}
void ChargingPanel::_OnPanelHidden() {
    exchangeCoinWindow->hide();
    // Emptied before it is run, so an action that opens this panel again can leave a new one.
    std::exchange(onShowAction.get(), {})();
}

// Packs are recorded by kind and position, such as diamonds0 or gold4, so reordering the amounts
// would move the taken marks to other packs.
static bool isTaken(const char* kind, size_t pack) { return OncePacks::isTaken(kind + textOf(pack)); }

void ChargingPanel::RefreshUI() {
    LevelWay->show(VipTowerSys::VipLevel() + 1);
    bool isAnyLeft = false;
    for (size_t i = 0; i < DiamondPacks.size(); i++) {
        PackTurns::show(DiamondPacks[i], diamondCount.at(i), isTaken(kDiamondPack, i), kDiamondPack + textOf(i));
        isAnyLeft |= !isTaken(kDiamondPack, i);
    }
    NothingLeft->setActive(!isAnyLeft);
    for (size_t i = 0; i < CoinPacks.size(); i++)
        PackTurns::show(CoinPacks[i], coinCount.at(i), isTaken(kCoinPack, i), kCoinPack + textOf(i));
    const int left = exchangesLeft();
    // Who has used up the day below the top level reads that a higher level allows more; at the
    // top level he reads that 0 are left.
    const bool leadsOn = !left && VipTowerSys::VipLevel() < VipTowerSys::MAX_VIP_LEVEL;
    remainTimesOnMain->text = leadsOn ? "至尊等级越高，每天能换的次数越多" : fillIn("今日可购买{0}次", left);
    remainTimesTxt->text = fillIn("今日可兑换{0}次", left);
    for (auto& button : {OpenExchange, Exchange}) button->on = left > 0;
}

void ChargingPanel::openTab(Tab tab) {
    (tab == Gold ? CoinTab : DiamondTab)->set(true);
    tab == Gold ? BtnOpenCoinContent() : BtnOpenDiamondContent();
}
void ChargingPanel::BtnOpenDiamondContent() {
    coinContent->hide();
    diamondContent->show();
}
void ChargingPanel::BtnOpenCoinContent() {
    diamondContent->hide();
    coinContent->show();
}

void ChargingPanel::buy(const std::string& kind, int goods, int count, int index) {
    const std::string pack = kind + textOf(index);
    if (!PackTurns::isOpen(pack) || !OncePacks::take(pack, {{goods, count, 1}})) return;
    RefreshUI();
    GoodsGrants::SetGetWindowUI(goods, count, 1);
}
void ChargingPanel::BtnBuyDiamond(int index) {
    buy(kDiamondPack, int(AllItems::钻石), diamondCount.at(size_t(index)), index);
}
void ChargingPanel::BtnBuyCoin(int index) { buy(kCoinPack, int(AllItems::金币), coinCount.at(size_t(index)), index); }

void ChargingPanel::BtnToVipPanel() {
    // Hiding runs whatever onShowAction holds, so it is dropped first: the player goes on to the
    // VIP page.
    onShowAction = {};
    HidePanelSelf();
    UIManagerBase::Instances()->OpenPanel(PanelName::VipPrivilegeShow_Window);
}

// ---- Gold for diamonds ---------------------------------------------------------------------------------------------

// Half of the exchanges give two to three times the base, three in ten up to four times, the others up to five times.
int ChargingPanel::CalculateCoinNum(int roll) {
    // A higher tier raises only the upper end of the range. A roll of 70 makes tier 1, so the
    // factor lies between 2 and 4, and a factor of 2.5 gives 150000 gold.
    const int tier = roll <= 50 ? 0 : roll <= 80 ? 1 : 2;
    return cut(Random::real(2, float(tier + 3)) * BASE_COIN_NUM);
}

void ChargingPanel::BtnOpenExchangeCoin(bool open) { exchangeCoinWindow->setActive(open); }

void ChargingPanel::BtnExchangeCoin() {
    if (exchangesLeft() < 1) {
        if (VipTowerSys::VipLevel() < VipTowerSys::MAX_VIP_LEVEL) sayTip("升级至尊等级可以增加兑换次数！");
        return;
    }
    int gold = 0;
    // UseItem must run this before it returns, as it fills the local gold by reference and that is
    // shown below. The count goes up beside the grant, so that an exchange given is an exchange
    // counted.
    Action<> exchange([&] {
        gold = CalculateCoinNum(Random::until(0, 100));
        MPlayerPrefs::SetInt(SAVE_TODAY_REMAIN_TIME, remainExchangeTimes() + 1);
        GoodsGrants::AddAllData(AllItems::金币, gold, OUTPUTTYPE::货币兑换);
    });
    constexpr int kForGold = 2;
    if (!ItemsManager::Instances()->UseItem(AllItems::钻石, kExchangePrice, exchange, {}, QPayReason::购买物品,
                                            kForGold, 1))
        return;
    RefreshUI();
    GoodsGrants::SetGetWindowUI(AllItems::金币, gold, 1);
}
