#include "game/core/mdebug.h"

#include "tests/engine/world_fixture.h"

namespace {
struct MDebugTest : WorldTest {
    std::vector<std::pair<LogLevel, std::string>> lines;
    LogListener hear{[this](LogLevel level, const std::string& text) { lines.emplace_back(level, text); }};
};
}

TEST_F(MDebugTest, OneEntryWithALineForEachValueOnceItsLevelIsOn) {
    MDebug::Log("unheard");
    MDebug::AllowLog = true;
    MDebug::LogError("unheard", 1);
    MDebug::Log("a", nullptr, std::optional<int>(), 2.5f, true, "b\n\n");
    MDebug::Log();
    MDebug::AllowLogWarning = true;
    MDebug::LogWarning(MDebugType::Detail, Object::make("shop"), 3);
    using Lines = decltype(lines);
    EXPECT_EQ(lines, (Lines{{LogLevel::Info, "a\nNull\nNull\n2.5\nTrue\nb"},
                            {LogLevel::Info, "没有参数, 仅做标记！"},
                            {LogLevel::Warning, "3 (shop)"}}));
}
