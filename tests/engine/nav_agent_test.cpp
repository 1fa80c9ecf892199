#include "engine/world/nav_agent.h"
#include "engine/world/mover.h"
#include "tests/engine/world_fixture.h"

namespace {

// A floor of 60 by 60, cut in two at x = 0 by a wall with a door in it.
struct Scene : WorldTest {
    ObjectRef level = Object::make("level");
    ObjectRef door;
    Scene() {
        part("floor", {0, -1, 0}, {60, 2, 60}, kFloorLayer);
        part("wall", {0, 3, -17}, {2, 6, 26}, kWallLayer);
        part("wall", {0, 3, 17}, {2, 6, 26}, kWallLayer);
        door = part("door", {0, 3, 0}, {2, 6, 8}, kWallLayer);
        door->add<NavObstacle>();
        level->add<NavGround>();
    }
    ObjectRef part(const char* name, Vec3 at, Vec3 size, int layer) {
        auto o = Object::make(name, level);
        o->setPosition(at);
        o->layer = layer;
        o->add<Collider>()->size = size;
        return o;
    }
    Ref<NavAgent> fighter(Vec3 at) {
        auto o = Object::make("fighter");
        o->setPosition(at);
        o->layer = kEnemyLayer;
        o->add<Mover>()->radius = 1;
        o->add<NavObstacle>();
        auto agent = o->add<NavAgent>();
        agent->speed = 30;
        agent->acceleration = agent->turning = 100000;
        agent->radius = 1;
        return agent;
    }
};

}  // namespace

TEST_F(Scene, AgentMoverAndDirectWritesShareOnePlace) {
    auto agent = fighter({-20, .08f, 0});
    auto body = agent->object();
    agent->walkTo({-20, 0, 20});
    frames(20);
    EXPECT_NEAR(body->position().z, 10, .6f);
    EXPECT_NEAR(body->position().y, .08f, .001f);
    EXPECT_LT(distance(body->forward(), {0, 0, 1}), .01f) << "it looks the way it goes";
    agent->get<Mover>()->move({-2, 0, 0});
    frames(1);
    EXPECT_NEAR(body->position().x, -22, .2f);
    body->setPosition({-10, .08f, -20});  // a teleport doesn't snap back
    frames(1);
    EXPECT_LT(distance(body->position(), {-10, 0, -20}), 1);

    // Agent off, obstacle on; a goal given now is not kept for later.
    agent->disable();
    agent->walkTo({-20, 0, 20});
    Vec3 stood = body->position();
    frames(10);
    agent->enable();
    frames(10);
    EXPECT_EQ(body->position(), stood);
    agent->walkTo(stood);
    frames(10);
    EXPECT_LT(distance(body->position(), stood), .1f);
}

TEST_F(Scene, ADoorBarsTheWayWhileItIsShown) {
    EXPECT_TRUE(findPath({-20, 0, 0}, {20, 0, 0})->partial);
    door->hide();
    frames(1);
    EXPECT_FALSE(findPath({-20, 0, 0}, {20, 0, 0})->partial);
    auto agent = fighter({-20, .08f, 10});
    agent->walkTo({20, 0, 0});
    frames(120);
    EXPECT_LT(distance(agent->object()->position(), {20, 0, 0}), .2f);
    EXPECT_FALSE(agent->partial());

    level->destroy();  // the ground goes, its agents stand
    agent->walkTo({-20, 0, 0});
    frames(10);
    EXPECT_LT(distance(agent->object()->position(), {20, 0, 0}), .2f);
    EXPECT_TRUE(errors.empty());
}
