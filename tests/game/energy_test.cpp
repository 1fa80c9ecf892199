#include "game/items/energy.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/items/items_manager.h"
#include "game/items/top_bar.h"
#include "game/items/use_energy_power.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

static const int kEnergy = 3;

struct EnergyTest : LoadedGame {
    The<EnergysManager> energy;
    EnergyTest() { begin(); }
    void begin() {
        energy->GetMaxEnergys();  // it is there now
        game.frames();
    }
    int held() { return ItemsManager::Instances()->GetItems(kEnergy); }
    // Plays with so much energy and such a countdown, closes the game, and comes back later.
    void beAway(int energyLeft, float countdown, int seconds) {
        ItemsManager::Instances()->SetItems(kEnergy, energyLeft);
        energy->ReadEnergysInfo();
        energy->ShowTime = countdown;
        energy->SaveEnergysInfo();
        game.date += TimeSpan::ofSeconds(seconds);
        restart();
        begin();
    }
};

TEST_F(EnergyTest, ComesBackWhileTheGameIsClosed) {
    struct Case {
        int left;
        float countdown;
        int away, expected;
        float next;
    };
    for (auto& c : {Case{95, 120, 1000, 98, 200}, Case{95, 120, 1320, 100, 0}, Case{95, 120, 100000, 100, 0},
                    Case{95, 120, 100, 95, 20}, Case{95, 120, 150, 96, 270}, Case{140, 120, 5000, 140, 0},
                    Case{95, 120, -5000, 95, 120}}) {
        beAway(c.left, c.countdown, c.away);
        EXPECT_EQ(held(), c.expected) << c.away;
        if (c.expected < 100) { EXPECT_NEAR(energy->ShowTime, c.next, 2) << c.away; }
    }
}

TEST_F(EnergyTest, WhatComesBackStopsAtTheMaximum) {
    beAway(10, 120, 0);
    ItemsManager::Instances()->AddItems(kEnergy, 80);  // a gift, right before the game is closed
    game.date += TimeSpan::ofSeconds(6 * 3600);
    restart();
    begin();
    EXPECT_EQ(held(), 100);
}

TEST_F(EnergyTest, ComesBackWhileItIsPlayedAndInTheBackground) {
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
        ConsumeAndSettingManager::Instance.get()->BtnOfBuyEnergy();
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
    EXPECT_EQ(useAll(), (std::pair{70, 2}));
    UseEnergyPowerManager::Instance()->ClickCancel();
    game.date += TimeSpan::ofDays(1);
    TimeDataManager::SetNowTime(game.date);
    game.frames(2);
    EXPECT_EQ(useAll().second, 1);
}

TEST(TopBar, LargeCountsAreShort) {
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(999999), "999999");
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(1000000), "100万");
    EXPECT_EQ(ConsumeAndSettingManager::shortCount(12345678), "1234万");
}
