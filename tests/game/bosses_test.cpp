// The great bosses of the story: their scripts, what they summon, and whole fights with them.
#include "engine/base/lists.h"
#include "engine/core/template.h"
#include "engine/world/nav_agent.h"
#include "engine/world/particles.h"
#include "engine/world/strokes.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/follow_bullet.h"
#include "game/battle/hazards/summon_manager.h"
#include "game/battle/hazards/wind.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/normal_fail_panel.h"
#include "tests/game/fight_fixture.h"

// Builds fights in two steps: meet() runs a real stage cut down to its boss, and stand() goes on
// from there and freezes both fighters, so a test can set life, places and time itself. The other
// helpers replace the summon script, count spawned things and measure what a stretch of play costs
// the hero.
struct BossTest : FightTest {
    static constexpr int kStages[] = {6, 9, 15, 18, 24, 27, 33, 36, 42, 45, 51, 54};
    static LevelManger& level() { return *LevelManger::Instance(); }
    static SummonManager& summons() { return *SummonManager::Instance.get(); }

    // He waits alone in his scene.
    Ref<Enemy> meet(int stage, std::vector<int> team, int heroLevel) {
        auto map = MapDataManager::getMapData(stage);
        // The fight should begin in the boss's scene, so a second scene takes the place of the
        // first and "0" marks that none follows. This changes the shared map; on another visit
        // Scene2 is already "0" and nothing moves.
        if (map->Scene2 != "0") map->Scene1 = std::exchange(map->Scene2, "0");
        auto& table = ConfigData::Instance()->SceneInfoData;
        std::string key = std::to_string(stage) + ":" + map->Scene1 + ":";
        // Areas are keyed as stage, scene and number, such as "6:" + scene + ":2". The boss is in
        // area 2 where there is one, otherwise in area 1.
        std::string lastArea = key + (table.contains(key + "2") ? "2" : "1");
        // This must be a copy taken before area 1 is emptied, since that may be the very area he
        // is in.
        AllWaves his = table.at(lastArea).back();
        table[key + "1"] = {};
        table[lastArea] = {his};
        begin(stage, team, heroLevel);
        PlayerManager::Instance->ChangeAutoMod(true);  // his entrance ends by itself
        waitFor([] { return !level().LevelEnemys.empty() && state() == GameState::GameRun; }, 20);
        // If nobody has come in time, at() throws here instead of handing out an empty boss.
        return level().LevelEnemys.at(0);
    }
    // A boss and a hero who only stand there.
    Ref<Enemy> boss;
    Ref<Player> hero;
    void stand(int stage) {
        boss = meet(stage, {5001}, 30);
        hero = *PlayerManager::curPlayer;
        PlayerManager::Instance->ChangeAutoMod(false);
        // meet() needed auto mode to get through the entrance; from here on neither side may act
        // by itself.
        level().EnemyAct = false;
        hero->SetFsmPause();
        hero->willDoSkill = false;  // he was on his way to it
        hero->object()->setWorldPosition(boss->place() - Vec3{0, 0, 25});
        // Buffs and passives are cleared after these frames, so whatever the first frames bring
        // goes as well.
        game.frames(3);
        hero->BuffClear();
        hero->PassiveSkills.clear();
        // Enough life that no test kills him by accident, and small enough for a float to show a
        // loss of 100 exactly.
        hero->roleInfo->CurHp = hero->roleInfo->HP = 100000;
        hero->invincible = 0;
        // An empty schedule keeps the boss's own summons from adding damage to what is measured.
        schedule({});
    }
    static void schedule(std::vector<SummonT> steps) {
        summons().levelsm.summon = {.num = std::move(steps), .type = Summon::kByLife};
        // -1 means that no step has begun, so the next life value may choose the first one.
        summons().argIndex = -1;
    }
    static int count(const std::string& prefab) {
        int there = 0;
        // An object turns up once for each of its components. Counting it at its first component
        // alone keeps the number to objects.
        for (auto& thing : ResourcePool::Instance()->object()->allBelow<Component>())
            there += thing->object()->name().starts_with(prefab) && thing->object()->components().front() == thing;
        return there;
    }
    // Gives the life lost during act; healing in that time would lower the result, even below
    // zero.
    float lost(const std::function<void()>& act) {
        float before = hero->roleInfo->CurHp;
        act();
        return before - hero->roleInfo->CurHp;
    }
};

// ---- Scripts ------------------------------------------------------------------------------------------------------

TEST_F(BossTest, OnlyWhoHasAScriptIsAGreatBoss) {
    for (auto [stage, isGreat] : {std::pair{3, false}, {6, true}, {9, false}, {1006, true}}) {
        begin(stage, {5001}, 30);  // the ninth begins in the open
        EXPECT_EQ(level().isSpeciaBoss, isGreat) << stage;
        // The stage has to be left completely, loading panel included, before the next begin().
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
    for (int elsewhere : {200, 300, 901}) EXPECT_FALSE(BossAISeriable::load(elsewhere)) << elsewhere;
    // His shadow, who comes first, has no part in it.
    stand(6);
    EXPECT_TRUE(level().hasScript(*boss));
    // The same enemy under another RoleID has no script, so the question is about who he is and
    // not about the stage.
    boss->roleInfo->RoleID = 5305;
    EXPECT_FALSE(level().hasScript(*boss));
}

TEST_F(BossTest, HisLifeChoosesWhatHeDoes) {
    stand(6);
    struct Case {
        std::vector<int> steps;
        int change;                               // the step in which he takes another form
        std::vector<std::pair<float, int>> hits;  // life in percent, and his step then
    };
    // The step follows the life and doesn't go back: 70.9 already counts as 70, and a later 90
    // stays in step 2. A fall to 30 skips step 1. Thresholds needn't be sorted: with 100, 30, 70 a
    // life of 50 picks step 2. A step with a change of form holds him, so 35 and 34 both stay in
    // step 1.
    for (const Case& c : std::vector<Case>{{{100, 70, 40}, -1, {{99, 0}, {70.9f, 1}, {40, 2}, {90, 2}}},
                                           {{100, 70, 40}, -1, {{30, 2}}},
                                           {{100, 30, 70}, -1, {{50, 2}}},
                                           {{100, 70, 40}, 1, {{35, 1}, {34, 1}}}}) {
        auto& steps = level().BossAI.AI.Aidatas;
        steps.clear();
        // The cooldown is set to the step's own threshold, which lets the check below tell whose
        // cooldown he has taken over.
        for (int life : c.steps)
            steps.push_back({.argNum = life, .skills = {boss->roleInfo->skills[1].skillId}, .skillcd = {life}});
        if (c.change >= 0) steps[size_t(c.change)].isChangeModel = true;
        // Makes him start over with the new steps; otherwise he would keep the step of the case
        // before, as steps don't go back.
        boss->isInitAI = false;
        for (auto [life, step] : c.hits) {
            // The extra point makes up for the hit of 1 that follows, since it is the hit that
            // makes him choose his step.
            boss->roleInfo->CurHp = boss->roleInfo->HP * life / 100 + 1;
            boss->ReceiveAttack({.damage = 1}, {});
            EXPECT_EQ(boss->curBossAI, step) << life;
            EXPECT_EQ(boss->roleInfo->skills[1].skillCD, float(c.steps[size_t(step)]));
        }
        boss->ai.isChangeModel = false;  // it is done
        boss->ReceiveAttack({.damage = 1}, {});
        // With the change done, the hit moves him on from step 1 to 2. Where no form changes, he
        // stays in his last step.
        EXPECT_EQ(boss->curBossAI, c.hits.back().second + (c.change >= 0));
    }
}

TEST_F(BossTest, WhoStandsUpAgainMeetsHimAsHeWas) {
    boss = meet(3, {5001}, 30);
    boss->roleInfo->CurHp = boss->roleInfo->HP * .45f;
    settle(false);
    game.play("until NormalFailPanel");
    boss->showbloodtimne = -1;  // nobody has struck him for some seconds
    NormalFailPanel::Instance()->Relive();
    game.frames(2);
    // The revival must not heal him, and the life bar has to show the same share, as a fraction of
    // 1.
    EXPECT_NEAR(boss->lifePercent(), 45, 1);
    EXPECT_NEAR(findShown("Boss0/Life")->get<Box>()->amount, .45f, .01f);
}

TEST_F(BossTest, AfterHisEntranceTheKeysOfTheFightGoOn) {
    stand(9);
    for (std::string key : {"space", "w", "left", "1"}) {
        level().curboss = boss;
        level().showBoss(boss->object(), boss->roleInfo->RoleID);
        game.wait(6);
        // After six seconds the entrance still holds the game, so it is the key that lets the
        // fight go on.
        EXPECT_EQ(state(), GameState::Pause);
        game.play("key " + key);
        game.frames(2);
        EXPECT_EQ(state(), GameState::GameRun) << key;
    }
}

TEST_F(BossTest, HeStandsInTheCentreBeforeHeGoesOn) {
    stand(9);
    // stand() has frozen him; he must be able to walk to the centre by himself.
    level().EnemyAct = true;
    boss->roleInfo->CurHp = boss->roleInfo->HP * .6f;
    boss->ReceiveAttack({.damage = 1}, {});
    // He walks there first, and reaching this state is what pauses the game and turns on his
    // camera.
    waitFor([&] { return boss->state == EnemyStateType::StandSkill; }, 20);
    EXPECT_EQ(state(), GameState::Pause);
    EXPECT_LT(distance(boss->place(), level().SceneCenter->worldPosition()), 3.1f);
    EXPECT_TRUE(level().bossCamera->active());
    game.wait(2.5f);
    EXPECT_EQ(state(), GameState::GameRun);
    EXPECT_FALSE(level().bossCamera->active());
    // The pause is over but his stand isn't: hits now cost him life without throwing him out of
    // the state.
    EXPECT_EQ(boss->state, EnemyStateType::StandSkill);
    float life = boss->roleInfo->CurHp;
    boss->ReceiveAttack({.damage = 10}, {});
    EXPECT_LT(boss->roleInfo->CurHp, life);  // he is open now,
    EXPECT_EQ(boss->state, EnemyStateType::StandSkill);
    waitFor([&] { return boss->state != EnemyStateType::StandSkill; }, 5);  // for a while
    EXPECT_FALSE(boss->ai.isReturnCenter);
}

TEST_F(BossTest, WhoHasASecondFormTakesItWithHalfHisLife) {
    stand(54);
    level().EnemyAct = true;
    boss->roleInfo->CurHp = boss->roleInfo->HP * .6f;
    // Far more than he has left, yet his life stops at half, because the second form has to come
    // before he can die.
    boss->ReceiveAttack({.damage = 1e9f}, hero);
    EXPECT_NEAR(boss->roleInfo->CurHp, boss->roleInfo->HP / 2, 2) << "not before its time";
    waitFor([&] { return boss->roleInfo->curModel == 1; }, 30);
    game.wait(3);  // the film of it
    boss->ReceiveAttack({.damage = 1}, {});
    ASSERT_FALSE(boss->curSkills.empty());
    // If he doesn't know the id, the index -1 becomes a huge size_t and at() throws, so skills
    // left over from the first form can't slip through.
    for (int id : boss->curSkills) EXPECT_GT(boss->roleInfo->skills.at(size_t(boss->findSkill(id))).damage, 0) << id;
}

TEST_F(BossTest, WhoWasAboutToOpenDoesSoAfterARevival) {
    stand(54);
    level().EnemyAct = true;
    boss->roleInfo->CurHp = boss->roleInfo->HP * .6f;
    boss->ReceiveAttack({.damage = 1e9f}, hero);
    // He has begun the skill that leads to his second form, and the hero dies in the middle of it.
    waitFor([&] { return boss->state == EnemyStateType::Skill; }, 30);
    // The hero was paused by stand() and has to act again before he can enter his death.
    hero->SetFsmAct();
    hero->enter(PlayerDead::Instance());
    game.play("until NormalFailPanel");
    NormalFailPanel::Instance()->Relive();
    // The boss is free to strike, so the hero needs this much life to see the change.
    hero->roleInfo->HP = hero->roleInfo->CurHp = 1e9f;
    waitFor([&] { return boss->roleInfo->curModel == 1; }, 30);
    EXPECT_TRUE(boss->NoBuffState) << "nothing binds him in it, either";
}

TEST_F(BossTest, WhereNoScriptLeadsHimHeKeepsHisFirstForm) {
    stand(54);
    boss->roleInfo->RoleID = 5305;
    // The last skill of the first form. With the script's RoleID gone, using it must end without a
    // new form.
    boss->CurSkill = RoleInfo::kSkillsOfModel - 1;
    boss->enter(EnemySkill::Instance());
    waitFor([&] { return boss->state != EnemyStateType::Skill; }, 10);
    EXPECT_EQ(boss->roleInfo->curModel, 0);
}

TEST_F(BossTest, HeIsSeenFromHeadToFootTogetherWithTheHero) {
    // Screen y grows upwards and the width is 1280, so his feet must lie between x 280 and 1000,
    // and his head below 650.
    constexpr float kLifeBar = 650, kButtons = 1000;  // they begin there
    for (int stage : {9, 54}) {
        stand(stage);
        for (Vec3 way : {Vec3{0, 0, -13}, {-10, 0, -8}, {10, 0, -8}, {0, 0, 18}, {-9, 0, 14}}) {
            SCOPED_TRACE(testing::Message() << stage << ": " << way.x << " " << way.z);
            // The way is subtracted: {0, 0, -13} puts the hero 13 units from him towards positive
            // z.
            hero->object()->setWorldPosition(boss->place() - way);
            // Gives the camera time to come to rest, since the limits are meant for the settled
            // view.
            game.wait(4);
            auto seen = [](Vec3 place) { return CameraManager::getInstance()->MainCamera->toScreen(place); };
            const Vec3 feet = seen(boss->place());
            EXPECT_GT(feet.y, 0);
            EXPECT_GT(feet.x, 1280 - kButtons);
            EXPECT_LT(feet.x, kButtons);
            EXPECT_LT(seen(boss->place() + Vec3::up() * boss->object()->below<Figure>()->height()).y, kLifeBar);
            EXPECT_GT(seen(hero->place()).y, 60);
            EXPECT_LT(seen(hero->place()).y, 600);
        }
    }
}

TEST_F(BossTest, TheCameraDoesntFollowEachOfManyCharges) {
    stand(27);
    // With the 25 units from stand() this makes 85 between them, so he is far from the hero's
    // swings.
    boss->object()->setWorldPosition(boss->place() + Vec3{0, 0, 60});
    const Vec3 middle = hero->place();
    const auto rig = CameraManager::getInstance();
    hero->closeForce = true;
    float low = INFINITY, high = -INFINITY;
    for (int frame = 0; frame < 240; frame++) {
        // Swings 8 units to both sides, once in about 42 frames, which makes more than five swings
        // in 240 frames.
        hero->object()->setWorldPosition(middle + Vec3{8 * std::sin(float(frame) * .15f), 0, 0});
        game.frames();
        const float x = rig->object()->worldPosition().x, seen = rig->MainCamera->toScreen(hero->place()).x;
        // The first 60 frames let the camera settle and don't count.
        if (frame < 60) continue;
        low = std::min(low, x), high = std::max(high, x);
        EXPECT_GT(seen, 250);
        EXPECT_LT(seen, 1030);
    }
    // The hero covers 16 units from side to side while the camera may move less than 2; the screen
    // limits above make sure that he still stays in view.
    EXPECT_LT(high - low, 2);
}

TEST_F(BossTest, ARamShowsEachNewWayBeforeHeTakesIt) {
    stand(9);
    hero->object()->setWorldPosition(boss->place() + Vec3{9, 0, 0});
    boss->Target = hero;
    boss->CurSkill = 0;
    boss->enter(EnemySkill::Instance());
    // The sign isn't shown yet, so hidden objects have to be searched too.
    const auto sign = boss->object()->below<Warning>(Hidden::With);
    Vec3 way = boss->object()->forward(), from;
    double turned = 0;
    // A value no real delay should reach; if it is still there at the end, no turn was followed by
    // a move.
    float soonest = 9;
    for (int i = 0; i < 900 && boss->state == EnemyStateType::Skill; i++) {
        if (i == 30) hero->object()->setWorldPosition(boss->place() + Vec3{0, 0, -9});  // out of his way
        game.frames();
        // A turn of more than 10 degrees counts as a new way. The sign must be up at that moment,
        // and place and time are noted to measure how long he waits.
        if (angleBetween(way, boss->object()->forward()) > 10) {
            EXPECT_TRUE(sign->object()->active());
            way = boss->object()->forward(), from = boss->place(), turned = Clock::now();
        }
        // Half a unit from where he turned, he is on his way. Setting turned to zero measures each
        // turn once, and the shortest wait is kept.
        if (turned > 0 && distance(from, boss->place()) > .5f)
            soonest = std::min(soonest, float(Clock::now() - turned)), turned = 0;
    }
    EXPECT_GT(soonest, .45f);
    EXPECT_LT(soonest, 9) << "he has turned";
    EXPECT_NE(boss->state, EnemyStateType::Skill);
}

TEST_F(BossTest, WhatHidesHimTurnsClear) {
    stand(6);
    hero->object()->setWorldPosition(boss->place() - Vec3{0, 0, 8});
    game.wait(2);
    auto rig = CameraManager::getInstance();
    const Vec3 eye = rig->MainCamera->object()->worldPosition();
    const ObjectRef board = makeFromText("<Block scale='5 5 .2'/>");
    rig->seeThrough(*board);
    for (bool isInWay : {true, false}) {
        // First at 70 percent of the line from the eye to a point 2 above his feet, then 40 above
        // the eye, out of the way. The second round shows that it turns solid again.
        board->setWorldPosition(isInWay ? mix(eye, boss->place() + Vec3::up() * 2, .7f) : eye + Vec3{0, 40, 0});
        game.wait(1);
        EXPECT_EQ(board->get<Visible>()->tint.a < 1, isInWay);
    }
}

// ---- Summons ------------------------------------------------------------------------------------------------------

TEST_F(BossTest, SummonsComeWhenTheirTrackSays) {
    stand(6);
    // The first wave comes after 3 seconds and the next 5 later: 2 lamps at 3, one more at 8.
    // Endless goes round again with 5 in all at 13 and 6 at 18. A warning of 2 seconds moves the
    // first wave to 5.
    SummonTs twice{.prefab = "FallingLamp", .IsFreedom = true, .delay = 5, .firstdel = 3};
    twice.waves = {{.count = 2}, {.count = 1}};
    SummonTs endless = twice, warned = twice, tied = twice;
    endless.isendless = true;
    warned.isHaveWarning = true;
    warned.WnPrefab = "Danger";
    warned.warinlife = 2;
    // A tied track waits for the boss to stand in the centre: without that nothing comes in 9
    // seconds, with it the waves start as usual.
    tied.IsFreedom = false;
    int field = 1;
    for (auto* track : {&twice, &endless, &warned, &tied})
        for (auto& wave : track->waves) wave.Point = field;
    struct Case {
        const char* name;
        SummonTs track;
        std::vector<std::pair<float, int>> came;  // by this second, so many
        bool isCentre = false;
    };
    for (const Case& c : std::vector<Case>{{"finite", twice, {{2.8f, 0}, {3.3f, 2}, {7.7f, 2}, {8.7f, 3}, {20, 3}}},
                                           {"endless", endless, {{8.7f, 3}, {12.7f, 3}, {13.8f, 5}, {18.9f, 6}}},
                                           {"warned", warned, {{4.8f, 0}, {5.4f, 2}}},
                                           {"tied", tied, {{9, 0}}},
                                           {"in the centre", tied, {{3.4f, 2}}, true}}) {
        SCOPED_TRACE(c.name);
        schedule({{.num = 100, .smTs = {c.track}}});
        summons().getArgIndex(100);
        if (c.isCentre) summons().bossInCenter();
        int came = 0, before = 0;
        float time = 0;
        for (auto [until, expected] : c.came) {
            for (; time < until; time += .1f) {
                game.frames(1, .1f);
                int now = count("FallingLamp");
                // Adds the rise since the frame before, so lamps that have vanished again still
                // count as having come.
                came += std::max(0, now - std::exchange(before, now));
            }
            EXPECT_EQ(came, expected) << until;
        }
        // Clears the track and lets its lamps vanish; the next case starts from zero and would
        // count any that are left as new.
        schedule({});
        game.wait(3);
    }
}

TEST_F(BossTest, StepsOfSummonsOnlyGoForward) {
    stand(6);
    SummonTs free{.prefab = "FallingLamp", .IsFreedom = true}, tied{.prefab = "Salvo"};
    free.waves = tied.waves = {{.Point = 1}};
    free.delay = tied.delay = 1;
    free.isendless = tied.isendless = true;
    schedule({{.num = 90, .smTs = {free, tied}}, {.num = 50}, {.num = 30}});
    // A life of 100 is above the first threshold and begins no step; 90 begins step 0.
    for (auto [life, step] : {std::pair{100, -1}, {90, 0}}) {
        summons().getArgIndex(life);
        EXPECT_EQ(summons().argIndex, step);
    }
    summons().bossInCenter();
    game.wait(.5f);
    EXPECT_TRUE(count("FallingLamp") && count("Salvo"));
    // 30 passes over the step of 50 straight to the last one, and a life back at 80 changes
    // nothing.
    for (auto [life, step] : {std::pair{30, 2}, {80, 2}}) {
        summons().getArgIndex(life);
        EXPECT_EQ(summons().argIndex, step);
    }
    game.wait(3);
    // Leaving the step ends the tied track, while the free endless one goes on even though its
    // step is over.
    EXPECT_TRUE(count("FallingLamp"));
    EXPECT_FALSE(count("Salvo"));
}

TEST_F(BossTest, PlacesAreDrawnWithoutRepeating) {
    stand(6);
    constexpr int Middle = 0, Field = 1, Lanes = 3;
    // Asking for more than a group has gives all of it: 19 places in the field, 5 lanes. An
    // unknown group gives none instead of failing.
    for (auto [group, count, isRoad, expected] : {std::tuple{Middle, 1, false, 1},
                                                  {Field, 3, false, 3},
                                                  {Field, 99, false, 19},
                                                  {Lanes, 2, true, 2},
                                                  {Lanes, 9, true, 5},
                                                  {77, 1, false, 0}}) {
        auto points = summons().getPoints(group, count, isRoad);
        std::set<Object*> different;
        for (auto& point : points) different.insert(point.get());
        EXPECT_EQ(int(points.size()), expected) << group << " " << count;
        EXPECT_EQ(different.size(), points.size());
    }
}

// ---- What they do -------------------------------------------------------------------------------------------------

TEST_F(BossTest, WindsStrikePullAndLeaveTrails) {
    stand(6);
    Vec3 at = hero->place() + Vec3{0, 0, 5};
    auto make = [&](const std::string& fields) {
        // Made hidden, so that place and damage are set before showing it starts its work.
        ObjectRef made = makeFromText("<Object is=\"Wind\" " + fields + "/>", {.hidden = true});
        made->setWorldPosition(at);
        made->get<Wind>()->Init(100, 0, 0, 0, 4, 0);
        made->show();
        return made;
    };
    struct Case {
        const char* fields;
        float seconds, expected;
    };
    // The wind stands 5 units from the hero, so a radius of 8 reaches him and 4 doesn't. A cycle
    // of 2 seconds strikes twice in 3, which costs 200. The one that goes after its first hit
    // costs 100 despite its short cycle, and a wind with isOnlyBuff costs nothing.
    for (auto& c :
         std::vector<Case>{{"DamageRadius='8' cycleTime='2' hurt='None'", 3, 200},
                           {"DamageRadius='4' cycleTime='2' hurt='None'", 3, 0},
                           {"DamageRadius='8' cycleTime='2' hurt='None' angle='45'", 1, 0},  // behind its back
                           {"DamageRadius='8' cycleTime='.1' hurt='None' isTrgDisapear='true'", 1, 100},
                           {"DamageRadius='8' cycleTime='2' hurt='None' isOnlyBuff='true'", 1, 0}}) {
        ObjectRef wind;
        EXPECT_EQ(lost([&] {
                      wind = make(c.fields);
                      game.wait(c.seconds);
                  }),
                  c.expected)
            << c.fields;
        // Removed before the next case, so its strikes can't be added to the loss measured there.
        wind->destroyNow();
    }
    ObjectRef pulling = make("DamageRadius='10' AdsorbForce='2' isADsorb='true' Trgdamage='true'");
    game.frames(1);
    // A force of 2 and a radius of 10 give 2 * 25 / 10 = 5; the tolerance leaves room for the
    // frame that has passed.
    EXPECT_NEAR(hero->curForceZ, 2 * 25 / 10.f, 1.6f);
    pulling->destroyNow();
    ObjectRef fire = make("Trgdamage='true' hurt='None'");
    EXPECT_EQ(lost([&] {
                  for (int i = 0; i < 3; i++) fire->get<Wind>()->TrailAttack();
              }),
              100);  // at once only one counts
    EXPECT_EQ(lost([&] { fire->get<Wind>()->onContact(hero->object()); }), 100);
}

TEST_F(BossTest, ABombShowsWhereItWillBurst) {
    stand(15);
    const Vec3 away = boss->place() + Vec3{0, 0, -15};
    for (const char* name : {"Coal", "Roller", "Lob"})
        for (bool isInside : {true, false}) {
            // Out of reach while the bomb is made, so nothing but the chosen spot decides whether
            // he is hit.
            hero->object()->setWorldPosition(away);
            const ObjectRef bomb =
                ResourcePool::Instance()->Spawn(name, boss->place() + Vec3{5, 1, 0}, Quat::look({0, 0, -1}));
            bomb->get<ArcherBullet>()->BulletInit({.hurtType = HurtType::None, .damage = 100}, boss, {}, {}, {}, false);
            Ref<Warning> sign;
            // Searches for the sign by its state and name, as the bomb gives no handle to it.
            forEach<Warning>([&](Warning& one) {
                if (one.object()->active() && one.object()->name().starts_with("Danger")) sign = &one;
            });
            ASSERT_TRUE(sign) << name;
            // One unit inside or outside the shown reach: the burst must hurt exactly where the
            // sign has warned.
            const float beside = sign->reach + (isInside ? -1.f : 1.f);
            hero->object()->setWorldPosition(sign->object()->worldPosition() + Vec3{beside, 0, 0});
            EXPECT_EQ(lost([&] { game.wait(2.5f); }) > 0, isInside) << name;
            EXPECT_FALSE(sign->object()->active()) << name;
        }
}

// Its effect has its name, but for a capital.
TEST_F(BossTest, SteamBreaksOutOnce) {
    stand(6);
    ObjectRef steam = ResourcePool::Instance()->Spawn("SteamBurst", hero->place(), {});
    steam->get<SummonBase>()->Init(100, 0, 0, 0, 0, 0);
    EXPECT_EQ(lost([&] { game.wait(3); }), 100);
    EXPECT_EQ(count("SteamBurst"), 0);
}

TEST_F(BossTest, AMineSendsItsSparkAWhileAfterItHasNoticedSomebody) {
    stand(27);
    auto pool = ResourcePool::Instance();
    ObjectRef mine = pool->Spawn("LightBubble", hero->place() + Vec3{0, 0, 12}, {});
    mine->get<FollowBullet>()->Init(70, 0, 0, 0, 4, 0);
    game.wait(3);
    // At 12 units it has noticed nobody and waits; moved to 6, it wakes.
    EXPECT_TRUE(mine->active());
    mine->setWorldPosition(hero->place() + Vec3{0, 0, 6});
    game.wait(.8f);
    // No spark yet after .8 seconds, which gives the hero time to leave. The spark then hits for
    // the 70 given to Init, and the mine is gone.
    EXPECT_EQ(count("LightSpark"), 0);
    EXPECT_EQ(lost([&] { game.wait(1.5f); }), 70);
    EXPECT_FALSE(mine->active());
}

// ---- All of them --------------------------------------------------------------------------------------------------

TEST_F(BossTest, EverythingInTheScriptsIsThere) {
    std::vector<int> all(std::begin(kStages), std::end(kStages));
    all.insert(all.end(), {1201, 1202, 1203, 1206, 1207,  // the others of the week fight as in the story
                           1301, 1302, 1303, 1304, 1305, 1311, 1312, 1313, 1314, 1315});
    for (int stage : all) {
        SCOPED_TRACE(stage);
        Ref<Enemy> who = meet(stage, {5001}, 60);
        auto known = [](const std::string& effect) { return contains(effectNames(), effect); };
        for (auto& phase : level().BossAI.AI.Aidatas) {
            // Each skill a phase names must be one he has, at a level above zero; otherwise that
            // phase would leave him with nothing to do.
            for (int skill : phase.skills) {
                ASSERT_GE(who->findSkill(skill), 0) << skill;
                EXPECT_GT(who->roleInfo->skills[size_t(who->findSkill(skill))].curSkillLevel, 0) << "unlearnt";
            }
            for (auto& effect : phase.effects) EXPECT_TRUE(known(effect)) << effect;
        }
        size_t steps = summons().levelsm.summon.num.size();
        EXPECT_GE(steps, 2u);
        // Summons and behaviour are two lists that advance by his life, so they need the same
        // number of steps.
        EXPECT_EQ(steps, level().BossAI.AI.Aidatas.size());
        for (auto& step : summons().levelsm.summon.num)
            for (auto& track : step.smTs) {
                // The prefab is really built, because its component and the effects named in its
                // fields can't be checked by name alone. It is destroyed by hand below.
                ObjectRef made = makeFrom("Prefab/" + track.prefab);
                auto summon = made->get<SummonBase>();
                ASSERT_TRUE(summon) << track.prefab;
                if (auto wind = summon.as<Wind>())
                    for (auto& effect : {wind->pulseEffect, wind->BoomEffect})
                        EXPECT_TRUE(effect.empty() || known(effect)) << effect;
                EXPECT_TRUE(hasTemplate("Prefab/" + track.WnPrefab));
                EXPECT_TRUE(!track.isHaveWarning || track.warinlife >= 1) << track.prefab << " comes too soon";
                made->destroyNow();
            }
        // Whoever stands where something comes down can go away.
        for (auto& point : summons().getPoints(1, 99, false)) {
            auto way = findPath(level().SceneCenter->worldPosition(), point->worldPosition());
            // A partial way ends short of the goal, so it counts as no way at all.
            EXPECT_TRUE(way && !way->partial) << point->worldPosition().x << " " << point->worldPosition().z;
        }
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Heroes of the stage's level with the stars and gear that players have by then, steered by nobody.
TEST_F(BossTest, AllCanBeBeaten) {
    for (int stage : kStages) {
        SCOPED_TRACE(stage);
        auto map = MapDataManager::getMapData(stage);
        int heroLevel = std::atoi(map->MapLevel.c_str());
        // Has to be read before meet(), which moves the second scene into the first.
        std::string scene = map->Scene2 != "0" ? map->Scene2 : map->Scene1;
        stars = ConfigData::Instance()->SceneInfoData.at(std::to_string(stage) + ":" + scene + ":2")[0].waves[0].Slv;
        Ref<Enemy> who = meet(stage, {5001, 5012, 5003}, heroLevel);
        equipTeam(heroLevel);
        int last = 0;
        waitFor(
            [&] {
                // He may be gone once the fight is won, so his step is noted while he is there.
                if (who) last = who->curBossAI;
                return state() == GameState::Win || state() == GameState::Fail;
            },
            300);
        EXPECT_EQ(state(), GameState::Win);
        // Steps count from zero: with three phases he must have reached step 2, so a team that
        // kills him too quickly fails the test as well.
        EXPECT_EQ(last + 1, int(level().BossAI.AI.Aidatas.size())) << "he has never shown all that he can do";
        // The panel depends on the outcome, so a lost fight is also left properly and the other
        // stages still run.
        goHome(state() == GameState::Win ? "SuccessPanel" : "NormalFailPanel");
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
