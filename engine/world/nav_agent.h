#pragma once
// Finding the way in a scene. The ground is whatever solid colliders hang below the object with NavGround.
#include <future>

#include "engine/core/component.h"
#include "engine/world/navigation.h"

class NavGround final : public Component {
public:
    float radius = 1, height = 4, step = .5f;  // of those who walk on it

    const NavMesh& mesh();  // the first use waits for it
    void onStarted() override { survey(); }

private:
    friend void stepAgents();
    void survey();     // looks at the ground as it is now. Making its mesh takes longer than a frame: a thread does it
    void turnGates();  // as their obstacles say
    std::future<std::unique_ptr<NavMesh>> making;
    std::unique_ptr<NavMesh> made;
    std::vector<Ref<Component>> gates;

    DESCRIBED
};

// Walks its object to a place and turns it the way it goes. Movers and direct writes may move the object too.
class NavAgent final : public Component {
public:
    float speed = 3.5f, acceleration = 8;  // units a second, and what it gains in a second
    float turning = 720;                   // degrees a second
    float stopping = 0;                    // how far from the goal is near enough
    float radius = .5f;                    // others keep clear of it

    void walkTo(Vec3 goal);  // as often as one likes; nothing while it is switched off
    void stop();
    bool walking() const { return walker.destination && walker.velocity != Vec3{}; }
    float remaining() const;                         // of the way; a new goal counts at once
    bool partial() const { return walker.partial; }  // it can only come near

    void onDisabled() override { stop(); }

private:
    friend void stepAgents();
    Walker walker;

    DESCRIBED
};

// Agents walk around it. On a collider of the ground it is a gate as well: the way through is open while it is off.
// An agent on the same object goes first: its obstacle doesn't count while the agent is on.
class NavObstacle final : public Component {
public:
    float radius = 1;

    DESCRIBED
};

std::optional<NavMesh::Path> findPath(Vec3 from, Vec3 to);  // over the ground of the scene

void stepAgents();  // part of the frame
