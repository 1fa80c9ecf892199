/*
 * Turns laid-out text into quads of glyph pictures and closes the frame. text() measures the whole
 * text, then has drawRun() go over it once for each layer, from the shadow up to the faces, and
 * each pass hands its letters to a Brush. Letters whose size isn't known yet wait in `late` with
 * the number of their first vertex, until finish() fills in their corners through place().
 * finish() also decides whether the new frame shows or the earlier one again, so it comes after
 * all painting.
 */
#include "engine/base/helpers.h"
#include "engine/screen/brush.h"
#include "engine/screen/glyphs.h"
#include "engine/screen/pixels.h"
#include "engine/screen/text_layout.h"

namespace {
// Shadows, edges and outlines lie behind all letters: each is a run of its own over the whole text.
struct Run {
    Vec2 offset;
    float outline = 0, blur = 0;  // in points
    // Both point into the TextEffect of the caller, so a Run must not outlive the call of text().
    const Colour* top = nullptr;  // none: the text's own colours
    const Colour* bottom = nullptr;
    bool faces = false;
};
}

// Writes over four vertices that must already exist from firstVertex on. The glyph's measures are
// in pixels, `right` and `up` say where one such pixel goes.
void Paint::place(const Letter& letter, uint32_t firstVertex) {
    const Glyph& glyph = *letter.glyph;
    uint32_t top = packed(letter.top), bottom = packed(letter.bottom);
    if (!glyph.coloured && letter.top != letter.bottom) {
        // The gradient spans the letter's full height, not the glyph's: a glyph 20 high at size 40
        // gets only half of it, so a low letter doesn't run through all the colours.
        const float low = glyph.bottom / letter.size + kBaseline, high = low + glyph.height / letter.size;
        top = packed(mix(letter.bottom, letter.top, clamp01(high)));
        bottom = packed(mix(letter.bottom, letter.top, clamp01(low)));
    }
    Skin skin;
    skin.cover({}, glyph.place);
    const auto& [from, to] = skin.part;
    const Vec2 low = letter.pen + letter.right * glyph.left + letter.up * glyph.bottom;
    const Vec2 across = letter.right * glyph.width, upward = letter.up * glyph.height;
    const Vec2 right = low + across, high = right + upward, left = low + upward;
    PaintedVertex* corner = &out.vertices[firstVertex];
    corner[0] = {low.x, low.y, from.x, from.y, bottom, skin.page, 0};
    corner[1] = {right.x, right.y, to.x, from.y, bottom, skin.page, 0};
    corner[2] = {high.x, high.y, to.x, to.y, top, skin.page, 0};
    corner[3] = {left.x, left.y, from.x, to.y, top, skin.page, 0};
}

void Paint::finish(float seconds) {
    constexpr int kMostRepeated = 6;  // what needs new ones in each frame mustn't stand still
    const int generation = Atlas::shared().generation();
    // The deadline counts only if the earlier frame can stand in: it has content, the same size
    // and the same atlas generation, as its vertices point into the atlas. Otherwise this waits
    // without limit.
    const bool canWait = seconds < INFINITY && !before.batches.empty() && before.size == out.size &&
                         atlas == generation && repeated < kMostRepeated;
    using namespace std::chrono;
    const auto until = canWait ? steady_clock::now() + microseconds(int(seconds * 1e6f)) : Helpers::Time::max();
    if (finishGlyphs(until)) {
        for (const LateLetter& one : late)
            if (one.letter.glyph->place.width) place(one.letter, one.firstVertex);
        repeated = 0;
        atlas = generation;
    } else {
        // isFull goes along, since hidesWorld() must speak of the frame that shows.
        std::swap(out, before);
        isFull = wasFull;
        repeated++;
    }
    // Cleared in both cases: after the swap the vertex numbers would point into the wrong frame.
    late.clear();
}

static void drawRun(Brush& brush, const Affine& to, float alpha, const Box2& clip, const TextLayout& text, Vec2 at,
                    const Run& run) {
    const float pixels = brush.pictureScale();
    const bool upright = brush.upright();
    const Vec2 right = upright ? Vec2{1, 0} : to.x / pixels, up = upright ? Vec2{0, 1} : to.y / pixels;
    // Only the pen is tested, so the margin has to make up for the letter's extent: 120 pixels for
    // 20 points at 2 pixels a point.
    const Box2 seen = grown(clip, 3 * text.letterSize * pixels);  // long texts are mostly scrolled away
    auto faded = [alpha](Colour c) { return c.withAlpha(c.a * alpha); };

    for (const TextQuad& quad : text.quads) {
        if (quad.character <= ' ' || quad.picture) continue;
        // In half steps: the letters of a window that grows are not drawn anew for each frame.
        GlyphLook look{std::round(quad.size * pixels * 2) / 2, quad.bold, quad.italic, run.outline * pixels,
                       run.blur * pixels};
        Vec2 pen = to * (quad.box.low + at + Vec2{0, quad.size * kBaseline});
        if (pen.x > seen.high.x || pen.x < seen.low.x || pen.y > seen.high.y || pen.y < seen.low.y) continue;
        if (upright) {  // small letters may stand between two pixels, which keeps their distances even
            // With 4 steps a pen at 10.3 goes to 10.25, which is pixel 10 and shift 1. With 1 step
            // the shift stays 0, so one picture serves all positions.
            float steps = look.size < 40 && quad.character < 0x2E80 ? 4.f : 1.f;
            float x = std::floor(pen.x * steps + .5f) / steps;
            look.shift = int((x - std::floor(x)) * 4);
            pen = {std::floor(x), std::floor(pen.y + .5f)};
            // Rounded apart from the pen: all letters of a run move by the same whole pixels and
            // keep the shift of their faces.
            pen += Vec2{std::floor(run.offset.x * pixels + .5f), std::floor(run.offset.y * pixels + .5f)};
        } else {
            pen += right * (run.offset.x * pixels) + up * (run.offset.y * pixels);
        }
        const Glyph& glyph = findGlyph(quad.character, look);
        Colour top = faded(run.top ? *run.top : quad.top), bottom = faded(run.bottom ? *run.bottom : quad.bottom);
        if (glyph.coloured) top = bottom = {1, 1, 1, top.a};
        // The rounded size goes along, because place() divides the glyph's measures by it.
        brush.letter({&glyph, pen, right, up, look.size, top, bottom});
    }
}

void Paint::text(const TextLayout& text, Vec2 at, const TextEffect& effect) {
    // Inside out at first; it stays so if all quads are empty, and then nothing is drawn.
    Box2 around{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (const TextQuad& quad : text.quads) {
        if (quad.empty()) continue;
        around.low = {std::min(around.low.x, quad.box.low.x), std::min(around.low.y, quad.box.low.y)};
        around.high = {std::max(around.high.x, quad.box.high.x), std::max(around.high.y, quad.box.high.y)};
    }
    if (around.high.x < around.low.x) return;
    // How far ink may leave the quads. Letter size 20, outline 2, edge 3, blur 4 and offset (0,
    // -2) give 5 + 2 + 3 + 5 + 2 = 17 points.
    const float reach = text.letterSize * .25f + effect.outline + effect.edge + effect.shadow.blur * 1.25f +
                        std::max(std::abs(effect.shadow.offset.x), std::abs(effect.shadow.offset.y));
    Brush brush(*this);
    if (!brush.start({around.low + at - Vec2{reach, reach}, around.high + at + Vec2{reach, reach}})) return;
    auto draw = [&](const Run& run) { drawRun(brush, now.transform, now.alpha, now.clip, text, at, run); };

    // Shadow and edge get the outline's width too, or they would vanish behind an outlined letter.
    if (effect.shadow.colour.a > 0)
        draw({effect.shadow.offset, effect.outline, effect.shadow.blur, &effect.shadow.colour, &effect.shadow.colour});
    if (effect.edge > 0)
        for (float part : {1.f, .5f})  // twice, or thin strokes would stand apart from their edge
            draw({{0, -effect.edge * part}, effect.outline, 0, &effect.edgeColour, &effect.edgeColour});
    if (effect.outline > 0) draw({{}, effect.outline, 0, &effect.outlineColour, &effect.outlineColour});
    if (effect.gradient) draw({{}, 0, 0, &effect.top, &effect.bottom});
    else draw({});

    for (const TextQuad& quad : text.quads) {
        if (quad.empty()) continue;
        if (quad.picture) image(quad.picture, {quad.box.low + at, quad.box.high + at});
        if (!quad.struck) continue;
        const float middle = quad.box.low.y + at.y + quad.size * (kBaseline + .3f);
        // A stroke of 1.4 points at size 20; below about size 14 it stays 1 point thick.
        const float half = std::max(.5f, quad.size * .035f);
        box({{quad.box.low.x + at.x, middle - half}, {quad.box.high.x + at.x, middle + half}}, quad.bottom);
    }
}
