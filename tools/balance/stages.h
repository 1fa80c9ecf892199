#pragma once
// Where a stage stands in the story.
#include <algorithm>
#include <cmath>

constexpr int kStages = 54, kStagesOfChapter = 9, kElite = 1000;

inline int chapterOf(int stage) { return (stage - 1) / kStagesOfChapter; }  // from 0
inline int placeOf(int stage) { return (stage - 1) % kStagesOfChapter; }    // from 0
// How strong a stage is: as the heroes of this level are to be. The first chapter is a day's play; from there on it
// rises as the stars of a team do, quickly at first. The elite stages open after stage 36 and go on beyond the last
// one.
inline int levelOf(int stage) {
    constexpr double kFirst = 12, kLast = 88, kBend = .87;
    if (stage <= kStagesOfChapter) return int(1 + 1.4 * (stage - 1));
    return int(kFirst +
               (kLast - kFirst) * std::pow(double(stage - kStagesOfChapter) / (kStages - kStagesOfChapter), kBend));
}
// The level that players are told to have: at most the one that the stars of a chapter's heroes allow. Each chapter
// wants one star more.
inline int advisedFor(int stage) {
    constexpr int kTops[] = {20, 30, 38, 46, 53, 60};
    return std::min(levelOf(stage), kTops[chapterOf(stage)]);
}
inline int eliteLevelOf(int stage) { return 36 + (stage - 1) * 44 / (kStages - 1); }
