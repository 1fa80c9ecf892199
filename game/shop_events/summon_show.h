#pragma once
// A summon as the player sees it: the gate opens, its light tells how rare the best prize is, and the prizes come out
// one after the other. Who has seen enough skips it. It only shows; what it shows was given before.
//     SummonShow::Play(given, {this, &AllChectManager::RefreshUI});
#include "engine/core/action.h"
#include "game/ui/goods_info.h"

struct SummonShow {
    static void Play(const std::vector<GoodsInfo>& prizes, Action<> afterwards = {});
};
