#pragma once
// What shops sell.
#include "engine/core/describe.h"
#include "game/core/goods_ids.h"

// An offer; some shops also save those of the day in this form.
struct ShopData {
    enum Shop { LimitedGoods = 1, Packs, Honour, Skins, SkinFragments };
    int ID = 0, GiftID = 0, GoodsID = 0;
    int ShopID = 0;  // a Shop
    int Num = 0;
    int Order = 0;      // the place in the shop; of several at one place one is shown
    int PriceType = 0;  // 1 diamonds, 2 gold, 3 honour
    int Price = 0;
    int BuyMax = 0, BuyMaxDaily = 0;  // -1: as often as one likes
    int AppearOdds = 0;               // percent
    std::string CoolingTime;

    GoodsId currency() const;
    bool isLegend() const { return Order == -1; }  // of the skin fragments: the player draws its discount
    std::string ToString() const;                  // all fields, joined by '_'
    static ShopData Parse(const std::string& str);
    DESCRIBED
};

// An exchange for goods 108.
struct DrawShop {
    int ID = 0;
    std::string Item;  // "id:count"
    int Price = 0;
    int Limit = 0;  // a day; 0: none
    int Type = 0;   // 1: always there
    DESCRIBED
};
