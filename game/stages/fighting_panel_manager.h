#pragma once
#include "engine/core/global.h"

// The display of a running fight.
class FightingPanelManager {
public:
    static inline Global<float> GameTime;  // how long it has lasted, in seconds
};
