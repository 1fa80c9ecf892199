#pragma once
// The outlines of round boxes, whole or in part, as points in clockwise order.
#include <span>

#include "engine/screen/paint.h"

struct Outline {
    int count = 0;
    Vec2 points[192];
    void add(Vec2 p) {
        if (count < 192) points[count++] = p;
    }
    operator std::span<const Vec2>() const { return {points, size_t(count)}; }
};
int arcSteps(float radius);  // how many pieces make a quarter of a circle look round, for a radius in pixels
// Starts at the right end of the upper side. Equal steps give points that match one by one.
Outline outlineOf(Box2 box, const Corners& radius, int steps);
Outline cutTo(const Outline& outline, Box2 box, Shown shown);
Outline common(Outline a, const Outline& b);  // the part that lies in both
