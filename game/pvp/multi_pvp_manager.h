#pragma once
// The honour battle: three against three.
#include <map>

#include "engine/base/text.h"
#include "engine/core/global.h"
#include "game/core/player_prefs.h"

class MultiPVPManager {
public:
    static Global<std::map<int, float>> MutliPvPHp;  // the life that heroes have left after a fight, by their own ids
    // The player's team for it, by the heroes' own ids; -1 is an empty place. Empty until he has made one.
    static std::vector<int> GetPlayRoleList() {
        std::vector<int> heroes;
        for (auto& id : splitNonEmpty(MPlayerPrefs::GetString("mpp"), "_")) heroes.push_back(readInt(id, -1));
        return heroes;
    }
    static void SaveRoleHP() {}
    static void SavePlayRoleList(const std::vector<int>& heroes) { MPlayerPrefs::SetString("mpp", join(heroes, "_")); }
};
