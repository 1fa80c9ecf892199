#pragma once
// The limited goods: six at a time, four of which are drawn anew each day. They can be bought so many times a day, or
// ever. The glory mall beside them sells for honour, without limits.
#include "engine/base/dates.h"
#include "engine/base/ordered_map.h"
#include "game/core/table_reader.h"
#include "game/shop_events/shop_data.h"
#include "game/ui/live_page.h"

class GoodUI;

class AllCommodityManager {
public:
    static Global<Rows<ShopData>> LimitedGoodDataList;           // by their places, after ReadData
    static Global<OrderedMap<int, int>> dayBuyNum, totalBuyNum;  // by goods
    static void ReadData();                                      // draws them, if a day has begun
    static void ClearData();                                     // they are read again: a new day, or another save
    static void RecordYetBuyNum(int goodsId);
    static bool MaxBuyNum(const ShopData& row);  // it is sold out

private:
    static void read();
    static void draw();
    static void save();
    static Global<DateTime> currentDate;
};

class LimitedGoodsPage : public LivePage {
public:
    void ClickBuyGod(int cell);
    DESCRIBED

private:
    void refresh() override;
    std::vector<Ref<GoodUI>> LimitedGoodList;
};

class aLLGloryMallManager : public LivePage {
public:
    void ClickBuyGloryMallGood(int godIndex);
    DESCRIBED

private:
    void refresh() override;
    std::vector<Ref<GoodUI>> GloryMallList;
};
