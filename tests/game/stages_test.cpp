// The way through a stage, from the map to what it gives.
#include "engine/base/random.h"
#include "engine/core/scene.h"
#include "engine/screen/input.h"
#include "engine/screen/scroll.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/flow/game_manager.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/heros_advance.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/guide_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/sweep.h"
#include "game/stages/team_panel_manager.h"
#include "game/stages/tollgate_panel_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/stages/w_sweep_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"
#include "tests/won_fight.h"

// Plays stages in the running game: a test puts the stage, the mode, the team or the purse where
// the managers keep them, opens a panel or presses its buttons, lets time pass, and compares what
// is held, saved or shown. The constructor and restart() both go through begin(), so after a
// restart the tables, the scene and the main panel are there again and only what was saved remains
// of the rest. Much of the state is static, so the kind of stage, CurrentLevel and tollgateMode
// have to be set before the panel that reads them is opened.
struct StagesTest : GameTest {
    StagesTest() { begin(); }
    void begin() {
        game.loadTables();
        loadScene("0-0");
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
        game.wait(1);
    }
    void restart() {
        game.restart();
        begin();
    }
    // Activates the hero, then looks him up in the list. The result is the listed hero himself and
    // no copy: a test that changes Quality through it sees the panels follow.
    static Shared<HeroData> owned(int id) {
        RoleDataManager::Instance()->RoleActivation(id, 1, 1);
        return RoleDataManager::Instance()->FindRoleInRolelist(id);
    }
    // As if it had been fought
    void win(int stage, FROMTYPE kind = FROMTYPE::普通副本) {
        CurrentPlay::CurrentLevel = stage;
        winFight(stage, kind);
        UIManagerBase::Instances()->OpenPanel(PanelName::SuccessPanel);
        game.wait(.2f);
        // Whatever speed the fight or the success page left behind, the rest of the test begins at
        // the normal one.
        Clock::setScale(1);
    }
    static PlayerData& player() { return PlayerDataManager::Instance()->Player; }
    // The saved tries as pairs of stage and number: "1_5,2_5," means five left for stage 1 and
    // five for stage 2.
    static std::string left() { return settings().text("33"); }
};

TEST_F(StagesTest, CountWhatIsLeftToday) {
    auto first = MapDataManager::getMapData(1);
    auto normal = TOLLGATE_MODE::普通;
    EXPECT_TRUE(left().starts_with("1_5,2_5,")) << left();
    // Of these two calls only one costs a try, so 5 becomes 4 and not 3; stage 2 keeps its five.
    MapDataManager::setDropTimes(*first, true, normal);
    MapDataManager::setDropTimes(*first, false, normal);
    EXPECT_TRUE(left().starts_with("1_4,2_5,")) << left();
    // The middle entry has no readable number. It must fall back to the full five without spoiling
    // its neighbours, so stage 1 still reads 4 and stage 3 still reads 2. The restart is what
    // makes the game read this text.
    settings().set("33", "1_4,2_x,3_2");
    restart();
    EXPECT_EQ(MapDataManager::getDropTimes(*first, normal), 4);
    EXPECT_EQ(MapDataManager::getDropTimes(*MapDataManager::getMapData(2), normal), 5) << "damaged";
    EXPECT_EQ(MapDataManager::getDropTimes(*MapDataManager::getMapData(3), normal), 2);
    // Stage 3 stood at 2, so a five here can only come from the new day.
    runResets(Reset::Day);
    EXPECT_EQ(MapDataManager::getDropTimes(*MapDataManager::getMapData(3), normal), 5);

    player().EliteScene = 3;
    CurrentPlay::tollgateMode = TOLLGATE_MODE::精英;
    // In the elite mode a stage of the story leads to the row 1000 above it, 54 to 1054, while 601
    // is returned under its own number.
    EXPECT_EQ(MapDataManager::getMapData(54)->MapID, 1054);
    EXPECT_EQ(MapDataManager::getMapData(601)->MapID, 601) << "of another mode";
}

TEST_F(StagesTest, AVictoryIsGivenOnceAndLeadsOn) {
    auto hero = owned(5001);
    // The team has three places, and a null pointer is an empty one.
    RoleDataManager::Instance()->FightRoleList = {hero, nullptr, nullptr};
    auto map = MapDataManager::getMapData(1);
    ASSERT_TRUE(map->Firstdrop);
    // The purse isn't empty at the start, so both amounts are noted first and only the gain is
    // compared.
    int gold = held(2), prize = held(map->Firstdrop);
    // Any gate but -1 will do here: the check below shows that the victory clears the choice.
    TollgatePanelManager::CurrentGateID = 3;
    win(1);
    EXPECT_EQ(held(2), gold + map->Money);
    // At least, not exactly: the usual drop of the stage may add more of the same item to the
    // first prize.
    EXPECT_GE(held(map->Firstdrop), prize + map->DropNum);
    EXPECT_EQ(player().Scene, 2);
    EXPECT_EQ(player().Exp, map->PlayerExp);
    EXPECT_EQ(PlayerDataManager::Instance()->LevelStars["1"], 3);
    EXPECT_EQ(*CurrentPlay::CurrentLevel, 2) << "the next one";
    EXPECT_EQ(*TollgatePanelManager::CurrentGateID, -1) << "the map opens where it lies";
    // He starts at level 1. The sum grows whether the experience still lies in RoleExp or has
    // already been turned into a level, so the check needn't know how much a level takes.
    EXPECT_GT(hero->RoleExp + hero->Level, 1);

    restart();  // in the midst of the pages
    EXPECT_EQ(held(2), gold + map->Money);
    EXPECT_EQ(player().Scene, 2);
    prize = held(map->Firstdrop);
    MapDataManager::setDropTimes(*map, true, TOLLGATE_MODE::普通);
    // With no tries left the usual drop gives nothing, so the equality below looks at the first
    // prize alone. Otherwise a usual fragment could pass for a second first prize.
    MapDataManager::DropTimesDic.get()["1"] = 0;  // no fragments any more
    win(1);
    EXPECT_EQ(held(map->Firstdrop), prize) << "the first prize comes once";
    // Winning a stage again doesn't move the story on.
    EXPECT_EQ(player().Scene, 2);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(StagesTest, OnlyAFightThatBeginsIsPaid) {
    auto team = FightTeam::Instance();
    // The kind is chosen before the panel opens, since the panel shows whatever was chosen last.
    WSweepManager::OnShow(WSweepManager::Story);
    CurrentPlay::CurrentLevel = 1;
    int energy = held(3);
    // All three places are emptied, so that the first tap on StartFight has nobody to send.
    for (int i = 0; i < 3; i++) team->ChangeToPlayList(i, nullptr, false);
    UIManagerBase::Instances()->OpenPanel(PanelName::WSweepPanel);
    game.play("wait .5; tap StartFight; wait 1");
    EXPECT_EQ(held(3), energy) << "nobody goes";
    team->ChangeToPlayList(0, owned(5001), false);
    // Escape comes while the fight is still on its way. Nothing has been paid by then, and the
    // fight comes all the same, since the next step waits for FightPanel without another tap.
    game.play("tap StartFight; wait .2; key escape; wait .1");
    EXPECT_EQ(held(3), energy);
    game.play("until FightPanel");
    // Stage 1 costs four energy, taken once although StartFight was tapped twice in this test.
    EXPECT_EQ(held(3), energy - 4);
    EXPECT_EQ(sceneName(), "Meadow");
}

TEST_F(StagesTest, AnAdvisedLevelSaysWhichStarItTakes) {
    WSweepManager::OnShow(WSweepManager::Story);
    CurrentPlay::CurrentLevel = 10;
    auto hero = owned(5001);
    FightTeam::Instance()->ChangeToPlayList(0, hero, false);
    const std::string level = "<color=#30F6F0> 等级:</color> <color=#E6B106>26</color>";
    // The first round expects the advice to rise to two stars behind the level. The hero gets his
    // second star at the end of that round, so the second one expects the level alone.
    for (auto& advice : {level + "，先升到2星", level}) {
        UIManagerBase::Instances()->OpenPanel(PanelName::WSweepPanel);
        game.wait(.2f);
        EXPECT_EQ(findShown("WSweepPanel/Level")->get<Label>()->text, advice);
        UIManagerBase::Instances()->HidePanel(PanelName::WSweepPanel);
        hero->Quality = 2;
    }
}

// A stage of the story has the face of the hero whose fragments lie there, but he fights only in some.
TEST_F(StagesTest, WhoIsNamedBeforeAStageFightsThere) {
    // Gathers the different enemies of all waves of a stage and compares their number with the
    // faces shown. An enemy who comes in several waves or groups counts once, because the names go
    // into a set.
    auto compare = [](int kind, int stage) {
        std::set<std::string> who;
        for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData)
            if (place.starts_with(std::to_string(stage) + ":"))
                for (auto& wave : waves)
                    for (auto& group : wave.waves) who.insert(group.enemy);
        WSweepManager::OnShow(kind);
        UIManagerBase::Instances()->OpenPanel(PanelName::WSweepPanel);
        size_t named = 0;
        // The row keeps its unused faces as hidden children, so only the active ones are counted.
        for (auto& face : findShown("WSweepPanel/Foes")->children()) named += face->active();
        EXPECT_EQ(named, who.size()) << "stage " << stage;
        UIManagerBase::Instances()->HidePanel(PanelName::WSweepPanel);
    };
    // The story takes its stage from CurrentLevel, which therefore changes with every round. The
    // two other kinds below are compared with the fixed level of their own.
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++) {
        CurrentPlay::CurrentLevel = stage;
        compare(WSweepManager::Story, stage);
    }
    compare(WSweepManager::DarkBlade, WSweepManager::YUNQIHU_LEVEL);
    compare(WSweepManager::Jihan, WSweepManager::JiHAN_LEVEL);
}

TEST_F(StagesTest, SweepingCostsATicketAndEnergy) {
    // The sweep works on this static stage, so it can be tried without opening its page.
    Sweep::stage = MapDataManager::getMapData(1);
    int energy = held(3), gold = held(2);
    EXPECT_FALSE(Sweep::once()) << "without a ticket";
    TipsWindow::Instance()->BtnSure(false);  // he won't buy any
    EXPECT_EQ(held(3), energy);
    ItemsManager::Instances()->AddItems(20, 12);
    // Seven energy is enough for one sweep at four and not for two: 7 - 4 = 3, and the second is
    // refused. That refusal must not cost a ticket either, so 11 remain.
    ItemsManager::Instances()->SetItems(3, 7);
    auto brought = Sweep::once();
    ASSERT_TRUE(brought);
    EXPECT_EQ(held(3), 3);
    EXPECT_EQ(held(20), 11);
    EXPECT_EQ(held(2), gold + brought->gold);
    EXPECT_FALSE(Sweep::once()) << "too tired";
    EXPECT_EQ(held(20), 11);

    ItemsManager::Instances()->SetItems(3, 100);
    UIManagerBase::Instances()->OpenPanel(PanelName::WarningSweep_Window);
    // Eleven tickets and 100 energy go in; ten sweeps leave 1 ticket and 100 - 10 * 4 = 60 energy.
    // The long wait lets the results come into the list one after the other.
    game.play("wait .3; tap Ten; until SweepResults_Window; wait 12");
    EXPECT_EQ(held(20), 1) << "ten of them";
    // One single sweep before, ten now, and one more for the last of them: 1 + 10 + 1 = 12.
    EXPECT_EQ(AchievementDataManager::Instance()->FinishStoryModeTimesToday, 12) << "the last of ten counts twice";
    EXPECT_NEAR(findShown("SweepResults_Window/List")->get<ScrollArea>()->position().y, 1, .01f) << "the newest";
    EXPECT_EQ(held(3), 60);
    // One ticket is left for ten sweeps. It is used up first, then the window asks about more, and
    // its right button leads to the shop.
    game.play("tap sweepTenButton; wait 2; tap TipsWindow/Right; wait .5");
    EXPECT_EQ(held(20), 0);
    EXPECT_TRUE(findShown("WShopPanel"));
    EXPECT_FALSE(findShown("SweepResults_Window")) << "it would cover the shop";
}

TEST_F(StagesTest, PagesShowWhatWindowsOverThemGive) {
    ui()->OpenPanel(TeamPanel);
    // The fragments come while the page is already open, so it has to notice them itself; opening
    // it again would hide a page that doesn't listen.
    ItemsManager::Instances()->AddItems(2009, 10);
    EXPECT_TRUE(findShown("TeamPanel/BtnRoleInfo0")->get<RoleInfoUI>()->CallHeroHintImg->active())
        << "who can be called stands first";
    // Here the kind goes along with the opening, so no OnShow is needed before.
    ui()->OpenPanel<WSweepManager>(WSweepManager::Story);
    ItemsManager::Instances()->AddItems(20, 5);
    EXPECT_EQ(Object::find("WSweepPanel")->below("SweepValumCount")->get<Label>()->text, "5");
}

TEST_F(StagesTest, AnEliteStageWithoutTriesClosesNoOtherMode) {
    FightTeam::Instance()->ChangeToPlayList(0, owned(5001), false);
    CurrentPlay::CurrentLevel = 1;
    CurrentPlay::tollgateMode = TOLLGATE_MODE::精英;
    // Uses up the five tries of the elite stage. The mode stays on elite for both rounds, which is
    // what could wrongly stop the dark blade.
    for (int i = 0; i < 5; i++) MapDataManager::setDropTimes(*MapDataManager::getMapData(1), true, TOLLGATE_MODE::精英);
    // The second number is the energy left out of 100: the story stage is refused and costs
    // nothing, the dark blade begins and takes 20.
    for (auto [kind, energy] : {std::pair{WSweepManager::Story, 100}, {WSweepManager::DarkBlade, 80}}) {
        ItemsManager::Instances()->SetItems(3, 100);
        WSweepManager::OnShow(kind);
        // The first round ends with its panel still open; going by the main panel gives both the
        // same start.
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
        UIManagerBase::Instances()->OpenPanel(PanelName::WSweepPanel);
        game.play("wait .5; tap StartFight; wait 1");
        EXPECT_EQ(held(3), energy) << kind;
    }
}

TEST_F(StagesTest, TheDarkBladeIsFoughtFiveTimesADay) {
    RoleDataManager::Instance()->FightRoleList = {owned(5001), nullptr, nullptr};
    // Two victories out of five leave three. The main panel closes the success page, so that the
    // second one starts like the first.
    for (int won = 0; won < 2; won++) {
        win(WSweepManager::YUNQIHU_LEVEL, FROMTYPE::昀麒鹄);
        UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
    }
    WSweepManager::ReadData();
    EXPECT_EQ(*WSweepManager::remainNum, 3);
    runResets(Reset::Day);
    EXPECT_EQ(*WSweepManager::remainNum, 5);
}

// However the hero is moved, he is there once, also after a restart.
TEST_F(StagesTest, HeroesChangePlaces) {
    auto team = FightTeam::Instance();
    team->ChangeToPlayList(0, owned(5001), false);
    team->ChangeToPlayList(1, owned(5003), false);
    UIManagerBase::Instances()->OpenPanel(PanelName::TeamPanel);
    game.wait(.5f);
    auto stands = TeamPanelManager::Instance();
    // Lifts the hero at one stand and drops him at another, then returns a copy of the ids by
    // place, with -1 for an empty one. The places are counted from 0, but a stand to lift from is
    // given as -1 minus its place: -1 is the first, -2 the second.
    auto drag = [&](int from, int to) {
        stands->BeginDragModel(from);
        stands->drop(to);
        return team->ToPlayRoleID;
    };
    // The first place may not become empty, so moving its hero to the free third one changes
    // nothing. Onto a taken place he may go, because then the two change places.
    EXPECT_EQ(drag(-1, 2), (std::vector{5001, 5003, -1})) << "somebody has to lead";
    EXPECT_EQ(drag(-1, 1), (std::vector{5003, 5001, -1}));
    EXPECT_EQ(drag(-2, 2), (std::vector{5003, -1, 5001}));
    // Away is no place but the way out of the team, and the leader can't take it.
    EXPECT_EQ(drag(-1, TeamPanelManager::Away), (std::vector{5003, -1, 5001}));
    restart();
    EXPECT_EQ(FightTeam::Instance()->ToPlayRoleID, (std::vector{5003, -1, 5001}));
}

TEST_F(StagesTest, ASlowPressOnAHeroOpensHimALongOneCarriesHim) {
    owned(5001);
    // Seconds of pressing; inside the loop this name hides the helper that counts items. The two
    // shorter presses open the hero's page, a whole second doesn't.
    for (float held : {.05f, .3f, 1.f}) {
        UIManagerBase::Instances()->OpenPanel(PanelName::TeamPanel);
        game.wait(.5f);
        const std::string card = "press BtnRoleInfo0; wait " + textOf(held) + "; release BtnRoleInfo0; wait .5";
        game.play(card);
        EXPECT_EQ(bool(findShown("HerosPanel")), held < 1) << held;
    }
}

TEST_F(StagesTest, TheTeamsCardsComeBackToTheirPlaceThoughTheWindowChangesMeanwhile) {
    ui()->OpenPanel(PanelName::TeamPanel);
    game.wait(.5f);
    auto place = [] { return findShown("TeamPanel/Below")->worldBox().low.y; };
    // Noted before anything moves, as the place to which the cards must come back.
    const float rest = place();
    tap("TeamPanel/Hide");
    // After twelve frames the cards are still on their way, and just then the window becomes
    // narrower. Whoever keeps a position from the old layout would bring them back to the wrong
    // place.
    game.frames(12);
    Screen::setPixels({960, 720});
    game.wait(1);
    tap("TeamPanel/Hide");
    game.wait(1);
    // The second change needs only two frames, since the cards lie still by now and merely have to
    // follow the layout.
    Screen::setPixels({1280, 720});
    game.frames(2);
    EXPECT_FLOAT_EQ(place(), rest);
}

TEST_F(StagesTest, WhoIsTaughtToFillTheTeamSeesHisCards) {
    FightTeam::Instance()->ChangeToPlayList(0, owned(5001), false);
    ui()->OpenPanel(PanelName::TeamPanel);
    // The player has folded the cards away himself, and the page remembers it. The guide needs
    // them, so it has to bring them back.
    game.play("wait .5; tap TeamPanel/Hide; wait 1");
    ui()->OpenPanel(PanelName::MainPanel);
    owned(5003);  // he waits for a place
    // Guides are switched on only now; earlier the steps above could have started one.
    TutorialStepAnaly::noTutorial = false;
    ui()->OpenPanel(PanelName::TeamPanel);
    game.wait(1);
    EXPECT_TRUE(TutorialStepAnaly::TutorialPlaying);
    // The middle of the screen is zero, so half its height below that is the lower edge: the card
    // lies wholly above it.
    EXPECT_GT(findShown("TeamPanel/BtnRoleInfo0")->worldBox().low.y, -Screen::size().y / 2);
}

TEST_F(StagesTest, WhoHasNobodyLeftForTheTeamIsLedOn) {
    FightTeam::Instance()->ChangeToPlayList(0, owned(5001), false);
    // Both heroes have a place and the one between them is free, so nobody is left to put there.
    // The guide must not wait for that, but go on to its way back.
    FightTeam::Instance()->ChangeToPlayList(2, owned(5003), false);
    TutorialStepAnaly::noTutorial = false;
    TutorialStepAnaly::Instance()->BeginTutorial("Teach33_1");  // it asks for the stand between them
    game.play("wait .5; tap DialogueBox; wait .5");
    ui()->OpenPanel(PanelName::TeamPanel);
    game.wait(1);
    ASSERT_TRUE(TutorialStepAnaly::TutorialPlaying);
    EXPECT_EQ(TutorialStepAnaly::Instance()->GetCurrentTutorial()->ButtonPath, "TeamPanel/Back");
}

TEST_F(StagesTest, TheGuideToAStarComesToWhoCanPayIt) {
    auto items = ItemsManager::Instances();
    HerosAdvanceManager::role = owned(5001);
    items->AddItems(HerosAdvanceManager::role->DebrisID, 20);
    TutorialStepAnaly::noTutorial = false;
    for (int missing : {1, 0}) {
        // Adds just the difference, so the purse holds exactly 19999 in the first round and 20000
        // in the second. Only the full price brings the guide.
        items->AddItems(AllItems::金币, 20000 - missing - held(AllItems::金币));
        // Set again in each round, so that the second doesn't depend on what the first opening
        // left.
        HerosAdvanceManager::IsPlayerTeah = true;
        ui()->OpenPanel(PanelName::HerosAdvance_Window);
        EXPECT_EQ(TutorialStepAnaly::TutorialPlaying, !missing);
        ui()->HidePanel(PanelName::HerosAdvance_Window);
    }
}

TEST_F(StagesTest, GuestsArentThoseWhoAreThere) {
    auto map = MapDataManager::getMapData(1);
    map->HeroId = {5003, 5010};
    map->HeroProbability = {30, 20};
    CurrentPlay::CurrentLevel = 1;
    FightTeam::Instance()->ChangeToPlayList(0, owned(5003), false);
    // Each pair is a draw and the guest it brings, 0 for nobody. 5003 already fights, so his 30
    // fall away and 5010 has the draws up to and including 20. Were 5003 still counted, the draw
    // 21 would bring somebody.
    for (auto& [draw, guest] : std::vector<std::pair<int, int>>{{0, 5010}, {20, 5010}, {21, 0}, {100, 0}}) {
        Random::script({draw});
        auto who = WSweepManager::JudgeDisorderLrRole();
        EXPECT_EQ(who ? who->RoleID : 0, guest) << draw;
    }
    // The row belongs to the manager and not to this test, so the guests put into it are taken out
    // again.
    map->HeroId.clear();
}

// He walks on while nobody is there, and does what the display shows him.
TEST_F(StagesTest, TheFirstFightTeachesAllAndLeadsToTheFirstHero) {
    auto heroes = RoleDataManager::Instance();
    heroes->FightRoleList = {heroes->CreateRole(5008, 6, 60)};
    Levels::Instance()->EnterLevel("jiaoxue", GameType::Tutorial, true);
    game.play("until FightPanel");
    // Sends only one half of a key press, so that a key can stay down while the loop goes on.
    auto press = [](const char* key, bool down) {
        postInput({down ? InputEvent::KeyDown : InputEvent::KeyUp, {}, key});
    };
    std::set<int> shown;
    int asked = 0;  // for the last skill
    // Each round plays 0.3 seconds, six keys at 0.05. Time spent in dialogues isn't counted, and
    // the limit ends the test if the hero gets stuck.
    for (float t = 0; t < 240 && !findShown("SelectDefaultRole"); t += .3f) {
        // No more than nine taps a round, so a dialogue that won't close can't hold the loop for
        // ever.
        for (int i = 0; i < 9 && DialogueSystem::isPlayingDialogue; i++) {
            tap("DialogueSystem/BG");  // not where something lies over it
            game.wait(.1f);
        }
        auto level = LevelManger::Instance();
        bool isAlone = !level || level->LevelEnemys.empty();
        auto pupil = *PlayerManager::curPlayer;
        float side = pupil ? pupil->place().x : 0;
        if (level && level->curboss)
            EXPECT_LT(pupil->place().z, level->curboss->place().z) << "he has run past where the boss comes";
        // The fight stands still until the last skill is used. Each round that finds it so is
        // counted, and the enemy must still have his full health: the other keys pressed meanwhile
        // mustn't strike.
        if (!isAlone && *GuideManager::Instance && GuideManager::Instance->guideType == GuideType::Skill4 &&
            !level->curboss && GameManager::Instance()->gamestate == GameState::Pause) {
            asked++;
            EXPECT_EQ(level->LevelEnemys[0]->roleInfo->CurHp, level->LevelEnemys[0]->roleInfo->HP);
        }
        // Steers back to the middle only when he is more than 1 off it; between -1 and 1 he goes
        // straight on, instead of swaying from side to side.
        press("a", isAlone && side > 1);
        press("d", isAlone && side < -1);
        press("w", isAlone);
        for (const char* key : {"1", "2", "3", "4", "5", "j"}) {
            // The key 5 is held back until the pause has been seen five times. The text is
            // compared as a string, since two plain pointers would compare addresses.
            press(key, !isAlone && (key != std::string("5") || asked > 4));
            game.wait(.05f);
            press(key, false);
        }
        // Collects the points of the guide as they pass, as only the current one can be read.
        if (auto guide = *GuideManager::Instance) shown.insert(guide->curGuidept);
    }
    for (const char* key : {"w", "a", "d"}) press(key, false);
    EXPECT_TRUE(shown.contains(4)) << "all of the way";
    EXPECT_EQ(asked, 5) << "the great one waits until it is used";
    EXPECT_TRUE(findShown("SelectDefaultRole"));
    EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 1);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Who reads on by a key presses it once too often, and would be led into the first ring.
TEST_F(StagesTest, NobodyStrikesBeforeHeHasLearntIt) {
    auto heroes = RoleDataManager::Instance();
    heroes->FightRoleList = {heroes->CreateRole(5008, 6, 60)};
    Levels::Instance()->EnterLevel("jiaoxue", GameType::Tutorial, true);
    game.play("until FightPanel; wait 2");
    // Far more presses than there is to read, so that the surplus falls into the running fight.
    for (int i = 0; i < 20; i++) game.play("key space; wait .2");
    // The fight has to be running, or the guide would stand at its first point merely because the
    // reading hadn't ended.
    ASSERT_EQ(enumName(GameManager::Instance()->gamestate), enumName(GameState::GameRun));
    EXPECT_EQ(GuideManager::Instance->curGuidept, 0);
}

TEST_F(StagesTest, BackKeysLeadFromAStageToTheTown) {
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::MainPanel);
    game.wait(1);
    MainPanelManager::Instance()->ShowPanel(PanelName::TollgatePanel);
    game.wait(2);
    // The stage is opened from the map's own panel, as a player would come to it, so that each
    // page knows where it was opened from. Escape then goes back one page at a time.
    ui->Panel[PanelName::TollgatePanel]->get<AnyPanel>()->ShowPanel(PanelName::WSweepPanel);
    game.wait(1);
    for (PanelName next : {PanelName::TollgatePanel, PanelName::MainPanel}) {
        pressKey("escape");
        game.wait(2);
        EXPECT_EQ(enumName(ui->GetCurrentOpenPanel()), enumName(next));
    }
}
