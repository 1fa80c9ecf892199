#pragma once
#include "engine/core/global.h"

// The screen of the achievements
class AchievementManager {
public:
    static Global<bool> IsFromAchievent;  // the way here was the notice of a reached one,
    static Global<int> ButtonID;          // which stands on this tab
};
