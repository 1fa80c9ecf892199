// How foes come, and what becomes of them. The numbers are worked out by hand.
#include "engine/world/strokes.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/enemy_data.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/battle/skills/skill_conditions.h"
#include "game/battle/skills/skill_data.h"
#include "game/heroes/fight_team.h"
#include "game/items/items_manager.h"
#include "game/modes/infinity_challenge.h"
#include "game/stages/badge_levels.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/victories.h"
#include "tests/game/fight_fixture.h"

// Tests write their own waves into the stage table, start the stage and fell foes by hand. What
// they check is the live list of foes and the state of the game.
struct FoesTest : FightTest {
    static LevelManger& level() { return *LevelManger::Instance(); }
    // A reference to the live list: it shrinks as foes fall and grows as others come, so an index
    // holds only until the next of either.
    static std::vector<Ref<Enemy>>& foes() { return level().LevelEnemys; }
    static EnemyWave some(int id, int count, float deley = 0) {
        return {.enemy = RoleDataManager::getEnemyData(id)->RoleModel, .count = count, .ID = id, .deley = deley};
    }
    // These come in the first area, nobody in the others. They only stand there.
    void fight(std::vector<AllWaves> waves) {
        GameManager::Instance()->HightQulity = false;
        auto& table = ConfigData::Instance()->SceneInfoData;
        // Written before begin(), which starts the stage from this table. The other two areas get
        // an empty entry and are not left out, because a missing entry is reported as an error.
        table["1:Meadow:1"] = waves;
        table["1:Meadow:2"] = table["1:Meadow:3"] = {};
        begin(1, {5001}, 30);
        level().EnemyAct = false;
        game.frames(2);
    }
    // A felled foe leaves the list at once, so at(0) is a new one each time. Asking for more than
    // are present makes at() throw. The frames afterwards let the next foes step in.
    void fell(int count) {
        while (count-- > 0) foes().at(0)->addHp(-1e9f);
        game.frames(3);
    }
    // The latest to come stands at the end; 0 means that nobody is there.
    static int idOfLast() { return foes().empty() ? 0 : foes().back()->roleInfo->RoleID; }
};

// At most six stand at once. Of the eight, six come first; one falls and the seventh fills the
// gap; two more fall and only the eighth is left to come, which makes five. The foe with the delay
// of 5 is missing after 4 seconds and present after 5.5.
TEST_F(FoesTest, WavesComeInTheirOrderAndNeverTooManyAtOnce) {
    fight({{{some(101, 8), some(102, 1, 5)}}, {{some(103, 1)}}});
    EXPECT_EQ(foes().size(), 6u);
    fell(1);
    EXPECT_EQ(foes().size(), 6u);
    fell(2);
    EXPECT_EQ(foes().size(), 5u);  // all eight have come
    game.wait(4);
    EXPECT_EQ(idOfLast(), 101);
    game.wait(1.5f);
    EXPECT_EQ(idOfLast(), 102);
    // They fall from the front of the list, so the five of 101 go and the late 102 remains.
    fell(5);
    EXPECT_EQ(foes().size(), 1u);
    EXPECT_EQ(idOfLast(), 102);  // the next wave waits for him
    fell(1);
    EXPECT_EQ(idOfLast(), 103);
    EXPECT_EQ(state(), GameState::GameRun);
    fell(1);
    EXPECT_EQ(state(), GameState::Win);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

// Goes through one dive: below ground the digger shows his effect and can't be hurt, and he must
// come up within 7 of his target.
TEST_F(FoesTest, DiggersComeUpBesideTheirPrey) {
    fight({{{some(201, 1)}}});
    Enemy& digger = *foes().at(0);
    auto isBelow = [&] { return digger.state == EnemyStateType::Patrol; };
    waitFor(isBelow, 5);
    EXPECT_TRUE(digger.roleInfo->patrolEffect->active());
    float life = digger.roleInfo->CurHp;
    digger.ReceiveAttack({.damage = 1e6f}, *PlayerManager::curPlayer);
    EXPECT_EQ(digger.roleInfo->CurHp, life);  // nobody reaches him there
    // Allows up to 8 seconds for coming up; the place is compared right after that, before he can
    // walk far.
    waitFor([&] { return !isBelow(); }, 8);
    EXPECT_FALSE(digger.roleInfo->patrolEffect->active());
    EXPECT_LT(distance(digger.place(), digger.Target->place()), 7);
}

TEST_F(FoesTest, TheSignOfABlowGoesWithWhoIsFelled) {
    fight({{{some(101, 2)}}});
    // fight() makes foes stand idle, and without a blow there would be no sign to look at.
    level().EnemyAct = true;
    Ref<Enemy> foe = foes().at(0);
    // The sign is hidden until a blow is prepared, so the search has to include hidden objects.
    // Foe and sign are both held here because the foe drops out of the list when he is felled.
    ObjectRef sign = foe->object()->below<Warning>(Hidden::With)->object();
    waitFor([&] { return sign->active(); }, 20);
    foe->addHp(-1e9f);
    game.frames(2);
    EXPECT_TRUE(foe->object()->active()) << "he is still falling";
    EXPECT_FALSE(sign->active());
}

// Three waves that can't come, seven foes in all, stand before a single good one. Each must be
// reported, and none may be waited for, or the stage would never end.
TEST_F(FoesTest, WhoCantComeIsLeftOutAndTheStageCanBeWon) {
    EnemyWave nobody = some(101, 3), nowhere = some(101, 3), noBoss{.enemy = "nobody", .count = 1, .isBoss = true};
    nobody.enemy = "nothing";
    nowhere.PointName = 77;
    fight({{{nobody, nowhere, noBoss, some(101, 1)}}});
    // Even where a boss is the goal, felling the one foe who came has to win, as the boss himself
    // is among those who can't come.
    level().levelType = LevelType::KillBoss;
    game.frames(10);
    EXPECT_EQ(foes().size(), 1u);
    EXPECT_TRUE(game.logged("nothing") && game.logged("point 77") && game.logged("no such boss"));
    fell(1);
    EXPECT_EQ(state(), GameState::Win);
}

// An area with an empty list is in order and passes in silence; an area with no entry is reported
// by its key. Either way the stage ends in success.
TEST_F(FoesTest, StagesWithoutWavesSaySo) {
    fight({});
    EXPECT_EQ(game.errors, std::vector<std::string>());
    goHome("SuccessPanel");
    ConfigData::Instance()->SceneInfoData.erase("1:Meadow:2");
    begin(1, {5001}, 30);
    EXPECT_TRUE(game.logged("1:Meadow:2"));
    goHome("SuccessPanel");
}

// Each way in takes its price first, and then the stage fails for lack of waves. The player must
// be led home, told so, and given everything back.
TEST_F(FoesTest, ALevelThatCantBeginIsLeftAndCostsNothing) {
    using Challenge = UniverseChaseOrdersManager;
    auto hero = RoleDataManager::Instance()->CreateRole(5001, 6, 30);
    FightTeam::Instance()->ToPlayRole = {hero};
    ItemsManager::Instances()->SetItems(AllItems::体力, 20);
    ItemsManager::Instances()->SetItems(AllItems::金币, 5000);
    auto belongings = [] {
        return std::tuple(ItemsManager::Instances()->GetItems(AllItems::体力),
                          ItemsManager::Instances()->GetItems(AllItems::金币), VictoryLevelChooseManager::kMode.left(),
                          Challenge::GetTodayRemainCount(), Challenge::GetUsedRoleId());
    };
    // Taken once for all three ways, so a refund that is too small or too large in one would also
    // show in the next.
    const auto before = belongings();
    ConfigData::Instance()->SceneInfoData.clear();  // its file is damaged
    const std::pair<const char*, std::function<void()>> ways[]{
        {"story",
         [&] {
             // The test takes the price itself, 4 of 体力, and names the same 4 as the stake, which
             // is what has to come back.
             ItemsManager::Instances()->AddItems(AllItems::体力, -4);
             Levels::Instance()->enter({.stage = 1, .team = {hero}, .tellsStory = true, .stake = {3, 4}});
         }},
        {"badges",
         [&] {
             UIManagerBase::Instances()->OpenPanel(VictoryLevelChoosePanel);
             game.play("wait .5; tap Level0/Start; until WSweepPanel; wait .5; tap StartFight; wait .6");
         }},
        {"a stake", [&] { Levels::Instance()->enter(Challenge::beginRun(hero)); }}};
    for (auto& [way, enter] : ways) {
        SCOPED_TRACE(way);
        enter();
        EXPECT_NE(belongings(), before);
        // The message is answered at the end, so that it doesn't stand in the way of the next
        // entry.
        game.play("until FightPanel; until MainPanel; gone LoadingPanel; until GameWindow; tap GameWindow/Right");
        EXPECT_EQ(sceneName(), "0-0");
        // The story way asks for its tale to be told; the talk must not go on after the stage has
        // been left.
        EXPECT_FALSE(DialogueSystem::isPlayingDialogue);
        EXPECT_EQ(belongings(), before);
    }
}

// Level 11 means ten steps of growth: life 100 + 10 * 7 = 170, attack 50 + 10 * 5 = 100, which the
// passive skill lifts to 120. Defence is 12.4 + 10 * .05 = 12.9 and is cut to 12; a dodge of 85 is
// held at 70.
TEST_F(FoesTest, NumbersGrowWithTheLevelAndNotWithEachUse) {
    auto row = RoleDataManager::getEnemyData(101);
    row->HP = 100, row->HPInc = 7, row->Attack = 50, row->AttackInc = 5;
    row->PhysicsDefense = 12.4f, row->PhysicsDefenseInc = .05f, row->Dodge = 85;
    row->Skill = 401;
    auto skill = DataManager::Instance()->Skills[401];
    skill->ConditionID = 0, skill->PassiveAttri = MoreAttack, skill->PassiveNum = 20;
    EnemyWave one = some(101, 1);
    one.level = 11;
    fight({{{one}}, {{one}}});
    // The second wave brings the same foe again. Had the first growth stayed in the table's row,
    // he would come with 170 + 70 = 240 life.
    for (int use = 0; use < 2; use++) {
        ASSERT_EQ(foes().size(), 1u);
        const RoleInfo& r = *foes()[0]->roleInfo;
        EXPECT_FLOAT_EQ(r.CurHp, 170);
        EXPECT_EQ(r.invalidPhysics, 12);
        EXPECT_FLOAT_EQ(r.Miss, 70);
        EXPECT_FLOAT_EQ(r.attckNum, 120);
        EXPECT_FLOAT_EQ(r.attacks[0].damage, 100);  // known before his passive skill counts
        // There is no third wave, so felling this one would make the wait below run out.
        if (use) break;
        foes()[0]->roleInfo->CritRate = 90;
        fell(1);
        waitFor([&] { return !foes().empty(); }, 5);
    }
}

// ---- One foe with round numbers, struck by one hero ---------------------------------------------------------------

struct FoeRules : FoesTest {
    Ref<Player> hero;
    Ref<Enemy> foe;
    // A draw too high for any chance in these tests to come true; a draw of 0 makes it come true.
    static constexpr int kNo = 999;
    FoeRules() {
        fight({{{some(101, 1)}}});
        // Foes begin in the Show state, and blows are to be tested on one who has finished
        // arriving.
        waitFor([] { return foes().at(0)->state != EnemyStateType::Show; }, 10);
        hero = *PlayerManager::curPlayer;
        foe = foes().at(0);
        for (auto& who : std::vector<Ref<RoleBase>>{hero, foe}) {
            who->BuffClear();
            who->PassiveSkills.clear();
            // The cast assigns just the RoleStats part: numbers not named here fall back to their
            // defaults, while the rest of RoleInfo stays. Hero and foe get the same values, so the
            // results below follow from one set.
            static_cast<RoleStats&>(*who->roleInfo) = {
                .level = 10, .Slv = 3, .HP = 10000, .CurHp = 5000, .attckNum = 500, .invalidPhysics = 100};
        }
    }
    RoleInfo& his() { return *foe->roleInfo; }
    // Gives the life that act() takes from the foe, with the chances inside it decided by draws in
    // their order. Seeding afterwards ends the script, so that later steps draw freely again.
    float lost(std::vector<int> draws, const std::function<void()>& act) {
        float before = his().CurHp;
        Random::script(draws);
        act();
        Random::seed(1);
        return before - his().CurHp;
    }
    float strike(float damage, std::vector<int> draws, AttackParam hit = {}) {
        hit.damage = damage;
        return lost(draws, [&] { foe->ReceiveAttack(hit, hero); });
    }
};

// The first draw decides whether the foe dodges, the second whether the blow is critical. A dodged
// blow asks for no second one, and a foe who can't be hurt needs none, hence the shorter scripts.
TEST_F(FoeRules, ABlowAtAFoe) {
    EXPECT_NEAR(strike(1000, {kNo, kNo}), 650, .1);
    EXPECT_EQ(foe->state, EnemyStateType::Hurt);
    EXPECT_EQ(strike(1000, {0}), 0);  // dodged
    EXPECT_EQ(strike(0, {kNo, kNo}), 1) << "the least that a blow takes";
    EXPECT_NEAR(strike(1000, {kNo, 0}), 650 * 1.2, .5);  // critical
    strike(1, {kNo, kNo}, {.force = {0, 0, 4}, .forceIsPt = true});
    // The pull aims at a spot 4 away from the hero along z. Only the level share of the way
    // counts, so a difference in height makes the force a little less than 4.
    Vec3 way = hero->place() + Vec3{0, 0, 4} - foe->place();
    EXPECT_NEAR(foe->curForceZ, way.flat().length() / way.length() * 4, .01);  // drawn to a spot beside the hero
    EXPECT_LT(angleBetween(foe->forceDir, way.flat()), 1);
    his().isInvalidphysics = true;
    EXPECT_EQ(strike(1000, {}), 0);
    his().isInvalidphysics = false;
    foe->invincible = 1;
    EXPECT_EQ(strike(1000, {}), 0);
    foe->invincible = 0;
    // With 100 life left, the 650 of an ordinary blow is more than enough; he must be dead and off
    // the list without another frame passing.
    his().CurHp = 100;
    strike(1000, {kNo, kNo});
    EXPECT_TRUE(foe->isDead && foes().empty());
}

TEST_F(FoeRules, BossesGrowWithTheDamageTheyTake) {
    his().roleType = EnumRoleType::Boss;
    foe->PassiveSkills.push_back(
        Shared(SkillData{.ConditionID = 累计效果, .ConditionNum = 10, .BuffID = 31, .BuffRound = 5}));
    // Without defence the blows of 1 and 2 are added to the sum undiminished.
    his().invalidPhysics = 0;
    his().curDamageSum = 100;
    auto strength = [&] { return foe->IsHaveBuff(31) ? foe->findBuff(31)->percentage : 0; };
    strike(1, {kNo, kNo, 99}, {.hurtType = HurtType::None});
    EXPECT_EQ(strength(), 10);  // 101 of 1000: a tenth is enough for light blows
    foe->BuffClear();
    // The first blow brings the sum to 2500, just 1000 above the last mark, and that isn't yet
    // enough. The next one goes past it, and the strength of 20 fits the two full thousands in the
    // sum.
    his().preDamageSum = 1500, his().curDamageSum = 2499;
    strike(1, {kNo, kNo, 99});
    EXPECT_EQ(strength(), 0);
    strike(2, {kNo, kNo, 99});
    EXPECT_EQ(strength(), 20);
    // The mark moves up to the present sum, so the same damage can't strengthen him twice.
    EXPECT_FLOAT_EQ(his().preDamageSum, his().curDamageSum);
}

// Contact is called directly, without any flight. A blow of 100 takes 65, so the hit and the
// explosion together take 130, with two draws for each.
TEST_F(FoeRules, BulletsExplodeAndOutliveWhoShotThem) {
    auto bullet = Object::make("bullet")->add<ArcherBullet>();
    bullet->boomdamage = true;
    bullet->boomradius = 5;
    bullet->BulletInit({.damage = 100}, hero, {}, {}, {}, false);
    auto touch = [&] { bullet->onContact(foe->object()); };
    EXPECT_NEAR(lost({kNo, kNo, kNo, kNo}, touch), 130, .1);  // struck, and in the middle of the explosion
    bullet->BulletInit({.damage = 100}, hero, {}, {}, {}, true);
    EXPECT_NEAR(lost({kNo, kNo, 99}, touch), 65, .1);
    // With the shooter gone the full 100 arrives, and no chance is drawn at all.
    bullet->archer = {};
    EXPECT_NEAR(lost({}, touch), 100, .1);
    bullet->isTrgBoom = true;
    foe->roleInfo->roleType = EnumRoleType::TreeMonster;
    touch();
    EXPECT_TRUE(bullet->object()->active()) << "it flies on to what stands behind the tree";
}

TEST_F(FoeRules, ASkillIsPaidBeforeLivesAreCompared) {
    RoleInfo& r = *hero->roleInfo;
    Skill& s = hero->skill();
    s.skillType = SkillType::ConditionSkill;
    s.condition = {
        .ConditionID = 4, .ConditionArgu = .9f, .ConditionAttri = 7, .ConditionNum = 33};  // more than he has
    s.ConsumeHp = 20;
    r.HP = 1000;
    struct Case {
        float life, left, foes, rate;
    };
    // The price is 20 hundredths of 1000, so 200. With 150 he can't pay and keeps his life, yet
    // the condition is still judged. The third case shows the order: 300 would beat 200, but the
    // 100 left after paying doesn't.
    for (auto [life, left, foes, rate] : {Case{150, 150, 100, 33}, {300, 100, 99, 33}, {300, 100, 200, 0}}) {
        r.CurHp = life;
        his().CurHp = foes;
        SkillConditions(*hero, foe).begin();
        EXPECT_FLOAT_EQ(r.CurHp, left);
        EXPECT_FLOAT_EQ(hero->data->buffRate, rate) << life << " " << foes;
    }
}

TEST_F(FoeRules, LayersAreSpentOnOneSkill) {
    Skill& s = hero->skill();
    s.skillType = SkillType::HurtSkill;
    s.condition = {.ConditionID = 单次Buff叠加伤害, .ConditionArgu = 30, .ConditionNum = 31};
    hero->addBuffToList(Buff::make(31, 5, 0, false, 250));
    SkillConditions(*hero, foe).begin();
    EXPECT_FLOAT_EQ(hero->SkillHurtAddBase, 160);
    // The buff is used up when the skill begins, so a second skill finds no layers to add.
    EXPECT_FALSE(hero->IsHaveBuff(31));
}

TEST(Timelines, PointsOfEachRoundComeARoundLater) {
    Skill s;
    s.isLoop = true;
    s.animaEnd = 3;
    s.damagePoints = {{.animaPoint = .2f}, {.animaPoint = .6f}};
    std::vector<AnimaPoint> left;
    // Three rounds of two points make six entries. They are used up from the front, so each point
    // strikes once, while damagePoints itself stays whole as the pattern of a round.
    append(left, s.damagePoints, 3);
    std::vector<float> times;
    for (float t = 0; t < 3; t += .01f)
        if (passedInRounds(left, s.damagePoints, s, t)) {
            times.push_back(t);
            dropFirst(left);
        }
    const std::vector<float> expected{.2f, .6f, 1.2f, 1.6f, 2.2f, 2.6f};
    // Must stop the test here, because the loop below reads expected by the indices of times.
    ASSERT_EQ(times.size(), expected.size());
    for (size_t i = 0; i < times.size(); i++) EXPECT_NEAR(times[i], expected[i], .021);

    // Less 70 hundredths, 10 seconds become 3. The argument is the least share that must remain:
    // .01 allows the 3, while .5 holds it at 5.
    s.skillCD = 10, s.reduceCD = .7f;
    EXPECT_FLOAT_EQ(s.cooldown(.01f), 3);  // a hero's
    EXPECT_FLOAT_EQ(s.cooldown(.5f), 5);   // a foe's
}
