#pragma once
// Who comes in a wave. The table of all waves is ConfigData.
#include "engine/core/describe.h"

ENUM(PointEnum, GroundPoint, BossPoint, SpecialPoint)

// Some enemies of one kind, or a boss.
struct EnemyWave {
    std::string enemy;  // the model
    int count = 0, level = 1;
    int money = 0;  // what a boss carries
    int Slv = 0;    // quality
    int ID = 0;
    bool isBoss = false;
    float deley = 0;  // seconds
    PointEnum birthPoint = PointEnum::GroundPoint;
    int PointName = 0;  // the group of points where they come
    bool isFinish = false;
};

struct AllWaves {
    std::vector<EnemyWave> waves;
};
