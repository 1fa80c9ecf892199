#include "game/shop_events/once_packs.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/flow/goods_grants.h"

static constexpr const char* kOncePacks = "oncePacks";  // their names, with '_' between them

static std::vector<std::string> oncePacksTaken() { return splitNonEmpty(MPlayerPrefs::GetString(kOncePacks), "_"); }

std::string OncePacks::of(PanelName window) { return "heroes" + textOf(int(window)); }
bool OncePacks::isTaken(const std::string& pack) { return contains(oncePacksTaken(), pack); }

bool OncePacks::take(const std::string& pack, const std::vector<GoodsInfo>& goods) {
    auto taken = oncePacksTaken();
    if (contains(taken, pack)) return false;
    SettingsStore::Group together(settings());
    taken.push_back(pack);
    MPlayerPrefs::SetString(kOncePacks, join(taken, "_"));
    for (auto& one : goods) GoodsGrants::AddAllData(one.Type, one.Num, kPackContents, one.Quality);
    return true;
}
