// What a fight brings comes once, however often its result is shown.
#include "game/stages/victories.h"

#include <fstream>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/frame.h"
#include "game/ads_mail/ads_skin_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/gear/equipment_data.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/improve_power.h"
#include "game/items/items_manager.h"
#include "game/legends/zhenglu_levels.h"
#include "game/modes/battle_town_data.h"
#include "game/modes/boss_data.h"
#include "game/modes/infinity_challenge.h"
#include "game/modes/plasma_tower.h"
#include "game/modes/spark_data.h"
#include "game/modes/trial_tower.h"
#include "game/modes/universe_prison.h"
#include "game/modes/world_boss.h"
#include "game/modes/world_boss_team.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/success_manager.h"
#include "game/stages/sweep_results_manager.h"
#include "game/ui/goods_cells.h"
#include "game/ui/tips_window.h"
#include "tests/game/contender.h"
#include "tests/game/fight_fixture.h"
#include "tests/held_disk.h"
#include "tests/won_fight.h"

namespace {
// All that is kept, but for how long he has played and what has been sent
std::vector<std::string> allSaved() {
    // The list is read from the file on disk, so what is still pending has to be written out
    // first. Otherwise two lists taken before and after a prize could look the same.
    settings().flush();
    std::ifstream file(settings().file());
    std::vector<std::string> lines;
    // The two words are looked for anywhere in the line, because such entries change by themselves
    // while a test runs. A prize saved under a key that contains one of them would go unnoticed
    // here.
    for (std::string line; std::getline(file, line);)
        if (line.find("Time") == line.npos && line.find("upload") == line.npos && !line.starts_with("<settings"))
            lines.push_back(line);
    return lines;
}
// Compares whole lines, so a changed value counts as a new line. An entry that has merely vanished
// isn't reported, since only the present lines are looked through.
std::vector<std::string> savedSince(const std::vector<std::string>& before) {
    return filtered(allSaved(), [&](auto& line) { return !contains(before, line); });
}

// Gives each test three heroes, a player at stage 20 and some gold. The usual course is to enter a
// fight, wait until it is on, open its result, hear it out and compare the purse or the saved
// file.
struct Victories : FightTest {
    Rows<HeroData> team;

    Victories() {
        PlayerDataManager::Instance()->Player.Scene = 20;
        PlayerDataManager::Instance()->SavePlayerData();
        for (int id : {5001, 5003, 5010}) {
            RoleDataManager::Instance()->RoleActivation(id, 60, 3);
            team.push_back(RoleDataManager::Instance()->FindRoleInRolelist(id));
            // The hero is in the team already, so the size less one is his own place: 5001 gets 0,
            // 5003 gets 1 and 5010 gets 2.
            FightTeam::Instance()->ChangeToPlayList(int(team.size()) - 1, team.back(), false);
        }
        // A run for a stake is paid in gold, and one test takes a single coin, so the purse
        // mustn't be empty.
        ItemsManager::Instances()->AddItems(AllItems::金币, 100000);
    }
    // Gold comes first, and callers that need it alone read element 0. The whole array is compared
    // where experience and level must stay as they were too.
    static std::array<int, 3> purse() {
        auto& player = PlayerDataManager::Instance()->Player;
        return {ItemsManager::Instances()->GetItems(AllItems::金币), player.Exp, player.Level};
    }
    // The difficulty is whatever tollgateMode holds at the moment of the call. The elite entry
    // sets it just before, so loops over the modes must put it back to 普通 each time, or the prison
    // after it would be entered as elite.
    void enter(FROMTYPE kind, int stage) {
        Levels::Instance()->enter(
            {.kind = kind, .stage = stage, .difficulty = CurrentPlay::tollgateMode, .team = team});
    }
    void playForAStake() { Levels::Instance()->enter(UniverseChaseOrdersManager::beginRun(team[0])); }
    void untilItIsOn() {
        // Listening is part of the condition, so it is repeated at every look until the state is
        // GameRun.
        auto isOn = [] {
            listen();
            return state() == GameState::GameRun;
        };
        waitFor(isOn, 30);
    }
    void hearAll() {  // that the result tells
        // 150 rounds of a tenth of a second give the result 15 seconds of game time, with a chance
        // to listen before each step.
        for (int i = 0; i < 150; i++) listen(), game.wait(.1f);
    }
    void comeBack() {  // after the game has ended
        game.restart();
        game.loadTables();
        MPlayerPrefs::SetInt("mcg", 4);
        loadScene("0-0");
        ui()->OpenPanel(MainPanel);
        game.wait(1);
        // The heroes in the team belong to the game before the restart. They are looked up again
        // by their ids, so that the next fight is entered with those of the game that runs now.
        for (auto& hero : team) hero = RoleDataManager::Instance()->FindRoleInRolelist(hero->RoleID);
    }

    // One way into a fight, with the page its victory should end on. Only the guard names another
    // page than SuccessPanel.
    struct Mode {
        const char* name;
        std::function<void()> enter;
        PanelName result = SuccessPanel;
    };
    // The entries work out their stage when they are called and not when the list is made. The
    // trial tower and the world boss thus follow the level or the boss that is current at that
    // moment.
    std::vector<Mode> modes() {
        using enum FROMTYPE;
        return {
            {"story", [&] { enter(普通副本, 12); }},
            {"elite", [&] { CurrentPlay::tollgateMode = TOLLGATE_MODE::精英, enter(普通副本, 1); }},
            {"prison", [&] { enter(监狱, WantedList::MinMapNum); }},
            {"plasma tower", [&] { enter(能量塔, PSTDataManager::kFirstMap); }},
            {"trial tower",
             [&] {
                 enter(火花试炼,
                       SparkDataManager::GetSparkLevel(SparkDataManager::Instance()->CurrentLevelId())->MapId);
             }},
            {"infinity challenge", [&] { playForAStake(); }},
            {"world boss", [&] { enter(暄铖靖挑战, WorldBossRedyPanel::bossOfToday()->Level.at(0)); }},
            {"zhenglu", [&] { enter(峥麓, 500); }},
            {"dark blade", [&] { enter(昀麒鹄, 601); }},
            {"victory badges", [&] { enter(胜利, 1100); }},
            {"yingche", [&] { enter(瑛澈, 1301); }},
            {"jihan", [&] { enter(骥晗, 1311); }},
            {"guard", [&] { enter(警备队, 400); }, PoliceSuccessPanel},
            {"run", [&] { Levels::Instance()->EnterLevel("RunMode", GameType::RunMode); }},
        };
    }
};
}

TEST_F(Victories, OfEachModeAreGivenOnce) {
    for (auto& mode : modes()) {
        SCOPED_TRACE(mode.name);
        // Taken before the entry, so the first check covers all that has been saved from the way
        // in up to the opening of the result.
        const auto atHome = allSaved();
        CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
        mode.enter();
        untilItIsOn();
        GameManager::Instance()->gamestate = GameState::Pause;  // nobody fights or runs on
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        if (!Play::now->isRun())  // whose coins are his since he picked them up
            EXPECT_NE(savedSince(atHome), std::vector<std::string>()) << "before anything is told";
        hearAll();
        // From here on no line may be added. The result is shown again twice, first by coming back
        // from the backpack and then by a second OpenSuccessPanel, and both are heard out before
        // the files are compared.
        const auto won = allSaved();
        ui()->OpenPanel(BackpackPanel);
        game.wait(1);
        ui()->MyReturn();
        EXPECT_EQ(ui()->GetCurrentOpenPanel(), mode.result);
        hearAll();
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        hearAll();
        EXPECT_EQ(savedSince(won), std::vector<std::string>());
        Levels::Instance()->ExitLevel(true);
        // The next mode is entered from the town, so the loop goes on only when loading is over
        // and the main page is there.
        game.play("gone LoadingPanel; until MainPanel; wait .5");
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// No stage after it becomes the newest one. Who leaves before he has heard it hears it the next time.
TEST_F(Victories, TheStoryEndsOnce) {
    PlayerDataManager::Instance()->Player.Scene = PlayerData::MaxScene;
    // Fight 0 breaks every dialogue off, so the ending still counts as unheard. Fight 1 listens to
    // it, and fight 2 must stay silent. That is why telling is expected for 0 and 1 only.
    for (int fight : {0, 1, 2}) {
        enter(FROMTYPE::普通副本, PlayerData::MaxScene);
        untilItIsOn();
        GameManager::Instance()->gamestate = GameState::Pause;
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        bool tells = false;
        for (int i = 0; i < 100; i++) {
            // Has to be read before the dialogue is heard or broken off in the same round, or a
            // short one could be missed. Once true it stays true for the rest of the ten seconds.
            tells |= *DialogueSystem::isPlayingDialogue;
            fight ? listen() : DialogueSystem::breakOff();
            game.wait(.1f);
        }
        EXPECT_EQ(tells, fight < 2);
        Levels::Instance()->ExitLevel(true);
        game.play("gone LoadingPanel; until MainPanel; wait .5");
    }
}

// It is on the screen when he goes, and again when he has won something: he leaves by it, and doesn't come back.
TEST_F(Victories, ANoticeLeadsOutOfTheLevelForGood) {
    auto tips = TipsWindow::Instance();
    const Shared<EquipmentData> better = DataManager::Instance()->Equipments[2];
    // Both windows are opened in town, before the level is entered. Neither may still be on the
    // screen when the fight runs.
    tips->OpenEquWindow(true, better);
    tips->CreatPopWindow("再来一次？", {}, {});
    enter(FROMTYPE::监狱, WantedList::MinMapNum);
    untilItIsOn();
    for (const char* notice : {"EquWindow", "GameWindow"}) EXPECT_FALSE(findShown(notice)) << notice;
    tips->OpenEquWindow(true, better);
    Levels::Instance()->OpenSuccessPanel(GameType::Normal);
    game.frames();
    EXPECT_FALSE(findShown("EquWindow")) << "first the prizes";
    hearAll();
    // Read after the prizes have been told. The way out through the notice must leave the purse at
    // exactly this.
    const auto won = purse();
    game.play("tap EquWindow/Go; until EquipmentPanel; gone LoadingPanel; wait .5");
    EXPECT_EQ(sceneName(), "0-0");
    // Going back from the equipment page must not lead to the result of the level that he has
    // left.
    ui()->MyReturn();
    game.wait(1);
    EXPECT_FALSE(findShown("SuccessPanel"));
    EXPECT_EQ(purse(), won);
}

// A fight begins when its price is saved, and is told when its prizes are. Frames go on meanwhile, and he may leave.
TEST_F(Victories, WaitForTheDiskOverFrames) {
    // The first round stays for the result, and the second leaves while the victory is still
    // unsaved. Each holds the disk twice, once at the entry and once at the victory.
    for (bool leaves : {false, true}) {
        HeldDisk paying;
        // Taking a coin while the disk is held leaves a change to be saved, so the entry has
        // something to wait for. Loading must still be going on ten seconds later.
        ItemsManager::Instances()->AddItems(AllItems::金币, -1);
        enter(FROMTYPE::普通副本, 12);
        game.wait(10);
        EXPECT_TRUE(GameManager::Instance()->isLoading);
        paying.letGo();
        untilItIsOn();

        const int before = purse()[0];
        HeldDisk winning;
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        game.wait(1);
        EXPECT_FALSE(findShown("SuccessPanel"));
        // He is back in town before the disk is released. The page must then not appear over the
        // town, yet the gold must have come in both rounds.
        if (leaves) Levels::Instance()->ExitLevel(true), game.play("gone LoadingPanel; until MainPanel");
        winning.letGo();
        game.wait(1);
        EXPECT_EQ(bool(findShown("SuccessPanel")), !leaves);
        EXPECT_GT(purse()[0], before);
        if (!leaves) Levels::Instance()->ExitLevel(true), game.play("gone LoadingPanel; until MainPanel; wait .5");
    }
}

// Some seconds lie between the last blow and the page that tells it.
TEST_F(Victories, AndStakesCountOnceHoweverAFightIsLeft) {
    // Killed restarts the game without any notice, Closed lets the app quit first, and Left goes
    // back to town by the game's own way out. All three are followed by two fresh starts.
    enum Way { Killed, Closed, Left };
    // 14 modes, won or only begun, each left in three ways, make 84 cases. The run has no won
    // ones, which leaves 81.
    for (auto& mode : modes())
        for (bool hasWon : {true, false})
            for (Way way : {Killed, Closed, Left}) {
                if (hasWon && std::string(mode.name) == "run") continue;  // without a last blow
                SCOPED_TRACE(testing::Message() << mode.name << (hasWon ? " won" : " begun") << ", way " << way);
                CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
                mode.enter();
                const auto before = purse();  // without what it costs
                if (hasWon) settle(true);
                else untilItIsOn(), game.wait(2);
                // What the purse holds before the fight is left. A fight that has only begun
                // hasn't changed it since the entry, a won one has, and no way of leaving may
                // alter it afterwards.
                const auto expected = purse();
                EXPECT_EQ(expected != before, hasWon);
                if (way == Left) {
                    Levels::Instance()->ExitLevel(true);
                    game.play("gone LoadingPanel; until MainPanel; wait .5");
                    EXPECT_EQ(purse(), expected);
                }
                if (way == Closed) appQuits();
                // The first start shows whether anything was lost or added by the way he left. The
                // second shows that a start doesn't book the same fight again.
                for (const char* start : {"first", "second"}) {
                    comeBack();
                    EXPECT_EQ(purse(), expected) << start << " start";
                }
            }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Victories, AWindowLeavesTheFightAsItWas) {
    // Opens a window over the fight, closes it with escape and expects the state from before. It
    // is used both while the fight is on and after it is decided, since the state to return to
    // differs.
    auto look = [&] {
        const GameState before = state();
        ui()->OpenPanel(AdsRelive_Window);
        game.play("wait .5; key escape; wait .1");
        EXPECT_FALSE(findShown("AdsRelive_Window"));
        EXPECT_EQ(state(), before);
    };
    for (bool wins : {true, false}) {
        enter(FROMTYPE::普通副本, 12);
        untilItIsOn();
        look();
        settle(wins);
        look();
        Levels::Instance()->ExitLevel(true);
        game.play("gone LoadingPanel; until MainPanel; wait .5");
    }
}

TEST_F(Victories, WhoTriesOnASkinGrows) {
    team[0]->Level = 20;
    enter(FROMTYPE::普通副本, 12);
    untilItIsOn();
    AdsSkinManager::DemoRole = team[0];
    ui()->OpenPanel(AdsSkin_Window);
    game.play("wait .5; tap AdsSkin_Window/Try; wait 1");
    // After the try another object fights in his place. The growth is therefore looked for in
    // team[0], the hero who is kept.
    EXPECT_NE(Play::now->team[0], team[0]);
    // Pairs compare the level first and the experience only when the levels are equal. A rise from
    // level 20 with 900 to level 21 with 30 still counts as growth.
    const auto grown = [&] { return std::pair(team[0]->Level, team[0]->RoleExp); };
    const auto before = grown();
    Levels::Instance()->OpenSuccessPanel(GameType::Normal);
    EXPECT_GT(grown(), before);
}

// On each mode's page another fight is chosen than the one that is won.
TEST_F(Victories, AreThoseOfTheFightWhateverIsChosenInTown) {
    using enum FROMTYPE;
    using Boss = WorldBossRedyPanel;
    constexpr size_t kThursday = 3;
    RoleDataManager::Instance()->FightRoleList = team;
    PSTDataManager::Today();
    // The third tower, counted from kFirstMap, so the single entry must stand at index 2. The
    // fights below are chosen alike: 3 past the beginning lowers the fourth count from 3 to 2.
    winFight(PSTDataManager::kFirstMap + 2, 能量塔);
    EXPECT_EQ(mapped(PSTDataManager::Today()->TowerList, [](auto& tower) { return tower.EnterTimes; }),
              (std::vector{0, 0, 1, 0, 0, 0, 0, 0}));
    winFight(ZhengLuLevelSelectManager::mapBeginId + 3, 峥麓);
    EXPECT_EQ(ZhengLuLevelSelectManager::remainNums(), (std::vector{3, 3, 3, 2, 3}));
    winFight(Boss::bossOfToday()->Level.at(2), 暄铖靖挑战);
    // The list holds the difficulties of one day after those of another. Thursday is day 3 and the
    // third difficulty is 2, hence 3 times kDifficulties plus 2.
    EXPECT_EQ(Boss::firstPass->at(kThursday * Boss::kDifficulties + 2), 1);
    EXPECT_EQ(WorldSelectHeroPanel::yetUseRoleId->size(), team.size());
    EXPECT_EQ(winFight(UniverseChaseOrdersManager::kFirstStage + 4, 无限挑战).drops.at(0).ID, int(AllItems::钻石));
}

// Their page shows how the heroes have grown. A rune that was fed in vain seemed to have brought it.
TEST_F(Victories, LeaveNoGrowthToBeToldLater) {
    auto heroes = RoleDataManager::Instance();
    heroes->FightRoleList = team;
    // Each hero starts from level 10 with his power noted as the last one known. Whatever differs
    // after the fight has come from the victory. The attributes must be refreshed first, since the
    // power is taken after them.
    for (auto& hero : team) {
        hero->Level = 10;
        heroes->refreshAttributes(*hero);
        hero->CurrentPower();
        hero->SetLastPower();
    }
    const int before = ImprovePowerManager::CalculateTotalPower();
    winFight(12, FROMTYPE::普通副本);
    EXPECT_GT(FightTeam::Instance()->GetTotalPower(), before);
    EXPECT_FALSE(ImprovePowerManager::OnShow({}));
    // With the three places empty, none of the heroes stands in the story's team, and each is
    // asked about by himself.
    FightTeam::Instance()->ToPlayRole.assign(3, nullptr);
    for (auto& hero : team) EXPECT_FALSE(ImprovePowerManager::OnShow(hero)) << "also of who isn't in the story's team";
}

// The last blow comes while he lies there.
TEST_F(Victories, WhoIsAboutToStandUpAgainHasntFallen) {
    constexpr int kHasSecondChance = 5031;
    RoleDataManager::Instance()->RoleActivation(kHasSecondChance, 60, 6);
    team[0] = RoleDataManager::Instance()->FindRoleInRolelist(kHasSecondChance);
    for (int falls : {1, 2}) {
        enter(FROMTYPE::普通副本, 12);
        untilItIsOn();
        Ref<Player> hero = *PlayerManager::curPlayer;
        for (int fall = 0; fall < falls; fall++) {
            // Passes at once before the first fall. Before the second it waits until he has stood
            // up, because a blow to someone who still lies there wouldn't be another fall.
            waitFor([&] { return !hero->isDead; }, 10);
            // With 1 point left a blow of 9 is deadly. Invincibility is cleared so that it can't
            // keep the blow off.
            hero->roleInfo->CurHp = 1;
            hero->invincible = 0;
            hero->addHp(-9);
        }
        // Comes straight after the last fall, without a frame between. After one fall he will
        // still rise, so he counts as standing, with 3 stars and full health. After two he is
        // gone, with 2 stars and nothing left.
        LevelManger::Instance()->GameWin();
        EXPECT_EQ(Play::now->victory->stars, falls == 1 ? 3 : 2);
        EXPECT_EQ(Play::now->lives[0].left, falls == 1 ? hero->roleInfo->HP : 0) << "also for his next honour battle";
        Levels::Instance()->ExitLevel(true);
        game.play("gone LoadingPanel; until MainPanel; wait .5");
    }
}

TEST_F(Victories, TellHowHighAHeroCanRiseWhoBreaksThrough) {
    team[0]->Quality = HeroData::kTopQuality;
    team[0]->Level = 66;
    enter(FROMTYPE::普通副本, 12);
    untilItIsOn();
    Levels::Instance()->OpenSuccessPanel(GameType::Normal);
    game.play("until SuccessPanel/Second");
    EXPECT_EQ(findShown("SuccessPanel/Second")->below("MaxLevel")->get<Label>()->text, "/80");
}

// Whatever else is offered after that stage
TEST_F(Victories, AHeroComesAtOnceWhenHeIsCalled) {
    MPlayerPrefs::SetInt("mcg", 0);
    enter(FROMTYPE::普通副本, 8);
    untilItIsOn();
    Levels::Instance()->OpenSuccessPanel(GameType::Normal);
    auto found = Play::now->victory->found;
    // The rest makes sense only if the stage has brought a hero whom the player doesn't own yet.
    // The test stops here otherwise, since found is used right below.
    ASSERT_TRUE(found && !found->isOwn);
    ItemsManager::Instances()->AddItems(found->DebrisID, 100);
    hearAll();
    game.play("tap SuccessPanel/BtnCallHero; wait 1; gone LoadingPanel");
    EXPECT_EQ(ui()->GetCurrentOpenPanel(), GetHero);
    game.play("until GetHero/Exit; wait .5; tap GetHero/Exit; wait 1");
    EXPECT_EQ(ui()->GetCurrentOpenPanel(), SuccessPanel) << "from where he may go on";
}

TEST_F(Victories, AllPrizesOfASweepAreShown) {
    SweepYield brought{.fragments = 2, .gold = 5, .experience = 5};
    Sweep::stage = MapDataManager::getMapData(12);
    for (int id = 1; id <= 11; id++) brought.drops.push_back({id, 1});
    SweepResultsManager::open(brought, 0);
    game.wait(.5f);
    const auto cells = findShown("Row1")->allBelow<PrizeUI>();
    // The 11 drops and one cell each for fragments, gold and experience make 14. The fragments
    // come first, with their count of 2.
    EXPECT_EQ(cells.size(), 14u);
    EXPECT_EQ(cells.front()->PrizeCount->text, "2") << "what he has come for";
}

TEST_F(Victories, AResultThatIsOnlyLookedAtGivesNothing) {
    CurrentPlay::CurrentLevel = 12;
    const auto before = allSaved();
    // No fight was entered, so there is nothing to book. Opening these pages, or asking for the
    // video on the first, must leave the saved file without a new line.
    for (PanelName result : {SuccessPanel, PoliceSuccessPanel, NormalFailPanel, PVPEndPanel}) {
        ui()->OpenPanel(result);
        hearAll();
        if (result == SuccessPanel) SuccessManager::Instance()->BtnOfPlayVideo();
    }
    EXPECT_EQ(savedSince(before), std::vector<std::string>());
}

// Who may try again has lost when he leaves.
TEST_F(Victories, DefeatsCostOnce) {
    auto gold = [] { return purse()[0]; };
    const int before = gold();
    playForAStake();
    untilItIsOn();
    // The second round shows the defeat again after the backpack has covered it. The price must be
    // gone once after either round, and leaving afterwards mustn't take it again.
    for (int time = 0; time < 2; time++) {
        Levels::Instance()->OpenFailPanel(GameType::Normal);
        EXPECT_EQ(gold(), before - UniverseChaseOrdersManager::table().Price);
        EXPECT_FALSE(findShown("NormalFailPanel/Promise")) << "there is no other try";
        ui()->OpenPanel(BackpackPanel);
    }
    Levels::Instance()->ExitLevel(true);
    game.play("gone LoadingPanel; until MainPanel");
    EXPECT_EQ(gold(), before - UniverseChaseOrdersManager::table().Price);

    playForAStake();
    untilItIsOn();
    game.play(
        "key escape; until Setting_Window; wait .3; tap BtnExitLevel; wait .3; tap GameWindow/Right; "
        "gone LoadingPanel; until MainPanel");
    EXPECT_EQ(gold(), before - 2 * UniverseChaseOrdersManager::table().Price) << "who leaves has given up";

    enter(FROMTYPE::普通副本, 12);
    untilItIsOn();
    Levels::Instance()->OpenFailPanel(GameType::Normal);
    // A story fight can be tried again, so its defeat stays open at first. The new try must begin
    // unlost, on the same stage and with the same team.
    EXPECT_FALSE(Play::now->isBooked);
    Levels::Instance()->tryAgain();
    game.play("gone LoadingPanel");
    untilItIsOn();
    EXPECT_FALSE(Play::now->isLost);
    EXPECT_EQ(Play::now->stage, 12);
    EXPECT_EQ(Play::now->team, team);
}

namespace {
struct VictoriesOverPlayers : Contender {
    // The script leads from the page that is open into the fight. Once the result has settled,
    // covering it with the backpack and returning must not save anything more.
    void win(const char* way) {
        game.play(way);
        waitForFight();
        endFight(true);
        game.play("until PVPEndPanel; wait 2");
        const auto won = allSaved();
        ui()->OpenPanel(BackpackPanel);
        game.wait(1);
        ui()->MyReturn();
        game.wait(2);
        EXPECT_TRUE(findShown("PVPEndPanel"));
        EXPECT_EQ(savedSince(won), std::vector<std::string>());
        press("PVPEndPanel/Leave");
        game.play("gone LoadingPanel; wait 1");
    }
};
}

TEST_F(VictoriesOverPlayers, AreCountedOnce) {
    open(PVPMainPanel);
    win("gone Waitting_Window; tap PVPMainPanel/Ready; until PVPReadyFightPanel; wait .5; gone Waitting_Window; "
        "tap PVPReadyFightPanel/Fight");
    goTo({2024, 3, 8, 12});  // a Friday
    MultiPVPManager::SavePlayRoleList({team.begin(), team.end()});
    open(MultiPvp);
    win("gone Waitting_Window; tap MultiPvp/Ready; until MultiPvpHeroPanel; wait .5; tap MultiPvpHeroPanel/Start");
}
