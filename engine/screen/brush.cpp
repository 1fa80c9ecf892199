#include "engine/screen/brush.h"

#include "engine/screen/glyphs.h"
#include "engine/screen/pixels.h"

static float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
static bool overlap(const Box2& a, const Box2& b) {
    return a.low.x < b.high.x && b.low.x < a.high.x && a.low.y < b.high.y && b.low.y < a.high.y;
}
static bool holds(const Box2& a, const Box2& b) {
    return a.low.x <= b.low.x && a.low.y <= b.low.y && a.high.x >= b.high.x && a.high.y >= b.high.y;
}

void Skin::cover(Box2 box, AtlasPlace place) {
    constexpr float texel = 1.f / Atlas::kSide;
    textured = true;
    page = place.page;
    over = box;
    part = {{place.x * texel, (place.y + place.height) * texel}, {(place.x + place.width) * texel, place.y * texel}};
}

// ---- Where it goes ------------------------------------------------------------------------------------------------

bool Brush::upright() const {
    const float close = paint.scale * 1e-4f;
    return std::abs(to.x.x - paint.scale) < close && std::abs(to.y.y - paint.scale) < close &&
           std::abs(to.x.y) < close && std::abs(to.y.x) < close;
}

// Something that grows or shrinks keeps its pictures: new ones for every frame would take time and fill the atlas.
float Brush::pictureScale() const {
    const float stretch = std::max(to.x.length(), to.y.length()) / paint.scale;
    return stretch < 1.2f ? paint.scale : paint.scale * std::exp2(std::min(std::ceil(std::log2(stretch / 1.2f)), 2.f));
}

Box2 Brush::snapped(Box2 box) const {
    if (!upright()) return box;
    auto snap = [&](Vec2 p) {
        Vec2 pixel = to * p;
        return (Vec2{std::floor(pixel.x + .5f), std::floor(pixel.y + .5f)} - to.origin) / paint.scale;
    };
    return {snap(box.low), snap(box.high)};
}

Box2 Brush::pixels(Box2 box) const {
    const Vec2 a = to * box.low, b = to * Vec2{box.high.x, box.low.y}, c = to * box.high,
               d = to * Vec2{box.low.x, box.high.y};
    return {{std::min({a.x, b.x, c.x, d.x}), std::min({a.y, b.y, c.y, d.y})},
            {std::max({a.x, b.x, c.x, d.x}), std::max({a.y, b.y, c.y, d.y})}};
}

bool Brush::fillsScreen(Box2 box) const {
    const Box2 screen{{0, 0}, paint.out.size};
    return upright() && holds(pixels(box), screen) && holds(paint.now.clip, screen) && !paint.now.maskRadius &&
           !paint.now.paling;
}

bool Brush::isLarge(Box2 box) const {  // worth a batch of its own
    const Vec2 size = pixels(box).size();
    return size.x * size.y > 40000;
}

// What lies fully inside the clip needs none, so that a list of many rows stays in one batch.
bool Brush::start(Box2 box, TextureId texture, bool isPlain) {
    plain = isPlain;
    const Paint::State& now = paint.now;
    const Box2 around = grown(pixels(box), 1);
    if (now.alpha <= 0 || !overlap(around, now.clip)) return false;
    auto free = [&](const auto& limits) {
        return holds(limits.clip, around) && holds(limits.solid, around) &&
               (limits.maskRadius == 0 || holds(grown(limits.mask, -.3f * limits.maskRadius), around));
    };
    const bool isFree = free(now);
    auto& batches = paint.out.batches;
    if (!batches.empty()) {
        const PaintedBatch& b = batches.back();
        bool same = b.clip == now.clip && b.solid == now.solid && b.maskRadius == now.maskRadius &&
                    (b.maskRadius == 0 || b.mask == now.mask);
        if (b.texture == texture && b.plain == plain && (same || (isFree && free(b)))) return true;
    }
    PaintedBatch next{.firstIndex = uint32_t(paint.out.indices.size()), .texture = texture, .plain = plain};
    if (isFree) next.clip = {{0, 0}, paint.out.size};
    else {
        next.clip = now.clip;
        next.mask = now.mask;
        next.maskRadius = now.maskRadius;
        next.solid = now.solid;
        next.paling = now.paling;
    }
    batches.push_back(next);
    return true;
}

// ---- Triangles ----------------------------------------------------------------------------------------------------

uint32_t Brush::colourAt(const Skin& skin, Vec2 p) const {
    Colour c = skin.top;
    if (skin.top != skin.bottom) {
        float along = skin.across ? (p.x - skin.span.low.x) / (skin.span.high.x - skin.span.low.x)
                                  : (skin.span.high.y - p.y) / (skin.span.high.y - skin.span.low.y);
        c = mix(skin.top, skin.bottom, clamp01(along));
    }
    return packed(c.withAlpha(c.a * paint.now.alpha));
}

uint32_t Brush::vertex(Vec2 pixel, Vec2 point, const Skin& skin, uint32_t colour) {
    constexpr float white = 2.5f / Atlas::kSide;
    Vec2 uv{white, white};
    if (skin.textured) {
        const Vec2 from = point - skin.over.low, size = skin.over.size();
        uv = skin.part.low + skin.part.size() * Vec2{from.x / size.x, from.y / size.y};
    }
    paint.out.vertices.push_back({pixel.x, pixel.y, uv.x, uv.y, colour, skin.page, uint8_t(skin.grey * 255)});
    return uint32_t(paint.out.vertices.size() - 1);
}

void Brush::triangle(uint32_t a, uint32_t b, uint32_t c) {
    paint.out.indices.insert(paint.out.indices.end(), {a, b, c});
    paint.out.batches.back().indexCount += 3;
}

// Directions out of a shape, such that moving every point along its own one moves the sides by one pixel.
static void findNormals(const Vec2* pixels, int count, Vec2* normals) {
    float area = 0;
    for (int i = 0; i < count; i++) area += cross(pixels[i], pixels[(i + 1) % count]);
    const float side = area > 0 ? 1 : -1;
    Vec2 before;  // the side that leads to the point
    for (int i = count - 1; i >= 0 && before == Vec2{}; i--) before = (pixels[(i + 1) % count] - pixels[i]);
    before = Vec2{before.y, -before.x} * (side / std::max(before.length(), 1e-6f));
    for (int i = 0, waiting = 0; i < count; i++) {
        Vec2 d = pixels[(i + 1) % count] - pixels[i];
        float length = d.length();
        if (length < 1e-3f && i + 1 < count) {  // points that fall together go the same way
            waiting++;
            continue;
        }
        Vec2 after = length < 1e-3f ? before : Vec2{d.y, -d.x} * (side / length);
        Vec2 normal = (before + after) / std::max(1 + before.x * after.x + before.y * after.y, .4f);
        for (; waiting >= 0; waiting--) normals[i - waiting] = normal;
        waiting = 0;
        before = after;
    }
}

void Brush::fill(std::span<const Vec2> outline, const Skin& skin, bool fromFirst) {
    const int count = int(outline.size());
    if (count < 3) return;
    Vec2 pixels[192], normals[192];
    for (int i = 0; i < count; i++) pixels[i] = to * outline[i];
    findNormals(pixels, count, normals);
    const bool even = skin.top == skin.bottom;
    const uint32_t colour = colourAt(skin, outline[0]);
    const uint32_t first = uint32_t(paint.out.vertices.size());
    for (int i = 0; i < count; i++) {  // the inner one, and a clear one half a pixel outside
        vertex(pixels[i] - normals[i] * .5f, outline[i], skin, even ? colour : colourAt(skin, outline[i]));
        vertex(pixels[i] + normals[i] * .5f, outline[i], skin, 0);
    }
    if (fromFirst)
        for (int i = 1; i + 1 < count; i++) triangle(first, first + i * 2, first + i * 2 + 2);
    else
        for (int l = 0, r = count - 1; l + 1 < r; l++, r--) {  // in level strips
            triangle(first + l * 2, first + l * 2 + 2, first + r * 2);
            if (l + 1 < r - 1) triangle(first + l * 2 + 2, first + r * 2 - 2, first + r * 2);
        }
    for (int i = 0; i < count; i++) {
        uint32_t a = first + i * 2, b = first + (i + 1) % count * 2;
        triangle(a, b, a + 1);
        triangle(b, b + 1, a + 1);
    }
}

void Brush::ring(std::span<const Vec2> outer, std::span<const Vec2> inner, const Skin& skin) {
    const int count = int(outer.size());
    Vec2 pixels[192], normals[192];
    for (int i = 0; i < count; i++) pixels[i] = to * outer[i];
    findNormals(pixels, count, normals);
    const uint32_t first = uint32_t(paint.out.vertices.size());
    for (int i = 0; i < count; i++) {
        const Vec2 in = to * inner[i], half = normals[i] * .5f;
        const uint32_t colour = colourAt(skin, outer[i]);
        vertex(pixels[i] + half, outer[i], skin, 0);
        vertex(pixels[i] - half, outer[i], skin, colour);
        vertex(in + half, inner[i], skin, colour);
        vertex(in - half, inner[i], skin, 0);
    }
    for (int i = 0; i < count; i++)
        for (int band = 0; band < 3; band++) {
            uint32_t a = first + i * 4 + band, b = first + (i + 1) % count * 4 + band;
            triangle(a, b, a + 1);
            triangle(b, b + 1, a + 1);
        }
}

void Brush::quad(Box2 box, const Skin& skin) {
    const Vec2 corners[4] = {box.low, {box.high.x, box.low.y}, box.high, {box.low.x, box.high.y}};
    const uint32_t first = uint32_t(paint.out.vertices.size());
    for (Vec2 corner : corners) vertex(to * corner, corner, skin, colourAt(skin, corner));
    triangle(first, first + 1, first + 2);
    triangle(first, first + 2, first + 3);
}

void Brush::letter(const Paint::Letter& letter) {
    if (letter.glyph->isMade && !letter.glyph->place.width) return;  // a blank
    const uint32_t first = uint32_t(paint.out.vertices.size());
    paint.out.vertices.resize(first + 4);
    triangle(first, first + 1, first + 2);
    triangle(first, first + 2, first + 3);
    if (letter.glyph->isMade) paint.place(letter, first);
    else paint.late.push_back({letter, first});
}
