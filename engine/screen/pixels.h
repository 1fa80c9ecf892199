#pragma once
// Small pictures in plain memory: premultiplied pixels, red in the lowest byte, rows from the top.
#include <cstdint>
#include <vector>

#include "engine/base/math.h"

struct PixelView {
    const uint32_t* pixels;
    int width, height;
};

uint32_t packed(Colour colour);                             // premultiplied; each part cut to 0..1
void lay(uint32_t& pixel, Colour colour, float cover = 1);  // over what is there

// How much of the pixel around a point lies in a box with round corners.
float coverOfBox(Vec2 point, Box2 box, float radius);

// Lays a picture over another, its middle at the given point (in pixels, y downward), scaled well also far down.
void stamp(uint32_t* target, int width, int height, PixelView picture, Vec2 middle, float scale, float degrees = 0,
           bool mirrored = false, Colour tint = {});

// Both count the blur as style sheets do: twice the spread. The result is larger by the margin on all sides.
int blurMargin(float blur);
std::vector<uint32_t> blurred(const std::vector<uint32_t>& pixels, int width, int height, float blur);
