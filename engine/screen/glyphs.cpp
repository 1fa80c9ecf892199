/*
 * Looks up characters in four font files and turns them into pixels with FreeType. findGlyph hands
 * out a record at once and leaves the drawing to a helper; finishGlyphs waits for the helpers and
 * puts the pictures into the shared atlas, so a record has its place and measures only after that.
 * Opened faces and letter tables exist once per thread, while the bytes of the font files are
 * mapped once for all threads. The list of waiting glyphs has no lock: findGlyph and finishGlyphs
 * belong on one thread.
 */
#include "engine/screen/glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <array>
#include <deque>
#include <map>
#include <mutex>
#include <span>
#include <stdexcept>

#include "engine/base/helpers.h"
#include "engine/base/log.h"
#include "engine/screen/pixels.h"

namespace {
struct Font {
    const char* file;
    const char* package;
    FT_Face face = nullptr;
    bool tried = false;
};

// In the order in which a character is looked for. Opening one of the last two takes time and memory: only for names
// with characters that hardly anybody can read.
enum { kLetters, kEmoji, kRare, kRarest, kFonts };

// Signs that are wanted as pictures go by numbers of their own, in a range that stays private.
constexpr char32_t kAsEmoji = 0x100000;

// Of a whole file, for as long as the program runs: all threads read the same ones, so that they take memory once.
std::span<const FT_Byte> bytesOf(const char* file) {
    // Held through opening and mapping, so a second thread that wants the same file waits for the
    // finished result. The keys only point to the caller's text, which must live as long as the
    // map; the paths here are literals. A file that can't be read stays known as an empty span and
    // isn't tried again.
    static std::mutex lock;
    static std::map<std::string_view, std::span<const FT_Byte>> known;
    std::lock_guard hold(lock);
    auto [at, isNew] = known.try_emplace(file);
    const int handle = isNew ? open(file, O_RDONLY | O_CLOEXEC) : -1;
    if (handle < 0) return at->second;
    struct stat status;
    if (!fstat(handle, &status) && status.st_size > 0) {
        const size_t size = size_t(status.st_size);
        void* bytes = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, handle, 0);
        if (bytes != MAP_FAILED) at->second = {static_cast<const FT_Byte*>(bytes), size};
    }
    close(handle);
    return at->second;
}

struct Letter {  // what is known of a character at any size
    unsigned index = 0;
    // Below zero: not looked up yet.
    float advance = -1;
    uint8_t font = kLetters;
};

struct Fonts {
    FT_Library library = nullptr;
    std::array<Font, kFonts> all{{{"/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", "fonts-wqy-microhei"},
                                  {"/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf", "fonts-noto-color-emoji"},
                                  {"/usr/share/fonts/truetype/wqy/wqy-zenhei.ttc", "fonts-wqy-zenhei"},
                                  {"/usr/share/fonts/truetype/hanazono/HanaMinB.ttf", "fonts-hanazono"}}};
    // Pages of 256 characters, each made when first needed; 0x1100 of them cover every number
    // below 0x110000. U+2764 wanted as a picture is 0x102764: page 0x1027, slot 0x64.
    std::array<std::unique_ptr<std::array<Letter, 256>>, 0x1100> letters;

    Fonts() { FT_Init_FreeType(&library); }
    ~Fonts() { FT_Done_FreeType(library); }

    FT_Face open(int number) {
        Font& font = all[number];
        if (!font.tried) {
            // Set before the outcome is known, so a missing font is reported once per thread and
            // not for each character.
            font.tried = true;
            const std::span<const FT_Byte> bytes = bytesOf(font.file);
            if (bytes.empty() || FT_New_Memory_Face(library, bytes.data(), FT_Long(bytes.size()), 0, &font.face)) {
                font.face = nullptr;
                std::string message =
                    std::string("can't open the font ") + font.file + " of the package " + font.package;
                // find() falls back on this font for characters that none of them has; the others
                // may be missing.
                if (number == kLetters) throw std::runtime_error(message);
                logError(message);
            } else if (number == kEmoji) {
                // The pictures in this font have fixed sizes. Choosing one fills in the y_ppem by
                // which find() and drawEmoji() divide.
                FT_Select_Size(font.face, 0);
            }
        }
        return font.face;
    }

    const Letter& letter(char32_t c) {
        if (c >= 0x110000) c = 0xFFFD;
        auto& page = letters[c >> 8];
        if (!page) page = std::make_unique<std::array<Letter, 256>>();
        Letter& letter = (*page)[c & 255];
        if (letter.advance < 0) letter = find(c);
        return letter;
    }

    Letter find(char32_t c) {
        Letter found;
        const bool picture = c >= 0x1F000 && c < 0x20000, onlyPicture = c >= kAsEmoji;
        // 0 is the letters and 1 the emoji, so 'A' is looked for in the order 0, 1, 2, 3 and
        // U+1F600 in the order 1, 0, 2, 3.
        for (int font : {int(picture), int(!picture), int(kRare), int(kRarest)}) {
            if (font >= kRare && c < 0x2E80) break;  // no symbol is worth opening them
            if (onlyPicture && font != kEmoji) continue;
            FT_Face face = open(font);
            unsigned index = face ? FT_Get_Char_Index(face, onlyPicture ? c - kAsEmoji : c) : 0;
            if (!index) continue;
            found.index = index;
            found.font = uint8_t(font);
            break;
        }
        // If no font had the character, this is still index 0 of the letters: the frame for
        // missing ones, with an advance of its own.
        FT_Face face = open(found.font);
        if (found.font == kEmoji) {
            FT_Load_Glyph(face, found.index, FT_LOAD_BITMAP_METRICS_ONLY);
            // FreeType counts in 64ths of a pixel: 8704 are 136 pixels, which at a y_ppem of 100
            // make an advance of 1.36.
            found.advance = float(face->glyph->advance.x) / 64 / face->size->metrics.y_ppem;
        } else {
            FT_Fixed advance = 0;
            // Unscaled, in the font's own units, so the size that drawLetter() last set on this
            // face doesn't matter.
            FT_Get_Advance(face, found.index, FT_LOAD_NO_SCALE, &advance);
            found.advance = float(advance) / face->units_per_EM;
        }
        return found;
    }
};

Fonts& fonts() {  // the library wants a set of its own for each thread
    static thread_local Fonts fonts;
    return fonts;
}

// The same value in all four bytes is white premultiplied with its alpha: 0x80 gives 0x80808080.
uint32_t white(uint8_t alpha) { return alpha * 0x01010101u; }

GlyphPicture drawEmoji(FT_Face face, unsigned index, float size) {
    GlyphPicture picture;
    if (FT_Load_Glyph(face, index, FT_LOAD_COLOR) || face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return {};
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    picture.width = int(bitmap.width);
    picture.height = int(bitmap.rows);
    picture.left = face->glyph->bitmap_left;
    picture.top = face->glyph->bitmap_top;
    // The pixels stay as the font has them; shrinking is left to the caller. Size 25 at a y_ppem
    // of 100 gives .25.
    picture.scale = size / face->size->metrics.y_ppem;
    picture.pixels.resize(size_t(picture.width) * picture.height);
    for (int y = 0; y < picture.height; y++)
        for (int x = 0; x < picture.width; x++) {
            // Rows are pitch bytes apart, which may be more than the pixels need. The bytes come
            // as blue, green, red, alpha and leave with red lowest; FreeType has already
            // premultiplied them.
            const uint8_t* from = bitmap.buffer + y * bitmap.pitch + x * 4;
            picture.pixels[size_t(y) * picture.width + x] =
                uint32_t(from[2] | from[1] << 8 | from[0] << 16) | uint32_t(from[3]) << 24;
        }
    return picture;
}

GlyphPicture drawLetter(FT_Face face, unsigned index, const GlyphLook& look) {
    // In 64ths of a point, and at 72 dots per inch a point is a pixel: size 16.5 becomes 1056.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(look.size * 64)), 72, 72);
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT)) return {};
    FT_Outline& outline = face->glyph->outline;
    if (look.bold) {
        FT_Pos strength = FT_Pos(look.size * 64 / 24);
        FT_Outline_EmboldenXY(&outline, strength, strength);
        // Emboldening grows the outline to the right and upward; half of that back keeps the
        // letter centred.
        FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
    }
    if (look.italic) {
        // In 16.16 numbers, 0x3800 is .21875: a point 32 pixels above the baseline moves 7 to the
        // right, one on the baseline stays.
        const FT_Matrix slant{0x10000, 0x3800, 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    FT_Outline_Translate(&outline, look.shift * 16, 0);

    FT_Glyph glyph;
    if (FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (look.outline > 0) {
        FT_Stroker stroker;
        FT_Stroker_New(fonts().library, &stroker);
        FT_Stroker_Set(stroker, FT_Fixed(look.outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border alone, so the result is the letter made fatter, not a ring. The
        // old glyph is freed and the pointer replaced.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    GlyphPicture picture;
    // On success the bitmap takes the place of the outline in glyph, on failure the outline stays;
    // FT_Done_Glyph below frees whichever it is.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        picture.width = int(drawn->bitmap.width);
        picture.height = int(drawn->bitmap.rows);
        picture.left = drawn->left;
        picture.top = drawn->top;
        picture.pixels.reserve(size_t(picture.width) * picture.height);
        for (int y = 0; y < picture.height; y++)
            for (int x = 0; x < picture.width; x++)
                picture.pixels.push_back(white(drawn->bitmap.buffer[y * drawn->bitmap.pitch + x]));
    }
    FT_Done_Glyph(glyph);
    return picture;
}

// Glyphs by character and look, in one number.
uint64_t keyOf(char32_t c, const GlyphLook& look) {
    // Quarter steps: sizes 12 and 12.1 both become 48 and share the picture that was asked for
    // first. The limits keep each value inside its bits: 21 for the character, 11 for the size, 8
    // each for outline and blur, 2 for the shift.
    auto steps = [](float v, int most) { return uint64_t(clamp(std::round(v * 4), 0, float(most))); };
    return uint64_t(c) | steps(look.size, 2047) << 21 | steps(look.outline, 255) << 32 | steps(look.blur, 255) << 40 |
           uint64_t(look.shift & 3) << 48 | uint64_t(look.bold) << 50 | uint64_t(look.italic) << 51;
}

// The lowest 20 bits of the product depend on the character alone. Shifting them out lets size and
// style count as well.
struct KeyHash {
    size_t operator()(uint64_t key) const { return size_t((key * 0x9E3779B97F4A7C15u) >> 20); }
};

GlyphPicture drawForText(char32_t c, const GlyphLook& look) {
    GlyphPicture picture = drawGlyph(c, look);
    if (picture.pixels.empty()) return picture;
    if (isEmoji(c)) {
        int width = std::max(1, int(std::ceil(picture.width * picture.scale)));
        int height = std::max(1, int(std::ceil(picture.height * picture.scale)));
        std::vector<uint32_t> small(size_t(width) * height);
        stamp(small.data(), width, height, {picture.pixels.data(), picture.width, picture.height},
              {width * .5f, height * .5f}, picture.scale);
        picture.left = int(std::lround(picture.left * picture.scale));
        picture.top = int(std::lround(picture.top * picture.scale));
        picture.width = width;
        picture.height = height;
        picture.pixels = std::move(small);
        // findGlyph() sets coloured by the same condition; the two must stay alike.
        if (look.outline > 0 || look.blur > 0)  // only its shape lies behind it
            for (uint32_t& pixel : picture.pixels) pixel = white(uint8_t(pixel >> 24));
    }
    if (look.blur > 0) {
        int margin = blurMargin(look.blur);
        // Needs the old width and height, so it comes before they grow. With a margin of 3, 10 x
        // 12 pixels become 16 x 18, and the corner moves 3 to the left and 3 up.
        picture.pixels = blurred(picture.pixels, picture.width, picture.height, look.blur);
        picture.width += 2 * margin;
        picture.height += 2 * margin;
        picture.left -= margin;
        picture.top += margin;
    }
    return picture;
}

struct NewGlyph {
    Glyph& glyph;
    GlyphPicture picture;
};
// A deque, because helpers hold references to its elements while more are added at the end; a
// vector would move them.
std::deque<NewGlyph> newGlyphs;

void enter(Glyph& glyph, GlyphPicture& picture) {
    // Also for a picture without pixels, such as a space: it is finished, just without a place.
    glyph.isMade = true;
    if (picture.pixels.empty()) return;
    glyph.place = Atlas::shared().add(picture.width, picture.height, [&] { return std::move(picture.pixels); });
    glyph.left = float(picture.left);
    glyph.bottom = float(picture.top - picture.height);
    glyph.width = float(picture.width);
    glyph.height = float(picture.height);
}
}

float glyphAdvance(char32_t character) { return fonts().letter(character).advance; }
bool isEmoji(char32_t character) { return fonts().letter(character).font == kEmoji; }
bool hasGlyph(char32_t character) { return fonts().letter(character).index != 0; }
// The limit keeps the sum below 0x110000. A sign that the emoji font lacks comes back unchanged.
char32_t asEmoji(char32_t c) { return c < 0x10000 && !isEmoji(c) && isEmoji(c + kAsEmoji) ? c + kAsEmoji : c; }

GlyphPicture drawGlyph(char32_t character, const GlyphLook& look) {
    const Letter letter = fonts().letter(character);
    FT_Face face = fonts().open(letter.font);
    return letter.font == kEmoji ? drawEmoji(face, letter.index, look.size) : drawLetter(face, letter.index, look);
}

const Glyph& findGlyph(char32_t character, const GlyphLook& look) {
    static std::unordered_map<uint64_t, Glyph, KeyHash> known;
    static int generation = 0;
    // The places belong to the atlas as it was, so everything is forgotten when it starts again.
    // References handed out before end here.
    if (generation != Atlas::shared().generation()) {
        known.clear();
        generation = Atlas::shared().generation();
    }
    auto [at, isNew] = known.try_emplace(keyOf(character, look));
    Glyph& glyph = at->second;
    if (isNew) {
        glyph.coloured = isEmoji(character) && look.outline <= 0 && look.blur <= 0;
        NewGlyph& made = newGlyphs.emplace_back(NewGlyph{glyph, {}});
        // Character and look are copied, as the caller's may be gone when the helper runs; made
        // stays put until finishGlyphs() clears the list.
        Helpers::add([=, &made] { made.picture = drawForText(character, look); });
    }
    return glyph;
}

bool finishGlyphs(Helpers::Time until) {
    if (!Helpers::finish(until)) return false;
    for (auto& made : newGlyphs) enter(made.glyph, made.picture);
    // The function given to the atlas refers to the picture in newGlyphs, so the list is cleared
    // only when nothing is left with the helpers.
    Helpers::finish();
    newGlyphs.clear();
    return true;
}
