#pragma once
// What can come out of a gift box, and how likely it is: the player is told before he opens it. The draws themselves
// are in gift_data_manager.cpp.
#include <vector>

struct GiftData;

struct GiftChance {
    int goods = 0, count = 1;
    int quality = 0;    // 0: that of the goods
    float percent = 0;  // of each draw
};
struct GiftGroup {
    int draws = 1;
    std::vector<GiftChance> chances;
};
std::vector<GiftGroup> oddsOf(const GiftData& gift);
GiftGroup oddsOfOne(const GiftData& gift, float first);  // a draw from two pools; the first has that percentage
