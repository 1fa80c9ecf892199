// The stories of two legendary heroes: a day of wins and losses, what opens when, and the final boss in a real fight.
#include "game/heroes/fight_team.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/legends/jihan_legend_data_manager.h"
#include "game/legends/jihan_stories.h"
#include "game/legends/yingche_stories.h"
#include "game/stages/success_manager.h"
#include "tests/game/daily_fights.h"

namespace {
// Every test begins with hero 5001 in the first place of the team. Fights are started by taps on
// the real pages, but fight() hands their outcome to settle(), so a win or a loss can be chosen
// without playing it out.
struct LegendStories : DailyFights {
    LegendStories() { giveTeam(); }
    // The order of the list gives the places: {5041, 5042, 5040} fills 0, 1 and 2. A shorter list
    // leaves the places behind it as they were. Each id is activated before it is looked up in the
    // role list.
    static void giveTeam(std::initializer_list<int> heroes = {5001}) {
        int place = 0;
        for (int id : heroes) {
            RoleDataManager::Instance()->RoleActivation(id, 60, 6);
            FightTeam::Instance()->ChangeToPlayList(place++, RoleDataManager::Instance()->FindRoleInRolelist(id),
                                                    false);
        }
    }
    void fight(const std::string& list, const std::string& stage, bool wins) {
        game.play("until " + list + "; wait .5; tap " + stage + "; until Fight; wait .5; tap Fight");
        settle(wins);
        // The panel to leave from depends on the outcome, so the same flag picks it.
        goHome(wins ? "SuccessPanel" : "NormalFailPanel");
    }
    // Counts entries in the list instead of asking whether there is one, so a basket given twice
    // would show as 2.
    static auto baskets() {
        return std::ranges::count(GiftDataManager::Instance()->GiftList, YingcheReadyFightPanel::YINGCHE_BOX_ID,
                                  [](auto& gift) { return gift->ID; });
    }
};
}

TEST_F(LegendStories, ADayInTheInnHasFiveWinsAndOneBasket) {
    auto left = [] { return YingcheLegendFightPanel::GetRemainNum(); };
    open(YingcheLegendFightPanel);
    // With the first place empty, the tap on Fight must lead nowhere. giveTeam() fills it again
    // before the real fights.
    FightTeam::Instance()->ChangeToPlayList(0, nullptr, false);
    game.play("tap Anger; until Fight; wait .5; tap Fight; wait 1");
    EXPECT_TRUE(isOpen(YingcheReadyFightPanel)) << "nobody goes";
    giveTeam();
    // The loss comes first, to show that it costs nothing: 5 wins are left after it and 4 after
    // the win, while the baskets earned today go from 0 to 1.
    for (bool wins : {false, true}) {
        open(YingcheLegendFightPanel);
        fight("YingcheLegendFightPanel", "Anger", wins);
        EXPECT_EQ(left(), wins ? 4 : 5);
        EXPECT_EQ(YingcheReadyFightPanel::ReadTodayGot(), int(wins));
    }
    // The basket earned before the restart must still be there to take after it.
    restart();
    open(YingcheReadyFightPanel);
    game.play("tap Menu1; wait .5; tap awardButton; wait 1");
    YingcheReadyFightPanel::OnSuccess();  // another win
    restart();
    open(YingcheReadyFightPanel);
    EXPECT_FALSE(findShown("awardButton"));
    EXPECT_EQ(baskets(), 1);

    // Two wins are used by now, the fight and the direct call, so these four go one past the five
    // of the day.
    for (int i = 0; i < 4; i++) YingcheLegendFightPanel::OnSuccess();
    game.play("tap YingcheReadyFightPanel/Fight; wait 1");
    EXPECT_TRUE(isOpen(YingcheReadyFightPanel)) << "there is no win left";
    // Five seconds past midnight. The label is read without opening the page again, so the page
    // has to notice the new day itself.
    goTo({2024, 3, 8, 0, 0, 5});  // with the page open
    EXPECT_EQ(left(), 5);
    EXPECT_EQ(findShown("remainNumText")->get<Label>()->text, "今日剩余:5次");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(LegendStories, YesterdayOpensWithTheMissions) {
    auto& mission = JihanLegendDataManager::mission();
    // Each pair is a mission and how many of the five places open with it. 49 and 50 lie on both
    // sides of a step, from one place to two.
    for (auto [id, opened] : {std::pair{41, 1}, {49, 1}, {50, 2}, {78, 4}, {79, 5}}) {
        mission.ID = id - JihanLegendDataManager::kFirstMission;
        int places = 0;
        for (const char* stage : {"Morning", "Noon", "Evening", "Midnight", "Himself"}) {
            // Opened anew for each place, because a tap that gets through leaves the page, and
            // leaving it is what is counted.
            open(JihanLegendFightPanel);
            game.play("tap " + std::string(stage) + "; wait .5");
            places += !isOpen(JihanLegendFightPanel);
        }
        EXPECT_EQ(places, opened) << id;
    }
    open(JihanLegendFightPanel);
    fight("JihanLegendFightPanel", "Noon", true);
    // The loop ended at mission 79, with all five places open. A win at Noon takes one from the
    // ordinary fights, 5 to 4, and none from those against the boss.
    EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 4);
    EXPECT_EQ(JihanLegendDataManager::GetBossRemianTime(), 5);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Three heroes of his level, with usual gear, steered by nobody.
TEST_F(LegendStories, TheOneWhoDoesNotStopIsCaughtUpWith) {
    giveTeam({5041, 5042, 5040});
    JihanLegendDataManager::mission().ID = 38;
    // Saved at once, as the last checks read the mission again after a restart.
    JihanLegendDataManager::SaveData();
    open(JihanLegendFightPanel);
    game.play("tap Himself; until StartFight; wait .5; tap StartFight");
    // The team can be equipped and left to itself only when the PlayerManager exists and the fight
    // runs.
    waitFor(
        [] {
            listen();
            return PlayerManager::Instance.get() && state() == GameState::GameRun;
        },
        30);
    equipTeam(60);
    PlayerManager::Instance->ChangeAutoMod(true);
    // A loss ends the wait as well, so it fails at the next line instead of using up the whole
    // 300.
    waitFor([] { return state() == GameState::Win || state() == GameState::Fail; }, 300);
    EXPECT_EQ(state(), GameState::Win);
    game.play("until SuccessPanel; until DialogueContext");
    goHome("SuccessPanel");
    // The same values twice, first from memory and then from what was saved. The boss has a count
    // of his own: 4 are left there, while the ordinary fights stay at 5.
    for (bool isAgain : {false, true}) {
        if (isAgain) restart();
        EXPECT_EQ(JihanLegendDataManager::GetBossRemianTime(), 4);
        EXPECT_EQ(JihanLegendDataManager::GetRemainNum(), 5);
        EXPECT_EQ(JihanLegendDataManager::GetCurMissionID(), 79);
        EXPECT_FALSE(DialogueDataManager::Instance()->tellsFirst(1315, 1)) << "it is told once";
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
