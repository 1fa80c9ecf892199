// Into levels and back, from the hub and through the practice ground.
#include <malloc.h>

#include "engine/app/script.h"
#include "engine/core/scene.h"
#include "engine/core/world.h"
#include "engine/screen/controls.h"
#include "engine/screen/input.h"
#include "game/ads_mail/film_screen.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/game_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/main_panel.h"
#include "game/flow/play.h"
#include "game/flow/setting_window.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/reward_window.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/ui/audio_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"
#include "tests/won_fight.h"

// Each test starts in the hub, scene "0-0", with hero 5001 in the first place and the main page
// open. enter() and leave() change scenes through UIGameManager as the game does, and both return
// only after load() has seen the change through.
struct LevelsTest : GameTest {
    using enum PanelName;
    LevelsTest() {
        game.loadTables();
        loadScene("0-0");
        flow()->ChangeToPlayList(0, RoleDataManager::Instance()->FindRoleInRolelist(5001), false);
        ui()->OpenPanel(MainPanel);
        game.wait(1);
    }
    static Ref<UIGameManager> flow() { return UIGameManager::Instance(); }
    static PanelName shown() { return ui()->GetCurrentOpenPanel(); }
    // Waits up to ten seconds for the loading page to go, then up to five more for an ordinary
    // page to stand. Only the first wait is asserted, and a failure there ends load() but not the
    // test that called it.
    void load() {
        for (int i = 0; i < 100 && flow()->LoadingPanel->shown(); i++) game.wait(.1f);
        ASSERT_FALSE(flow()->LoadingPanel->shown());
        game.wait(.3f);
        for (int i = 0; i < 50 && !ui()->JudgeHaveNormalPanel(""); i++) game.wait(.1f);  // the hero comes in first
    }
    void enter(const char* scene = "SkillShow", GameType type = GameType::SkillShow) {
        flow()->EnterLevel(scene, type);
        load();
    }
    void leave() {
        flow()->ExitLevel(false);
        load();
    }
    void play(const std::string& text) {
        game.play(text);
        // Three more frames let the last tap of the script take effect before anything is checked.
        game.frames(3);
    }
};

// Counts the given objects and everything below them: one root with two childless children makes
// 3.
static int objectsBelow(const std::vector<Object*>& all) {
    int count = int(all.size());
    for (Object* object : all) count += objectsBelow(object->rawChildren());
    return count;
}

TEST_F(LevelsTest, AHundredRoundsLeaveNothingBehind) {
    int objects = 0;
    size_t memory = 0;
    // The first ten rounds may still fill what is kept for good, so round 10 sets the measure.
    // After ninety more the number of objects must be the same, and memory may have grown by less
    // than 100,000 bytes.
    for (int round = 0; round <= 100; round++) {
        // Opened before the level to see that leaving leads back here and not just to the main
        // page.
        ui()->OpenPanel(TeamPanel);
        enter();
        ASSERT_EQ(sceneName(), "SkillShow");
        ASSERT_EQ(shown(), FightPanel);
        ASSERT_TRUE(*PlayerManager::curPlayer);
        leave();
        ASSERT_EQ(sceneName(), "0-0");
        ASSERT_EQ(shown(), TeamPanel) << "where the player had been";
        // A listener that stayed behind after a level would make this 2 in the next round.
        EXPECT_EQ(UIManagerBase::action->size(), 1u);
        ui()->OpenPanel(MainPanel);
        // The log grows with every round and would be taken for a leak. clear() alone keeps its
        // memory, so it is shrunk as well.
        game.log.clear(), game.log.shrink_to_fit();
        int count = objectsBelow(World::get().roots);
        // What malloc has handed out and not got back, so memory that was freed but is still held
        // by the process doesn't count.
        size_t bytes = mallinfo2().uordblks;
        if (round == 10) objects = count, memory = bytes;
        if (round == 100) {
            EXPECT_EQ(count, objects);
            EXPECT_LT(bytes, memory + 100'000);
        }
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Twice through all of them: what is kept comes with the first time.
TEST_F(LevelsTest, EveryStageOfTheStoryIsLeftBehind) {
    auto heroes = RoleDataManager::Instance();
    int objects = 0;
    size_t memory = 0;
    for (int round = 0; round < 2; round++) {
        for (int stage = 1; stage <= PlayerData::MaxScene; stage++) {
            SCOPED_TRACE(stage);
            CurrentPlay::CurrentLevel = stage;
            // A new hero for each stage, so that nothing a fight did to him goes along to the
            // next.
            heroes->FightRoleList = {heroes->CreateRole(5001, 6, 60)};
            auto map = MapDataManager::getMapData(stage);
            // Only the first scene of each stage is entered, the second is not visited here.
            flow()->EnterLevel(map->Scene1, GameType::Normal);
            load();
            ASSERT_EQ(sceneName(), map->Scene1);
            ASSERT_TRUE(*PlayerManager::curPlayer);
            leave();
            ASSERT_EQ(sceneName(), "0-0");
        }
        game.log.clear(), game.log.shrink_to_fit();
        int count = objectsBelow(World::get().roots);
        size_t bytes = mallinfo2().uordblks;
        // The first round has nothing to compare with. Its values are stored below, after this
        // check, and the second round is measured against them.
        if (round == 1) {
            EXPECT_EQ(count, objects);
            EXPECT_LT(bytes, memory + 100'000);
        }
        objects = count, memory = bytes;
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(LevelsTest, WhatStoppedAFightDoesntStartItAgainWhenThePlayerLeaves) {
    enter();
    CameraManager::getInstance()->LookAway({});  // after half a second the fight would go on
    // Just short of that half second, so the moment to go on falls into the time when the level is
    // being left.
    game.wait(.4f);
    flow()->ExitLevel(false);
    // Looked at frame by frame, because a fight that ran for a single frame would be missed by a
    // check at the end.
    while (sceneName() != "0-0") {
        game.frames(1);
        ASSERT_EQ(GameManager::Instance()->gamestate, GameState::Loading);
    }
}

TEST_F(LevelsTest, ARestartForgetsTheSceneThatWasLoading) {
    loadSceneLater("SkillShow");
    // Two frames put the load under way before the restart. The second waited for afterwards gives
    // a forgotten load the time to show itself.
    game.frames(2);
    game.restart();
    loadScene("0-0");
    game.wait(1);
    EXPECT_EQ(sceneName(), "0-0");
}

TEST_F(LevelsTest, ThePracticeFightLeadsToTheFirstHero) {
    // The practice fight runs as stage 300. The 12 chosen before must be there again when it is
    // over.
    CurrentPlay::CurrentLevel = 12;
    enter("jiaoxue", GameType::Tutorial);
    EXPECT_EQ(Play::now->stage, 300);
    EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 1);
    // Going back is not offered during practice, so no window may open.
    flow()->Return();
    EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "");
    bool ran = false;
    // A callback and a page to return to are both given, and neither may count here: the choice of
    // the first hero comes instead, and the callback never runs.
    flow()->ExitLevel(true, Action<>([&] { ran = true; }), HerosPanel);
    load();
    EXPECT_EQ(CurrentPlay::CurrentLevel, 12);
    EXPECT_EQ(shown(), SelectDefaultRole);
    EXPECT_FALSE(ran);
    EXPECT_FALSE(Play::now->isTutorial());
}

TEST_F(LevelsTest, ARewardOnTheWayStopsNobody) {
    Levels::Instance()->EnterPlace("jiayuan", PanelName::HomeDisplayPanel);
    // Five frames in, the scene is still loading when the reward arrives.
    game.frames(5);
    GoodsGrants::SetGetWindowUI({GoodsInfo(2, 5, 0)});
    game.play("gone LoadingPanel");
    EXPECT_EQ(sceneName(), "jiayuan");
    // The open reward holds time at 0, and the loading has to come to its end in spite of that.
    EXPECT_EQ(Clock::scale(), 0) << "it is there to be seen";
    game.play("until ReceiveReward_Window/Close; tap ReceiveReward_Window/Close; gone ReceiveReward_Window");
    EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(LevelsTest, AScreenThatTakesTheCoverAwayStopsNoLevel) {
    flow()->EnterLevel("SkillShow", GameType::SkillShow);
    // The cover is taken away while the level still loads, so the end of loading can't depend on
    // the cover being there.
    flow()->SetCover_MainMask(false);
    load();
    EXPECT_EQ(sceneName(), "SkillShow");
    EXPECT_FALSE(GameManager::Instance()->isLoading);
}

TEST_F(LevelsTest, AFightWithoutItsFirstOrSecondSceneLeadsHomeAndHasCostNothing) {
    // Taken before anything is paid, as the amounts each failed try has to restore.
    const int energy = held(AllItems::体力), diamonds = held(AllItems::钻石);
    int tries = 0;
    // The stake of 4 and the 30 diamonds match what the loop takes away before each try. They tell
    // enter() what to give back, and returnTry counts how often the try itself is returned.
    const Play fight{.stage = 9,
                     .team = RoleDataManager::Instance()->FightRoleList,
                     .stake = {int(AllItems::体力), 4},
                     .returnTry = Action<>([&] { tries++; }),
                     .diamonds = 30};
    // The first pass fails at the first scene. The second gets into the fight and fails only on
    // the way to the second scene, when more has already been set up.
    for (bool hasFirst : {false, true}) {
        ItemsManager::Instances()->AddItems(AllItems::体力, -4);
        ItemsManager::Instances()->AddItems(AllItems::钻石, -30);
        flow()->enter(fight, hasFirst ? "" : "nowhere");
        load();
        if (hasFirst) {
            flow()->EnterSceondScene("nowhere");
            game.wait(1);
            load();
        }
        EXPECT_EQ(sceneName(), "0-0");
        EXPECT_EQ(shown(), MainPanel);
        EXPECT_FALSE(CurrentPlay::isInGame || GameManager::Instance()->isLoading);
        EXPECT_EQ(held(AllItems::体力), energy);
        EXPECT_EQ(held(AllItems::钻石), diamonds);
        // Giving the diamonds back isn't enough, the sum spent today has to forget them too.
        EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0) << "they weren't spent";
        // One more with each pass, 1 and then 2, so a try is returned once for each failure and
        // not twice.
        EXPECT_EQ(tries, hasFirst + 1);
        EXPECT_TRUE(tap("GameWindow/Right")) << "he is told why";
        game.wait(1);
    }
}

TEST_F(LevelsTest, WhoHasSeveralFormsKeepsHisSkillsInTheNextScene) {
    constexpr int kManyForms = 5025;
    const auto map = DataManager::Instance()->MapDatas[9];
    flow()->enter({.stage = 9, .team = {RoleDataManager::Instance()->CreateRole(kManyForms, 1, 15)}}, map->Scene1);
    load();
    EXPECT_TRUE(findShown("FightPanel/Skill0"));
    // These three lines set by hand the state in which the second scene is entered, without
    // playing the first one to its end.
    PlayerManager::willShow = false;
    GameManager::Instance()->gamestate = GameState::Loading;
    GameManager::Instance()->isLoading = true;
    flow()->EnterSceondScene(map->Scene2);
    game.wait(5);
    ASSERT_EQ(sceneName(), map->Scene2);
    EXPECT_TRUE(findShown("FightPanel/Skill0"));
}

TEST_F(LevelsTest, SpecialLevelsTakeATeamOfTheirOwn) {
    auto heroes = RoleDataManager::Instance();
    auto mine = heroes->FindRoleInRolelist(5003);
    flow()->EnterSpecialLevel(601, {heroes->CreateRole(5003, 2, 9), {}}, GameType::Guard);
    // A made-up 5003 is handed over, but the player's own takes his place in the team. The empty
    // second place stays empty.
    EXPECT_EQ(heroes->FightRoleList, (Rows<HeroData>{mine, {}}));
    load();
    EXPECT_EQ(Play::now->stage, 601);
    auto stranger = heroes->CreateRole(5004, 2, 9);
    flow()->EnterChallengeTowerLevel(601, {stranger}, GameType::Normal);
    // In the tower the hero handed over is himself the one who fights.
    EXPECT_EQ(heroes->FightRoleList, Rows<HeroData>{stranger});
    load();
    flow()->EnterSkillShow(*mine);
    load();
    EXPECT_EQ(sceneName(), "SkillShow");
    // The skills are shown by a copy at level 60, while the player's own hero stays at level 1.
    EXPECT_EQ(Play::now->team.at(0)->Level, 60);
    EXPECT_EQ(mine->Level, 1);
}

// Each hits or moves in a way of his own; forms have skills of their own. Whoever falls by some mishap stands up again.
TEST_F(LevelsTest, EveryKindOfHeroTriesHisSkillsOnStrawMen) {
    auto heroes = RoleDataManager::Instance();
    // Kept for comparison, since the skill show puts a hero of its own into the fight and must
    // bring this team back afterwards.
    auto team = heroes->FightRoleList;
    CurrentPlay::CurrentLevel = 12;
    for (int id : {5002, 5004, 5012, 5025, 5033, 5127, 5131, 5136, 5140}) {
        SCOPED_TRACE(id);
        ui()->OpenPanel(HerosPanel);
        flow()->EnterSkillShow(*DataManager::Roles[id]);
        load();
        game.wait(2);
        auto level = LevelManger::Instance();
        auto hero = *PlayerManager::curPlayer;
        ASSERT_TRUE(hero);
        auto strawMen = level->LevelEnemys;
        EXPECT_EQ(strawMen.size(), 12u);
        EXPECT_EQ(findShown("FightPanel/SceneName")->get<Label>()->text, DataManager::Roles[id]->RoleName);
        int struck = 0;
        // Looks at every straw man after each frame, 30 to the second, so watch(2.5f) makes 75
        // looks. A man who is hurt for several frames is counted in each, which is why the checks
        // ask only whether there was anything at all.
        auto watch = [&](float seconds) {
            for (int i = 0; i < int(seconds * 30); i++) {
                game.frames(1, 1 / 30.f);
                for (auto& man : strawMen) struck += man->state == EnemyStateType::Hurt;
            }
        };
        for (int i = 0; i < RoleInfo::kSkillsOfModel; i++) {
            // Back to idle before each skill, so that the end of the one before can't keep the tap
            // from working.
            hero->enter(PlayerIdle::Instance());
            play("tap FightPanel/Skill" + std::to_string(i));
            bool isDone = false;
            // The skill has up to four seconds to begin. The waiting goes through watch(), so
            // early hits are counted too.
            for (int t = 0; t < 40 && !isDone; t++) {
                watch(.1f);
                isDone = hero->stateType == PlayerStateType::Skill;
            }
            EXPECT_TRUE(isDone) << "skill " << i;
            watch(2.5f);
        }
        EXPECT_GT(struck, 0);
        // Counted from zero again, or the hits of the skills would pass for those of the plain
        // attack.
        struck = 0;
        play("tap FightPanel/Attack");
        watch(3);
        EXPECT_GT(struck, 0) << "by a blow";
        // Enough to fell the first man whatever his health. Seven seconds later there must be
        // twelve again, and by then the skills are ready and the hero is at full health.
        strawMen[0]->addHp(-1e9f);
        game.wait(7);
        EXPECT_EQ(level->LevelEnemys.size(), 12u);
        for (auto& skill : hero->roleInfo->skills) EXPECT_LE(skill.curCDtime, 0);
        EXPECT_EQ(hero->roleInfo->CurHp, hero->roleInfo->HP);

        play("tap FightPanel/Exit");
        load();
        EXPECT_EQ(shown(), HerosPanel);
        // The show is a level of its own, but it must leave the chosen stage and the team
        // untouched.
        EXPECT_EQ(CurrentPlay::CurrentLevel, 12);
        EXPECT_EQ(heroes->FightRoleList, team);
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(LevelsTest, SpecialLevelsAreEliteInEliteMode) {
    // In elite mode special level 5 is looked up as map 1005. Only that map is pointed at
    // SkillShow, so arriving there shows which one was taken.
    DataManager::Instance()->MapDatas[1005]->Scene1 = "SkillShow";
    CurrentPlay::tollgateMode = TOLLGATE_MODE::精英;
    flow()->EnterSpecialLevel(5, {}, GameType::Normal);
    load();
    EXPECT_EQ(sceneName(), "SkillShow");
}

TEST_F(LevelsTest, EachKindOfFightHasItsOwnEnd) {
    // What opens after a win and after a loss for each kind. Two kinds use one panel for both, and
    // the last stays in the fight.
    struct {
        FROMTYPE kind;
        PanelName won, lost;
    } ends[] = {{FROMTYPE::普通副本, SuccessPanel, NormalFailPanel},
                {FROMTYPE::警备队, PoliceSuccessPanel, PoliceSuccessPanel},
                {FROMTYPE::竞技场3v3, PVPEndPanel, PVPEndPanel},
                {FROMTYPE::暄铖靖挑战, SuccessPanel, NormalFailPanel},
                {FROMTYPE::片头, FightPanel, FightPanel}};
    for (auto& end : ends) {
        Play::now->kind = end.kind;
        // Back to the fight before each outcome, so that a panel still open from the one before
        // can't pass for the new one.
        ui()->OpenPanel(FightPanel);
        flow()->OpenSuccessPanel();
        EXPECT_EQ(shown(), end.won) << enumName(end.kind);
        ui()->OpenPanel(FightPanel);
        flow()->OpenFailPanel();
        EXPECT_EQ(shown(), end.lost) << enumName(end.kind);
    }
}

TEST_F(LevelsTest, InAFightTheBackKeyAndAPauseOpenTheSettings) {
    enter();
    // Lets the given time pass at 60 frames a second before the key, so back(.5f) presses after 30
    // frames. The time since the last press matters to the checks below.
    auto back = [&](float after) {
        game.frames(int(after * 60));
        pressKey("escape");
        game.frames(2);
    };
    // The running state is put aside and Loading set in its place, to be restored after the first
    // press.
    const GameState fight = std::exchange(GameManager::Instance()->gamestate, GameState::Loading);
    back(1);
    EXPECT_FALSE(ui()->PanelOpen(Setting_Window)) << "the heroes are still on their way";
    GameManager::Instance()->gamestate = fight;
    bool refused = false;
    // An open question gets the key first: one press refuses it and does nothing else, and only
    // the next opens the settings.
    TipsWindow::Instance()->CreatPopWindow("再来一次？", {}, Action<>([&] { refused = true; }));
    back(1);
    EXPECT_TRUE(refused);
    EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "");
    back(1);
    EXPECT_TRUE(ui()->PanelOpen(Setting_Window));
    EXPECT_EQ(Clock::scale(), 0);
    back(.5f);
    EXPECT_TRUE(ui()->PanelOpen(Setting_Window)) << "too soon";
    // Shorter than the .5 that was too soon, so the refused press didn't start the wait over: both
    // times together are enough.
    back(.4f);
    EXPECT_FALSE(ui()->PanelOpen(Setting_Window));
    EXPECT_EQ(Clock::scale(), 1);
    // A duel in the arena isn't stopped when the app goes into the background, but an ordinary
    // stage is.
    Play::now->kind = FROMTYPE::竞技场1v1;
    appPaused(true), appPaused(false);
    EXPECT_FALSE(ui()->PanelOpen(Setting_Window));
    Play::now->kind = FROMTYPE::普通副本;
    appPaused(true), appPaused(false);
    EXPECT_TRUE(ui()->PanelOpen(Setting_Window));

    play("tap Tap; tap BtnExitLevel");
    load();
    EXPECT_EQ(shown(), MainPanel);
    EXPECT_FALSE(CurrentPlay::isInGame);
    // The settings had stopped time, and leaving through them must start it again.
    EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(LevelsTest, AfterALevelTheHubTellsOnceWhatHasOpened) {
    enter();
    // The progress is made inside the level, so the hub hears of it only on the way back.
    PlayerDataManager::Instance()->setCurrentMaxLevel(8, TOLLGATE_MODE::普通);
    leave();
    EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "OpenNewFunctions_Window");
    ui()->HidePanel(OpenNewFunctions_Window);
    game.wait(1);
    play("tap Sign_科技局");
    EXPECT_EQ(shown(), ScienceTechnologyPanel) << "its picture is still on the way there";
    // A second trip without new progress must bring no second telling.
    enter();
    leave();
    EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "");
}

TEST_F(LevelsTest, WhoWinsOnWithoutALookAtTheTownIsToldLaterWhatHasOpened) {
    GameOptions::Instance()->SkipTorialStep = true;  // while guides lead him, nothing is told
    enter();
    // Eight wins in a row without the hub between them, so whatever opens on the way has to be
    // remembered.
    for (int stage = 8; stage <= 15; stage++) {
        ui()->OpenPanel(FightPanel);
        PlayerDataManager::Instance()->Player.Scene = stage;
        chooseFight(stage);
        flow()->OpenSuccessPanel(GameType::Normal);
    }
    leave();
    // Entries that make no sense are put in front of the real ones. They must be passed over
    // without losing those behind them.
    MPlayerPrefs::SetString("openedUntold", "?,99," + MPlayerPrefs::GetString("openedUntold"));  // damaged
    // One is told at each return to the main page, in the order in which they opened. After these
    // two the list is used up and the last return is silent.
    for (std::string name : {"竞技场", "试炼之塔"}) {
        ui()->OpenPanel(HerosPanel);
        game.wait(1.5f);
        ui()->OpenPanel(MainPanel);
        game.wait(1.5f);
        ASSERT_EQ(ui()->JudgeHavePopUpWindow(), "OpenNewFunctions_Window");
        EXPECT_EQ(findShown("FuntionName")->get<Label>()->text, name);
        ui()->HidePanel(OpenNewFunctions_Window);
    }
    ui()->OpenPanel(HerosPanel);
    ui()->OpenPanel(MainPanel);
    game.wait(1.5f);
    EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "");
}

TEST_F(LevelsTest, AnOpenRewardDoesntHoldUpTheWayIntoALevel) {
    // An open reward stops time, so the way into the level has to get it going again.
    flow()->SetGetWindowUI(2, 100);
    game.wait(1);
    enter();
    EXPECT_EQ(sceneName(), "SkillShow");
    EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(LevelsTest, ARewardThatWaitsWhenALevelBeginsIsShownAfterIt) {
    // Closing the first reward starts the level while the second still waits in line.
    flow()->SetGetWindowUI(2, 100, 0, Action<>([] { flow()->EnterLevel("SkillShow", GameType::SkillShow); }));
    flow()->SetGetWindowUI(3, 7);
    ui()->HidePanel(ReceiveReward_Window);
    load();
    EXPECT_EQ(shown(), FightPanel);
    leave();
    ASSERT_EQ(ui()->JudgeHavePopUpWindow(), "ReceiveReward_Window");
    // The 7 marks the second reward: it was kept through the level and not replaced by the first.
    EXPECT_EQ(GetGoodsWindowManager::GoodsList->at(0).Num, 7);
    ui()->HidePanel(ReceiveReward_Window);
    EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "");
}

// However wildly the player taps and goes back while scenes change: he ends in the hub or in a level, never between.
TEST_F(LevelsTest, HastyPlayersNeverGetStuckBetweenScenes) {
    // The scenes in which no fight runs. Any other name counts as a level and has to agree with
    // isInGame.
    static const std::set<std::string> outside{"0-0", "start", "login", "SecondScene", "CGtest_G", "jiayuan", "Union"};
    PlayerDataManager::Instance()->setCurrentMaxLevel(54, TOLLGATE_MODE::普通);
    for (int i = 0; i < 1500; i++) {
        // The number picks the kind of step. A level is entered only from outside and while
        // nothing loads; otherwise that share goes to the buttons, so a 60 during loading taps a
        // random live button, or nothing if there is none.
        int what = Random::until(0, 100);
        bool loads = flow()->LoadingPanel->shown();
        if (what < 30) tapAt({Random::until(0, 1280) + .5f, Random::until(0, 720) + .5f});
        else if (what < 50) pressKey("escape");
        else if (what < 55) appPaused(true), appPaused(false);
        else if (what < 70 && !loads && !CurrentPlay::isInGame) flow()->EnterLevel("SkillShow", GameType::SkillShow);
        else if (auto buttons = liveComponents(typeOf<Button>()); !buttons.empty())
            tapAt(middleOf(Random::of(buttons)->object()));
        game.frames(Random::until(0, 40), 1 / 30.f);
        // Only every tenth step is looked at, so that taps, keys and pauses can pile up before
        // things have to settle.
        if (i % 10) continue;
        game.frames(3);
        // Open settings hold time at 0, so they are closed before load() waits for anything.
        if (ui()->PanelOpen(Setting_Window)) ui()->HidePanel(Setting_Window);
        if (auto film = FilmScreen::Instance(); film->object()->active()) film->Leave();  // the game waits for it
        load();
        ASSERT_TRUE(ui()->JudgeHaveNormalPanel("")) << "after step " << i << " in " << sceneName();
        // The name of the scene and isInGame needn't change in the same frame. They get two
        // seconds to agree before it counts as being stuck.
        for (int n = 0; n < 20 && !outside.contains(sceneName()) != CurrentPlay::isInGame; n++) game.wait(.1f);
        ASSERT_EQ(!outside.contains(sceneName()), CurrentPlay::isInGame) << "after step " << i << " in " << sceneName();
    }
}

TEST_F(LevelsTest, SettingsOutliveTheProgram) {
    ui()->OpenPanel(Setting_Window);
    // Sound goes off and Low on. Music isn't touched and shows later that the rest was not
    // switched along with them.
    play("wait .3; tap Setting_Window/Sound; tap Setting_Window/Low");
    EXPECT_FALSE(AudioManager::SoundControl);
    EXPECT_TRUE(flow()->isLowDevice);
    game.restart();
    game.loadTables();
    // Read before the settings are opened, so the quality has to come with the start and not with
    // the window.
    EXPECT_EQ(GameManager::Instance()->Quilty, GameQuilty::Low);
    ui()->OpenPanel(Setting_Window);
    EXPECT_FALSE(findShown("Setting_Window/Sound")->get<Toggle>()->isOn());
    EXPECT_TRUE(findShown("Setting_Window/Music")->get<Toggle>()->isOn());
    EXPECT_TRUE(findShown("Setting_Window/Low")->get<Toggle>()->isOn());
}
