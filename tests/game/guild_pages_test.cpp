// The guild's main page and the ways into a guild.
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/guild/union_founding.h"
#include "game/guild/union_manager.h"
#include "game/guild/union_names.h"
#include "game/guild/union_panel.h"
#include "game/guild/union_search.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "tests/game/online_game.h"
#include "tests/game/page_fixture.h"

namespace {
struct GuildPages : PageTest {
    // Counts back from the game's clock at the moment of the call, so the date has to be set
    // first.
    static std::string ago(int seconds) { return (TimeDataManager::NowTime() - TimeSpan::ofSeconds(seconds)).text(); }
};
}

TEST_F(GuildPages, AMemberWasHereSoLongAgo) {
    goTo(DateTime(2024, 3, 7, 12));
    constexpr int kHour = 3600, kDay = 24 * kHour;
    // A minute, hour or day that has begun counts as whole: 3599 seconds hold 59 full minutes and
    // say 60, while 3600 say 2 hours. At 30 days the text is empty.
    for (auto [seconds, says] : std::initializer_list<std::pair<int, const char*>>{{59, "一分钟"},
                                                                                   {60, "2分钟前"},
                                                                                   {kHour - 1, "60分钟前"},
                                                                                   {kHour, "2小时前"},
                                                                                   {kDay - 1, "24小时前"},
                                                                                   {kDay, "2天前"},
                                                                                   {30 * kDay - 1, "30天前"},
                                                                                   {30 * kDay, ""}})
        EXPECT_EQ(UnionPanelManager::GetOnLineStatus("0000-00-00 00:00:00", ago(seconds)), says) << seconds;
    // A first time later than the second means that he is still there, however long ago both were.
    EXPECT_EQ(UnionPanelManager::GetOnLineStatus(ago(40 * kDay), ago(50 * kDay)), "在线");

    // The seven days run from the entry, not from the exit: in the first two rows he left a minute
    // ago, and one second of the entry decides. In the third he came back after leaving, so even
    // 30 days don't make him away.
    for (auto [entered, left, isAway] :
         {std::tuple{7 * kDay - 1, 60, false}, {7 * kDay, 60, true}, {30 * kDay, 31 * kDay, false}})
        EXPECT_EQ(UnionPanelManager::isChairmLeftSevenDays({.enter_time = ago(entered), .exit_time = ago(left)}),
                  isAway)
            << entered;
}

TEST_F(GuildPages, ContributionsEarnTitles) {
    // There is a level for every 1000 points, from 1 up to 5: 3999 gives 3 + 1 = 4, and 90000
    // still gives 5.
    for (auto [contribution, level] : {std::pair{0, 1}, {999, 1}, {1000, 2}, {3999, 4}, {4000, 5}, {90000, 5}})
        EXPECT_EQ(UnionPanelManager::GetMyLevelByContribution(contribution), level) << contribution;
    EXPECT_EQ(UnionPanelManager::titleOf(1000), "Lv2");
    EXPECT_EQ(UnionPanelManager::GetPrefixByLevel(6), "");
}

TEST_F(GuildPages, PagesOfTwentyNeverShowAGuildTwice) {
    std::vector<UnionInof> all(50);
    // Even ids have room and odd ones are full, 25 of each, so the pages of guilds with room hold
    // 20 and then 5.
    for (int i = 0; i < 50; i++) all[size_t(i)] = {.id = i, .current_count = i % 2, .total_count = 1};
    std::set<int> seen;
    for (size_t expected : {20, 5}) {
        const auto page = SearchGameUnionPanel::GetTwentyUnion(all, true);
        EXPECT_EQ(page.size(), expected);
        for (auto& guild : page) EXPECT_TRUE(!guild.isFull() && seen.insert(guild.id).second);
    }
    // What is returned is taken out of the list, while full guilds that were passed over stay in
    // it: 50 - 20 - 5 leaves 25, and this page leaves 5.
    EXPECT_EQ(SearchGameUnionPanel::GetTwentyUnion(all, false).size(), 20u);
    EXPECT_EQ(all.size(), 5u);
}

namespace {
// Holds no Game, so a test can make a fresh one for each case. The options are cleared at the end
// because they would otherwise reach the next test.
struct GuildPlayer : testing::Test {
    static constexpr int kDiamonds = 5000;
    GuildPlayer() { setOption("server-seed", "1"); }
    ~GuildPlayer() override {
        for (auto option : {"server-failures", "server-seed"}) clearOption(option);
    }
    static int diamonds() { return ItemsManager::Instances()->GetItems(AllItems::钻石); }
    // Sets the purse to exactly kDiamonds, so prices can be checked by subtraction. It doesn't
    // wait for the answer: the caller decides how long the game runs or whether it is restarted
    // first.
    static void found(Game& game, const std::string& name) {
        ItemsManager::Instances()->SetItems(AllItems::钻石, kDiamonds);
        UIManagerBase::Instances()->OpenPanel(PanelName::SearchGameUnionPanel);
        UIManagerBase::Instances()->OpenPanel(PanelName::CreateUnion_Window);
        game.wait(1);
        findShown("UnionName")->get<InputField>()->set(name);
        CreateAnUnionWindow::Instance()->BtnOfCreateUnion();
    }
    static void leaveGuild(Game& game) {
        UnionManager::ExitUnionInfo(UnionManager::MyUnionID(), QKalvora::UID(), {});
        game.wait(2);
    }
};
}

TEST_F(GuildPlayer, PaysForHisGuildOnceAndOnlyIfItIsThere) {
    for (const char* fate : {"served", "late", "error", "lost", "never"})
        for (bool isRestarted : {false, true}) {
            SCOPED_TRACE(std::string(fate) + (isRestarted ? ", restarted" : ""));
            Game game;
            logIn(true);
            if (fate != std::string("served")) setOption("server-failures", std::string("createAlliance=") + fate);
            found(game, "星光茶馆");
            game.wait(isRestarted ? .3f : 70);
            // Flushing the settings and logging in again stands for a restart, .3 seconds after
            // the press. What the open request needs must be in the settings by then.
            if (isRestarted) {
                (void)settings().flush();
                logIn(true);
            }
            setOption("server-failures", "");
            // Waits 300 seconds at most and stops as soon as the founding is settled; the
            // expectation below tells the two apart.
            for (int i = 0; i < 60 && OpenRequests::IsOpen("found guild"); i++) game.wait(5);
            EXPECT_FALSE(OpenRequests::IsOpen("found guild"));
            UnionManager::GetUnionID({});
            game.wait(2);
            // The guild is asked for instead of being derived from the fate, so one rule covers
            // every case: he has paid the price if there is a guild, and nothing if there is none.
            const bool hasGuild = UnionManager::MyUnionID() > 0;
            EXPECT_EQ(diamonds(), kDiamonds - (hasGuild ? CreateAnUnionWindow::BuildUnionPrice : 0));
            if (fate == std::string("served")) EXPECT_TRUE(hasGuild);
            if (hasGuild) leaveGuild(game);
        }
}

TEST_F(GuildPlayer, PaysForAGuildThatHasAnotherNameByNow) {
    Game game;
    logIn(true);
    // The guild is founded without his hearing of it, and the query by id fails too, so the
    // founding is still unsettled when the guild gets its new name.
    setOption("server-failures", "createAlliance=never,queryAllianceById=lost");
    found(game, "星光茶馆");
    game.wait(3);
    UnionManager::GetUnionID({});
    game.wait(2);
    ASSERT_GT(UnionManager::MyUnionID(), 0);
    ItemsManager::Instances()->SetItems(AllItems::钻石, kDiamonds);
    UnionNames::Rename("晚风");
    for (int i = 0; i < 4; i++) {
        game.wait(10);
        SensitivityCheckDataManager::Instance()->GetSensitivityCheckState();
    }
    ASSERT_TRUE(OpenRequests::IsOpen("found guild"));
    setOption("server-failures", "");
    for (int i = 0; i < 60 && OpenRequests::IsOpen("found guild"); i++) game.wait(5);
    // Two payments are due: 1000 for the new name, and the founding, which must be recognised
    // although the name no longer fits.
    EXPECT_EQ(diamonds(), kDiamonds - 1000 - CreateAnUnionWindow::BuildUnionPrice);
    leaveGuild(game);
}

TEST_F(GuildPlayer, GetsTheNameThatHeWantedAndPaysForAnother) {
    Game game;
    logIn(true);
    found(game, "星光茶馆");
    game.wait(5);
    ASSERT_TRUE(findShown("UnionPanel"));
    auto names = SensitivityCheckDataManager::Instance();
    // One round of a name check: leaves time for the verdict, fetches it, dismisses it and
    // refreshes the page, so that MyUnion holds the present name.
    auto settle = [&] {
        game.wait(25);
        names->GetSensitivityCheckState();
        game.wait(2);
        names->DelateSensitivityCheck(SensitivityCheckType::公会名称);
        UnionPanelManager::Instance()->RefreshUnionUI();
        game.wait(2);
        return UnionPanelManager::MyUnion->name;
    };
    game.wait(25);
    for (PanelName page : {PanelName::MainPanel, PanelName::UnionPanel}) UIManagerBase::Instances()->OpenPanel(page);
    game.wait(3);
    EXPECT_EQ(UnionPanelManager::MyUnion->name, "星光茶馆") << "on the page that tells him that it has passed";
    EXPECT_EQ(settle(), "星光茶馆");
    int left = kDiamonds - CreateAnUnionWindow::BuildUnionPrice;
    EXPECT_EQ(diamonds(), left);

    // A row holds the name wished for, the name afterwards and the cost. A name with a space is
    // refused free of charge, and the name that the guild already has costs nothing.
    for (auto [name, called, price] : {std::tuple{"晚 风", "星光茶馆", 0},
                                       {"晚风", "晚风", 1000},
                                       {"晚风", "晚风", 0},
                                       {"早睡早起", "晚风", 0}}) {  // the last one is taken
        UnionNames::Rename(name);
        EXPECT_EQ(settle(), called) << name;
        // The subtraction inside the expectation carries the balance into the next row.
        EXPECT_EQ(diamonds(), left -= price) << name;
    }
    leaveGuild(game);
}

TEST_F(GuildPlayer, HearsAVerdictOnce) {
    Game game;
    logIn(true);
    found(game, "admin");
    game.wait(5);
    const int left = diamonds();
    auto names = SensitivityCheckDataManager::Instance();
    auto ask = [&] {
        names->GetSensitivityCheckState();
        game.wait(1);
    };
    // The verdict can't be deleted for now, so it may come again after the login; that must not
    // touch the purse.
    setOption("server-failures", "delSensitivity=lost");
    game.wait(25);
    ask();
    names->DelateSensitivityCheck(SensitivityCheckType::公会名称);
    (void)settings().flush();
    logIn(true);
    ask();  // what comes is shown later
    setOption("server-failures", "");
    game.wait(70);
    EXPECT_FALSE(OpenRequests::IsOpen(UnionNames::REQUEST));
    names->DelateSensitivityCheck(SensitivityCheckType::公会名称);
    EXPECT_EQ(diamonds(), left) << "the name has cost nothing";
    leaveGuild(game);
}

TEST_F(GuildPlayer, PaysOnceForANewNameAndOnlyIfHisGuildGetsIt) {
    Game game;
    logIn(true);
    auto hearVerdict = [&] {
        auto names = SensitivityCheckDataManager::Instance();
        game.wait(30);
        names->GetSensitivityCheckState();
        game.wait(2);
        names->DelateSensitivityCheck(SensitivityCheckType::公会名称);
        game.wait(2);
    };
    found(game, "星光茶馆");
    hearVerdict();
    const int before = diamonds();
    setOption("server-failures", "uploadSensitivity=lost");
    for (const char* name : {"晚风", "晚风", "早睡早起"}) {
        UnionNames::Rename(name);
        game.wait(2);
    }
    // Three wishes, two of them the same, were made while no upload succeeded, and the price was
    // taken once.
    EXPECT_EQ(diamonds(), before - UnionNames::kRenamePrice);
    setOption("server-failures", "");
    game.wait(70);
    // He leaves before the verdict is heard, so the price has to come back and the balance equals
    // before.
    leaveGuild(game);
    hearVerdict();
    EXPECT_FALSE(OpenRequests::IsOpen(UnionNames::REQUEST));
    EXPECT_EQ(diamonds(), before) << "there is no guild to bear it";
}

TEST_F(GuildPlayer, WantsANameForOneGuildAndNotForTheNext) {
    Game game;
    logIn(true);
    found(game, "星光茶馆");
    game.wait(5);
    // The guild lets him go, but the game still believes in it until GetUnionID. After that, found
    // refills the purse for the second guild.
    setOption("server-failures", "leaveAlliance=never");
    leaveGuild(game);
    setOption("server-failures", "");
    UnionManager::GetUnionID({});  // he hears only now that he has left
    game.wait(2);
    found(game, "晚风");
    for (int start = 0; start < 2; start++) {  // at each one all names that wait are handed in again
        game.wait(30);
        for (PanelName page : {PanelName::MainPanel, PanelName::UnionPanel})
            UIManagerBase::Instances()->OpenPanel(page);
        game.wait(3);
        // The wish for 星光茶馆 belonged to the guild he left and must not rename this one, before or
        // after the new login.
        EXPECT_EQ(UnionPanelManager::MyUnion->name, "晚风") << start;
        (void)settings().flush();
        logIn(true);
    }
    leaveGuild(game);
}
