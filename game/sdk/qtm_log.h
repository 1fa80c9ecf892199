#pragma once
// The log of the network code: lines with a tag and the time. Only the tags listed are written.
#include <time.h>

#include <algorithm>

#include "engine/base/dates.h"
#include "engine/base/lists.h"
#include "engine/base/log.h"
#include "engine/core/global.h"

class QtmLog {
public:
    static Global<bool> showLog;
    static Global<std::vector<std::string>> tags;

    static void Info(const std::string& str) { Info("", str); }
    static void Info(const std::string& tag, const std::string& str) {
        if (showLog && contains(*tags, tag))
            logInfo("[" + tag + "][" + ToLocalDateTime(CurrentUnix()).text() + "] " + str);
    }
    static int64_t CurrentUnix() { return time(nullptr); }  // seconds since 1970, in UTC
    static DateTime ToLocalDateTime(int64_t unixTimestamp) {
        time_t second = unixTimestamp;
        tm local;
        localtime_r(&second, &local);
        return DateTime(1970, 1, 1) + TimeSpan::ofSeconds(double(unixTimestamp + local.tm_gmtoff));
    }
};
