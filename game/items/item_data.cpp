/*
 * Lists the described fields of an item; Amount, the player's own count, isn't among them.
 */
#include "game/items/item_data.h"

DESCRIBE_TYPE(ItemData, fields(ItemID, ItemType, ItemName, ItemIcon, Describe, CanBeUsed, PileAmount, ForHero,
                               NeedQuality, ToQuality, SellPrice, Value, ForRoleID, GiftID, SceneID, Quality))
