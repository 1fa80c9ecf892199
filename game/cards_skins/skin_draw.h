#pragma once
// The tailor's draw: a stone buys a cut with closed eyes, ten buy ten with one eye open.
#include "game/shop_events/stone_draw.h"

struct SkinDraw {
    static const StoneDraw draw;
    static std::vector<int> showPool();  // the legendary fragments among the prizes
};
