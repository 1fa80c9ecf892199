#pragma once
// What the player holds of all goods: diamonds 1, gold 2, energy 3 and honour 21 here, the others in the backpack.
#include "engine/base/ordered_map.h"
#include "game/ui/single_mono.h"

class ItemsManager : public SingleMono<ItemsManager> {
public:
    static Ref<ItemsManager> Instances() { return Instance(); }
    static inline Global<OrderedMap<int, int>> ItemsDic = OrderedMap<int, int>{{1, 0}, {2, 0}, {3, 0}, {21, 0}};

    int GetItems(int itemID) const;
    int AddItems(int item, int Num) { return ItemsDic[item] += Num; }
    DESCRIBE(ItemsManager)
};
