#include "game/tasks/seven_day_data.h"

DESCRIBE_TYPE(SevenDayTask, fields(ID, Day, Describe, Type, MapType, MapID, EquType, EquStar, UseItem, HeroStar,
                                   HeroLevel, Target, Item, ItemNum, New))
DESCRIBE_TYPE(SevenDayReward, fields(ID, Type, AwardSeven, Item))
