#include "game/items/item_data_manager.h"

#include "game/items/item_data.h"

int ItemDataManager::getItemAmount(int id) const {
    for (auto* list : {&DebrisList, &PropList})
        for (auto& item : *list)
            if (item && item->ItemID == id) return item->Amount;
    return 0;
}
