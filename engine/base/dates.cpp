/*
 * Turns ticks into calendar parts and text, and back. Days are counted from 1 January of year 1,
 * so a division by the length of a day gives the date and the remainder gives the time. Both
 * parsers walk their text with the same scanner and share its reading of the time after the hour.
 * The current time comes from the clock that was set, if there is one, else from the system in
 * local time.
 */
#include "engine/base/dates.h"

#include <sys/time.h>

#include <algorithm>
#include <chrono>
#include <cmath>

#include "engine/base/text.h"

namespace {
constexpr int64_t kSecond = 10'000'000, kMinute = 60 * kSecond, kHour = 60 * kMinute, kDay = 24 * kHour;
// The first tick that is no longer allowed in a date; sums end one before it.
constexpr int64_t kEnd = 3'652'059 * kDay;  // of year 9999
constexpr std::chrono::sys_days kFirstDay = std::chrono::year(1) / 1 / 1;

std::function<DateTime()>& testClock() {
    static std::function<DateTime()> clock;
    return clock;
}

TimeSpan spanOf(double count, int64_t unit) {
    // The limits come before the rounding, as llround has no defined result for what doesn't fit.
    // NaN counts as 0, and 1.5 minutes give 900,000,000 ticks.
    return {std::llround(std::clamp(std::isnan(count) ? 0 : count * double(unit), -double(kEnd), double(kEnd)))};
}

std::chrono::year_month_day calendar(int64_t ticks) { return kFirstDay + std::chrono::days(ticks / kDay); }

// Walks through a text of numbers and marks.
struct Scanner {
    std::string text;
    size_t at = 0;
    int digits = 0;  // of the last number

    int number() {  // -1 if there is none, or one of more than seven digits
        int value = 0;
        // Stops after the eighth digit, which is enough to refuse the number and keeps the value
        // within an int.
        for (digits = 0; at < text.size() && text[at] >= '0' && text[at] <= '9' && digits < 8; digits++)
            value = value * 10 + (text[at++] - '0');
        return digits > 0 && digits < 8 ? value : -1;
    }
    // Moves on only if one of the marks is next; the increment is never 0, so it doesn't change
    // the answer.
    bool take(std::string_view marks) { return at < text.size() && marks.find(text[at]) != marks.npos && ++at; }
    bool ended() const { return at == text.size(); }

    // The rest of "8:05", "08:05:00" or "8:5:0.25" after its first number; -1 if it says something else.
    int64_t timeAfter(int hour) {
        // Minutes must be there, seconds may be left out. A colon with no number after it gives -1
        // and fails below.
        int minute = take(":") ? number() : -1, second = take(":") ? number() : 0;
        bool isFine = hour >= 0 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
        int64_t ticks = hour * kHour + minute * kMinute + second * kSecond;
        if (take(".")) {
            int fraction = number();
            isFine &= fraction >= 0;
            // Fills the fraction up to seven digits, which makes it ticks: "25" has two digits and
            // becomes 2,500,000, a quarter of a second. This is why the scanner keeps the number
            // of digits: "25" and "025" have the same value.
            for (; digits < 7; digits++) fraction *= 10;
            ticks += fraction;
        }
        return isFine && ended() ? ticks : -1;
    }
};
}

TimeSpan TimeSpan::ofDays(double days) { return spanOf(days, kDay); }
TimeSpan TimeSpan::ofHours(double hours) { return spanOf(hours, kHour); }
TimeSpan TimeSpan::ofMinutes(double minutes) { return spanOf(minutes, kMinute); }
TimeSpan TimeSpan::ofSeconds(double seconds) { return spanOf(seconds, kSecond); }

// Division rounds towards zero and the remainder keeps the sign, so -90 minutes are -1 hour and
// -30 minutes.
int TimeSpan::days() const { return int(ticks / kDay); }
int TimeSpan::hours() const { return int(ticks % kDay / kHour); }
int TimeSpan::minutes() const { return int(ticks % kHour / kMinute); }
int TimeSpan::seconds() const { return int(ticks % kMinute / kSecond); }
double TimeSpan::totalDays() const { return double(ticks) / kDay; }
double TimeSpan::totalHours() const { return double(ticks) / kHour; }
double TimeSpan::totalMinutes() const { return double(ticks) / kMinute; }
double TimeSpan::totalSeconds() const { return double(ticks) / kSecond; }

std::string TimeSpan::text() const {
    // The sign is written once in front, and the parts are taken from the positive span.
    if (ticks < 0) return "-" + (-*this).text();
    std::string text = days() ? std::to_string(days()) + "." : "";
    text += padded(hours()) + ":" + padded(minutes()) + ":" + padded(seconds());
    return ticks % kSecond ? text + "." + padded(ticks % kSecond, 7) : text;
}

std::optional<TimeSpan> TimeSpan::parse(std::string_view text) {
    Scanner scan{trim(text)};
    bool isNegative = scan.take("-");
    // The first number may be days or hours until the mark after it is seen: "3" ends there and
    // means days, "1.02:03" has its hours after the point, and in "5:00" it was the hours all
    // along. Hours have no upper limit here, so "30:00" is a day and six hours.
    int days = scan.number(), hours = days;
    int64_t time = 0;
    if (!scan.ended()) {
        if (scan.take(".")) hours = scan.number();
        else days = 0;
        time = scan.timeAfter(hours);
    }
    if (days < 0 || time < 0 || days > kEnd / kDay) return {};
    TimeSpan span{days * kDay + time};
    return isNegative ? -span : span;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    std::chrono::sys_days date = std::chrono::year(year) / month / day;
    // The time is simply added, so hour 24 gives the beginning of the next day.
    ticks = (date - kFirstDay).count() * kDay + hour * kHour + minute * kMinute + second * kSecond;
}

DateTime DateTime::now() {
    if (testClock()) return testClock()();
    timeval time;
    gettimeofday(&time, nullptr);
    tm local;
    localtime_r(&time.tv_sec, &local);
    // The offset from UTC is added to the seconds since 1970 to get what a wall clock shows. A
    // microsecond has 10 ticks.
    return DateTime(DateTime(1970, 1, 1).ticks + (time.tv_sec + local.tm_gmtoff) * kSecond + time.tv_usec * 10);
}

int DateTime::year() const { return int(calendar(ticks).year()); }
int DateTime::month() const { return int(unsigned(calendar(ticks).month())); }
int DateTime::day() const { return int(unsigned(calendar(ticks).day())); }
int DateTime::hour() const { return int(ticks % kDay / kHour); }
int DateTime::minute() const { return int(ticks % kHour / kMinute); }
int DateTime::second() const { return int(ticks % kMinute / kSecond); }
int DateTime::millisecond() const { return int(ticks % kSecond / 10'000); }
int DateTime::dayOfWeek() const { return int((ticks / kDay + 1) % 7); }  // the first day of all was a Monday
int DateTime::dayOfYear() const { return (midnight() - DateTime(year(), 1, 1)).days() + 1; }
int DateTime::weekOfYear() const {
    // Counts from Monday as 0. If 1 January is a Sunday this is 6, so that day is alone in week 1
    // and 2 January, with (6 + 2 - 1) / 7 + 1, begins week 2.
    int daysBefore = (DateTime(year(), 1, 1).dayOfWeek() + 6) % 7;  // of week 1, in the old year
    return (daysBefore + dayOfYear() - 1) / 7 + 1;
}
DateTime DateTime::midnight() const { return DateTime(ticks - ticks % kDay); }
DateTime DateTime::operator+(TimeSpan span) const {
    return DateTime(std::clamp<int64_t>(ticks + span.ticks, 0, kEnd - 1));
}

std::string DateTime::text(std::string_view format) const {
    std::string text;
    while (!format.empty()) {
        char letter = format[0];
        // Takes a whole run of the same letter at once; its length is the width of the number.
        int count = int(std::min(format.find_first_not_of(letter), format.size()));
        format.remove_prefix(count);
        switch (letter) {
            case 'y': text += padded(count > 2 ? year() : year() % 100, count); break;
            case 'M': text += padded(month(), count); break;
            case 'd': text += padded(day(), count); break;
            case 'H': text += padded(hour(), count); break;
            // Hours 0 and 12 both show as 12, and 13 shows as 1.
            case 'h': text += padded((hour() + 11) % 12 + 1, count); break;
            case 'm': text += padded(minute(), count); break;
            case 's': text += padded(second(), count); break;
            // Cut from the left of three digits: 50 ms are "050", and a single f shows "0".
            case 'f': text += padded(millisecond(), 3).substr(0, count); break;
            default: text.append(count, letter);
        }
    }
    return text;
}

std::optional<DateTime> DateTime::parse(std::string_view text) {
    Scanner scan{trim(text)};
    int year = scan.number(), month, day;
    // Four digits in front mean that the year comes first. Otherwise the order is month, day,
    // year, and the year needs its four digits.
    if (scan.digits == 4) {
        month = scan.take("-/") ? scan.number() : -1;
        day = scan.take("-/") ? scan.number() : -1;
    } else {
        month = year;
        day = scan.take("-/") ? scan.number() : -1;
        year = scan.take("-/") ? scan.number() : -1;
        if (scan.digits != 4) return {};
    }
    // Also refuses days that the calendar doesn't have, like 30 February.
    if (year < 1 || month < 1 || day < 1 || !(std::chrono::year(year) / month / day).ok()) return {};
    DateTime date(year, month, day);
    if (scan.ended()) return date;

    if (!scan.take(" T")) return {};
    while (scan.take(" ")) {}
    int hour = scan.number();
    int64_t time = scan.timeAfter(hour);
    // The scanner lets any number of hours pass, as spans need them; a date has to stop at 23.
    return time >= 0 && hour < 24 ? std::optional(date + TimeSpan{time}) : std::nullopt;
}

void setDeviceClock(std::function<DateTime()> clock) { testClock() = std::move(clock); }

int64_t uniqueTicks() {
    static int64_t last = 0;
    // If the clock stands still or was set back, this counts on from the last answer: two calls
    // within tick 500 give 500 and 501.
    return last = std::max(DateTime::now().ticks, last + 1);
}
