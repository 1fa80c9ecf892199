// What skills send out or leave behind, and how much of it somebody feels. The numbers are worked out by hand.
#include "engine/core/template.h"
#include "engine/world/mover.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/battle/skills/clones.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "tests/game/fight_fixture.h"

struct SkillRules : FightTest {
    static constexpr float kFrame = 1 / 60.f, kLife = 1e8, kAttack = 1e4;
    static constexpr float kThrough = .8967f;  // what the least defence lets through
    Ref<Player> hero;
    std::vector<Ref<Enemy>> foes;
    Vec3 middle;

    static void makeRound(RoleBase& who) {
        who.BuffClear();
        who.buffRecords.clear();
        who.PassiveSkills.clear();
        static_cast<RoleStats&>(*who.roleInfo) = {.level = 10,
                                                  .Slv = 3,
                                                  .HP = 2 * kLife,
                                                  .CurHp = kLife,
                                                  .attckNum = kAttack,
                                                  .MissRadio = -100,
                                                  .CritRate = -100};
        who.setDamages();
    }
    // A team, and some foes who stand where they are put.
    void stand(std::vector<int> team, size_t count = 1) {
        begin(1, team, 30);
        auto& all = LevelManger::Instance()->LevelEnemys;
        waitFor([&] { return all.size() >= count && all[count - 1]->getStateMachine(); }, 20);
        waitFor([&] { return all[count - 1]->state != EnemyStateType::Show; }, 20);
        LevelManger::Instance()->EnemyAct = false;
        hero = *PlayerManager::curPlayer;
        middle = hero->place();
        foes.assign(all.begin(), all.begin() + long(count));
        for (auto& other : std::vector(all))
            if (std::find(foes.begin(), foes.end(), other) == foes.end()) other->object()->hide();
        all = foes;
        for (auto& friendly : PlayerManager::Instance->roleList) {
            makeRound(*friendly);
            friendly->SetFsmPause();
        }
        for (auto& foe : foes) {
            makeRound(*foe);
            foe->SetFsmPause();
            foe->roleInfo->neverHurt = true;
        }
    }
    void put(RoleBase& who, Vec3 at) const { who.object()->setWorldPosition(middle + at); }
    static float lost(const RoleBase& who) { return (kLife - who.roleInfo->CurHp) / kThrough; }
    void cast(size_t slot) {
        hero->Target = foes[0];
        hero->object()->faceTo(foes[0]->place());
        hero->CurSkill = int(slot);
        hero->SetFsmAct();
        hero->enter(PlayerSkill::Instance());
    }
};

TEST_F(SkillRules, WhatFliesHitsAsOftenAsItsWayAllows) {
    stand({5001}, 2);
    struct Case {
        const char* name;
        Vec3 other;  // where the second foe stands; the first one is ten metres ahead
        int first, second;
    };
    for (auto [name, other, first, second] : {Case{"Boomerang", {0, 0, 60}, 2, 0},  // there and back
                                              Case{"Ricochet", {8, 0, 10}, 3, 2},   // five times, never twice in a row
                                              Case{"Ricochet", {0, 0, 60}, 1, 0}, Case{"Lob", {4, 0, 10}, 1, 1},
                                              Case{"Roller", {3, 0, 12}, 2, 1},  // who runs into it feels it twice
                                              Case{"Missile", {0, 0, 60}, 1, 0}}) {
        for (auto& foe : foes) makeRound(*foe);
        put(*foes[0], {0, 0, 10});
        put(*foes[1], other);
        hero->Target = foes[0];
        hero->skill().damageR = 16;
        ObjectRef made = ResourcePool::Instance()->Spawn(name, middle + Vec3{0, 2, 1}, {});
        made->get<ArcherBullet>()->BulletInit({.hurtType = HurtType::None, .damage = 1000}, hero, {}, {}, {}, false);
        game.frames(200, kFrame);
        EXPECT_FALSE(made->active()) << name;
        EXPECT_NEAR(lost(*foes[0]) / 1000, first, .1) << name;
        EXPECT_NEAR(lost(*foes[1]) / 1000, second, .1) << name;
    }
}

TEST_F(SkillRules, WhatFliesReachesACrate) {
    stand({5001});
    foes[0]->object()->hide();
    auto& crates = LevelManger::Instance()->boxs;
    ASSERT_FALSE(crates.empty());
    for (const char* name : {"Boomerang", "Ricochet", "Missile"}) {
        hero->Target = crates[0];
        hero->skill().damageR = 16;
        Vec3 from = crates[0]->place() + Vec3{0, 2, -10};
        ObjectRef made = ResourcePool::Instance()->Spawn(name, from, {});
        made->get<ArcherBullet>()->BulletInit({.hurtType = HurtType::None, .damage = 1}, hero, {}, {}, {}, false);
        game.frames(200, kFrame);
        EXPECT_FALSE(made->active()) << name;
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(SkillRules, WhoShootsAtTheLastCrateIsntHeldUpBySkills) {
    stand({5012});
    auto level = LevelManger::Instance();
    level->curArea->disable();  // nobody comes any more
    foes[0]->object()->hide();
    level->LevelEnemys.clear();
    level->boxs.resize(1);
    const Ref<Crate> crate = level->boxs.at(0);
    put(*crate, {0, 0, 10});
    crate->gloweffect->show();
    hero->SetFsmAct();
    game.play("hold j");
    for (int frame = 0; frame < 600 && !level->boxs.empty(); frame++) {
        for (auto& skill : hero->roleInfo->skills) skill.curCDtime = 0, skill.NeedTarget = true;
        game.play("key 1");
    }
    game.play("let j");
    EXPECT_TRUE(level->boxs.empty());
    EXPECT_FALSE(crate->gloweffect->active());
}

// Two that are pressed in one blow follow each other. Whoever loses his other form meanwhile remembers them, too.
TEST_F(SkillRules, WhatIsPressedIsCast) {
    stand({5008});
    put(*foes[0], {0, 0, 3});
    hero->SetFsmAct();
    auto& skills = hero->roleInfo->skills;
    for (bool isChanged : {false, true}) {
        SCOPED_TRACE(isChanged);
        waitFor([&] { return hero->stateType != PlayerStateType::Skill; }, 4);
        for (auto& skill : skills) skill.curCDtime = 0;
        game.play("key j; key 1");
        if (isChanged) {
            waitFor([&] { return hero->stateType == PlayerStateType::Skill; }, 2);
            hero->roleInfo->isTrans = true;
            hero->roleInfo->Transtime = 0;  // until he is free
        }
        game.play("key 2");
        waitFor([&] { return skills[0].curCDtime > 0 && skills[1].curCDtime > 0; }, 4);
    }
}

// What kept him from a skill that was pressed before isn't what the player waits for any more.
TEST_F(SkillRules, NobodyRunsOffForASkillOfLongAgo) {
    stand({5008, 5001});
    for (std::string after : {"silence", "talk", "place", "revival"}) {
        SCOPED_TRACE(after);
        const bool isNear = after == "silence";
        hero->SetFsmAct();
        hero->enter(PlayerIdle::Instance());
        put(*hero, {});
        put(*foes[0], {0, 0, isNear ? 3.f : 40.f});
        for (auto& skill : hero->roleInfo->skills) skill.curCDtime = 0, skill.NeedTarget = true;
        game.play(isNear ? "key j; key 1; key 2" : "key 1; wait .1");
        if (after == "revival") {
            hero->isDead = true;
            hero->enter(PlayerDead::Instance());
            game.wait(.3f);
            PlayerManager::Instance->Relive();
        } else if (after == "talk") {
            GameManager::Instance()->gamestate = GameState::Pause;
            game.wait(1);
            GameManager::Instance()->gamestate = GameState::GameRun;
        } else if (after == "place") {
            hero->Target = {};
            hero->areaTarget = middle + Vec3{-4, 0, 0};
            hero->moveToarea = true;
        } else {
            auto silence = Buff::make(31, 9, 0, false, 100);
            silence->data = Shared(BuffData{.ID = 940, .Status = int(BuffStatus::Silence)});
            silence->BuffID = 940;
            hero->addBuffToList(silence, false, false, false);
            hero->BuffUpdate();
        }
        game.wait(isNear ? 3 : 5);
        if (!isNear) EXPECT_EQ(hero->stateType, PlayerStateType::Idle);
        EXPECT_EQ(std::ranges::count_if(hero->roleInfo->skills, [](auto& one) { return one.curCDtime > 0; }), isNear)
            << "casts";
    }
}

// Also during a great skill that ends in a way of its own: all others are ready then.
TEST_F(SkillRules, WhatIsPressedWhileSomebodyChangesHisFormIsCast) {
    stand({5008});
    put(*foes[0], {0, 0, 3});
    hero->SetFsmAct();
    game.play("key 5");
    waitFor([&] { return hero->roleInfo->isTrans; }, 4);
    game.play("key 2");
    ASSERT_EQ(hero->stateType, PlayerStateType::Skill);
    waitFor([&] { return hero->roleInfo->skills[1].curCDtime > 0; }, 4);
}

TEST_F(SkillRules, AnotherShapeHasItsOwnSkillsUntilItIsOver) {
    stand({5008});
    put(*foes[0], {0, 0, 3});
    hero->SetFsmAct();
    auto icon = [] { return findShown("Skill0/Icon")->get<Image>()->sprite; };
    const auto usual = icon();
    game.play("key 5");
    waitFor([&] { return icon() != usual; }, 4);
    display()->RefreshRoleInfo(0);
    EXPECT_NE(icon(), usual) << "also for who steers him again, as in the honour battle";
    EXPECT_FALSE(findShown("Skill4")) << "that of the change itself";
    game.play("key 1");
    waitFor([&] { return hero->animator->plays("TransSkill0"); }, 2);
    hero->roleInfo->Transtime = 0;
    waitFor([&] { return icon() == usual; }, 4);
}

TEST_F(SkillRules, WhoHelpsOutInAnotherShapeGoesAgain) {
    stand({5001, 5008});
    put(*foes[0], {0, 0, 5});
    PlayerManager::Instance->summonAssistant(1);
    auto helper = PlayerManager::Instance->roleList.at(1);
    helper->SetFsmAct();
    helper->CurSkill = 4;
    waitFor([&] { return helper->roleInfo->isTrans; }, 4);
    waitFor([&] { return !helper->object()->active(); }, 8);
}

// Who is struck turns away and casts: only a turn after the press takes the skill back.
TEST_F(SkillRules, AStickThatWasTurnedInAStaggerTakesBackNoSkill) {
    stand({5008});
    put(*foes[0], {0, 0, 3});
    hero->SetFsmAct();
    hero->enter(PlayerHurt::Instance());
    game.play("hold w; wait .05; key 1");
    ASSERT_EQ(hero->stateType, PlayerStateType::Hurt);
    waitFor([&] { return hero->roleInfo->skills[0].curCDtime > 0; }, 2);
    game.play("let w");
}

// Many small hits are easily worth ten great ones, or none. One foe alone, near by, may feel half or twice the share.
TEST_F(SkillRules, SkillsThatGoOnDoWhatTheirPlaceIsWorth) {
    constexpr float kWorth[] = {160, 220, 280, 360, 520};
    struct Case {
        int hero;
        size_t slot;
    };
    for (auto [id, slot] :
         {Case{5019, 4}, {5020, 4}, {5021, 4}, {5028, 3}, {5035, 4}, {5036, 4}, {5040, 4}, {5044, 3}}) {
        stand({id});
        hero->invincible = 1e6;
        put(*foes[0], {0, 0, 5});
        cast(slot);
        std::string name = SkillDataManager::GetSkillBaseInfo(hero->skill().skillId)->Name;
        for (float t = 0; t < 10; t += kFrame) {
            foes[0]->moveControl->move((middle + Vec3{3 * std::sin(t * 2), 0, 5} - foes[0]->place()) * .1f);
            game.frames(1, kFrame);
            if (hero->stateType != PlayerStateType::Skill) hero->SetFsmPause();
        }
        float percent = lost(*foes[0]) / kAttack * 100;
        EXPECT_GT(percent, kWorth[slot] * .5f) << name;
        EXPECT_LT(percent, kWorth[slot] * 2.1f) << name;
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
}

TEST_F(SkillRules, WhatALevelIsSaidToAddComesTrue) {
    auto saidOf = [](int skill) { return SkillDataManager::GetAttackDes(*SkillDataManager::CreateSkill(skill)); };
    EXPECT_EQ(saidOf(1023), "附加回复量 17");  // a rain that hurts nobody
    EXPECT_EQ(saidOf(1505), "分身伤害增加 2");
    stand({5050});
    cast(4);
    auto& clones = PlayerManager::Instance->clones;
    waitFor([&] { return !clones.empty(); }, 4);
    EXPECT_FLOAT_EQ(clones.at(0)->roleInfo->attckNum, kAttack * .22f);
}

TEST_F(SkillRules, AnImageGoesThroughItsAnimationsAndAimsAtEachFoe) {
    stand({5001}, 2);
    put(*foes[0], {0, 0, 10});
    put(*foes[1], {10, 0, 0});
    ObjectRef image = makeFromText(
        R"(<Object is="NormalClone" animator="figure" bulletPrefab=""><Figure name="figure" is="Animator" figure="hero" animations="hero"/>
        <Object name="Muzzle" position="0 2 1"/><Object is="SkillSlot"><set field="skill" haveMultiAimationName="true"><SkillAniamtions>
            <item clip="Slash"/><item clip="Throw"><damagePoints><item animaPoint=".4" isAncher="true" isFaceToTarget="true" isMultiTarget="true"
                MaxBulletCount="2" MaxTargetRadius="40" bulletName="BigShot" firePoint="Muzzle"/></damagePoints></item>
        </SkillAniamtions></set></Object></Object>)");
    image->setWorldPosition(middle);
    image->get<BodyClone>()->Init(hero);
    game.frames(200, kFrame);
    for (auto& foe : foes) EXPECT_NEAR(lost(*foe), hero->skill().damage, 1);
    EXPECT_FALSE(image->active());
}

TEST_F(SkillRules, AButtonOfSeveralStepsRestsAfterTheLast) {
    stand({5016});
    put(*foes[0], {0, 0, 4});
    hero->invincible = 1e6;
    hero->SetFsmAct();
    auto press = [&] {
        MyJoystickManager::Instance->SetSkill(1);
        game.frames(1, kFrame);
        bool begins = hero->stateType == PlayerStateType::Skill;
        waitFor([&] { return hero->stateType != PlayerStateType::Skill; }, 5);
        hero->enter(PlayerIdle::Instance());
        return begins;
    };
    for (int step = 0; step < 3; step++) EXPECT_TRUE(press()) << step;
    EXPECT_FALSE(press());
    game.wait(10);
    EXPECT_TRUE(press());
    game.wait(5);  // the next step comes too late
    EXPECT_FALSE(press());
}

TEST_F(SkillRules, FieldsStayWhereTheyAreAndSpareFriends) {
    stand({5033, 5001});
    auto bog = [&] {
        for (size_t slot = 0; slot < 5; slot++)
            if (SkillDataManager::GetSkillBaseInfo(hero->roleInfo->skills[slot].skillId)->Move == "bog") return slot;
        return size_t(0);
    };
    put(*foes[0], {0, 0, 4});
    cast(bog());
    game.wait(1);
    EXPECT_LT(foes[0]->slowRate, .6f);
    EXPECT_EQ(hero->slowRate, 1);
    foes[0]->slowRate = -.2f;  // by other things as well
    EXPECT_GT(foes[0]->pace(), 0);
}

// A boss who rolls over somebody makes him dizzy, and nobody else.
TEST_F(SkillRules, StatesOfBossesComeWithTheirBlows) {
    constexpr int kBeetle = 5201;
    stand({5001});
    foes[0]->object()->hide();
    ObjectRef body = copyOf(ResourcePool::Instance()->role(DataManager::Roles.get()[kBeetle]->RoleModel),
                            {.before = [&](Object& copy) {
                                auto info = copy.get<RoleInfo>();
                                info->roleType = EnumRoleType::Boss;
                                info->RoleID = kBeetle;
                                info->Slv = 3;
                                info->level = 20;
                            }});
    body->show();
    body->get<RoleInfo>()->Init();
    auto boss = body->get<Enemy>();
    waitFor([&] { return boss->getStateMachine() && boss->state != EnemyStateType::Show; }, 10);
    hero->invincible = 0;
    for (Vec3 way : {Vec3{0, 0, -1}, {0, 0, 1}}) {  // towards him, and away
        makeRound(*hero);
        put(*hero, {});
        put(*boss, {0, 0, 9});
        boss->Target = hero;
        boss->CurSkill = 0;
        boss->enter(EnemySkill::Instance());
        boss->Target = {};
        boss->object()->setWorldRotation(Quat::look(way));
        bool isDizzy = false;
        for (int frame = 0; frame < 60; frame++) {
            game.frames(1, kFrame);
            isDizzy |= hero->isIll();
        }
        EXPECT_EQ(isDizzy, lost(*hero) > 0) << way.z;
        boss->enter(EnemyIdleState::Instance());
    }
}

// Each skill where the table has it
TEST_F(SkillRules, ThreeStepsFollowByThemselvesAndTheSecondGoesWhereTheStickPoints) {
    stand({5043});
    put(*foes[0], {0, 0, 5});
    cast(1);
    std::vector<int> steps;
    float strode[3] = {};
    for (int i = 0; i < 600 && hero->stateType == PlayerStateType::Skill; i++) {
        const int step = int(hero->animator->number("CurSkillIndex"));
        if (steps.empty() || steps.back() != step) steps.push_back(step);
        hero->_dir = {1, 0};
        const float before = hero->place().x;
        game.frames(1, kFrame);
        strode[step] += hero->place().x - before;
    }
    EXPECT_EQ(steps, (std::vector{0, 1, 2}));
    EXPECT_GT(strode[1], 3);
    EXPECT_LT(std::abs(strode[0]), 1);
}

TEST_F(SkillRules, SomeWhoStandInALineArePulledNearer) {
    stand({5020});
    foes[0]->roleInfo->neverHurt = false;
    put(*foes[0], {0, 0, 14});
    cast(2);
    waitFor([&] { return lost(*foes[0]) > 0; }, 2);
    EXPECT_LT(foes[0]->forceDir.z, -10);
}

TEST_F(SkillRules, SomeGoRoundTheirFoe) {
    stand({5011});
    put(*foes[0], {0, 0, 4});
    cast(3);
    waitFor([&] { return hero->place().z > foes[0]->place().z + 2; }, 2);
}

TEST_F(SkillRules, SomeGatherThemselvesFirst) {
    stand({5010});
    put(*foes[0], {0, 0, 4});
    cast(4);
    game.wait(.75f);
    EXPECT_EQ(lost(*foes[0]), 0);
    waitFor([&] { return lost(*foes[0]) > 0; }, 1);
}
