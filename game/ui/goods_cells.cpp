#include "game/ui/goods_cells.h"

#include "engine/base/text.h"
#include "game/core/goods_kinds.h"
#include "game/items/lookups.h"
#include "game/ui/goods_info.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(GoodsUI, fields(GoodsQualityBG, GoodsImage, GoodsName, GoodsNum, Star), optional(Self))
DESCRIBE_TYPE(PrizeUI, fields(PrizeGo, PrizeIcom, PrizeCount, LiuGunagEffect))
DESCRIBE_TYPE(ItemGrid, fields(itemIcon), optional(self, itemNum, background, selectBox, levelTxt, starManager))
DESCRIBE_TYPE(ItemMgr)
DESCRIBE_TYPE(GoodsInfo, fields(Type, Quality, Num))

void PrizeUI::show(int goods, int count) {
    PrizeGo->get<Image>()->sprite = Lookups::GetTile(goods);
    PrizeIcom->sprite = Lookups::GetSprite(goods);
    PrizeCount->text = withCommas(count);
    for (ObjectRef part : {PrizeGo, PrizeIcom->object()}) part->show();
    PrizeCount->object()->setActive(count > 1);
    LiuGunagEffect->setActive(kindOf(goods) == GoodsKind::Equipment);
}
void PrizeUI::clear() {
    constexpr int kEmpty = 3;
    PrizeGo->get<Image>()->sprite = Lookups::Instance()->SpriteOfBackpackBox.at(kEmpty);
    for (ObjectRef part : {PrizeIcom->object(), PrizeCount->object(), LiuGunagEffect}) part->hide();
}
