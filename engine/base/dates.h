#pragma once
// Dates and lengths of time, counted in ticks of 100 ns. Dates know no time zone: they are what a wall clock shows.
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

struct TimeSpan {
    int64_t ticks = 0;
    static TimeSpan ofDays(double days);
    static TimeSpan ofHours(double hours);
    static TimeSpan ofMinutes(double minutes);
    static TimeSpan ofSeconds(double seconds);

    // The parts of "1.02:03:04" are 1 day, 2 hours, 3 minutes and 4 seconds; all are negative in a negative span.
    int days() const;
    int hours() const;
    int minutes() const;
    int seconds() const;
    double totalDays() const;
    double totalHours() const;
    double totalMinutes() const;
    double totalSeconds() const;

    std::string text() const;                                     // "29.23:59:59", "00:05:00", "-00:00:01.5000000"
    static std::optional<TimeSpan> parse(std::string_view text);  // also "5:00", and "3" for three days

    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator+(TimeSpan o) const { return {ticks + o.ticks}; }
    TimeSpan operator-(TimeSpan o) const { return {ticks - o.ticks}; }
    TimeSpan operator-() const { return {-ticks}; }
};

// From the beginning of year 1, which is also what an empty date says, to the end of year 9999; sums stop there.
struct DateTime {
    int64_t ticks = 0;
    DateTime() = default;
    explicit DateTime(int64_t ticks) : ticks(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime now();  // of the device

    int year() const;
    int month() const;
    int day() const;
    int hour() const;
    int minute() const;
    int second() const;
    int millisecond() const;
    int dayOfWeek() const;      // 0 is Sunday
    int dayOfYear() const;      // 1 to 366
    int weekOfYear() const;     // week 1 holds 1 January; weeks begin on Monday
    DateTime midnight() const;  // the beginning of its day
    bool isSameDay(DateTime o) const { return midnight() == o.midnight(); }

    // Letters stand for parts and are doubled for leading zeros: yyyy yy M MM d dd H HH (h hh: 1 to 12) m mm s ss,
    // f to fff for fractions of a second. All else stands for itself.
    std::string text(std::string_view format = "yyyy-MM-dd HH:mm:ss") const;
    std::string dayText() const { return text("yyyy-MM-dd"); }
    // Reads "2024-03-07 08:05:00" and its like: '-' or '/', no leading zeros, "3/7/2024", no seconds or no time at all.
    static std::optional<DateTime> parse(std::string_view text);

    auto operator<=>(const DateTime&) const = default;
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    TimeSpan operator-(DateTime o) const { return {ticks - o.ticks}; }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
};

inline std::string textOf(TimeSpan span) { return span.text(); }
inline std::string textOf(DateTime date) { return date.text(); }

// Tests bring their own clock; nullptr goes back to the real one.
void setDeviceClock(std::function<DateTime()> clock);
// The device's ticks, but never the same twice: for names that must not collide. Main thread only.
int64_t uniqueTicks();
