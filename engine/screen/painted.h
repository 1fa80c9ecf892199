#pragma once
// What a recorded Paint hands to the renderer: triangles in real pixels, y upward from the bottom left corner.
#include <cstdint>
#include <vector>

#include "engine/base/math.h"

struct PaintedVertex {
    float x, y;
    float u, v;       // in the page, or in the batch's own texture
    uint32_t colour;  // premultiplied, red in the lowest byte
    uint8_t page;     // of the atlas
    uint8_t grey;     // 255: no colour left
    uint16_t unused;
};

constexpr Box2 kEverywhere{{-1e9f, -1e9f}, {1e9f, 1e9f}};

// Triangles that are drawn in one go.
struct PaintedBatch {
    uint32_t firstIndex = 0, indexCount = 0;
    unsigned texture = 0;  // 0: the atlas
    bool plain = false;    // no texture at all, which makes large areas cheaper
    Box2 clip;             // whole pixels
    Box2 mask;             // its corners are round if the radius isn't 0
    float maskRadius = 0;
    Box2 solid = kEverywhere;  // what is outside gets paler over as many pixels as `paling`
    float paling = 0;
};

// From this index on, until the next part begins, everything was painted by one object.
struct PaintedPart {
    const void* by;
    int order;  // of its panel
    uint32_t firstIndex;
};

struct Painted {
    Vec2 size;
    std::vector<PaintedVertex> vertices;
    std::vector<uint32_t> indices;
    std::vector<PaintedBatch> batches;
    std::vector<PaintedPart> parts;
};
