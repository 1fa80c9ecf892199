#pragma once
// Travels along a road that it is given.
#include "engine/world/path.h"

ENUM(WrapMode, Once, Loop, PingPong, ClampForever)

class RoadFollower : public Component {
public:
    Ref<Path> spline;
    WrapMode wrapMode = WrapMode::Once;
    float speed = 1, offSet = 0;  // parts of the road, a second
    float passedTime = 0;
    float life = 0;  // until it is gone; 0: it stays

    void onFrame() override;
    void onDisabled() override;
    DESCRIBED
};
