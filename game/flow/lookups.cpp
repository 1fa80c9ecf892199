// Names and pictures that all screens ask for.
#include "game/flow/ui_game_manager.h"
#include "game/items/enum_of_items.h"

Sprite UIGameManager::GetSprite(const std::string& key) {
    if (key.empty()) return findSprite("SkinBox1");
    auto [place, isNew] = spriteDic->try_emplace(key);
    if (isNew && !(place->second = findSprite(key))) place->second = findSprite("name_xinjuese");
    return place->second;
}
Sprite UIGameManager::GetSprite(int goodsID, bool remove) {
    std::string name = GetItemsIcon(goodsID);
    return GetSprite(remove ? name.substr(0, name.rfind('_')) : name);
}

std::string UIGameManager::GetItemsIcon(int goodsID) { return EnumOfItems::GetItemsType(goodsID, ItemType::Icon); }
std::string UIGameManager::GetItmeName(int goodsID) { return EnumOfItems::GetItemsType(goodsID, ItemType::Name); }
