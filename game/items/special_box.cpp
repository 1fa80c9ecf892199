// The special box isn't used up: from the day on which it is handed out it opens once a day, a hundred days long.
#include "engine/base/dates.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/time_data_manager.h"
#include "game/items/backpack_manager.h"

static const AtReset specialBoxDay("BackpackManager::ClearData", BackpackManager::ClearData);
static const AtReset specialBoxOfOldSaves("BackpackManager::ReadOldData", BackpackManager::ReadOldData);

void BackpackManager::SaveSunZHRemianTimes() {
    MPlayerPrefs::SetString(SAVE_SZH_REMAIN_TIMES, TimeDataManager::NowTime().dayText());
}
int BackpackManager::GetSunZHRemainTimes() {
    constexpr int kDays = 100;
    const DateTime today = TimeDataManager::NowTime().midnight();
    const DateTime start = DateTime::parse(MPlayerPrefs::GetString(SAVE_SZH_REMAIN_TIMES)).value_or(today).midnight();
    return std::min(kDays - (today - start).days(), kDays);
}

bool BackpackManager::GetSunZHTodayOpen() { return MPlayerPrefs::GetString(SAVE_SZH_TODAY_OPEN) == "open"; }
void BackpackManager::SaveSunZHTodayOpen() { MPlayerPrefs::SetString(SAVE_SZH_TODAY_OPEN, "open"); }
void BackpackManager::ClearData() { MPlayerPrefs::DeleteKey(SAVE_SZH_TODAY_OPEN); }
void BackpackManager::ReadOldData() {  // reading moves what older games kept elsewhere
    for (const char* key : {SAVE_SZH_REMAIN_TIMES, SAVE_SZH_TODAY_OPEN}) MPlayerPrefs::GetString(key);
}
