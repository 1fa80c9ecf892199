#pragma once
#include "engine/screen/widget.h"

// Darkens the screen around its own rectangle, whose edge is round and soft. It stops no press.
class Spotlight : public Widget {
public:
    Colour dark{.08f, .13f, .29f, .6f};
    float radius = 20, soft = 24;  // the light ends that far outside
    void draw(Paint& paint, Box2 box, const Look& look) override;
    DESCRIBED
};
