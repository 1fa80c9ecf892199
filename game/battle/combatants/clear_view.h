#pragma once
// Hills, houses and hedges never hide the steered hero: what stands between him and the camera lets him shine through.
// Large foes and those who fight beside him don't hide him either.
#include "engine/world/visible.h"

class RoleBase;

class ClearView {
public:
    void gather(const Object& scene);  // all of it that can stand in the way
    // Each frame. Without a fight fighters become solid, and the scene stays as it is.
    void watch(Vec3 eye, Vec3 hero, bool isFight);

private:
    struct Thing {
        Ref<RoleBase> fighter;
        Ref<Visible> seen;      // or of the scene
        Span3 room;             // that it takes there; what turns in the wind stays within it
        double clearUntil = 0;  // it stood in the way a moment ago
        float faded = 0;        // 1: as clear as it gets
        float own = 1;          // its alpha before
    };
    void gatherFighters();
    void look(Thing& thing, Vec3 eye, Vec3 hero) const;
    std::vector<Thing> things;
    double nextLook = 0;
};
