/*
 * Turns boxes, textures and sprites into the vertices, indices and batches of one frame, in
 * pixels. begin() sets the last frame aside and resets the state; transform(), fade() and clip()
 * then change that state for whatever is painted after them, mostly through a Brush. Areas that
 * are at least half opaque are noted on the way, so that a later sign can tell whether the ground
 * under it is light. This needs painting to go from back to front.
 */
#include "engine/screen/paint.h"

#include <ranges>

#include "engine/screen/brush.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/signs.h"
#include "engine/screen/sprite_data.h"

Affine Affine::inverse() const {
    float area = x.x * y.y - x.y * y.x;
    // A flattened transform has no inverse; the result then sends every point to {0, 0}.
    if (area == 0) return {{0, 0}, {0, 0}, {0, 0}};
    Affine result{Vec2{y.y, -x.y} / area, Vec2{-y.x, x.x} / area, {}};
    result.origin = -(result * origin);
    return result;
}

// The turn may be about any axis: the axes are turned in space and lose their z, so 60 degrees
// about the upright axis halve the width.
Affine Affine::place(Vec2 at, Quat turn, Vec2 scale) {
    if (turn == Quat{}) return {{scale.x, 0}, {0, scale.y}, at};
    return {(turn * Vec3{scale.x, 0, 0}).xy(), (turn * Vec3{0, scale.y, 0}).xy(), at};
}

Corners Corners::shrunk(float by) const {
    auto less = [by](float radius) { return std::max(0.f, radius - by); };
    return {less(topLeft), less(topRight), less(bottomRight), less(bottomLeft)};
}
float Corners::largest() const { return std::max({topLeft, topRight, bottomRight, bottomLeft}); }

// The solid areas of the frame so far, in pixels: white signs would be lost on the light ones.
struct Ground {
    Box2 box;
    bool light;
};
static std::vector<Ground> grounds;  // one frame is painted at a time

// What is mostly see-through leaves the ground below it in force. A gradient counts by the colour
// halfway.
static void layGround(Box2 pixels, const BoxStyle& style) {
    constexpr float kLight = .79f;  // golden buttons are just below
    const Colour colour = mix(style.top, style.bottom, .5f);
    if (colour.a >= .5f) grounds.push_back({pixels, colour.r * .3f + colour.g * .59f + colour.b * .11f > kLight});
}
static bool isLight(Vec2 pixel) {
    // The latest one lies on top, so it decides. Where nothing has been laid, the ground counts as
    // dark.
    for (const Ground& ground : grounds | std::views::reverse)
        if (ground.box.contains(pixel)) return ground.light;
    return false;
}

Paint::~Paint() { Helpers::finish(); }

void Paint::begin(Vec2 screenSize, float pixelsPerPoint) {
    // Done before anything of the new frame is painted, since its vertices would otherwise point
    // into an atlas that has been started again.
    if (Atlas& atlas = Atlas::shared(); atlas.isTooLarge(pixelsPerPoint)) {
        finishGlyphs();
        atlas.startAgain();
    }
    // The last frame is kept whole, while the lists of the one before it are emptied and filled
    // again, which saves allocations.
    std::swap(out, before);
    wasFull = isFull;
    late.clear();
    scale = pixelsPerPoint;
    out.size = {std::round(screenSize.x * scale), std::round(screenSize.y * scale)};
    out.vertices.clear();
    out.indices.clear();
    out.batches.clear();
    out.parts.clear();
    grounds.clear();
    saved.clear();
    now = {};
    isFull = false;
    now.transform = {{scale, 0}, {0, scale}, {}};
    now.clip = {{0, 0}, out.size};
}

// The local transform is applied to a point first and the earlier ones after it, so calls go from
// parent to child.
void Paint::transform(const Affine& local) { now.transform = now.transform * local; }
void Paint::fade(float alpha) { now.alpha *= clamp01(alpha); }

void Paint::clip(Box2 box, float radius) {
    Brush brush(*this);
    const Box2 pixels = brush.pixels(box);
    // A new clip can only shrink the old one, and its edges lie on whole pixels.
    now.clip.low = {std::max(now.clip.low.x, std::floor(pixels.low.x + .5f)),
                    std::max(now.clip.low.y, std::floor(pixels.low.y + .5f))};
    now.clip.high = {std::min(now.clip.high.x, std::floor(pixels.high.x + .5f)),
                     std::min(now.clip.high.y, std::floor(pixels.high.y + .5f))};
    // Without a radius, a round mask set earlier stays in force; with one, the new mask replaces
    // it.
    if (radius <= 0) return;
    now.mask = pixels;
    now.maskRadius = std::min(radius * now.transform.x.length(), std::min(pixels.size().x, pixels.size().y) / 2);
}

void Paint::paleBeyond(Box2 solid, float width) {
    now.solid = Brush(*this).pixels(solid);
    now.paling = width * now.transform.x.length();
}

bool Paint::visible(Box2 box) const {
    const Box2 pixels = Brush(const_cast<Paint&>(*this)).pixels(box);
    return now.alpha > 0 && pixels.low.x < now.clip.high.x && pixels.high.x > now.clip.low.x &&
           pixels.low.y < now.clip.high.y && pixels.high.y > now.clip.low.y;
}

static Colour over(Colour top, Colour under) {
    float alpha = top.a + under.a * (1 - top.a);
    if (alpha <= 0) return {0, 0, 0, 0};
    // The colours aren't premultiplied. Half-clear on half-clear gives an alpha of .75, in which
    // the top has a share of .5 / .75, or two thirds.
    Colour result = mix(under.withAlpha(1), top.withAlpha(1), top.a / alpha);
    return result.withAlpha(alpha);
}

void Paint::box(Box2 box, const BoxStyle& style) {
    Brush brush(*this);
    box = brush.snapped(box);
    if (box.size().x <= 0 || box.size().y <= 0) return;
    const float amount = clamp01(style.shown.amount);
    const bool solid = style.top.a >= 1 && style.bottom.a >= 1 && now.alpha >= 1 && amount == 1;
    // This comes before start(), so a box that start() turns down has cast its shadow already.
    if (style.shadow.colour.a > 0) brush.shadow(box, style.radius, style.shadow, !solid);
    if (!brush.start(box, 0, brush.isLarge(box))) return;
    if (amount == 1) layGround(brush.pixels(box), style);
    isFull |= solid && style.radius.largest() == 0 && brush.fillsScreen(box);

    Box2 face = box;
    Skin skin{style.top, style.bottom, box, style.across, style.grey};
    if (style.edge > 0) {  // only the lower part: the rest lies under the face
        face.low.y += brush.snapped({box.low, box.low + Vec2{0, style.edge}}).size().y;
        skin.top = skin.bottom = over(style.edgeColour, style.bottom);
        // A solid face hides what lies behind it, so the edge can reach up behind the round
        // corners. Through any other face it would show, so edge() is given both boxes.
        if (solid) brush.rounded(box, style.radius, skin, face.low.y + style.radius.largest() + 1);
        else brush.edge(box, face, style.radius, skin);
    }
    if (amount > 0 && (style.top.a > 0 || style.bottom.a > 0)) {
        // An opaque border lies a little over the face, which must not shine through at its outer rim.
        const bool covered = style.border > 0 && !style.dashed && style.borderColour.a >= 1;
        // A border of 4 moves the face in by 2, and a radius of 12 becomes 10.
        const float inset = covered ? style.border * .5f : 0;
        skin.top = style.top;
        skin.bottom = style.bottom;
        skin.span = face;
        if (amount == 1) brush.rounded(grown(face, -inset), style.radius.shrunk(inset), skin);
        else if (!brush.bar(face, style.radius, style.shown, skin)) brush.part(face, style.radius, style.shown, skin);
    }
    skin.top = skin.bottom = style.borderColour;
    if (style.border > 0 && style.dashed) brush.dashes(face, style.radius, style.border, skin);
    else if (style.border > 0) brush.border(face, style.radius, style.border, skin);
}

// A picture over a whole box: a plain quad, or a shape when corners are round or only a part shows.
static void picture(Brush& brush, Box2 box, Skin skin, const ImageStyle& style) {
    skin.top = skin.bottom = style.tint;
    skin.grey = style.grey;
    if (style.mirrored) std::swap(skin.part.low.x, skin.part.high.x);
    if (style.radius.largest() > 0 || style.shown.amount < 1) brush.part(box, style.radius, style.shown, skin);
    else brush.quad(box, skin);
}

void Paint::texture(TextureId texture, Box2 box, const ImageStyle& style, Box2 part) {
    Brush brush(*this);
    box = brush.snapped(box);
    if (box.size().x <= 0 || box.size().y <= 0 || !brush.start(box, texture)) return;
    Skin skin;
    skin.textured = true;
    skin.over = box;
    skin.part = part;
    picture(brush, box, skin, style);
}

void Paint::image(const Sprite& sprite, Box2 box, const ImageStyle& style) {
    const SpriteData* data = sprite.data;
    if (!data) return;
    Brush brush(*this);
    box = brush.snapped(box);
    const Vec2 size = box.size();
    if (size.x <= 0 || size.y <= 0) return;
    // A tile at half its own size gets half its radius, border and edge; above its own size they
    // don't grow.
    const float small = std::min({1.f, size.x / data->size.x, size.y / data->size.y});
    // What flies in from far larger is blurred by its own speed: a picture a little above its usual size will do.
    constexpr float kEnough = 256, kOfItsOwn = 1.5f;
    // A sprite of 200 points shown at 100 gets max(256, 300) / 100 = 3, so at most three times the
    // screen's scale. Shown at 600 it gets .5, and the screen's scale itself is the limit.
    const float enough = std::max(kEnough, kOfItsOwn * std::max(data->size.x, data->size.y)) / std::max(size.x, size.y);
    const float pixels = std::min(brush.pictureScale(), scale * std::max(1.f, enough));
    if (data->isBox() && std::max(size.x, size.y) * pixels > 150) {
        BoxStyle tile = *data->tile;
        tile.top = tile.top * style.tint;
        tile.bottom = tile.bottom * style.tint;
        tile.borderColour = tile.borderColour * style.tint;
        tile.edge *= small;
        tile.border *= small;
        const Corners& r = tile.radius;
        tile.radius = {r.topLeft * small, r.topRight * small, r.bottomRight * small, r.bottomLeft * small};
        tile.shown = style.shown;
        tile.grey = style.grey;
        return this->box(box, tile);
    }
    if (!brush.start(box)) return;
    const Box2 covered = brush.pixels(box);
    ImageStyle shown = style;
    // Asked before this picture lays its own ground, which would otherwise be the one found. A
    // sign that the caller has tinted keeps its tint.
    if (const Sign* sign = data->plainSign(); sign && style.tint.withAlpha(1) == Colour() && isLight(covered.middle()))
        shown.tint = sign->tint.withAlpha(style.tint.a);
    if (data->tile) layGround(covered, *data->tile);
    else if (data->isWhole) grounds.push_back({covered, false});
    Skin skin;
    skin.cover(box, data->place(int(size.x * pixels + .5f), int(size.y * pixels + .5f), pixels));
    picture(brush, box, skin, shown);
}

// The parameter hides the member of the same name: it is the picture to add, not the last frame.
// Sizes are taken from the middle of the screen, so at .9 a point 100 pixels beside it moves to
// 90.
void Paint::repeat(const Painted& before, float alpha, float size) {
    const uint32_t firstVertex = uint32_t(out.vertices.size()), firstIndex = uint32_t(out.indices.size());
    const Vec2 middle = out.size * .5f;
    auto moved = [&](Vec2 p) { return middle + (p - middle) * size; };
    const uint32_t part = uint32_t(clamp01(alpha) * 256);
    for (PaintedVertex v : before.vertices) {
        const Vec2 at = moved({v.x, v.y});
        v.x = at.x;
        v.y = at.y;
        // Two bytes are scaled at once, each with 8 free bits above it, and 255 * 256 still fits.
        // At half strength the part is 128, and a byte of 200 becomes 100.
        v.colour = ((v.colour & 0xFF00FF) * part >> 8 & 0xFF00FF) | ((v.colour >> 8 & 0xFF00FF) * part & 0xFF00FF00);
        out.vertices.push_back(v);
    }
    // The picture counts its vertices and indices from 0, so both are moved behind what the frame
    // holds already.
    for (uint32_t index : before.indices) out.indices.push_back(firstVertex + index);
    for (PaintedBatch batch : before.batches) {
        batch.firstIndex += firstIndex;
        out.batches.push_back(batch);
    }
}
