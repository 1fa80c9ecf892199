#pragma once
// What stages drop. After a fight (IsSweep) the drops are rolled into NewDropList and given, before it the cells show
// what there may be. The victory panel asks twice: first for the goods alone, then to show.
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
    static void UpdateDropThing(const std::vector<Ref<PrizeUI>>& PirzeUIList, const MapData& Map, int& DataCount,
                                std::vector<MapDropThings>& NewDropList, bool IsJustAddData, bool& IsGetNewEqu);
    static void ReSetDropListUI(const std::vector<Ref<PrizeUI>>& cells);
    static std::vector<MapDropThings> AddCheckpointItme(std::vector<MapDropThings> SurfaceDropList,
                                                        const std::vector<GoodsInfo>& GameDropList);
    static std::vector<SparkDropItem> GetSparkDropItem(const SparkLevel& data);  // rolls them
};
