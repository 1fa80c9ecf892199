#pragma once
// The sign on the ground where something is about to come down. It fills until then, and goes by itself.
//     Danger{.seconds = 1.5f, .reach = 4}.show(place);
#include <string>

#include "engine/core/object.h"

struct Danger {
    float seconds = 1;
    float reach = 3;    // of a circle or sector; the length of a lane
    float angle = 360;  // of a sector
    float width = 0;    // of a lane
    ObjectRef show(Vec3 at, Quat turn = {}, const std::string& sign = "Danger") const;
};
