#pragma once
// The trial tower: layers, and the levels on each layer's path.
#include "engine/core/describe.h"

struct SparkData {
    int Level = 0;  // the layer, from 1
    std::vector<int> LevelId;
    int LevelGift = 0;
    std::vector<int> Boss;
    int GiftNum = 0;
    DESCRIBED
};

struct SparkLevel {
    int LevelId = 0, MapId = 0;
    int Point = 0;  // 1 to 5 on the path; levels at the same point are alternatives
    std::string LevelName, EnemyIcon;
    int Element = 0;
    std::string ElementInfo, LevelInfo;
    int TimeLimit = 0;
    std::vector<int> RaceNeed, AtkTypeNeed;                     // who may enter; all if the first is 0
    std::vector<int> FirstGift, FirstGiftProb, Gift, GiftProb;  // percent; above 100 whole units are sure
    std::vector<int> GiftPreview;
    int Boss = 0;  // 1: winning it opens the next layer
    DESCRIBED
};

struct SparkDropItem {
    int RewardId = 0, Num = 0;
    bool isFirst = false;  // for the first win of its level
};
