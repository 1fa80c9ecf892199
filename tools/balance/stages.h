#pragma once
// Where a stage stands in the story.
constexpr int kStages = 54, kStagesOfChapter = 9, kElite = 1000;

inline int chapterOf(int stage) { return (stage - 1) / kStagesOfChapter; }  // from 0
inline int placeOf(int stage) { return (stage - 1) % kStagesOfChapter; }    // from 0
// The level that a hero should have for a stage. The elite stages open after stage 36 and go on beyond the last one.
inline int levelOf(int stage) {
    const double steps = stage - 1;
    return int(1 + 1.4 * steps - .003 * steps * steps);
}
inline int eliteLevelOf(int stage) { return 36 + (stage - 1) * 44 / (kStages - 1); }
