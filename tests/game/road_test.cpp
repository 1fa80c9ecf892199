// The way that every player goes, from an empty machine to the town.
#include <filesystem>

#include "engine/app/script.h"
#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/files.h"
#include "engine/base/options.h"
#include "engine/core/scene.h"
#include "engine/screen/input.h"
#include "engine/screen/widget.h"
#include "game/battle/combatants/player_manager.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/player_load.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/server_save_manager.h"
#include "game/shop_events/summons.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/tutorial_step_analy.h"
#include "tests/game/game_fixture.h"

// Walks through login, opening and town by short scripts, in which "until" waits for something to
// be shown and "gone" for it to vanish. toTitle() has to come before becomeAPlayer(), which starts
// from the title's startButton. The publisher handle lets a test decide what the service answers.
struct Road : GameTest {
    AndroidClass publisher{"com.vantorix.publisher.Script"};

    // A restart leaves the saves on the device alone; a test that wants them gone calls
    // forgetSaves() itself. With isAsked false the login waits for no tap and goes on to
    // startButton with whoever played last.
    void beginAgain(bool isAsked = true) {
        PlayerLoad::isAsked = isAsked;
        restartWorld();
        loadScene("login");
        game.wait(1);
    }
    void play(const std::string& text) { game.play(text); }
    void toTitle(const char* login) {
        beginAgain();
        logIn(login);
    }
    void logIn(const char* login) {
        play(std::string(login) + "; wait .5");
        // The guest's warning and the notice don't come every time, so they are looked for after a
        // short wait. An "until" would wait in vain when they stay away.
        if (findShown("GuestTip")) tap("GuestTip/Sure");
        play("until startButton; wait .5");
        if (findShown("NoticeWindow")) play("tap NoticeWindow/Close; wait .3");
    }
    void becomeAPlayer() {
        play("tap startButton; until Info; wait .3");  // the rules aren't agreed to yet
        // The first tap on startButton only opens the rules. The second one leads into the
        // opening, and only after Understood and Agreed.
        play("tap Understood; gone Info; wait .3; tap Agreed; wait .5; tap startButton; until Skip");
        // Skipping the opening leads into a first fight with speeches. Leaving it by the fight
        // panel's exit brings up the choice of the first hero.
        play(
            "tap Skip; until Speech; wait 2; tap DialogueSystem/BG; wait 3; tap DialogueSystem/BG; wait .5; tap "
            "FightPanel/Exit; until "
            "SelectDefaultRole; wait .5; tap Hero_1");
        play("wait .3; tap Sure; until GetHero/Exit; wait .5; tap GetHero/Exit; until MainPanel; gone LoadingPanel");
        EXPECT_EQ(team(), kTeam);
    }
    static std::vector<int> team() { return FightTeam::Instance()->ToPlayRoleID; }
    // What choosing Hero_1 leaves in the team: hero 5017 in the first place, and -1 for each empty
    // one.
    const std::vector<int> kTeam{5017, -1, -1};
    static constexpr const char* kGuest = "tap Guest";
};

TEST_F(Road, ANewPlayerComesToTheTownWithAHeroAndFindsItAgain) {
    toTitle(kGuest);
    becomeAPlayer();

    // An account's file now lies beside the guest's save. The login must still follow the one who
    // played last, the guest, and not be drawn to the newer file.
    replaceFile(userPath("account-7.xml"), "a newer one, from another machine");
    beginAgain(false);
    play("until startButton; wait 1");
    EXPECT_FALSE(PlayerLoad::isUserLoad) << "whoever played last";
    EXPECT_FALSE(findShown("NoticeWindow")) << "he knows it";
    // The way back into the town is held to half a second of Clock::real(), not of Clock::now(),
    // by which the fights are timed.
    double before = Clock::real();
    play("tap startButton; until MainPanel; gone LoadingPanel");
    EXPECT_LT(Clock::real() - before, .5);
    EXPECT_EQ(sceneName(), "0-0");
    // Leaving through the settings goes back to the title within the same run. The next start must
    // find the same team without another login.
    play(
        "until Skip; tap Skip; wait .3; tap Settings; wait .3; tap BtnExitGame; until startButton; wait .3; tap "
        "startButton; until MainPanel");
    EXPECT_EQ(team(), kTeam);
    play("gone LoadingPanel; wait 1; tap Settings; wait .3; tap BtnExitGame; until startButton; wait .3; tap Change");
    game.wait(.3f);
    // Change doesn't bring back the login by itself. It leaves the device a wish to restart, which
    // the test then fulfils with restartWorld().
    EXPECT_TRUE(Device::takeWishes().restart) << "somebody else wants to play";
    // The restart is done by hand, because beginAgain() would set isAsked itself and hide what
    // Change has left there. Nobody taps in the first round, so the second shows that an
    // unfinished login doesn't use up the question.
    for (const char* when : {"now", "after a login that took too long"}) {
        restartWorld();
        loadScene("login");
        game.wait(1);
        EXPECT_TRUE(sceneName() == "login" && !findShown("Login/Waiting")) << "he is asked " << when;
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Road, AnAccountFindsItsHeroesOnAnotherMachine) {
    toTitle("tap Account");
    becomeAPlayer();
    EXPECT_EQ(QKalvora::NickName(), PlayerDataManager::Instance()->Player.PlayerName);
    // The wait has to come before the restart, and forgetSaves() before the login. Only then can
    // the heroes come from nowhere but the server.
    game.wait(30);  // the server gets them
    beginAgain();
    forgetSaves();
    logIn("tap Account");
    // The consent went with the local saves, so Agreed has to be tapped again before the start.
    play("tap Agreed; wait .5; tap startButton; until MainPanel");
    EXPECT_EQ(team(), kTeam);
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(kTeam[0]);
    EXPECT_TRUE(hero && hero->isOwn);
}

TEST_F(Road, AnAccountComesBackToItsSaveAndAGuestToHisOwn) {
    toTitle("tap Account");
    EXPECT_TRUE(PlayerLoad::isUserLoad);
    // The 2 marks the account's save. Wherever it turns up later, this save has been loaded, while
    // a fresh one gives 0.
    MainPanelManager::SetTutorial("FirstCG", 2);
    game.wait(35);  // its level of honour is told after the first upload, and follows with the next
    EXPECT_TRUE(ServerSaveManager::SendDataCache->empty());

    beginAgain(false);
    play("until startButton");
    EXPECT_TRUE(PlayerLoad::isUserLoad) << "whoever played last";

    // The settings and saves on the device are dropped before the account logs in again, so the 2
    // read below must have come from the server.
    restartWorld();
    (void)settings().open("");
    forgetSaves();
    toTitle("tap Account");
    EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 2);

    // The guest logs in right after the account on the same device and must not inherit its
    // progress.
    toTitle(kGuest);
    EXPECT_FALSE(PlayerLoad::isUserLoad);
    EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 0);
}

TEST_F(Road, WhatTheServerHasLostComesBackFromTheDevice) {
    toTitle("tap Account");
    becomeAPlayer();
    game.wait(30);
    // This empties the archive on the server's side, while the saves on the device stay. It is the
    // reverse of a login on a new machine.
    AndroidClass("com.kalv.gamecenter.sdk.offline.api.SdkAPI").call("resetgameArchiveT", std::string("nobody"));
    toTitle("tap Account");
    // No tap on Agreed is needed here, since the device has kept the consent along with the team.
    play("tap startButton; until MainPanel");
    EXPECT_EQ(team(), kTeam);
    game.wait(30);
    EXPECT_TRUE(ServerSaveManager::SendDataCache->empty());  // the server has it again
}

// A new save would be written over the one that the server has.
TEST_F(Road, WithoutAnAnswerAboutTheSaveNobodyGetsIn) {
    // Two of these answers are no JSON, one has the status 0, and the last has the status 1 but no
    // data. None of them says for certain that there is no save, so none may count as a new
    // player.
    for (const char* answer : {"", "nonsense", R"({"status":0,"data":{}})", R"({"status":1})"}) {
        beginAgain();
        // The answer must be in place before the tap, since the login then asks for the archive.
        publisher.call("answer", "getgameArchiveT", answer);
        play("tap Account; wait 6");
        EXPECT_EQ(sceneName(), "login") << answer;
        EXPECT_FALSE(PlayerLoad::isUserLoad);
        // Nothing may be queued for sending either, or the next upload would carry an empty save
        // to the server.
        EXPECT_TRUE(ServerSaveManager::SendDataCache->empty());
        EXPECT_FALSE(findShown("Waiting"));
    }
    beginAgain();
    // This time no answer comes at all. After 6 seconds the login still waits, and within 30 more
    // it must give up by itself.
    publisher.call("ignore", "getgameArchiveT");
    play("tap Account; wait 6");
    EXPECT_TRUE(findShown("Waiting"));
    play("wait 30");
    EXPECT_FALSE(findShown("Waiting")) << "no wait is endless";
    // It is the same run without a restart, so giving up must leave the login fit to begin anew.
    play("tap Account; until startButton");  // the next try
}

TEST_F(Road, ATableThatCantBeReadIsNamed) {
    beginAgain();
    // The manager is called up first, so that it exists and has begun to load. Then the failure is
    // set by hand and its routines are stopped; if they ran on, they could finish the loading and
    // overwrite it.
    DataManager::Instance();
    DataManager::FailedTable = "Hero", DataManager::LoadOver = false;
    DataManager::Instance()->stopRoutines();
    play(kGuest + std::string("; until failure"));
    EXPECT_NE(findShown("failure")->get<Label>()->text.find("Hero"), std::string::npos);
    game.wait(5);
    // Five seconds later the game must still be in the loading scene and not go on without the
    // table.
    EXPECT_EQ(sceneName(), "SecondScene");
}

// Does what he is shown, and else goes on to the next stage as fast as he can.
struct Newcomer {
    Game& game;
    // Grows by one each time goOn() leaves by the panel of a lost fight.
    int lost = 0;
    std::set<std::string> told;  // by the guides

    // Drags as a finger does: press, hold, move, release, with game time in between so that each
    // event is handled by itself. If the card or the goal isn't shown, nothing happens, and the
    // next goOn() tries again.
    void carry(ObjectRef card, ObjectRef to) {
        if (!card || !to) return;
        Vec2 from = middleOf(card), goal = middleOf(to);
        postInput({InputEvent::Press, from, ""});
        game.wait(.3f);
        postInput({InputEvent::Move, goal, ""});
        game.wait(.1f);
        postInput({InputEvent::Release, goal, ""});
        game.wait(.1f);
    }
    // Finds the first owned hero who is in the team, or who isn't, as asked. The buttons carry the
    // index in the roster, so the loop counts over all heroes and not just the owned ones. The
    // result is empty if his button isn't shown.
    static ObjectRef cardOfOne(bool isInTeam) {
        auto& roster = RoleDataManager::Instance()->RoleList;
        auto& team = FightTeam::Instance()->ToPlayRole;
        for (size_t i = 0; i < roster.size(); i++)
            if (roster[i]->isOwn && (std::ranges::find(team, roster[i]) != team.end()) == isInTeam)
                return findShown("BtnRoleInfo" + std::to_string(i));
        return {};
    }
    void obey(const Tutorial& step) {
        // True only when this step is met for the first time. Later turns at the same step see
        // false and do the right thing after the deliberate mistake.
        const bool isNew = told.insert(step.Dialogue + step.Tips).second;
        if (!step.Dialogue.empty()) return TutorialStepAnaly::Instance()->BtnOfCtrlSpeak();
        if (step.DragTo >= 0) {  // first he tries all else: another kind of heroes, the wrong one, another free stand
            tap("Kind1");
            // On a later try the step for the last place is answered by tapping the card instead
            // of dragging it, so both ways of filling a place are used.
            if (ObjectRef card = cardOfOne(false); card && !isNew && step.DragTo == 2) return tapAt(middleOf(card));
            // The first try drags a hero who is already in the team; the next ones take one who
            // isn't. Both go to Slot2, whichever place the step asks for.
            return carry(cardOfOne(isNew), findShown("Slot2"));
        }
        // A step without a button points at something in the world, which is tapped by its sign.
        tap(step.ButtonPath.empty() ? "Sign_" + step.NameIn3D : step.ButtonPath);
    }
    void fight() {
        auto team = PlayerManager::Instance.get();
        // Switches to automatic fighting once the fight is running, and not again while that is
        // on, since this is reached every half second.
        if (team && GameManager::Instance()->gamestate == GameState::GameRun && !PlayerManager::isAutomod)
            team->ChangeAutoMod(true);
    }
    // Takes one action per call and returns: speech first, then the guide's step, then open
    // windows, and the fight if none of these is there. A guide must come before the windows, or
    // the newcomer would tap past it.
    void goOn() {
        if (DialogueSystem::isPlayingDialogue) return DialogueSystem::Instance->BtnOfNextDialoge();
        if (auto* step = TutorialStepAnaly::Instance()->GetCurrentTutorial()) return obey(*step);
        // Stages count from 1 and have nine gates to a chapter: stage 1 is Gate0, stage 9 is
        // Gate8, and stage 10 is Gate0 again.
        int gate = (PlayerDataManager::Instance()->Player.Scene - 1) % 9;
        // The order matters, since the first one shown is tapped. Windows come before the panels
        // beneath them, and Back stands last, as it would leave a panel where something could
        // still be done.
        const std::vector<std::string> ways{"AchievementWindow/Fine",
                                            "SummonShow/Exit",
                                            "CallHero_Window/Sure",
                                            "ReceiveReward_Window/Close",
                                            "NewGift_Window/Close",
                                            "ActivityJihan_Window/Close",
                                            "ActivityZhenglu_Window/Close",
                                            "ZhengluGift_Window/btnBuy",
                                            "RongzhenchenGift_Window/Close",
                                            "SevenDayActivity_Window/Close",
                                            "SignInAward_Window/Close",
                                            "MonthCardGift_Window/Close",
                                            "MonthCardDemoPanel/Try",
                                            "SelectModel_Window/Stick",
                                            "GetHero/Exit",
                                            "HerosJourney_Window/Close",
                                            "RealName_Window/Close",
                                            "OpenNewFunctions_Window/Look",
                                            "HerosJourneyPanel/Choose",
                                            "BtnContinue_UI",
                                            "BtnExit_UI",
                                            "NormalFailPanel/Leave",
                                            "StartFight",
                                            "Gate" + std::to_string(gate),
                                            "MainPanel/Fight",
                                            "Back"};
        for (auto& way : ways) {
            if (!findShown(way)) continue;
            lost += way == "NormalFailPanel/Leave";
            return void(tap(way));
        }
        fight();
    }
};

TEST_F(Road, ANewPlayerIsLedThroughTheFirstStages) {
    toTitle(kGuest);
    becomeAPlayer();
    Newcomer newcomer{game};
    auto& player = PlayerDataManager::Instance()->Player;
    // The player is held by reference, so the loop sees the stage rise. It gives up after 2400
    // seconds of game time, at most 4800 turns, so a newcomer who is stuck fails the test instead
    // of hanging it.
    for (float t = 0; t < 2400 && player.Scene < 7; t += .5f) {
        newcomer.goOn();
        game.wait(.5f);
    }
    EXPECT_EQ(player.Scene, 7);
    EXPECT_LE(newcomer.lost, 2);
    // The newcomer remembers speech and tip joined together, so a bare tip is found only if its
    // step came without speech.
    for (const char* tip :
         {"路上人多才热闹，再挑一位同伴", "按住一位英雄，拖到这里", "从第一关开始", "把新同伴拖到最后一个位置",
          "看看旅程的第一个目标", "碎片集齐了，快召唤！", "城里有新鲜事，回去看看", "召唤之门开了，快去看看！"})
        EXPECT_TRUE(newcomer.told.contains(tip)) << "too quick for the guide: " << tip;
    EXPECT_EQ(std::ranges::count(team(), -1), 0) << "nobody is missing";
    EXPECT_FALSE(AllChectManager::HaveSuperFree()) << "a guide has led to it";
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
