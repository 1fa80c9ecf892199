#pragma once
// What the achievements count. Qualities count what was made or raised to them, not what the player holds.
#include <array>

#include "engine/base/dates.h"

struct AchievementCounters {
    using ByQuality = std::array<int, 5>;  // quality 1 first

    DateTime currentTime;                  // the day that the values of "today" belong to
    int CurrentDailyAchievementCount = 0;  // daily fights that were reached today
    int FinishStoryModeTimesTotal = 0, FinishStoryModeTimesToday = 0;
    int EnterPVPTimesTotal = 0, EnterPVPTimesToday = 0;
    int WinPVPTimesTotal = 0, WinPVPTimesToday = 0;
    int FinishPrisionTimesTotal = 0, FinishPrisionTimesToday = 0;
    int FinishPSTowerTimesTotal = 0, FinishPSTowerTimesToday = 0;
    int EquipmentNumber = 0, EquipmentLevelUpTimesTotal = 0, EquipmentLevelUpTimesToday = 0;
    int RuneNumber = 0, CardNumber = 0, KyvexNumber = 0;
    ByQuality EquipmentQualityNumber{}, RuneQualityNumber{}, CardQualityNumber{}, KyvexQualityNumber{};

    // The hero journey
    bool endJoureny = false;
    int selectRoleId = 0;  // the hero chosen for it; 0: none yet

    void beginDay(DateTime now);
    std::string ToString() const;
    static AchievementCounters Parse(const std::string& text);  // what can't be read of it is as at the beginning
    static AchievementCounters readOld(bool isToday);  // each was a value of its own; isToday: they are of today
};
