#pragma once
// Hills, houses and hedges never hide the steered hero, the boss before him, or how that one falls: what stands between
// them and the camera lets them shine through. Before fighters a hero's shape does (Visible::shinesThrough): they stay
// solid.
#include "engine/world/visible.h"

class RoleBase;

class ClearView {
public:
    void gather(const Object& scene);                              // all of it that can stand in the way
    void add(const Object& thing);                                 // that has come later, and may come again elsewhere
    void watch(Vec3 eye, const std::vector<Ref<RoleBase>>& seen);  // each frame; for nobody all becomes solid again

private:
    struct Thing {
        Ref<Visible> seen;
        bool isFixed = true;
        Span3 room;             // that it takes; what turns in the wind stays within it
        double clearUntil = 0;  // it stood in the way a moment ago
        float faded = 0;        // 1: as clear as it gets
        float own = 1;          // its alpha before
    };
    void look(Thing& thing, Vec3 eye, const std::vector<Vec3>& parts) const;
    std::vector<Thing> things;
    double nextLook = 0;
};
