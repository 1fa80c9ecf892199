// What single blows, states and passive skills do: numbers worked out by hand, played on a field that stands still.
#include "engine/world/camera.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/fighters.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/skill_data.h"
#include "game/battle/skills/skill_helpers.h"
#include "game/heroes/skill_data_manager.h"
#include "tests/game/fight_fixture.h"

// A hero and a foe with round numbers. Time goes on only when a test says so.
struct FightRules : FightTest {
    Ref<Player> hero;
    Ref<Enemy> foe;
    // The fight is started for real and then evened out. Waiting until the first foe has left Show
    // keeps his entrance from running into a test. After that the states, their records and the
    // passive skills of both are removed, so that what a test adds isn't mixed with what they
    // brought.
    FightRules() {
        begin(1, {5005, 5012, 5003}, 30);
        waitFor(
            [] {
                auto& foes = LevelManger::Instance()->LevelEnemys;
                return !foes.empty() && foes[0]->getStateMachine() && foes[0]->state != EnemyStateType::Show;
            },
            20);
        hero = *PlayerManager::curPlayer;
        foe = LevelManger::Instance()->LevelEnemys.at(0);
        for (auto& who : std::vector<Ref<RoleBase>>{hero, foe}) {
            who->BuffClear();
            who->buffRecords.clear();
            who->PassiveSkills.clear();
            // Assigning through RoleStats replaces just that base of the RoleInfo: skills and
            // attacks stay as they were, and a number that isn't named here falls back to its
            // default.
            static_cast<RoleStats&>(*who->roleInfo) = {.level = 10,
                                                       .Slv = 3,
                                                       .HP = 10000,
                                                       .CurHp = 5000,
                                                       .attckNum = 500,
                                                       .invalidPhysics = 100,
                                                       .invalidMagic = 300};
        }
    }
    RoleInfo& his() { return *hero->roleInfo; }
    RoleInfo& foes() { return *foe->roleInfo; }

    // Makes a state from a row written in the test. Row 31 merely gets it made: ID and data are
    // then replaced, and timeReduce is set to fit the new row. The harm of PerHurt counts from
    // damage, and percentage is the strength.
    static Shared<Buff> buffOf(BuffData row, float seconds, float damage = 0, int percentage = 100) {
        auto buff = Buff::make(31, seconds, damage, false, percentage);
        buff->BuffID = row.ID;
        buff->data = Shared(row);
        buff->timeReduce = float(row.MaxTime);
        return buff;
    }
    // The update follows at once, so a test can look at the result without letting a frame pass.
    void give(Shared<Buff> buff, bool replace = false, bool willcd = false) {
        hero->addBuffToList(buff, replace, false, willcd);
        hero->BuffUpdate();
    }
    // A BuffRatio left out becomes 100, so the skill answers surely unless a test names a chance.
    // The row is a copy, and the caller's own stays as it is.
    static void learn(RoleBase& who, SkillData row) {
        row.BuffRatio = row.BuffRatio ? row.BuffRatio : 100;
        row.BuffRound = 5;
        who.PassiveSkills.push_back(Shared(row));
    }
    // What a blow at the hero costs him. The draws: dodged below 50, critical below 50, stagger below 25.
    float strike(float damage, std::vector<int> draws, AttackParam hit = {}) {
        float before = his().CurHp;
        hit.damage = damage;
        Random::script(draws);
        hero->ReceiveAttack(hit, foe);
        // Back to ordinary chance, so that draws which this blow has left over don't reach
        // whatever asks next.
        Random::seed(1);
        return before - his().CurHp;
    }
    // A draw that no chance reaches: 999 is above 50, above 25 and even above the 100 of a sure
    // skill.
    static constexpr int kNo = 999;
};

// A state is put on at half strength, raised to double and ended. Each step has to count from the
// hero's own 500, not from the number that the state has already changed.
TEST_F(FightRules, StatesChangeNumbersByTheirStrengthAndTakeThemBack) {
    BuffData row{.ID = 901,
                 .AttackAdd = 100,
                 .HurtRate = 10,
                 .MagicDefenseAdd = 15,
                 .PhysicsDefenseAdd = 15,
                 .Cooldown = 20,
                 .SpeedAdd = -40,
                 .Influence = "1,0,0,1",
                 .DebuffAdd = 50};
    // A copy, not a reference: the comparisons at the end need the numbers from before the state.
    const RoleStats before = his();
    Skill& skill = his().skills[1];
    // Set before the state arrives, because the damage of the skill is worked out anew when the
    // attack changes: 575 * 200 / 100 + 30 = 1180.
    skill.HurtRate = 200, skill.HurtRateAdd = 30;
    float cooldown = skill.reduceCD;
    auto buff = buffOf(row, 5, 0, 50);
    give(buff);
    EXPECT_FLOAT_EQ(his().attckNum, 500 + 150 * .5f);  // 100 and a tenth of 500, at half strength
    // 15 at half strength is 7.5, and 107.5 loses its fraction.
    EXPECT_EQ(his().invalidPhysics, 107);              // whole numbers only
    EXPECT_EQ(his().invalidMagic, 315);                // doesn't follow the strength
    // The 40 percent are taken in full although the state has half strength. The cooldown in the
    // next line does follow it: 20 gives .1, not .2.
    EXPECT_FLOAT_EQ(hero->slowRate, .6f);
    EXPECT_FLOAT_EQ(skill.reduceCD, cooldown + .1f);
    EXPECT_FLOAT_EQ(skill.damage, 575 * 2 + 30);
    EXPECT_FLOAT_EQ(his().attacks[0].damage, 575);
    EXPECT_EQ(his().DebuffAdd, 150);

    // 500 + 150 * 2 = 800. Added on top of the 575 it would be more, so the old share has to be
    // taken back first.
    buff->BuffReplace(200, *hero);
    EXPECT_FLOAT_EQ(his().attckNum, 800);
    hero->endBuff(buff);
    EXPECT_FLOAT_EQ(his().attckNum, before.attckNum);
    EXPECT_EQ(his().invalidPhysics, before.invalidPhysics);
    EXPECT_EQ(his().DebuffAdd, before.DebuffAdd);
    EXPECT_FLOAT_EQ(hero->slowRate, 1);
    EXPECT_FLOAT_EQ(skill.reduceCD, cooldown);
    EXPECT_FLOAT_EQ(skill.damage, 500 * 2 + 30);
}

// The single update inside give already brings a full second's harm or healing, so nothing here
// waits.
TEST_F(FightRules, StatesHealAndHurtEachSecond) {
    struct Case {
        int harm, heal, percentage;
        float change;
    };
    // Harm counts from 100, and 300 of defence let .9 - .5 of it through; healing counts from 500.
    for (auto [harm, heal, percentage, change] :
         {Case{50, 0, 100, -20}, {0, 10, 100, 50}, {0, 10, 50, 25}, {50, 4, 100, 0}}) {
        // Life starts anew in each case. Half of 100 is 50, times .4 makes 20 lost; a tenth of 500
        // is 50 healed, or 25 at half strength. In the last case 4 percent of 500 gives back 20,
        // just what the harm takes.
        his().CurHp = 5000;
        give(buffOf({.ID = 902, .PerHurt = harm, .PerResumeHp = heal}, 5, 100, percentage));
        EXPECT_NEAR(his().CurHp, 5000 + change, .01) << harm << " " << heal << " " << percentage;
        // The same ID comes again in the next case, so the record has to go along with the state.
        hero->BuffClear();
        hero->buffRecords.clear();
    }
}

TEST_F(FightRules, AGrowingStateIsWeakAtFirst) {
    // One frame of a tenth of a second, so that each BuffUpdate below counts for .1 without
    // further frames.
    game.frames(1, .1f);
    auto buff = buffOf({.ID = 903, .AttackAdd = 100, .Influence = "1", .TimeInf = 1, .MaxTime = 5}, 20);
    give(buff);
    EXPECT_FLOAT_EQ(his().attckNum, 500);
    for (int i = 0; i < 25; i++) hero->BuffUpdate();  // tenths of a second; it grows once a second
    // 26 updates have passed, the one in give among them: 2.6 of the 5 seconds in MaxTime. Because
    // it grows in steps, anything from 42 to 50 is accepted rather than an exact share.
    EXPECT_NEAR(buff->percentage, 46, 4);
    // AttackAdd is 100, so the strength in percent is also the gain: 46 would give 546.
    EXPECT_FLOAT_EQ(his().attckNum, 500 + float(buff->percentage));
    for (int i = 0; i < 50; i++) hero->BuffUpdate();
    // 76 updates make 7.6 seconds, past the 5 of MaxTime, and the strength stops at 100.
    EXPECT_FLOAT_EQ(his().attckNum, 600);
}

// What happens to a state whose ID is already there depends on how it is given: with isAdd it
// stacks up to maxAddcount, plainly given it is turned away while the first one lasts, and with
// willcd it renews the time.
TEST_F(FightRules, ASecondStateOfAKindRefreshesStacksOrWaits) {
    BuffData row{.ID = 904, .AttackAdd = 100, .Influence = "1"};
    auto layer = [&] {
        auto buff = buffOf(row, 5);
        buff->isAdd = true, buff->curAddcount = 1, buff->maxAddcount = 2;
        return buff;
    };
    // The first layer makes 600, the second 700, and the third finds maxAddcount reached.
    for (float attack : {600, 700, 700}) {
        give(layer(), true);
        EXPECT_FLOAT_EQ(his().attckNum, attack);
    }
    row.ID = 905;
    auto first = buffOf(row, 5);
    give(first);
    give(buffOf(row, 9));  // its time hasn't come
    EXPECT_LE(first->templift, 5);
    // The newcomer brings 9 seconds and a strength of 300. Its time is taken over, its strength
    // isn't.
    give(buffOf(row, 9, 0, 300), false, true);
    EXPECT_GT(first->templift, 8);
    EXPECT_EQ(first->percentage, 100);
    // One entry for 904 and one for 905: neither layers nor renewals get entries of their own.
    EXPECT_EQ(hero->buffLists.size(), 2u);

    // Dizzy can't take hold of him now, yet the attempt is put on record, so 906 has to wait as if
    // it had worked.
    hero->nochangeState = true;
    give(buffOf({.ID = 906, .Status = int(BuffStatus::Dizzy)}, 5));
    EXPECT_FALSE(hero->dizzytime);
    EXPECT_TRUE(hero->BuffIsInCD(906));
}

// The order matters, since each state meets those given before it. They last 5 seconds and hardly
// a frame passes, so none runs out by itself in between.
TEST_F(FightRules, StatesBindAndFreeOneAnother) {
    auto bad = [](int id, BuffStatus status) { return buffOf({.ID = id, .Status = int(status), .isBad = 1}, 5); };
    give(bad(911, BuffStatus::Dizzy));
    EXPECT_EQ(hero->stateType, PlayerStateType::Dizzy);
    hero->SetFsmPause();  // a skill acts for him, until he is frozen
    give(bad(912, BuffStatus::Freeze));
    EXPECT_EQ(hero->stateType, PlayerStateType::Frozen);
    give(bad(913, BuffStatus::Fear));
    EXPECT_FALSE(hero->fearstime);  // who is frozen can't run
    hero->endBuff(hero->findBuff(912));
    // The dizziness of 911 has been there all along. With the ice gone it takes hold again, once a
    // few frames have run.
    game.frames(2);
    EXPECT_EQ(hero->stateType, PlayerStateType::Dizzy);

    // It isn't a bad one itself. It removes what is bad and keeps 915 from coming, so it is alone
    // in the list.
    give(buffOf({.ID = 914, .Status = int(BuffStatus::Cleanse)}, 5));
    give(bad(915, BuffStatus::Silence));
    EXPECT_EQ(hero->buffLists.size(), 1u);
    EXPECT_FALSE(hero->silenttime || hero->dizzytime);

    // Called directly because give passes false as the third argument. With true there, 916
    // outlasts the purge that takes 914.
    hero->addBuffToList(buffOf({.ID = 916}, 5), false, true);
    give(buffOf({.ID = 917, .Status = int(BuffStatus::Purge)}, 5));
    EXPECT_TRUE(!hero->IsHaveBuff(914) && hero->IsHaveBuff(916) && hero->IsHaveBuff(917));
    // Of 1000 harm .4 gets through, 400 against a life of 10. The list has to be empty as soon as
    // the call that kills him is back.
    his().CurHp = 10;
    give(buffOf({.ID = 918, .PerHurt = 100}, 5, 1000));  // dies of it, and of nothing twice
    EXPECT_TRUE(hero->isDead && hero->buffLists.empty());
    EXPECT_FLOAT_EQ(his().attckNum, 500);
}

TEST_F(FightRules, IceGoesWithWhatHasBroughtItWhateverComesBetween) {
    // Ice shows as other materials on the body; skimat holds the ordinary ones to compare with.
    auto looksFrozen = [](const RoleBase& who) { return who.ski.at(0)->materials != who.skimat.at(0); };
    auto bind = [&](RoleBase& who, int id, BuffStatus status, float seconds) {
        who.addBuffToList(buffOf({.ID = id, .Status = int(status)}, seconds));
        who.BuffUpdate();
    };
    bind(*hero, 931, BuffStatus::Freeze, .1f);
    bind(*foe, 931, BuffStatus::Freeze, .5f);
    bind(*foe, 932, BuffStatus::Dizzy, 4);
    EXPECT_TRUE(looksFrozen(*hero) && looksFrozen(*foe));
    hero->enter(PlayerHurt::Instance());  // a blow that throws anybody
    // After this second the hero's ice of .1 and the foe's of .5 are over, while 3 of the foe's 4
    // seconds of dizziness are left. So he goes from Frozen to Dizzy, not to Idle.
    game.wait(1);
    EXPECT_FALSE(looksFrozen(*hero));
    EXPECT_EQ(foe->state, EnemyStateType::Dizzy);
    bind(*foe, 933, BuffStatus::Fear, 1);
    EXPECT_EQ(foe->state, EnemyStateType::Run);
    EXPECT_FALSE(looksFrozen(*foe));
    // The fear lasted 1 second. Of the dizziness 4 - 1 - 1.5 = 1.5 seconds remain, and he has to
    // return to it.
    game.wait(1.5f);
    EXPECT_EQ(foe->state, EnemyStateType::Dizzy) << "he was only frightened out of it";

    bind(*foe, 934, BuffStatus::Freeze, 2);
    // This changes what he does, not the state that binds him: a second later the ice, which lasts
    // 2, has him again.
    foe->toIdle();  // as all do while the fight is lost
    game.wait(1);
    EXPECT_EQ(foe->state, EnemyStateType::Frozen);
    game.wait(3);
    EXPECT_FALSE(looksFrozen(*foe));
}

// Without luck on either side 650 of 1000 get through his defence of 100. The other losses of this
// test are built on that share.
TEST_F(FightRules, ABlowAtAHero) {
    EXPECT_NEAR(strike(1000, {kNo, kNo, 99}), 650, .1);
    EXPECT_EQ(strike(1000, {0}), 0);  // dodged
    // A critical blow costs about one and a half times the 650. The 99 at the end keeps him from
    // staggering, hence Idle.
    foes().CritDamage = 30;
    EXPECT_NEAR(strike(1000, {kNo, 0, 99}), 975.2, .1);
    EXPECT_EQ(hero->stateType, PlayerStateType::Idle);

    foes().BloodSuck = 10;
    foes().suckBlood = 7;
    foes().CurHp = 5000;
    // 65 gets through. The foe is given 7 outright and a tenth of the 65, together 13.5.
    EXPECT_NEAR(strike(100, {kNo, kNo, 99}), 65, .1);
    EXPECT_NEAR(foes().CurHp, 5000 + 7 + 6.5, .1);
    // With this at 0 the 7 of suckBlood isn't given either: the foe's life below shows nothing but
    // his loss.
    foes().BloodSuck = 0;
    give(buffOf({.ID = 921, .Status = int(BuffStatus::Reflection), .TriggerRate = 100}, 5));
    foe->addBuffToList(buffOf({.ID = 922, .Status = int(BuffStatus::RandomDamage), .HurtRate = 60}, 5));
    foes().CurHp = 5000;
    // 60 percent more make 104 of the 65, and twice that, 208, falls back on the foe. With these
    // states a further draw is asked for between the critical one and the stagger.
    EXPECT_NEAR(strike(100, {kNo, kNo, 6, 99}), 65 * 1.6, .1);
    EXPECT_NEAR(foes().CurHp, 5000 - 2 * 65 * 1.6, .1);

    // 24 is just below 25, so he staggers. The push is split: 3 and 4 along the ground have a
    // length of 5, and the 5 upwards becomes his speed in height.
    strike(1, {kNo, kNo, 0, 24}, {.force = {3, 5, 4}});
    EXPECT_EQ(hero->stateType, PlayerStateType::Hurt);
    EXPECT_FLOAT_EQ(hero->curForceZ, 5);
    EXPECT_FLOAT_EQ(hero->curSpeedY, 5);
    // The list is empty because a blow that he is immune to needs no draws. Magic still gets
    // through.
    his().isInvalidphysics = true;
    EXPECT_EQ(strike(1000, {}), 0);
    EXPECT_GT(strike(1000, {kNo, kNo, 0, 99}, {.attackType = AttackType::Magic}), 0);
}

TEST_F(FightRules, OneHearsWhatABlowDoes) {
    // Hearing means reading the sources: their clips are emptied, the blow falls, and the names
    // found afterwards are its own. Without the emptying an earlier sound could pass for one of
    // this blow.
    auto heard = [](std::function<void()> strike) {
        auto& sources = EffectAudioManager::Instance->audios;
        for (auto& source : sources) source->clip = {};
        strike();
        std::set<std::string> clips;
        for (auto& source : sources) clips.insert(source->clip.name());
        return clips;
    };
    // The other way round, the hero striking the foe. The two draws are the dodge and the critical
    // one.
    auto blow = [&](std::vector<int> draws) {
        return heard([&] {
            Random::script(draws);
            foe->ReceiveAttack({.damage = 10}, hero, "hitHeavy");
            Random::seed(1);
        });
    };
    EXPECT_FALSE(heard([&] { strike(10, {0}); }).contains("hurt"));  // dodged
    EXPECT_TRUE(heard([&] { strike(10, {kNo, kNo, 99}); }).contains("hurt"));
    EXPECT_TRUE(heard([&] { hero->addHp(-10); }).contains("hurt"));  // burning
    EXPECT_TRUE(blow({kNo, kNo}).contains("heavy-hit"));
    EXPECT_TRUE(blow({kNo, 0}).contains("crit"));
    auto soundsHit = [&](EnemyStateType state) {
        game.frames();
        // The hit sound has a waiting time of its own. It is set to nothing, so that silence can
        // come from the state alone.
        foe->playhitsoundCd = 0;
        foe->state = state;
        auto clips = blow({kNo, kNo});
        return std::any_of(clips.begin(), clips.end(), [&](auto& clip) { return clip.starts_with(foes().hitsound); });
    };
    EXPECT_TRUE(soundsHit(EnemyStateType::Idle));
    EXPECT_FALSE(soundsHit(EnemyStateType::Show)) << "he is only entering";
    // soundsHit has set the state by hand, so it has to be put back by hand too.
    foe->state = EnemyStateType::Idle;
    foes().isInvalidphysics = true;
    EXPECT_TRUE(blow({}).contains("block"));
    foes().isInvalidphysics = false;
    // The blow of 10 is to kill him, and the fall has its own sound.
    foes().CurHp = 1;
    EXPECT_TRUE(blow({kNo, kNo}).contains("death"));
}

// The hero's skills draw before the blow does, in the order learned: first 31 with its chance of
// 30, then 52. BuffTarget 1 gives the state to the one who has the skill, 4 to the other side of
// the blow.
TEST_F(FightRules, PassiveSkillsAnswerToBlows) {
    learn(*hero, {.ConditionID = 被攻击, .BuffID = 31, .BuffTarget = 1, .BuffRatio = 30});
    learn(*hero, {.ConditionID = 可叠加buff, .ConditionNum = 3, .BuffID = 52, .BuffTarget = 1});
    learn(*hero, {.ConditionID = 自己生命比例, .ConditionNum = 40, .MultiTrg = 1, .noTrg = true, .BuffID = 34});
    learn(*hero, {.ConditionID = 闪避成功, .BuffID = 11, .BuffTarget = 4});
    learn(*foe, {.ConditionID = 暴击成功, .BuffID = 7, .BuffTarget = 4});

    // 30 isn't below 30, so 31 stays away. Life is near 5000 of 10000, above the 40 percent of the
    // third skill, so 34 doesn't come either.
    strike(10, {30, 0, kNo, kNo, 99});
    EXPECT_FALSE(hero->IsHaveBuff(31));
    EXPECT_TRUE(hero->IsHaveBuff(52));
    EXPECT_FALSE(hero->IsHaveBuff(34));
    // Just below 40 percent. Now 29 is enough for 31, 52 gets its second layer, and the dodge
    // sends 11 to the foe.
    his().CurHp = 3999;
    strike(10, {29, 0, 0, 0});  // dodged
    EXPECT_TRUE(hero->IsHaveBuff(31) && hero->IsHaveBuff(34) && foe->IsHaveBuff(11));
    EXPECT_EQ(hero->findBuff(52)->curAddcount, 2);
    // States and records go, but life is still 3999, so the condition for 34 is met once more.
    // That it has already answered must therefore be known to the skill, not to the records.
    hero->BuffClear();
    hero->buffRecords.clear();
    strike(10, {99, 0, kNo, 0, 0, 99});
    EXPECT_FALSE(hero->IsHaveBuff(34)) << "once only";
    EXPECT_TRUE(hero->IsHaveBuff(7));

    hero->PassiveSkills.clear();
    learn(*hero, {.ConditionID = 累计效果, .ConditionNum = 10, .BuffID = 31});
    his().CurHp = 10000;
    // The sums start at nought so that the blows above don't count. One blow costs 650, less than
    // a tenth of 10000; the second makes it 1300.
    his().curDamageSum = his().preDamageSum = 0;
    foe->PassiveSkills.clear();
    strike(1000, {kNo, kNo, 99});
    EXPECT_FALSE(hero->IsHaveBuff(31));
    for (int i = 0; i < 3; i++) strike(1000, {kNo, kNo, 99});
    ASSERT_TRUE(hero->IsHaveBuff(31));
    EXPECT_EQ(hero->findBuff(31)->percentage, 20);  // 2600 in all, of which 1300 count since the last time
}

// Each blow of a skill falls once, in its time, whatever the pictures a second.
TEST_F(FightRules, ASkillStrikesAsOftenAsItSays) {
    // The foe has to stand there and take it: a single dodge would make one blow too few.
    foes().MissRadio = -100;
    foes().neverHurt = true;
    foe->SetFsmPause();
    int tried = 0;
    for (float frame : {1 / 60.f, 1 / 20.f})
        for (size_t slot = 0; slot < his().skills.size(); slot++) {
            const Skill& skill = his().skills[slot];
            int hits = SkillDataManager::GetSkillBaseInfo(skill.skillId)->HurtNum;
            // Skills that deal no blows, or begin with a point that isAncher, can't be counted by
            // the foe's life and are passed over.
            if (!hits || skill.damagePoints.empty() || skill.damagePoints[0].isAncher) continue;
            // What the skill before has used up or moved is put back: cooldown, life, place and
            // target. With a million of life the foe outlasts the longest row of blows.
            his().skills[slot].curCDtime = -1;
            foes().HP = foes().CurHp = 1e6;
            hero->invincible = 1000;
            hero->object()->setWorldPosition(foe->place() - Vec3{0, 0, 3});
            hero->Target = foe;
            hero->CurSkill = int(slot);
            hero->enter(PlayerSkill::Instance());
            int struck = 0;
            // Life is compared frame by frame, and a drop of more than 10 counts as one blow. Two
            // blows in one frame would count as one, so even the long frames have to keep them
            // apart.
            for (float t = 0, last = foes().CurHp; t < 8 && hero->stateType == PlayerStateType::Skill; t += frame) {
                game.frames(1, frame);
                struck += foes().CurHp < last - 10;
                last = foes().CurHp;
            }
            EXPECT_EQ(struck, hits) << "skill " << slot << " at " << frame;
            tried++;
        }
    // If the line above passed over everything, no comparison would be made and the test would
    // pass for nothing.
    EXPECT_GE(tried, 4);
}

TEST_F(FightRules, WhoFallsWhileTheFightIsWonHasWon) {
    his().CurHp = -1;
    hero->enter(PlayerDead::Instance());
    // He is to lie there already when the fight is won. The five seconds later on give his fall
    // time to turn the result into a defeat, which it must not do.
    waitFor([&] { return hero->animaInfo().normalizedTime() > .9f; }, 10);
    LevelManger::Instance()->GameWin();
    waitFor([] { return PlayerManager::curPlayer->stateType == PlayerStateType::Win; }, 10);
    game.wait(5);
    EXPECT_EQ(state(), GameState::Win);
}

TEST_F(FightRules, LifePushesAndClones) {
    his().HP = 20;
    his().CurHp = 10;
    // Each change goes on from the last: .005 is too little to count, 50 fills up to the 20 of HP
    // and no further, and 5 less leaves 15.
    for (auto [change, left] : {std::pair{.005f, 10.f}, {50, 20}, {-5, 15}}) {
        hero->addHp(change);
        EXPECT_FLOAT_EQ(his().CurHp, left);
    }
    hero->invincible = 1;
    hero->addHp(-5);
    EXPECT_FLOAT_EQ(his().CurHp, 15);

    // A frame of .1 for the push. A drag of 2 takes .2 from it, 4 becoming 3.8, and he moves by
    // the mean of both: 3.9 * .1 = .39.
    game.frames(1, .1f);
    his().drag = 2;
    hero->AddForce({0, 0, 4});
    float from = hero->place().z;
    hero->DoForceMove(false);
    EXPECT_NEAR(hero->place().z - from, .39, .01);
    EXPECT_FLOAT_EQ(hero->curForceZ, 3.8f);
    hero->AddForce({0, 5, 3});
    hero->DoForceMove(false);
    EXPECT_EQ(hero->curForceZ, 0);

    auto clone = PlayerManager::Instance->roleList.at(1);
    clone->curSkills.clear();
    his().ColdDown = 80;
    his().skills[0].damage = 300;
    // Half of 500 and half of 300. The cooldown isn't halved, which would give 40, but held at 50.
    clone->CloneProperty(*hero, .5f);
    EXPECT_FLOAT_EQ(clone->roleInfo->attckNum, 250);
    EXPECT_FLOAT_EQ(clone->roleInfo->skills[0].damage, 150);
    EXPECT_EQ(clone->roleInfo->ColdDown, 50);

    // While all of them wait there is nothing to choose. A time below 0 makes slot 3 ready, and
    // the choice passes from 2 to it.
    for (auto& skill : his().skills) skill.curCDtime = 3;
    hero->CurSkill = 2;
    EXPECT_FALSE(hero->choseNextSkill());
    his().skills[3].curCDtime = -1;
    EXPECT_TRUE(hero->choseNextSkill());
    EXPECT_EQ(hero->CurSkill, 3);
}

TEST_F(FightRules, OnlyTheSteeredHeroShinesThroughOthers) {
    auto team = PlayerManager::Instance.get();
    auto helper = team->roleList.at(1);
    team->summonAssistant(1);
    game.wait(.1f);
    EXPECT_TRUE(hero->ski.at(0)->shinesThrough);
    EXPECT_FALSE(helper->ski.at(0)->shinesThrough);
    // The team doesn't change heroes in the middle of a skill, so he is brought to rest first.
    hero->enter(PlayerIdle::Instance());
    team->choseRole(1, false);
    game.wait(.1f);
    EXPECT_TRUE(helper->ski.at(0)->shinesThrough);
}

TEST_F(FightRules, AnotherHeroTakesOver) {
    auto team = PlayerManager::Instance.get();
    auto& level = *LevelManger::Instance();
    auto second = team->roleList.at(1);
    // State 31 tells whose turn it is: while he only assists he doesn't get it, and once he is
    // steered he does.
    learn(*second, {.ConditionID = 始终触发, .BuffID = 31});
    hero->enter(PlayerSkill::Instance());
    team->choseRole(1, false);
    EXPECT_TRUE(hero->isSteered()) << "not in the middle of a skill";
    hero->enter(PlayerIdle::Instance());
    // This state has to be gone when he leaves. The foe is put 5 away, near enough to be thrown by
    // the one who arrives, which explodeTime shows.
    give(buffOf({.ID = 931}, 5));
    foe->object()->setWorldPosition(hero->place() + Vec3{0, 0, 5});
    team->summonAssistant(1);
    EXPECT_FALSE(second->IsHaveBuff(31));
    const auto size = [&] { return hero->animator->object()->scale().x; };
    // As if a skill had changed his shape: three is a size that he can't keep by chance.
    his().restScale = his().isTrans = true;
    hero->animator->object()->setScale(3);
    // Unlike a skill, a blow doesn't hold up the change.
    hero->enter(PlayerNormalAttack::Instance());
    hero->SetMove({1, 0});
    team->choseRole(1, false);
    EXPECT_FALSE(hero->willmove) << "called again, he would strike once and run on by himself";
    EXPECT_EQ(size(), RoleInfo::kScale) << "the shape that he had taken ends with his turn";
    EXPECT_TRUE(second->isSteered() && !second->isAssistant && second->IsHaveBuff(31));
    EXPECT_TRUE(!hero->object()->active() && hero->buffLists.empty());
    EXPECT_GT(foe->explodeTime, 0);
    second->ReceiveAttack({.damage = 1e9f}, foe);
    EXPECT_FALSE(second->isDead) << "he can't be struck at once";

    // The first living one follows who falls; with nobody left the fight is lost, unless all stand up again.
    for (auto next : {hero, team->roleList.at(2)}) {
        // The second hero falls first and the first one, called back, follows him. When he falls
        // as well, the third is the only one left.
        PlayerManager::curPlayer->enter(PlayerDead::Instance());
        waitFor([&] { return next->isSteered(); }, 10);
    }
    level.LevelEnemys.clear();
    team->roleList[2]->enter(PlayerDead::Instance());
    waitFor([] { return state() == GameState::Fail; }, 10);
    team->Relive();
    EXPECT_EQ(state(), GameState::GameRun);
    for (auto& one : team->roleList) EXPECT_TRUE(!one->isDead && one->roleInfo->CurHp == one->roleInfo->HP);
}

TEST_F(FightRules, ASecondChanceComesOnce) {
    learn(*hero, {.ConditionID = 复活, .NeedIcon = "x"});
    // The others count as fallen, so nobody can take over and his own second chance decides.
    for (auto& other : PlayerManager::Instance->roleList) other->isDead = other != hero;
    foe->SetFsmPause();
    ObjectRef dash = Object::make("dash", hero->object());
    // Stands for a skill in the middle of its run: with this part under him he is on the ghost
    // layer, and his death has to end that.
    dash->add<PlayerSkillTrgDamage>();
    hero->curEffectPointShow = {dash};
    EXPECT_EQ(hero->object()->layer, kGhostLayer);
    hero->enter(PlayerDead::Instance());
    waitFor([&] { return !hero->isDead; }, 10);
    EXPECT_GT(his().CurHp, 9000);
    EXPECT_EQ(hero->object()->layer, kPlayerLayer) << "who fell while he ran through others";
    // The same skill is still learned but used up, so this time the fight is lost.
    hero->enter(PlayerDead::Instance());
    waitFor([] { return state() == GameState::Fail; }, 10);
}

// What he leaves behind goes on striking, and a mirror throws it back at him.
TEST_F(FightRules, NobodyWaitsForWhoFellAfterHeWasCalledAway) {
    learn(*hero, {.ConditionID = 复活, .NeedIcon = "x"});
    foe->SetFsmPause();
    auto team = PlayerManager::Instance.get();
    team->choseRole(1, false);
    hero->addHp(-1e9f);
    // Apart from the one who falls next, nobody is left but the hero, who is off the field with
    // his second chance unused. The defeat must not wait for him.
    team->roleList[2]->isDead = true;
    team->roleList[1]->enter(PlayerDead::Instance());
    waitFor([] { return state() == GameState::Fail; }, 10);
}

TEST_F(FightRules, TheStickTakesOverAndSkillsFindFoesBehindCrates) {
    // He is on his way by himself, straight ahead. The stick, pushed to the side, has to end that
    // and turn him at once.
    hero->areaTarget = hero->place() + Vec3{0, 0, 50};
    hero->moveToarea = hero->autoNav = true;
    hero->enter(PlayerRun::Instance());
    hero->SetMove({1, 0});
    EXPECT_FALSE(hero->moveToarea || hero->autoNav);
    EXPECT_GT(hero->object()->forward().x, .9f);
    hero->endSteering();

    auto& crates = LevelManger::Instance()->boxs;
    ASSERT_FALSE(crates.empty());
    // The crate is nearer, 2 against 9, and in the line to the foe. Target is emptied for each
    // slot, so the skill has to search and must pass the crate over.
    crates[0]->object()->setWorldPosition(hero->place() + Vec3{0, 0, 2});
    LevelManger::Instance()->LevelEnemys = {foe};
    foe->object()->setWorldPosition(hero->place() + Vec3{0, 0, 9});
    for (size_t slot = 0; slot < his().skills.size(); slot++) {
        if (!his().skills[slot].NeedTarget) continue;
        hero->Target = {};
        hero->SetSkill(int(slot), true);
        EXPECT_TRUE(hero->Target == Ref<RoleBase>(foe)) << slot;
        hero->enter(PlayerIdle::Instance());
    }
}

// No sign of danger could be left otherwise. A press on attack takes it back.
TEST_F(FightRules, WhoStrikesGoesWhereATapSendsHimOnceHeHasHit) {
    PlayerManager::isClickMove = true;
    foe->SetFsmPause();
    // Numbers of this size go in steps of 64, so a loss below 32 wouldn't show. With an attack of
    // 500 his blows are well above that.
    foes().CurHp = foes().HP = 1e9f;
    LevelManger::Instance()->LevelEnemys = {foe};
    for (std::string then : {"", "key j"}) {
        SCOPED_TRACE(then);
        foe->object()->setWorldPosition(hero->place() + Vec3{0, 0, 4});
        hero->Target = foe;
        hero->enter(PlayerNormalAttack::Instance());
        // 7 is well beyond the 2.5 accepted below, so staying where he is can't pass for arriving.
        const Vec3 goal = hero->place() + Vec3{7, 0, 0};
        const Vec2 at = Camera::main()->toScreen(goal).xy();
        const std::string point = std::to_string(at.x) + " " + std::to_string(at.y);
        const float life = foes().CurHp;
        game.play("press " + point + "; release " + point + "; " + then);
        // It ends when the blow lands or when he stops striking. The life afterwards tells which,
        // and whether the tap has cut the blow short.
        waitFor([&] { return hero->stateType != PlayerStateType::Attack || foes().CurHp < life; }, 1);
        EXPECT_LT(foes().CurHp, life);
        game.wait(3);
        EXPECT_EQ(distance(hero->place(), goal) < 2.5f, then.empty());
    }

    LevelManger::Instance()->LevelEnemys.clear();  // nor does a crate beside him keep him
    LevelManger::Instance()->boxs.at(0)->object()->setWorldPosition(hero->place() + Vec3{0, 0, 4});
    hero->Target = {};
    hero->enter(PlayerIdle::Instance());
    const Vec3 goal = hero->place() - Vec3{9, 0, 0};
    const Vec2 at = Camera::main()->toScreen(goal).xy();
    game.play("tap " + std::to_string(at.x) + " " + std::to_string(at.y));
    game.wait(3);
    EXPECT_LT(distance(hero->place(), goal), 2.5f);
}

TEST_F(FightRules, ASkillThatWasPressedIsCastUnlessTheStickTurns) {
    foe->SetFsmPause();
    foes().CurHp = foes().HP = 1e9f;
    // What he is doing when the skill is pressed, what is held down before that, and what is held
    // after it. Holding the same on changes nothing; turning from w to s gives the skill up.
    struct Case {
        std::string during, held, then;
        bool isCast;
    };
    for (auto& [during, held, then, isCast] :
         {Case{"blow", "", "", true}, Case{"blow", "w", "w", true}, Case{"skill", "", "", true},
          Case{"skill", "w", "w", true}, Case{"skill", "j", "j", true}, Case{"stagger", "", "", true},
          Case{"stagger", "j", "j", true}, Case{"walk", "w", "w", true}, Case{"blow", "w", "s", false},
          Case{"skill", "w", "s", false}}) {
        SCOPED_TRACE(during + " " + held + then);
        hero->enter(PlayerIdle::Instance());
        for (auto& skill : his().skills) skill.curCDtime = 0;
        foe->object()->setWorldPosition(hero->place() + Vec3{0, 0, during == "walk" ? 12.f : 5});
        hero->Target = foe;
        // Key 1 asks for slot 0. Were he in slot 0 already, the skill that is running would pass
        // for the one that was pressed.
        hero->CurSkill = 1;
        if (during == "skill") hero->enter(PlayerSkill::Instance());
        else if (during == "blow") hero->enter(PlayerNormalAttack::Instance());
        else if (during == "stagger") hero->enter(PlayerHurt::Instance());
        if (!held.empty()) game.play("hold " + held);
        game.frames(3);
        game.play("key 1");
        if (then != held) game.play("let " + held + "; hold " + then);
        bool wasCast = false;
        int frames = 0;
        // At sixty frames a second he gets four seconds.
        for (; frames < 240 && !wasCast; frames++) {
            game.frames();
            wasCast = hero->stateType == PlayerStateType::Skill && hero->CurSkill == 0;
        }
        EXPECT_EQ(wasCast, isCast);
        if (during == "blow" && isCast) EXPECT_LE(frames, 15) << "a quarter of a second";
        // A key left down would steer him in the next case.
        if (!then.empty()) game.play("let " + then);
    }
}

TEST_F(FightRules, TheAttackButtonIsLetGoAlsoWhileABossEnters) {
    foe->SetFsmPause();
    hero->invincible = 100;
    game.play("press Attack; wait .5");
    display()->OpenBossShow("");  // he has the picture for himself
    // The finger comes up in the middle of the picture, away from the button and while the boss
    // has the screen. The button has to learn of it all the same.
    game.play("release 640 360; wait .3");
    display()->CloseBossShow();
    hero->enter(PlayerIdle::Instance());
    for (int i = 0; i < 10; i++) {
        game.wait(.1f);
        ASSERT_EQ(hero->stateType, PlayerStateType::Idle) << "he strikes on by himself";
    }
}

TEST_F(FightRules, AStickThatIsHeldWhileABossChangesStillEndsTheRun) {
    foe->SetFsmPause();
    hero->invincible = 100;
    auto stick = *JoyStick::Instance;
    const Vec2 knob = middleOf(stick->object());
    // Places are counted from the middle of the knob, and each step gets .3 of a second to take
    // effect.
    auto finger = [&](const char* does, float x) {
        game.play(std::string(does) + " " + std::to_string(knob.x + x) + " " + std::to_string(knob.y) + "; wait .3");
    };
    // The finger goes down before the boss comes and stays down through the pause. Afterwards it
    // must still steer him, and lifting it must stop him and bring the knob home.
    finger("press", 0);
    finger("move", 50);
    display()->OpenBossShow("");
    GameManager::Instance()->gamestate = GameState::Pause;
    game.wait(1);
    GameManager::Instance()->goOn();
    display()->CloseBossShow();
    finger("move", -50);
    EXPECT_EQ(hero->stateType, PlayerStateType::Run);
    finger("release", -50);
    EXPECT_EQ(hero->stateType, PlayerStateType::Idle);
    EXPECT_EQ(stick->object()->offset().x, stick->originPosition.x);
}

TEST_F(FightRules, WhatFlashesAtAMuzzleIsNone) {
    auto gunner = PlayerManager::Instance->roleList.at(1);
    const AnimaPoint shot = gunner->roleInfo->skills.at(1).damagePoints.at(0);
    // The flash hangs under the very place that the shot leaves from. Taken for a second muzzle it
    // would give two bullets.
    ResourcePool::Instance()->Spawn("muzzleFlash", {}, {})->moveUnder(shot.firePoint.at(0));
    EXPECT_EQ(gunner->fireBullets(shot, {}, "", {}).size(), 1u);
}

TEST_F(FightRules, WhatIsPressedWhileOneFallsTheNextOneCasts) {
    foe->SetFsmPause();
    foe->object()->setWorldPosition(hero->place() + Vec3{0, 0, 4});
    hero->enter(PlayerDead::Instance());
    // He has to be falling already when the key comes, so the press outlives him and passes to
    // whoever is steered next.
    game.frames(5);
    game.play("key 1");
    waitFor([&] { return !hero->isSteered(); }, 5);
    game.frames(5);
    EXPECT_EQ(PlayerManager::curPlayer->stateType, PlayerStateType::Skill);
}

// Built on the plain fixture because the stars have to be set before the fight begins, and
// FightRules begins one in its constructor.
TEST_F(FightTest, KeysCastOnlyWhatIsLearned) {
    stars = 1;
    begin(1, {5001}, 30);
    auto level = LevelManger::Instance();
    level->EnemyAct = false;
    waitFor([&] { return !level->LevelEnemys.empty(); }, 20);
    auto hero = *PlayerManager::curPlayer;
    for (int key = 1; key <= 5; key++) {
        hero->enter(PlayerIdle::Instance());
        hero->SetFsmPause();  // he has been told, and does nothing yet
        game.play("key " + std::to_string(key));
        game.frames();
        // With one star the keys 1 and 2 are answered, while 3 to 5 leave him in Idle.
        EXPECT_EQ(hero->stateType != PlayerStateType::Idle, key <= 2) << key;
    }
}

// A number or name that isn't in the tables leads to nothing but an entry in the log: no state, no
// object, no skill.
TEST_F(FightRules, WhatIsMissingIsToldAndLeftOut) {
    hero->addBuffToList(Buff::make(987654, 5, 0));
    EXPECT_TRUE(hero->buffLists.empty());
    EXPECT_FALSE(ResourcePool::Instance()->Spawn("NoSuchThing", {}, {}));
    EXPECT_FALSE(Fighters::hero("nobody") || Fighters::enemy("nobody"));
    // With false the number is the ID of a skill, with true a slot, as in the tests above.
    hero->SetSkill(987654, false);
    hero->SetSkill(99, true);
    EXPECT_EQ(hero->stateType, PlayerStateType::Idle);
    EXPECT_TRUE(game.logged("987654") && game.logged("NoSuchThing"));
}
