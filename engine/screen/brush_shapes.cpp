/*
 * Turns boxes with round corners, borders, soft shadows, dashes and partly shown shapes into
 * triangles in paint.out. If the corners are even and start() was not told to draw plain,
 * rounded() and border() take a ready picture from corner() and let patch() stretch it over the
 * box; otherwise they send outlines to fill() or ring(). The pictures sit in one static map that
 * every Brush shares, until the atlas changes its generation. Boxes and widths come in points, but
 * corner() wants pixels, hence the many factors of paint.scale. start() comes before a shape;
 * shadow() and around() call it themselves.
 */
#include <array>

#include "engine/screen/brush.h"
#include "engine/screen/outline.h"
#include "engine/screen/pixels.h"

// Stands for no hidden part in patch(): both its edges are clamped to the low edge of the box and
// merge with the line there, so no cell falls inside it.
constexpr Box2 kNothing{{-1e9f, -1e9f}, {-1e9f, -1e9f}};

// Round boxes, borders and soft shadows are made once, as the picture of their upper left corner: a few quads then
// stretch it over a box of any size, which is much less work than triangles along the curve.
struct Brush::Corner {
    // Measured in texels, unlike side: at a blur of 16 the picture has half as many texels as it
    // covers pixels.
    AtlasPlace place;
    float side = 0, margin = 0;  // in pixels of the screen; the margin lies outside the box
};

// Half and margin are already scaled by factor, radius and blur are not. Border is used unscaled,
// which fits because factor is 1 without a blur and border() asks for none.
static std::vector<uint32_t> drawnCorner(float radius, float border, float blur, float factor, int margin, int half) {
    const int side = half + margin;
    const Box2 box{{0, 0}, {half * 2.f, half * 2.f}}, inside = grown(box, -border);
    const int drawn = blur > 0 ? half * 2 : half;  // only a blur asks what lies beyond the middle
    std::vector<uint32_t> picture(size_t(drawn) * drawn);
    for (int y = 0; y < drawn; y++)
        for (int x = 0; x < drawn; x++) {
            const Vec2 p{x + .5f, y + .5f};
            float cover = coverOfBox(p, box, radius * factor);
            if (border > 0) cover = std::max(0.f, cover - coverOfBox(p, inside, std::max(radius - border, 0.f)));
            // The same byte goes into all four channels: a cover of .5 gives 128, so 0x80808080.
            picture[size_t(y) * drawn + x] = uint32_t(cover * 255 + .5f) * 0x01010101u;
        }
    if (blur > 0) picture = blurred(picture, drawn, drawn, blur * factor);
    std::vector<uint32_t> quarter(size_t(side) * side);
    // The blurred picture is read as having its margin already, so it is two sides wide. The sharp
    // one has none: its first row and column stay empty here and the rest is shifted by the
    // margin.
    const int clear = blur > 0 ? 0 : margin, width = blur > 0 ? side * 2 : drawn;
    for (int y = clear; y < side; y++)
        for (int x = clear; x < side; x++)
            quarter[size_t(y) * side + x] = picture[size_t(y - clear) * width + x - clear];
    return quarter;
}

// Makes each picture once and finds it again by its rounded measures. Adding to a std::map leaves
// references to other entries valid; only the clearing after a new atlas generation ends them.
const Brush::Corner& Brush::corner(float radius, float border, float blur) {
    static std::map<std::array<int, 3>, Corner> known;
    static int generation = 0;
    if (generation != Atlas::shared().generation()) {
        known.clear();
        generation = Atlas::shared().generation();
    }
    // Quarters of a pixel keep the number of pictures small: 10.1 becomes 40 and is drawn as 10.
    auto steps = [](float v, float most) { return int(clamp(v, 0, most) * 4 + .5f); };
    const std::array<int, 3> key{steps(radius, 300), steps(border, 300), steps(blur, 200)};
    auto [at, isNew] = known.try_emplace(key);
    if (!isNew) return at->second;
    // Draws from the rounded values, so the picture doesn't depend on which of the sizes sharing a
    // key came first.
    radius = key[0] / 4.f;
    border = key[1] / 4.f;
    blur = key[2] / 4.f;

    const float factor = blur > 8 ? 8 / blur : 1;  // a soft edge needs few pixels
    const int margin = blur > 0 ? blurMargin(blur * factor) : 1;
    // Beyond the curve there must be a straight bit that patch() can stretch; a blur needs a whole
    // margin for it, as it reaches inwards too. Radius 10 without blur gives half 11 and side 12.
    const int half = int(std::ceil(std::max(radius, border) * factor)) + (blur > 0 ? margin : 1), side = half + margin;
    Corner& made = at->second;
    // The lambda holds copies, so it doesn't matter to it when the atlas calls it.
    made.place =
        Atlas::shared().add(side, side, [=] { return drawnCorner(radius, border, blur, factor, margin, half); });
    made.side = side / factor;
    made.margin = margin / factor;
    return made;
}

// Lays a grid of lines over the box and its margin and draws the cells that aren't hidden. There
// may be at most kMostHidden hidden boxes, as the arrays for the lines have room for no more.
void Brush::patch(Box2 box, const Corner& corner, const Skin& skin, std::initializer_list<Box2> hidden) {
    const Box2 whole = grown(box, corner.margin / paint.scale);
    const float side = corner.side / paint.scale;
    struct Lines {
        int count = 0;
        float at[4 + 2 * kMostHidden];
    };
    auto cuts = [&](float Vec2::*along) {
        const float low = whole.low.*along, high = whole.high.*along, middle = (low + high) / 2;
        // In a box narrower than two sides both inner lines fall on the middle, where the mirrored
        // picture turns round. From 0 to 100 with side 12 they are 0, 12, 88 and 100.
        float all[4 + 2 * kMostHidden] = {low, std::min(low + side, middle), std::max(high - side, middle), high};
        int count = 4;
        for (const Box2& part : hidden) {
            all[count++] = clamp(part.low.*along, low, high);
            all[count++] = clamp(part.high.*along, low, high);
        }
        std::sort(all, all + count);
        Lines lines;
        for (int i = 0; i < count; i++)
            if (!lines.count || all[i] - lines.at[lines.count - 1] > 1e-3f) lines.at[lines.count++] = all[i];
        return lines;
    };
    const Lines xs = cuts(&Vec2::x), ys = cuts(&Vec2::y);
    // The corner is mirrored for the other three; between them its last row and column go on.
    auto texel = [&](float p, float low, float high) {
        // Stopping half a texel early hits the centre of the last one: with 12 texels for 12
        // points, everything from 12 to 88 in a width of 100 reads 11.5, so the cover there is
        // even.
        return std::min(std::min(p - low, high - p) / side * corner.place.width, corner.place.width - .5f);
    };
    const uint32_t first = uint32_t(paint.out.vertices.size());
    const uint8_t grey = uint8_t(skin.grey * 255);
    for (int row = 0; row < ys.count; row++)
        for (int column = 0; column < xs.count; column++) {
            const Vec2 p{xs.at[column], ys.at[row]}, pixel = to * p;
            paint.out.vertices.push_back({pixel.x, pixel.y,
                                          (corner.place.x + texel(p.x, whole.low.x, whole.high.x)) / Atlas::kSide,
                                          (corner.place.y + texel(p.y, whole.low.y, whole.high.y)) / Atlas::kSide,
                                          colourAt(skin, p), corner.place.page, grey});
        }
    for (int row = 0; row + 1 < ys.count; row++)
        for (int column = 0; column + 1 < xs.count; column++) {
            // The edges of hidden parts are grid lines themselves, so the middle of a cell speaks
            // for all of it.
            const Vec2 middle{(xs.at[column] + xs.at[column + 1]) / 2, (ys.at[row] + ys.at[row + 1]) / 2};
            if (std::any_of(hidden.begin(), hidden.end(), [&](const Box2& part) { return part.contains(middle); }))
                continue;
            const uint32_t a = first + uint32_t(row * xs.count + column), b = a + uint32_t(xs.count);
            triangle(a, a + 1, b + 1);
            triangle(a, b + 1, b);
        }
}

// ---- Shapes -------------------------------------------------------------------------------------------------------

static float roundOf(Box2 box, const Corners& radius) {
    // A radius can't exceed half the shorter side: 30 on a box of 100 by 20 becomes 10.
    const Vec2 size = box.size();
    return std::min(radius.largest(), std::min(size.x, size.y) / 2);
}

void Brush::rounded(Box2 box, const Corners& radius, const Skin& skin, float below) {
    const float round = roundOf(box, radius) * paint.scale;
    const bool isWhole = below >= box.high.y;
    if (round == 0 && upright()) return quad({box.low, {box.high.x, std::min(box.high.y, below)}}, skin);
    // The hidden box covers all that lies above the limit; its extra 9 points take in the margin
    // that patch() adds around the box.
    if (!plain && radius.even())
        return patch(box, corner(round, 0), skin,
                     {isWhole ? kNothing : Box2{{box.low.x - 9, below}, {box.high.x + 9, box.high.y + 9}}});
    const Outline outline = outlineOf(box, radius, arcSteps(round));
    // The cut wants a share of the height: for a box from 10 to 50 and a limit of 20 it is .25.
    fill(isWhole ? outline : cutTo(outline, box, {Fill::FromBottom, (below - box.low.y) / box.size().y}), skin);
}

// Turning fills can leave a shape that isn't convex, so fill() must start its triangles at the
// first point. The test relies on Fill listing them from Clockwise on.
void Brush::part(Box2 box, const Corners& radius, Shown shown, const Skin& skin) {
    if (shown.amount <= 0) return;
    const Outline outline = outlineOf(box, radius, arcSteps(roundOf(box, radius) * paint.scale));
    if (shown.amount >= 1) fill(outline, skin);
    else fill(cutTo(outline, box, shown), skin, shown.fill >= Fill::Clockwise);
}

bool Brush::bar(Box2 box, const Corners& radius, Shown shown, Skin skin) {
    if (shown.fill >= Fill::Clockwise) return false;
    const bool lies = shown.fill == Fill::FromLeft || shown.fill == Fill::FromRight;
    const Vec2 size = box.size();
    const float length = lies ? size.x : size.y, thickness = lies ? size.y : size.x;
    // Too short for round ends, or not round enough: at a thickness of 20 the radius must be at
    // least 9.5.
    if (length < thickness * 2 || radius.largest() * 2 < thickness - 1) return false;

    const float hidden = length * (1 - shown.amount);
    Box2 part = box;
    if (shown.fill == Fill::FromLeft) part.high.x -= hidden;
    if (shown.fill == Fill::FromRight) part.low.x += hidden;
    if (shown.fill == Fill::FromBottom) part.high.y -= hidden;
    if (shown.fill == Fill::FromTop) part.low.y += hidden;
    // The gradient spans only the part that shows, not the whole bar.
    skin.span = part = snapped(part);
    // A part at least as long as it is thick has room for its own round ends: of a bar of 100 by
    // 20, .3 leaves 30 and goes this way, .1 leaves 10 and doesn't.
    if (length - hidden >= thickness) {
        rounded(part, radius, skin);
        return true;
    }
    const int steps = arcSteps(thickness / 2 * paint.scale);  // the start must not stick out of the bar's round end
    if (part.size().x > 0 && part.size().y > 0)
        fill(common(outlineOf(part, radius, steps), outlineOf(box, radius, steps)), skin);
    // Also true when nothing was left to draw, since the shape was a bar all the same.
    return true;
}

void Brush::border(Box2 box, const Corners& radius, float width, const Skin& skin) {
    const float round = roundOf(box, radius);
    // The empty inside is left out. With round 8 and width 2 the hole starts 9 points in, past
    // both the curve and the border's soft inner edge.
    if (!plain && radius.even())
        return patch(box, corner(round * paint.scale, width * paint.scale), skin,
                     {grown(box, -std::max(round, width) - 1)});
    const int steps = arcSteps(round * paint.scale);
    ring(outlineOf(box, radius, steps), outlineOf(grown(box, -width), radius.shrunk(width), steps), skin);
}

void Brush::edge(Box2 box, Box2 face, const Corners& radius, const Skin& skin) {
    const int steps = arcSteps(roundOf(box, radius) * paint.scale);
    // Where box and face share an edge the ring has no width, so only what sticks out gets colour.
    ring(outlineOf(box, radius, steps), outlineOf(face, radius, steps), skin);
}

void Brush::shadow(Box2 box, const Corners& radius, const Shadow& shadow, bool shinesThrough) {
    const Box2 cast{box.low + shadow.offset, box.high + shadow.offset};
    const Vec2 size = cast.size();
    const float round = std::min(radius.largest(), std::min(size.x, size.y) / 2);
    if (shadow.blur <= 0) {
        if (start(cast)) fill(outlineOf(cast, radius, arcSteps(round * paint.scale)), Skin::plain(shadow.colour));
        return;
    }
    // Comes before start(), which has to know how far the blur reaches beyond the box.
    const Corner& soft = corner(round * paint.scale, 0, shadow.blur * paint.scale);
    if (!start(grown(cast, soft.margin / paint.scale))) return;
    // Boxes narrower than their blur are lighter in the middle than the corner says.
    auto depth = [&](float width) { return std::erf(width / shadow.blur / std::sqrt(2.f)); };
    Skin skin = Skin::plain(shadow.colour);
    // A box as wide and as high as its blur gets .68 for each direction, together .47 of the
    // alpha; at three times the blur each is over .99.
    skin.top.a = skin.bottom.a = shadow.colour.a * depth(size.x) * depth(size.y);
    // An inset of .3 of the radius keeps this box within the round corners: its own corner is .7 *
    // 1.41 = .99 of the radius from the centre of the curve.
    const Box2 middle = grown(box, -.3f * round - 1);
    if (!shinesThrough) return patch(cast, soft, skin, {middle});
    // Nothing may lie under the face: what is left of its round corners is hardly seen.
    const Box2 wide{{box.low.x, box.low.y + round}, {box.high.x, box.high.y - round}};
    const Box2 high{{box.low.x + round, box.low.y}, {box.high.x - round, box.high.y}};
    // Together the three boxes form a cross with a filled middle, and use up kMostHidden.
    patch(cast, soft, skin, {middle, wide, high});
}

// Rings that get darker, then one that reaches beyond the screen
void Brush::around(Box2 hole, float radius, float soft, Colour colour) {
    constexpr int kRings = 6;
    constexpr float kFar = 4000;
    if (!start(grown(hole, kFar), 0, true)) return;
    const int steps = arcSteps((radius + soft) * paint.scale);
    for (int ring = 0; ring <= kRings + 1; ring++) {
        // The alpha rises smoothly from 0 at the hole: ring 3 has half of it, ring 6 all. Ring 7
        // keeps that and reaches far out.
        const float part = std::min(1.f, float(ring) / kRings), wide = ring > kRings ? kFar : soft * part;
        const Skin skin = Skin::plain(colour.withAlpha(colour.a * part * part * (3 - 2 * part)));
        const Outline outline = outlineOf(grown(hole, wide), radius + wide, steps);
        // Ring 0 only lays down points. Each later one joins its points to those count places
        // earlier, so all outlines need the same number of points, hence the shared steps.
        const uint32_t first = uint32_t(paint.out.vertices.size()), count = uint32_t(outline.count);
        for (Vec2 p : std::span<const Vec2>(outline)) vertex(to * p, p, skin, colourAt(skin, p));
        for (uint32_t i = 0; ring && i < count; i++) {
            const uint32_t a = first + i, b = first + (i + 1) % count;
            triangle(a, b, a - count);
            triangle(b, b - count, a - count);
        }
    }
}

void Brush::dashes(Box2 box, const Corners& radius, float width, const Skin& skin) {
    const int steps = arcSteps(roundOf(box, radius) * paint.scale);
    const Outline out = outlineOf(box, radius, steps);
    const Outline in = outlineOf(grown(box, -width), radius.shrunk(width), steps);
    // Entry i is the way to point i; one more at the end holds the full length, back at the first
    // point.
    std::vector<float> way{0};  // along the middle of the border
    auto middle = [&](int i) { return (out.points[i % out.count] + in.points[i % out.count]) * .5f; };
    for (int i = 0; i < out.count; i++) way.push_back(way.back() + (middle(i + 1) - middle(i)).length());

    // Rounds to a whole number of dashes so that the last gap matches the others: a way of 310 at
    // width 10 gives 10 steps of 31, each with a dash of 20.15.
    const int count = std::max(1, int(way.back() / (width * 3.1f) + .5f));
    const float step = way.back() / count, dash = step * .65f;
    int at = 0;
    for (int i = 0; i < count; i++) {
        const float from = i * step, until = from + dash;
        Outline left, right;
        auto add = [&](float s) {
            // Adds the points on both edges at way s. Points that coincide give a length of 0,
            // which must not be divided by.
            float length = way[at + 1] - way[at], part = length > 0 ? clamp01((s - way[at]) / length) : 0;
            int next = (at + 1) % out.count;
            left.add(mix(out.points[at], out.points[next], part));
            right.add(mix(in.points[at], in.points[next], part));
        };
        while (at + 1 < out.count && way[at + 1] <= from) at++;
        // The index moves only forward from dash to dash, and stops at the last segment, which
        // leads back to point 0.
        add(from);
        while (at + 1 < out.count && way[at + 1] < until) {
            at++;
            add(way[at]);
        }
        // The inner edge is then added backwards, which closes the strip into one outline.
        add(until);
        while (right.count > 0) left.add(right.points[--right.count]);
        fill(left, skin);
    }
}
