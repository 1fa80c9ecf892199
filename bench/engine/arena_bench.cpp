// The work of a crowded fight without drawing: 60 agents hunting 3 players among walls, all pushed apart through their
// movers, and 100 flying triggers. One frame should stay below 2 ms.
#include <benchmark/benchmark.h>

#include "engine/core/frame.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"

namespace {

// The floor, two high at y -1, and the walls, ten high at y 5, have sizes and heights that match:
// with boxes centred on their position both meet at y 0.
ObjectRef part(ObjectRef level, Vec3 at, Vec3 size, int layer) {
    auto o = Object::make("part", level);
    o->setPosition(at);
    o->layer = layer;
    o->add<Collider>()->size = size;
    return o;
}

ObjectRef makeLevel() {
    restartWorld();
    auto level = Object::make("level");
    part(level, {0, -1, 0}, {160, 2, 160}, kFloorLayer);
    for (int i = 0; i < 4; i++) {
        // A quarter turn for each i carries the point 79 away to the next side. Odd turns land on
        // the x axis, so there the long measure runs along z. With half its thickness a wall
        // reaches 80, the edge of the floor.
        Vec3 side = Quat::about(Vec3::up(), i * 90.f) * Vec3{0, 5, 79};
        part(level, side, i % 2 ? Vec3{2, 10, 160} : Vec3{160, 10, 2}, kWallLayer);
    }
    // Six columns and four rows. The division i / 6 is done in whole numbers before the float
    // comes in: i = 23 gives x = -60 + 5 * 24 = 60 and z = -45 + 3 * 30 = 45.
    for (int i = 0; i < 24; i++) part(level, {-60 + i % 6 * 24.f, 5, -45 + i / 6 * 30.f}, {9, 10, 3}, kWallLayer);
    level->add<NavGround>();
    return level;
}

struct Flight : Component {
    void onFrame() override {
        ObjectRef o = object();
        o->translate(o->forward() * (60 * Clock::delta()));
        // At 60 units a second a flight lasts about 1.25 seconds. The angle stays as it was, so
        // the next flight takes the same way.
        if (o->position().length() < 75) return;
        o->hide();  // back to the pool and out again
        o->setPosition({0, 2, 0});
        o->show();
    }
};

struct Hunter : Component {
    Ref<Mover> mover;
    Ref<NavAgent> agent;
    ObjectRef target;
    void onFrame() override {
        // Players have neither agent nor target, so this test also guards the target.
        if (agent) agent->walkTo(target->worldPosition());
        mover->move(object()->forward() * .01f);
    }
};

void FrameOfACrowdedFight(benchmark::State& state) {
    makeLevel();
    std::vector<ObjectRef> players;
    for (int i = 0; i < 63; i++) {
        auto o = Object::make("fighter");
        bool player = i < 3;
        o->layer = player ? kPlayerLayer : kEnemyLayer;
        // The players stand at x -20, 0 and 20. Enemies fill a grid from i = 3 on: i = 62 stands
        // at x = -70 + 2 * 15 = -40 and z = -70 + 6 * 22 = 62.
        o->setPosition(player ? Vec3{-20 + i * 20.f, .08f, 5} : Vec3{-70 + i % 10 * 15.f, .08f, -70 + i / 10 * 22.f});
        auto hunter = o->add<Hunter>();
        hunter->mover = o->add<Mover>();
        hunter->mover->radius = 1;
        if (player) players.push_back(o);
        else {
            hunter->agent = o->add<NavAgent>();
            hunter->agent->speed = 6;
            hunter->agent->radius = 1;
            // The first three rounds have filled the list of players before the first enemy picks
            // from it.
            hunter->target = players[size_t(i) % 3];
        }
    }
    for (int i = 0; i < 100; i++) {
        auto o = Object::make("bullet");
        o->setPosition({0, 2, 0});
        // A hundred steps of 3.6 degrees make a full circle.
        o->setAngles({0, i * 3.6f, 0});
        o->add<Collider>()->trigger = true;
        o->add<Flight>();
    }
    for (int i = 0; i < 60; i++) stepFrame();
    for (auto _ : state) stepFrame();
    restartWorld();
}
BENCHMARK(FrameOfACrowdedFight)->Unit(benchmark::kMillisecond);

void MeshOfAnArena(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto level = makeLevel();
        state.ResumeTiming();
        // Level making is kept out of the time, and each round has a new level, so no mesh of an
        // earlier round can be used again.
        level->get<NavGround>()->mesh();
    }
    restartWorld();
}
BENCHMARK(MeshOfAnArena)->Unit(benchmark::kMillisecond);

}  // namespace
