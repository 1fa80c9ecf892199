/*
 * Keeps, for each dream, the wins left today and the heroes who have won, in two save entries
 * behind one cached TrialDay. Readers and OnSuccess go through today(), which loads the cache at
 * first use and starts a fresh day when the stored date is over. The static objects at the end
 * hook a victory, the daily list and the red point to these rules, so they work with no page open.
 */
#include "game/legends/zhenglu_levels.h"

#include <numeric>

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/time_data_manager.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/hero_ids.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/victories.h"
#include "game/tasks/daily_modes.h"

using Trial = ZhengLuLevelSelectManager;

namespace {
constexpr const char *SAVE_USED_ROLE = SaveKey::SAVE_ZL_USE_DATA, *SAVE_REMAIN_COUNT = SaveKey::SAVE_REMAIN_COUNT;

struct TrialDay {
    DateTime currentDate;
    std::vector<int> tries = std::vector(Trial::kLevels, Trial::kTriesADay);
    std::vector<std::vector<int>> used = std::vector(Trial::kLevels, std::vector<int>());

    // "3_2_3_3_3,2024-03-07 12:00:00" and "2024-03-07 12:00:00,0_0_0_0_0_5003_5011,0_0_0_0_0,...": in saves each list
    // of heroes begins with five times nobody
    void save() const {
        // Both entries carry the same date, which readTrialDay compares before it believes the
        // hero lists.
        SettingsStore::Group together(settings());
        SaveDataManager::SaveData(SAVE_REMAIN_COUNT, join(tries, "_") + "," + textOf(currentDate));
        std::string text = textOf(currentDate);
        for (auto& heroes : used) {
            text += ",0_0_0_0_0";
            for (int hero : heroes) text += "_" + textOf(hero);
        }
        SaveDataManager::SaveData(SAVE_USED_ROLE, text);
    }
};
Global<std::optional<TrialDay>> trialDay;

TrialDay readTrialDay() {
    TrialDay day;
    const std::string tries = SaveDataManager::GetGameArchiveDic(SAVE_REMAIN_COUNT);
    if (tries.empty()) return day;
    SavedValues counts(SAVE_REMAIN_COUNT, tries, ",", 2);
    day.currentDate = counts.date(1);
    // Each count is forced into 0 to 3, so a saved 7 is read as 3 and a saved -1 as 0.
    day.tries =
        mapped(counts.numbers(0, "_", Trial::kLevels), [](int left) { return std::clamp(left, 0, Trial::kTriesADay); });
    counts.keepIfDamaged();

    const std::string used = SaveDataManager::GetGameArchiveDic(SAVE_USED_ROLE);
    if (used.empty()) return day;
    SavedValues heroes(SAVE_USED_ROLE, used, ",", 1 + Trial::kLevels);
    // Heroes booked on another day than the counts are dropped, while the counts stay. Each list
    // is still parsed before the day is tested.
    const bool isSameDay = heroes.date(0).isSameDay(day.currentDate);
    for (size_t i = 0; i < day.used.size(); i++)
        if (auto ids = heroes.numbers(i + 1, "_"); isSameDay)
            day.used[i] = filtered(ids, [](int hero) { return hero != 0; });
    heroes.keepIfDamaged();
    return day;
}

TrialDay& today() {
    if (!*trialDay) trialDay = readTrialDay();
    TrialDay& day = **trialDay;
    if (TimeDataManager::isNewDay(day.currentDate)) {
        // The new day is assigned in place, so a reference from remainNums() stays valid and shows
        // the new counts. It ends with ResetData, which drops the whole cache.
        day = TrialDay{.currentDate = TimeDataManager::countedDay()};
        day.save();
    }
    return day;
}
}

static const AtReset otherTrialSave("ZhengLuLevelSelectManager::ResetData", Trial::ResetData);

Global<int> Trial::selectId;

void Trial::ResetData() { trialDay = std::nullopt; }
const std::vector<int>& Trial::remainNums() { return today().tries; }
const std::vector<int>& ZhengLuEnterLevelPanel::usedRoleId(int level) { return today().used.at(size_t(level)); }

int Trial::ChangeQualityToTimes() {
    auto hero = RoleDataManager::Instance()->FindRoleInRolelistForTies(HeroId::峥麓);
    // Quality 2 opens dreams 0 and 1, quality 7 opens all five, and a hero who is missing or not
    // owned opens none.
    return hero && hero->isOwn ? std::min(hero->Quality, kLevels) : 0;
}
int Trial::GetAllRemainTimes() {
    auto& left = remainNums();
    // Closed dreams are left out: with two open and 3, 1, 3, 3, 3 left, the sum is 4.
    return std::accumulate(left.begin(), left.begin() + ChangeQualityToTimes(), 0);
}
bool Trial::CanShowRedpoint() { return TimeDataManager::isServerTime && GetAllRemainTimes() > 0; }

void Trial::OnSuccess(const Play& won) {
    TrialDay& day = today();
    // Stage 502 gives index 2. A stage outside 500 to 504 makes at() throw before anything is
    // changed.
    const size_t level = size_t(won.stage - mapBeginId);
    day.tries.at(level) = std::max(0, day.tries.at(level) - 1);
    // Empty places are skipped, and a play without a team lowers the count but books no hero.
    for (auto& hero : won.team)
        if (hero) day.used.at(level).push_back(hero->heroID());
    day.save();
}

static const VictoryOf wonTrial(FROMTYPE::峥麓, {.output = OUTPUTTYPE::峥麓副本, .won = Trial::OnSuccess});
static const DailyMode trialToday(
    PanelName::ZhengLuLevelSelect,
    [] {
        return DailyMode::Tries{Trial::GetAllRemainTimes(), Trial::kTriesADay * Trial::ChangeQualityToTimes()};
    },
    Trial::CanShowRedpoint);
