#pragma once
// What the guild's shop sells: eight goods that are always there, four that are drawn each day, and a gift each week.
// The save keeps them with what is left of each.
#include "engine/core/global.h"
#include "game/guild/guild_data.h"
#include "game/ui/goods_info.h"

class UnionGoods {
public:
    enum Kind { Gift, Usual, Drawn };
    static std::vector<GroupShop> GetDailyGoodsData();  // of today; chosen when the first one asks
    static GroupShop giftShop();                        // of this week
    static std::vector<GroupShop> FindShopItemsByType(Kind kind);
    static const GroupShop* FindShopItemByID(int id);  // with its limit; none if it is no longer sold
    static bool MaxBuyNum(const GroupShop& row);       // it is sold out
    static void RecordyetBuyNum(const GroupShop& row);
    static void ClearData();          // a day begins
    static void ClearDiscountGift();  // a week begins

    static Global<float> GoodDiscount;  // what the guild's members pay of a price, as it was told last

    // The guild counts its gifts: each one is paid when it has been counted. What is still open then, because the game
    // ended or the answer got lost, is settled by what the guild has counted.
    static void BuyGift();
    static std::vector<GoodsInfo> contentsOf(const GroupShop& gift);
    static bool isBuyingGift();

private:
    static std::vector<GroupShop> GetSellShopDataList();
};
