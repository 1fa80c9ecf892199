/*
 * Picks the look of a place from the stage, from the boss's phase or from the time that is left.
 */
#include "game/battle/effects/stage_moods.h"

#include <algorithm>

#include "engine/core/animator.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/play.h"
#include "game/ui/cells.h"

DESCRIBE_TYPE(StageMoods, fields(first, each, round))
DESCRIBE_TYPE(PhaseMoods)
DESCRIBE_TYPE(GoesWithTime, fields(state))

void StageMoods::onCreated() {
    // With first 1, each 5 and round 20, stage 28 gives 27, then 7, then child 1. Stages before
    // first get child 0, and those past the last child keep the last; each divides, so it can't be
    // 0.
    int at = std::max(0, Play::now->stage - first);
    if (round > 0) at %= round;
    object()->child(std::min(at / each, object()->childCount() - 1))->show();
}

void PhaseMoods::onFrame() {
    auto level = LevelManger::Instance();
    if (!level) return;
    for (auto& foe : level->LevelEnemys) {
        if (!level->hasScript(*foe)) continue;
        // The phase number is used as the child's index, so the children must stand in the order
        // of the script's phases.
        showOnly(object()->children(), foe->curBossAI);
    }
}

void GoesWithTime::onFrame() {
    auto level = LevelManger::Instance();
    // With 30 left of 120 the state is shown at .75 of its length.
    if (level && level->limitTime > 0) get<Animator>()->play(state, 1 - level->templimit / level->limitTime);
}
