#pragma once
// Packs that are given at a press, once and for ever.
//     if (OncePacks::take("diamonds3", {{1, 1200, 1}})) refresh();
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "game/core/panel_name.h"
#include "game/ui/goods_info.h"

// What is given for nothing opens pack by pack, the smallest first: each waits for more honour than the one before. Who
// plays daily finds a new one nearly every day of his first month, and a great one every ten days from then on.
struct PackTurns {
    static int missing(const std::string& pack);  // points of honour that it still waits for; 0: it is open
    static bool isOpen(const std::string& pack) { return !missing(pack); }
    static std::string waits(const std::string& pack);                                   // "再攒20点至尊值"
    static void show(ObjectRef cell, int count, bool isTaken, const std::string& pack);  // a `MoneyPack`
};

struct OncePacks {
    static std::string of(PanelName window);  // the one that it offers
    static bool isTaken(const std::string& pack);
    static bool take(const std::string& pack,
                     const std::vector<GoodsInfo>& goods);  // false: he has had it, or can't yet
};
