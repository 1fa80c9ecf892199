#pragma once
// What a sprite is made of. It is put together at the size in which it is shown and kept in the atlas.
#include <optional>

#include "engine/screen/atlas.h"
#include "engine/screen/paint.h"
#include "engine/screen/sprites.h"

struct Sign;

struct SpriteMark {  // a sign, or an emoji or a letter of the font; none of them: the sprite's own picture
    char32_t character = 0;
    std::shared_ptr<const Sign> sign;
    float size = 1;  // of the sprite's shorter side
    Vec2 middle{.5f, .5f};
    float turn = 0;  // degrees, clockwise
    bool mirrored = false;
    Colour tint;
    bool rimmed = false;  // to stand out from what lies below
};

struct SpriteShape {  // on the tile, below the marks
    Vec2 at, size;    // its lower left corner, in the sprite's native size
    BoxStyle style;
};

struct SpriteData {
    std::string name;
    Vec2 size{64, 64};
    std::optional<BoxStyle> tile;
    std::vector<SpriteShape> shapes;
    std::vector<SpriteMark> marks;
    mutable int width = 0, height = 0;
    mutable std::vector<uint32_t> picture;  // of one made at run time, or rendered
    std::function<Pixels(int side)> draw;   // of one that is drawn when it is seen
    mutable int drawnFor = 0;               // that side
    bool isWhole = false;                   // the picture fills the place, it is no icon on it
    void take(const Pixels& pixels) const;
    bool drawFor(int side) const;  // false: there is no time left in this frame

    // A tile without anything on it is painted as a box: its corners stay as they are at any size.
    bool isBox() const { return tile && shapes.empty() && marks.empty() && picture.empty() && !draw; }
    // The sign that it is, if it has nothing else and no colour of its own.
    const Sign* plainSign() const;
    AtlasPlace place(int pixelWidth, int pixelHeight, float pixelsPerPoint) const;

    struct Made {
        int width, height;
        AtlasPlace place;
        bool old;
    };
    mutable std::vector<Made> made;
    mutable int generation = -1;
};
