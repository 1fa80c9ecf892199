#pragma once
// Hills, houses and hedges never hide the steered hero: what stands between him and the camera lets him shine through.
#include "engine/world/visible.h"

class ClearView {
public:
    void gather(const Object& scene);  // all that can stand in the way
    void watch(Vec3 eye, Vec3 hero);   // each frame

private:
    struct Thing {
        Ref<Visible> seen;
        Span3 room;  // that it takes; what turns in the wind stays within it
        bool isInWay = false;
        float faded = 0;  // 1: as clear as it gets
        float own = 1;    // its alpha before
    };
    std::vector<Thing> things;
    double nextLook = 0;
};
