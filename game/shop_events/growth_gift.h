#pragma once
// Two boxes on the gift center's page for growing heroes, each had once.
#include "game/shop_events/gift_center.h"

class GrowthGift : public GiftPage {
public:
    void BtnOfBuy(int box);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Boxes;
};
