#pragma once
#include "engine/core/global.h"

// A film brings a fallen hero back.
class AdsReliveManager {
public:
    static inline Global<bool> IsPlayRelive;  // it is offered
};
