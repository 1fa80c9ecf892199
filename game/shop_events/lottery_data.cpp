#include "game/shop_events/lottery_data.h"

DESCRIBE_TYPE(PrizeWheelData, fields(ID, Place, Item, Num, Prob1, Prob2))
DESCRIBE_TYPE(LotteryItemInfo, fields(itemId, itemNum, itemProb, itemQuality))
DESCRIBE_TYPE(Draw, fields(ID, Item, ItemNum, Weight))
DESCRIBE_TYPE(DrawWeek, fields(ID, Target, Item, ItemNum))
