#pragma once
// Value packs: bundles of goods, counted from 0. Each can be had so many times, and so many times a day. Who has a hero
// or skin that is in one gets something else for it.
#include "engine/base/dates.h"
#include "game/core/single_mono.h"
#include "game/ui/goods_info.h"

class AllValuePromotionManager : public SingleMono<AllValuePromotionManager> {
public:
    std::vector<int> buyTotalNum, buyDailyNumList;  // by pack, after ReadData

    void BuyGift(int pack);  // gives and counts it
    static std::vector<GoodsInfo> GetGiftGoods(int pack);
    bool isBuyXydGift();  // pack 1, ever
    void RecordBuyXieyuedaiGift();

    void ReadData();                           // unless they are of today
    void ResetData() { buyTotalNum.clear(); }  // they are read again: a new day, or another save
    DESCRIBED

private:
    void count(int pack);
    DateTime currentDate;
};
