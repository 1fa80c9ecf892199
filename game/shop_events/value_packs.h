#pragma once
// Value packs: bundles of goods, counted from 0. Some are given at a press, the others cost diamonds. Each can be had
// so many times, and so many times a day. Who has a hero or skin that is in one gets something else for it.
#include "engine/base/dates.h"
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"
#include "game/ui/goods_info.h"

struct GiftBoxData;
struct GoodsId;
struct ShopData;

class AllValuePromotionManager : public SingleMono<AllValuePromotionManager> {
public:
    std::vector<int> buyTotalNum, buyDailyNumList;  // by pack, after ReadData

    std::vector<int> offered();            // what the shop has for this player
    static int missing(GoodsId goods);     // points of honour that one with these still waits for; 0: none waits
    bool isSoldOutToday(int pack);         // the others stay in the shop until they were had for good
    std::vector<GoodsInfo> Buy(int pack);  // pays, gives and counts it; nothing if it can't be had
    static bool isFree(const GiftBoxData& box);
    static bool HaveFreePack();  // one that waits to be taken

    void BuyGift(int pack);  // gives and counts it
    static std::vector<GoodsInfo> GetGiftGoods(int pack);
    bool isBuyXydGift();  // pack 1, ever
    void RecordBuyXieyuedaiGift();

    void ReadData();                           // unless they are of today
    void ResetData() { buyTotalNum.clear(); }  // they are read again: a new day, or another save
    void ClearData();                          // for developers: none was ever taken
    DESCRIBED

private:
    void count(int pack);
    DateTime currentDate;
};

// The row that tells how often a pack can be had
const ShopData& limitsOf(int pack);
