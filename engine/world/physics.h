#pragma once
// Collisions on plain data: solid bodies, trigger volumes, movers, rays. Nothing falls or bounces by itself: the game
// computes its own motion and asks what is in the way. The components on top are in collider.h and mover.h.
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/describe.h"

class Object;

// ---- Layers 0 to 31
using LayerMask = uint32_t;
constexpr int kGhostLayer = 8, kEnemyLayer = 9, kPlayerLayer = 10, kWallLayer = 11, kFloorLayer = 12;
// For drawing only: what hides the view when it is near, light, and what stands behind a great skill
constexpr int kCloseCameraLayer = 13, kGlowLayer = 14, kBackdropLayer = 15;
constexpr LayerMask kEveryLayer = ~0u;
constexpr LayerMask onLayer(int layer) { return 1u << layer; }
// Ghosts are stopped by walls and floors only, and stop nobody. Movers stop each other when they are fighters.
bool stops(int layer, bool isMover, int moverLayer);

// ---- Shapes
ENUM(ShapeKind, Box, Sphere, Capsule, Cylinder, Mesh)

struct Triangles {
    std::vector<Vec3> points;
    std::vector<int> corners;  // three a triangle
};

struct Shape {
    ShapeKind kind = ShapeKind::Box;
    Vec3 size{1, 1, 1};  // the box around it; capsules and cylinders stand upright
    Vec3 centre;
    std::shared_ptr<const Triangles> mesh;
    bool operator==(const Shape&) const = default;
};

struct Placement {
    Vec3 position;
    Quat rotation;
    Vec3 scale{1, 1, 1};
    bool operator==(const Placement&) const = default;
};

struct Body {
    enum Kind {
        Solid,    // stops movers and rays
        Trigger,  // notices every body that enters or leaves it
        Mover     // an upright capsule that move() pushes through the world
    } kind = Solid;
    Shape shape;
    Placement at;
    int layer = 0;
    Ref<Object> owner;             // comes back from questions and contacts
    float skin = .08f;             // the gap a mover keeps to what stops it
    float step = .3f;              // the highest edge it climbs
    const void* family = nullptr;  // bodies of one family neither stop nor notice each other
};

class Physics {
public:
    using Id = uint64_t;  // 0 is nobody; the id of a removed body is never used again

    Physics();
    ~Physics();
    Id add(const Body& body);
    void remove(Id id);
    bool has(Id id) const;
    void place(Id id, const Placement& at, int layer);  // any distance: teleports count
    void reshape(Id id, const Shape& shape);

    // ---- Questions. Triggers are air to them. A ray that starts inside a body doesn't meet that body.
    struct Hit {
        Vec3 point, normal;
        float distance;
        Ref<Object> owner;
    };
    static constexpr float kUnlimited = INFINITY;
    std::optional<Hit> ray(Vec3 from, Vec3 direction, float length = kUnlimited, LayerMask layers = kEveryLayer) const;
    std::vector<Ref<Object>> within(Vec3 centre, float radius, LayerMask layers = kEveryLayer) const;

    // ---- Moves it as far as the way is free, sliding along what stops it; the owners of that are added to `met`.
    Vec3 move(Id mover, Vec3 way, std::vector<Ref<Object>>* met = nullptr);  // gives the way gone
    bool grounded(Id mover) const;                                           // a short probe downward

    // ---- What has entered or left a trigger since the last call, first come first. Fast triggers miss nothing on
    // their way, which begins where they were added. When a body goes while it is inside, that is a leaving too.
    struct Contact {
        Id trigger, other;
        Ref<Object> triggerOwner, otherOwner;
        bool entered;
    };
    std::vector<Contact> contacts();

private:
    struct World;
    std::unique_ptr<World> world;
};
