#pragma once
// A Paint records what one frame of the screen shows; the renderer turns it into pixels.
// Places are reference points, y upward, from the bottom left corner. Later calls lie over earlier ones.
#include <cstdint>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/describe.h"
#include "engine/screen/painted.h"

class Sprite;
struct Glyph;
struct TextLayout;

// A flat transform: where the two axes and the origin go.
struct Affine {
    Vec2 x{1, 0}, y{0, 1}, origin;
    bool operator==(const Affine&) const = default;
    Vec2 operator*(Vec2 p) const { return x * p.x + y * p.y + origin; }
    Affine operator*(const Affine& o) const { return {x * o.x.x + y * o.x.y, x * o.y.x + y * o.y.y, *this * o.origin}; }
    Affine inverse() const;  // of one that is flat in a direction: all zero

    // Scaled, turned in space and put down at a place. A card turned about y gets narrower, beyond 90 degrees mirrored.
    static Affine place(Vec2 at, Quat turn = {}, Vec2 scale = {1, 1});
};

struct Corners {
    float topLeft = 0, topRight = 0, bottomRight = 0, bottomLeft = 0;
    Corners() = default;
    Corners(float all) : topLeft(all), topRight(all), bottomRight(all), bottomLeft(all) {}
    Corners(float tl, float tr, float br, float bl) : topLeft(tl), topRight(tr), bottomRight(br), bottomLeft(bl) {}
    Corners shrunk(float by) const;  // those of a box that lies that far inside
    float largest() const;
    bool even() const { return topLeft == topRight && topRight == bottomRight && bottomRight == bottomLeft; }
};

// How much of a shape shows. Bars grow from a side and keep round ends; cooldowns turn from twelve o'clock.
ENUM(Fill, FromLeft, FromRight, FromBottom, FromTop, Clockwise, Counterclockwise)
struct Shown {
    Fill fill = Fill::FromLeft;
    float amount = 1;  // 0 to 1
};

struct Shadow {
    Vec2 offset;
    float blur = 0;  // 0: a hard copy
    Colour colour{0, 0, 0, 0};
};

struct BoxStyle {
    Colour top, bottom;   // a gradient; set both for one colour
    bool across = false;  // the gradient runs from left (`top`) to right (`bottom`)
    Corners radius;       // cut to half the box: a large one makes pills and circles
    float border = 0;     // inside the box
    Colour borderColour;
    bool dashed = false;              // the border
    float edge = 0;                   // height of the darker lower edge, inside the box: the face ends above it
    Colour edgeColour{0, 0, 0, .2f};  // laid over `bottom`
    Shadow shadow;
    Shown shown;
    float grey = 0;

    BoxStyle() = default;
    BoxStyle(Colour colour, Corners r = 0) : top(colour), bottom(colour), radius(r) {}
    BoxStyle(Colour t, Colour b, Corners r = 0) : top(t), bottom(b), radius(r) {}
};

struct ImageStyle {
    Colour tint;
    float grey = 0;  // 1: no colour left
    Corners radius;
    Shown shown;
    bool mirrored = false;
};

// How a text looks beyond its own colours: gold titles, outlined numbers, readable words on pictures.
struct TextEffect {
    bool gradient = false;  // from the top to the bottom of each letter, instead of the text's colours
    Colour top, bottom;
    float outline = 0;
    Colour outlineColour{0, 0, 0, 1};
    float edge = 0;  // a solid lower edge as on buttons
    Colour edgeColour;
    Shadow shadow;
};

// A texture that the renderer knows by number, such as a figure drawn for a panel. Rows count from the top.
using TextureId = unsigned;

class Paint {
public:
    // Starts a new frame, keeping the memory. Shapes and glyphs are made sharp for that many real pixels a point.
    void begin(Vec2 screenSize, float pixelsPerPoint = 1);
    ~Paint();
    // New letters and icons are drawn by other processors meanwhile: this waits for them. If they take longer than
    // that, what was painted before shows once more as a whole, and they go on in the next frame.
    void finish(float seconds = INFINITY);

    void box(Box2 box, const BoxStyle& style);
    // Icons keep their proportions, photos are cut to fill the box, corners of plain tiles keep their size.
    void image(const Sprite& sprite, Box2 box, const ImageStyle& style = {});
    void texture(TextureId texture, Box2 box, const ImageStyle& style = {}, Box2 part = {{0, 1}, {1, 0}});
    void text(const TextLayout& text, Vec2 lowerLeft, const TextEffect& effect = {});

    void beginPart(const void* by, int order) { out.parts.push_back({by, order, uint32_t(out.indices.size())}); }
    // What was painted before, paler and scaled about the middle of the screen
    void repeat(const Painted& before, float alpha, float size);

    // What these set holds for all that is painted until the surrounding Scope ends.
    void transform(const Affine& local);
    void fade(float alpha);
    void clip(Box2 box, float radius = 0);
    void paleBeyond(Box2 solid, float width);  // nothing is left at that distance
    bool visible(Box2 box) const;              // false: nothing painted there would show

    class Scope {
    public:
        explicit Scope(Paint& p) : paint(p), depth(p.saved.size()) { p.saved.push_back(p.now); }
        ~Scope() { paint.now = paint.saved[depth], paint.saved.resize(depth); }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        Paint& paint;
        size_t depth;
    };

    const Painted& painted() const { return out; }
    bool hidesWorld() const { return isFull; }        // a solid box covers the whole screen, as while loading
    bool isRepeated() const { return repeated > 0; }  // it is what was painted before: the atlas isn't ready

private:
    struct State {
        Affine transform;  // from the current points to pixels
        float alpha = 1;
        Box2 clip;
        Box2 mask;
        float maskRadius = 0;
        Box2 solid = kEverywhere;
        float paling = 0;
    };
    friend class Brush;
    struct Letter {
        const Glyph* glyph;
        Vec2 pen, right, up;
        float size;
        Colour top, bottom;
    };
    struct LateLetter {
        Letter letter;
        uint32_t firstVertex;
    };
    void place(const Letter& letter, uint32_t firstVertex);
    std::vector<LateLetter> late;  // whose size isn't known yet
    State now;
    std::vector<State> saved;
    float scale = 1;  // pixels a point, before any transform
    Painted out, before;
    bool isFull = false, wasFull = false;
    int repeated = 0;  // frames, one after the other
    int atlas = -1;    // its generation when `before` was painted
};
