#include "game/stages/boss_wounds.h"

#include <algorithm>
#include <cmath>

#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/flow/play.h"

// None: nobody there keeps his wounds.
static std::string keyOf(const Play& play) {
    auto map = play.isStory() ? play.map() : nullptr;
    return map ? "bossLife" + textOf(map->MapID) : "";
}

int BossWounds::lifeLeft(const Play& play) {
    const std::string key = keyOf(play);
    const int kept = key.empty() ? 0 : MPlayerPrefs::GetInt(key);
    return kept > 0 ? std::min(kept, kWhole) : kWhole;
}

void BossWounds::keep(const Play& play) {
    constexpr float kTires = .15f;  // by a whole fight, however little it hurts him
    constexpr float kLeast = .05f;  // he gets his breath back: else there would be no fight
    const std::string key = keyOf(play);
    if (key.empty() || play.bossLife <= 0) return;
    const float left = play.isLost ? std::min(play.bossLife, play.bossCame - kTires) : play.bossLife;
    MPlayerPrefs::SetInt(key, int(std::round(std::max(left, kLeast) * kWhole)));
}

void BossWounds::heal(const Play& play) {
    if (const std::string key = keyOf(play); MPlayerPrefs::HasKey(key)) MPlayerPrefs::DeleteKey(key);
}
