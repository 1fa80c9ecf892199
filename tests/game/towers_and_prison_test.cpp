// The plasma tower and the universe prison, from their pages through the fight and back, over days and restarts.
#include "engine/app/script.h"
#include "engine/world/figure.h"
#include "game/core/player_data_manager.h"
#include "game/heroes/fight_team.h"
#include "game/modes/plasma_tower.h"
#include "game/modes/plasma_tower_pages.h"
#include "game/modes/universe_prison.h"
#include "game/stages/success_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "tests/game/daily_fights.h"

namespace {

// The counts below rest on exactly these two heroes, 5001 and 5002: once one of them has won, one
// is left to choose.
struct TowersAndPrison : DailyFights {
    The<PSTDataManager> towers;

    TowersAndPrison() {
        PlayerDataManager::Instance()->Player.Scene = 20;
        PlayerDataManager::Instance()->SavePlayerData();
        for (int hero : {5001, 5002}) RoleDataManager::Instance()->RoleActivation(hero, 60, 6);
    }
};
}

TEST_F(TowersAndPrison, ATowerCountsWhatIsWonUntilTheNextDay) {
    open(WPlasmaTowerPanel);
    EXPECT_TRUE(WPlasmaTowerManager::CanShowRedpoint());
    game.play("tap Tower_1; wait .5; tap Tower_0; until WChangePanel; wait .5; tap WChangePanel/Start; wait .5");
    EXPECT_TRUE(findShown("WChangePanel")) << "nobody goes";
    towers->current().SpecialRoles = {5001};
    game.play("tap HeroParents/Face; wait .3; tap WChangePanel/Start");
    fight(false);
    EXPECT_EQ(towers->current().EnterTimes, 0);

    // Taken after the lost fight, so that the differences below come from the win alone.
    const int honour = held(AllItems::荣誉币), devices = AchievementDataManager::Instance()->KyvexNumber;
    open(WChangePanel);
    game.play("tap WChangePanel/Start");  // the same team
    fight(true);
    EXPECT_EQ(held(AllItems::荣誉币), honour + 200);
    EXPECT_EQ(AchievementDataManager::Instance()->KyvexNumber, devices + 1);
    EXPECT_EQ(AchievementDataManager::Instance()->FinishPSTowerTimesToday, 1);
    // A win opens the next level at once, while the unpassed level stays at 1 until the day
    // changes and only then becomes 2.
    EXPECT_EQ(WPlasmaTowerManager::GetOpenLevel(), 2);
    EXPECT_EQ(WPlasmaTowerManager::GetUnPassedLevel(), 1);

    const std::string before = settings().text("17");
    restart();
    // Brings RoleCanBeChosen up to date after the restart, and must not change the saved text by
    // doing so. Of the two heroes one has fought today, so one is left.
    towers->getRoleCanBeUsed();
    EXPECT_EQ(settings().text("17"), before);
    EXPECT_EQ(towers->RoleCanBeChosen.size(), 1u) << "the other one rests";
    EXPECT_FALSE(towers->canEnter(0));
    open(WChangePanel);
    // The day's entry is spent, so Start with a hero chosen leads to the VIP window instead of a
    // fight.
    game.play("tap HeroParents/Face; wait .3; tap WChangePanel/Start; until VipPrivilegeShow_Window; wait .3");

    UIManagerBase::Instances()->HidePanel(VipPrivilegeShow_Window);
    goTo({2024, 3, 8, 0, 0, 1});  // with the page open
    EXPECT_EQ(WPlasmaTowerManager::GetUnPassedLevel(), 2);
    EXPECT_EQ(towers->RoleCanBeChosen.size(), 2u);
    game.play("tap WChangePanel/Start");
    fight(true);
    EXPECT_EQ(towers->TowerList[0].EnterTimes, 1);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TowersAndPrison, APrisonFightCostsEnergyUntilThereIsNone) {
    FightTeam::Instance()->ChangeToPlayList(0, nullptr, false);
    open(WPrisonPanel);
    const std::string wanted = settings().text("9");
    game.play("tap Wanted1; until WPrisonReadyPanel; wait .5");
    // Adds the difference, which may be negative: with 60 held it adds -39. So the fights begin
    // with exactly 21.
    items->AddItems(AllItems::体力, 21 - held(AllItems::体力));
    game.play("tap StartFight; wait 1");
    EXPECT_EQ(held(AllItems::体力), 21) << "nobody goes";
    FightTeam::Instance()->ChangeToPlayList(0, RoleDataManager::Instance()->FindRoleInRolelist(5001), false);
    for (bool isWon : {false, true}) {
        open(WPrisonReadyPanel);
        game.play("tap StartFight");
        fight(isWon);
        EXPECT_EQ(WPrisonManager::GetTodayPrison(), int(isWon));
    }
    EXPECT_EQ(AchievementDataManager::Instance()->FinishPrisionTimesToday, 1);
    restart();
    EXPECT_EQ(WPrisonManager::GetTodayPrison(), 1);
    // The two fights together must take at least 14 of the 21. What is left is too little for
    // another one, so the last press on Start leaves the ready page open.
    EXPECT_LT(held(AllItems::体力), 8);
    open(WPrisonPanel);
    EXPECT_EQ(settings().text("9"), wanted);
    game.play("tap Wanted0; until WPrisonReadyPanel; wait .5; tap StartFight; wait 2");
    EXPECT_TRUE(findShown("WPrisonReadyPanel"));

    open(WPrisonPanel);
    goTo({2024, 3, 8, 9});
    EXPECT_NE(settings().text("9"), wanted) << "others are looked for";
    EXPECT_EQ(WPrisonManager::GetTodayPrison(), 0);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(TowersAndPrison, TheTallestFugitivesStandBelowTheirStars) {
    open(WPrisonPanel);
    // Sets the three stages by hand; the restart makes the game read them from the text instead of
    // keeping those it drew.
    settings().set("9", std::string("905_906_909,2024-03-07 12:00:00"));
    restart();
    open(WPrisonPanel);
    for (const char* name : {"Wanted0", "Wanted1", "Wanted2"}) {
        ObjectRef poster = findShown(name);
        auto figure = poster->below("Model")->below<Figure>();
        // The figure's top is its foot plus its height, in world units. With a foot at 100 and a
        // height of 150 the star has to stand above 264.
        EXPECT_LT(figure->object()->worldPosition().y + figure->height(),
                  poster->below("boosStar")->worldPosition().y - 14);
    }
}

TEST_F(TowersAndPrison, PagesOpenWhenASaveNamesWhomNobodyKnows) {
    open(WPlasmaTowerPanel);
    const std::string towersText = settings().text("17");
    // Replaces the first four characters, the digits of a hero's id, and keeps the rest, so that
    // only the hero is unknown and the text keeps its shape.
    settings().set("17", "9999" + towersText.substr(4));
    settings().set("9", std::string("5_902_903,2024-03-07 12:00:00"));  // a stage of the story
    restart();
    open(WChangePanel);
    EXPECT_TRUE(findShown("WChangePanel/Start"));
    open(WPrisonPanel);
    EXPECT_FALSE(settings().text("9").starts_with("5_"));
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
