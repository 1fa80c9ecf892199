#pragma once
// Lays out a text in a rectangle: markup, wrapping, alignment. All counts are characters, never bytes.
//   <color=#RRGGBB[AA]> <color=red> <size=25> <b> <i>, nested; <quad size=20 width=1.5> is one empty picture box.
// Markup that isn't closed or makes no sense shows as plain text. U+0336 strikes the character before it through.
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/describe.h"
#include "engine/screen/sprites.h"

ENUM(Across, Left, Middle, Right)
ENUM(Upright, Top, Middle, Bottom)
// What happens to a text that is larger than its rectangle: what doesn't fit is left out (the first line stays),
// it runs over the border, or its letters get smaller until it fits.
ENUM(Overflow, Clip, Over, Shrink)

struct TextStyle {
    float size = 22;
    Colour colour;
    bool bold = false, italic = false;
    bool markup = true;
    bool wrap = true;
    Overflow overflow = Overflow::Over;
    float smallest = 10;  // letter size at which shrinking stops
    float lineSpacing = 1;
    Across across = Across::Left;
    Upright upright = Upright::Top;
    bool operator==(const TextStyle&) const = default;
};

// The place of one character of the source text: as wide as the pen moves, as high as the letters' size, so that boxes
// of neighbouring lines never touch. Markup, line breaks and what was left out have no width. Code may recolour, move,
// strike or replace single ones, and add more.
struct TextQuad {
    Box2 box;                // from the lower left corner of the rectangle
    char32_t character = 0;  // 0 draws nothing
    Colour top, bottom;
    float size = 0;
    bool bold = false, italic = false;
    bool struck = false;
    Sprite picture;  // drawn in the box instead of the character
    bool empty() const { return box.low.x == box.high.x; }
};

struct TextLayout {
    std::vector<TextQuad> quads;  // one for every character, and one more where the text ends
    std::vector<int> lines;       // the first character of each line
    Vec2 size;                    // of the text itself
    float letterSize = 0;         // the style's, or less after shrinking
};

TextLayout layoutText(std::string_view text, const TextStyle& style, Vec2 rectangle);
Vec2 preferredSize(std::string_view text, const TextStyle& style, float width = 1e9f);  // wrapped at that width
