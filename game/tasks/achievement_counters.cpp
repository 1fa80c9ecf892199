/*
 * Turns the counters into one line of text and back, and takes over values from older saves that
 * kept each under its own key. Tables of member pointers drive the daily reset, the writing and
 * both ways of reading. ToString and Parse must agree on one order: the day, the counters, the two
 * values of the hero journey, then the groups of qualities.
 */
#include "game/tasks/achievement_counters.h"

#include "engine/base/text.h"
#include "game/core/save_data_manager.h"

// The name is used only to find values of old games. In the new save a counter is known by its
// position alone, so moving or inserting a row would make existing saves read into the wrong
// counters.
struct AchievementCount {
    const char* name;  // among the values of old games
    int AchievementCounters::*value;
    bool ofToday = false;
};
// In the order of the save
constexpr std::array achievementCounts{
    AchievementCount{"CurrentDailyAchievementCount", &AchievementCounters::CurrentDailyAchievementCount, true},
    AchievementCount{"FinishStoryModeTimesTotal", &AchievementCounters::FinishStoryModeTimesTotal},
    AchievementCount{"FinishStoryModeTimesToday", &AchievementCounters::FinishStoryModeTimesToday, true},
    AchievementCount{"EnterPVPTimesTotal", &AchievementCounters::EnterPVPTimesTotal},
    AchievementCount{"EnterPVPTimesToday", &AchievementCounters::EnterPVPTimesToday, true},
    AchievementCount{"WinPVPTimesTotal", &AchievementCounters::WinPVPTimesTotal},
    AchievementCount{"WinPVPTimesToday", &AchievementCounters::WinPVPTimesToday, true},
    AchievementCount{"FinishPrisionTimesTotal", &AchievementCounters::FinishPrisionTimesTotal},
    AchievementCount{"FinishPrisionTimesToday", &AchievementCounters::FinishPrisionTimesToday, true},
    AchievementCount{"FinishPSTowerTimesTotal", &AchievementCounters::FinishPSTowerTimesTotal},
    AchievementCount{"FinishPSTowerTimesToday", &AchievementCounters::FinishPSTowerTimesToday, true},
    AchievementCount{"EquipmentNumber", &AchievementCounters::EquipmentNumber},
    AchievementCount{"EquipmentLevelUpTimesTotal", &AchievementCounters::EquipmentLevelUpTimesTotal},
    AchievementCount{"EquipmentLevelUpTimesToday", &AchievementCounters::EquipmentLevelUpTimesToday, true},
    AchievementCount{"RuneNumber", &AchievementCounters::RuneNumber},
    AchievementCount{"CardNumber", &AchievementCounters::CardNumber},
    AchievementCount{"KyvexNumber", &AchievementCounters::KyvexNumber}};
// The position here also fixes the place in the save: the first pair is the first group after a
// ";".
constexpr std::array<std::pair<const char*, AchievementCounters::ByQuality AchievementCounters::*>, 4>
    achievementQualities{{{"EquipmentQualityNumber", &AchievementCounters::EquipmentQualityNumber},
                          {"RuneQualityNumber", &AchievementCounters::RuneQualityNumber},
                          {"CardQualityNumber", &AchievementCounters::CardQualityNumber},
                          {"KyvexQualityNumber", &AchievementCounters::KyvexQualityNumber}}};

// Totals, qualities and the hero journey live on past the day; only rows marked ofToday go back to
// 0.
void AchievementCounters::beginDay(DateTime now) {
    for (auto& count : achievementCounts)
        if (count.ofToday) this->*count.value = 0;
    currentTime = now;
}

std::string AchievementCounters::ToString() const {
    std::vector<std::string> fields{textOf(currentTime)};
    for (auto& count : achievementCounts) fields.push_back(textOf(this->*count.value));
    fields.push_back(textOf(endJoureny));
    fields.push_back(textOf(selectRoleId));
    std::string text = join(fields, "_");
    // Qualities 2, 0, 1, 0, 0 are appended as ";2_0_1_0_0".
    for (auto& [name, numbers] : achievementQualities) text += ";" + join(this->*numbers, "_");
    return text;
}

AchievementCounters AchievementCounters::Parse(const std::string& text) {
    AchievementCounters read;
    auto parts = split(text, ";");
    // Text with missing groups, even an empty one, is padded with empty parts, so the indexes
    // below are always there. Surplus groups are cut off.
    parts.resize(1 + achievementQualities.size());
    auto fields = split(parts[0], "_");
    // With 17 counters this makes 20 fields: the day at 0, the counters at 1 to 17, endJoureny at
    // 18 and selectRoleId at 19, which is why back() finds the hero.
    fields.resize(achievementCounts.size() + 3);
    read.currentTime = DateTime::parse(fields[0]).value_or(DateTime());
    for (size_t i = 0; i < achievementCounts.size(); i++) read.*achievementCounts[i].value = readInt(fields[i + 1], 0);
    read.endJoureny = equalIgnoringCase(fields[achievementCounts.size() + 1], "true");
    read.selectRoleId = readInt(fields.back(), 0);
    for (size_t i = 0; i < achievementQualities.size(); i++) {
        auto numbers = split(parts[i + 1], "_");
        auto& into = read.*achievementQualities[i].second;
        // A short group leaves the remaining qualities at 0, and numbers beyond the fifth are
        // ignored.
        for (size_t q = 0; q < std::min(into.size(), numbers.size()); q++) into[q] = readInt(numbers[q], 0);
    }
    return read;
}

// Leaves currentTime unset, so the caller has to fill in the day. Daily counters of another day
// stay 0, while totals are read in either case.
AchievementCounters AchievementCounters::readOld(bool isToday) {
    AchievementCounters read;
    for (auto& count : achievementCounts)
        if (isToday || !count.ofToday) read.*count.value = SaveDataManager::ReadData<int>(count.name);
    for (auto& [name, numbers] : achievementQualities) {
        auto old = SaveDataManager::ReadData<std::vector<int>>(name);
        // Old lists can be of another length than the array; the smaller size keeps the copy
        // inside both.
        std::copy_n(old.begin(), std::min(old.size(), (read.*numbers).size()), (read.*numbers).begin());
    }
    read.endJoureny = SaveDataManager::ReadData<bool>("EndJoureny");
    read.selectRoleId = SaveDataManager::ReadData<int>("dsa43132had4f");
    return read;
}
