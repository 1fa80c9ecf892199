// Puts a sprite together in plain memory: the tile, then the marks on it.
#include "engine/base/helpers.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/pixels.h"
#include "engine/screen/signs.h"
#include "engine/screen/sprite_data.h"
#include "engine/world/still.h"

static float cover(Vec2 p, Box2 box, const Corners& corners, float scale) {
    Vec2 middle = box.middle();
    float radius = p.x < middle.x ? (p.y < middle.y ? corners.bottomLeft : corners.topLeft)
                                  : (p.y < middle.y ? corners.bottomRight : corners.topRight);
    return coverOfBox(p, box, radius * scale);
}

static void drawBox(std::vector<uint32_t>& target, int width, int height, Box2 whole, const BoxStyle& style,
                    float scale) {
    const Box2 face{whole.low + Vec2{0, style.edge * scale}, whole.high};
    const float border = style.border * scale;
    const Box2 inside{face.low + Vec2{border, border}, face.high - Vec2{border, border}};
    const Corners innerRadius = style.radius.shrunk(style.border);
    const int left = std::max(0, int(whole.low.x)), right = std::min(width, int(std::ceil(whole.high.x)));
    const int top = std::max(0, height - int(std::ceil(whole.high.y)));
    const int bottom = std::min(height, height - int(whole.low.y));
    // Most of a box is neither edge nor corner nor border: there a whole row has one colour.
    const float round = style.radius.largest() * scale + 1;
    const Box2 plain{{inside.low.x + 1, inside.low.y + round}, {inside.high.x - 1, inside.high.y - round}};
    const bool isPlain = !style.across && plain.low.x < plain.high.x;
    for (int y = top; y < bottom; y++)
        for (int x = left; x < right; x++) {
            const Vec2 p{x + .5f, height - y - .5f};
            uint32_t& pixel = target[size_t(y) * width + x];
            if (isPlain && plain.contains(p)) {
                const Colour colour = mix(style.top, style.bottom, clamp01((face.high.y - p.y) / face.size().y));
                const int until = std::clamp(int(plain.high.x), x + 1, right);
                if (colour.a >= 1) std::fill(&pixel, &pixel + (until - x), packed(colour));
                else
                    for (uint32_t* at = &pixel; at < &pixel + (until - x); at++) {
                        if (style.edge > 0) lay(*at, style.bottom, 1), lay(*at, style.edgeColour, 1);
                        lay(*at, colour, 1);
                    }
                x = until - 1;
                continue;
            }
            if (style.edge > 0) {
                const float edge = cover(p, whole, style.radius, scale);
                lay(pixel, style.bottom, edge);
                lay(pixel, style.edgeColour, edge);
            }
            const float along =
                clamp01(style.across ? (p.x - face.low.x) / face.size().x : (face.high.y - p.y) / face.size().y);
            const float covered = cover(p, face, style.radius, scale);
            lay(pixel, mix(style.top, style.bottom, along), covered);
            if (border > 0)
                lay(pixel, style.borderColour, std::max(0.f, covered - cover(p, inside, innerRadius, scale)));
        }
}

// A small blur of a mark's shape below it, made solid by `strength`.
struct Rim {
    Colour colour;
    float blur, strength, drop = 0;  // blur and drop in parts of the mark's side
};
static void layRim(std::vector<uint32_t>& target, int width, int height, float side, const Rim& rim, auto&& stampOn) {
    std::vector<uint32_t> shape(target.size());
    stampOn(shape, Vec2{0, side * rim.drop}, Colour{});
    const float blur = side * rim.blur;
    const int margin = blurMargin(blur);
    shape = blurred(shape, width, height, blur);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            const uint32_t soft = shape[size_t(y + margin) * (width + 2 * margin) + x + margin] & 255;
            if (soft) lay(target[size_t(y) * width + x], rim.colour, std::min(1.f, float(soft) / 255 * rim.strength));
        }
}

static void drawMark(std::vector<uint32_t>& target, int width, int height, const SpriteData& sprite,
                     const SpriteMark& mark) {
    PixelView own{sprite.picture.data(), sprite.width, sprite.height};
    const float side = std::min(width, height) * mark.size;
    const bool emoji = isEmoji(mark.character);
    GlyphPicture glyph;
    if (const int whole = std::max(1, int(side + .5f)); mark.sign)
        glyph = {.width = whole, .height = whole, .pixels = mark.sign->draw(whole)};
    else if (mark.character) glyph = drawGlyph(mark.character, {.size = side, .bold = !emoji});
    const bool isOwn = !mark.sign && !mark.character;
    if (!isOwn) own = {glyph.pixels.data(), glyph.width, glyph.height};
    if (isOwn ? sprite.picture.empty() : glyph.pixels.empty()) return;
    Vec2 middle{width * mark.middle.x, height * (1 - mark.middle.y)};
    // Emoji come in one size and fill their picture; letters are drawn at the wanted size and placed by their ink.
    const bool isLetter = !isOwn && !emoji;  // or a sign: made in the wanted size, and white
    const float scale =
        isLetter ? 1 : side / float(emoji ? std::max(own.width, own.height) : std::min(own.width, own.height));
    if (isLetter && mark.turn == 0)
        middle = {std::round(middle.x - own.width * .5f) + own.width * .5f,
                  std::round(middle.y - own.height * .5f) + own.height * .5f};
    auto stampOn = [&](std::vector<uint32_t>& on, Vec2 aside, Colour tint) {
        stamp(on.data(), width, height, own, middle + aside, scale, mark.turn, mark.mirrored, tint);
    };
    const Colour white, navy{.11f, .17f, .35f, 1};
    if (mark.rimmed) layRim(target, width, height, side, {isLetter ? navy : white, .12f, 4.25f}, stampOn);
    else if (isOwn && !sprite.isWhole)
        layRim(target, width, height, side, {navy.withAlpha(.55f), .06f, 1.8f, .025f}, stampOn);
    stampOn(target, {}, mark.tint);
}

static std::vector<uint32_t> composed(const SpriteData& sprite, int width, int height, float pixelsPerPoint) {
    std::vector<uint32_t> result(size_t(width) * height);
    if (sprite.tile) {
        float shrunk = std::min({1.f, width / pixelsPerPoint / sprite.size.x, height / pixelsPerPoint / sprite.size.y});
        drawBox(result, width, height, {{0, 0}, {float(width), float(height)}}, *sprite.tile, shrunk * pixelsPerPoint);
    }
    for (const SpriteShape& shape : sprite.shapes) {
        const Vec2 scale{width / sprite.size.x, height / sprite.size.y};
        const Vec2 low = shape.at * scale;
        drawBox(result, width, height, {low, low + shape.size * scale}, shape.style, std::min(scale.x, scale.y));
    }
    if (!sprite.picture.empty() && sprite.marks.empty()) {  // fills the place, what is too much is cut off evenly
        float scale = std::max(float(width) / sprite.width, float(height) / sprite.height);
        stamp(result.data(), width, height, {sprite.picture.data(), sprite.width, sprite.height},
              {width * .5f, height * .5f}, scale);
    }
    for (const SpriteMark& mark : sprite.marks) drawMark(result, width, height, sprite, mark);
    return result;
}

const Sign* SpriteData::plainSign() const {
    const bool isPlain = marks.size() == 1 && marks[0].tint == Colour() && !tile && shapes.empty();
    return isPlain ? marks[0].sign.get() : nullptr;
}

// Sizes that change all the time, as in a growing panel, must not fill the atlas: from the eighth on the longer side is
// rounded up in large steps.
static void roundUp(int& width, int& height) {
    const int side = std::max(width, height);
    int step = 16;
    while (step < side) step *= 2;
    if (side <= step * 3 / 4) step = step * 3 / 4;
    step = std::min(step, Atlas::kLargest);
    width = std::max(1, width * step / side);
    height = std::max(1, height * step / side);
}

// Emoji don't get any sharper beyond that: the renderer can enlarge them, too.
static float sharpestSide(const SpriteData& sprite) {
    constexpr float kAny = 1e6f;
    if (sprite.tile || !sprite.shapes.empty() || !sprite.picture.empty() || sprite.marks.empty()) return kAny;
    float side = 1;
    for (const SpriteMark& mark : sprite.marks) {
        if (mark.rimmed || !isEmoji(mark.character)) return kAny;
        side = std::max(side, kEmojiSide / mark.size);
    }
    return side;
}

// Pictures are needed for each size in which they are shown, and again when the atlas begins anew. Of those that can be
// drawn again only the latest are kept. One picture does for all sizes that aren't much larger.
bool SpriteData::drawFor(int side) const {
    constexpr size_t kKept = 64, kAtOnce = 16;
    constexpr int kSide = 192, kLargest = 768;
    int wanted = kSide;
    while (wanted < side && wanted < kLargest) wanted *= 2;
    const bool isDrawn = !picture.empty() && wanted <= drawnFor;
    if (!isDrawn && stillsLeft-- <= 0) return false;
    static std::vector<const SpriteData*> latest;
    std::erase(latest, this);
    latest.push_back(this);
    if (latest.size() > kKept) {
        Helpers::finish();  // who may just be reading them
        for (size_t i = 0; i < kAtOnce; i++)
            if (latest[i]->draw) std::vector<uint32_t>().swap(latest[i]->picture);
        latest.erase(latest.begin(), latest.begin() + kAtOnce);
    }
    if (isDrawn) return true;
    Pixels pixels = draw(wanted);
    if (pixels.rgba.empty()) return true;
    if (!picture.empty()) Helpers::finish();  // who may just be reading the smaller one
    take(pixels);
    drawnFor = std::min(width, height) < wanted ? kLargest : wanted;  // some have one size only
    return true;
}

AtlasPlace SpriteData::place(int pixelWidth, int pixelHeight, float pixelsPerPoint) const {
    Atlas& atlas = Atlas::shared();
    if (generation != atlas.generation()) {
        made.clear();
        generation = atlas.generation();
    }
    const float enlarged = std::max({1.f, float(std::max(pixelWidth, pixelHeight)) / Atlas::kLargest,
                                     float(std::min(pixelWidth, pixelHeight)) / sharpestSide(*this)});
    pixelWidth = std::max(int(float(pixelWidth) / enlarged), 1);  // it is shown larger than it is made
    pixelHeight = std::max(int(float(pixelHeight) / enlarged), 1);
    auto find = [&] {
        return std::find_if(made.begin(), made.end(),
                            [&](const Made& m) { return m.width == pixelWidth && m.height == pixelHeight; });
    };
    auto found = find();
    if (found == made.end() && made.size() >= 8) {
        roundUp(pixelWidth, pixelHeight);
        found = find();
    }
    if (found != made.end() && !found->old) return found->place;
    // Else it shows what there is, and follows in the next frame.
    const bool isReady = !draw || drawFor(std::min(pixelWidth, pixelHeight));
    auto compose = [=, this] { return composed(*this, pixelWidth, pixelHeight, pixelsPerPoint); };
    if (found != made.end()) {
        if (isReady) atlas.replace(found->place, compose);
        found->old = !isReady;
        return found->place;
    }
    made.push_back({pixelWidth, pixelHeight, atlas.add(pixelWidth, pixelHeight, compose), !isReady});
    return made.back().place;
}
