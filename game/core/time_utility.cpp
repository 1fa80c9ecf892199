#include "game/core/time_utility.h"

#include "engine/base/text.h"
#include "game/core/time_data_manager.h"

int64_t TimeUtility::TimeStamp() { return int64_t((TimeNow() - DateTime(1970, 1, 1)).totalSeconds()); }
DateTime TimeUtility::TimeNow() { return TimeDataManager::NowTime(); }
int64_t TimeUtility::TimePassUntilNow(int64_t startTime) { return TimeStamp() - startTime; }

std::string TimeManager::getCurrentTime(CurrentTime part) {
    static constexpr const char* forms[]{"yy", "MM", "dd", "hh", "mm", "ss", "ff", "yy.MM.dd", "hh.mm.ss"};
    return enumInfo(part).find(int(part)) ? DateTime::now().text(forms[int(part)]) : "";
}
int TimeManager::getTodayOfYear() { return DateTime::now().dayOfYear(); }

int TimeManager::ConvertToSceond(const std::string& time) {
    auto parts = split(time, ".");
    if (parts.size() > 3) return 0;
    int seconds = 0;
    for (auto& part : parts) seconds = seconds * 60 + parseInt(part);
    return seconds;
}
std::string TimeManager::ConvertToString(int t) {
    return padded(t / 3600) + "." + padded(t % 3600 / 60) + "." + padded(t % 60);
}
int TimeManager::getDifftime(const std::string& startTime, const std::string& endTime) {
    return std::abs(ConvertToSceond(endTime) - ConvertToSceond(startTime));
}
