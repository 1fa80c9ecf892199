#pragma once
// The trial tower: which maps have given their first gift.
#include "engine/base/text.h"
#include "game/core/player_prefs.h"

class SparkDataManager {
public:
    static std::vector<std::string> FirstGiftMapList() { return splitNonEmpty(MPlayerPrefs::GetString("dsfg"), ","); }
};
