#pragma once
#include "engine/core/global.h"

// The screen of the achievements
class AchievementManager {
public:
    static void CheckAchievement();                    // tells the player of what he has reached since the last time
    static bool CheckAch(bool IsAll, int MissionTag);  // whether an award waits, of that tag or of any but the journey

    static Global<bool> IsFromAchievent;  // the way here was the notice of a reached one,
    static Global<int> ButtonID;          // which stands on this tab
};
