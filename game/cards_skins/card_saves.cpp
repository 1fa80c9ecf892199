#include "game/cards_skins/card_data.h"
#include "game/core/data_manager.h"
#include "game/core/save_datas.h"
#include "game/items/goods_save_data.h"

Shared<CardData> SaveDatas::ReadCard(const GoodsSaveData& saved) {
    if (saved.ID == -1) return {};
    for (auto& row : DataManager::Cards)
        if (row->id == saved.ID) {
            auto card = cloneOf(row);
            card->Quality = std::min(saved.Quality, 6);
            return card;
        }
    throw std::invalid_argument("there is no such card");
}
Rows<CardData> SaveDatas::ReadEquipCardList() { return Rows<CardData>(5); }
