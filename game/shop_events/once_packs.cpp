#include "game/shop_events/once_packs.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/screen/controls.h"
#include "game/core/player_prefs.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/text_format.h"

DESCRIBE_TYPE(PackTurn, fields(Pack, Honour))

const Rows<PackTurn>& PackTurns::all() {
    static const LateTable<Rows<PackTurn>> turns{"PackTurn"};
    return turns;
}
int PackTurns::missing(const std::string& pack) {
    auto turn = std::ranges::find(all(), pack, [](auto& one) { return one->Pack; });
    if (turn == all().end()) throw AuthoringError("content/tables/PackTurn.xml has no row for " + pack);
    return std::max(0, (*turn)->Honour - VipTowerSys::TotalPay());
}

std::string PackTurns::after(int points, const char* then) {
    return points ? fillIn("再攒{0}点至尊值，{1}", points, then) : "";
}

void PackTurns::show(ObjectRef button, ObjectRef mask, bool isTaken, const std::string& pack) {
    button->setActive(!isTaken && isOpen(pack));
    mask->setActive(!isTaken && !isOpen(pack));
    mask->below<Label>(Hidden::With)->text = fillIn("再攒{0}点至尊值", missing(pack));
}
void PackTurns::show(ObjectRef cell, int count, bool isTaken, const std::string& pack) {
    show(cell->below("Get"), cell->below("TooLow"), isTaken, pack);
    cell->below("Amount")->get<Label>()->text = withCommas(count);
    cell->below("Got")->setActive(isTaken);
    cell->below("TooLow")->below<Label>(Hidden::With)->text = fillIn("还差{0}点\n至尊值", missing(pack));  // it is narrow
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
