#pragma once
// What goods are called and what they look like, by their ids: all that a player can own, win or spend shares one space
// of numbers.
//     EnumOfItems::GetItemsType(6003, ItemType::Name)
#include "engine/core/describe.h"

ENUM(ItemType, Icon, Name, End)

struct EnumOfItems {
    static std::string GetItemsType(int ItemsID, ItemType type);  // "" if there is no such thing
};
