#pragma once
// Presents that screens hand out in a fixed order.
//     for (auto& present : presentsOf("TopUps")) ... present->goods()
#include <string>

#include "game/core/table_reader.h"
#include "game/ui/goods_info.h"

struct PresentData {
    std::string For;
    int Need = 0;  // how much of something has to be reached
    std::vector<int> Good, GoodNum;
    std::vector<GoodsInfo> goods() const;
    DESCRIBED
};

Rows<PresentData> presentsOf(std::string_view screen);
