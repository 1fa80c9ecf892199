#pragma once
// The backpack's items: hero fragments apart from all others.
#include "game/core/table_reader.h"
#include "game/ui/single_mono.h"

struct ItemData;

class ItemDataManager : public SingleMono<ItemDataManager> {
public:
    Rows<ItemData> DebrisList, PropList;
    int getItemAmount(int id) const;  // 0 for what isn't there
    DESCRIBE(ItemDataManager)
};
