#pragma once
#include "engine/core/global.h"

// The odds of what can be drawn
class RateShowWindow {
public:
    static Global<int> curId;  // which page it shows
};
