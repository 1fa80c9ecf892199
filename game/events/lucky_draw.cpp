/*
 * Keeps the number of draws and the rewards taken in one saved string, picks prizes by weight and
 * hands them out. LuckyDraw pays with keys and lets DoLuckydraw count the draws and add the
 * prizes; GetTargetReward pays out once for a reached number of draws. Both go through ReadData
 * and SaveData, so the progress isn't held in memory between calls. A prize is passed on as its
 * place in DrawDatas; a target is chosen by its place in DrawWeekDatas but saved by its ID.
 */
#include "game/events/lucky_draw.h"

#include <numeric>

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/save_entries.h"
#include "game/events/festival_center.h"
#include "game/items/gift_odds.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/rate_show_window.h"

using LuckyDraws = LuckyDrawActivityDataManager;

namespace {
const FestivalDot luckyDrawDot(EnumFestivalActivity::星穹夺宝, LuckyDraws::ShowRedDot);
const AtNewFestival forgetLuckyDraws(LuckyDraws::ClearData);

std::vector<int> ringWeights() {
    return mapped(LuckyDraws::DrawDatas(), [](auto& row) { return row->Weight; });
}
// The percentages are shares of the sum of all weights: weights 1 and 3 give 25 and 75. The page's
// ShowRate passes the same 12, so the two numbers must change together.
const OddsPage luckyDrawOdds(12, [] {
    const auto weights = ringWeights();
    const auto sum = float(std::accumulate(weights.begin(), weights.end(), 0));
    GiftGroup ring;
    for (auto& row : LuckyDraws::DrawDatas())
        ring.chances.push_back({.goods = row->Item, .count = row->ItemNum, .percent = float(row->Weight) * 100 / sum});
    return std::vector<OddsPage::Group>{{"星穹夺宝", ring}};
});
}

const Rows<Draw>& LuckyDraws::DrawDatas() {
    static const LateTable<Rows<Draw>> all{"Draw"};
    return all;
}
const Rows<DrawWeek>& LuckyDraws::DrawWeekDatas() {
    static const LateTable<Rows<DrawWeek>> all{"DrawWeek"};
    return all;
}

// ---- What is counted: "25|1_1,2_0,3_1,4_0" ------------------------------------------------------------------------

bool LuckyDraws::Progress::hasReceived(const DrawWeek& target) const { return contains(received, target.ID); }
bool LuckyDraws::Progress::canReceive(const DrawWeek& target) const {
    return luckyDrawNum >= target.Target && !hasReceived(target);
}

// From "25|1_1,2_0,3_1,4_0" come 25 draws and the received ids 1 and 3, if the table has both.
// Entries that end otherwise or name an ID the table lacks are passed over, and a negative count
// becomes 0.
LuckyDraws::Progress LuckyDraws::ReadData() {
    SavedValues values(SaveKey, MPlayerPrefs::GetString(SaveKey), "|", 2);
    Progress saved{.luckyDrawNum = std::max(0, values.number(0))};
    for (auto& entry : split(values.entry(1), ","))
        for (auto& target : DrawWeekDatas())
            if (entry == textOf(target->ID) + "_1") saved.received.push_back(target->ID);
    values.keepIfDamaged();
    return saved;
}

// Writes an entry for each target of the table, taken or not, so ids that have left the table drop
// out at the next save.
void LuckyDraws::SaveData(const Progress& progress) {
    const auto targets = mapped(DrawWeekDatas(), [&](auto& target) {
        return fillIn("{0}_{1}", target->ID, int(progress.hasReceived(*target)));
    });
    const std::string text = textOf(progress.luckyDrawNum) + "|" + join(targets, ",");
    MDebug::Log("星穹夺宝存档:" + text);
    MPlayerPrefs::SetString(SaveKey, text);
}
void LuckyDraws::ClearData() { MPlayerPrefs::SetString(SaveKey, ""); }

bool LuckyDraws::isOn() { return FestivalActivity_CenterManager::isOn(EnumFestivalActivity::星穹夺宝); }
bool LuckyDraws::ShowRedDot() {
    const Progress now = ReadData();
    return std::ranges::any_of(DrawWeekDatas(), [&](auto& target) { return now.canReceive(*target); });
}

// ---- What is won --------------------------------------------------------------------------------------------------

int LuckyDraws::GetRandDrawDataByWeight() { return std::max(0, Random::weighted(ringWeights())); }

std::vector<int> LuckyDraws::DoLuckydraw(int draws) {
    std::vector<int> places;
    SettingsStore::Group together(settings());
    Progress now = ReadData();
    now.luckyDrawNum += draws;
    SaveData(now);
    for (int i = 0; i < draws; i++) {
        places.push_back(GetRandDrawDataByWeight());
        const Draw& prize = *DrawDatas().at(size_t(places.back()));
        GoodsGrants::AddAllData(prize.Item, prize.ItemNum);
    }
    return places;
}
std::vector<int> LuckyDraws::LuckyDraw(int draws, Action<> tooFewKeys) {
    std::vector<int> places;
    // The action holds references to places and draws, so UseItem has to run it before this method
    // returns. If it isn't run, places stays empty, which is how the caller learns that no prize
    // was given.
    Action<> open([&] { places = DoLuckydraw(draws); });
    ItemsManager::Instances()->UseItem(AllItems::星穹钥匙, draws, open, tooFewKeys, QPayReason::购买物品, 0, 1);
    return places;
}

bool LuckyDraws::GetTargetReward(int index) {
    const DrawWeek& target = *DrawWeekDatas().at(size_t(index));
    Progress now = ReadData();
    if (!now.canReceive(target)) return false;
    SettingsStore::Group together(settings());
    now.received.push_back(target.ID);
    SaveData(now);
    for (size_t i = 0; i < target.Item.size(); i++) GoodsGrants::AddAllData(target.Item[i], target.ItemNum.at(i));
    return true;
}
