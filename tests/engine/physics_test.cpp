#include "engine/world/physics.h"

#include <gtest/gtest.h>

namespace {

// An arena on plain data: a wide floor at height 0 and one wall whose near side stands at z = 10.
struct Arena : testing::Test {
    Physics world;
    Physics::Id floor = solid({0, -1, 0}, {200, 2, 200}, kFloorLayer),
                wall = solid({0, 5, 11}, {60, 10, 2}, kWallLayer);

    Physics::Id solid(Vec3 at, Vec3 size, int layer = 0) {
        return world.add({.shape = {.size = size}, .at = {at}, .layer = layer});
    }
    // Its feet are at the place given; two wide and four high.
    Physics::Id fighter(Vec3 at, int layer) {
        return world.add(
            {.kind = Body::Mover, .shape = {.size = {2, 4, 2}, .centre = {0, 2, 0}}, .at = {at}, .layer = layer});
    }
    Physics::Id trigger(Vec3 at, Vec3 size) {
        return world.add({.kind = Body::Trigger, .shape = {.size = size}, .at = {at}});
    }
    // "+wall" for each entry and "-wall" for each exit, first come first.
    std::string heard(std::vector<std::pair<Physics::Id, std::string>> names) {
        std::string text;
        for (auto& c : world.contacts())
            for (auto& [id, name] : names)
                if (c.other == id || c.trigger == id) text += (c.entered ? "+" : "-") + name;
        return text;
    }
};

constexpr float kSkin = .08f;

}  // namespace

TEST_F(Arena, RaysMeetTheNearestSolidBodyOnTheirLayers) {
    trigger({0, 1, 5}, {4, 4, 4});
    auto ball = world.add({.shape = {ShapeKind::Sphere, {2, 2, 2}}, .at = {{0, 1, 6}}, .layer = kEnemyLayer});
    struct {
        const char* what;
        Vec3 from, way;
        float length;
        LayerMask layers;
        float distance;  // below 0: nothing is met
        Vec3 normal;
    } cases[] = {
        {"the ball hides the wall", {0, 1, 0}, {0, 0, 1}, Physics::kUnlimited, kEveryLayer, 5, {0, 0, -1}},
        {"only the wall layer", {0, 1, 0}, {0, 0, 250}, Physics::kUnlimited, onLayer(kWallLayer), 10, {0, 0, -1}},
        {"too short", {0, 1, 0}, {0, 0, 1}, 9.9f, onLayer(kWallLayer), -1, {}},
        {"from high above", {50, 900, 3}, {0, -.1f, 0}, Physics::kUnlimited, kEveryLayer, 900, {0, 1, 0}},
        {"from inside the ball", {0, 1, 6}, {0, 0, 1}, 100, kEveryLayer, 4, {0, 0, -1}},
        {"no direction", {0, 1, 0}, {}, 100, kEveryLayer, -1, {}},
    };
    for (auto& c : cases) {
        auto hit = world.ray(c.from, c.way, c.length, c.layers);
        ASSERT_EQ(hit.has_value(), c.distance >= 0) << c.what;
        if (!hit) continue;
        EXPECT_NEAR(hit->distance, c.distance, .01f) << c.what;
        EXPECT_LT(distance(hit->normal, c.normal), .01f) << c.what;
        EXPECT_LT(distance(hit->point, c.from + c.way.normalized() * c.distance), .01f) << c.what;
    }
    world.place(ball, {{0, 1, 60}}, kEnemyLayer);
    EXPECT_NEAR(world.ray({0, 1, 70}, {0, 0, -1})->distance, 9, .01f) << "a teleported body is met in its new place";
}

TEST_F(Arena, MoversSlideAlongWallsAndStayOnLevelGround) {
    auto hero = fighter({0, kSkin, 0}, kPlayerLayer);
    Vec3 gone;
    for (int i = 0; i < 60; i++) {
        gone += world.move(hero, {.5f, 0, .5f});
        EXPECT_TRUE(world.grounded(hero)) << "while walking level, step " << i;
    }
    EXPECT_NEAR(gone.x, 30, .1f);
    EXPECT_NEAR(gone.z, 10 - 1 - kSkin, .02f);
    EXPECT_NEAR(gone.y, 0, .002f);

    world.place(hero, {{0, 3, 0}}, kPlayerLayer);
    EXPECT_FALSE(world.grounded(hero));
    EXPECT_NEAR(world.move(hero, {0, -9, 0}).y, -3 + kSkin, .01f) << "it lands on the floor, however fast it falls";
    EXPECT_TRUE(world.grounded(hero));

    world.place(hero, {{0, kSkin, 0}}, kPlayerLayer);
    EXPECT_NEAR(world.move(hero, {0, 0, 500}).z, 9 - kSkin, .02f) << "a dash doesn't pass through";
}

TEST_F(Arena, NobodyIsThrownThroughWallsHoweverHard) {
    // The wall that he slides along leads far aside, where another one bars the way.
    world.add({.shape = {.size = {60, 10, 2}}, .at = {{20, 5, 0}, Quat::euler({0, 45, 0})}, .layer = kWallLayer});
    solid({40, 5, -40}, {2, 10, 60}, kWallLayer);
    for (float hard : {5.f, 50.f, 200.f, 1000.f, 20000.f}) {
        auto hero = fighter({0, kSkin, 0}, kPlayerLayer);
        Vec3 at;
        for (int i = 0; i < 3; i++) at += world.move(hero, {hard, 0, hard / 100});
        EXPECT_LT(at.x, 38) << hard;
        world.remove(hero);
    }
}

TEST_F(Arena, LowEdgesAreClimbedHighOnesStop) {
    solid({10, 0, 0}, {2, .4f, 20});
    solid({-10, 0, 0}, {2, 1.4f, 20});
    auto hero = fighter({0, kSkin, -5}, kPlayerLayer);
    Vec3 over, against;
    for (int i = 0; i < 40; i++) over += world.move(hero, {.25f, 0, 0});
    EXPECT_NEAR(over.x, 10, .1f);
    EXPECT_NEAR(over.y, .2f, .01f);
    world.place(hero, {{0, kSkin, -5}}, kPlayerLayer);
    for (int i = 0; i < 60; i++) against += world.move(hero, {-.25f, 0, 0});
    EXPECT_NEAR(against.x, -9 + 1 + kSkin, .3f);
    EXPECT_NEAR(against.y, 0, .01f);
}

TEST_F(Arena, LayersDecideWhoStopsWhom) {
    struct {
        int mover, other;
        bool stopped;
    } cases[] = {
        {kPlayerLayer, kEnemyLayer, true}, {kEnemyLayer, kEnemyLayer, true},   {kEnemyLayer, kPlayerLayer, true},
        {kGhostLayer, kEnemyLayer, false}, {kPlayerLayer, kGhostLayer, false}, {0, kPlayerLayer, false},
    };
    for (auto& c : cases) {
        auto mover = fighter({0, kSkin, 0}, c.mover), other = fighter({0, kSkin, 6}, c.other);
        std::vector<Ref<Object>> met;
        float gone = world.move(mover, {0, 0, 8}, &met).z;
        EXPECT_NEAR(gone, c.stopped ? 4 : 8, .01f) << c.mover << " against " << c.other;
        EXPECT_EQ(met.size(), c.stopped ? 1 : 0);
        world.remove(mover);
        world.remove(other);
    }
    auto ghost = fighter({0, kSkin, 0}, kGhostLayer);
    auto crate = solid({0, 1, 5}, {2, 2, 2});
    EXPECT_NEAR(world.move(ghost, {0, 0, 20}).z, 9 - kSkin, .02f) << "through the crate, not through the wall";
    world.remove(crate);

    // Back on its layer inside an enemy: it can leave, but not go deeper.
    world.place(ghost, {{20, kSkin, 0}}, kPlayerLayer);
    fighter({20.5f, kSkin, 0}, kEnemyLayer);
    EXPECT_NEAR(world.move(ghost, {.3f, 0, 0}).x, 0, .01f);
    EXPECT_NEAR(world.move(ghost, {-1, 0, 0}).x, -1, .01f);
}

TEST_F(Arena, TriggersTellEachEntryAndExitOnce) {
    auto hero = fighter({0, 0, 0}, kGhostLayer);
    auto volume = trigger({0, 2, 0}, {4, 2, 4});
    EXPECT_EQ(heard({{hero, "hero"}}), "+hero") << "switched on over a body";
    EXPECT_EQ(heard({{hero, "hero"}}), "");
    world.place(hero, {{20, 0, 0}}, kPlayerLayer);
    EXPECT_EQ(heard({{hero, "hero"}}), "-hero");
    world.place(hero, {{1, 0, 0}}, kPlayerLayer);
    EXPECT_EQ(heard({{hero, "hero"}}), "+hero");
    world.remove(hero);
    EXPECT_EQ(heard({{hero, "hero"}}), "-hero") << "its body went while it was inside";

    auto other = trigger({1, 2, 0}, {1, 1, 1});
    EXPECT_EQ(heard({{other, "trigger"}}), "+trigger") << "two triggers are one contact";
    world.remove(volume);
    EXPECT_EQ(heard({{other, "trigger"}}), "-trigger");
}

TEST_F(Arena, FastThinBulletsMissNothingOnTheirWay) {
    auto near = fighter({0, 0, -20}, kEnemyLayer), far = fighter({0, 0, -8}, kEnemyLayer);
    auto beside = fighter({2, 0, -12}, kEnemyLayer);
    auto bullet = trigger({0, 2, -30}, {.2f, .2f, .2f});
    std::vector<std::pair<Physics::Id, std::string>> names{{near, "near"}, {far, "far"}, {beside, "beside"}};
    EXPECT_EQ(heard(names), "");
    world.place(bullet, {{0, 2, -2}}, 0);
    EXPECT_EQ(heard(names), "+near+far");
    world.place(bullet, {{0, 2, -1}}, 0);
    EXPECT_EQ(heard(names), "-near-far");
    world.place(bullet, {{0, 2, -60}}, 0);
    EXPECT_EQ(heard(names), "") << "that far in one frame is a teleport";
}

TEST_F(Arena, MeshesAndTurnedBoxesAreSolid) {
    auto slope = std::make_shared<Triangles>();  // from the ground up to a height of 5
    slope->points = {{-5, 0, -20}, {5, 0, -20}, {5, 5, -40}, {-5, 5, -40}};
    slope->corners = {0, 1, 2, 0, 2, 3};
    world.add({.shape = {.kind = ShapeKind::Mesh, .mesh = slope}});
    world.add({.shape = {.size = {20, 6, 2}}, .at = {{60, 3, 0}, Quat::euler({0, 45, 0})}, .layer = kWallLayer});
    auto hero = fighter({0, kSkin, -15}, kPlayerLayer);
    Vec3 gone;
    for (int i = 0; i < 60; i++) gone += world.move(hero, {0, 0, -.25f});
    EXPECT_NEAR(gone.z, -15, .1f);
    EXPECT_NEAR(gone.y, 2.5f, .15f);
    EXPECT_TRUE(world.grounded(hero));

    world.place(hero, {{50, kSkin, 0}}, kPlayerLayer);
    gone = {};
    for (int i = 0; i < 60; i++) gone += world.move(hero, {.25f, 0, 0});
    EXPECT_NEAR(std::fabs(gone.x + gone.z) / std::sqrt(2.f), 10 / std::sqrt(2.f) - 2 - kSkin, .05f);
}
