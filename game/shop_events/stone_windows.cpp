/*
 * Sells what the draws use up. NoEnoughStoneWindow tells which stone is lacking and passes its id
 * and number on to BuyLightStoneWindow, where the number can be changed and paid in diamonds;
 * BuyStarKeyPanel sells fixed bundles. In both shops CanSell is asked before UseItem takes the
 * diamonds, and the goods are given in the action that UseItem gets.
 */
#include "game/shop_events/stone_windows.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/items/lookups.h"
#include "game/ui/price_button.h"
#include "game/ui/tile.h"

// Static, so the choice outlives a single showing; until another is made it is one light stone.
Global<int> NoEnoughStoneWindow::stoneId{int(AllItems::光之石)}, NoEnoughStoneWindow::needNum{1};
Global<int> BuyLightStoneWindow::stoneId{int(AllItems::光之石)}, BuyLightStoneWindow::wantBuyNum{1};
const PanelName NoEnoughStoneWindow::kPanel = PanelName::NoEnoughStone_Window;
DESCRIBE_TYPE(NoEnoughStoneWindow, fields(stoneImage, stoneText), calls(BtnOfGoBuyStone))
const PanelName BuyLightStoneWindow::kPanel = PanelName::BuyLigthStone_Window;
DESCRIBE_TYPE(BuyLightStoneWindow, fields(stoneImage, stoneNameTxt, showBuyNum, showTotalPrice),
              calls(BtnOfAddBuy, BtnOfSureBuy))
DESCRIBE_TYPE(BuyStarKeyPanel, fields(buyBtns), calls(OnBuyBtnClicked))

// ---- Too few stones -----------------------------------------------------------------------------------------------

void NoEnoughStoneWindow::_OnPanelShown() {
    stoneImage->showGoods(stoneId);
    stoneText->text =
        fillIn("非常抱歉，您的<color=#2F7BEA>{0}</color>不足，请前往购买", Lookups::GetItmeName(*stoneId));
}

void NoEnoughStoneWindow::BtnOfGoBuyStone() {
    HidePanelSelf();
    ShowPanel<BuyLightStoneWindow>(*stoneId, needNum);
}

// ---- More of them -------------------------------------------------------------------------------------------------

void BuyLightStoneWindow::_OnPanelShown() {
    constexpr int kEnergyStone = 61;
    // A stone sold here needs a case of its own: the default leaves price as it was.
    switch (stoneId) {
        case int(AllItems::闪耀光之石): price = 320; break;
        case int(AllItems::光之石):
        case int(AllItems::光影源石):
        case kEnergyStone: price = 160; break;
        default: break;
    }
    stoneImage->showGoods(stoneId);
    itemName = Lookups::GetItmeName(*stoneId);
    // Comes last, since the texts are made from the price and the name set above.
    RefreshUI();
}

void BuyLightStoneWindow::RefreshUI() {
    stoneNameTxt->text = fillIn("{0}<color=#C77A00> ×{1}</color>", itemName, *wantBuyNum);
    showBuyNum->text = fillIn("{0}/{1}", *wantBuyNum, MAX_BUY_NUM);
    // Three stones at 160 show 480. BtnOfSureBuy works out the same product again, so a change to
    // the price rule has to reach both.
    showTotalPrice->text = "总价:" + textOf(wantBuyNum * price);
}

void BuyLightStoneWindow::BtnOfAddBuy(int step) {
    // A step may be negative. The number stops at 0 and at MAX_BUY_NUM: from 1, a step of -10
    // gives 0.
    wantBuyNum = std::clamp(wantBuyNum + step, 0, MAX_BUY_NUM);
    RefreshUI();
}

void BuyLightStoneWindow::BtnOfSureBuy() {
    // Zero can be reached with the buttons and would be a purchase of nothing.
    if (wantBuyNum == 0 || !GoodsGrants::CanSell({{*stoneId, wantBuyNum, 1}})) return;
    ItemsManager::Instances()->UseItem(AllItems::钻石, wantBuyNum * price, Action<>(this, &BuyLightStoneWindow::give),
                                       {}, QPayReason::购买物品, *stoneId, wantBuyNum);
}
// Runs as the payment's action and reads the number kept in wantBuyNum. It doesn't hide the
// window, so the player can buy the same again.
void BuyLightStoneWindow::give() {
    GoodsGrants::AddAllData(*stoneId, wantBuyNum, OUTPUTTYPE::货币兑换);
    GoodsGrants::SetGetWindowUI(*stoneId, wantBuyNum, 1);
}

// ---- Star keys ----------------------------------------------------------------------------------------------------

struct KeyBundle {
    // Goods and price stand together, so that the price shown and the one paid come from the same
    // row.
    AllItems goods;
    int price;
};
// In the order of the buttons: the first asks 160, the second 1500, the third 7000.
static constexpr std::array kKeyBundles{KeyBundle{AllItems::星穹礼包1, 160}, KeyBundle{AllItems::星穹礼包2, 1500},
                                        KeyBundle{AllItems::星穹礼包3, 7000}};

void BuyStarKeyPanel::_OnPanelShown() {
    // There may be fewer buttons than bundles, but not more, since at(i) would throw.
    for (size_t i = 0; i < buyBtns.size(); i++) buyBtns[i]->ask(AllItems::钻石, kKeyBundles.at(i).price);
}

void BuyStarKeyPanel::OnBuyBtnClicked(int goods) {
    // The button sends the id of its goods, not its place; an id without a bundle buys nothing.
    auto bundle = std::ranges::find(kKeyBundles, goods, [](auto& one) { return int(one.goods); });
    if (bundle == kKeyBundles.end() || !GoodsGrants::CanSell({{goods, 1, 1}})) return;
    Action<> give(this, [this, goods] {
        // AddAllData returns what was given, and that list is shown rather than the bundle's own
        // id.
        auto given = GoodsGrants::AddAllData(goods, 1, OUTPUTTYPE::货币兑换);
        HidePanelSelf();
        GoodsGrants::SetGetWindowUI(given);
    });
    ItemsManager::Instances()->UseItem(AllItems::钻石, bundle->price, give, {}, QPayReason::购买物品, goods, 1);
}
