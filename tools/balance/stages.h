#pragma once
// Where a stage stands in the story.
#include <algorithm>
#include <cmath>

#include "tools/balance/strength.h"

constexpr int kStages = 54, kStagesOfChapter = 9, kElite = 1000;

inline int chapterOf(int stage) { return (stage - 1) / kStagesOfChapter; }  // from 0
inline int placeOf(int stage) { return (stage - 1) % kStagesOfChapter; }    // from 0
// How strong a stage is: as the heroes of this level are to be. The first chapter is a day's play and begins gently;
// from there on it rises as the stars of a team do, quickly at first. The elite stages open after stage 36 and go on
// beyond the last one.
inline int levelOf(int stage) {
    constexpr double kFirst = 13, kLast = 88, kBend = .7;
    if (stage <= kStagesOfChapter) return int(1 + .67 * std::pow(stage - 1, 1.5));
    return int(kFirst +
               (kLast - kFirst) * std::pow(double(stage - kStagesOfChapter) / (kStages - kStagesOfChapter), kBend));
}
// The level that players are told to have. From some stages on it is one that takes another star; a star costs twice
// the fragments of the one before.
inline int advisedFor(int stage) {
    constexpr int kFrom[] = {10, 16, 25, 37, 46}, kMore = 6;
    const auto star = std::upper_bound(std::begin(kFrom), std::end(kFrom), stage) - std::begin(kFrom);
    return std::clamp(levelOf(stage), star ? kLevelOfStar[star - 1] + kMore : 1, kLevelOfStar[star]);
}
inline int eliteLevelOf(int stage) { return 36 + (stage - 1) * 44 / (kStages - 1); }
