/*
 * Builds the triangles for marks such as puffs, ribbons and flat pieces on the ground, and paints
 * the picture the marks are taken from. MarkMesh::add chooses a builder by the kind of the batch;
 * the builder works out four corners for each piece, and quad turns them into vertices and
 * indices. drawMarks fills the picture pixel by pixel through toneOf, which asks sign for a
 * distance or shape for a coverage. Both halves must agree on kMarkSide, kMarksAcross and the
 * numbers of the marks, because these decide which cell a mark has.
 */
#include "engine/render/marks.h"

#include <algorithm>

// ---- Triangles ----------------------------------------------------------------------------------------------------

void MarkMesh::add(const Picture& picture, const MarkBatch& batch, const CameraView& camera) {
    // Returns before the address is taken: an empty batch may point past the last puff.
    if (!batch.count) return;
    const Puff* first = &picture.puffs[batch.first];
    if (batch.kind == MarkBatch::Puffs) puffs(first, batch.count, batch, camera);
    else if (batch.kind == MarkBatch::Ribbon) ribbon(first, batch.count, batch, camera.place);
    else ground(first, batch.count, batch);
}

// Corners run around the quad; the first colour is that of the first and last corner.
void MarkMesh::quad(const Vec3 (&at)[4], const Vec2 (&uv)[4], Mark mark, const Colour (&colours)[2], float light) {
    uint32_t start = uint32_t(vertices.size());
    // Half a pixel of the picture, measured in cells. Keeping the coordinates this far inside the
    // cell stops smooth sampling from mixing in the neighbouring mark.
    const float cell = 1.f / kMarksAcross, edge = .5f / kMarkSide;
    // The cell's column and row. If there were 8 marks across, mark 10 would be in column 2 of row
    // 1.
    Vec2 corner{float(int(mark) % kMarksAcross), float(int(mark) / kMarksAcross)};
    for (int i = 0; i < 4; i++) {
        const Colour& c = colours[i == 1 || i == 2];
        auto byte = [](float v) { return uint8_t(clamp01(v) * 255 + .5f); };
        Vertex v{};
        v.at = at[i];
        // The colour is multiplied by its alpha here, to suit the picture, whose pixels are
        // multiplied by their coverage too.
        v.colour[0] = byte(c.r * c.a);
        v.colour[1] = byte(c.g * c.a);
        v.colour[2] = byte(c.b * c.a);
        // With an alpha of .5 and no light this is 128, and the mark covers half of what is
        // behind. With a light of 1 it is 0: the mark covers nothing and only adds its colour.
        v.glow = byte(c.a * (1 - light));  // how much of what lies behind it covers
        // 32767 stands for 1 in a signed 16-bit coordinate.
        v.u = int16_t((corner.x + clamp(uv[i].x, edge, 1 - edge)) * cell * 32767);
        v.v = int16_t((corner.y + clamp(uv[i].y, edge, 1 - edge)) * cell * 32767);
        vertices.push_back(v);
    }
    // Two triangles that share the diagonal from corner 0 to corner 2.
    for (uint32_t c : {0u, 1u, 2u, 0u, 2u, 3u}) corners.push_back(start + c);
}

void MarkMesh::puffs(const Puff* first, int count, const MarkBatch& batch, const CameraView& view) {
    const Matrix& camera = view.place;
    for (const Puff* p = first; p < first + count; p++) {
        // The depth along the view, not the straight distance, so a puff fades alike in the middle
        // and at the rim of the screen.
        const float away = dot(p->at - camera.at, camera.z);
        // Puffs near the camera fade out. With a clearAhead of 4 they are gone at a depth of 2,
        // half there at 3 and full from 4 on.
        const float there = view.clearAhead > 0 ? clamp01(2 * away / view.clearAhead - 1) : 1;
        const Colour colour = p->colour.withAlpha(p->colour.a * there);
        if (colour.a <= 0 || p->size <= 0) continue;
        Vec3 x = camera.x, y = camera.y;
        float half = p->size / 2;
        if (p->stretch != Vec3{}) {  // along its way, as it is seen
            // Taking away the part along the view leaves the way as it appears on the screen. A
            // puff flying straight at the camera has almost none left; it keeps the camera's x and
            // looks round.
            Vec3 way = p->stretch - camera.z * dot(p->stretch, camera.z);
            float length = way.length();
            x = length > 1e-4f ? way / length : x;
            y = cross(camera.z, x);
            // The stretch is added to the size: size 1 with a visible stretch of 3 gives a quad 4
            // long and 1 wide.
            x = x * (half + length / 2);
            y = y * half;
        } else {
            float s = std::sin(p->turn * kDegrees) * half, c = std::cos(p->turn * kDegrees) * half;
            // Keeps the old x, which the line for y still needs after x is overwritten.
            Vec3 right = x;
            x = right * c + y * s;
            y = y * c - right * s;
        }
        // From the lower left around the quad, in step with the texture corners, whose v grows
        // downward.
        Vec3 at[4] = {p->at - x - y, p->at + x - y, p->at + x + y, p->at - x + y};
        quad(at, {{0, 1}, {1, 1}, {1, 0}, {0, 0}}, batch.mark, {colour, colour}, batch.light);
    }
}

void MarkMesh::ribbon(const Puff* points, int count, const MarkBatch& batch, const Matrix& camera) {
    // A single point has no direction, so there is nothing to draw.
    if (count < 2) return;
    // The side of each point: across the line and across the view.
    auto side = [&](int i) {
        // A stretch given with the point is taken as its side as it stands, half the width long.
        // Otherwise the direction comes from both neighbours, so the ribbon bends evenly at a
        // point; the ends use the one neighbour they have.
        if (points[i].stretch != Vec3{}) return points[i].stretch;
        Vec3 along = points[std::min(i + 1, count - 1)].at - points[std::max(i - 1, 0)].at;
        return cross(along, points[i].at - camera.at).normalized() * (points[i].size / 2);
    };
    float length = 0;
    for (int i = 1; i < count; i++) length += distance(points[i].at, points[i - 1].at);
    // Without a repeat the mark is laid once along the whole ribbon. The lower bound avoids
    // dividing by zero when all points coincide.
    float unit = batch.repeat > 0 ? batch.repeat : std::max(length, 1e-4f), gone = 0;
    Vec3 from = side(0);
    for (int i = 1; i < count; i++) {
        const Puff &a = points[i - 1], &b = points[i];
        Vec3 to = side(i);
        float piece = distance(a.at, b.at), done = 0;
        // With a repeat of 2 and pieces of 3, the first piece gives a quad for u from 0 to 1 and
        // one from 0 to .5. The next piece goes on at .5, since `gone` is 3 by then. A piece
        // without length gives no quad.
        while (done < piece) {  // a mark that repeats begins anew in the middle of a piece
            float u = std::fmod(gone + done, unit) / unit;
            // Goes to the end of the mark or of the piece, whichever is nearer. Rounding can leave
            // u just below 1 and the rest almost 0; the least step makes sure that the loop moves
            // on.
            float step = std::min(piece - done, std::max(unit * (1 - u), unit * 1e-3f));
            // Close to the end t becomes exactly 1, so the quad ends on the point where the next
            // piece starts and no gap shows.
            float s = done / piece, t = done + step > piece * .9999f ? 1 : (done + step) / piece;
            Vec3 p = mix(a.at, b.at, s), q = mix(a.at, b.at, t), ps = mix(from, to, s), qs = mix(from, to, t);
            float v = std::min(u + step / unit, 1.f);
            // Corners 1 and 2 are those at q, which is why the colour at t comes second.
            quad({p - ps, q - qs, q + qs, p + ps}, {{u, 1}, {v, 1}, {v, 0}, {u, 0}}, batch.mark,
                 {mix(a.colour, b.colour, s), mix(a.colour, b.colour, t)}, batch.light);
            done += step;
        }
        gone += piece;
        from = to;
    }
}

void MarkMesh::ground(const Puff* first, int count, const MarkBatch& batch) {
    for (const Puff* p = first; p < first + count; p++) {
        float half = p->size / 2, s = std::sin(p->turn * kDegrees) * half, c = std::cos(p->turn * kDegrees) * half;
        Vec3 x{c, 0, -s}, z{s, 0, c};
        // z is half the size long, and the factor makes it half of stretch.z: size 1 with a
        // stretch.z of 4 gives a stripe 1 wide and 4 long.
        z = z * (p->stretch.z > 0 ? p->stretch.z / p->size : 1);  // a stripe: as long as it says
        Vec3 at[4] = {p->at - x - z, p->at + x - z, p->at + x + z, p->at - x + z};
        quad(at, {{0, 1}, {1, 1}, {1, 0}, {0, 0}}, batch.mark, {p->colour, p->colour}, batch.light);
    }
}

// ---- Shapes -------------------------------------------------------------------------------------------------------

namespace {
// How much of the mark is at a place; both run from -1 to 1, y upward.
float soft(float distance, float width) { return clamp01(.5f - distance / width); }  // inside below 0
// t is the nearest place on the stroke, held between its ends. Subtracting a width from the result
// gives a thick line with round ends. The two ends must differ, as the length is divided by.
float line(Vec2 p, Vec2 a, Vec2 b) {                                                 // distance to a stroke
    Vec2 way = b - a;
    float t = clamp01(((p.x - a.x) * way.x + (p.y - a.y) * way.y) / (way.x * way.x + way.y * way.y));
    return (p - a - way * t).length();
}
float disc(Vec2 p, Vec2 at, float radius) { return (p - at).length() - radius; }
// Exact inside and beside the edges; beyond a corner it gives the larger of the two gaps and not
// the slanting distance.
float box(Vec2 p, Vec2 at, Vec2 half) {
    return std::max(std::fabs(p.x - at.x) - half.x, std::fabs(p.y - at.y) - half.y);
}
// As distances are below 0 inside, the larger of two is inside where both are, and the smaller
// where at least one is. Turning the sign of b swaps its inside and outside, which cuts it out of
// a.
float both(float a, float b) { return std::max(a, b); }
float either(std::initializer_list<float> parts) { return std::min(parts); }
float without(float a, float b) { return std::max(a, -b); }
float polygon(Vec2 p, std::initializer_list<Vec2> corners) {
    // Farther than anything in the field from -1 to 1, so the first edge replaces it.
    float nearest = 9;
    bool isInside = false;
    Vec2 a = *(corners.end() - 1);
    for (Vec2 b : corners) {
        nearest = std::min(nearest, line(p, a, b));
        // Counts the edges that a line from p to the right crosses; an odd number means inside.
        // The first test also rules out level edges, which would divide by zero.
        if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) isInside = !isInside;
        a = b;
    }
    return isInside ? -nearest : nearest;
}
// A point that narrows from a round end at `a` to `b`
float tapered(Vec2 p, Vec2 a, Vec2 b, float width) {
    Vec2 way = b - a;
    float t = clamp01(((p.x - a.x) * way.x + (p.y - a.y) * way.y) / (way.x * way.x + way.y * way.y));
    // The width shrinks along the way: .5 at `a` is .25 halfway and 0 at `b`.
    return (p - a - way * t).length() - width * (1 - t);
}

// The signs that tell whose effect it is, as distances to their edges
float sign(Mark mark, Vec2 p) {
    // `around` is 0 at the top and grows clockwise. `side` folds the left half onto the right, so
    // a shape given for one side appears on both.
    float r = p.length(), around = std::atan2(p.x, p.y), side = std::fabs(p.x);
    auto spokes = [&](int count, float inner, float outer) {
        // The radius swings between the two limits `count` times around. With 8, .5 and .98 it is
        // .98 at the top and .5 an eighth of a half turn further.
        return r - mix(inner, outer, .5f + .5f * std::cos(around * float(count)));
    };
    switch (mark) {
        case Mark::Flame:
            return without(
                either({tapered(p, {0, -.35f}, {.1f, .98f}, .56f), tapered(p, {-.3f, -.3f}, {-.62f, .5f}, .36f),
                        tapered(p, {.3f, -.35f}, {.66f, .3f}, .34f)}),
                tapered(p, {.02f, -.52f}, {.06f, .02f}, .2f));
        case Mark::Drop: return tapered(p, {0, -.35f}, {0, .95f}, .55f);
        case Mark::Bolt:
            return polygon(p, {{.3f, .98f}, {-.52f, -.12f}, {-.06f, -.12f}, {-.32f, -.98f}, {.54f, .2f}, {.08f, .2f}});
        case Mark::Feather: {
            // Two large discs overlap in a pointed lens; each reaches .42 past the middle, which
            // makes it .84 wide.
            float vane = both(disc(p, {.66f, 0}, 1.08f), disc(p, {-.66f, 0}, 1.08f));
            return either(
                {without(vane, line(p, {0, -.1f}, {.5f, .25f}) - .05f), line(p, {0, -.95f}, {0, .7f}) - .05f});
        }
        case Mark::Petal:
            return without(both(disc(p, {.45f, 0}, .95f), disc(p, {-.45f, 0}, .95f)), disc(p, {0, .95f}, .22f));
        case Mark::Note:
            return either({disc(p, {-.4f, -.6f}, .28f), disc(p, {.45f, -.45f}, .28f),
                           line(p, {-.17f, -.6f}, {-.17f, .65f}) - .07f, line(p, {.68f, -.45f}, {.68f, .8f}) - .07f,
                           line(p, {-.17f, .65f}, {.68f, .8f}) - .13f});
        case Mark::Moon: return without(disc(p, {}, .88f), disc(p, {.42f, .18f}, .72f));
        // Rays are cut off below .6 and the disc ends at .5, which leaves a gap between them.
        case Mark::Sun: return either({r - .5f, without(spokes(8, .5f, .98f), r - .6f)});
        case Mark::Gear: {
            // Clamping flattens the wave into teeth: it would run from .53 to 1.13 but is held
            // between .72 and .95.
            float teeth = clamp(.83f + .3f * std::cos(around * 8), .72f, .95f);
            return without(r - teeth, r - .3f);
        }
        case Mark::Paw:
            return either({disc(p, {0, -.35f}, .45f), disc(p, {-.62f, .2f}, .2f), disc(p, {-.23f, .55f}, .22f),
                           disc(p, {.23f, .55f}, .22f), disc(p, {.62f, .2f}, .2f)});
        case Mark::Coin: return without(either({std::fabs(r - .8f) - .12f, r - .55f}), box(p, {}, {.17f, .17f}));
        case Mark::Bubble:
            // The absolute value of a distance less a width turns an edge into a line: this ring
            // runs from .78 to .90.
            return either({std::fabs(r - .84f) - .06f, disc(p, {-.35f, .4f}, .17f), disc(p, {.3f, -.5f}, .08f)});
        case Mark::Eye:
            return either({without(both(disc(p, {0, -.6f}, 1.1f), disc(p, {0, .6f}, 1.1f)), r - .42f), r - .26f});
        case Mark::Ink:
            return either({spokes(7, .5f, .72f) + .1f * std::cos(around * 3), disc(p, {.75f, .5f}, .14f),
                           disc(p, {-.6f, -.72f}, .11f)});
        case Mark::Gem: {
            float cut = std::max(side * .8f + std::max(p.y, 0.f) * .9f, side * 1.15f - p.y * .8f) - .78f;
            return without(cut, line(p, {-.9f, .22f}, {.9f, .22f}) - .035f);
        }
        case Mark::Cloud:
            return either({disc(p, {-.45f, -.15f}, .38f), disc(p, {0, .15f}, .5f), disc(p, {.5f, -.15f}, .35f),
                           box(p, {0, -.35f}, {.5f, .18f})});
        case Mark::Wave: {  // it breaks to the right
            float crest = without(disc(p, {-.16f, -.1f}, .8f), disc(p, {.3f, .02f}, .6f));
            float tip = tapered(p, {.06f, .56f}, {.62f, .2f}, .16f);
            float sea = std::max({p.y + .52f + .1f * std::cos(p.x * 7 - 1), -p.y - .86f, side - .95f});
            return either({std::max(crest, -p.y - .86f), tip, sea});
        }
        case Mark::Paper: {
            float wing = std::max({p.y * .5f + side * 1.1f - .45f, -p.y - .8f - side * .25f});
            return without(wing, line(p, {0, -1}, {0, .6f}) - .035f);
        }
        case Mark::Ear: {
            float best = line(p, {0, -1}, {0, .2f}) - .05f;
            for (float y : {-.25f, .1f, .45f})
                best = either({best, tapered({side, p.y}, {.12f, y}, {.5f, y + .4f}, .19f)});
            return either({best, tapered(p, {0, .5f}, {0, 1}, .17f)});
        }
        case Mark::Thread:
            return either({std::fabs(disc(p, {-.3f, .25f}, .42f)) - .07f, std::fabs(disc(p, {.35f, -.1f}, .36f)) - .07f,
                           line(p, {-.9f, -.75f}, {.7f, -.75f}) - .06f, line(p, {-.5f, -.1f}, {-.9f, -.75f}) - .06f});
        case Mark::Button: {
            // Both axes are folded, so one disc makes four holes.
            float holes = either({disc({side, std::fabs(p.y)}, {.24f, .24f}, .13f)});
            return without(without(r - .9f, holes), std::fabs(r - .66f) - .04f);
        }
        case Mark::Lantern:
            return without(either({both(disc(p, {0, 0}, .7f), std::fabs(p.y) - .55f), box(p, {0, .68f}, {.3f, .1f}),
                                   box(p, {0, -.68f}, {.3f, .1f}), line(p, {0, -.7f}, {0, -.98f}) - .05f}),
                           std::fabs(side - .3f) - .035f);
        case Mark::Candy:
            return either({without(r - .46f, line(p, {-.3f, -.3f}, {.3f, .3f}) - .06f),
                           tapered({side, p.y}, {.85f, .3f}, {.4f, 0}, .2f),
                           tapered({side, p.y}, {.85f, -.3f}, {.4f, 0}, .2f)});
        case Mark::Peak: {  // two, with snow on the larger one
            float large = polygon(p, {{-.95f, -.72f}, {-.2f, .88f}, {.5f, -.72f}});
            float small = polygon(p, {{0, -.72f}, {.5f, .2f}, {.95f, -.72f}});
            // A zigzag line between about .18 and .3 in height. The larger of it and `large` keeps
            // the cut within the larger mountain.
            float snow = std::fabs(p.y - .3f + .13f * std::fabs(std::remainder(p.x + .2f, .36f) * 5)) - .045f;
            return without(either({large, small}), std::max(snow, large));
        }
        case Mark::Letter: return without(box(p, {}, {.92f, .62f}), line({side, p.y}, {0, -.08f}, {.95f, .62f}) - .05f);
        case Mark::Flag:
            return either(
                {line(p, {-.6f, -1}, {-.6f, .95f}) - .06f,
                 std::max({-.6f - p.x, p.x - .75f + .3f * std::fabs(p.y - .4f) * 3, std::fabs(p.y - .4f) - .42f})});
        case Mark::Pawn:
            return either({disc(p, {0, .5f}, .36f), std::max({side * 1.4f + p.y * .55f - .3f, -p.y - .7f, p.y - .3f}),
                           box(p, {0, -.78f}, {.62f, .13f})});
        case Mark::Crown:
            // The cosine peaks at 0 and at about .85 to either side, which gives three points, .65
            // high.
            return std::max({-p.y - .6f, side - .85f, p.y - .1f - .55f * std::fabs(std::cos(p.x * 3.7f))});
        case Mark::Medal:
            return either({without(disc(p, {0, -.3f}, .6f), disc(p, {0, -.3f}, .42f)), disc(p, {0, -.3f}, .26f),
                           box(p, {0, .62f}, {.28f, .35f})});
        case Mark::Gust: {
            float turn = r * 5.5f - around;
            // The arm winds outward by 2 pi / 5.5, about 1.14, in a full turn. Dividing by 5.5
            // turns the angle back into a distance along the radius.
            float arm = std::fabs(std::remainder(turn, 2 * kPi)) / 5.5f - .12f;
            return std::max(arm, r - .95f);
        }
        case Mark::Flake: {
            float best = 1;
            // Three strokes through the middle make six arms. Each arm has two twigs that leave it
            // at .45, turned by .6 to either side.
            for (int i = 0; i < 3; i++) {
                Vec2 arm{std::cos(i * kPi / 3), std::sin(i * kPi / 3)}, tip = arm * .85f;
                best = std::min(best, line(p, -tip, tip));
                for (float end : {-1.f, 1.f})
                    for (float turn : {-.6f, .6f}) {
                        float a = i * kPi / 3 + turn;
                        best = std::min(best, line(p, arm * (.45f * end),
                                                   arm * (.45f * end) + Vec2{std::cos(a), std::sin(a)} * (.28f * end)));
                    }
            }
            return best - .07f;
        }
        case Mark::Leaf:
            return without(std::max((p - Vec2{.55f, 0}).length(), (p + Vec2{.55f, 0}).length()) - 1.02f,
                           line(p, {0, -.9f}, {0, .5f}) - .03f);
        case Mark::Heart: return tapered({side, p.y}, {.42f, .34f}, {-.05f, -.95f}, .5f);
        case Mark::Rock:
            return without(
                polygon(
                    p,
                    {{-.9f, -.3f}, {-.62f, .5f}, {0, .82f}, {.66f, .56f}, {.92f, -.2f}, {.45f, -.78f}, {-.5f, -.74f}}),
                either({line(p, {-.62f, .5f}, {-.1f, .2f}), line(p, {-.1f, .2f}, {.66f, .56f}),
                        line(p, {-.1f, .2f}, {-.05f, -.4f})}) -
                    .035f);
        case Mark::Shield: {
            float edge = std::max(side - .74f, std::max(p.y - .82f + .2f * side, .8f * side - .62f * p.y - .6f));
            // A line .2 inside the edge, following its outline.
            return without(edge, std::fabs(edge + .2f) - .04f);
        }
        case Mark::Sword:
            return either({polygon(p, {{-.13f, -.3f}, {-.13f, .72f}, {0, .98f}, {.13f, .72f}, {.13f, -.3f}}),
                           box(p, {0, -.36f}, {.42f, .09f}), box(p, {0, -.68f}, {.08f, .26f}),
                           disc(p, {0, -.92f}, .12f)});
        case Mark::Bell:
            return without(either({both(disc({side, p.y}, {-.08f, .12f}, .66f), -p.y - .1f),
                                   polygon({side, p.y}, {{0, .1f}, {.58f, .1f}, {.82f, -.58f}, {0, -.58f}}),
                                   disc(p, {0, -.7f}, .2f), disc(p, {0, .82f}, .13f)}),
                           std::fabs(p.y + .36f) - .035f);
        case Mark::Clock:
            return either({std::fabs(r - .8f) - .1f, line(p, {}, {0, .52f}) - .07f, line(p, {}, {.34f, -.16f}) - .07f,
                           disc(p, {}, .12f)});
        case Mark::Net: {
            // The remainder repeats two sets of slanting lines. Their sum and difference grow
            // about 1.4 times as fast as the distance, which the .7 makes up for.
            float x = std::remainder(p.x + p.y, .8f), y = std::remainder(p.x - p.y, .8f);
            return either(
                {both(std::min(std::fabs(x), std::fabs(y)) * .7f - .06f, r - .85f), std::fabs(r - .85f) - .07f});
        }
        case Mark::Fish:
            return without(either({both(disc(p, {.12f, -.62f}, .98f), disc(p, {.12f, .62f}, .98f)),
                                   polygon(p, {{-.45f, 0}, {-.95f, .5f}, {-.8f, 0}, {-.95f, -.5f}})}),
                           disc(p, {.5f, .1f}, .08f));
        case Mark::Anchor:
            return either({std::fabs(disc(p, {0, .74f}, .16f)) - .06f, line(p, {0, .56f}, {0, -.8f}) - .09f,
                           line(p, {-.34f, .34f}, {.34f, .34f}) - .08f,
                           both(std::fabs(disc(p, {0, -.12f}, .68f)) - .09f, p.y + .28f),
                           polygon({side, p.y}, {{.5f, -.3f}, {.92f, -.3f}, {.74f, .06f}})});
        case Mark::Bricks: {
            // Rows are .52 high. The middle one is unshifted and those above and below move by
            // .42, half a brick.
            float row = std::remainder(p.y, .52f), shift = std::fabs(p.y) < .26f ? 0 : .42f;
            float gaps = std::min(std::fabs(std::fabs(row) - .26f), std::fabs(std::remainder(p.x + shift, .84f)));
            return without(box(p, {}, {.9f, .76f}), gaps - .04f);
        }
        case Mark::Burst: {  // long and short rays
            // cos(4a) is positive for four rays and negative for four between them, which are the
            // shorter ones. The third power makes them narrow.
            float ray = std::pow(std::fabs(std::cos(around * 4)), 3.f) * (std::cos(around * 4) > 0 ? .6f : .34f);
            return (r - .38f - ray) * .6f;
        }
        case Mark::Dart:
            return polygon({side, p.y}, {{0, .98f}, {.2f, .3f}, {.62f, -.62f}, {.16f, -.3f}, {.1f, -.8f}, {0, -.8f}});
        case Mark::Starlet: {
            float best = -9;
            for (int i = 0; i < 5; i++) {  // five edges through the inner corners
                float way = std::remainder(around - i * .4f * kPi, 2 * kPi);
                // Only the edge whose fifth of the circle holds p counts; -9 loses against it. The
                // outline is at .3 / .31, about .97, at the tips and about .37 between them.
                best = std::max(best, std::fabs(way) < .2f * kPi
                                          ? r * (.31f * std::cos(way) + .95f * std::fabs(std::sin(way)))
                                          : -9);
            }
            return best - .3f;
        }
        // Far outside, so a mark without a sign stays empty.
        default: return 1;
    }
}

bool isSign(Mark mark) {
    // Relies on the order of the enumeration: Flame and everything after it are signs. Each needs
    // a case in sign, or it comes out empty.
    return mark >= Mark::Flame || mark == Mark::Flake || mark == Mark::Leaf || mark == Mark::Heart;
}

// Gives the coverage itself and not a distance, from 0 for nothing to 1 for full; a mark without a
// case is full everywhere.
float shape(Mark mark, Vec2 p) {
    float r = p.length();
    const float edge = .05f;
    switch (mark) {
        case Mark::Dot: return std::pow(clamp01(1 - r), 1.6f);
        case Mark::Ball: return soft(r - .9f, edge);
        case Mark::Ring: return std::pow(clamp01(1 - std::fabs(r - .78f) / .2f), 1.5f);
        case Mark::Star: {
            // Reaches 1 along the axes but only .25 in x and y on the diagonal, which draws the
            // four thin points. The second term adds a glow in the middle.
            float glint = clamp01(1 - std::sqrt(std::fabs(p.x)) - std::sqrt(std::fabs(p.y)) * 1.0f) * 2.5f;
            return clamp01(glint + std::pow(clamp01(1 - r), 4));
        }
        case Mark::Spark:
            return std::pow(clamp01(1 - std::fabs(p.y) * 3 - std::fabs(p.x) * .4f), .8f) *
                   clamp01((1 - std::fabs(p.x)) * 2);
        case Mark::Smoke: {
            float sum = 0;
            for (int i = 0; i < 6; i++) {
                Vec2 at{std::cos(i * 1.05f) * .42f, std::sin(i * 1.05f) * .42f};
                // Six balls in a ring with radii of .40, .47 and .54 in turn. The largest value
                // counts, so overlaps don't become denser.
                sum = std::max(sum, soft((p - at).length() - (.40f + .07f * (i % 3)), .25f));
            }
            return std::max(sum, soft(r - .5f, .3f)) * .9f;
        }
        case Mark::Shard:
            return soft(std::max({-p.y - .7f, p.x * 1.6f + p.y * .8f - .7f, -p.x * 1.1f + p.y * .7f - .6f}), edge);
        case Mark::Slash: {  // a crescent, thin at both ends
            float inner = (p - Vec2{0, -.38f}).length() - .86f, outer = r - .95f;
            // What is left of a disc once a smaller one, moved down by .38, is cut out. It fades
            // from full at y = .15 to nothing at -.35.
            return soft(std::max(outer, -inner), .1f) * clamp01((p.y + .35f) * 2);
        }
        case Mark::Target: {
            float ring = soft(std::fabs(r - .9f) - .045f, edge), inner = soft(std::fabs(r - .62f) - .02f, edge) * .8f;
            return std::max({ring, inner, soft(r - .88f, edge) * .28f});
        }
        case Mark::Beam: return std::pow(clamp01(1 - std::fabs(p.y)), 1.4f);
        case Mark::Arrow:
            return soft(std::min(line(p, {-.7f, -.35f}, {0, .45f}), line(p, {.7f, -.35f}, {0, .45f})) - .16f, edge);
        case Mark::Crack: {
            float best = 1;
            for (int i = 0; i < 7; i++) {
                // The angles vary with the index and not by chance, so the crack looks the same on
                // each run. Its branches thin out to nothing at a radius of 1.
                float a = i * .9f + .3f * (i % 2), b = a + (i % 2 ? .35f : -.3f);
                Vec2 knee = Vec2{std::cos(a), std::sin(a)} * .45f,
                     tip = Vec2{std::cos(b), std::sin(b)} * (.75f + .06f * (i % 3));
                best = std::min({best, line(p, {}, knee) - .05f * (1 - r), line(p, knee, tip) - .035f * (1 - r)});
            }
            return std::max(soft(best - .01f, .06f), soft(r - .12f, .2f));
        }
        case Mark::Solid: return 1;
        case Mark::Square: return soft(std::max(std::fabs(p.x), std::fabs(p.y)) - .9f, edge);
        default: return 1;
    }
}

struct MarkTone {
    float there, light;
};
// Signs have a dark rim and are lighter above, so that they stand out from any ground.
MarkTone toneOf(Mark mark, Vec2 p) {
    if (!isSign(mark)) return {clamp01(shape(mark, p)), 1};
    constexpr float kRoomForRim = 1.08f, kRim = .07f, kRimLight = .6f;
    // Enlarging the place shrinks the sign to about .93 of its size, which leaves room in the cell
    // for the rim.
    float distance = sign(mark, p * kRoomForRim);
    float face = mix(.88f, 1.f, clamp01(p.y * .7f + .6f));
    // Coverage reaches .07 beyond the sign's edge. There the light is .6, and it rises to that of
    // the face just inside the edge.
    return {soft(distance - kRim, .05f), mix(kRimLight, face, soft(distance + .01f, .07f))};
}
}

std::vector<uint8_t> drawMarks() {
    const int side = kMarkSide * kMarksAcross;
    // Starts as zeros, so cells from Mark::Own on, which are skipped, stay fully transparent.
    std::vector<uint8_t> pixels(size_t(side) * side * 4);
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
            // The same numbering as in quad, row by row from the top.
            Mark mark = Mark(y / kMarkSide * kMarksAcross + x / kMarkSide);
            if (mark >= Mark::Own) continue;
            // The middle of the pixel, from -1 to 1 within its cell. y is turned around because
            // rows count downward while the shapes have y upward.
            Vec2 p{(x % kMarkSide + .5f) / kMarkSide * 2 - 1, 1 - (y % kMarkSide + .5f) / kMarkSide * 2};
            MarkTone tone = toneOf(mark, p);
            uint8_t* pixel = &pixels[(size_t(y) * side + x) * 4];
            std::fill_n(pixel, 3, uint8_t(tone.there * tone.light * 255 + .5f));
            pixel[3] = uint8_t(tone.there * 255 + .5f);
        }
    return pixels;
}
