#pragma once
// One line of a stage's story.
#include "engine/core/describe.h"

struct DialogueData {
    int ID = 0;
    std::string MapChapter;  // the stage's "1-1"
    std::string Icon;        // what the speaker's model plays, or 无
    std::string Describe;
    int Point = 0;      // 0 before the fight, 1 after it
    int Position = 0;   // 1 left, 2 right, else the narrator
    std::string Model;  // the speaker; "null" keeps the one who stands there
    DESCRIBED
};
