#pragma once
// Packs for a team that has grown: one when three heroes have four stars, the next one when three have five. The gift
// center has this page while one of them waits.
#include "game/core/goods_ids.h"
#include "game/shop_events/gift_center.h"

class AdvanceGift : public GiftPage {
public:
    static bool isWaiting();
    void BtnOfBuy();
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Packs;
};
