#include "game/shop_events/shop_data_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/core/data_manager.h"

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
    auto row = std::ranges::find_if(allRows(), [goodsId](auto& row) { return row->GoodsID == goodsId; });
    return row == allRows().end() ? nullptr : *row;
}

Shared<ShopData> ShopDataManager::RefreshShopData(int shopID, int order) {
    Rows<ShopData> rows = getShopListWithShopID(shopID);
    std::erase_if(rows, [order](auto& row) { return row->Order != order; });
    int left = Random::until(0, 100);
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

ShopSellThings ShopDataManager::getSellGoods(int id) {
    struct Range {
        int first, last;
        ThingType type;
    };
    static constexpr Range kRanges[]{{3001, 3999, ThingType::Card},
                                     {4001, 4999, ThingType::Gift},
                                     {6001, 6499, ThingType::Equipment},
                                     {6501, 6999, ThingType::Kyvex}};
    for (auto& range : kRanges)
        if (range.first <= id && id <= range.last) return {range.type, id};
    return {ThingType::Item, id};
}
