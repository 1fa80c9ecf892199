/*
 * Counts the days on which the player turns up during the festival and what he spends on each of
 * the first seven, then gives a fifth back once. UpdateLoginDayNum sets the day, CountSpent books
 * into it, and from day eight isOver closes the counting and opens take. The state is in four
 * saved keys, which ClearData removes together.
 */
#include "game/events/new_year_diamond_return_manager.h"

#include <numeric>

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/events/festival_center.h"
#include "game/flow/main_panel.h"
#include "game/items/goods_grants.h"

namespace {
constexpr const char *kSpentByDay = "sddnum", *kLoginDays = "lnia", *kLastLogin = "lldsp", *kReturned = "gnydr";
const AtNewFestival forgetSpent(NewYearDiamondReturnManager::ClearData);
// If he isn't in town then, the day is counted by the next CountSpent or refresh of the page.
const AtReset dayInTown("NewYearDiamondReturnManager::UpdateLoginDayNum", [] {
    if (MainPanelManager::IsExistence) NewYearDiamondReturnManager::UpdateLoginDayNum();  // he is in town at midnight
});
}

bool NewYearDiamondReturnManager::IsInActivity() {
    return FestivalActivity_CenterManager::isOn(EnumFestivalActivity::钻石返还);
}

int NewYearDiamondReturnManager::loginDays() { return MPlayerPrefs::GetInt(kLoginDays); }
void NewYearDiamondReturnManager::UpdateLoginDayNum() {
    if (!IsInActivity()) return;
    FestivalActivity_CenterManager::GetActivityTime();
    const auto last = DateTime::parse(MPlayerPrefs::GetString(kLastLogin)).value_or(DateTime());
    // Each new day counts once, and days he stays away aren't counted: visits on the 1st, 2nd and
    // 5th make day 3.
    if (!TimeDataManager::isNewDay(last)) return;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetString(kLastLogin, TimeDataManager::NowTime().text());
    MPlayerPrefs::SetInt(kLoginDays, loginDays() + 1);
}

NewYearDiamondReturnManager::Week NewYearDiamondReturnManager::spentByDay() {
    Week week{};
    SavedValues values(kSpentByDay, MPlayerPrefs::GetString(kSpentByDay), "_", week.size());
    for (size_t day = 0; day < week.size(); day++) week[day] = std::max(0, values.number(day));
    values.keepIfDamaged();
    return week;
}
void NewYearDiamondReturnManager::CountSpent(int diamonds) {
    if (!IsInActivity()) return;
    UpdateLoginDayNum();  // the day may have begun since he was in town
    const int day = loginDays();
    // Day 3 books into entry 2. The check keeps day 0 and days past seven away from at().
    if (day >= 1 && !isOver()) SetConsumDiamond(day, spentByDay().at(size_t(day) - 1) + diamonds);
}
void NewYearDiamondReturnManager::SetConsumDiamond(int day, int DiamondNum) {
    Week week = spentByDay();
    if (day < 1 || day > int(week.size())) return;
    week[size_t(day) - 1] = DiamondNum;
    MPlayerPrefs::SetString(kSpentByDay, join(week, "_"));
}
void NewYearDiamondReturnManager::ClearData() {
    for (auto key : {kSpentByDay, kLoginDays, kLastLogin, kReturned}) MPlayerPrefs::DeleteKey(key);
}

int NewYearDiamondReturnManager::partOf(int diamonds) { return int(float(diamonds) * .2f); }
int NewYearDiamondReturnManager::reward() {
    const Week week = spentByDay();
    // The sum is cut down once: 4 and 4 spent give 8 * .2 = 1.6, so 1, though partOf(4) alone is
    // 0.
    return partOf(std::accumulate(week.begin(), week.end(), 0));
}
bool NewYearDiamondReturnManager::isTaken() { return MPlayerPrefs::GetInt(kReturned) == 1; }
void NewYearDiamondReturnManager::take() {
    if (!isOver() || isTaken()) return;
    SettingsStore::Group together(settings());
    MPlayerPrefs::SetInt(kReturned, 1);
    GoodsGrants::AddAllData(AllItems::钻石, reward());
}
