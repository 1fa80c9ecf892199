#pragma once
// Prizes of wheels and draws.
#include "engine/core/describe.h"

struct PrizeWheelData {
    int ID = 0;
    int Place = 0;  // the wheel
    int Item = 0, Num = 0;
    int Prob1 = 0, Prob2 = 0;  // weights: to get onto the wheel, and to be hit
    DESCRIBED
};

struct LotteryItemInfo {
    int itemId = 0, itemNum = 0, itemProb = 0;
    int itemQuality = 0;  // 1 to 4
    DESCRIBED
};

// A prize of the lucky draw, by its place in the table.
struct Draw {
    int ID = 0, Item = 0, ItemNum = 0, Weight = 0;
    DESCRIBED
};

// What a number of draws gives besides.
struct DrawWeek {
    int ID = 0, Target = 0;
    std::vector<int> Item, ItemNum;
    DESCRIBED
};
