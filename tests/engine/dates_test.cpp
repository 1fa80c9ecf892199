#include "engine/base/dates.h"

#include <gtest/gtest.h>

TEST(Dates, KnowTheCalendar) {
    struct Case {
        DateTime date;
        int dayOfWeek, dayOfYear, weekOfYear;
    } cases[] = {{{1, 1, 1}, 1, 1, 1},        {{2023, 1, 1}, 0, 1, 1},  // a Sunday: the next day begins week 2
                 {{2023, 1, 2}, 1, 2, 2},     {{2024, 2, 29}, 4, 60, 9}, {{2024, 12, 31, 23, 59, 59}, 2, 366, 53},
                 {{9999, 12, 31}, 5, 365, 53}};
    for (auto& c : cases) {
        EXPECT_EQ(c.date.dayOfWeek(), c.dayOfWeek) << c.date.text();
        EXPECT_EQ(c.date.dayOfYear(), c.dayOfYear) << c.date.text();
        EXPECT_EQ(c.date.weekOfYear(), c.weekOfYear) << c.date.text();
    }
    EXPECT_EQ(DateTime().text(), "0001-01-01 00:00:00");
    EXPECT_EQ(DateTime(1970, 1, 1).ticks, 621355968000000000);
    EXPECT_TRUE(DateTime(2024, 3, 7).isSameDay({2024, 3, 7, 23, 59, 59}));
    EXPECT_FALSE(DateTime(2024, 3, 7).isSameDay({2023, 3, 8}));
}

TEST(Dates, AddAndSubtract) {
    DateTime date(2024, 2, 28, 23, 59, 59);
    EXPECT_EQ((date + TimeSpan::ofSeconds(1)).text(), "2024-02-29 00:00:00");
    EXPECT_EQ((date - TimeSpan::ofDays(59)).text(), "2023-12-31 23:59:59");
    EXPECT_EQ((date - DateTime(2024, 2, 27)).text(), "1.23:59:59");
    EXPECT_EQ(DateTime() - TimeSpan::ofDays(1), DateTime());
    EXPECT_EQ((date + TimeSpan::ofDays(1e9)).text(), "9999-12-31 23:59:59");
}

TEST(Dates, WriteAndReadTexts) {
    DateTime date(2024, 3, 7, 13, 5, 9);
    EXPECT_EQ(date.text("yyyy_M_d MM/dd/yyyy H时m分"), "2024_3_7 03/07/2024 13时5分");
    EXPECT_EQ((date + TimeSpan::ofSeconds(0.25)).text("yy,MM,dd,hh,mm,ss,ff"), "24,03,07,01,05,09,25");
    EXPECT_EQ(DateTime(2024, 3, 7).text("h"), "12");
    EXPECT_EQ(DateTime::parse(date.text()), date);

    for (const char* same :
         {"2024/3/7 13:05:09", "3/7/2024 13:5:9", " 2024-03-07T13:05:09.000 ", "2024/03-07  13:05:09"})
        EXPECT_EQ(DateTime::parse(same), date) << same;
    EXPECT_EQ(DateTime::parse("2024-3-7"), date.midnight());
    EXPECT_EQ(DateTime::parse("2024-3-7 13:05"), DateTime(2024, 3, 7, 13, 5));
    for (const char* wrong :
         {"", "2024", "2024-3", "2023-2-29", "2024-13-1", "13/1/2024", "0000-1-1", "2024-3-7 24:00:00", "2024-3-7 1:60",
          "2024-3-7 13", "2024-3-7 x", "2024-3-7-1", "24-3-7", "99999999999-1-1", "2024--3-7", "12:30"})
        EXPECT_EQ(DateTime::parse(wrong), std::nullopt) << wrong;
}

TEST(Dates, SpansHavePartsAndTotals) {
    TimeSpan span = *TimeSpan::parse("29.23:59:59");
    EXPECT_EQ(span, TimeSpan::ofDays(30) - TimeSpan::ofSeconds(1));
    EXPECT_EQ(std::tuple(span.days(), span.hours(), span.minutes(), span.seconds()), std::tuple(29, 23, 59, 59));
    EXPECT_EQ(TimeSpan::ofMinutes(-90).hours(), -1);
    EXPECT_EQ(TimeSpan::ofMinutes(-90).totalHours(), -1.5);

    for (const char* text : {"3.00:00:00", "00:05:00", "-1.02:03:04", "00:00:01.5000000"})
        EXPECT_EQ(TimeSpan::parse(text)->text(), text);
    struct Case {
        const char *text, *means;
    } cases[] = {
        {"3", "3.00:00:00"}, {"5:00", "05:00:00"}, {"30:0:0", "1.06:00:00"}, {"-0:0:0.5", "-00:00:00.5000000"}};
    for (auto& [text, means] : cases) EXPECT_EQ(TimeSpan::parse(text)->text(), means);
    for (const char* wrong :
         {"", "-", "1.", "1.2", "1:60", "1:2:3:4", "1:2:3.x", "1.1:2x", "::", "9999999.1:00", "123456789"})
        EXPECT_EQ(TimeSpan::parse(wrong), std::nullopt) << wrong;
}

TEST(Dates, TicksNeverRepeatWhileTheClockStands) {
    setDeviceClock([] { return DateTime(2024, 3, 7); });
    int64_t first = uniqueTicks(), second = uniqueTicks();
    EXPECT_EQ(DateTime::now().dayText(), "2024-03-07");
    setDeviceClock(nullptr);
    EXPECT_LT(first, second);
    EXPECT_LT(second, uniqueTicks());
    EXPECT_GT(DateTime::now(), DateTime(2024, 3, 7));
}
