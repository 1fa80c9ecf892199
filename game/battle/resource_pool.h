#pragma once
// Copies of effects, bullets and enemies that fights use again and again. Until there are fights it is always empty.
#include "game/core/single_mono.h"

class ResourcePool : public SingleMono<ResourcePool> {
public:
    void init() {}      // before a level: the enemies,
    void RoleInit() {}  // and the team with all that they throw
    void restPool() {}  // after it
    void hideAll() {}   // between two scenes of a level
    DESCRIBED
};
