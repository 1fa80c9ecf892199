// Every skill of every hero, cast at a foe who doesn't stand still, and of every boss, at a hero who does. By hand at
// all levels:
//     LEVELS=6 build/game_tests --gtest_filter='EverySkill*'
#include "engine/core/template.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fighters.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/battle/skills/skill_data.h"
#include "game/core/data_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "tests/game/fight_fixture.h"

// enter brings hero and foe into a level, castAll goes through a caster's skills, and cast plays
// one of them frame by frame, then checks that it struck and left nothing behind. Both fighters
// are reset before a cast, so health and states of the one before don't carry over.
struct EverySkill : FightTest {
    static constexpr float kFrame = 1 / 30.f;
    Ref<Player> hero;
    Ref<Enemy> foe;
    Vec3 middle;

    static void makeRound(RoleBase& who) {
        who.BuffClear();
        who.buffRecords.clear();
        who.PassiveSkills.clear();
        // Only the RoleStats part is replaced, and what isn't named here falls back to its
        // default. cast holds a reference to a skill across this call, so the skill list must stay
        // outside that part. The large health outlasts many hits of about 1000.
        static_cast<RoleStats&>(*who.roleInfo) = {
            .level = 10, .Slv = 6, .HP = 1e7, .CurHp = 1e7, .attckNum = 1000, .MissRadio = -100};
        who.setDamages();
    }
    void enter(int id) {
        begin(1, {id}, 30);
        auto stands = [] {
            // The foe is ready once it has a state machine and its entrance is over.
            auto& foes = LevelManger::Instance()->LevelEnemys;
            return !foes.empty() && foes[0]->getStateMachine() && foes[0]->state != EnemyStateType::Show;
        };
        waitFor(stands, 20);
        hero = *PlayerManager::curPlayer;
        foe = LevelManger::Instance()->LevelEnemys.at(0);
        for (auto& other : std::vector(LevelManger::Instance()->LevelEnemys))
            if (other != foe) other->object()->hide();
        middle = hero->place();
    }

    // He walks to and fro before the other one.
    static void walk(RoleBase& who, Vec3 before, float time) {
        // The goal swings 3 to either side, and a call asks for a fifth of the way still left, so
        // he trails behind it.
        who.moveControl->move((before + Vec3{3 * std::sin(time * 2), 0, 0} - who.place()) * .2f);
    }
    static std::string shownThings() {
        std::string names;
        // The pool holds a node for each kind, with the copies below it. Copies with a RoleInfo
        // are fighters and don't count as leftovers.
        for (auto& kind : ResourcePool::Instance()->object()->children())
            for (auto& copy : kind->children())
                if (copy->active() && !copy->get<RoleInfo>()) names += copy->name() + " ";
        return names;
    }
    static int layerOf(const RoleBase& who) { return who.isHero() ? kPlayerLayer : kEnemyLayer; }
    static bool isSkillOver(RoleBase& who) {
        auto enemy = dynamic_cast<Enemy*>(&who);
        return enemy ? enemy->state != EnemyStateType::Skill
                     : dynamic_cast<Player&>(who).stateType != PlayerStateType::Skill;
    }

    void cast(RoleBase& caster, RoleBase& struck, size_t slot, int level) {
        Skill& skill = caster.roleInfo->skills.at(slot);
        makeRound(caster);
        makeRound(struck);
        skill.curSkillLevel = level;
        // Filled from the row at this level, then given a base of 1000, so that the damage to
        // expect can be reckoned below.
        if (auto row = SkillDataManager::CreateSkill(skill.skillId)) {
            row->Level = level;
            skill.fill(*row);
            skill.setDamage(1000);
        }
        caster.fillVariants();
        skill.curCDtime = -1;
        caster.object()->setWorldPosition(middle);
        // Who stands still is also hit from as far away as it begins.
        const float far = caster.isHero() || level % 2 ? 5 : std::max(5.f, skill.skillRadius * .9f);
        // For a boss at an even level, a radius of 10 gives 9, while one of 4 would give 3.6, so 5
        // is taken.
        struck.object()->setWorldPosition(middle + Vec3{0, 0, far});
        caster.object()->faceTo(struck.place());
        caster.CurSkill = int(slot);
        auto begins = [&] {
            if (auto boss = dynamic_cast<Enemy*>(&caster)) {
                boss->Target = dynamic_cast<Player*>(&struck);
                boss->enter(EnemySkill::Instance());
            } else {
                auto& own = dynamic_cast<Player&>(caster);
                own.Target = &struck;
                own.enter(PlayerSkill::Instance());
            }
        };
        begins();
        auto row = SkillDataManager::CreateSkill(skill.skillId);  // a button may have gone on to another one
        ASSERT_TRUE(row) << skill.skillId;
        row->Level = level = skill.curSkillLevel;
        SCOPED_TRACE(caster.object()->name() + ": " + row->Name + " (" + row->Move + ") at level " +
                     std::to_string(level));
        // A rate of 150 with an addition of 20 gives 1000 * 150 / 100 + 20 = 1520.
        float expected = 1000 * float(row->HurtRate) / 100 + float(row->CurrentHurtRateAdd());
        if (row->HurtRate) EXPECT_NEAR(skill.damage, expected, 1);
        int hits = 0;
        bool hadState = false;
        float time = 0, over = 0, last = struck.roleInfo->CurHp;
        constexpr float kLongest = 7, kLasts = 14;
        auto isAllOver = [&] {
            // Effects, states and a changed layer may outlast the skill itself, so the loop waits
            // until these are gone too.
            return isSkillOver(caster) && shownThings().empty() && !struck.isIll() &&
                   caster.object()->layer == layerOf(caster);
        };
        // At least 2 s are played, as nothing may be showing yet at the start, and about 14 at
        // most, so that what stays behind fails the checks below instead of hanging the test.
        for (; time < kLasts && (time < 2 || !isAllOver()); time += kFrame) {
            if (caster.isHero()) walk(struck, middle + Vec3{0, 0, 5}, time);
            game.frames(1, kFrame);
            // 0 stands for not yet over, so the time is noted once, and a skill that doesn't end
            // fails the check for more than 0.
            if (isSkillOver(caster) && !over) {
                over = time;
                caster.SetFsmPause();  // else he goes on striking
            }
            float lost = last - struck.roleInfo->CurHp;
            last = struck.roleInfo->CurHp;
            hadState |= struck.isIll();
            // A hit must cost over half the expected damage within one frame: of 1520, more than
            // 760. Smaller losses aren't counted.
            if (lost > expected * .5f && row->HurtRate) hits++;
        }
        EXPECT_TRUE(over > 0 && over < kLongest) << "it takes " << over;
        EXPECT_EQ(shownThings(), "");
        if (row->HurtRate && row->Move != "cheer") EXPECT_GT(hits, 0);
        // A state is demanded from a ratio of 100 on; with a lower one it may stay away.
        if (row->BuffTarget == 4 && row->BuffID && row->BuffRatio >= 100 && row->Move != "cheer") EXPECT_TRUE(hadState);
        EXPECT_FALSE(struck.isIll()) << "a state stays";
        EXPECT_TRUE(caster.ski.empty() || caster.ski[0]->enabled()) << "he can't be seen";
        EXPECT_FALSE(caster.closeForce);
        EXPECT_EQ(Clock::scale(), 1);
        EXPECT_TRUE(CameraManager::getInstance()->MainCamera->sees(0)) << "the field is still dark";
        EXPECT_EQ(caster.object()->layer, layerOf(caster));
        EXPECT_EQ(game.errors, std::vector<std::string>());
        // Emptied so that the next cast isn't blamed for these errors. SetFsmAct then ends the
        // pause begun in the loop.
        game.errors.clear();
        caster.SetFsmAct();
    }
    void castAll(RoleBase& caster, RoleBase& struck, int& turn) {
        const char* all = std::getenv("LEVELS");
        int levels = all ? atoi(all) : 1;
        const size_t count = caster.roleInfo->skills.size();
        for (size_t place = 0; place < count; place++) {
            // The first one of a hero of many forms brings other ones.
            const size_t slot = caster.roleInfo->haveSerialModel ? count - 1 - place : place;
            Skill& skill = caster.roleInfo->skills[slot];
            int variants = std::max(1, int(skill.skillIDs.size()));
            for (int n = 0; n < levels * variants; n++) {
                if (skill.isBrotherSkill) skill.curBrother = n % variants;
                // turn runs on across skills and fighters, so even without LEVELS, when a variant
                // is cast once, the levels 1 to 6 come by turns: a turn of 7 gives 1 + 7 % 6 = 2.
                cast(caster, struck, slot, 1 + turn++ % 6);
            }
        }
    }
};

TEST_F(EverySkill, OfHeroesHitsWhatItShouldAndLeavesNothing) {
    const char* only = std::getenv("HERO");
    int turn = 0;
    for (auto& row : *DataManager::Roles) {
        // A form is played when its SkillBox differs from that of its hero; otherwise it is
        // skipped, as it would bring the same skills again.
        bool isForm = row->RoleID != row->heroID() && row->SkillBox != DataManager::Roles[row->heroID()]->SkillBox;
        if (row->RoleID >= 5200 || (row->RoleID != row->heroID() && !isForm)) continue;
        if (only && atoi(only) != row->RoleID) continue;
        enter(row->RoleID);
        // The foe mustn't act on its own; cast still moves it about through walk.
        foe->SetFsmPause();
        foe->roleInfo->neverHurt = true;
        castAll(*hero, *foe, turn);
        Levels::Instance()->ExitLevel(true);
        // The next hero enters a level anew, so the main page has to be back and the loading page
        // gone first.
        game.play("until MainPanel; gone LoadingPanel");
    }
    // Without this, a HERO that fits no row would pass with nothing cast.
    EXPECT_GT(turn, 0);
}

TEST_F(EverySkill, KeepsItsSignWhileItsHeroGoesOnToOtherThings) {
    enter(5009);
    const Skill& anchors = hero->roleInfo->skills.at(0);
    hero->loadPoints(anchors);
    auto thrown = hero->fireBullets(anchors.damagePoints.at(0), {.damage = 1}, {}, {}).at(0)->get<ArcherBullet>();
    // Loading the attack's points changes the sign the hero shows, and the bullet already fired
    // must keep the one it left with.
    hero->loadPoints(hero->roleInfo->attacks.at(0));
    EXPECT_EQ(thrown->look.sign, Mark::Anchor);
    EXPECT_EQ(hero->roleInfo->shown.sign, Mark::Wave);
}

TEST_F(EverySkill, OfBossesHitsWhoDoesntFleeAndLeavesNothing) {
    const char* only = std::getenv("HERO");
    int turn = 0;
    enter(5012);
    hero->SetFsmPause();
    LevelManger::Instance()->curArea->isCreat = false;  // else the next wave comes and stands in their way
    foe->object()->hide();
    std::set<std::string> done;
    for (auto& row : *DataManager::Roles) {
        if (row->RoleID < 5200 || row->RoleID >= 5300 || (only && atoi(only) != row->RoleID)) continue;
        // Type, id and levels are set on the copy before Init is called, so that Init finds them
        // there.
        ObjectRef boss = copyOf(ResourcePool::Instance()->role(row->RoleModel), {.before = [&](Object& copy) {
                                    copy.get<RoleInfo>()->roleType = EnumRoleType::Boss;
                                    copy.get<RoleInfo>()->RoleID = row->RoleID;
                                    copy.get<RoleInfo>()->Slv = 3;
                                    copy.get<RoleInfo>()->level = 20;
                                }});
        boss->show();
        boss->get<RoleInfo>()->Init();
        auto enemy = boss->get<Enemy>();
        waitFor([&] { return enemy->getStateMachine() && enemy->state != EnemyStateType::Show; }, 10);
        castAll(*enemy, *hero, turn);
        // Taken out of the level before it is destroyed, so that the level isn't left with an
        // enemy that is gone.
        LevelManger::Instance()->RemoveEnemy(enemy);
        boss->destroyNow();
    }
    EXPECT_GT(turn, 0);
}
