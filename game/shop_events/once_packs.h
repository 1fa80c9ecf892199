#pragma once
// Packs that are given at a press, once and for ever.
//     if (OncePacks::take("diamonds3", {{1, 1200, 1}})) refresh();
#include <string>
#include <vector>

#include "engine/core/object.h"
#include "game/core/table_reader.h"
#include "game/ui/goods_info.h"

enum class PanelName : int;

struct PackTurn {
    std::string Pack;
    int Honour = 0;  // that it waits for
    DESCRIBED
};
// What is given for nothing opens pack by pack, in the order of its table.
struct PackTurns {
    static const Rows<PackTurn>& all();
    static int missing(const std::string& pack);  // points of honour that it still waits for; 0: it is open
    static bool isOpen(const std::string& pack) { return !missing(pack); }
    static std::string after(int points, const char* then);  // "再攒60点至尊值，" and what follows; "" for 0
    // Who hasn't had it sees its button, or a mask in its place that says how much is missing.
    static void show(ObjectRef button, ObjectRef mask, bool isTaken, const std::string& pack);
    static void show(ObjectRef cell, int count, bool isTaken, const std::string& pack);  // a `MoneyPack`
};

struct OncePacks {
    static std::string of(PanelName window);  // the one that it offers
    static bool isTaken(const std::string& pack);
    static bool take(const std::string& pack, const std::vector<GoodsInfo>& goods);  // false: he has had it
};
