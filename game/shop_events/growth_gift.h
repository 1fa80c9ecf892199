#pragma once
// Boxes for growing heroes, each had once: two on the gift center's page, one in a window that comes after a stage.
#include "game/shop_events/gift_center.h"

class Tile;

class GrowthGift : public GiftPage {
public:
    static bool isAnyLeft();
    void BtnOfBuy(int box);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Boxes;
};

class GrowthGiftManager : public BasePanel<GrowthGiftManager> {
public:
    void BtnOfBuy();
    DESCRIBED

private:
    void _OnPanelShown() override;
    std::vector<Ref<Tile>> Gifts;
    ObjectRef Take, Taken;
};
