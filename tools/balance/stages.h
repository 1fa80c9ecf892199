#pragma once
// Where a stage stands in the story.
#include <algorithm>

constexpr int kStages = 54, kStagesOfChapter = 9, kElite = 1000;

inline int chapterOf(int stage) { return (stage - 1) / kStagesOfChapter; }  // from 0
inline int placeOf(int stage) { return (stage - 1) % kStagesOfChapter; }    // from 0
// How strong a stage is: as the heroes of this level are to be. The elite stages open after stage 36 and go on beyond
// the last one.
inline int levelOf(int stage) {
    const double steps = stage - 1;
    return int(1 + 1.4 * steps - .003 * steps * steps);
}
// The level that players are told to have. It can be reached with one star more than they have by then: who takes the
// advice waits for that star.
inline int advisedFor(int stage) {
    const double steps = stage - 1;
    return std::min(60, int(1 + 1.6 * steps - .0084 * steps * steps));
}
inline int eliteLevelOf(int stage) { return 36 + (stage - 1) * 44 / (kStages - 1); }
