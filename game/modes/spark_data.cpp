/*
 * Lists the fields of layers and levels for the type description; SparkDropItem has no such list.
 */
#include "game/modes/spark_data.h"

DESCRIBE_TYPE(SparkData, fields(Level, LevelId, LevelGift, Boss, GiftNum))
DESCRIBE_TYPE(SparkLevel,
              fields(LevelId, MapId, Point, LevelName, EnemyIcon, Element, ElementInfo, LevelInfo, TimeLimit, RaceNeed,
                     AtkTypeNeed, FirstGift, FirstGiftProb, Gift, GiftProb, GiftPreview, Boss))
