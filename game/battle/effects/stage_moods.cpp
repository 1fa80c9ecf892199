#include "game/battle/effects/stage_moods.h"

#include <algorithm>

#include "game/flow/current_play.h"

DESCRIBE_TYPE(StageMoods, fields(first, each, round))

void StageMoods::onCreated() {
    int at = std::max(0, CurrentPlay::CurrentLevel - first);
    if (round > 0) at %= round;
    object()->child(std::min(at / each, object()->childCount() - 1))->show();
}
