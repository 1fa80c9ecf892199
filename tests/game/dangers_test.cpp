// What threatens a hero can be answered: by who leaves it in time, and only by him.
#include "engine/base/numbers.h"
#include "engine/core/template.h"
#include "engine/world/strokes.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/traps.h"
#include "game/battle/resource_pool.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "tests/careful_hand.h"
#include "tests/game/fight_fixture.h"

struct DangersTest : FightTest {
    static std::vector<Ref<Enemy>> foes() {
        return LevelManger::Instance() ? LevelManger::Instance()->LevelEnemys : std::vector<Ref<Enemy>>();
    }
    // The parts of his life that a hero loses to the first boss of a stage, or to the great one in his last phase, who
    // strikes nobody else.
    float lostToBoss(int stage, bool leaves, bool strikes = false, bool isGreat = false) {
        constexpr float kSeconds = 20;
        const float bossLife = isGreat ? .2f : .7f;
        begin(stage, {5001}, readInt(MapDataManager::getMapData(stage)->MapLevel, 1));
        CarefulHand hand;
        hand.strikes = strikes;
        float lost = 0;
        int frames = 0;
        for (int i = 0; i < 60 * 120 && float(frames) < kSeconds * 60; i++) {
            listen();
            if (state() == GameState::Pause && i % 20 == 0) pressKey("j");
            if (state() != GameState::GameRun) {
                game.frames();
                continue;
            }
            bool isThere = false;
            for (auto& foe : foes())
                if (!foe->isBoss() || (isGreat && !LevelManger::Instance()->hasScript(*foe))) foe->addHp(-1e9f);
                else {
                    foe->roleInfo->CurHp = foe->roleInfo->HP * bossLife;
                    if (!std::exchange(isThere, true) && !frames && isGreat) foe->ReceiveAttack({.damage = 1}, {});
                }
            RoleInfo& hero = *PlayerManager::curPlayer->roleInfo;
            hero.CurHp = hero.HP;
            if (PlayerManager::isAutomod == isThere)
                PlayerManager::Instance->ChangeAutoMod(!isThere);  // to where he is
            if (isThere && leaves) hand.play();
            game.frames();
            if (!isThere) continue;
            frames++;
            lost += 1 - hero.CurHp / hero.HP;
        }
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
        return lost;
    }
};

// One fight has much luck in it, four together have little.
TEST_F(DangersTest, WhoLeavesThemIsHardlyEverHit) {
    for (bool isGreat : {false, true}) {
        float stays = 0, leaves = 0, strikes = 0;
        for (int stage :
             isGreat ? std::array{6, 15, 24, 42} : std::array{3, 6, 18, 24}) {  // a bow, fists, a staff, a spear
            const float lost = lostToBoss(stage, false, false, isGreat);
            EXPECT_GT(lost, .05f) << "stage " << stage;
            stays += lost;
            leaves += lostToBoss(stage, true, false, isGreat);
            strikes += lostToBoss(stage, true, true, isGreat);
        }
        EXPECT_LT(leaves, stays / 5) << "great ones " << isGreat;
        EXPECT_LT(strikes, stays / 2) << "also who strikes until he sees them, great ones " << isGreat;
    }
}

// The last hit of a blow, and nothing else, ends its sign; what is broken off takes it along.
TEST_F(DangersTest, SignsStayAsLongAsTheyAreTrue) {
    begin(7, {5001}, 5);
    waitFor([] { return !foes().empty() && foes()[0]->state != EnemyStateType::Show; }, 30);
    Enemy& foe = *foes()[0].get();
    Player& hero = *PlayerManager::curPlayer.get();
    const auto sign = foe.object()->below<Warning>(Hidden::With);
    auto isShown = [&] { return sign->object()->active(); };
    auto waitForSign = [&] {
        hero.object()->setWorldPosition(foe.place() + foe.object()->forward() * 3);
        waitFor(isShown, 20);
    };
    waitForSign();
    const double since = Clock::now();
    const size_t hits = foe.damagePoints.size();
    while (isShown() && foe.damagePoints.size() == hits) game.frames();
    EXPECT_GE(Clock::now() - since, .49) << "and then he strikes";
    EXPECT_LT(foe.damagePoints.size(), hits);
    waitForSign();
    foe.ReceiveAttack({.damage = 1}, &hero);
    game.frames(2);
    EXPECT_FALSE(isShown()) << "he has been put off";
}

TEST_F(DangersTest, NothingStrikesBesideTheWinners) {
    for (int stage : {28, 37}) {  // saws; a field
        begin(stage, {5001}, 40);
        const ObjectRef arrow = ResourcePool::Instance()->Spawn("Arrow", {0, 90, 0}, {}),
                        coin = ResourcePool::Instance()->Spawn("Coin", {0, 90, 0}, {});
        LevelManger::Instance()->GameWin();
        const ObjectRef scene = LevelManger::Instance()->object();
        waitFor([] { return LevelManger::Instance()->winCamera->active(); }, 10);
        EXPECT_TRUE(scene->allBelow<Dianci>().empty() && scene->allBelow<Gear>().empty()) << stage;
        EXPECT_FALSE(arrow->active());
        EXPECT_TRUE(coin->active()) << "it is still his";
        Levels::Instance()->ExitLevel(true);
        game.play("until MainPanel; gone LoadingPanel");
    }
}

// Red over blue or green easily turns grey, and then it looks like a shadow.
TEST_F(GameTest, SignsAreRedOnEveryFloor) {
    const auto sign = makeFrom("Prefab/Danger")->get<Warning>();
    sign->seconds = 10;
    game.wait(1);
    Picture shown;
    sign->show(shown);
    EXPECT_EQ(shown.marks.size(), 3u) << "what is full, what isn't yet, and the rim";
    for (Colour floor : {Colour{.57f, .83f, .75f}, Colour{.24f, .84f, .96f}, Colour{.55f, .86f, .5f},
                         Colour{.74f, .78f, 1}, Colour{.99f, .87f, .68f}, Colour{.5f, .45f, .8f}})
        for (auto& part : shown.marks) {
            const Colour red = shown.puffs[size_t(part.first)].colour, seen = mix(floor, red, red.a);
            EXPECT_GT(seen.r, std::max(seen.g, seen.b) + .15f) << "part " << int(part.sign);
        }
}
