// The arena: opponents, fights against them, and what becomes of their results.
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/player_data_manager.h"
#include "game/flow/play.h"
#include "game/pvp/arena_page.h"
#include "game/pvp/ready_fight.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tips_window.h"
#include "tests/game/contender.h"

namespace {
// Drives the arena from its main page through the choice of an opponent into a fight, and compares
// what the player pays and gains with what the service has counted. The helpers build on one
// another: beginFight finds an opponent, which first opens the arena page. Answers of the service
// are delayed, lost or replaced to show that a fight is counted once and that one which can't
// begin costs nothing. Page steps wait for the waiting window to go, since the figures come with
// an answer.
struct Arena : Contender {
    void openArena() {
        open(PVPMainPanel);
        game.play("gone Waitting_Window");
    }
    void findOpponent() {
        openArena();
        press("PVPMainPanel/Ready");
        game.play("until PVPReadyFightPanel; wait .5; gone Waitting_Window");
    }
    void beginFight() {
        findOpponent();
        press("PVPReadyFightPanel/Fight");
        waitForFight();
    }
    // Opens the page anew each time, so that the figures come from a fresh answer and not from
    // what the page showed before.
    std::string counted() {  // as the service has it
        openArena();
        const MyInfo& my = *PVPMainPanelManager::myInfo;
        return textOf(my.wins) + " of " + textOf(my.total);
    }
    // Leaves 39 minutes and 45 seconds until midnight, which the notice about the settlement shows
    // as 39 full minutes.
    const DateTime sunday{2024, 3, 10, 23, 20, 15};
};
}

TEST_F(Arena, AFightAgainstAllThreeIsWonAndCounted) {
    const int honour = held(AllItems::荣誉币);
    beginFight();
    // The honour and the used-up challenge are booked when the fight begins, not when it is won:
    // 10 challenges become 9 here.
    EXPECT_EQ(held(AllItems::荣誉币), honour + 20);
    EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 9);
    for (size_t i = 0; i < 3; i++) {  // one after the other
        waitFor([&] { return PvPManager::Instance->id == int(i); });
        EXPECT_EQ(LevelManger::Instance()->LevelEnemys.size(), 1u);
    }
    game.play("until PVPEndPanel; wait .5");
    EXPECT_TRUE(findShown("PVPEndPanel/WinTitle"));
    press("PVPEndPanel/Leave");
    game.play("until PVPMainPanel; gone LoadingPanel; wait .5; gone Waitting_Window");
    const MyInfo& my = *PVPMainPanelManager::myInfo;
    EXPECT_EQ(my.wins, 1);
    EXPECT_EQ(text("MyCurrRankInfo", "Score"), textOf(1000 + my.score) + "分");
    EXPECT_GT(my.score, 0);
}

TEST_F(Arena, TheCameraShowsBothAndTheStickFollowsIt) {
    beginFight();
    PlayerManager::Instance->ChangeAutoMod(false);
    LevelManger::Instance()->EnemyAct = false;
    auto hero = *PlayerManager::curPlayer;
    // With automatic play and the enemy's actions off and this much health, nothing ends the fight
    // while the camera is watched.
    hero->roleInfo->CurHp = hero->roleInfo->HP = 1e9f;
    auto seen = [](Vec3 place) { return CameraManager::getInstance()->MainCamera->toScreen(place); };
    // Both are put back in each of the 40 steps, so for four seconds the camera can settle on
    // places that don't change.
    for (int frame = 0; frame < 40; frame++) {  // one right behind the other
        hero->object()->setWorldPosition({});
        PvPManager::PvpRole->object()->setWorldPosition({0, 0, 3.5f});
        game.wait(.1f);
    }
    EXPECT_GT(std::abs(seen(PvPManager::PvpRole->place()).x - seen(hero->place()).x), 60);
    hero->enter(PlayerIdle::Instance());
    // The stick is pushed straight up. The hero's forward direction must then lead up the screen,
    // with hardly any drift sideways, however the camera stands.
    hero->SetMove({0, 1});
    const Vec3 from = seen(hero->place()), to = seen(hero->place() + hero->object()->forward());
    EXPECT_GT(to.y - from.y, 10);
    EXPECT_NEAR(to.x, from.x, 2);
}

TEST_F(Arena, TheGreatSkillIsLockedFromTheCountdownOn) {
    findOpponent();
    press("PVPReadyFightPanel/Fight");
    // Looked at twice, as the countdown appears and once it has gone, because the lock must hold
    // from one into the other without a gap.
    for (const char* moment : {"until FightPanel/CountDown", "gone FightPanel/CountDown"}) {
        game.play(moment);
        EXPECT_NE(text("Skill3", "Seconds"), "") << moment;
    }
}

TEST_F(Arena, WhoWalksByTapsDoesSoAgainAfterIt) {
    PlayerManager::isClickMove = true;
    beginFight();
    // The fight shows the stick although walking by taps is chosen, and must do so without
    // changing that choice.
    EXPECT_TRUE(findShown("FightPanel/Knob"));
    EXPECT_TRUE(PlayerManager::isClickMove);
}

TEST_F(Arena, EachFightCountsOnceHoweverItEnds) {
    beginFight();
    endFight(false);
    game.play("until PVPEndPanel; wait .5; tap Leave; until PVPMainPanel; gone LoadingPanel");
    EXPECT_EQ(counted(), "0 of 1");

    beginFight();
    // A fight broken off is counted as lost. Asking twice afterwards shows that its result isn't
    // sent in again with each visit.
    comeBack();  // killed while he fought
    EXPECT_EQ(counted(), "0 of 2");
    EXPECT_EQ(counted(), "0 of 2");

    winWithLostAnswers(
        "addPvpScoreT", 2, [&] { beginFight(); }, [&] { return counted(); });
}

TEST_F(Arena, TheNextFightWaitsForTheResultOfTheLast) {
    beginFight();
    setOption("server-failures", "addPvpScoreT=lost");
    endFight(true);
    game.play("until PVPEndPanel; wait .5; tap Leave; until PVPMainPanel; gone LoadingPanel");
    findOpponent();
    press("PVPReadyFightPanel/Fight");
    game.wait(.5f);
    // Still 9: while the last result is unanswered, pressing Fight takes no challenge. Once the
    // service answers again, the first press settles the old result and the second begins the
    // fight, which makes 8.
    EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 9);
    setOption("server-failures", "");
    press("PVPReadyFightPanel/Fight");  // asks again
    game.wait(.5f);
    press("PVPReadyFightPanel/Fight");
    game.wait(.5f);
    EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 8);
    comeBack();
    EXPECT_EQ(counted(), "1 of 2");
}

TEST_F(Arena, LateAndEmptyAnswersEndNoFight) {
    beginFight();
    // The answer to the first fight is held back for 15 seconds, so it arrives in the middle of
    // the second one and must not end it.
    service.call("answer", "addPvpScoreT", R"({"status":1,"data":{"add_score":22,"still_win_score":0}})", 15.f);
    endFight(true);
    game.play("until PVPEndPanel; wait .5; tap Leave; until PVPMainPanel; gone LoadingPanel");
    beginFight();  // he has asked again, and was answered
    PlayerManager::Instance->ChangeAutoMod(false);
    // 150 steps of a tenth of a second cover the delay. Health is filled up in each, so that the
    // heroes can't fall and end the fight themselves.
    for (int i = 0; i < 150; i++) {
        for (auto& hero : PlayerManager::Instance->roleList) hero->roleInfo->CurHp = hero->roleInfo->HP;
        game.wait(.1f);
    }
    comeBack();
    EXPECT_EQ(counted(), "1 of 2");

    // One answer refuses and the other agrees but carries no data. Both victories must still be
    // counted once each, which turns 1 of 2 into 3 of 4.
    for (const char* answer : {R"({"status":0})", R"({"status":1})"}) {
        beginFight();
        service.call("answer", "addPvpScoreT", answer);
        endFight(true);
        game.play("until PVPEndPanel; wait .5");
        comeBack();
    }
    EXPECT_EQ(counted(), "3 of 4");
}

TEST_F(Arena, DamagedTextsGiveNoMoreFightsAndPreventNone) {
    // Reading is capped at 20. A negative number counts as 0 before ten are added, otherwise -9
    // would give 1 and not 10.
    PVPDataManager::SaveChallengeNum(900);
    EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 20);
    PVPDataManager::SaveChallengeNum(-9);
    PVPDataManager::AddChallenges();
    EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 10);
    for (auto mode : {SAVE_KEY_ENUM::pvp1, SAVE_KEY_ENUM::pvp3})
        for (const char* open : {"_", "x", "900_x_7_8"}) {
            PVPDataManager::SaveNotUpload(open, mode);
            PVPDataManager::CheckNotUpload(mode);
            game.wait(.2f);
            EXPECT_EQ(PVPDataManager::GetNotUpload(mode), "") << open << " would let no fight begin any more";
        }
}

TEST_F(Arena, NothingIsPaidForAFightThatCantBegin) {
    findOpponent();
    // Paid means either a challenge is gone or a result is noted as still to be sent. Each of them
    // alone would cost him something.
    auto paid = [&] { return PVPDataManager::ReadChallengeNum() < 10 || !PVPDataManager::GetNotUpload().empty(); };
    // No text at all, a refusal, and an answer that is well formed but names no heroes. Each must
    // end in a message, not in a fight.
    for (const char* answer : {"", R"({"status":0})", R"({"status":1,"data":{"2":{"ids":[]}}})"}) {
        service.call("answer", "getPvpUserDataT", answer);
        press("PVPReadyFightPanel/Fight");
        game.wait(.5f);
        EXPECT_TRUE(*TipsWindow::isHaveWindow) << answer;
        EXPECT_FALSE(paid());
        TipsWindow::Instance()->BtnSure(true);
        findOpponent();
    }
    goTo(sunday);
    press("PVPReadyFightPanel/Fight");
    EXPECT_TRUE(game.logged("竞技场正在结算中,\n结算剩余时间39分"));
    EXPECT_FALSE(paid());
}

TEST_F(Arena, ADuelToWhichATeamCantComeLeadsHomeAndCountsForNothing) {
    const int honour = held(AllItems::荣誉币);
    for (bool isOwnTeamThere : {true, false}) {
        findOpponent();
        press("PVPReadyFightPanel/Fight");
        waitFor([] { return Play::now->isDuel(); });
        // The names are spoiled once the duel is set up but before its figures are there, so
        // loading them fails. The second round spoils his own team as well.
        for (auto& rival : Play::now->opponent->team) rival.roleData->RoleModel = "nobody";
        if (!isOwnTeamThere)
            for (auto& hero : Play::now->team) hero->RoleModel = "nobody";
        game.play("until MainPanel; gone LoadingPanel; until GameWindow/Right");
        press("GameWindow/Right");
        EXPECT_EQ(held(AllItems::荣誉币), honour);
        // The honour given at the beginning is taken back, and that must not be booked as
        // spending.
        EXPECT_EQ(ItemsManager::GetConsumeData(AllItems::荣誉币), 0);
        EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 10);
        EXPECT_EQ(PVPDataManager::GetNotUpload(), "");
    }
}

TEST_F(Arena, OtherOpponentsCostMoreEachTimeAndStayOffered) {
    give({{2, 1200}});
    const int gold = held(AllItems::金币);
    findOpponent();
    const std::string first = PVPDataManager::ReadEnemyUID();
    press("PVPReadyFightPanel/Refresh");
    const std::string second = PVPDataManager::ReadEnemyUID();
    EXPECT_NE(second, first);
    EXPECT_EQ(held(AllItems::金币), gold - 500);
    // Leaving and coming back must neither draw another opponent nor reset the price, which has
    // gone from 500 to 1000.
    findOpponent();  // the same one, at the same price
    EXPECT_EQ(PVPDataManager::ReadEnemyUID(), second);
    EXPECT_EQ(text("PVPReadyFightPanel", "GoldValue"), "1000");
}

TEST_F(Arena, MoreFightsAreSoldByVipLevelAndANewDayBringsTen) {
    PlayerDataManager::Instance()->SaveTotalPay("168", true);
    const int purchases = VipTowerSys::GetVipBouns().addPvpTimes;
    give({{1, 1000}});
    for (int bought = 0; bought < purchases; bought++) {
        // The purchase is offered when no challenge is left. Its price grows by 100 each time, so
        // the third one costs 300.
        PVPDataManager::SaveChallengeNum(0);
        const int diamonds = held(AllItems::钻石);
        openArena();
        press({"PVPMainPanel/Ready", "PVPMainPanel/Buy"});
        EXPECT_EQ(PVPDataManager::ReadChallengeNum(), 10);
        EXPECT_EQ(held(AllItems::钻石), diamonds - 100 * (bought + 1));
    }
    PVPDataManager::SaveChallengeNum(0);
    press("PVPMainPanel/Ready");
    EXPECT_TRUE(game.logged("今天挑战次数和购买次数已用尽！"));
    EXPECT_EQ(text("PVPMainPanel", "RemainningChallgeNum"), "0");
    // Has to be set before the date changes, because the open page asks anew at midnight. First
    // place in the highest tier is worth the 3500 expected below.
    service.call("answer", "getPvpRankT",
                 R"({"status":1,"data":{"list":[],"my_info":{"last_rank":1,"last_level":4},"count":1}})");
    goTo({2024, 3, 8, 0, 0, 1});  // while he looks at the page
    EXPECT_EQ(text("PVPMainPanel", "RemainningChallgeNum"), "10");
    EXPECT_EQ(text("PVPMainPanel", "diamondNumText"), "3500");
}
