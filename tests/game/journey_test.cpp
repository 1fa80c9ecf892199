/*
 * Follows the hero's journey, a chain of missions numbered 101 to 125, and the daily and lasting
 * achievements that share its list. The tests feed the counters directly or tap through the
 * windows, then look at the rows, the items and the save. A mission is first reached, then its
 * award is taken, and only that moves the journey on to the next one. Restarts in between show
 * what is really saved; openHub fetches the UI manager anew each time.
 */
#include "engine/app/script.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/flow/main_panel.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/achievement_manager.h"
#include "game/tasks/goal_ways.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct JourneyTest : LoadedGame {
    The<AchievementDataManager> achieved;
    Ref<UIManagerBase> ui;
    void openHub() {
        ui = UIManagerBase::Instances();
        ui->OpenPanel(PanelName::MainPanel);
        game.wait(1);
    }
    // Gives the live row, not a copy, so later changes show in it. The id has to be in the list,
    // as the result is dereferenced unchecked.
    static Achievement& row(int id) { return *rowOf(AchievementDataManager::getAchievementList(), id); }
    static std::string slot(const char* key) { return SaveDataManager::GetGameArchiveDic(key); }
    // Takes the awards of all missions before the given one, whether they were reached or not:
    // skipTo(108) settles 101 to 107 and leaves 108 current.
    void skipTo(int step) {
        for (int id = 101; id < step; id++) achieved->setAwardGot(row(id));
    }
    // Gives 0 when no mission is current.
    int step() {
        auto now = achieved->getCurrentHeroJourney();
        return now ? now->ID : 0;
    }
};

TEST_F(JourneyTest, OneOfThreeHeroesComesAlongForGood) {
    openHub();
    // The heroes on offer count from 0: Hero_0 is 5004 and Hero_1 is 5005.
    game.play("tap BtnJoureny; until HerosJourneyPanel; wait .5; tap Hero_1; wait .3; tap Choose; until GetHero/Exit");
    EXPECT_EQ(achieved->GetSelectHeroId(), 5005);
    EXPECT_TRUE(RoleDataManager::Instance()->IsOwnRole(5005));
    EXPECT_EQ(MainPanelManager::GetTutorial("teach22"), 1);
    ui->OpenPanel(PanelName::HerosJourneyPanel);  // by the way back
    game.play("wait .5; tap Hero_0; wait .3; tap Choose; wait .3");
    EXPECT_FALSE(RoleDataManager::Instance()->IsOwnRole(5004));
    restart();
    openHub();
    // With a hero chosen, the same button leads to the missions instead of the choice.
    game.play("tap BtnJoureny; until HerosJourney_Window");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(JourneyTest, AMissionCountsWhatIsDoneMeanwhileAndPaysOnce) {
    achieved->SaveSelectHeroId(5004);
    achieved->FinishIntensify(1);  // the next mission asks for it, not this one
    // Mission 101 wants level 3 of scene 1, so level 4 must not settle it.
    achieved->FinishLevel(1, 4);
    achieved->CheckHeroJourney();
    EXPECT_FALSE(row(101).isReached);
    achieved->FinishLevel(1, 3);
    restart();
    openHub();  // a reached mission opens its window
    ASSERT_TRUE(findShown("HerosJourney_Window/CompleteHint"));
    int gold = ItemsManager::Instances()->GetItems(AllItems::金币);
    game.play("wait .3; tap CompleteHint; wait .1");
    EXPECT_EQ(ItemsManager::Instances()->GetItems(AllItems::金币), gold + row(101).AwardGold);
    EXPECT_EQ(step(), 102);
    // The intensifying done while 101 was current isn't credited to 102.
    EXPECT_EQ(row(102).intensifyTimes, 0);
    EXPECT_FALSE(findShown("CompleteHint"));
    // Still 102 after a restart: the award is saved as taken, so 101 can't pay again.
    restart();
    EXPECT_EQ(step(), 102);
}

TEST_F(JourneyTest, TheHeroHimselfHasToGrowAndGetsHisOwnFragments) {
    achieved->SaveSelectHeroId(5004);
    skipTo(108);
    auto heroes = RoleDataManager::Instance();
    // Another hero who is much further on must not settle the mission of the chosen one. One more
    // level for 5004 himself does, and the ten fragments are his.
    heroes->RoleActivation(5005, 30, 3);
    heroes->RoleActivation(5004, 9, 1);
    achieved->CheckHeroJourney();
    EXPECT_FALSE(row(108).isReached);
    heroes->AddLevelUp(*heroes->FindRoleInRolelist(5004), 1);
    openHub();
    game.play("until CompleteHint; wait .3; tap CompleteHint; wait .1");
    EXPECT_EQ(heroes->getNumofDebris(*heroes->FindRoleInRolelist(5004)), 10);
}

TEST_F(JourneyTest, TheLastMissionEndsIt) {
    achieved->SaveSelectHeroId(5004);
    skipTo(125);
    RoleDataManager::Instance()->RoleActivation(5004, 25, 3);
    openHub();
    game.play("until CompleteHint; wait .3; tap CompleteHint; wait .5");
    // With the last award taken, both the window and its button on the hub are gone.
    EXPECT_FALSE(findShown("HerosJourney_Window"));
    EXPECT_FALSE(findShown("BtnJoureny"));
    restart();
    EXPECT_TRUE(achieved->IsEndJoureny());
}

TEST_F(JourneyTest, EveryMissionLeadsSomewhere) {
    achieved->SaveSelectHeroId(5004);
    for (int id = 101; id <= 125; id++) {
        PlayerDataManager::Instance()->Player.Scene = 30;
        FightTeam::Instance()->ToPlayRoleID = {5004, 5005, 5007};  // the arena wants three
        openHub();
        // Stops the loop at once if a mission is out of step, since every round relies on the
        // award taken at the end of the one before.
        ASSERT_EQ(step(), id);
        game.play("tap BtnJoureny; until BtnStart; wait .3; tap BtnStart; wait .5");
        EXPECT_FALSE(findShown("HerosJourney_Window")) << id;
        // It isn't enough that the mission window closes; another panel has to be in front of the
        // hub.
        EXPECT_NE(ui->GetCurrentOpenPanel(), PanelName::MainPanel) << id;
        if (*TipsWindow::isHaveWindow) TipsWindow::Instance()->GoBack();  // nobody has logged in for the arena
        ui->HidePanel(DailyActivity_Window);                              // the guard's activity
        achieved->setAwardGot(row(id));
    }
}

TEST_F(JourneyTest, DailyAchievementsAreReachedOnceADayAndLastingOnesForGood) {
    for (int i = 0; i < 3; i++) achieved->CountStoryMode();
    achieved->CountEquipmentLevelUpTimes(5);
    // The second pass must not count rows 1 and 3 again: the daily count stays at 2, and row 11,
    // which asks for that count, isn't part of it.
    for (int i = 0; i < 2; i++) AchievementManager::CheckAchievement();
    for (int id : {1, 3, 11, 301}) EXPECT_TRUE(row(id).isReached) << id;  // 11: two of today's
    EXPECT_FALSE(row(2).isReached);
    EXPECT_EQ(achieved->CurrentDailyAchievementCount, 2);
    EXPECT_TRUE(AchievementManager::CheckAch(false, 3));
    achieved->setAwardGot(row(301));
    // Rows 1, 3 and 11 still wait for their awards here, so this call looks at the lasting ones
    // only.
    EXPECT_FALSE(AchievementManager::CheckAch(false, 3));
    // A row whose award is taken moves to the end of the list.
    EXPECT_EQ(AchievementDataManager::getAchievementList().back()->ID, 301);
    game.date += TimeSpan::ofDays(1);
    restart();
    EXPECT_FALSE(row(1).isReached);
    EXPECT_TRUE(row(301).isAwardGet);
    // The new day clears today's count, while the total keeps its 3.
    EXPECT_EQ(achieved->FinishStoryModeTimesToday, 0);
    EXPECT_EQ(achieved->FinishStoryModeTimesTotal, 3);
    EXPECT_EQ(achieved->CurrentDailyAchievementCount, 0);
}

TEST_F(JourneyTest, WhatIsDamagedCostsOnlyItself) {
    achieved->SaveSelectHeroId(5007);
    achieved->CountStoryMode();
    // Spoils one number of the save. The total falls back to 0, while its neighbour, today's
    // count, is still read as 1.
    std::string text = replace(slot(SaveKey::SAVE_ACHIEVEMENT_DATA), "_1_1_", "_x_1_");
    SaveDataManager::SaveData(SaveKey::SAVE_ACHIEVEMENT_DATA, text);
    // Rows are divided by ";". The first is well formed and marks 101 as paid, the second can't be
    // read; the journey still stands at 102.
    SaveDataManager::SaveData(SaveKey::AchievementSaving, "101_True_True_False_False_1_0;102_nonsense");
    restart();
    EXPECT_EQ(achieved->GetSelectHeroId(), 5007);
    EXPECT_EQ(achieved->FinishStoryModeTimesTotal, 0);
    EXPECT_EQ(achieved->FinishStoryModeTimesToday, 1);
    // The unreadable text is kept aside whole.
    EXPECT_EQ(settings().text("damaged/16/1"), text);
    EXPECT_EQ(step(), 102);
    achieved->FinishIntensify(1);
    // Counting goes on without writing over the row that couldn't be read.
    EXPECT_NE(slot(SaveKey::AchievementSaving).find("102_nonsense"), std::string::npos);
}
