#include "game/ui/goods_cost.h"

#include "game/items/items_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(GoodsCost, fields(Face, Held))

bool GoodsCost::ask(GoodsId goods, int need) {
    const int held = ItemsManager::Instances()->GetItems(goods);
    Face->showGoods(goods);
    Held->text = withCommas(held) + "/" + withCommas(need);
    Held->colour = held < need ? Colour{.886f, .255f, .243f, 1} : Colour{.118f, .62f, .416f, 1};
    return held >= need;
}
