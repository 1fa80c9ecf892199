#pragma once
// Bundles: what offers, month cards and passes hand out in one piece. Like all goods they come by AddAllData.
#include "game/core/goods_ids.h"
#include "game/ui/goods_info.h"

struct Bundles {
    static bool Exists(GoodsId id);
    static std::vector<GoodsInfo> Listed(GoodsId id);  // what the table says that it holds
    static std::vector<GoodsInfo> Open(GoodsId id);  // gives all that is in it, and what the reward window shows of it

    // ---- For who fills them: both also enter what they gave.
    static void Add(std::vector<GoodsInfo>& given, GoodsId id, int count);
    static bool Unlock(std::vector<GoodsInfo>& given, int hero, int quality, int fragments);  // false: he was there
};
