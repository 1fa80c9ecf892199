/*
 * Checks the game's clock: when days and weeks begin, how play time is counted, and whom the game
 * believes about the time. The fixture adds a letter for each kind of reset, so one string tells
 * what ran and in which order. Three things move time here: game.wait lets it pass, game.date is
 * the device's clock, and SetNowTime is a correction from the server. The last resets are saved,
 * so a restart on the same day must not repeat them.
 */
#include "game/core/time_data_manager.h"

#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "engine/base/web.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

namespace {
struct GameClock : GameTest {
    // What ran since the last call: s(econd day), w(eek), d(ay).
    std::string resets() { return std::exchange(ran, ""); }
    void listen() {
        TimeDataManager::ClearData->add([this] { ran += 'd'; });
        TimeDataManager::ClearDataEveryWeek->add([this] { ran += 'w'; });
        TimeDataManager::ClearPstData->add([this] { ran += 's'; });
    }
    // A restart drops the handlers with the old game, so they are added again before the next
    // frames run.
    void restart() {
        game.restart();
        listen();
    }
    std::string ran;
};
// Holds the option for one scope, so that each turn of a loop has its own server and later tests
// have the usual one.
struct LaterServerTime {
    explicit LaterServerTime(const char* when) { setOption("server-time", when); }
    ~LaterServerTime() { clearOption("server-time"); }
};
}

TEST_F(GameClock, EachRowOfTheResetTableDoesSomething) {
    for (Reset when : {Reset::SecondDay, Reset::Week, Reset::Day, Reset::TimeSet, Reset::TimeKnown, Reset::VipKnown,
                       Reset::OldSave, Reset::SaveRead, Reset::SaveReplaced})
        for (auto& handler : resetHandlers(when)) EXPECT_TRUE(handler.run) << handler.name;
}

TEST_F(GameClock, DaysAndWeeksBeginOnceEachAndInTheirOrder) {
    // On a fresh save everything is due at once: first the second daily reset, then the week, then
    // the day.
    listen();
    game.wait(10);
    EXPECT_EQ(resets(), "swd");
    game.date = DateTime(2024, 3, 20);  // somebody turns the device's clock
    game.wait(10);
    EXPECT_EQ(resets(), "");
    EXPECT_EQ(TimeDataManager::NowTime().dayText(), "2024-03-07");

    // Five seconds before midnight, so the wait crosses it. Thursday turns into Friday, and no
    // week begins.
    TimeDataManager::SetNowTime({2024, 3, 7, 23, 59, 55});
    game.wait(11);
    EXPECT_EQ(resets(), "sd");
    EXPECT_EQ(TimeDataManager::GetTotalGameDay(), 0);

    game.date = DateTime(2024, 3, 11, 8);  // Monday
    restart();
    game.wait(10);
    EXPECT_EQ(resets(), "swd");
    TimeDataManager::SetNowTime({2024, 3, 11, 8, 1});  // the server corrects the clock
    EXPECT_EQ(TimeDataManager::GetTotalGameDay(), 1);

    restart();
    game.wait(10);
    EXPECT_EQ(resets(), "");
    // Saturday the 9th lies before the last reset. Another date is enough for the daily ones, but
    // the week must not begin again by going back.
    TimeDataManager::SetNowTime({2024, 3, 9});  // and sets it back
    game.wait(10);
    EXPECT_EQ(resets(), "sd");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(GameClock, FeaturesResetInTheOrderOfTheTable) {
    auto fail = [] { throw std::runtime_error("broken"); };
    // Named in a mixed order, because the table and not the order of these objects decides who
    // runs first. The first one throws, and the ones after it must still get their turn.
    AtReset last("AllValuePromotionManager::ResetData", [] {}), first("PVPReadyFightManager::ClearTodayPVPTimes", fail);
    AtReset week("SparkDataManager::ClearData", [] {}), second("PSTDataManager::ClearData", [] {});
    MPlayerPrefs::SetInt("RunMode", 1);
    game.restart();
    // Only what is logged from here on counts, so that lines of the start can't be taken for a
    // reset.
    game.log.clear();
    game.wait(6);
    EXPECT_EQ(MPlayerPrefs::GetInt("RunMode"), 0);
    size_t next = 0;
    // The search never goes back, so each name has to appear after the one before it.
    for (auto name : {"second daily reset", "reset PSTData", "weekly reset", "reset SparkData", "daily reset",
                      "reset PVPReadyFight", "reset AllValue"}) {
        while (next < game.log.size() && game.log[next].find(name) == std::string::npos) next++;
        EXPECT_LT(next, game.log.size()) << name;
    }
    // A name that isn't in the table is refused at once; otherwise its handler would silently
    // never run.
    EXPECT_ANY_THROW(AtReset("ItemsManager::Unheard", [] {}));
}

TEST_F(GameClock, NothingBeginsBeforeTheServersTimeIsKnown) {
    // The late server answers between the second 9 and 19, the other one not at all. Clearing the
    // settings makes all resets due again in the second turn.
    for (auto [when, expected] : {std::pair("late", "swd"), std::pair("never", "")}) {
        LaterServerTime server(when);
        settings().clear();
        restart();
        game.wait(9);
        EXPECT_FALSE(TimeDataManager::isServerTime);
        EXPECT_EQ(resets(), "");
        EXPECT_EQ(TimeDataManager::TodayTotalGameTime, 0);
        game.wait(10);
        EXPECT_EQ(resets(), expected) << when;
    }
    // The page gives the time inside markup, with month and day of one digit, and both have to be
    // understood.
    WebHost page("time.vantorix.example", [](auto&) { return WebAnswer{200, "<p>Now: 2030-1-2 03:04:05</p>"}; });
    TimeDataManager::Instance()->GetTimeFromInternet();
    game.frames(3);
    EXPECT_EQ(TimeDataManager::NowTime().text("yyyy-MM-dd HH:mm"), "2030-01-02 03:04");
}

// The last reset was on Wednesday the 6th. Sunday the 10th at 23 o'clock still belongs to that
// week, Monday the 11th at 0 doesn't, and neither does any day after it: who stays away on Monday
// gets his reset later.
TEST(GameWeek, BeginsOnMondayWheneverTheLastResetWas) {
    DateTime wednesday(2024, 3, 6);
    struct {
        int day, hour;
        bool isNew;
    } cases[] = {{6, 23, false}, {7, 5, false}, {10, 23, false}, {11, 0, true},
                 {12, 0, true},  {13, 0, true}, {14, 0, true},   {18, 0, true}};
    for (auto& c : cases) EXPECT_EQ(TimeDataManager::IsNewWeek(wednesday, {2024, 3, c.day, c.hour}), c.isNew) << c.day;
}

TEST_F(GameClock, PlayTimeOfADayOutlivesARestartAndEndsAtMidnight) {
    game.wait(60);
    game.restart();
    // 512 frames last 51.2 seconds at ten frames a second. Of the 60 seconds played, those after
    // the last saving are lost.
    EXPECT_NEAR(TimeDataManager::TodayTotalGameTime, 51.2, 1);  // kept every 512 frames
    TimeDataManager::SetNowTime({2024, 3, 7, 23, 59, 50});
    EXPECT_NEAR(TimeDataManager::TodayTotalGameTime, 51.2, 1);
    // Midnight comes after ten seconds, so only about the ten after it may be left.
    game.wait(20);
    EXPECT_LT(TimeDataManager::TodayTotalGameTime, 11);
}

TEST_F(GameClock, ASuspiciousPauseAsksTheServerAgain) {
    // The device's clock moves on by away seconds in all, but the game's own measure sees only
    // counted of them. The difference between the two is what makes a pause suspicious.
    auto pause = [&](float away, float counted) {
        appPaused(true);
        game.date += TimeSpan::ofSeconds(away - counted);
        appPaused(false);
        game.frames(1, counted);
        game.frames(2);  // for the answer
        return TimeDataManager::NowTime();
    };
    game.wait(1);
    DateTime start = TimeDataManager::NowTime();
    EXPECT_NEAR((pause(600, 600) - start).totalSeconds(), 600, 1);
    // The measures disagree by 600 seconds, the server confirms them, and 1200 have passed since
    // the start.
    EXPECT_NEAR((pause(600, 0) - start).totalSeconds(), 1200, 2);
    // Offline nobody can confirm the pause, so its 600 seconds are not granted and the time stays
    // at 1200.
    setOption("offline", "1");
    EXPECT_NEAR((pause(600, 0) - start).totalSeconds(), 1200, 2);
    clearOption("offline");
    EXPECT_TRUE(game.logged("重启游戏后体力恢复正常"));

    AndroidClass script("com.vantorix.publisher.Script");
    script.call("answer", "getPacksListT", R"({"status":0})");
    script.call("ignore", "getPacksListT");
    *UIManagerBase::getSeverTimeCounts = 3;  // screens were refused before
    pause(600, 0);
    EXPECT_FALSE(TimeDataManager::isServerTime) << "a failed answer tells no time";
    // The failed answer is not the last word: some seconds later the game has a time again, and it
    // agrees with the device's.
    game.wait(5);
    EXPECT_TRUE(UIManagerBase::IsOnline());
    EXPECT_NEAR((TimeDataManager::NowTime() - game.date).totalSeconds(), 0, 1);
}

TEST_F(GameClock, TimesToCome) {
    TimeDataManager::SetNowTime({2024, 3, 7, 12});
    // A text is a span of days.hours:minutes:seconds, here 26 hours, and a number means seconds.
    // What is saved is the moment when it ends.
    TimeDataManager::RecordTime("chest", "1.02:00:00");
    TimeDataManager::RecordTime("draw", 90);
    EXPECT_EQ(MPlayerPrefs::GetString("chest"), "2024-03-08 14:00:00");
    game.wait(30);
    EXPECT_NEAR(TimeDataManager::GetDeltaTime("draw"), 60, 1);
    EXPECT_EQ(TimeDataManager::GetDeltaTime("absent", -5), -5);
    // The sign is dropped, and 3725 seconds are 1 hour, 2 minutes and 5 seconds. Hours go on
    // beyond 24, as the next line shows.
    EXPECT_EQ(TimeDataManager::CountDown(-3725), "01:02:05");
    EXPECT_EQ(TimeDataManager::CountDown(360000), "100:00:00");
    // Some two thousand years don't fit into 32 bits. The difference stops at the lowest value,
    // and its 2147483648 seconds are 596523 hours, 14 minutes and 8 seconds; dropping that sign
    // needs a wider type.
    EXPECT_EQ(TimeDataManager::CountDown(TimeDataManager::GetDeltaTime(DateTime(), {2024, 3, 7})), "596523:14:08");
    EXPECT_EQ(TimeDataManager::TodayEndTime().text(), "2024-03-07 23:59:59");
    EXPECT_TRUE(TimeDataManager::CheckNowDateRange("2024-3-7", "2024/3/8"));
    // Both ways to write a date are read, but a range with an end that can't be read contains
    // nothing.
    EXPECT_FALSE(TimeDataManager::CheckNowDateRange("2024-3-7", "soon"));
    EXPECT_EQ(TimeDataManager::GetNowTime(TimeData(8)), -1);
}
