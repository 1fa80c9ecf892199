#pragma once
// What the shops have: questions to the one table of theirs. A shop has places, and at each one of the rows made for
// it.
#include "engine/core/shared.h"
#include "game/core/table_reader.h"
#include "game/core/thing_type.h"
#include "game/shop_events/shop_data.h"

struct ShopSellThings {
    ThingType Type = ThingType::Item;
    int ID = 0;
};

struct ShopDataManager {
    static Rows<ShopData> getShopList(int shopID);            // the first row of each place
    static Rows<ShopData> getShopListWithShopID(int shopId);  // all
    static bool isInShopList(const Rows<ShopData>& list, int order);
    static Shared<ShopData> getShopData(int goodsId);  // the first offer of it in any shop, or none
    static Shared<ShopData> RefreshShopData(int shopID,
                                            int order);       // drawn by the odds; one without goods if none fits
    static void SortShopThingList(Rows<ShopData>& shoplist);  // by their ids
    static ShopSellThings getSellGoods(int id);
};
