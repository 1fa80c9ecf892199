#pragma once
// An item with its row and the number held, for windows that ask for all three.
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"

struct ItemDecorate {
    int itemId = 0;
    Shared<ItemData> item;
    int itemNum = 0;

    ItemDecorate() = default;
    ItemDecorate(int id) { SetData(id); }
    ItemDecorate(int id, Shared<ItemData> row, int count) : itemId(id), item(row), itemNum(count) {}
    ItemDecorate& SetData(int id) {
        auto backpack = ItemDataManager::Instance();
        itemId = id;
        item = backpack->getItemInfo(id);
        itemNum = backpack->getItemAmount(id);
        return *this;
    }
    bool IsNull() const { return !item; }
};
