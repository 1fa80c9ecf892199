#include "game/shop_events/once_packs.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/player_prefs.h"
#include "game/flow/goods_grants.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/text_format.h"

int MoneyPacks::levelFor(int rank) { return std::array{0, 2, 5, 8, 10, 12}.at(size_t(rank)); }
bool MoneyPacks::isOpen(int rank) { return VipTowerSys::VipLevel() >= levelFor(rank); }

void MoneyPacks::show(ObjectRef cell, int count, bool isTaken, int rank) {
    cell->below("Amount")->get<Label>()->text = withCommas(count);
    cell->below("Get")->setActive(!isTaken && isOpen(rank));
    cell->below("Got")->setActive(isTaken);
    cell->below("TooLow")->setActive(!isTaken && !isOpen(rank));
    cell->below("TooLow")->below<Label>(Hidden::With)->text = fillIn("至尊{0}可得", levelFor(rank));
}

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
