#pragma once
// What the gift center has for each day: small packs, and gifts for what was topped up.
#include "game/core/goods_ids.h"
#include "game/shop_events/gift_center.h"
#include "game/ui/goods_info.h"

class Label;

// Six packs, from 1; the later ones need a VIP level. Their goods are counted from 0, like the table's rows.
class SmallChargingManager : public GiftPage {
public:
    static constexpr std::array itemIds{AllItems::每日小礼包1, AllItems::每日小礼包2, AllItems::每日小礼包3,
                                        AllItems::每日小礼包4, AllItems::每日小礼包5, AllItems::每日小礼包6};
    static std::vector<GoodsInfo> SmallChargeGoods(int row);
    static bool CheckVIP(int pack);
    static bool isTaken(int pack);  // today
    static bool CanShowRedPoint();
    void BtnBuy(int pack);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Packs;
};

// Three days on which each amount that a day's top-ups reach has its gift
class DayChargingManager : public GiftPage {
public:
    static int GetRemainMinutes();
    static int isActivityEnd() { return GetRemainMinutes(); }  // it runs while that is above 0
    static bool CanShowRedpoint();
    void BtnOfGetAward(int tier);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Tiers;
    Ref<Label> todayPayTxt, remainDay;
};
