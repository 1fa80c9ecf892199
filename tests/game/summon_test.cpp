// Summons, the stones they take, and the shop around them.
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/main_panel.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/summons.h"
#include "tests/game/odds.h"
#include "tests/game/page_fixture.h"

namespace {
using Gate = AllChectManager;

// Usual stones are item 22 and shining ones item 23. Tests press the gate's buttons through
// change() or call the gate itself where only its counts matter.
struct Summons : PageTest {
    using enum PanelName;
    void openGate() {
        MPlayerPrefs::SetString("watchfreead", "0,1");  // today's film for a stone was seen
        WShopManager::OnShow(WShopManager::Summons);
        open(WShopPanel);
        // Set only after the panel is open. Summons need this much of the story, as the test of
        // the free ones shows with 5 and 6.
        PlayerDataManager::Instance()->Player.Scene = 6;  // the hub would have offers for him
        game.wait(1);
    }
    int fragments() {
        int all = 0;
        // Which hero's fragments come is left to chance, so all of them are added up.
        for (int id = 2001; id <= 3000; id++) all += held(id);
        return all;
    }
    // What a press costs, in usual and shining stones, and how many fragments it gives
    std::array<int, 3> change(const std::string& button) {
        const std::array before{held(22), held(23), fragments()};
        press(button);
        // Spent stones and won fragments both come out positive. They are read right after the
        // press, so the show has no part in giving them.
        const std::array after{before[0] - held(22), before[1] - held(23), fragments() - before[2]};
        // Not every summon opens all of these. tap() only reports false where there is nothing to
        // press, so they can be tried in turn.
        for (const char* close :
             {"SummonShow/Sky", "SummonShow/Exit", "ReceiveReward_Window/Close", "CallHero_Window/Close"}) {
            game.wait(3);
            tap(close);
        }
        return after;
    }
    // The saved text of the gate and all amounts in one line, so a single comparison covers the
    // restart.
    std::string state() {
        return settings().text("10") + " " + textOf(held(22)) + " " + textOf(held(23)) + " " + textOf(fragments());
    }
};
}

TEST_F(Summons, EachButtonTakesItsStonesAndGivesWhatTheTableSays) {
    give({{22, 11}, {23, 11}});
    openGate();
    using Change = std::array<int, 3>;
    EXPECT_TRUE(Gate::CanShowRedpoint());
    EXPECT_EQ(change("Light/Free"), (Change{0, 0, 3}));
    EXPECT_EQ(change("Shining/Free"), (Change{0, 0, 6}));
    EXPECT_FALSE(Gate::CanShowRedpoint());
    EXPECT_EQ(Gate::remaining(), 50) << "free ones don't count";
    EXPECT_EQ(change("Light/Single"), (Change{1, 0, 3}));
    EXPECT_EQ(change("Light/Tenfold"), (Change{10, 0, 30}));
    EXPECT_EQ(change("Shining/Single"), (Change{0, 1, 6}));
    EXPECT_EQ(change("Shining/Tenfold"), (Change{0, 10, 60}));
    // Four paid presses count, and a tenfold one counts as one: 50 - 4 = 46.
    EXPECT_EQ(text("WShopPanel", "remainTimesText"), "今日剩余 46 次");
    EXPECT_EQ(Gate::GetTodayTenCall(), "1|1");

    const std::string before = state();
    restart();
    EXPECT_EQ(state(), before);
    EXPECT_FALSE(Gate::CanShowRedpoint());
    EXPECT_EQ(Gate::remaining(), 46);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Summons, DaysAndWeeksBringFreeOnesAndAClockSetBackDoesNot) {
    PlayerDataManager::Instance()->Player.Scene = 5;
    EXPECT_FALSE(Gate::CanShowRedpoint()) << "too early in the story";
    PlayerDataManager::Instance()->Player.Scene = 6;
    // The cases build on each other, as each takes the free ones it finds. Later on the 24th and
    // with the clock set back to the 23rd there is nothing; the 25th brings only the daily one,
    // the 31st both. On 1 January the weekly one is there again a day after the last, so the week
    // also changes with the year.
    struct {
        DateTime date;
        bool daily, weekly;
    } cases[]{{{2024, 12, 24, 12}, true, true},   {{2024, 12, 24, 23}, false, false},
              {{2024, 12, 23, 12}, false, false}, {{2024, 12, 25}, true, false},
              {{2024, 12, 31, 1}, true, true},    {{2025, 1, 1, 0, 0, 1}, true, true}};
    for (auto& c : cases) {
        goTo(c.date);
        EXPECT_EQ(Gate::HaveFreeCall(), c.daily) << c.date.text();
        EXPECT_EQ(Gate::HaveSuperFree(), c.weekly) << c.date.text();
        if (c.daily) Gate::Summon(Gate::One);
        if (c.weekly) Gate::Summon(Gate::ShiningOne);
    }
}

TEST_F(Summons, FiftyADayAndTheGuidesGiftComesAllTheSame) {
    give({{22, 60}});
    openGate();
    // This one is free. The next fifty are paid, so 60 - 50 = 10 stones remain and the refusal
    // that follows is due to the limit and not to the purse.
    Gate::Summon(Gate::One);
    for (int i = 0; i < 50; i++) EXPECT_EQ(Gate::Summon(Gate::One).size(), 1u);
    EXPECT_TRUE(Gate::Summon(Gate::One).empty());
    EXPECT_TRUE(Gate::Summon(Gate::ShiningOne).empty()) << "free ones neither";
    EXPECT_EQ(held(22), 10);
    // At this step of the guide the shining summon is a gift of 40 fragments. It passes the limit
    // and leaves the weekly free one untouched, but moves the guide on to 3, so it can't be had
    // twice.
    MainPanelManager::SetTutorial("Teach20", 2);
    const int companion = held(2002);
    Gate::Summon(Gate::ShiningOne);
    EXPECT_EQ(held(2002), companion + 40);
    EXPECT_TRUE(Gate::HaveSuperFree()) << "it took the place of no other";
    EXPECT_EQ(MainPanelManager::GetTutorial("Teach20"), 3);
    EXPECT_TRUE(Gate::Summon(Gate::ShiningOne).empty());
}

TEST_F(Summons, TheGuideToTheFreeOneComesWhenItIsThere) {
    game.hasGuides = true;
    setOption("server-time", "never");
    restart();
    MainPanelManager::SetTutorial("teach22", 2);
    MainPanelManager::SetTutorial("Teach18", 1);
    PlayerDataManager::Instance()->Player.Scene = 6;
    // Comes to the main panel like a player and closes what is announced there. The guide has
    // begun if its saved step went from 1 to 2.
    auto isLed = [this] {
        ui()->OpenPanel(MainPanel);
        TutorialStepAnaly::Instance()->WelcomeToHub();
        for (int i = 0; i < 5; i++) {  // what has opened is told first
            game.wait(1);
            ui()->HidePanel(OpenNewFunctions_Window);
        }
        return MainPanelManager::GetTutorial("Teach18") == 2;
    };
    EXPECT_FALSE(isLed()) << "nobody knows the day";
    clearOption("server-time");
    TimeDataManager::SetNowTime(game.date);
    // Ends whatever guide the first try left running, so that the second can start one.
    TutorialStepAnaly::Instance()->EndTutorial();
    EXPECT_TRUE(isLed());
    EXPECT_TRUE(Gate::HaveSuperFree());
}

TEST_F(Summons, WhoseFragmentsAreCompleteIsCalledAndWelcomed) {
    openGate();
    MainPanelManager::SetTutorial("Teach20", 2);
    // With none of her fragments left, the 40 of the guide's gift are all that can complete the
    // hero.
    give({{2002, -held(2002)}});
    press("Shining/Free");
    game.wait(1);
    press({"SummonShow/Sky", "SummonShow/Exit", "CallHero_Window/Sure"});
    EXPECT_TRUE(heroes->IsOwnRole(5002));
    game.wait(1);
    EXPECT_TRUE(opened(GetHero));
}

TEST_F(Summons, TheOddsAreWhatThePlayerIsTold) {
    constexpr int kDraws = 100000;
    auto gates = GiftDataManager::Instance();
    for (int one : {Gate::One, Gate::ShiningOne})
        expectOdds(*gates->getGiftData(one), kDraws, [&] { return std::vector{gates->GetRoleOfOnceGalaxyCall(one)}; });
    // A tenth of the calls, since each brings ten. The casts give the list one type, which it
    // needs beside the plain number.
    for (int ten : {int(Gate::Ten), int(Gate::ShiningTen), 4017})
        expectOdds(*gates->getGiftData(ten), kDraws / 10, [&] { return gates->GetRoleOfTenGalaxyCall(ten); });
}

TEST_F(Summons, WhoLacksStonesBuysThemForDiamonds) {
    openGate();
    // Exactly the price of ten stones at 320 each and no shining stone, so the purchase must end
    // with ten stones and no diamonds.
    give({{1, 3200 - held(1)}, {23, -held(23)}});
    press("Shining/Tenfold");
    // The press is noted as a tenfold one even though the stones were lacking, but it takes none
    // of the fifty summons of the day.
    EXPECT_EQ(Gate::GetTodayTenCall(), "0|1");
    EXPECT_EQ(Gate::remaining(), 50);
    press("NoEnoughStone_Window/GoBuy");
    EXPECT_EQ(text("BuyLigthStone_Window", "showTotalPrice"), "总价:3200");
    press("BuyLigthStone_Window/Sure");
    EXPECT_EQ(held(23), 10);
    EXPECT_EQ(held(1), 0);
}
