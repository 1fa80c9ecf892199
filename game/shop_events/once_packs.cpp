#include "game/shop_events/once_packs.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/player_prefs.h"
#include "game/flow/goods_grants.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/text_format.h"

// A day brings 60 points of honour at most, the level that is reached then has an award of its own.
static int turnOf(const std::string& pack) {
    constexpr int kUsual = 75, kGreat = 600;
    static const std::vector<std::string> usual{
        "",      "medal0", "double", "gold4",   "diamonds4", "gold3",     "pack1",   "growth0",
        "gold2", "medal1", "pack15", "growth1", "skincard",  "diamonds3", "card1",   "advance0",
        "gold1", "member", "again0", "gold0",   "diamonds2", "again1",    "chengjun"};
    static const std::vector<std::string> great{"",         "advance1", "diamonds1", "jinghuan", "again2",
                                                "lastform", "brothers", "diamonds0", "again3",   "again4"};
    if (const int place = indexOf(usual, pack); place >= 0) return place * kUsual;
    const int place = indexOf(great, pack);
    return place < 0 ? 0 : int(usual.size()) * kUsual + place * kGreat;
}
int PackTurns::missing(const std::string& pack) { return std::max(0, turnOf(pack) - VipTowerSys::TotalPay()); }
std::string PackTurns::waits(const std::string& pack) { return fillIn("再攒{0}点至尊值", missing(pack)); }

void PackTurns::show(ObjectRef cell, int count, bool isTaken, const std::string& pack) {
    cell->below("Amount")->get<Label>()->text = withCommas(count);
    cell->below("Get")->setActive(!isTaken && isOpen(pack));
    cell->below("Got")->setActive(isTaken);
    cell->below("TooLow")->setActive(!isTaken && !isOpen(pack));
    cell->below("TooLow")->below<Label>(Hidden::With)->text = fillIn("还差{0}点", missing(pack));  // it is narrow
}

static constexpr const char* kOncePacks = "oncePacks";  // their names, with '_' between them

static std::vector<std::string> oncePacksTaken() { return splitNonEmpty(MPlayerPrefs::GetString(kOncePacks), "_"); }

std::string OncePacks::of(PanelName window) { return "heroes" + textOf(int(window)); }
bool OncePacks::isTaken(const std::string& pack) { return contains(oncePacksTaken(), pack); }

bool OncePacks::take(const std::string& pack, const std::vector<GoodsInfo>& goods) {
    auto taken = oncePacksTaken();
    if (contains(taken, pack) || !PackTurns::isOpen(pack)) return false;
    SettingsStore::Group together(settings());
    taken.push_back(pack);
    MPlayerPrefs::SetString(kOncePacks, join(taken, "_"));
    for (auto& one : goods) GoodsGrants::AddAllData(one.Type, one.Num, kPackContents, one.Quality);
    return true;
}
