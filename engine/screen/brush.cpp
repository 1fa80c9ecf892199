#include "engine/screen/brush.h"

#include <array>

#include "engine/screen/glyphs.h"
#include "engine/screen/pixels.h"

static float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
static bool overlap(const Box2& a, const Box2& b) {
    return a.low.x < b.high.x && b.low.x < a.high.x && a.low.y < b.high.y && b.low.y < a.high.y;
}
static bool holds(const Box2& a, const Box2& b) {
    return a.low.x <= b.low.x && a.low.y <= b.low.y && a.high.x >= b.high.x && a.high.y >= b.high.y;
}
static Box2 grown(Box2 box, float by) { return {box.low - Vec2{by, by}, box.high + Vec2{by, by}}; }

// ---- Outlines -----------------------------------------------------------------------------------------------------

constexpr int kMostSteps = 32;

int arcSteps(float radius) { return std::clamp(int(1.5f * std::sqrt(std::max(radius, 0.f))) + 1, 1, kMostSteps); }

// Points on a quarter of the unit circle, from the top to the right.
static const Vec2* quarter(int steps) {
    static const auto table = [] {
        std::array<std::array<Vec2, kMostSteps + 1>, kMostSteps + 1> t{};
        for (int n = 1; n <= kMostSteps; n++)
            for (int i = 0; i <= n; i++) t[n][i] = {std::sin(kPi / 2 * i / n), std::cos(kPi / 2 * i / n)};
        return t;
    }();
    return table[steps].data();
}

Outline outlineOf(Box2 box, const Corners& corners, int steps) {
    const Vec2 size = box.size();
    const float most = std::min(size.x, size.y) / 2;
    auto cut = [most](float r) { return clamp(r, 0, most); };
    const float tr = cut(corners.topRight), br = cut(corners.bottomRight), bl = cut(corners.bottomLeft),
                tl = cut(corners.topLeft);
    const Vec2* arc = quarter(steps);
    Outline o;
    for (int i = 0; i <= steps; i++) o.add({box.high.x - tr + tr * arc[i].x, box.high.y - tr + tr * arc[i].y});
    for (int i = 0; i <= steps; i++) o.add({box.high.x - br + br * arc[i].y, box.low.y + br - br * arc[i].x});
    for (int i = 0; i <= steps; i++) o.add({box.low.x + bl - bl * arc[i].x, box.low.y + bl - bl * arc[i].y});
    for (int i = 0; i <= steps; i++) o.add({box.low.x + tl - tl * arc[i].y, box.high.y - tl + tl * arc[i].x});
    return o;
}

static Outline cutAlong(const Outline& outline, Vec2 on, Vec2 normal) {  // keeps the side the normal points to
    Outline result;
    for (int i = 0; i < outline.count; i++) {
        Vec2 a = outline.points[i], b = outline.points[(i + 1) % outline.count];
        float from = (a.x - on.x) * normal.x + (a.y - on.y) * normal.y;
        float to = (b.x - on.x) * normal.x + (b.y - on.y) * normal.y;
        if (from >= 0) result.add(a);
        if ((from > 0 && to < 0) || (from < 0 && to > 0)) result.add(mix(a, b, from / (from - to)));
    }
    return result;
}

static Outline cutAround(const Outline& outline, Box2 box, float amount, bool clockwise) {
    const Vec2 middle = box.middle();
    const float end = amount * 2 * kPi;
    const Vec2 ray{clockwise ? std::sin(end) : -std::sin(end), std::cos(end)};
    Outline result;
    result.add(middle);
    result.add({middle.x, box.high.y});
    Vec2 last = result.points[1];
    float lastAngle = 0;
    for (int i = 0; i <= outline.count; i++) {
        Vec2 p = i == outline.count ? result.points[1] : outline.points[clockwise ? i : outline.count - 1 - i];
        Vec2 d = p - middle;
        float angle = i == outline.count ? 2 * kPi : std::atan2(clockwise ? d.x : -d.x, d.y);
        if (angle < -1e-4f) angle += 2 * kPi;
        angle = std::max(angle, lastAngle);
        if (angle >= end) {
            float slope = cross(p - last, ray);
            result.add(slope == 0 ? p : last - (p - last) * (cross(last - middle, ray) / slope));
            break;
        }
        result.add(p);
        last = p, lastAngle = angle;
    }
    return result;
}

Outline cutTo(const Outline& outline, Box2 box, Shown shown) {
    const Vec2 size = box.size() * clamp01(shown.amount);
    switch (shown.fill) {
        case Fill::FromLeft: return cutAlong(outline, box.low + size, {-1, 0});
        case Fill::FromRight: return cutAlong(outline, box.high - size, {1, 0});
        case Fill::FromBottom: return cutAlong(outline, box.low + size, {0, -1});
        case Fill::FromTop: return cutAlong(outline, box.high - size, {0, 1});
        default: return cutAround(outline, box, clamp01(shown.amount), shown.fill == Fill::Clockwise);
    }
}

void Skin::cover(Box2 box, AtlasPlace place) {
    constexpr float texel = 1.f / Atlas::kSide;
    textured = true, page = place.page, over = box;
    part = {{place.x * texel, (place.y + place.height) * texel}, {(place.x + place.width) * texel, place.y * texel}};
}

// ---- Where it goes ------------------------------------------------------------------------------------------------

bool Brush::upright() const {
    const float close = paint.scale * 1e-4f;
    return std::abs(to.x.x - paint.scale) < close && std::abs(to.y.y - paint.scale) < close &&
           std::abs(to.x.y) < close && std::abs(to.y.x) < close;
}

// Something that grows or shrinks keeps its pictures: new ones for every frame would fill the atlas.
float Brush::pictureScale() const {
    float stretch = std::max(to.x.length(), to.y.length()) / paint.scale;
    if (stretch > .5f && stretch < 1.2f) return paint.scale;
    return paint.scale * std::exp2(clamp(std::ceil(std::log2(std::max(stretch, .01f) / 1.2f)), -2, 2));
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

// What lies fully inside the clip needs none, so that a list of many rows stays in one batch.
bool Brush::start(Box2 box, TextureId texture) {
    const Paint::State& now = paint.now;
    const Box2 around = grown(pixels(box), 1);
    if (now.alpha <= 0 || !overlap(around, now.clip)) return false;
    auto free = [&](const Box2& clip, const Box2& mask, float radius) {
        return holds(clip, around) && (radius == 0 || holds(grown(mask, -.3f * radius), around));
    };
    const bool isFree = free(now.clip, now.mask, now.maskRadius);
    auto& batches = paint.out.batches;
    if (!batches.empty()) {
        const PaintedBatch& b = batches.back();
        bool same = b.clip == now.clip && b.maskRadius == now.maskRadius && (b.maskRadius == 0 || b.mask == now.mask);
        if (b.texture == texture && (same || (isFree && free(b.clip, b.mask, b.maskRadius)))) return true;
    }
    PaintedBatch next{.firstIndex = uint32_t(paint.out.indices.size()), .texture = texture};
    if (isFree) next.clip = {{0, 0}, paint.out.size};
    else next.clip = now.clip, next.mask = now.mask, next.maskRadius = now.maskRadius;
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
        waiting = 0, before = after;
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
        triangle(a, b, a + 1), triangle(b, b + 1, a + 1);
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
            triangle(a, b, a + 1), triangle(b, b + 1, a + 1);
        }
}

void Brush::quad(Box2 box, const Skin& skin) {
    const Vec2 corners[4] = {box.low, {box.high.x, box.low.y}, box.high, {box.low.x, box.high.y}};
    const uint32_t first = uint32_t(paint.out.vertices.size());
    for (Vec2 corner : corners) vertex(to * corner, corner, skin, colourAt(skin, corner));
    triangle(first, first + 1, first + 2), triangle(first, first + 2, first + 3);
}

void Brush::quad(const Vec2 (&pixels)[4], const Box2& part, uint8_t page, uint32_t top, uint32_t bottom, uint8_t grey) {
    const uint32_t first = uint32_t(paint.out.vertices.size());
    auto& vertices = paint.out.vertices;
    vertices.push_back({pixels[0].x, pixels[0].y, part.low.x, part.low.y, bottom, page, grey});
    vertices.push_back({pixels[1].x, pixels[1].y, part.high.x, part.low.y, bottom, page, grey});
    vertices.push_back({pixels[2].x, pixels[2].y, part.high.x, part.high.y, top, page, grey});
    vertices.push_back({pixels[3].x, pixels[3].y, part.low.x, part.high.y, top, page, grey});
    triangle(first, first + 1, first + 2), triangle(first, first + 2, first + 3);
}

// ---- Shadows and dashes -------------------------------------------------------------------------------------------

namespace {
struct SoftCorner {  // a quarter of a blurred box, for the upper left
    AtlasPlace place;
    float side = 0, margin = 0;  // in pixels on the screen
};
}

// A soft edge needs few pixels: wide blurs are kept small.
static SoftCorner softCorner(int radius, int blur) {
    static std::map<std::pair<int, int>, SoftCorner> known;
    static int generation = 0;
    if (generation != Atlas::shared().generation()) known.clear(), generation = Atlas::shared().generation();
    auto [at, isNew] = known.try_emplace({radius, blur});
    if (!isNew) return at->second;

    const float factor = std::min(1.f, 8.f / blur), soft = blur * factor;
    const int margin = blurMargin(soft);
    const int half = int(std::ceil(radius * factor)) + margin, side = half + margin;
    std::vector<uint32_t> box(size_t(half) * 2 * half * 2);
    for (int y = 0; y < half * 2; y++)
        for (int x = 0; x < half * 2; x++)
            box[size_t(y) * half * 2 + x] =
                packed({1, 1, 1, coverOfBox({x + .5f, y + .5f}, {{0, 0}, {half * 2.f, half * 2.f}}, radius * factor)});
    box = blurred(box, half * 2, half * 2, soft);
    std::vector<uint32_t> corner;
    for (int y = 0; y < side; y++) corner.insert(corner.end(), &box[size_t(y) * side * 2], &box[size_t(y) * side * 2 + side]);
    SoftCorner& made = at->second;
    made.place = Atlas::shared().add(side, side, corner.data());
    made.side = side / factor, made.margin = margin / factor;
    return made;
}

void Brush::shadow(Box2 box, const Corners& radius, const Shadow& shadow, bool hidesMiddle) {
    const Box2 cast{box.low + shadow.offset, box.high + shadow.offset};
    const float largest = std::min(std::max({radius.topLeft, radius.topRight, radius.bottomRight, radius.bottomLeft}),
                                   std::min(cast.size().x, cast.size().y) / 2);
    if (shadow.blur <= 0) {
        if (start(cast)) fill(outlineOf(cast, radius, arcSteps(largest * paint.scale)), Skin::plain(shadow.colour));
        return;
    }
    const SoftCorner corner = softCorner(std::min(int(largest * paint.scale + .5f), 300),
                                         std::clamp(int(shadow.blur * paint.scale + .5f), 1, 200));
    const Box2 whole = grown(cast, corner.margin / paint.scale);
    if (!start(whole)) return;
    const Box2 hidden = hidesMiddle ? grown(box, -.3f * largest - 1) : Box2{whole.low, whole.low};

    // Boxes narrower than their blur are lighter in the middle than the corner says.
    auto depth = [&](float size) { return std::erf(size / shadow.blur / std::sqrt(2.f)); };
    Skin skin = Skin::plain(shadow.colour);
    skin.top.a = skin.bottom.a = shadow.colour.a * depth(cast.size().x) * depth(cast.size().y);
    skin.page = corner.place.page;
    const uint32_t colour = colourAt(skin, {});

    // The corner four times, mirrored, and between them its last row and column; not where the box will lie.
    const float side = corner.side / paint.scale;
    auto cuts = [side](float low, float high, float hiddenLow, float hiddenHigh) {
        float middle = (low + high) / 2;
        std::array<float, 6> at{low, std::min(low + side, middle), std::max(high - side, middle), high,
                                clamp(hiddenLow, low, high), clamp(hiddenHigh, low, high)};
        std::sort(at.begin(), at.end());
        return at;
    };
    const auto xs = cuts(whole.low.x, whole.high.x, hidden.low.x, hidden.high.x);
    const auto ys = cuts(whole.low.y, whole.high.y, hidden.low.y, hidden.high.y);
    auto along = [&](float p, float low, float high) {
        return std::min(std::min(p - low, high - p) / side, 1.f) * (corner.place.width - .5f);
    };
    const uint32_t first = uint32_t(paint.out.vertices.size());
    for (float y : ys)
        for (float x : xs) {
            Vec2 pixel = to * Vec2{x, y};
            paint.out.vertices.push_back(
                {pixel.x, pixel.y, (corner.place.x + along(x, whole.low.x, whole.high.x)) / Atlas::kSide,
                 (corner.place.y + along(y, whole.low.y, whole.high.y)) / Atlas::kSide, colour, skin.page});
        }
    for (uint32_t row = 0; row < 5; row++)
        for (uint32_t column = 0; column < 5; column++) {
            if (xs[column] == xs[column + 1] || ys[row] == ys[row + 1]) continue;
            if (hidden.contains({(xs[column] + xs[column + 1]) / 2, (ys[row] + ys[row + 1]) / 2})) continue;
            uint32_t a = first + row * 6 + column;
            triangle(a, a + 1, a + 7), triangle(a, a + 7, a + 6);
        }
}

void Brush::dashes(Box2 box, const Corners& corners, float width, Colour colour) {
    const int steps = arcSteps(corners.topLeft * paint.scale);
    auto inner = [width](float r) { return std::max(r - width, 0.f); };
    const Outline out = outlineOf(box, corners, steps);
    const Outline in = outlineOf(grown(box, -width),
                                 {inner(corners.topLeft), inner(corners.topRight), inner(corners.bottomRight),
                                  inner(corners.bottomLeft)}, steps);
    std::vector<float> way{0};  // along the middle of the border
    auto middle = [&](int i) { return (out.points[i % out.count] + in.points[i % out.count]) * .5f; };
    for (int i = 0; i < out.count; i++) way.push_back(way.back() + (middle(i + 1) - middle(i)).length());

    const int count = std::max(1, int(way.back() / (width * 3.1f) + .5f));
    const float step = way.back() / count, dash = step * .65f;
    int at = 0;
    for (int i = 0; i < count; i++) {
        const float from = i * step, until = from + dash;
        Outline left, right;
        auto add = [&](float s) {
            float length = way[at + 1] - way[at], part = length > 0 ? clamp01((s - way[at]) / length) : 0;
            int next = (at + 1) % out.count;
            left.add(mix(out.points[at], out.points[next], part));
            right.add(mix(in.points[at], in.points[next], part));
        };
        while (at + 1 < out.count && way[at + 1] <= from) at++;
        add(from);
        while (at + 1 < out.count && way[at + 1] < until) at++, add(way[at]);
        add(until);
        while (right.count > 0) left.add(right.points[--right.count]);
        fill(left, Skin::plain(colour));
    }
}
