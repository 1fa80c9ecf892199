#pragma once
// Packs that are given at a press, once and for ever.
//     if (OncePacks::take("diamonds3", {{1, 1200, 1}})) refresh();
#include <string>
#include <vector>

#include "game/core/panel_name.h"
#include "game/ui/goods_info.h"

struct OncePacks {
    static std::string of(PanelName window);  // the one that it offers
    static bool isTaken(const std::string& pack);
    static bool take(const std::string& pack, const std::vector<GoodsInfo>& goods);  // false: he has had it
};
