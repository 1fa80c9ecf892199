#pragma once
// Packs that are given at a press, once and for ever.
//     if (OncePacks::take("diamonds3", {{1, 1200, 1}})) refresh();
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "game/core/panel_name.h"
#include "game/ui/goods_info.h"

// Packs of diamonds open one after another, the smallest first: each waits for a higher level of honour.
struct MoneyPacks {
    static int levelFor(int rank);  // 0: the smallest
    static bool isOpen(int rank);
    static void show(ObjectRef cell, int count, bool isTaken, int rank = 0);  // a `MoneyPack`
};

struct OncePacks {
    static std::string of(PanelName window);  // the one that it offers
    static bool isTaken(const std::string& pack);
    static bool take(const std::string& pack, const std::vector<GoodsInfo>& goods);  // false: he has had it
};
