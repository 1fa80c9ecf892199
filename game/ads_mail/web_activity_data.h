#pragma once
// Where a web page stands on the screen, in pixels from its edges.
#include "engine/core/describe.h"

struct IosDailyActivityConfig {
    int ID = 0, top = 0, bottom = 0, left = 0, right = 0, width = 0, height = 0;
    DESCRIBED
};
