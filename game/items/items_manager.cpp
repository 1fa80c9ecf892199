#include "game/items/items_manager.h"

#include "game/items/item_data_manager.h"

int ItemsManager::GetItems(int itemID) const {
    auto currency = ItemsDic->find(itemID);
    return currency != ItemsDic->end() ? currency->second : ItemDataManager::Instance()->getItemAmount(itemID);
}
