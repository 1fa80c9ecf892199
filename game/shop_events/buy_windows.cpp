/*
 * Runs the purchase windows, which share one course in BuyWindow. The chosen row lies in a static
 * global; wanted() turns it into goods, count, currency and price, refresh() draws that, and
 * ClickBtnSure() asks wanted() again, takes the payment and gives the goods. tellShop() then
 * passes the row to the counters that shops have registered through AtPurchase. Without a row
 * wanted() is empty, so nothing is drawn and confirming just closes the window.
 */
#include "game/shop_events/buy_windows.h"

#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/guild/guild_data.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/shop_events/shop_data.h"
#include "game/ui/live_page.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

Global<Shared<ShopData>> MackSureBuyGodManager::CurrentData;
Global<Shared<ShopData>> PurchaseConfirmManager::currentData;
Global<Shared<GroupShop>> PurchaseConfirmManager::shopData;
Global<float> PurchaseConfirmManager::Discount = 1.f;
Global<Shared<ShopData>> MakeSureBuyHorner::CurrentData;

DESCRIBE_TYPE(BuyWindow, fields(countWords, question, godName, goodNum, makeSureBuy, godQuality, godPrice),
              calls(ClickBtnSure, ClickBtnCancel))
DESCRIBE_TYPE(MackSureBuyGodManager)
const PanelName PurchaseConfirmManager::kPanel = PanelName::PurchaseConfirm_Window;
DESCRIBE_TYPE(PurchaseConfirmManager)
DESCRIBE_TYPE(MakeSureBuyHorner, fields(showBuyNum), calls(BtnOfAddBuy))

// ---- Shops that count ----------------------------------------------------------------------------------------------

static auto& counters() {
    // Kept inside the function so that it is built at the first call: an AtPurchase made as a
    // global in another file then finds it ready, whatever the order in which globals are set up.
    static std::multimap<int, std::function<void(const ShopData&)>> all;
    return all;
}
static auto& guildCounters() {
    static std::vector<std::function<void(const GroupShop&)>> all;
    return all;
}
AtPurchase::AtPurchase(int shopID, std::function<void(const ShopData&)> count) { counters().emplace(shopID, count); }
AtPurchase::AtPurchase(std::function<void(const GroupShop&)> count) { guildCounters().push_back(count); }

static void countPurchase(const ShopData& row) {
    for (auto& [shop, count] : counters())
        if (shop == row.ShopID) count(row);
}

// ---- All three -----------------------------------------------------------------------------------------------------

void BuyWindow::_OnPanelShown() {
    opened = TimeDataManager::NowTime();
    refresh();
}

void BuyWindow::refresh() {
    const Purchase asked = wanted();
    if (!asked.goods) return;
    godName->text = Lookups::GetItmeName(asked.goods);
    godQuality->showGoods(asked.goods);
    goodNum->text = fillIn(countWords, asked.count);
    makeSureBuy->text = fillIn(question, asked.price, Lookups::GetItmeName(asked.currency));
    godPrice->ask(asked.currency, asked.price);
}

// The film that helps out with what the player lacks
static Action<> filmFor(GoodsId currency) {
    using Films = AdsEgySupManager;
    if (currency == int(AllItems::钻石)) return Films::haveAward(-4, Films::IsShowDia);
    if (currency == int(AllItems::金币)) return Films::haveAward(-11, Films::IsShowCoin);
    // Every other currency ends here, not just glory coins.
    return Films::haveAward(-12, Films::IsShowHor);
}

void BuyWindow::ClickBtnSure() {
    const Purchase asked = wanted();
    // The glory mall lets the number go down to 0; confirming then closes the window and buys
    // nothing.
    if (!asked.count) return HidePanelSelf();
    // A window opened on one day and confirmed on the next would sell from the old shelf, so it
    // closes with a tip instead.
    if (changesDaily() && TimeDataManager::isNewDay(opened)) {
        HidePanelSelf();
        return sayTip("新的一天，货架已经换过啦，再挑一次吧");
    }
    if (!GoodsGrants::CanSell({{asked.goods, asked.count, 1}})) return;
    Action<> give(this, [&] {
        GoodsGrants::AddAllData(asked.goods, asked.count, OUTPUTTYPE::货币兑换);
        tellShop();
    });
    const int reportedFor = asked.currency == int(AllItems::荣誉币) ? 0 : asked.goods;
    // If UseItem returns false, the window stays open and nothing below runs.
    if (!ItemsManager::Instances()->UseItem(asked.currency, asked.price, give, filmFor(filmed(asked)),
                                            QPayReason::购买物品, reportedFor, 1))
        return;
    // Asked before the window hides, because hiding can clear the rows, as it does in
    // PurchaseConfirmManager. asked holds its own values and outlasts that.
    const bool isShown = showsGoods();
    LivePage::refreshAll();
    HidePanelSelf();
    if (isShown) GoodsGrants::SetGetWindowUI(asked.goods, asked.count);
}

void BuyWindow::ClickBtnCancel() {
    MDebug::Log("取消购买当前物品");
    HidePanelSelf();
}

void BuyWindow::_OnPanelHidden() {
    AdsEgySupManager::IsShowDia = AdsEgySupManager::IsShowCoin = AdsEgySupManager::IsShowHor = false;
}

// ---- Limited goods -------------------------------------------------------------------------------------------------

Purchase MackSureBuyGodManager::wanted() const {
    auto& row = CurrentData.get();
    if (!row) return {};
    const bool isBox = kindOf(row->GoodsID) == GoodsKind::GiftBox;  // always for diamonds
    return {row->GoodsID, row->Num, isBox ? GoodsId(AllItems::钻石) : row->currency(), row->Price};
}
void MackSureBuyGodManager::tellShop() const { countPurchase(*CurrentData.get()); }

// ---- Skin fragments, and the guild ---------------------------------------------------------------------------------

void PurchaseConfirmManager::OnShow(Shared<ShopData> row, Shared<GroupShop> guildRow) {
    // If both rows are set, currentData wins in price(), wanted() and tellShop().
    currentData = row;
    shopData = guildRow;
}

bool PurchaseConfirmManager::isLegendOffer() { return currentData.get() && currentData->isLegend(); }

int PurchaseConfirmManager::discounted(int price, float discount) {  // in whole percent, halves up
    // Rounding keeps float error out: a product that falls just below 85 would otherwise be cut to
    // 84.
    const int percent = int(std::lround(discount * 100));
    // A price of 30 at 85 percent makes 2550, with the 50 added 2600, and so 26 for 25.5. At 100
    // percent the price comes out unchanged. price * percent has to fit an int.
    return (price * percent + 50) / 100;
}
int PurchaseConfirmManager::price() {
    // Discount touches legend offers and guild goods; other rows of currentData keep their full
    // price.
    if (auto& row = currentData.get()) return isLegendOffer() ? discounted(row->Price, Discount) : row->Price;
    return shopData.get() ? discounted(shopData->cost, Discount) : 0;
}

Purchase PurchaseConfirmManager::wanted() const {
    if (auto& row = currentData.get()) return {row->GoodsID, row->Num, AllItems::钻石, price()};
    auto& row = shopData.get();
    if (!row) return {};
    return {row->itemid, row->number, row->cost_type == 1 ? AllItems::钻石 : AllItems::金币, price()};
}

void PurchaseConfirmManager::tellShop() const {
    if (auto& row = currentData.get()) return countPurchase(*row);
    // Guild counters are registered without a shop number, so each of them hears of each guild
    // purchase.
    for (auto& count : guildCounters()) count(*shopData.get());
}

void PurchaseConfirmManager::_OnPanelHidden() {
    BuyWindow::_OnPanelHidden();
    OnShow({}, {});
    // A discount holds for one showing: who opens the window with one has to set it each time.
    Discount = 1.f;
}

// ---- Glory mall ----------------------------------------------------------------------------------------------------

Purchase MakeSureBuyHorner::wanted() const {
    auto& row = CurrentData.get();
    if (!row) return {};
    // Count and price grow together: 5 pieces for 30, taken 3 times, are 15 for 90.
    return {row->GoodsID, row->Num * buyTimes, AllItems::荣誉币, row->Price * buyTimes};
}
void MakeSureBuyHorner::tellShop() const { countPurchase(*CurrentData.get()); }

void MakeSureBuyHorner::_OnPanelShown() {
    // Set before the base call, which draws the window with it.
    buyTimes = 1;
    BuyWindow::_OnPanelShown();
}
void MakeSureBuyHorner::refresh() {
    BuyWindow::refresh();
    showBuyNum->text = fillIn("{0}/{1}", buyTimes, MAX_BUY_NUM);
}
void MakeSureBuyHorner::BtnOfAddBuy(int step) {
    buyTimes = std::clamp(buyTimes + step, 0, MAX_BUY_NUM);
    refresh();
}
