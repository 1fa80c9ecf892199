#pragma once
#include "engine/core/global.h"

// The window with what a sweep has brought
class SweepResultsManager {
public:
    static Global<bool> IsSweepIng;  // it still counts up
};
