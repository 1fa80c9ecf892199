#include "game/ui/goods_cells.h"

#include "game/core/goods_kinds.h"
#include "game/items/lookups.h"
#include "game/ui/goods_info.h"
#include "game/ui/tile.h"

DESCRIBE_TYPE(GoodsUI, fields(GoodsQualityBG, GoodsImage, GoodsName, GoodsNum, Star), optional(Self))
DESCRIBE_TYPE(PrizeUI, fields(PrizeGo, PrizeIcom, Kind, PrizeCount, LiuGunagEffect))
DESCRIBE_TYPE(ItemGrid, fields(itemIcon), optional(self, itemNum, background, selectBox, levelTxt, starManager))
DESCRIBE_TYPE(ItemMgr)
DESCRIBE_TYPE(GoodsInfo, fields(Type, Quality, Num))

void PrizeUI::show(int goods, int count) {
    showFramed(PrizeGo->get<Image>(), PrizeIcom, goods);
    markFragment(Kind, goods);
    showCount(PrizeCount, count);
    for (ObjectRef part : {PrizeGo, PrizeIcom->object()}) part->show();
    LiuGunagEffect->setActive(kindOf(goods) == GoodsKind::Equipment);
}
void PrizeUI::clear() {
    constexpr int kEmpty = 3;
    PrizeGo->get<Image>()->sprite = Lookups::Instance()->SpriteOfBackpackBox.at(kEmpty);
    for (ObjectRef part : {PrizeIcom->object(), Kind->object(), PrizeCount->object(), LiuGunagEffect}) part->hide();
}
