#pragma once
// What goods are called and what they look like. All that a player can own, win or spend shares one space of ids.
//     EnumOfItems::GetItemsType(6003, ItemType::Name)
#include "engine/core/describe.h"

ENUM(ItemType, Icon, Name, End)

struct EnumOfItems {
    static std::string GetItemsType(int ItemsID, ItemType type);  // "" if there is no such thing
};
