#pragma once
// Hills, houses and hedges never hide the steered hero: what stands between him and the camera lets him shine through.
// Before fighters his shape does (Visible::shinesThrough): they stay solid.
#include "engine/world/visible.h"

class ClearView {
public:
    void gather(const Object& scene);               // all of it that can stand in the way
    void watch(Vec3 eye, Vec3 hero, bool isFight);  // each frame; without a fight the scene stays as it is

private:
    struct Thing {
        Ref<Visible> seen;
        Span3 room;             // that it takes; what turns in the wind stays within it
        double clearUntil = 0;  // it stood in the way a moment ago
        float faded = 0;        // 1: as clear as it gets
        float own = 1;          // its alpha before
    };
    void look(Thing& thing, Vec3 eye, Vec3 hero) const;
    std::vector<Thing> things;
    double nextLook = 0;
};
