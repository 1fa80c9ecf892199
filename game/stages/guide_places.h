#pragma once
// Where a guide's finger, its words and the way out of it stand, so that they hide nothing that is read meanwhile. All
// boxes count from the middle of the screen.
#include <vector>

#include "engine/base/math.h"

struct KeptFree {
    Box2 box;
    float worth;  // of each point that would be hidden
    static constexpr float kNever = 1000;
};

struct GuidePlaces {
    Vec2 finger, words;
    Vec2 way;  // from the thing to the finger
    float turn = 0;
};
GuidePlaces placesBeside(Box2 thing, Vec2 words, const std::vector<KeptFree>& kept);
Vec2 placeToSkip(Vec2 size, const std::vector<KeptFree>& kept);

inline Box2 boxAround(Vec2 middle, Vec2 size) { return {middle - size * .5f, middle + size * .5f}; }
