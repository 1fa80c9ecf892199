// A week in the trial tower: climbed by pressing, over a restart, to the top and into the next week.
#include "game/modes/trial_tower.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/modes/spark_data.h"
#include "game/sdk/server_save_manager.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"
#include "tests/game/fight_fixture.h"

namespace {

struct TrialTower : FightTest {
    The<SparkDataManager> tower;
    TrialTower() {
        for (int id = 5001; id <= 5012; id++) RoleDataManager::Instance()->RoleActivation(id, 30, 3);
    }
    static std::string saved() { return MPlayerPrefs::GetString(SparkDataManager::DATA_SPARK); }
    void choose(int level) {
        UIManagerBase::Instances()->OpenPanel(SparkLevelPanel);
        game.play("wait .5; tap Level" + textOf(level) + "; wait .3");
    }
    // Starts a fight the way a player does: the level, Go, the first three heroes of the list,
    // Start. It returns once the fight is on and leaves its end to the caller.
    void fight(int level) {
        choose(level);
        game.play("tap enterObj/Go; wait 1");
        for (int i = 0; i < 3; i++)
            tapAt(middleOf(findShown("herolist")->get<RecyclingList>()->row(i))), game.frames(3);
        game.play("tap SparkReadyPanel/Start");
        untilItIsOn();
    }
    // Wins on, without the fights
    void climbTo(int level) {
        // CurrentLevelId is 0 at the top, which ends the climb too. So climbTo(-1), a level that
        // never comes, goes all the way up.
        while (tower->CurrentLevelId() && tower->CurrentLevelId() != level)
            tower->SetPassLevel(tower->CurrentLevelId());
    }
};
}

TEST_F(TrialTower, HeroesTireAndTheClimbLastsUntilTheWeekEnds) {
    UIManagerBase::Instances()->OpenPanel(SparkReadyPanel);
    game.play("wait .5; tap SparkReadyPanel/Start; wait .5");
    EXPECT_EQ(sceneName(), "0-0") << "nobody goes alone";
    // Counts the heroes who still have all three uses; a fight with three of them lowers it by 3.
    auto rested = [&] {
        return std::ranges::count_if(RoleDataManager::Instance()->RoleList,
                                     [&](auto& hero) { return tower->usesLeft(*hero) == 3; });
    };
    const auto all = rested();
    // Opened first so that it lies below the level page: the first escape leads back to it, the
    // second to the main page.
    UIManagerBase::Instances()->OpenPanel(SparkSelectPanel);
    game.wait(.5);
    fight(101);
    Levels::Instance()->OpenSuccessPanel(GameType::Normal);
    game.play(
        "until SuccessPanel; until BtnContinue_UI; wait .5; tap BtnContinue_UI; until SparkLevelPanel; gone "
        "LoadingPanel");
    EXPECT_EQ(tower->CurrentLevelPoint(), 2);
    EXPECT_EQ(rested(), all - 3);

    for (PanelName before : {SparkSelectPanel, MainPanel}) {  // out of the tower
        pressKey("escape");
        game.wait(1);
        EXPECT_EQ(UIManagerBase::Instances()->GetCurrentOpenPanel(), before);
    }

    choose(103);  // the other way
    EXPECT_EQ(tower->CurrentLevelId(), 103);
    // Level 104 can be looked at but not entered before 103 is passed.
    choose(104);
    EXPECT_FALSE(findShown("enterObj"));
    tower->SetPassLevel(103);
    const std::string before = saved();
    game.restart();
    game.loadTables();
    EXPECT_EQ(tower->CurrentLevelId(), 104);
    EXPECT_EQ(rested(), all - 3);
    EXPECT_EQ(saved(), before);

    climbTo(-1);
    EXPECT_TRUE(tower->isAtTheTop());
    EXPECT_EQ(tower->CurrentLayer(), 8);
    game.date = DateTime(2024, 3, 11, 8);  // Monday
    TimeDataManager::SetNowTime(game.date);
    game.frames(3);
    EXPECT_EQ(tower->CurrentLevelId(), 101);
    EXPECT_EQ(rested(), all);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TrialTower, TheTreasureOfALayerComesWithItsBossAndFirstGiftsOnce) {
    climbTo(107);
    auto count = [&](const std::vector<MapDropThings>& goods, int id) {
        return std::ranges::count(goods, id, &MapDropThings::ID);
    };
    Play::now = Play{.kind = FROMTYPE::火花试炼, .stage = 707};
    // Declarators are evaluated from left to right, so the first call is over before the second
    // begins. The treasure, 18, must come with both, while the gift, 1, comes only with the first.
    const auto first = VictoryOf::now().give(Play::now), second = VictoryOf::now().give(Play::now);
    EXPECT_EQ(count(first, 18), 1);
    EXPECT_EQ(count(second, 18), 1);
    EXPECT_EQ(count(first, 1), 1);
    EXPECT_EQ(count(second, 1), 0);
}

TEST_F(TrialTower, AHeroIsAsTiredInEachSkin) {
    auto heroes = RoleDataManager::Instance();
    auto hero = heroes->FindRoleInRolelist(5003);
    tower->UpToUseList({hero});
    heroes->ChangeSkin(*hero, 1);
    // Without a RoleID that differs from the hero's id the next line would prove nothing.
    ASSERT_NE(hero->RoleID, hero->heroID());
    EXPECT_EQ(tower->usesLeft(*hero), 2);
    // Once skins were counted on their own.
    MPlayerPrefs::SetString(SparkDataManager::DATA_SPARK, "1+101+0+0+5003_2," + textOf(hero->RoleID) + "_1");
    // Reads the text just written. Its two entries belong to one hero: the more tired one decides
    // and they aren't added up, so one use of three is left.
    tower->ResetData();
    EXPECT_EQ(tower->usesLeft(*hero), 1);
}

TEST_F(TrialTower, ADamagedClimbBeginsAgainAndLosesNoText) {
    // The first number goes with the hundreds of the level, as in 1+101 or 5+504, so 9+101 and
    // 3+101 contradict themselves. For each text the climb stands at 101 in memory, while the text
    // itself stays as it was.
    for (const char* text : {"9+101+0+0+", "1+99+0+0+5001_1", "3+101+0+0+", "1+0+0+0+", "nonsense"}) {
        MPlayerPrefs::SetString(SparkDataManager::DATA_SPARK, text);
        game.restart();
        game.loadTables();
        EXPECT_EQ(tower->CurrentLevelId(), 101) << text;
        EXPECT_EQ(saved(), text) << "nothing was written yet";
    }
}

TEST_F(TrialTower, AWeekThatBeginsMeanwhileBeginsAtTheFoot) {
    climbTo(304);
    fight(304);
    game.date = DateTime(2024, 3, 11, 0, 0, 5);  // Monday
    // The week changes while the fight for 304 is on. Its win must not carry the new climb to the
    // level after 304.
    TimeDataManager::SetNowTime(game.date);
    game.wait(6);
    Levels::Instance()->OpenSuccessPanel(GameType::Normal);
    goHome("SuccessPanel");
    EXPECT_EQ(tower->CurrentLevelId(), 101) << "the old climb doesn't go on";
    EXPECT_EQ(tower->usesLeft(*RoleDataManager::Instance()->FindRoleInRolelist(5001)), 3);

    for (PanelName page : {SparkLevelPanel, SparkReadyPanel}) {
        climbTo(204);
        UIManagerBase::Instances()->OpenPanel(page);
        game.wait(1);
        // Seven days on from a Monday is a Monday again, March 18 and then 25, so each round
        // crosses one change of week with its page open.
        game.date = game.date + TimeSpan::ofDays(7);
        TimeDataManager::SetNowTime(game.date);
        game.wait(6);
        game.play("tap Level101; wait .3");
        EXPECT_TRUE(findShown("enterObj"));
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TrialTower, AnotherSaveHasAClimbOfItsOwn) {
    climbTo(304);
    MPlayerPrefs::SetString(SparkDataManager::DATA_SPARK, "5+504+0+0+5001_1");
    // Makes the tower drop the climb it holds in memory, at 304, and take up the new text. Passing
    // 504 then changes only the level, and the entry of the tired hero stays.
    ServerSaveManager::ResetData();
    tower->SetPassLevel(504);
    EXPECT_EQ(saved(), "5+505+0+0+5001_1");
}

TEST_F(TrialTower, WhoLosesComesBackToTheLedge) {
    fight(101);
    settle(false);
    game.play("until Leave; wait .5; tap Leave; until SparkLevelPanel; gone LoadingPanel");
    EXPECT_EQ(UIManagerBase::Instances()->GetCurrentOpenPanel(), SparkLevelPanel);
}
