#include "game/stages/boss_wounds.h"

#include <algorithm>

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
    return key.empty() ? kWhole : std::clamp(MPlayerPrefs::GetInt(key, kWhole), 1, kWhole);
}

void BossWounds::keep(const Play& play) {
    constexpr int kTires = 15;  // by a whole fight, however little it hurts him
    if (play.victory) return heal(play);
    const std::string key = keyOf(play);
    if (key.empty() || play.bossLife <= 0) return;
    const int left = std::min(int(play.bossLife * kWhole), lifeLeft(play) - (play.isLost ? kTires : 0));
    MPlayerPrefs::SetInt(key, std::max(1, left));
}

void BossWounds::heal(const Play& play) {
    if (const std::string key = keyOf(play); MPlayerPrefs::HasKey(key)) MPlayerPrefs::DeleteKey(key);
}
