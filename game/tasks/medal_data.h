#pragma once
// The medal season: its theme, the rewards of its levels, and the tasks that give experience.
#include "engine/core/describe.h"

struct Medal {
    int Type = 0;                           // the theme
    int limit = 0;                          // experience that tasks can give in a week
    std::string reward0, reward1, reward2;  // "id:count:flag,..." for unlocking
    std::string photo;
    DESCRIBED
};

struct MedalReward {
    int Type = 0, level = 0;
    int exp = 0;                 // fills the bar to the next level
    std::string medal1, medal2;  // "id:count,..." for all, and for those who unlocked more
    int receivedProgress = 0;    // 0 nothing, 1 the first, 2 both
    DESCRIBED
};

struct MedalTask {
    int id = 0;
    std::string describe;
    int task_type = 0, fight_type = 0, equip_type = 0;
    int week_time = 0;  // how often it counts in a week
    int exp = 0;
    std::string mapid;
    int reachedTimes = 0;
    DESCRIBED
};
