#pragma once
// Turns shapes into the triangles of a Paint. Outlines are points in the current reference points, clockwise.
#include <span>

#include "engine/screen/atlas.h"
#include "engine/screen/paint.h"

struct Outline {
    int count = 0;
    Vec2 points[192];
    void add(Vec2 p) { if (count < 192) points[count++] = p; }
    operator std::span<const Vec2>() const { return {points, size_t(count)}; }
};
int arcSteps(float radius);  // how many pieces make a quarter of a circle look round, for a radius in pixels
// Starts at the right end of the upper side. Equal steps give points that match one by one.
Outline outlineOf(Box2 box, const Corners& radius, int steps);
Outline cutTo(const Outline& outline, Box2 box, Shown shown);

// What a shape is filled with: a gradient over a box, times a picture that covers another box.
struct Skin {
    Colour top, bottom;
    Box2 span;
    bool across = false;
    float grey = 0;

    bool textured = false;
    uint8_t page = 0;
    Box2 over, part;  // part.low is the texture's place at the lower left corner of `over`

    static Skin plain(Colour colour) { return {colour, colour}; }
    void cover(Box2 box, AtlasPlace place);
};

class Brush {
public:
    explicit Brush(Paint& p) : paint(p), to(p.now.transform) {}

    bool upright() const;        // neither turned nor scaled: whole pixels make everything crisp
    float pictureScale() const;  // the pixels a point at which letters and icons are made
    Box2 snapped(Box2 box) const;
    Box2 pixels(Box2 box) const;  // around it
    bool start(Box2 box, TextureId texture = 0);  // before each shape; false: it can't be seen

    void fill(std::span<const Vec2> outline, const Skin& skin, bool fromFirst = false);  // convex, or seen from the first
    void ring(std::span<const Vec2> outer, std::span<const Vec2> inner, const Skin& skin);
    void quad(Box2 box, const Skin& skin);
    void quad(const Vec2 (&pixels)[4], const Box2& part, uint8_t page, uint32_t top, uint32_t bottom, uint8_t grey);
    void shadow(Box2 box, const Corners& radius, const Shadow& shadow, bool hidesMiddle);
    void dashes(Box2 box, const Corners& radius, float width, Colour colour);

private:
    uint32_t colourAt(const Skin& skin, Vec2 point) const;
    uint32_t vertex(Vec2 pixel, Vec2 point, const Skin& skin, uint32_t colour);
    void triangle(uint32_t a, uint32_t b, uint32_t c);

    Paint& paint;
    const Affine to;
};
