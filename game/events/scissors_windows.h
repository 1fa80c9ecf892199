#pragma once
// Some presents of festivals are cut open with tools. For who lacks them: says so, and sells them for diamonds.
//     ShowPanel<NoEnoughXJDWindow>(AllItems::小剪刀, 10, Action<>(this, &LuckyBag::refresh));
#include "game/shop_events/stone_windows.h"

enum class PanelName : int;

class NoEnoughXJDWindow : public NoEnoughStoneWindow {
public:
    static const PanelName kPanel;
    static void OnShow(GoodsId _itemId, int _needNum, Action<> _ua);  // the action runs after each purchase
    void BtnOfGoBuyStone() override;
    DESCRIBED

private:
    static Global<Action<>> ua;
};

class BuyXiaoJianDaoWindow : public BuyLightStoneWindow {
public:
    static const PanelName kPanel;
    static void OnShow(GoodsId _itemId, int _wantBuyNum, Action<> _ua);
    void BtnOfSureBuy() override;
    DESCRIBED

private:
    void _OnPanelShown() override;
    static Global<Action<>> uaction;
};
