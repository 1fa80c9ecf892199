#pragma once
// Ways over the ground, on plain data: a mesh of where walkers fit, paths over it, and walkers that follow them and
// keep clear of each other. The components on top are in nav_agent.h.
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/world/physics.h"

// What a mesh is made from.
struct Terrain {
    struct Piece {
        Shape shape;
        Placement at;
        bool walkable = true;  // whether its top can be walked on
    };
    std::vector<Piece> pieces;
    std::vector<Piece> gates;  // closed at first; opening and closing one later costs nothing
    float radius = 1;          // of the walkers: how far they keep from walls
    float height = 4;          // the headroom they need
    float step = .5f;          // the highest edge they climb
};

class NavMesh {
public:
    explicit NavMesh(const Terrain& terrain);
    ~NavMesh();
    void openGate(size_t gate, bool open);

    struct Path {
        std::vector<Vec3> corners;  // the start isn't one, the end is the last
        bool partial = false;       // it ends where the ground does, not where it was asked to
    };
    std::optional<Path> path(Vec3 from, Vec3 to) const;  // none if either is far from any ground
    bool clear(Vec3 from, Vec3 to) const;                // a straight way over the ground
    // A step over the ground, sliding along its edges; the height above the ground stays. Off the mesh, a step back to
    // it or nothing.
    Vec3 step(Vec3 from, Vec3 way) const;

private:
    struct Data;
    std::unique_ptr<Data> data;
};

// Somebody who walks to a place.
struct Walker {
    Vec3 position, velocity;
    std::optional<Vec3> destination;       // changed as often as one likes
    float speed = 3.5f, acceleration = 8;  // units a second, and what it gains in a second
    float stopping = 0;                    // how far from the destination is near enough
    float radius = .5f;

    float remaining = 0;   // the way left; 0 without a destination
    bool partial = false;  // the destination can't be reached; it walks as near as it can

    std::vector<Vec3> corners;  // its present way, planned for this end at that time
    Vec3 plannedFor;
    float plannedAgo = 0;
};
struct Standing {  // walkers go around it
    Vec3 position;
    float radius;
};
void stepWalkers(const NavMesh* mesh, std::span<Walker* const> walkers, std::span<const Standing> standing,
                 float seconds);
