#pragma once
// Moves a character through the world: an upright capsule that slides along what stops it. It doesn't fall by itself.
// Code may also write the object's place directly.
#include "engine/world/collider.h"

class Mover final : public Bodily {
public:
    float radius = .5f, height = 2;
    Vec3 centre{0, 1, 0};
    float skin = .08f;  // the gap it keeps
    float step = .3f;   // the highest edge it climbs

    void move(Vec3 way);                                            // nothing while it is switched off
    void walk(Vec3 way);                                            // and past a wall's end, if that is near
    bool grounded() const;                                          // as it stands now
    const std::vector<ObjectRef>& met() const { return stoppers; }  // what stood in the way of the last move

    Body body() const override;

private:
    std::vector<ObjectRef> stoppers;

    DESCRIBED
};
