#pragma once
// Times as numbers and as texts.
#include "engine/base/dates.h"
#include "engine/core/describe.h"

// The game's clock in whole seconds since the beginning of 1970, for timers that are kept as numbers.
struct TimeUtility {
    static int64_t TimeStamp();
    static DateTime TimeNow();
    static int64_t TimePassUntilNow(int64_t startTime);
};

ENUM(CurrentTime, Year, Month, Day, Hour, Minute, Second, Millisecond, Date, Time)

// Parts of the device's clock, and lengths of time as "hours.minutes.seconds", "minutes.seconds" or "seconds".
struct TimeManager {
    static std::string getCurrentTime(CurrentTime part);  // two digits each; hours from 1 to 12, hundredths of a second
    static int getTodayOfYear();
    static int ConvertToSceond(const std::string& time);  // throws if a part is no number
    static std::string ConvertToString(int seconds);
    static int getDifftime(const std::string& startTime, const std::string& endTime);
};
