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

inline bool isAmong(const std::vector<GoodsInfo>& goods, int id) {
    return std::ranges::find(goods, id, &GoodsInfo::Type) != goods.end();
}

// Tables list goods as ids and counts.
inline std::vector<GoodsInfo> goodsListed(const std::vector<int>& ids, const std::vector<int>& counts) {
    std::vector<GoodsInfo> goods;
    for (size_t i = 0; i < ids.size(); i++) goods.emplace_back(ids[i], counts.at(i), 1);
    return goods;
}
