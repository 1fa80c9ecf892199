#pragma once
// Single letters and emoji as pictures, made when first asked for. Letters come from the game's fonts, rare ones from
// larger fonts that are opened only then. Sizes are pixels; 1 is the height of a Chinese character.
#include <cstdint>
#include <vector>

#include "engine/base/helpers.h"
#include "engine/base/math.h"
#include "engine/screen/atlas.h"

constexpr float kLineHeight = 1.172f;  // of a letter size
constexpr float kBaseline = .15f;      // of a letter size, above the lower edge of the letter's box

float glyphAdvance(char32_t character);  // how far the pen moves, for letter size 1
bool isEmoji(char32_t character);        // drawn from the emoji font, in its own colours
bool hasGlyph(char32_t character);       // otherwise it shows as an empty frame
// Some signs exist as a letter and as a picture, such as U+2764. This gives the picture, where U+FE0F asks for it.
char32_t asEmoji(char32_t character);

struct GlyphLook {
    float size = 0;
    bool bold = false, italic = false;
    float outline = 0;  // made fatter by that much on every side, for what lies behind the letter
    float blur = 0;
    int shift = 0;  // to the right by that many quarter pixels
};

struct Glyph {
    AtlasPlace place;
    float left = 0, bottom = 0;  // from the pen on the baseline to the picture's corner, y upward
    float width = 0, height = 0;
    bool coloured = false;
    bool isMade = false;
};
// Good until the atlas starts again. Other processors draw new ones; what draws nothing has no place then.
const Glyph& findGlyph(char32_t character, const GlyphLook& look);
// Waits for them, and for all icons; false: the time came before.
bool finishGlyphs(Helpers::Time until = Helpers::Time::max());

constexpr int kEmojiSide = 136;  // pixels of their largest and only size

// One letter or emoji in its own pixels, premultiplied, rows from the top: for composing sprites.
struct GlyphPicture {
    int width = 0, height = 0;
    int left = 0, top = 0;  // from the pen on the baseline to the upper left corner, y upward
    float scale = 1;        // pixels wanted for one pixel here: emoji come in one size only
    std::vector<uint32_t> pixels;
};
GlyphPicture drawGlyph(char32_t character, const GlyphLook& look);
