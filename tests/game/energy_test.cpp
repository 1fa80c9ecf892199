/*
 * Checks how energy comes back with time, and how it is spent and restored. The reckoning is tried
 * on plain numbers first, then through the managers of a loaded game, where have sets count and
 * countdown, and beClosed moves the date and restarts. Time passes by played frames, by a restart
 * at another date or by a newly set time, and the points must come out right whichever it is. The
 * window for restorers and the short form of large counts follow at the end.
 */
#include "game/items/energy.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/items/items_manager.h"
#include "game/items/top_bar.h"
#include "game/items/use_energy_power.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

static const int kEnergy = 3;

TEST(Energy, ComesBackAPointEveryFiveMinutes) {
    struct Case {
        EnergyCount before;
        int maximum;
        double seconds;
        EnergyCount after;
    };
    // From 95 with 120 s to go, 1000 s bring a point at 120, 420 and 720; 280 s of the next 300
    // have then passed, so 98 points and 20 s remain.
    for (auto& c : {
             Case{{95, 120}, 100, 100, {95, 20}}, Case{{95, 120}, 100, 120, {96, 300}},
             Case{{95, 120}, 100, 1000, {98, 20}}, Case{{95, 120}, 100, 1319, {99, 1}},
             Case{{95, 120}, 100, 1320, {100, 0}}, Case{{95, 120}, 100, 1e12, {100, 0}},
             Case{{95, 120}, 120, 1320, {100, 300}},  // the maximum has risen
             Case{{140, 120}, 100, 5000, {140, 0}},   // a gift
             Case{{95, 0}, 100, 5000, {95, 300}},     // it was full until now
             Case{{95, 120}, 100, -5000, {95, 120}},  // the clock was set back
             Case{{10, 24154}, 100, 200, {10, 100}},  // never more than 300 s
         }) {
        auto [energy, next] = energyAfter(c.seconds, c.before, c.maximum);
        EXPECT_EQ(energy, c.after.energy) << c.before.energy << " after " << c.seconds;
        EXPECT_FLOAT_EQ(next, c.after.next) << c.before.energy << " after " << c.seconds;
    }
}

struct EnergyTest : LoadedGame {
    The<EnergysManager> energy;
    The<ItemsManager> items;
    EnergyTest() { begin(); }
    void begin() {
        energy->GetMaxEnergys();  // it is there now
        game.frames();
    }
    int held() { return items->GetItems(kEnergy); }
    void have(int count, float next) {
        items->SetItems(kEnergy, count);
        game.frames();
        // Set after the frame, so that nothing done there about the new count can overwrite it,
        // and saved so that it is still known after a restart.
        energy->ShowTime = next;
        energy->SaveEnergysInfo();
    }
    void beClosed(double seconds) {
        game.date += TimeSpan::ofSeconds(seconds);
        restart();
        begin();
    }
};

TEST_F(EnergyTest, ComesBackWhileTheGameIsClosed) {
    have(10, 120);
    items->AddItems(kEnergy, 80);  // a gift, right before the game is closed
    beClosed(1000);
    // 10 + 80 = 90, then points after 120, 420 and 720 s make 93. Setting the date back takes
    // nothing away, and six hours would be worth 72 points but stop at the maximum of 100.
    EXPECT_EQ(held(), 93);
    EXPECT_NEAR(energy->ShowTime, 20, 2);
    beClosed(-5000);
    EXPECT_EQ(held(), 93);
    EXPECT_NEAR(energy->ShowTime, 20, 2);
    beClosed(6 * 3600);
    EXPECT_EQ(held(), 100);
}

TEST_F(EnergyTest, AGiftDoesNotDelayTheNextPoint) {
    have(10, 120);
    items->AddItems(kEnergy, 80);
    TimeDataManager::SetNowTime(TimeDataManager::NowTime());  // each heartbeat of the server
    game.wait(121);
    EXPECT_EQ(held(), 91);
}

TEST_F(EnergyTest, ComesBackOnceWhileTheWindowIsMinimised) {
    have(90, 300);
    // One round brings two points and leaves 50 s over. Three make 1950 s, which is six points; a
    // pause counted twice, while it lasts and again at its end, would give more.
    for (int round = 0; round < 3; round++) {
        appPaused(true);
        game.wait(650);
        appPaused(false);
        game.frames();
    }
    EXPECT_EQ(held(), 96);
    TimeDataManager::SetNowTime(TimeDataManager::NowTime() + TimeSpan::ofSeconds(600));  // the computer slept
    EXPECT_EQ(held(), 98);
}

TEST_F(EnergyTest, TheVipMaximumHoldsBeforeTheServerTellsIt) {
    auto tell = [] { PlayerDataManager::Instance()->SaveTotalPay("1000000", false); };
    tell();
    int maximum = energy->MaxEnergys;
    // Above 102, the start at maximum - 2 lies over 100, so a restart that reckoned with a maximum
    // of 100 would bring nothing back.
    ASSERT_GT(maximum, 102);
    have(maximum - 2, 300);
    beClosed(3600);
    tell();
    EXPECT_EQ(held(), maximum);
}

TEST_F(EnergyTest, ComesBackWhileItIsPlayed) {
    energy->UseEnergys(10, {}, {});
    EXPECT_EQ(held(), 90);
    game.wait(301);
    EXPECT_EQ(held(), 91);
    bool failed = false;
    energy->UseEnergys(92, {}, Action<>([&] { failed = true; }));
    EXPECT_TRUE(failed && held() == 91);
}

TEST_F(EnergyTest, RestorersAreLimitedByTheDay) {
    auto items = ItemsManager::Instances();
    items->SetItems(kEnergy, 50);
    items->AddItems(9, 3);
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::MainPanel);
    auto useAll = [&] {
        MPlayerPrefs::SetString("watchfreead", "2,0");  // he was offered today's films
        ConsumeAndSettingManager::Instance->BtnOfBuyEnergy();
        auto window = UseEnergyPowerManager::Instance();
        EXPECT_EQ(Clock::scale(), 0);
        window->ClickAddOrReduce(0);
        window->ClickSuerUse();
        game.frames();
        return std::pair{held(), items->GetItems(9)};
    };
    EXPECT_EQ(useAll(), (std::pair{70, 2}));  // one a day without VIP
    EXPECT_FALSE(ui->PanelOpen(PanelName::UseEnergyPower_Window));
    EXPECT_EQ(Clock::scale(), 1);
    // The day's one restorer is used up, so neither number moves, and the window is closed with
    // its cancel button instead.
    EXPECT_EQ(useAll(), (std::pair{70, 2}));
    UseEnergyPowerManager::Instance()->ClickCancel();
    game.date += TimeSpan::ofDays(1);
    TimeDataManager::SetNowTime(game.date);
    game.frames(2);
    // Energy comes back over the day as well, so just the restorers are compared: 2 - 1 = 1.
    EXPECT_EQ(useAll().second, 1);
}

TEST(TopBar, LargeCountsAreShort) {
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(999999), "999,999");
    // From a million on, the count is written in units of 10000 and the rest is cut: 12345678 /
    // 10000 = 1234.5678 gives 1234. A second argument of 10000 lets the short form begin earlier,
    // where 1.6 keeps its decimal.
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(1000000), "100万");
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(12345678), "1234万");
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(16000, 10000), "1.6万");  // on a small tile
}
