#pragma once
// One line of a reward.
#include "game/core/enum_of_items.h"

struct GoodsInfo {
    int Type = 0;  // goods id
    int Quality = 0;
    int Num = 0;

    GoodsInfo() = default;
    GoodsInfo(int type, int num, int quality) : Type(type), Quality(quality), Num(num) {}
    std::string TypeName() const { return EnumOfItems::GetItemsType(Type, ItemType::Name); }
    std::string IconName() const { return EnumOfItems::GetItemsType(Type, ItemType::Icon); }
    DESCRIBED
};
