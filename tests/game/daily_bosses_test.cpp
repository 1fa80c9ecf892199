// The guard's patrol and the boss of the day: won, lost and used up, over midnight and restarts.
#include "engine/base/lists.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_datas.h"
#include "game/items/items_manager.h"
#include "game/modes/guard_mode.h"
#include "game/modes/world_boss.h"
#include "game/modes/world_boss_team.h"
#include "game/stages/map_data.h"
#include "tests/game/daily_fights.h"

namespace {

// On a Thursday the guard wants heroes of the second species.
struct DailyBosses : DailyFights {
    static constexpr int kAdmitted = 2;
    // Owns every hero of the other species but only the first of kAdmitted, so Thursday's list has
    // a single entry, while the next day's has at least three.
    DailyBosses() {
        PlayerDataManager::Instance()->setCurrentMaxLevel(30, TOLLGATE_MODE::普通);
        int admitted = 0;
        for (auto& hero : Rows<HeroData>(RoleDataManager::Instance()->RoleList)) {
            // admitted++ yields 0 for the first hero of the species, who is kept, and 1 or more
            // for the later ones, who are skipped.
            if (hero->Species == kAdmitted && admitted++) continue;
            hero->isOwn = true;
            hero->Level = 45;
            SaveDatas::SaveRole(*hero, true);
        }
    }
    static std::string text(const char* path) { return findShown(path)->get<Label>()->text; }

    // Hides the inherited fight(bool), which goes home by itself. This one stops while the result
    // page is open, so a test can look at what was saved before it leaves.
    void fight(bool wins, const std::string& result) {
        settle(wins);
        game.play("until " + result);
    }
    void chooseTeam(std::initializer_list<int> heroes) {
        while (tap("Fine")) game.wait(1);  // achievements of who has come so far
        // These are positions in the page's list, counted from 0, not hero ids. With one hero
        // admitted, 0 is valid and 1 throws before Fight is tapped.
        for (int hero : heroes) WSetTeamManager::Instance()->OnValueChanged(hero);
        game.play("wait .3; tap WSetTeamPanel/Fight; wait .5");
    }
    // Leaves the result page and waits until the given page is there and loading has ended;
    // tapping earlier could miss the page.
    void comeBack(PanelName page) {
        game.play("until Leave; wait .5; tap Leave; until " + enumName(page) + "; gone LoadingPanel");
    }
};
}

// Thursday's patrol is lost and the next day's is won. Both leave the same record, "1_1", since an
// ended patrol counts whatever its result.
TEST_F(DailyBosses, TheGuardTakesOnePatrolADayHoweverItEnds) {
    auto gold = [] { return ItemsManager::Instances()->GetItems(AllItems::金币); };
    auto saved = [] { return MPlayerPrefs::GetString(WSetTeamManager::SAVE_POLICE_DATA); };
    open(BossSelectPanel);
    game.play(
        "tap Patrol; until DailyActivity_Window; wait .5; tap DailyActivity_Window/Close; wait .5; tap "
        "WPolicePanel/Start; "
        "until WSetTeamPanel; wait .5");
    EXPECT_EQ(text("WSetTeamPanel/missionRequest"), "宇宙人专场");
    chooseTeam({});
    EXPECT_TRUE(isOpen(WSetTeamPanel)) << "nobody was chosen";
    // The exception leaves chooseTeam before its last taps, so the page is still open for the
    // choice that follows.
    EXPECT_THROW(chooseTeam({1}), std::out_of_range) << "only one is admitted";
    chooseTeam({0});
    fight(false, "PoliceSuccessPanel");
    EXPECT_EQ(saved(), "1_1");
    comeBack(WSetTeamPanel);
    // The same choice that began the fight before must now leave the page open.
    chooseTeam({0});
    EXPECT_TRUE(isOpen(WSetTeamPanel)) << "it was the only one";

    // After this the patrol can only be known as used from what was saved, not from memory.
    restart();
    EXPECT_EQ(WSetTeamManager::GetTodayPoliceData(), 1);
    EXPECT_FALSE(WSetTeamManager::CanShowRedpoint());
    open(WPolicePanel);
    game.play("tap WPolicePanel/Start; until WSetTeamPanel; wait .5");
    // Midnight has to renew both the record and the request of a page that is already open,
    // without its being opened again.
    goTo({2024, 3, 8, 0, 0, 5});  // with the page open
    EXPECT_EQ(saved(), "0_0");
    EXPECT_EQ(text("WSetTeamPanel/missionRequest"), "怪兽专场");
    const int before = gold();
    chooseTeam({0, 1, 2});
    fight(true, "PoliceSuccessPanel");
    // A lower bound, so that gold from elsewhere in the fight does no harm.
    EXPECT_GE(gold(), before + 8000);
    EXPECT_EQ(saved(), "1_1");
    comeBack(WSetTeamPanel);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// A defeat first, to show that it costs nothing, then a victory with the same heroes, then the
// award, the last entry and midnight.
TEST_F(DailyBosses, TheBossOfTheDayCostsAnEntryAndItsHeroesOnlyWhenItIsBeaten) {
    using Boss = WorldBossRedyPanel;
    constexpr size_t kThursday = 9;
    auto diamonds = [] { return ItemsManager::Instances()->GetItems(AllItems::钻石); };
    // Picks four heroes in a row: enter(0) takes 0, 1 and 2 as the team and 3 as the helper. On
    // the way it checks that a team of one is refused.
    auto enter = [&](int firstHero) {
        open(WorldBossReadyPanel);
        game.play("tap WorldBossReadyPanel/Ready; wait .5; tap Choose; until WorldSelectHeroPanel; wait .3");
        auto page = WorldSelectHeroPanel::Instance();
        page->BtnOfSelectHero(firstHero);
        game.play("tap WorldSelectHeroPanel/Fight; wait .5");
        EXPECT_TRUE(isOpen(PanelName::WorldSelectHeroPanel)) << "one isn't enough";
        page->BtnOfSelectHero(firstHero + 1);
        page->BtnOfSelectHero(firstHero + 2);
        page->BtnOfSelectHelpHero(firstHero + 3);
        game.play("tap WorldSelectHeroPanel/Fight");
    };
    enter(0);
    fight(false, "NormalFailPanel");
    // The single helper brings one skill into the fight.
    EXPECT_EQ(Levels::Instance()->GetWorldBossHelpSkill().size(), 1u);
    goHome("NormalFailPanel");
    EXPECT_EQ(Boss::remainNum, 5);
    EXPECT_EQ(WorldSelectHeroPanel::yetUseRoleId->size(), 0u);

    // Choosing the same heroes again works only because the defeat did not mark them as used.
    enter(0);
    fight(true, "SuccessPanel");
    goHome("SuccessPanel");
    restart();
    open(WorldBossReadyPanel);
    EXPECT_EQ(Boss::remainNum, 4);
    EXPECT_EQ(Boss::firstPass->at(kThursday), 1);
    WorldSelectHeroPanel::ReadData();
    // Three, not four: the helper is not used up with the team.
    EXPECT_EQ(WorldSelectHeroPanel::yetUseRoleId->size(), 3u);

    game.play("tap WorldBossReadyPanel/Ready; wait .5");
    const int before = diamonds();
    game.play("tap GetFirst; wait 2");
    // Calls the handler directly, twice more, after the tap; the award of 100 must still be paid
    // once.
    for (int again : {1, 2}) Boss::Instance()->BtnOfGetFirstAward(), (void)again;
    EXPECT_EQ(diamonds(), before + 100);

    Boss::remainNum = 0;
    // Saved before the page is opened again, so that the zero holds even if the page reads its
    // data anew.
    Boss::SaveData();
    open(MainPanel);
    open(WorldBossReadyPanel);
    Boss::Instance()->BtnOfToFight();
    EXPECT_TRUE(isOpen(WorldBossReadyPanel)) << "no entry is left";
    goTo({2024, 3, 8, 0, 0, 5});
    EXPECT_EQ(Boss::remainNum, 5);
    EXPECT_EQ(Boss::index, 1205);
    WorldSelectHeroPanel::ReadData();
    EXPECT_TRUE(WorldSelectHeroPanel::yetUseRoleId->empty());
    // Midnight gives back entries and heroes, but the award taken for Thursday's boss stays taken.
    EXPECT_EQ(Boss::gotAward->at(kThursday), 1);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
