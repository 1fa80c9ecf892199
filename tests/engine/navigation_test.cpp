#include "engine/world/navigation.h"

#include <gtest/gtest.h>

namespace {

Terrain::Piece box(Vec3 at, Vec3 size, bool walkable = true) { return {{.size = size}, {at}, walkable}; }

// A floor of 80 by 80 cut in two by a wall at z = 0, with a gap at x = 30 and a gate at x = -20, and a closed room.
Terrain halls() {
    Terrain t;
    t.pieces = {box({0, -1, 0}, {80, 2, 80}),          box({-31, 5, 0}, {18, 10, 2}, false),
                box({4, 5, 0}, {44, 10, 2}, false),    box({37, 5, 0}, {6, 10, 2}, false),
                box({20, 5, -20}, {12, 10, 2}, false), box({20, 5, -32}, {12, 10, 2}, false),
                box({14, 5, -26}, {2, 10, 14}, false), box({26, 5, -26}, {2, 10, 14}, false)};
    t.gates = {box({-20, 5, 0}, {4, 10, 2})};
    return t;
}

struct Halls : testing::Test {
    NavMesh mesh{halls()};
    Walker walker(Vec3 from, Vec3 to, float speed = 20) {
        return {.position = from, .destination = to, .speed = speed, .acceleration = 100000};
    }
    // Frames until it is there, at most 600.
    int arrive(std::vector<Walker*> all, std::vector<Standing> standing = {}) {
        for (int frame = 1; frame < 600; frame++) {
            stepWalkers(&mesh, all, standing, 1 / 60.f);
            bool there = true;
            for (Walker* w : all) there &= w->remaining < .3f;
            if (there) return frame;
        }
        return 600;
    }
};

}  // namespace

TEST_F(Halls, PathsGoThroughOpenGatesOnlyAndSayWhenTheyFallShort) {
    Vec3 from{-20, 0, 20}, to{-20, 0, -20}, room{20, 0, -26};
    auto length = [&](Vec3 goal) {
        auto path = mesh.path(from, goal);
        float sum = 0;
        Vec3 last = from;
        for (Vec3 c : path->corners) {
            sum += distance(last, c);
            last = c;
        }
        return sum;
    };
    EXPECT_FALSE(mesh.path(from, to)->partial);
    EXPECT_GT(length(to), 90) << "around, through the gap";
    EXPECT_FALSE(mesh.clear(from, to));
    mesh.openGate(0, true);
    EXPECT_NEAR(length(to), 40, 1);
    EXPECT_TRUE(mesh.clear(from, to));
    mesh.openGate(0, false);
    EXPECT_GT(length(to), 90);
    EXPECT_TRUE(mesh.path(from, room)->partial);
    EXPECT_FALSE(mesh.path({0, 0, 900}, to)) << "far off the mesh";
}

TEST_F(Halls, WalkersArriveKeepTheirHeightAndAreHarmlessOffTheMesh) {
    Walker w = walker({-20, .08f, 20}, {-20, 0, -20});
    int frames = arrive({&w});
    EXPECT_LT(distance(w.position, {-20, .08f, -20}), .2f);
    EXPECT_NEAR(frames, 100 / 20.f * 60, 60);
    EXPECT_FALSE(w.partial);

    w.destination = Vec3{20, 0, -26};  // in the closed room
    arrive({&w});
    EXPECT_TRUE(w.partial);
    EXPECT_NEAR(distance(w.position, {20, 0, -26}), 8, 3) << "as near as it can";

    for (Vec3 lost : {Vec3{500, 0, 0}, Vec3{0, 200, 0}}) {
        w = walker(lost, {0, 0, 20});
        arrive({&w});
        EXPECT_EQ(w.position, lost);
    }
    w = walker({39.9f, 0, 20}, {10, 0, 20});  // pressed against the edge, a little off the mesh
    arrive({&w});
    EXPECT_LT(distance(w.position, {10, 0, 20}), .2f);
    stepWalkers(nullptr, std::vector{&w}, {}, 1 / 60.f);
}

TEST_F(Halls, WalkersPassEachOtherAndWhoStandsInTheirWay) {
    Walker a = walker({-15, 0, 20}, {15, 0, 20}), b = walker({15, 0, 20}, {-15, 0, 20});
    a.radius = b.radius = 1;
    float nearest = 100;
    for (int i = 0; i < 180; i++) {
        stepWalkers(&mesh, std::vector{&a, &b}, std::vector<Standing>{{{5, 0, 20}, 2}}, 1 / 60.f);
        nearest = std::min({nearest, distance(a.position, b.position), distance(a.position, {5, 0, 20}) - 1});
    }
    EXPECT_GE(nearest, 1.99f);
    EXPECT_LT(distance(a.position, {15, 0, 20}), .2f);
    EXPECT_LT(distance(b.position, {-15, 0, 20}), .2f);

    // The goal itself stands there: it walks up to it.
    arrive({&a}, {{{-15, 0, 25}, 2}});
    a.destination = Vec3{-15, 0, 25};
    arrive({&a}, {{{-15, 0, 25}, 2}});
    EXPECT_NEAR(distance(a.position, {-15, 0, 25}), 3, .1f);
}
