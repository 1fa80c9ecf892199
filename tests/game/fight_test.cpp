// Whole fights, from the way in to the result, fought by the team itself.
#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/screen/input.h"
#include "engine/screen/widget.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fighters.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/fight_attribute.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/stages/badge_levels.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/fight_fixture.h"

// Plays fights in loaded scenes, steered by the team's automatic mode or by keys, and compares
// their course with the tables in ConfigData and DataManager. A test sets tables, stars or team
// first, since begin builds the heroes and the stage from them; then it waits for a GameState and
// leaves through the result panel or ExitLevel. PlayerManager and LevelManger are asked for anew
// in each fight, because they belong to the scene. Some tests fight nothing out: they check that
// places can be reached, that bodies are complete or that numbers add up.
TEST_F(FightTest, StrongHeroesWinAndAreLedHome) {
    for (auto& [stage, scene] : std::vector<std::pair<int, std::string>>{{1, "Meadow"},
                                                                         {9, "MeadowBoss"},
                                                                         {18, "CanyonBoss"},
                                                                         {27, "SeaBoss"},
                                                                         {36, "SnowBoss"},
                                                                         {45, "ClockBoss"},
                                                                         {54, "StarBoss"}}) {
        SCOPED_TRACE(stage);
        begin(stage, {5001, 5012, 5003}, 140);
        // The mode is switched on inside the wait, since the team may not be there yet and the
        // fight may not be running. Asking for isAutomod first keeps it from being switched at
        // each step.
        waitFor(
            [] {
                auto team = PlayerManager::Instance.get();
                if (team && state() == GameState::GameRun && !PlayerManager::isAutomod) team->ChangeAutoMod(true);
                return state() == GameState::Win;
            },
            200);
        EXPECT_EQ(sceneName(), scene);
        goHome("SuccessPanel");
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// From the screen where it is chosen, with a team of the level and stars that it names.
TEST_F(FightTest, BadgesAreWonInTheArena) {
    auto held = [](AllItems goods) { return ItemsManager::Instances()->GetItems(goods); };
    // What winning adds to the badges held, from the lowest level to the highest.
    const int kBadges[] = {5, 12, 25};
    for (auto& [panel, mode] : std::vector<std::pair<PanelName, const BadgeMode&>>{
             {PanelName::VictoryLevelChoosePanel, VictoryLevelChooseManager::kMode},
             {PanelName::SashenglintaoLevelChoosePanel, SashenglintaoLevelManager::kMode}})
        for (int level : {0, 1, 2}) {
            SCOPED_TRACE(mode.firstStage + level);
            auto& team = FightTeam::Instance()->ToPlayRole;
            team.clear();
            for (int id : {5001, 5012, 5003})
                team.push_back(RoleDataManager::Instance()->CreateRole(id, (level + 1) * 2, (level + 1) * 20));
            ItemsManager::Instances()->SetItems(AllItems::体力, 20);
            // Counted before the way in, so that the comparison at the end sees just what this
            // fight has brought.
            int badges = held(mode.badge);
            UIManagerBase::Instances()->OpenPanel(panel);
            game.play("wait .5; tap Level" + std::to_string(level) +
                      "/Start; until WSweepPanel; wait .5; tap StartFight; until FightPanel; gone LoadingPanel");
            EXPECT_EQ(sceneName(), "Arena");
            waitFor([] { return state() == GameState::GameRun; }, 10);
            equipTeam((level + 1) * 20);
            PlayerManager::Instance->ChangeAutoMod(true);
            waitFor([] { return state() == GameState::Win || state() == GameState::Fail; }, 250);
            // An assertion, since without a victory there is no SuccessPanel to go home from.
            ASSERT_EQ(state(), GameState::Win);
            goHome("SuccessPanel");
            EXPECT_EQ(held(mode.badge), badges + kBadges[level]);
            // The level has been fought once and has 2 goes left. The number is the same for all
            // three, so each level keeps its own count.
            EXPECT_EQ(mode.left()[size_t(level)], 2);
        }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(FightTest, WhereFoesAndCratesStandOneCanWalk) {
    std::map<std::string, int> scenes;                                    // and a stage that is fought there
    for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData) {  // "stage:scene:area"
        auto parts = split(place, ":");
        // emplace keeps the first stage found for a scene and ignores later ones, so each scene is
        // loaded once.
        scenes.emplace(parts[1], *readInt(parts[0]));
    }
    for (auto& [scene, stage] : scenes) {
        SCOPED_TRACE(scene);
        // Set before loading, because the scene is made ready for the stage that is current then.
        Play::now->stage = stage;
        loadScene(scene);
        game.frames();
        auto level = LevelManger::Instance();
        std::vector<ObjectRef> places = mapped(level->boxs, [](auto& crate) { return crate->object(); });
        for (auto& area : level->areas) {
            // A closed door would cut off what lies behind it. It is opened by the fight, so here
            // it is simply taken away.
            if (area->AreaDoor) area->AreaDoor->hide();
            if (area->TransDoor) places.push_back(area->TransDoor);
            places.push_back(area->trgBox);
            // A copy, so that adding the boss's place doesn't change the area itself.
            auto groups = area->groundPoint;
            groups.push_back(area->bossPoint);
            for (auto& group : groups)
                for (int i = 0; i < group->childCount(); i++) places.push_back(group->child(i));
        }
        // Time for the ground to take notice of the doors that are gone.
        game.wait(.1f);
        for (auto& birth : PlayerManager::Instance->playerBitthPoint)
            for (auto& place : places) {
                // Reaching means a path that isn't partial and ends within .1 of the place.
                // Heights are left out, since a mark may hang above the ground.
                Vec3 at = place->worldPosition();
                auto way = findPath(birth->worldPosition(), at);
                EXPECT_TRUE(way && !way->partial && distance(way->corners.back().flat(), at.flat()) < .1f)
                    << place->name() << " at " << at.x << " " << at.z;
            }
    }
}

// The table's count for stage 1 is compared with the foes that really appear.
TEST_F(FightTest, AllFoesOfTheTableCome) {
    begin(1, {5001, 5012, 5003}, 60);
    PlayerManager::Instance->ChangeAutoMod(true);
    int expected = 0, came = 0;
    for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData)
        if (place.starts_with("1:"))
            for (auto& wave : waves)
                for (auto& group : wave.waves) expected += group.count;
    std::vector<Ref<Enemy>> before;
    waitFor(
        [&] {
            auto& now = LevelManger::Instance()->LevelEnemys;
            // A foe counts when he is in the list now and wasn't at the step before. He stays in
            // it while he lives, so he is counted once.
            for (auto& foe : now) came += !contains(before, foe);
            before = now;
            return state() == GameState::Win;
        },
        200);
    // Nought expected and nought come would agree as well, so the table has to hold something.
    EXPECT_GT(expected, 5);
    EXPECT_EQ(came, expected);
}

TEST_F(FightTest, EachFightBeginsInThePlayersHands) {
    PlayerDataManager::Instance()->Player.Scene = 12;  // heroes who fight by themselves are there
    // The mode is static and outlives a fight, so begin has to put it back.
    PlayerManager::isAutomod = true;                   // as the last fight ended
    begin(1, {5001}, 30);
    EXPECT_FALSE(PlayerManager::isAutomod);
    Player& hero = **PlayerManager::curPlayer;
    EXPECT_FALSE(hero.automatic);
    EXPECT_FALSE(hero.willDoSkill) << "he would cast before whoever he walks to";
}

TEST_F(FightTest, OnlyWhoHasFallenHasAnEmptyBar) {
    begin(1, {5001, 5012}, 30);
    auto barWith = [](float life) {
        // One of 50000 would be a bar too thin to be seen. It is drawn at about a twentieth
        // instead, and at nothing for 0 alone.
        FightingPanelManager::Instance()->UpdateRolesBlood(1, life, 50000);
        return Object::find("Hero1")->below("Life")->get<Box>()->amount;
    };
    EXPECT_NEAR(barWith(1), .05, .03);
    EXPECT_EQ(barWith(0), 0);
}

TEST_F(FightTest, PassiveSkillsAddToAHerosNumbers) {
    int id = 990000;
    auto& row = *DataManager::Roles[5001];
    // 4 comes twice to show that shares of the same kind are added: 20 and 5 make 1.25, where one
    // after the other would make 1.26.
    for (auto [what, percent] : {std::pair{3, 50}, {4, 20}, {4, 5}, {6, 30}}) {
        SkillData skill{.ID = ++id, .PassiveAttri = what, .PassiveNum = percent, .NeedIcon = "0"};
        DataManager::Instance()->Skills.put(id, Shared(skill));
        // The row of the table is changed before begin, because the hero's numbers are worked out
        // when he is made.
        row.Passive.push_back(id);
    }
    begin(1, {5001}, 30);
    const RoleInfo& r = *PlayerManager::curPlayer->roleInfo;
    FightAttribute own = DataManager::getFightAttribute(*RoleDataManager::Instance()->FightRoleList.at(0), false, true);
    EXPECT_FLOAT_EQ(r.attckNum, own.Attack * 1.5f);
    EXPECT_FLOAT_EQ(r.HP, own.HP * 1.25f);
    EXPECT_FLOAT_EQ(MultiPVPManager::fullLife(*RoleDataManager::Instance()->FightRoleList.at(0)),
                    r.HP * RoleInfo::kArenaLife);
    // The hero's own cooldown is held at 50, and the skill's 30 come on top, so together they may
    // reach 80.
    EXPECT_EQ(r.ColdDown, std::min(50, int(own.ColdDown)) + 30);
    const Skill& first = r.skills[0];
    // The raised attack has to be in the damage as well, not just in the number shown for the
    // hero.
    EXPECT_FLOAT_EQ(first.damage, r.attckNum * first.HurtRate / 100 + first.HurtRateAdd);
    EXPECT_FLOAT_EQ(first.reduceCD, float(r.ColdDown) / 100);
}

TEST_F(FightTest, WeakHeroesLoseAndAreLedHome) {
    // Level 1 against a boss's stage: the defeat has to come by itself, with nothing pressed.
    begin(18, {5001, 5012, 5003}, 1);
    waitFor([] { return state() == GameState::Fail; }, 100);
    goHome("NormalFailPanel");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(FightTest, EverybodyInTheTablesCanFight) {
    std::vector<ObjectRef> all;
    for (auto& hero : *DataManager::Roles) all.push_back(Fighters::hero(hero->RoleModel));
    // Sets, because the same names return in many waves and one look at each body is enough.
    std::set<std::string> foes, bosses;
    for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData)
        for (auto& wave : waves)
            for (auto& group : wave.waves) (group.isBoss ? bosses : foes).insert(group.enemy);
    for (auto& name : foes) all.push_back(Fighters::enemy(name));
    // Bosses have the bodies of heroes, so they are asked for as such.
    for (auto& name : bosses) all.push_back(Fighters::hero(name));
    EXPECT_GT(foes.size(), 10u);
    EXPECT_GT(bosses.size(), 5u);
    for (ObjectRef body : all) {
        ASSERT_TRUE(body);
        ObjectRef alive = copyOf(body, {.name = body->name()});
        alive->show();
        EXPECT_EQ(Fighters::problems(alive), std::vector<std::string>());
        // Removed at once, so that the bodies don't pile up while the tables are gone through.
        alive->destroyNow();
    }
}

// Whatever is pressed, nobody leaves the arena, and the fight comes to an end.
TEST_F(FightTest, RandomInputNeitherBreaksNorHangsAFight) {
    // More of them by hand, and others: SEED=2 FIGHTS=1000 build/game_tests ...
    const char* fights = std::getenv("FIGHTS");
    if (const char* seed = std::getenv("SEED")) Random::seed(unsigned(atoi(seed)));
    auto& roles = *DataManager::Roles;
    std::vector<int> heroes;
    for (auto& row : roles) heroes.push_back(row->RoleID);
    for (int i = 0; i < (fights ? atoi(fights) : 6); i++) {
        // The upper end isn't drawn: 1 to 54.
        int stage = Random::until(1, 55);
        std::vector<int> team;
        // The same hero may be drawn more than once, and the fight has to bear that too.
        for (int n = 0; n < 3; n++) team.push_back(heroes[size_t(Random::until(0, int(heroes.size())))]);
        SCOPED_TRACE("stage " + std::to_string(stage) + " with " + std::to_string(team[0]) + " " +
                     std::to_string(team[1]) + " " + std::to_string(team[2]));
        CurrentPlay::tollgateMode = Random::until(0, 3) ? TOLLGATE_MODE::普通 : TOLLGATE_MODE::精英;
        begin(stage, team, Random::until(1, 60));
        // In one fight of four the arena is left early, after 1 to 120 seconds. In the others the
        // number lies at the end of the loop and is never passed.
        float leavesAt = Random::until(0, 4) ? 1500 : Random::real(1, 120);  // in the middle of whatever happens
        const char* keys[] = {"w", "a", "s", "d", "j", "1", "2", "3", "4", "5", "space"};
        auto isOver = [] { return state() == GameState::Win || state() == GameState::Fail; };
        float life = 0, quiet = 0;  // tough ones fight long, but they do strike each other
        bool isLeft = false;
        // Three ways out besides leaving: a result, 1500 seconds in all, or 60 seconds in which
        // nobody's life has changed. The last two leave neither isLeft nor isOver true, and that
        // is reported as stuck.
        for (float t = 0; t < 1500 && quiet < 60 && !isOver() && !isLeft; t += .2f) {
            isLeft = t > leavesAt && state() != GameState::Loading;
            std::string key = keys[Random::until(0, 11)];
            postInput({InputEvent::KeyDown, {}, key});
            game.wait(.2f);
            // Half of the keys are let go and the others stay down, so that several are held
            // together as time goes on.
            if (Random::until(0, 2)) postInput({InputEvent::KeyUp, {}, key});
            auto all = PlayerManager::Instance.get();
            // The sum of all lives is made anew and compared with the last one. While there is no
            // team it stays 0, so loading counts as quiet as well.
            float before = std::exchange(life, 0);
            if (all)
                for (auto& hero : all->roleList) life += hero->roleInfo->CurHp;
            if (all)
                for (auto& foe : LevelManger::Instance()->LevelEnemys) life += foe->roleInfo->CurHp;
            quiet = life == before ? quiet + .2f : 0;
            if (!all || state() != GameState::GameRun) continue;
            if (!Random::until(0, 25)) all->choseRole(Random::until(0, 3), false);
            // Random keys may never win or lose a fight. After 40 seconds the team fights for
            // itself, and an end has to come.
            if (t > 40 && !PlayerManager::isAutomod) all->ChangeAutoMod(true);
            for (auto& foe : LevelManger::Instance()->LevelEnemys) {
                Vec3 at = foe->place();
                // A path from a place to itself exists only where there is ground to walk on, so
                // this tells whether he has been pushed out of the arena.
                auto ground = findPath(at.flat(), at.flat());
                EXPECT_TRUE(ground && !ground->partial && at.y > -1)
                    << foe->object()->name() << " " << at.x << " " << at.y << " " << at.z << " in " << sceneName();
            }
        }
        // Held keys would go on steering in the panels and in the next fight.
        for (const char* key : keys) postInput({InputEvent::KeyUp, {}, key});
        if (isLeft) {
            Levels::Instance()->ExitLevel(true);
            game.play("until MainPanel; gone LoadingPanel");
        }
        EXPECT_TRUE(isLeft || isOver()) << "stuck";
        EXPECT_EQ(game.errors, std::vector<std::string>());
        // After a failure the state of the game isn't known, and going home would only wait for a
        // panel that may never open.
        if (HasFailure()) return;
        if (!isLeft) goHome(state() == GameState::Win ? "SuccessPanel" : "NormalFailPanel");
    }
}

// Against one foe who only stands there, with each kind of weapon for blows
TEST_F(FightTest, ARowOfBlowsIsLandedAndCanBeLeft) {
    for (auto& [place, waves] : ConfigData::Instance()->SceneInfoData)
        if (place.starts_with("1:")) {
            // Stage 1 is cut down to a single foe in each area, so that one row of blows always
            // meets the same one.
            waves.resize(1);
            waves[0].waves.resize(1);
            waves[0].waves[0].count = 1;
        }
    for (auto& [weapon, id] : std::vector<std::pair<std::string, int>>{
             {"blade", 5016}, {"hammer", 5001}, {"spear", 5002}, {"fists", 5005}, {"scythe", 5027}}) {
        SCOPED_TRACE(weapon);
        begin(1, {id}, 30);
        auto level = LevelManger::Instance();
        waitFor([&] { return !level->LevelEnemys.empty() && level->LevelEnemys[0]->state != EnemyStateType::Show; },
                20);
        level->EnemyAct = false;
        Player& hero = *PlayerManager::curPlayer.get();
        RoleInfo& foe = *level->LevelEnemys.at(0)->roleInfo;
        foe.CurHp = foe.HP = 1e9f;
        foe.MissRadio = -100;  // he never dodges
        // True when life has fallen since the last call, because each call keeps the present life
        // for the next. Two blows between two calls count as one.
        auto isHit = [&, life = foe.CurHp]() mutable { return std::exchange(life, foe.CurHp) > foe.CurHp; };

        std::string row;
        game.play("hold j");
        // Each blow that lands adds its number, so seven are two full rounds and the start of a
        // third. A blow that misses or hits twice would break the row.
        for (int i = 0; i < 600 && row.size() < 7; i++) {
            game.frames();
            if (isHit()) row += textOf(hero.CurAttack + 1);
        }
        EXPECT_EQ(row, "1231231");

        // The stick is moved as soon as a blow begins: it still hits, and he is off.
        waitFor([&] { return hero.stateType == PlayerStateType::Attack && hero.animaInfo().normalizedTime() < .2f; },
                5);
        game.play("let j; hold s");
        isHit();  // by the one before
        int frames = 0;
        while (frames < 60 && !isHit()) game.frames(), frames++;
        // Half a second at most. Leaving the row must neither swallow the blow nor hold him until
        // its end.
        EXPECT_LT(frames, 30);
        game.frames(5);
        EXPECT_EQ(hero.stateType, PlayerStateType::Run);
        game.play("let s");
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
}
