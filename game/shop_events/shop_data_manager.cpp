/*
 * Walks the rows of ShopSellDatas anew for each question about the shops and keeps nothing of its
 * own. getShopListWithShopID does the filtering by shop: getShopList thins its result to one row a
 * place, and RefreshShopData draws among the rows of a single place. getSellGoods doesn't look at
 * the table and goes by the id alone.
 */
#include "game/shop_events/shop_data_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"

static const Rows<ShopData>& allRows() { return DataManager::Instance()->ShopSellDatas; }

Rows<ShopData> ShopDataManager::getShopListWithShopID(int shopId) {
    Rows<ShopData> rows;
    for (auto& row : allRows())
        if (row->ShopID == shopId) rows.push_back(row);
    return rows;
}
Rows<ShopData> ShopDataManager::getShopList(int shopID) {
    Rows<ShopData> list;
    for (auto& row : getShopListWithShopID(shopID))
        if (!isInShopList(list, row->Order)) list.push_back(row);
    return list;
}
bool ShopDataManager::isInShopList(const Rows<ShopData>& list, int order) {
    return std::ranges::any_of(list, [order](auto& row) { return row->Order == order; });
}
Shared<ShopData> ShopDataManager::getShopData(int goodsId) {
    // allRows() returns a reference, so this iterator and the end() below belong to the same
    // container.
    auto row = std::ranges::find_if(allRows(), [goodsId](auto& row) { return row->GoodsID == goodsId; });
    return row == allRows().end() ? nullptr : *row;
}

Shared<ShopData> ShopDataManager::RefreshShopData(int shopID, int order) {
    Rows<ShopData> rows = getShopListWithShopID(shopID);
    std::erase_if(rows, [order](auto& row) { return row->Order != order; });
    int left = Random::until(0, 100);
    // A lone row is taken whatever its odds. With odds of 30 and 50, a roll of 45 passes the
    // first, leaves 15 and takes the second; a roll of 85 passes both and gives the blank.
    if (rows.size() == 1) return rows[0];
    for (auto& row : rows) {
        if (left < row->AppearOdds) return row;
        left -= row->AppearOdds;
    }
    return Shared<ShopData>::blank();
}

void ShopDataManager::SortShopThingList(Rows<ShopData>& shoplist) {
    std::ranges::stable_sort(shoplist, {}, [](auto& row) { return row->ID; });
}

// A family's last id is never given to goods.
ShopSellThings ShopDataManager::getSellGoods(int id) {
    const GoodsFamily family = familyOf(id);
    // An id equal to family.last becomes None here and so ends as a plain Item.
    switch (id < family.last ? family.kind : GoodsKind::None) {
        case GoodsKind::Card: return {ThingType::Card, id};
        case GoodsKind::GiftBox: return {ThingType::Gift, id};
        case GoodsKind::Equipment: return {ThingType::Equipment, id};
        case GoodsKind::Device: return {ThingType::Kyvex, id};
        default: return {ThingType::Item, id};
    }
}
