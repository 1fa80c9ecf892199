#pragma once
// Stages by their ids, and the rolls for what they drop.
#include "game/core/single_mono.h"
#include "game/core/table_reader.h"

struct MapData;
struct MapDropThings;

class MapDataManager : public SingleMono<MapDataManager> {
public:
    static Shared<MapData> getMapData(int id);  // in elite mode the elite form of a stage of the story
    static std::vector<MapDropThings> getDropItem(const MapData& map);
    static int getDebrisNum(const MapData& map);                                 // fragments of its hero
    static int getSceneBox(int map, const std::string& scene, int box);          // what is in a crate, 0 for coins
    static int getSceneBoxDroprate(int map, const std::string& scene, int box);  // and how often, in percent
    static int rollCount(int percent);  // 250: two, and every other time a third
    DESCRIBED
};
