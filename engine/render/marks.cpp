#include "engine/render/marks.h"

#include <algorithm>

// ---- Triangles ----------------------------------------------------------------------------------------------------

void MarkMesh::add(const Picture& picture, const MarkBatch& batch, const Matrix& camera) {
    if (!batch.count) return;
    const Puff* first = &picture.puffs[batch.first];
    if (batch.kind == MarkBatch::Puffs) puffs(first, batch.count, batch, camera);
    else if (batch.kind == MarkBatch::Ribbon) ribbon(first, batch.count, batch, camera);
    else ground(first, batch.count, batch);
}

// Corners run around the quad; the first colour is that of the first and last corner.
void MarkMesh::quad(const Vec3 (&at)[4], const Vec2 (&uv)[4], Mark mark, const Colour (&colours)[2], float light) {
    uint32_t start = uint32_t(vertices.size());
    const float cell = 1.f / kMarksAcross, edge = .5f / kMarkSide;
    Vec2 corner{float(int(mark) % kMarksAcross), float(int(mark) / kMarksAcross)};
    for (int i = 0; i < 4; i++) {
        const Colour& c = colours[i == 1 || i == 2];
        auto byte = [](float v) { return uint8_t(clamp01(v) * 255 + .5f); };
        Vertex v{};
        v.at = at[i];
        v.colour[0] = byte(c.r * c.a);
        v.colour[1] = byte(c.g * c.a);
        v.colour[2] = byte(c.b * c.a);
        v.glow = byte(c.a * (1 - light));  // how much of what lies behind it covers
        v.u = int16_t((corner.x + clamp(uv[i].x, edge, 1 - edge)) * cell * 32767);
        v.v = int16_t((corner.y + clamp(uv[i].y, edge, 1 - edge)) * cell * 32767);
        vertices.push_back(v);
    }
    for (uint32_t c : {0u, 1u, 2u, 0u, 2u, 3u}) corners.push_back(start + c);
}

void MarkMesh::puffs(const Puff* first, int count, const MarkBatch& batch, const Matrix& camera) {
    for (const Puff* p = first; p < first + count; p++) {
        if (p->colour.a <= 0 || p->size <= 0) continue;
        Vec3 x = camera.x, y = camera.y;
        float half = p->size / 2;
        if (p->stretch != Vec3{}) {  // along its way, as it is seen
            Vec3 way = p->stretch - camera.z * dot(p->stretch, camera.z);
            float length = way.length();
            x = length > 1e-4f ? way / length : x;
            y = cross(camera.z, x);
            x = x * (half + length / 2);
            y = y * half;
        } else {
            float s = std::sin(p->turn * kDegrees) * half, c = std::cos(p->turn * kDegrees) * half;
            Vec3 right = x;
            x = right * c + y * s;
            y = y * c - right * s;
        }
        Vec3 at[4] = {p->at - x - y, p->at + x - y, p->at + x + y, p->at - x + y};
        quad(at, {{0, 1}, {1, 1}, {1, 0}, {0, 0}}, batch.mark, {p->colour, p->colour}, batch.light);
    }
}

void MarkMesh::ribbon(const Puff* points, int count, const MarkBatch& batch, const Matrix& camera) {
    if (count < 2) return;
    // The side of each point: across the line and across the view.
    auto side = [&](int i) {
        if (points[i].stretch != Vec3{}) return points[i].stretch;
        Vec3 along = points[std::min(i + 1, count - 1)].at - points[std::max(i - 1, 0)].at;
        return cross(along, points[i].at - camera.at).normalized() * (points[i].size / 2);
    };
    float length = 0;
    for (int i = 1; i < count; i++) length += distance(points[i].at, points[i - 1].at);
    float unit = batch.repeat > 0 ? batch.repeat : std::max(length, 1e-4f), gone = 0;
    Vec3 from = side(0);
    for (int i = 1; i < count; i++) {
        const Puff &a = points[i - 1], &b = points[i];
        Vec3 to = side(i);
        float piece = distance(a.at, b.at), done = 0;
        while (done < piece) {  // a mark that repeats begins anew in the middle of a piece
            float u = std::fmod(gone + done, unit) / unit;
            float step = std::min(piece - done, std::max(unit * (1 - u), unit * 1e-3f));
            float s = done / piece, t = done + step > piece * .9999f ? 1 : (done + step) / piece;
            Vec3 p = mix(a.at, b.at, s), q = mix(a.at, b.at, t), ps = mix(from, to, s), qs = mix(from, to, t);
            float v = std::min(u + step / unit, 1.f);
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
        z = z * (p->stretch.z > 0 ? p->stretch.z / p->size : 1);  // a stripe: as long as it says
        Vec3 at[4] = {p->at - x - z, p->at + x - z, p->at + x + z, p->at - x + z};
        quad(at, {{0, 1}, {1, 1}, {1, 0}, {0, 0}}, batch.mark, {p->colour, p->colour}, batch.light);
    }
}

// ---- Shapes -------------------------------------------------------------------------------------------------------

namespace {
// How much of the mark is at a place; both run from -1 to 1, y upward.
float soft(float distance, float width) { return clamp01(.5f - distance / width); }  // inside below 0
float line(Vec2 p, Vec2 a, Vec2 b) {                                                 // distance to a stroke
    Vec2 way = b - a;
    float t = clamp01(((p.x - a.x) * way.x + (p.y - a.y) * way.y) / (way.x * way.x + way.y * way.y));
    return (p - a - way * t).length();
}
float shape(Mark mark, Vec2 p) {
    float r = p.length();
    const float edge = .05f;
    switch (mark) {
        case Mark::Dot: return std::pow(clamp01(1 - r), 1.6f);
        case Mark::Ball: return soft(r - .9f, edge);
        case Mark::Ring: return std::pow(clamp01(1 - std::fabs(r - .78f) / .2f), 1.5f);
        case Mark::Star: {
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
                sum = std::max(sum, soft((p - at).length() - (.40f + .07f * (i % 3)), .25f));
            }
            return std::max(sum, soft(r - .5f, .3f)) * .9f;
        }
        case Mark::Shard:
            return soft(std::max({-p.y - .7f, p.x * 1.6f + p.y * .8f - .7f, -p.x * 1.1f + p.y * .7f - .6f}), edge);
        case Mark::Slash: {  // a crescent, thin at both ends
            float inner = (p - Vec2{0, -.38f}).length() - .86f, outer = r - .95f;
            return soft(std::max(outer, -inner), .1f) * clamp01((p.y + .35f) * 2);
        }
        case Mark::Target: {
            float ring = soft(std::fabs(r - .9f) - .045f, edge), inner = soft(std::fabs(r - .62f) - .02f, edge) * .8f;
            return std::max({ring, inner, soft(r - .88f, edge) * .28f});
        }
        case Mark::Beam: return std::pow(clamp01(1 - std::fabs(p.y)), 1.4f);
        case Mark::Flake: {
            float best = 1;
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
            return soft(best - .05f, edge);
        }
        case Mark::Leaf: {
            float side = std::max((p - Vec2{.55f, 0}).length(), (p + Vec2{.55f, 0}).length()) - 1.02f;
            return soft(side, edge) * (std::fabs(p.x) < .035f ? .6f : 1);
        }
        case Mark::Heart: {
            float x = std::fabs(p.x) * 1.15f, y = p.y * 1.1f + .12f;
            float a = x * x + y * y - .5f, value = a * a * a - x * x * y * y * y;
            return soft(value * 6, .12f);
        }
        case Mark::Arrow:
            return soft(std::min(line(p, {-.7f, -.35f}, {0, .45f}), line(p, {.7f, -.35f}, {0, .45f})) - .16f, edge);
        case Mark::Crack: {
            float best = 1;
            for (int i = 0; i < 7; i++) {
                float a = i * .9f + .3f * (i % 2), b = a + (i % 2 ? .35f : -.3f);
                Vec2 knee = Vec2{std::cos(a), std::sin(a)} * .45f,
                     tip = Vec2{std::cos(b), std::sin(b)} * (.75f + .06f * (i % 3));
                best = std::min({best, line(p, {}, knee) - .05f * (1 - r), line(p, knee, tip) - .035f * (1 - r)});
            }
            return std::max(soft(best - .01f, .06f), soft(r - .12f, .2f));
        }
        case Mark::Solid: return 1;
        case Mark::Square: return soft(std::max(std::fabs(p.x), std::fabs(p.y)) - .9f, edge);
    }
    return 0;
}
}

std::vector<uint8_t> drawMarks() {
    const int side = kMarkSide * kMarksAcross;
    std::vector<uint8_t> pixels(size_t(side) * side * 4);
    for (int y = 0; y < side; y++)
        for (int x = 0; x < side; x++) {
            Mark mark = Mark(y / kMarkSide * kMarksAcross + x / kMarkSide);
            Vec2 p{(x % kMarkSide + .5f) / kMarkSide * 2 - 1, 1 - (y % kMarkSide + .5f) / kMarkSide * 2};
            std::fill_n(&pixels[(size_t(y) * side + x) * 4], 4, uint8_t(clamp01(shape(mark, p)) * 255 + .5f));
        }
    return pixels;
}
