#pragma once
// Packs: fixed bundles of goods, and when they are offered.
#include "engine/core/describe.h"

struct GiftBoxData {
    int ID = 0;  // from 7001
    std::string Name, Info;
    int CostType = 0;
    float Price = 0;
    int BuyNum = 0;
    std::vector<int> Good, GoodNum;
    DESCRIBED
};

struct BundleData {
    int ID = 0;  // from 90001
    std::vector<int> Good, GoodNum;
    DESCRIBED
};

// A small daily pack. Its number is its place in the table.
struct GiftVIPInfo {
    int ID = 0;
    int VipNeed = 0;
    std::vector<int> Goods1, Goods1num, Goods2, Goods2Prob;
    DESCRIBED
};

// What the skin shop's month card gives to choose from.
struct MonthCardData {
    int ID = 0, ItemID = 0;
    std::string Name;
    int Num = 0, Type = 0, Quality = 0, HeroId = 0;
    DESCRIBED
};

// Which tabs the gift center has.
struct GiftControlData {
    int GiftId = 0;
    int OffOn = 0;  // 1: it is there
    DESCRIBED
};

// The packs that may pop up at a point of a stage.
struct ChargingData {
    int ID = 0, MapID = 0, Point = 0;
    std::vector<int> ChargingID;   // panels
    std::vector<int> Probability;  // percent
    std::vector<int> Num;          // how often they may still come
    DESCRIBED
};
