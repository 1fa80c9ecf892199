#pragma once
// Boxes with goods to draw.
#include <array>

#include "engine/core/describe.h"

// A gift box: up to three groups of goods. What the level values and chances mean depends on the kind of box.
struct GiftData {
    int ID = 0;
    std::string Icon, Name, Describe = "describe";
    int Type = 0;
    int Tag = 0;  // the kind
    std::vector<int> GoodID_1;
    int GoodNum_1 = 0;  // draws
    std::vector<int> GoodLv_1;
    std::vector<int> GoodChance;  // percent
    std::vector<int> GoodID_2;
    int GoodNum_2 = 0;
    std::vector<int> GoodLv_2;
    std::vector<int> GoodID_3;
    int GoodNum_3 = 0;
    std::vector<int> GoodLv_3;
    int Jinpo = 0;

    struct Pool {
        const std::vector<int>& ids;
        int draws;
        const std::vector<int>& levels;  // or counts
    };
    std::array<Pool, 3> pools() const;
    DESCRIBED
};

// What a challenge gives: the first goods always, of the other two groups one each, by chances in percent.
struct GiftBattle {
    int GiftId = 0;
    std::vector<int> Goods1, Num1;
    std::vector<int> Goods2, Num2, Prob2;
    std::vector<int> Goods3, Num3, Prob3;
    DESCRIBED
};
