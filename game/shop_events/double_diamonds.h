#pragma once
// Diamonds, and as many again: five packs that can be had once on the gift center's page, for its first three days,
// and once more in a window that has no end. Who declines the invitation to the infinity challenge is offered that.
#include "game/shop_events/gift_center.h"

class Label;

class ChargeRebate : public GiftPage {
public:
    static constexpr std::array diamondCount{2176, 4096, 12416, 18816, 20736};
    static int GetRemainMinutes();
    static int isActivityEnd() { return GetRemainMinutes(); }  // it runs while that is above 0
    static std::string remainText();                           // "71时59分"
    void BtnOfBuyDiamond(int pack);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Packs;
    Ref<Label> remainDay;
};

class ChargeRebateWindow : public BasePanel<ChargeRebateWindow> {
public:
    static bool isAnythingWaiting();
    void BtnOfBuyDiamond(int pack);
    void BtnOfNextPage();
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<ObjectRef> Packs;
};
