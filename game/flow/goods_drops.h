#pragma once
// What stages drop.
#include <vector>

#include "engine/core/ref.h"

struct GoodsInfo;
struct MapData;
struct MapDropThings;
struct SparkDropItem;
struct SparkLevel;
class PrizeUI;

class GoodsDrops {
public:
    // What there may be, before a fight
    static std::vector<MapDropThings> UpdateDropThing(const std::vector<Ref<PrizeUI>>& PirzeUIList, const MapData& Map);
    // Rolls and gives it, with what was found on the way.
    static std::vector<MapDropThings> give(const MapData& map, const std::vector<GoodsInfo>& found);
    static void ReSetDropListUI(const std::vector<Ref<PrizeUI>>& cells);
    static std::vector<MapDropThings> AddCheckpointItme(std::vector<MapDropThings> SurfaceDropList,
                                                        const std::vector<GoodsInfo>& GameDropList);
    static std::vector<SparkDropItem> GetSparkDropItem(const SparkLevel& data);  // rolls them
};
