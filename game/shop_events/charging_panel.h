#pragma once
// Diamonds and gold for who is short of them: packs that can be had once each, and so many exchanges of diamonds for
// gold a day as the VIP level allows. It also says where diamonds come from besides.
#include "game/ui/base_panel.h"

class Button;
class Label;
class Toggle;
class VipHead;

class ChargingPanel : public BasePanel<ChargingPanel> {
public:
    static constexpr std::array<int, 6> diamondCount{13440, 6232, 3682, 1200, 416, 96};
    static constexpr std::array<int, 5> coinCount{1382400, 727600, 318000, 189000, 124800};
    static constexpr int BASE_COIN_NUM = 60000, kExchangePrice = 100;

    enum Tab { Diamonds, Gold };
    static const PanelName kPanel;
    static void OnShow(Action<> whenClosed) { onShowAction = whenClosed; }
    static void OnShow(Tab first) { firstTab = first; }  // once
    static int remainExchangeTimes();                    // exchanged today
    static int CalculateCoinNum(int roll);               // what an exchange gives for 0 to 99
    static void ClearData();

    void BtnOpenDiamondContent();
    void BtnOpenCoinContent();
    void BtnBuyDiamond(int index);
    void BtnBuyCoin(int index);
    void BtnOpenExchangeCoin(bool open);
    void BtnExchangeCoin();
    void BtnToVipPanel();
    void RefreshUI();
    DESCRIBED

private:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;
    void DoThingsWhenJump(PanelName) override { onShowAction = {}; }  // the player goes elsewhere
    void buy(const std::string& kind, int goods, int count, int index);

    void openTab(Tab tab);

    static Global<Action<>> onShowAction;
    static Global<Tab> firstTab;
    Ref<VipHead> LevelWay;
    Ref<Label> remainTimesOnMain, remainTimesTxt;
    Ref<Toggle> DiamondTab, CoinTab;
    Ref<Button> OpenExchange, Exchange;
    ObjectRef diamondContent, coinContent, exchangeCoinWindow, NothingLeft;
    std::vector<ObjectRef> DiamondPacks, CoinPacks;
};
