#pragma once
#include "engine/core/global.h"

// The odds of what can be drawn
class RateShowWindow {
public:
    static inline Global<int> curId;  // which page it shows
};
