#pragma once
#include "engine/core/global.h"

// The screen of the achievements
class AchievementManager {
public:
    static inline Global<bool> IsFromAchievent;  // the way here was the notice of a reached one,
    static inline Global<int> ButtonID;          // which stands on this tab
};
