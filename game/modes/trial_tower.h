#pragma once
// The trial tower: eight layers, each a path of five places, anew every week. Some places let one choose between two
// levels. Who has won three fights needs a rest until the next week.
#include <map>

#include "game/core/single_mono.h"
#include "game/core/table_reader.h"

struct HeroData;
struct MapData;
struct SparkData;
struct SparkLevel;

class SparkDataManager : public SingleMono<SparkDataManager> {
public:
    static constexpr const char *DATA_SPARK = "sparkdata", *DATA_SPARK_FIRST_GIFT = "dsfg";
    static constexpr int kLayers = 8, kPlaces = 5, kFightsAWeek = 3, kLeastHeroLevel = 20;

    // ---- Where the player is: the level to play next is 0, and its place 6, when he has come out at the top
    int CurrentLayer() { return state().layer; }
    int CurrentLevelId() { return state().level; }
    int CurrentLevelPoint();
    bool isAtTheTop() { return !state().level; }
    void choose(const SparkLevel& level);  // of those at his place

    // ---- What is there
    static Shared<SparkData> GetSparkData(int layer);
    static Shared<SparkLevel> GetSparkLevel(int level);
    static Shared<SparkLevel> GetSparkLevelForMapId(int map);
    static Rows<SparkLevel> GetSparkLevelList(int layer);  // in the order of its path
    bool IsPass(const SparkLevel& level);
    bool MapIsPass(int map);
    bool isNext(const SparkLevel& level);  // at his place

    // ---- Who may go
    int usesLeft(const HeroData& hero);
    static bool suits(const HeroData& hero, const SparkLevel& level);

    // ---- After a victory
    void SetPassLevel(int level);
    void UpToUseList(const Rows<HeroData>& heroes);
    static std::vector<int> FirstGiftMapList();  // maps that have given their first gift, once for all weeks
    static void SetFirstGiftMapData(int map);

    void ClearData();  // a week begins
    void ResetData();  // another save has come

private:
    struct State {
        int layer = 0, level = 0, score = 0, last = 0;  // the last two are kept for older games
        std::map<int, int> uses;                        // what heroes have left, for those who have fought
    };
    State& state();
    State fresh() const;
    State read() const;
    void SaveData();
    std::optional<State> kept;
};
