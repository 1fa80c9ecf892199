#pragma once
// The game's clock: the last time that a trusted source delivered plus the real time since. All that is counted in
// days, weeks or waits asks it and never the device's clock. When a day or a week begins it resets what the features
// count (reset_table.h).
#include "engine/base/dates.h"
#include "game/core/single_mono.h"

ENUM(TimeData, DayOfYear, DayOfWeek, Month, Day, Hour, Minute, Second, MilliSecond)
using ClearDataOfEveryDay = Action<>;

class TimeDataManager : public SingleMono<TimeDataManager> {
public:
    static DateTime NowTime();
    static void SetNowTime(DateTime time);    // a source delivers the time
    static Global<bool> isServerTime;         // one has: else no day begins and online features stay closed
    static bool requireTime();                // the same, for what is to begin now: if none has, a tip says so
    static Global<float> TodayTotalGameTime;  // seconds played today, kept now and then
    static void keepPlayTime();               // at once: something else that is kept tells how much it was
    static int GetTotalGameDay();             // days on which the game was played before today
    static bool isNewDay(DateTime last);      // since then, by a trusted clock; one that was set back begins none
    // For what is counted by the day: it belongs to none while only the device tells the time, which may be wrong by
    // years
    static DateTime countedDay();

    // ---- Dates
    static DateTime TodayEndTime();  // its last second
    static bool IsSameDay(DateTime date1, DateTime date2 = NowTime());
    static bool IsInTimeInterval(DateTime time, DateTime startTime, DateTime EndTime);        // the end excluded
    static bool CheckNowDateRange(const std::string& startTime, const std::string& endTime);  // the end included
    static int GetNowTime(TimeData data);
    static int GetChineseWeek(int dayOfWeek);                 // Monday 1 to Sunday 7
    static int GetDeltaTime(DateTime time1, DateTime time2);  // seconds from the second to the first
    static std::string CountDown(int time);                   // "100:00:05"
    static std::string CountDownTo(DateTime end);             // never below 0
    static std::string CountDownOfDay();                      // until its end

    // ---- Times to come, each kept as a flag
    static void RecordTime(const std::string& Key, const std::string& DeltaValue = "");  // in "1:30:00", or now
    static void RecordTime(const std::string& Key, int deltaSconend);
    static void RecordIOSTime(const std::string& Key, const std::string& restoreTime,
                              const std::string& DeltaValue = "");
    static DateTime GetRecordTime(const std::string& Key);             // now, if there is none
    static int GetDeltaTime(const std::string& Key, int Default = 0);  // seconds until then

    // ---- What runs when a day or week begins, in the order added
    static Global<Event<>> ClearPstData, ClearData, ClearDataEveryWeek;
    static void AddInvoke();
    static void AddWeekClear();
    static bool IsNewWeek(DateTime lastReset, DateTime now);

    // ---- Other sources of the time
    void GetTimeFromInternet(int id = 0);
    void AnalyInternetTime2(const std::string& page);
    void UseLocalTime();  // the device's day, from its beginning

    void onCreated() override;
    void onFrame() override;
    void onPause(bool paused) override;

private:
    void askUntilKnown();
    void AskServer();
    void checkPause();
    Routine AskTimePage();

    DateTime exitTime;    // of the last pause, by the device's clock
    double realtime = 0;  // the same by the real time since the start; 0: never paused
    bool isBack = false;
    DESCRIBED
};
