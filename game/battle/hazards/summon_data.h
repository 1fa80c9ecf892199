#pragma once
// What a great boss calls into his arena, and when: a step for each part of his life, tracks that run side by side in
// it, and waves that follow each other in a track.
#include "engine/core/object.h"
#include "game/battle/skills/skill_type.h"

ENUM(PointType, Road, Point)
struct SummonWave {
    int count = 1;
    PointType ptType = PointType::Point;
    int Point = 0;                 // the group of places
    float Speed = .25f, Life = 0;  // on a road: how much of it a second, and how often he travels it
};

struct SummonTs {
    std::string prefab;
    bool isHaveWarning = false;
    std::string WnPrefab;
    float warinlife = 0;     // seconds before it comes
    bool IsFreedom = false;  // neither waits for the boss to stand in the centre nor ends with the step
    float damage = 0;        // percent of the boss's attack,
    float NonlivingHp = 0;   // like the life of what can be broken
    float RoteSpeed = 0;
    int AddBuff = 0;
    float BuffLife = 0;
    int BuffTarget = ToFoe;  // the heroes
    std::vector<SummonWave> waves;
    float delay = 0, firstdel = 0;  // seconds between waves, and before the first
    bool isendless = false;

    bool isIncenter = false;  // the boss has stood there in this step
    size_t curIndex = 0;
    float curdely = 0;
};

struct SummonT {
    int num = 0;  // percent of his life: from there on
    std::vector<SummonTs> smTs;
};
struct Summon {
    std::vector<SummonT> num;
    int type = 0;
    static constexpr int kByLife = 1;  // with any other nothing comes
};
struct LevelSummon {
    int MapID = 0;
    Summon summon;
};

// Places of an arena that belong together. A single one stands for its children, and roads have a Path.
struct SumPoint {
    std::vector<ObjectRef> points;
    DESCRIBED
};

struct LevelSeriable {
    LevelSummon leveldata;
    // Groups are told by name: that of their first place.
    static std::optional<LevelSeriable> load(int level, const std::vector<SumPoint>& places);
};
