#pragma once
// For who lacks the stones that a draw takes: says which, and sells them for diamonds.
//     ShowPanel<NoEnoughStoneWindow>(AllItems::光之石, 10);
#include "engine/screen/widget.h"
#include "game/core/goods_ids.h"
#include "game/ui/base_panel.h"

class PriceButton;
class Tile;

class NoEnoughStoneWindow : public BasePanel<NoEnoughStoneWindow> {
public:
    static Global<int> stoneId, needNum;
    static const PanelName kPanel;
    static void OnShow(GoodsId stone, int needed) {
        stoneId = stone;
        needNum = needed;
    }
    virtual void BtnOfGoBuyStone();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<Tile> stoneImage;
    Ref<Label> stoneText;
};

class BuyLightStoneWindow : public BasePanel<BuyLightStoneWindow> {
public:
    static constexpr int MAX_BUY_NUM = 50;
    static Global<int> stoneId, wantBuyNum;
    static const PanelName kPanel;
    static void OnShow(GoodsId stone, int count) {
        stoneId = stone;
        wantBuyNum = count;
    }
    void BtnOfAddBuy(int step);
    virtual void BtnOfSureBuy();
    DESCRIBED

protected:
    void _OnPanelShown() override;
    int price = 0;  // diamonds for one

private:
    void RefreshUI();
    void give();
    std::string itemName;
    Ref<Tile> stoneImage;
    Ref<Label> stoneNameTxt, showBuyNum, showTotalPrice;
};

// Keys for the lucky draw under the stars, in bundles.
class BuyStarKeyPanel : public BasePanel<BuyStarKeyPanel> {
public:
    void OnBuyBtnClicked(int goods);
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<Ref<PriceButton>> buyBtns;
};
