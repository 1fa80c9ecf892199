#include "game/core/enum_of_items.h"

#include "game/cards_skins/card_data.h"
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/gear/equipment_data.h"
#include "game/gear/kyvex_data.h"
#include "game/gear/power_gem_data.h"
#include "game/gear/rune_data.h"
#include "game/heroes/hero_data.h"
#include "game/items/gift_data.h"
#include "game/items/item_data.h"

namespace {
template <class T>
std::string textOf(const Shared<T>& row, ItemType type, std::string T::*name, std::string T::*icon) {
    return row ? row.get()->*(type == ItemType::Name ? name : icon) : "";
}
}

std::string EnumOfItems::GetItemsType(int id, ItemType type) {
    auto either = [&](const char* name, const char* icon) { return type == ItemType::Name ? name : icon; };
    auto among = [&](int first, int last) { return id >= first && id <= last; };
    switch (id) {
        case 1: return either("钻石", "diamond");
        case 2: return either("金币", "gold");
        case 3: return either("体力", "Vigor");
        case 21: return "荣誉币";
        case 30: return either("gerenjingyan", "playerExp");
    }
    auto data = DataManager::Instance();
    if (among(3, 600) || among(2001, 2999))
        return textOf(data->Items[id], type, &ItemData::ItemName, &ItemData::ItemIcon);
    if (among(1001, 1999)) return textOf(rowOf(data->Runes, id), type, &RunesData::Name, &RunesData::Icon);
    if (among(3001, 3999))
        return textOf(rowOf(*data->Cards, id, &CardData::id), type, &CardData::name, &CardData::icon);
    if (among(4001, 4999)) return textOf(data->GiftBags[id], type, &GiftData::Name, &GiftData::Icon);
    if (among(5001, 5999) || among(15201, 15500))
        return textOf((*data->Roles)[id], type, &HeroData::RoleName, &HeroData::RoleIcon);
    if (among(6001, 6499)) return textOf(rowOf(data->Equipments, id), type, &EquipmentData::Name, &EquipmentData::Icon);
    if (among(6501, 6599)) return textOf(rowOf(data->Kyvexs, id), type, &KyvexsData::Name, &KyvexsData::Icon);
    if (among(15001, 15200)) return textOf(data->PowGems[id], type, &PowerGemData::Name, &PowerGemData::NameIcon);
    auto name = enumInfo(AllItems{}).find(id);
    return name && type == ItemType::Name ? *name : "";
}
