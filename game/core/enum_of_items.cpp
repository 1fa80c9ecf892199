#include "game/core/enum_of_items.h"

#include "game/cards_skins/card_data.h"
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/core/goods_kinds.h"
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
    switch (id) {
        case 1: return either("钻石", "diamond");
        case 2: return either("金币", "gold");
        case 3: return either("体力", "Vigor");
        case 21: return "荣誉币";
        case 30: return either("gerenjingyan", "playerExp");
    }
    auto data = DataManager::Instance();
    switch (kindOf(id)) {
        case GoodsKind::Item:
        case GoodsKind::Fragment: return textOf(data->Items[id], type, &ItemData::ItemName, &ItemData::ItemIcon);
        case GoodsKind::Rune: return textOf(rowOf(data->Runes, id), type, &RunesData::Name, &RunesData::Icon);
        case GoodsKind::Card:
            return textOf(rowOf(*data->Cards, id, &CardData::id), type, &CardData::name, &CardData::icon);
        case GoodsKind::GiftBox: return textOf(data->GiftBags[id], type, &GiftData::Name, &GiftData::Icon);
        case GoodsKind::Hero:
        case GoodsKind::Skin:
        case GoodsKind::HeroRow: return textOf((*data->Roles)[id], type, &HeroData::RoleName, &HeroData::RoleIcon);
        case GoodsKind::Equipment:
            return textOf(rowOf(data->Equipments, id), type, &EquipmentData::Name, &EquipmentData::Icon);
        case GoodsKind::Device: return textOf(rowOf(data->Kyvexs, id), type, &KyvexsData::Name, &KyvexsData::Icon);
        case GoodsKind::PowerGem: return textOf(data->PowGems[id], type, &PowerGemData::Name, &PowerGemData::NameIcon);
        case GoodsKind::Pack:
        case GoodsKind::Bundle:
        case GoodsKind::None: break;
    }
    auto name = enumInfo(AllItems{}).find(id);
    return name && type == ItemType::Name ? *name : "";
}
