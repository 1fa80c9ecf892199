#pragma once
// Turns shapes into the triangles of a Paint.
#include <span>

#include "engine/screen/atlas.h"
#include "engine/screen/paint.h"

inline Box2 grown(Box2 box, float by) { return {box.low - Vec2{by, by}, box.high + Vec2{by, by}}; }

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
    bool fillsScreen(Box2 box) const;
    bool isLarge(Box2 box) const;
    // Before each shape; false: it can't be seen. Plain ones are drawn without any texture, which pays for large ones.
    bool start(Box2 box, TextureId texture = 0, bool plain = false);

    void quad(Box2 box, const Skin& skin);
    void letter(const Paint::Letter& letter);
    void rounded(Box2 box, const Corners& radius, const Skin& skin, float below = 1e9f);  // only what lies below that
    void part(Box2 box, const Corners& radius, Shown shown, const Skin& skin);
    bool bar(Box2 box, const Corners& radius, Shown shown, Skin skin);  // with a round end; false: it isn't a bar
    void border(Box2 box, const Corners& radius, float width, const Skin& skin);
    void dashes(Box2 box, const Corners& radius, float width, const Skin& skin);
    void shadow(Box2 box, const Corners& radius, const Shadow& shadow, bool shinesThrough);
    void around(Box2 hole, float radius, float soft, Colour colour);
    // What sticks out below a see-through face
    void edge(Box2 box, Box2 face, const Corners& radius, const Skin& skin);

private:
    struct Corner;
    const Corner& corner(float radius, float border, float blur = 0);  // in pixels
    // But for the hidden parts
    void patch(Box2 box, const Corner& corner, const Skin& skin, std::initializer_list<Box2> hidden);
    static constexpr int kMostHidden = 3;
    // Of a convex shape, or of one that the first point sees all of.
    void fill(std::span<const Vec2> outline, const Skin& skin, bool fromFirst = false);
    void ring(std::span<const Vec2> outer, std::span<const Vec2> inner, const Skin& skin);
    uint32_t colourAt(const Skin& skin, Vec2 point) const;
    uint32_t vertex(Vec2 pixel, Vec2 point, const Skin& skin, uint32_t colour);
    void triangle(uint32_t a, uint32_t b, uint32_t c);

    Paint& paint;
    const Affine to;
    bool plain = false;  // what start() said last
};
