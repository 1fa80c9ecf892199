#include "game/ui/goods_cells.h"
#include "game/ui/goods_info.h"

DESCRIBE_TYPE(GoodsUI, fields(GoodsQualityBG, GoodsImage, GoodsName, GoodsNum, Star), optional(Self))
DESCRIBE_TYPE(PrizeUI, fields(PrizeGo, PrizeIcom, PrizeCount))
DESCRIBE_TYPE(ItemGrid, fields(itemIcon), optional(self, itemNum, background, selectBox, levelTxt, starManager))
DESCRIBE_TYPE(ItemMgr)
DESCRIBE_TYPE(GoodsInfo, fields(Type, Quality, Num))
