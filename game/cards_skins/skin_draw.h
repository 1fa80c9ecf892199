#pragma once
// The tailor's draw: a stone buys a cut with closed eyes, ten buy ten with one eye open. The first one of a day is
// free.
#include "engine/core/action.h"
#include "game/core/goods_ids.h"
#include "game/ui/goods_info.h"

struct SkinDraw {
    static constexpr AllItems kStone = AllItems::光影源石;
    static constexpr int kTen = 10;  // stones, and prizes
    static bool isFree();            // the next single one
    static int remainNum();          // draws left today; ten at once are one of them
    // What came out of it, which is the player's already. Nothing if no draw is left, or there are too few stones.
    static std::vector<GoodsInfo> CallOne(Action<> CallFail);
    static std::vector<GoodsInfo> CallTen(Action<> CallFail);

    static std::vector<int> showPool();  // the legendary fragments among the prizes
    static void ClearData();             // a day begins
};
