/*
 * Describes the two seven-day table rows and parses a reward's item text.
 */
#include "game/tasks/seven_day_data.h"

#include "engine/base/text.h"

DESCRIBE_TYPE(SevenDayTask, fields(ID, Day, Describe, Type, MapType, MapID, EquType, EquStar, UseItem, HeroStar,
                                   HeroLevel, Target, Item, ItemNum, New))
DESCRIBE_TYPE(SevenDayReward, fields(ID, Type, AwardSeven, Item))

GoodsInfo SevenDayReward::ItemDatas() const {
    // "2:500" gives type 2 and count 500; a text without a colon gives a default GoodsInfo.
    auto parts = split(Item, ":");
    return parts.size() > 1 ? GoodsInfo{readInt(parts[0], 0), readInt(parts[1], 0), 1} : GoodsInfo();
}
