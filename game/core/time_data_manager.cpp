#include "game/core/time_data_manager.h"

#include "engine/base/device.h"
#include "engine/base/pattern.h"
#include "engine/base/settings_store.h"
#include "engine/base/web.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_options.h"
#include "game/sdk/q_log.h"
#include "game/sdk/qkalvora.h"
#include "game/ui/tips_window.h"

Global<bool> TimeDataManager::isServerTime;
Global<float> TimeDataManager::TodayTotalGameTime;
Global<Event<>> TimeDataManager::ClearPstData;
Global<Event<>> TimeDataManager::ClearData;
Global<Event<>> TimeDataManager::ClearDataEveryWeek;
template class SingleMono<TimeDataManager>;

DESCRIBE_TYPE(TimeDataManager)

namespace {
constexpr const char* kTimePage = "http://time.vantorix.example/now";  // shows the date and the time

Global<std::optional<DateTime>> ServerTime;   // the last one delivered; before that the device's
Global<double> StartUpDelayTime;              // the real time since the start when it came
Global<std::string> todayDate, pstTodayDate;  // the days of the last resets
Global<std::string> playedDay;                // the day that TodayTotalGameTime belongs to
Global<bool> yetTips;

std::string today() { return TimeDataManager::NowTime().dayText(); }

bool isToday(const std::string& date) {
    auto day = DateTime::parse(date);
    return day && day->dayText() == today();
}

DateTime later(DateTime time, const std::string& span) { return time + TimeSpan::parse(span).value_or(TimeSpan()); }

void record(const std::string& key, DateTime time) { MPlayerPrefs::SetString(key, time.text()); }

void enter(Event<>& event, Reset when) {
    for (auto& handler : resetHandlers(when))
        if (handler.run)
            event.add([&handler] {
                logInfo(std::string("reset ") + handler.name);
                handler.run();
            });
}

void reset(const char* name, const Event<>& handlers) {
    logInfo(std::string(name) + " reset");
    handlers.send();
}

void checkWeek() {
    logInfo("检测周存档是否清除");
    std::string last = MPlayerPrefs::GetString("WeekData");
    if (auto day = DateTime::parse(last)) {
        logInfo("周存档：" + day->text());
        if (!TimeDataManager::IsNewWeek(*day, TimeDataManager::NowTime())) return;
    }
    logInfo("*************清除周存档***************");
    MPlayerPrefs::SetString("WeekData", today());
    reset("weekly", TimeDataManager::ClearDataEveryWeek);
}

// The dates of the resets reach the disk with what was reset.
void checkDay() {
    if (isToday(pstTodayDate) && isToday(todayDate)) return;
    SettingsStore::Group together(settings());
    if (!isToday(pstTodayDate)) {
        logInfo("no vip ");
        reset("second daily", TimeDataManager::ClearPstData);
        MPlayerPrefs::SetString("PstTodayDate", pstTodayDate = today());
    }
    if (isToday(todayDate)) return;
    MDebug::LogError("------------------清除所有存档" + *todayDate + "---" + TimeDataManager::NowTime().text());
    checkWeek();
    reset("daily", TimeDataManager::ClearData);
    todayDate = today();
    logInfo("set_todayDate:" + *todayDate);
    MPlayerPrefs::SetString("TodayDate", *todayDate);
}

void countPlayTime() {
    if (*playedDay != today()) {  // played through midnight
        playedDay = today();
        TimeDataManager::TodayTotalGameTime = 0;
        TimeDataManager::keepPlayTime();
    }
    TimeDataManager::TodayTotalGameTime += Clock::unscaledDelta();
}
}

DateTime TimeDataManager::NowTime() {
    if (!*ServerTime) {
        ServerTime = DateTime::now();
        StartUpDelayTime = Clock::real();
    }
    return **ServerTime + TimeSpan::ofSeconds(float(Clock::real() - StartUpDelayTime));
}

void TimeDataManager::SetNowTime(DateTime time) {
    MDebug::LogError("----------------设置时间" + time.text());
    StartUpDelayTime = Clock::real();
    ServerTime = time;
    isServerTime = true;
    if (*playedDay != today()) {  // the first delivery of this run or day
        playedDay = today();
        bool isNewDay = !GetRecordTime("TodayDate").isSameDay(time);
        if (isNewDay) MPlayerPrefs::SetInt("TotalGameDay", GetTotalGameDay() + 1);
        TodayTotalGameTime = isNewDay ? 0 : settings().real("TodayTotalGameTime");
        keepPlayTime();
    }
    runResets(Reset::TimeSet);
}

void TimeDataManager::keepPlayTime() { settings().set("TodayTotalGameTime", TodayTotalGameTime.get()); }

bool TimeDataManager::requireTime() {
    if (!isServerTime) sayTip("当前时间错误,请联网重新获取时间");
    return isServerTime;
}

bool TimeDataManager::isNewDay(DateTime last) {
    constexpr int kWrong = 31;  // only a wrong clock names a day that is so far ahead; it must not lock anything
    const int days = (NowTime().midnight() - last.midnight()).days();
    return isServerTime && (days > 0 || days < -kWrong);
}
DateTime TimeDataManager::countedDay() { return isServerTime ? NowTime() : DateTime(); }

int TimeDataManager::GetTotalGameDay() { return MPlayerPrefs::GetInt("TotalGameDay"); }

DateTime TimeDataManager::TodayEndTime() { return NowTime().midnight() + TimeSpan::ofSeconds(24 * 3600 - 1); }
bool TimeDataManager::IsSameDay(DateTime date1, DateTime date2) { return date1.isSameDay(date2); }
bool TimeDataManager::IsInTimeInterval(DateTime time, DateTime startTime, DateTime EndTime) {
    return startTime <= time && time < EndTime;
}
bool TimeDataManager::CheckNowDateRange(const std::string& startTime, const std::string& endTime) {
    DateTime now = NowTime();
    return DateTime::parse(startTime).value_or(DateTime()) <= now &&
           now <= DateTime::parse(endTime).value_or(DateTime());
}

int TimeDataManager::GetNowTime(TimeData data) {
    DateTime now = NowTime();
    switch (data) {
        case TimeData::DayOfYear: return now.dayOfYear();
        case TimeData::DayOfWeek: return now.dayOfWeek();
        case TimeData::Month: return now.month();
        case TimeData::Day: return now.day();
        case TimeData::Hour: return now.hour();
        case TimeData::Minute: return now.minute();
        case TimeData::Second: return now.second();
        case TimeData::MilliSecond: return now.millisecond();
    }
    return -1;
}

int TimeDataManager::GetChineseWeek(int dayOfWeek) { return dayOfWeek ? dayOfWeek : 7; }
int TimeDataManager::GetDeltaTime(DateTime time1, DateTime time2) { return cut((time1 - time2).totalSeconds()); }

std::string TimeDataManager::CountDownTo(DateTime end) { return CountDown(std::max(0, GetDeltaTime(end, NowTime()))); }
std::string TimeDataManager::CountDownOfDay() { return CountDownTo(TodayEndTime()); }
std::string TimeDataManager::CountDown(int time) {
    const int64_t seconds = std::abs(int64_t(time));
    return padded(seconds / 3600) + ":" + padded(seconds % 3600 / 60) + ":" + padded(seconds % 60);
}

void TimeDataManager::RecordTime(const std::string& Key, const std::string& DeltaValue) {
    record(Key, later(NowTime(), DeltaValue));
}
void TimeDataManager::RecordTime(const std::string& Key, int deltaSconend) {
    record(Key, NowTime() + TimeSpan::ofSeconds(deltaSconend));
}
void TimeDataManager::RecordIOSTime(const std::string& Key, const std::string& restoreTime,
                                    const std::string& DeltaValue) {
    record(Key, DeltaValue.empty() ? NowTime() : later(DateTime::parse(restoreTime).value_or(NowTime()), DeltaValue));
}
DateTime TimeDataManager::GetRecordTime(const std::string& Key) {
    return DateTime::parse(MPlayerPrefs::GetString(Key)).value_or(NowTime());
}
int TimeDataManager::GetDeltaTime(const std::string& Key, int Default) {
    return MPlayerPrefs::HasKey(Key) ? GetDeltaTime(GetRecordTime(Key), NowTime()) : Default;
}

void TimeDataManager::AddInvoke() {
    enter(ClearData, Reset::Day);
    enter(ClearPstData, Reset::SecondDay);
}
void TimeDataManager::AddWeekClear() { enter(ClearDataEveryWeek, Reset::Week); }

// The week's reset can have run on any of its days.
bool TimeDataManager::IsNewWeek(DateTime lastReset, DateTime now) {
    int day = GetChineseWeek(now.dayOfWeek()), last = GetChineseWeek(lastReset.dayOfWeek());
    int days = (now - lastReset.midnight()).days();
    return day < last || (day > last && days > 6) || (day == last && days >= 2);
}

void TimeDataManager::onCreated() {
    auto options = GameOptions::Instance();
    if (Device::isEditor() && options->SDK) options->SDK->show();
    if (options->AllowTestButton) {
        SetNowTime(DateTime::now());
        MDebug::Log("使用本地时间");
    }
    AddInvoke();
    AddWeekClear();
    todayDate = MPlayerPrefs::GetString("TodayDate");
    pstTodayDate = MPlayerPrefs::GetString("PstTodayDate");
    logInfo("get_todayDate:" + *todayDate);
    QLog::SetPrintLogTypes(PrintLogLevel::NONE);
    askUntilKnown();
}

void TimeDataManager::askUntilKnown() {
    cancelCall(&TimeDataManager::AskServer);
    callEvery(0, 2, &TimeDataManager::AskServer);
}
void TimeDataManager::AskServer() {
    if (isServerTime) return cancelCall(&TimeDataManager::AskServer);
    if (!QKalvora::IsHaveInternet() || !QKalvora::Exists()) return;
    logInfo("get packlist");
    QKalvora::Instance()->getPackageListData();
}

void TimeDataManager::onFrame() {
    if (isBack) checkPause();
    if (!isServerTime) return;
    if (!yetTips) {
        yetTips = true;
        runResets(Reset::TimeKnown);
    }
    countPlayTime();
    constexpr int kFramesBetweenSaves = 512, kSecondsBetweenChecks = 5;
    if (Clock::frame() % kFramesBetweenSaves == 0) keepPlayTime();
    if (int(Clock::real()) % kSecondsBetweenChecks == 0) checkDay();
}

void TimeDataManager::onPause(bool paused) {
    isBack = !paused && realtime > 0;  // the next frame knows how long the pause was
    if (!paused) return;
    exitTime = DateTime::now();
    realtime = Clock::real();
}

// Some devices stop the clock that counts the real time while the game is in the background.
void TimeDataManager::checkPause() {
    isBack = false;
    double away = (DateTime::now() - exitTime).totalSeconds();
    constexpr double kLongPause = 300, kStoodStill = 5;  // seconds
    if (away >= kLongPause && std::abs(away - (Clock::real() - realtime)) >= kStoodStill) {
        if (!QKalvora::IsHaveInternet())
            TipsWindow::Instance()->CreatPopWindow(
                "部分机型长时间后台运行可能导致体力恢复不准确!\n重启游戏后体力恢复正常", {}, {});
        else if (!isServerTime) return;
        else if (QKalvora::Exists()) {
            MDebug::LogError("getPackageListData");
            isServerTime = false;
            QBaseData::serverDynamicData->erase("datetimes");  // counted on without the pause it would be wrong
            askUntilKnown();
        }
    }
    MDebug::LogError("TimeManagerExit");
}

void TimeDataManager::GetTimeFromInternet(int) { start(AskTimePage()); }

Routine TimeDataManager::AskTimePage() {
    WebCall page = webGet(kTimePage);
    co_await page;
    AnalyInternetTime2(page.answer().text);
}

void TimeDataManager::AnalyInternetTime2(const std::string& page) {
    logInfo(page);
    auto shown = firstMatch(page, "([0-9]+-)+[0-9]+ ([0-9]+:)+[0-9]+");
    auto time = shown ? DateTime::parse(*shown) : std::nullopt;
    if (time) {
        SetNowTime(*time);
        sayTip("获取网络时间成功!");
    }
}

void TimeDataManager::UseLocalTime() { SetNowTime(DateTime::now().midnight()); }
