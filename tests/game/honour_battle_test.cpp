// The honour battle: heroes who tire, wounds that stay, and boxes that open once a day.
#include "engine/base/text.h"
#include "engine/screen/widget.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/multi_pvp_panel.h"
#include "game/ui/event_center.h"
#include "game/ui/tips_window.h"
#include "tests/game/contender.h"

namespace {
// The steps build on each other: beginFight goes through lookAtOpponent, which presses a button of
// the MultiPvp page, so a test opens that page first.
struct HonourBattle : Contender {
    void serviceSays(int wins, int total) {  // of the player's day, when it is asked next
        // The wins and total are put in for {0} and {1}; serviceSays(7, 9) answers with
        // "wins":7,"total":9 and an empty list. Set it before the page asks.
        service.call("answer", "get3V3Top10T",
                     fillIn(R"({"status":1,"data":{"list":[],"my_info":{"wins":{0},"total":{1}}}})", wins, total));
    }
    // Asks the manager afresh and returns a copy, so a value taken earlier stays as it was while
    // the hero changes. An empty answer throws at at(0).
    MultiHeroData left(int id) { return MultiPVPManager::GetMultiHeros({hero(id)}).at(0); }
    void wound(int id, int life) {
        // The number is put in memory and then saved, so that the wound is still there after
        // comeBack.
        MultiPVPManager::MutliPvPHp[id] = life;
        MultiPVPManager::SaveRoleHP();
    }
    std::string counted() {  // as the service has it
        open(MultiPvp);
        // The page asks the service when it opens; reading before the waiting window has gone
        // could give the numbers from before.
        game.play("gone Waitting_Window");
        const MyInfo mine = MultiPvpPanel::MyRankData.get().value_or(MyInfo());
        return textOf(mine.wins) + " of " + textOf(mine.total);
    }
    void lookAtOpponent() {
        press("MultiPvp/Ready");
        game.play("until MultiPvpHeroPanel; wait .5");
    }
    void beginFight() {
        lookAtOpponent();
        // The second tap is meant to be there: an impatient player must not pay for two fights.
        // HeroesGoIntoTheNextFightWithTheirWounds checks the price.
        game.play("tap MultiPvpHeroPanel/Start; tap MultiPvpHeroPanel/Start");
        waitForFight();
    }
    const DateTime friday{2024, 3, 8, 12};
};
}

TEST_F(HonourBattle, HeroesRecoverWithTheDayAndTheWeekendIsOne) {
    struct Case {
        int day;  // of March 2024; the 8th is a Friday
        bool staysHurt;
    };
    goTo(friday);
    MultiPVPManager::ClearData();
    // The cases run on one clock, each from where the last one stopped. Saturday the 9th heals,
    // Sunday the 10th doesn't, Monday does, and a second call on that Monday doesn't. From
    // Saturday the 16th to Sunday the 24th is another weekend, so that heals again.
    for (auto [day, staysHurt] : {Case{9, false}, {10, true}, {11, false}, {11, true}, {16, false}, {24, false}}) {
        MultiPVPManager::spendFight({hero(5003)});
        wound(5003, 7);
        // Taken after the fight is paid for. On the 10th the count has gone from 5 to 4 and must
        // stay 4; on the 11th it goes to 3 and must return to 5.
        const int before = left(5003).wearCount;
        goTo({2024, 3, day, 12});
        MultiPVPManager::ClearData();
        EXPECT_EQ(left(5003).wearCount, staysHurt ? before : 5) << day;
        EXPECT_EQ(left(5003).HP == 7, staysHurt) << day;
    }
    wound(5003, 7);
    // Without the server's time the date is just the device's. May 1st would otherwise be a new
    // day and heal him.
    TimeDataManager::isServerTime = false;
    game.date = {2024, 5, 1};
    MultiPVPManager::ClearData();
    EXPECT_EQ(left(5003).HP, 7) << "a wrong clock heals nobody";
}

TEST_F(HonourBattle, AFightThatNeverEndedHasCostATurnButNoLife) {
    const float full = left(5003).HP;
    // The turn is paid when the fight begins, while life is written when it ends. Coming back in
    // between therefore finds one turn fewer and full life.
    MultiPVPManager::spendFight({hero(5003)});
    comeBack();
    EXPECT_EQ(left(5003).wearCount, 4);
    EXPECT_EQ(left(5003).HP, full);
    EXPECT_EQ(left(5010).wearCount, 5);
    // The counts are saved as id_count, parted by commas, and read again when asked for. 900 is
    // cut to 5, -5 is raised to 0, and a count that is no number leaves the hero with all 5.
    MPlayerPrefs::SetString("mrct", "5003_900,5010_-5,5012_x");
    EXPECT_EQ(left(5003).wearCount, 5);
    EXPECT_EQ(left(5010).wearCount, 0);
    EXPECT_EQ(left(5012).wearCount, 5);
}

TEST_F(HonourBattle, NumbersAreLargeForWhatThePlayersHeroDoesAndSuffers) {
    MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    open(MultiPvp);
    beginFight();
    auto own = *PlayerManager::curPlayer;
    Ref<Player> mate;
    for (auto& hero : PlayerManager::Instance->present())
        if (hero != own) mate = hero;
    Ref<Enemy> foe = LevelManger::Instance()->LevelEnemys.at(0);
    // Goes up with each blow, so 701, 702 and so on are each written once and a label can be told
    // by its text.
    int life = 700;
    auto letters = [&](Ref<RoleBase> struck, Ref<RoleBase> by) {
        struck->showDamageNum(float(++life), 0, by);
        // Hidden labels are searched too, as a fresh number need not be in sight yet. The answer
        // is the size of its letters, or 0 if no label bears the number.
        for (auto& label : Object::find("OverHeads")->allBelow<Label>(Hidden::With))
            if (label->text == textOf(life)) return label->letters;
        return 0.f;
    };
    ASSERT_TRUE(mate);
    for (int round = 0; round < 2; round++) {  // labels are used again
        EXPECT_GT(letters(foe, own), letters(foe, mate));
        EXPECT_GT(letters(own, foe), letters(mate, foe));
        game.wait(1);
    }
}

TEST_F(HonourBattle, BoxesGiveOnceADayAlsoWhileThePageIsOpen) {
    auto box = [](const char* name, const char* look) { return bool(findShown(std::string(name) + "/" + look)); };
    goTo(friday);
    serviceSays(7, 9);
    open(MultiPvp);
    // What the player owns at the start isn't known here, so gains are counted from these two
    // amounts.
    const int gold = held(AllItems::金币), honour = held(AllItems::荣誉币);
    press("Box0");
    closeRewards();
    press("Box3");
    EXPECT_TRUE(findShown("awardUI")) << "ten victories are needed: it only tells what is in it";
    // Counted after both presses: the 2000 and the 100 are from Box0, and Box3 has added nothing.
    EXPECT_EQ(held(AllItems::金币), gold + 2000);
    EXPECT_EQ(held(AllItems::荣誉币), honour + 100);

    comeBack();
    serviceSays(7, 9);
    open(MultiPvp);
    // Box0 must be known as opened from what was saved. With seven victories Box1 is ready too,
    // but nobody has taken it.
    EXPECT_TRUE(box("Box0", "BoxOpened"));
    EXPECT_TRUE(box("Box1", "BoxHightlight"));
    press("Box0");
    EXPECT_EQ(held(AllItems::金币), gold + 2000);

    // The answer is laid ready before midnight passes, because the open page asks again by itself
    // when the day changes. Two victories are enough for Box0 but not for Box1.
    serviceSays(2, 2);
    goTo({2024, 3, 11, 0, 0, 5});  // a Monday
    EXPECT_TRUE(box("Box0", "BoxHightlight"));
    EXPECT_TRUE(box("Box1", "BoxNormal"));
    press("Box0");
    closeRewards();
    EXPECT_EQ(held(AllItems::金币), gold + 4000);
}

TEST_F(HonourBattle, ATeamIsKeptAndWhoIsSpentLeavesIt) {
    goTo(friday);
    open(MultiPvp);
    // With no life left he can't be chosen, which is why even three different heroes in the list
    // below don't make a full team.
    wound(team[0], 0);
    // The team is saved as ids joined by underscores. Tried here are nothing, a word, too few, the
    // same hero repeated, and ids that no hero has.
    for (const char* saved : {"", "x", "5003", "5003_5010_5012", "5010_5010_5010_5012", "9_9_9", "-1_-1_5012_7_7"}) {
        MPlayerPrefs::SetString("mpp", saved);
        open(MultiPvpHeroPanel);
        // 周末 is the weekend; on a Friday the note about how long wounds last must not speak of it.
        EXPECT_EQ(findShown("LifeLasts")->below<Label>()->text.find("周末"), std::string::npos);
        press("MultiPvpHeroPanel/Start");
        EXPECT_TRUE(*TipsWindow::isHaveWindow) << saved;  // fewer than three
        // Answers the window, so that the next saved text has to bring up its own.
        TipsWindow::Instance()->BtnSure(true);
        EXPECT_EQ(game.errors, std::vector<std::string>());
    }
    goTo(friday + TimeSpan::ofDays(1));
    EXPECT_TRUE(opened(MultiPvp)) << "a day has begun, and brings another opponent";
    EXPECT_GT(left(team[0]).HP, 0);
}

TEST_F(HonourBattle, HeroesGoIntoTheNextFightWithTheirWounds) {
    goTo(friday);
    int told = 0;
    EventCenter::AddListener("Fight_3V3", CallBack<>([&] { told++; }));
    MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    auto life = [](int place) { return int(PlayerManager::Instance->roleList.at(size_t(place))->roleInfo->CurHp); };
    open(MultiPvp);
    beginFight();
    // Goes in steps of a tenth of a second, for 300 seconds at most, so that the lives are read
    // soon after the end panel appears and before the fight is left.
    for (int i = 0; i < 3000 && !findShown("PVPEndPanel"); i++) game.wait(.1f);
    const std::array lives{life(0), life(1), life(2)};
    game.play("until PVPEndPanel; wait 2; tap PVPEndPanel/Leave; until MultiPvp; gone LoadingPanel; wait 2");
    EXPECT_EQ(told, 1);
    for (size_t i = 0; i < lives.size(); i++) {
        EXPECT_EQ(int(left(team[i]).HP), lives[i]);
        EXPECT_EQ(left(team[i]).wearCount, 4) << "two taps begin one fight";
    }

    // Wounded between the fights, he must enter the second with just 321. That fight is broken
    // off, so it takes a turn, from 4 to 3, but leaves the saved life alone.
    wound(team[1], 321);
    beginFight();
    EXPECT_EQ(life(1), 321);
    comeBack();  // killed while it fights
    EXPECT_EQ(left(team[1]).wearCount, 3);
    EXPECT_EQ(left(team[1]).HP, 321);
    EXPECT_EQ(MultiPVPManager::GetPlayRoleList(), std::vector<int>(team.begin(), team.end()));
}

TEST_F(HonourBattle, WhoTakesOverFromTheFallenHasTheMarkOfTheSteered) {
    MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    open(MultiPvp);
    beginFight();
    auto fallen = *PlayerManager::curPlayer;
    // Kept before he falls, because the mark itself passes to the next hero and the fallen one is
    // left with another that is dark.
    ObjectRef mark = fallen->MultiPvpTag;
    fallen->invincible = 0;
    fallen->addHp(-1e9f);
    waitFor([&] { return *PlayerManager::curPlayer != fallen; });
    game.wait(.2f);
    EXPECT_EQ(PlayerManager::curPlayer->MultiPvpTag, mark);
    EXPECT_TRUE(mark->active());
    EXPECT_FALSE(fallen->MultiPvpTag->active());
}

TEST_F(HonourBattle, GoesOnWhileSomebodyIsAboutToStandUpAgain) {
    constexpr int kHasSecondChance = 5031;
    heroes->RoleActivation(kHasSecondChance, 60, 6);
    MultiPVPManager::SavePlayRoleList({team[0], team[1], kHasSecondChance});
    open(MultiPvp);
    beginFight();
    auto& ours = PlayerManager::Instance->roleList;
    for (auto& one : ours) {
        // Whoever is invincible might not take the blow, so that is ended first; the blow is
        // larger than any life here. The third hero falls with the others, and the fight must wait
        // for him.
        one->invincible = 0;
        one->addHp(-1e9f);
    }
    game.wait(5);
    EXPECT_EQ(state(), GameState::GameRun);
    EXPECT_TRUE(!ours[2]->isDead && ours[2]->isSteered());
}

TEST_F(HonourBattle, WhoIsLeftWhileHeRunsFightsOn) {
    MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    open(MultiPvp);
    beginFight();
    auto field = PlayerManager::Instance.get();
    field->ChangeAutoMod(false);
    // Rivals with this much life can't be beaten meanwhile, and the hero who is left can't fall,
    // so the fight lasts until both waits are over.
    for (auto& rival : PvPManager::Instance->roleList) rival->roleInfo->CurHp = rival->roleInfo->HP = 1e9f;
    auto left = *PlayerManager::curPlayer;
    left->invincible = 100;
    game.play("hold w");
    waitFor([&] { return left->stateType == PlayerStateType::Run; });
    // The change comes while the key is still down, so he is left in the middle of a run. He has
    // to get out of it and attack without being steered.
    field->choseRole(1, false);
    game.play("let w");
    waitFor([&] { return left->stateType == PlayerStateType::Attack; });
}

TEST_F(HonourBattle, EachFightCountsOnceHoweverItEnds) {
    MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    open(MultiPvp);
    beginFight();
    comeBack();  // killed while he fought
    EXPECT_EQ(counted(), "0 of 1");
    lookAtOpponent();
    comeBack();
    EXPECT_EQ(counted(), "0 of 1") << "he was only looked at";

    // Takes the count from "0 of 1" to "3 of 4"; the one victory after it makes the "4 of 5"
    // below.
    winWithLostAnswers(
        "save3V3ScoreT", 1, [&] { beginFight(); }, [&] { return counted(); });

    // Four fights have used four of the five turns, and three more follow.
    for (const char* worn : {"mrct", "mrhp"}) MPlayerPrefs::DeleteKey(worn);  // they would be too tired
    beginFight();
    setOption("server-failures", "save3V3ScoreT=late");
    endFight(true);
    game.play("until PVPEndPanel; wait .3; tap PVPEndPanel/Leave; until MultiPvp; gone LoadingPanel");
    setOption("server-failures", "");
    EXPECT_EQ(counted(), "4 of 5");
    beginFight();
    // Long enough for the late answer to arrive during this fight. It must neither count the old
    // victory twice nor settle the new fight. The check leaves out the first digit, the victories,
    // and looks at the total.
    game.wait(6);  // the late answer isn't about this one
    comeBack();
    EXPECT_EQ(counted().substr(1), " of 6");

    beginFight();
    setOption("server-failures", "save3V3ScoreT=lost");
    endFight(false);
    game.play("until PVPEndPanel; wait 2; tap PVPEndPanel/Leave; until MultiPvp; gone LoadingPanel; wait 2");
    // While the last result is still owed, Ready begins nothing and says that it is on its way.
    press("MultiPvp/Ready");
    EXPECT_TRUE(game.logged("上一场的结果还在路上"));
    comeBack();
    // The day changes with a result still owed; it belongs to the old day and must not appear in
    // the new count.
    goTo(friday);
    EXPECT_EQ(counted(), "0 of 0") << "it was yesterday's";
}
