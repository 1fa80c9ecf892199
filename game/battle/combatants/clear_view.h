#pragma once
// Hills, houses and hedges never hide the steered hero: what stands between him and the camera lets him shine through.
// Large foes don't hide him either.
#include "engine/world/visible.h"

class Enemy;

class ClearView {
public:
    void gather(const Object& scene);  // all that can stand in the way
    void watch(Vec3 eye, Vec3 hero);   // each frame
    // Each frame, too. Without a fight all of them become solid.
    void watchFoes(const std::vector<Ref<Enemy>>& present, Vec3 eye, Vec3 hero, bool isFight);

private:
    struct Thing {
        Ref<Visible> seen;
        Span3 room;  // that it takes; what turns in the wind stays within it
        bool isInWay = false;
        float faded = 0;  // 1: as clear as it gets
        float own = 1;    // its alpha before
    };
    struct Foe {
        Ref<Enemy> who;
        double clearUntil = 0;
        float faded = 0, own = 1;
    };
    std::vector<Thing> things;
    std::vector<Foe> foes;
    double nextLook = 0, nextLookAtFoes = 0;
};
