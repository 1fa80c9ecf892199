/*
 * Checks the developers' log, the frame counter and the developer page. A listener collects the
 * entries that MDebug and LogWriter hand on, and the log tests compare the whole list at once, so
 * an entry too many fails as surely as a missing one. The switches in MDebug and the "developer"
 * option are shared state that a test turns on step by step.
 */
#include "game/core/mdebug.h"

#include "engine/app/script.h"
#include "engine/base/options.h"
#include "engine/screen/input.h"
#include "game/core/debug_overlays.h"
#include "game/core/log_writer.h"
#include "tests/game/game_fixture.h"

namespace {
struct DeveloperLog : GameTest {
    using Lines = std::vector<std::pair<LogLevel, std::string>>;
    Lines lines;
    LogListener hear{[this](LogLevel level, const std::string& text) { lines.emplace_back(level, text); }};
};
}

TEST_F(DeveloperLog, OneEntryWithALineForEachValueOnceItsLevelIsOn) {
    MDebug::Log("unheard");
    MDebug::AllowLog = true;
    MDebug::LogError("unheard", 1);
    // The null pointer and the empty optional both become "Null", and the line breaks at the end
    // of the last text are dropped.
    MDebug::Log("a", nullptr, std::optional<int>(), 2.5f, true, "b\n\n");
    MDebug::Log();
    MDebug::AllowLogWarning = true;
    MDebug::LogWarning(MDebugType::Detail, Object::make("shop"), 3);
    EXPECT_EQ(lines, (Lines{{LogLevel::Info, "a\nNull\nNull\n2.5\nTrue\nb"},
                            {LogLevel::Info, "没有参数, 仅做标记！"},
                            {LogLevel::Warning, "3 (shop)"}}));
}

TEST_F(DeveloperLog, TheWriterKnowsLevels) {
    LogWriter writer;
    for (auto level : enumValues<E_LogLevel>()) writer.WriteLog(enumName(level), level, true);
    writer.WriteLog("unheard", E_LogLevel::ERROR, false);
    EXPECT_EQ(lines, (Lines{{LogLevel::Info, "DEBUG"},
                            {LogLevel::Info, "INFO"},
                            {LogLevel::Warning, "WARNING"},
                            {LogLevel::Error, "ERROR"},
                            {LogLevel::Error, "EXCEPTION"},
                            {LogLevel::Error, "CRITICAL"}}));
}

// 40 frames of 0.02 s make 0.8 s, so no second is full yet and the rate is still 0. With 20 more
// it is 1.2 s, and 1 / 0.02 gives 50.
TEST_F(DeveloperLog, CountsTheFramesOfASecond) {
    Object::make()->add<DebugScreen>();
    game.frames(40, .02f);
    EXPECT_EQ(DebugScreen::mLastFps, 0);
    game.frames(20, .02f);
    EXPECT_NEAR(DebugScreen::mLastFps, 50, 1);
}

TEST_F(DeveloperLog, PagesOpenOnlyForDevelopersAndMoveTheClock) {
    auto press = [&](const char* key) {
        postInput({InputEvent::KeyDown, {}, key});
        postInput({InputEvent::KeyUp, {}, key});
        game.frames(2);
    };
    press("f2");
    EXPECT_FALSE(Object::find("Developer"));
    setOption("developer", "1");
    press("f2");
    for (auto button : {"Tabs/Clock", "Actions/+1 day"}) {
        EXPECT_TRUE(tap(button));
        game.wait(1);
    }
    EXPECT_EQ(TimeDataManager::NowTime().dayText(), "2024-03-08");
    // Closing hides the page but keeps its object, so find() still returns something that can be
    // asked for shown().
    press("f2");
    clearOption("developer");
    EXPECT_FALSE(Object::find("Developer")->shown());
}
