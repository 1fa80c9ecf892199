#pragma once
// One of the things that something takes: the tile, and below it how many the player has of those it needs.
//     <GoodsCost name="Gold"/>     Gold->ask(AllItems::金币, 20000);
#include "engine/screen/widget.h"
#include "game/core/goods_ids.h"

class Tile;

class GoodsCost : public Component {
public:
    bool ask(GoodsId goods, int need);  // whether there are enough
    DESCRIBED

private:
    Ref<Tile> Face;
    Ref<Label> Held;
};
