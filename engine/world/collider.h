#pragma once
// What makes an object solid, or a volume that notices others. When a volume and another body meet, every component of
// both objects hears onContact with the other object, and onContactEnd when they part.
#include "engine/core/component.h"
#include "engine/world/physics.h"

Physics& physics();  // of the loaded scenes, with every body where its object is now

// The base of Collider and Mover: a body that is in the world while the component is enabled.
class Bodily : public Component {
public:
    void onEnabled() final;
    void onDisabled() final;
    void follow();  // puts the body where the object is

protected:
    virtual Body body() const = 0;
    Physics::Id id = 0;

private:
    Shape shape;
};

class Collider final : public Bodily {
public:
    ShapeKind shape = ShapeKind::Box;
    Vec3 size{1, 1, 1}, centre;
    bool trigger = false;
    std::shared_ptr<const Triangles> mesh;  // for the shape "Mesh"

    Body body() const override;

    DESCRIBED
};
