/*
 * Two windows that add a caller's action to the general ones for missing and buying stones. The
 * action is handed from the first window to the second, which runs it after buying.
 */
#include "game/events/scissors_windows.h"

#include "game/core/panel_name.h"

const PanelName NoEnoughXJDWindow::kPanel = PanelName::NoEnoughXJD_Window;
const PanelName BuyXiaoJianDaoWindow::kPanel = PanelName::BuyXiaoJianDao_Window;
// Static like `OnShow`, which stores them before the window is shown.
Global<Action<>> NoEnoughXJDWindow::ua, BuyXiaoJianDaoWindow::uaction;
DESCRIBE_TYPE(NoEnoughXJDWindow)
DESCRIBE_TYPE(BuyXiaoJianDaoWindow)

void NoEnoughXJDWindow::OnShow(GoodsId _itemId, int _needNum, Action<> _ua) {
    NoEnoughStoneWindow::OnShow(_itemId, _needNum);
    ua = std::move(_ua);
}
void NoEnoughXJDWindow::BtnOfGoBuyStone() {
    HidePanelSelf();
    ShowPanel<BuyXiaoJianDaoWindow>(*stoneId, needNum, *ua);
}

void BuyXiaoJianDaoWindow::OnShow(GoodsId _itemId, int _wantBuyNum, Action<> _ua) {
    BuyLightStoneWindow::OnShow(_itemId, _wantBuyNum);
    uaction = std::move(_ua);
}
void BuyXiaoJianDaoWindow::_OnPanelShown() {
    constexpr int kToolPrice = 200;
    // Set before the base class fills the window.
    price = kToolPrice;
    BuyLightStoneWindow::_OnPanelShown();
}
void BuyXiaoJianDaoWindow::BtnOfSureBuy() {
    // With nothing chosen there is no purchase, so the action mustn't run either.
    if (wantBuyNum == 0) return;
    BuyLightStoneWindow::BtnOfSureBuy();
    uaction.get()();
}
