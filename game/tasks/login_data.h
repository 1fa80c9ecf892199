#pragma once
// What a day of the month gives for signing in. The first row is the first day.
#include "engine/core/describe.h"

struct LoginItem {
    int id = 0;
    std::vector<int> GoodsNum1, GoodsId;
    DESCRIBED
};
