#pragma once
// Stages by their ids, the rolls for what they drop, and how often each still gives its hero's fragments today. For
// elite stages that is also how often they can be played.
#include "engine/base/ordered_map.h"
#include "game/core/data_manager.h"
#include "game/core/player_data.h"

struct MapData;
struct MapDropThings;

class MapDataManager : public SavedManager<MapDataManager> {
public:
    static constexpr int kEliteFrom = 1000;  // an elite stage's id is that of its normal form plus this

    static Shared<MapData> getMapData(int id);  // in elite mode the elite form of a stage of the story
    static Shared<MapData> formOf(int id, TOLLGATE_MODE mode);
    static std::array<int, 2> getFirstDrop(int id);  // what the first win gives: goods and count
    static std::vector<std::string> getEnemys(const MapData& map);
    static std::vector<MapDropThings> getDropItem(const MapData& map);
    static int getDebrisNum(const MapData& map);                                 // fragments of its hero
    static int getSceneBox(int map, const std::string& scene, int box);          // what is in a crate, 0 for coins
    static int getSceneBoxDroprate(int map, const std::string& scene, int box);  // and how often, in percent
    static int rollCount(int percent);  // 250: two, and every other time a third

    // ---- Left today
    static Global<OrderedMap<std::string, int>> DropTimesDic;  // by the stage's id; one that isn't there is untouched
    static int getDropTimes(const MapData& map, TOLLGATE_MODE mode);
    static void setDropTimes(const MapData& map, bool key, TOLLGATE_MODE mode);  // key: one has been used
    static void ReadData();
    static void ClearData();  // a day begins
    static void SaveData();
    static void SaveDataInCache();
    void ResetData();
    void Init() override { ReadData(); }
    DESCRIBED
};
