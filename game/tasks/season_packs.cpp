/*
 * Shows packs that can be had once in a season and hands them out. A subclass supplies season(), a
 * text naming the current round, and may supply refusal(), a reason to stop; the base class does
 * the rest. Take writes the pack into the saved list, grants it and calls refresh, which reads the
 * list again. The saved text begins with its season, so a new season finds no packs taken without
 * clearing anything.
 */
#include "game/tasks/season_packs.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/items/goods_grants.h"
#include "game/sdk/game_logs.h"
#include "game/shop_events/pack_data.h"
#include "game/tasks/medal_data_manager.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(SeasonPackWindow, fields(BoxIDs, ChargeItems), calls(Take))
DESCRIBE_TYPE(MedalShopWindow)
DESCRIBE_TYPE(BuySevenDayExpWindow)

std::string MedalShopWindow::season() const {
    // The configs are loaded before the time flag and the phase are read. An empty result means
    // that no season is running, and refusal() relies on that.
    auto medals = MedalDataManager::Instance();
    medals->GetConfigs();
    return medals->MedalActivityInTime ? textOf(medals->MedalActivityPhaseIndex) : "";
}

std::string MedalShopWindow::refusal() const {
    if (season().empty()) return "星甲勋章活动已结束";
    return MedalDataManager::Instance()->playerMedalLevel >= MedalDataManager::kTopLevel
               ? "勋章已经满级，留着也升不上去啦"
               : "";
}

void BuySevenDayExpWindow::_OnPanelShown() {
    constexpr int kPage = 2;
    SeasonPackWindow::_OnPanelShown();
    LogManager::QAnalyticsSendPageLog(kPage);
}

// "season_pack_pack"
static std::string packsKey(const std::string& season) { return season == "week" ? "weekPacks" : "medalPacks"; }
// For season "3" the text "3_501_502" gives packs 501 and 502. For season "4" the same text gives
// an empty list, because its first part differs.
std::vector<int> SeasonPackWindow::taken(const std::string& season) {
    auto parts = split(MPlayerPrefs::GetString(packsKey(season)), "_");
    std::vector<int> packs;
    if (parts[0] == season)
        for (size_t i = 1; i < parts.size(); i++) packs.push_back(readInt(parts[i], 0));
    return packs;
}

void SeasonPackWindow::refresh() {
    const auto had = taken(season());
    // Cell i belongs to BoxIDs entry i, so there must be at least as many ids as cells.
    for (size_t i = 0; i < ChargeItems.size(); i++) {
        auto cell = ChargeItems[i];
        auto pack = rowOf<GiftBoxData>(DataManager::Instance()->giftBoxData, BoxIDs.at(i));
        cell->below("Name")->get<Label>()->text = pack->Name;
        cell->below("Info")->get<Label>()->text = pack->Info;
        cell->below("Gift")->get<Tile>()->showGoods(pack->Good.at(0), pack->GoodNum.at(0));
        cell->below("Take")->setActive(!contains(had, pack->ID));
        cell->below("Got")->setActive(contains(had, pack->ID));
    }
}

void SeasonPackWindow::Take(int place) {
    // Comes before the saved list is touched, so a refused press leaves no record.
    if (auto why = refusal(); !why.empty()) return sayTip(why);
    const int pack = BoxIDs.at(size_t(place));
    auto had = taken(season());
    if (contains(had, pack)) return;
    // The group spans both the record and the grant, so their writes to the settings belong
    // together.
    SettingsStore::Group together(settings());
    had.push_back(pack);
    // Writes the whole list under the current season, which also drops whatever an earlier season
    // left under this key.
    MPlayerPrefs::SetString(packsKey(season()), season() + "_" + join(had, "_"));
    GoodsGrants::SetGetWindowUI(GoodsGrants::AddAllData(pack, 1));
    refresh();
}
