#pragma once
// The player's best results, as the SDK's own score lists know them.
#include "engine/core/global.h"
#include "game/sdk/player_utils.h"

struct QRank {
    static Global<int> highestScore, highestDistance;
    static void Initialize() {
        highestScore = QPlayerUtils::GetInt("highestScore", 0);
        highestDistance = QPlayerUtils::GetInt("highestDistance", 0);
    }
};
