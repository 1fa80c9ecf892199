#pragma once
// What kind of goods a stage drops or a shop sells. Rougher than GoodsKind (goods_kinds.h), by which they are given.
#include "engine/core/describe.h"

ENUM(ThingType, Item, Card, Rune, Equipment, Kyvex, Gift)
