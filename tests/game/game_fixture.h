#pragma once
// A game without a window, for a screen of 1280 x 720, on an empty settings store of its own. It begins on 7 March
// 2024, a Thursday, at noon; the device's clock goes on with the frames.
//     Game game;
//     PlayerDataManager::Instance()->AddExp(50, true);
//     game.restart();
#include <gtest/gtest.h>

#include "engine/app/script.h"
#include "engine/base/dates.h"
#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/paths.h"
#include "engine/base/random.h"
#include "engine/base/settings_store.h"
#include "engine/core/component.h"
#include "engine/core/frame.h"
#include "engine/screen/screen.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/ui_manager.h"
#include "tests/temporary_folder.h"

// As on a machine that has never seen the player. The publisher still knows him.
inline void forgetSaves() {
    for (auto& file : std::filesystem::directory_iterator(userPath("")))
        if (file.path().extension() == ".xml" || file.path().extension() == ".earlier") std::filesystem::remove(file);
}

class Game {
public:
    Game() {
        quietLog(true);
        setDeviceClock([this] { return date; });
        Random::seed(1);
        Screen::setPixels({1280, 720});
        restart();
    }
    ~Game() {
        restartWorld();
        (void)settings().open("");
        settings().clear();
        setDeviceClock(nullptr);
        quietLog(false);
    }

    // The program ends and starts again; what it saved is kept.
    void restart() {
        restartWorld();
        TutorialStepAnaly::noTutorial = !hasGuides;
        EXPECT_TRUE(settings().open(userPath("guest.xml"))) << settings().problem();
        QKalvora::Instance();
        TimeDataManager::Instance();
        frames();
        static const Option late("server-time", "", "");
        if (!late) TimeDataManager::SetNowTime(date);  // the server is about to tell it
    }
    void loadTables() {
        DataManager::Instance();
        while (!DataManager::LoadOver && DataManager::FailedTable->empty()) frames();
        EXPECT_EQ(*DataManager::FailedTable, "");
        frames();  // for those who have waited for them
    }
    void frames(int count = 1, float seconds = 1 / 60.f) {
        while (count-- > 0) {
            date += TimeSpan::ofSeconds(seconds);
            stepFrame(seconds);
        }
    }
    void wait(float seconds) { frames(int(std::ceil(seconds * 10)), .1f); }
    void play(const std::string& text) {  // "tap Sound; wait 1; key escape": see engine/app/script.h
        Script script(text);
        while (!script.over()) script.step(), frames();
        ASSERT_EQ(script.failure, "");
    }

    DateTime date{2024, 3, 7, 12};  // of the device

    bool hasGuides = false;  // of the next start
    std::vector<std::string> log, errors;
    bool logged(std::string_view text) const {
        return std::any_of(log.begin(), log.end(), [&](auto& line) { return line.find(text) != line.npos; });
    }

private:
    TemporaryFolder folder;
    LogListener listener{[this](LogLevel level, const std::string& text) {
        log.push_back(text);
        if (level == LogLevel::Error) errors.push_back(text);
    }};
};

struct GameTest : testing::Test {
    using enum PanelName;  // not outside: some screens are named like their class
    Game game;

    static Ref<UIManagerBase> ui() { return UIManagerBase::Instances(); }
    static int held(GoodsId goods) { return ItemsManager::Instances()->GetItems(goods); }
    void press(const std::string& path) {
        game.wait(.3f);
        ASSERT_TRUE(tap(path)) << path;
        game.frames(2);
    }
};

// The same with all tables, also after a restart.
struct LoadedGame : GameTest {
    LoadedGame() { game.loadTables(); }
    void restart() {
        game.restart();
        game.loadTables();
    }
};

// A manager of the game that runs now, in a fixture that outlives restarts:
//     The<RoleDataManager> heroes;
template <class T>
struct The {
    Ref<T> operator->() const { return T::Instance(); }
};
