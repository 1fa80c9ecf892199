/*
 * Builds round boxes as polygons and cuts them with straight lines. outlineOf() makes the points,
 * cutTo() keeps a part along one side or around the middle, and common() cuts one outline with
 * every side of another. The y axis points up, and the clockwise order tells common() which side
 * is inside.
 */
#include "engine/screen/outline.h"

#include <array>

static float cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

constexpr int kMostSteps = 32;

// Grows with the root of the radius: 16 pixels give 1.5 * 4 + 1 = 7 pieces. A negative radius
// counts as 0 and gives 1.
int arcSteps(float radius) { return std::clamp(int(1.5f * std::sqrt(std::max(radius, 0.f))) + 1, 1, kMostSteps); }

// Points on a quarter of the unit circle, from the top to the right.
static const Vec2* quarter(int steps) {
    // Row n runs from {0, 1} to {1, 0} in n + 1 points. The steps must lie between 1 and
    // kMostSteps, as those of arcSteps() do.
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
    // A corner without a radius still adds steps + 1 equal points, so 7 steps make 32 points for
    // whatever box.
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
        // A point right on the line is added once, as a crossing needs both signs. From 3 to -1,
        // the crossing lies at 3 / 4 of the way.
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
        // A point a hair before the start stays near 0; as a full turn it would end the walk at
        // once.
        if (angle < -1e-4f) angle += 2 * kPi;
        angle = std::max(angle, lastAngle);
        if (angle >= end) {
            // Finds where the side from the last point to this one meets the ray, which points
            // right for a clockwise amount of .25. If the two are parallel, the point itself is
            // taken instead of dividing by 0.
            float slope = cross(p - last, ray);
            result.add(slope == 0 ? p : last - (p - last) * (cross(last - middle, ray) / slope));
            break;
        }
        result.add(p);
        last = p;
        lastAngle = angle;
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

// The second outline must be convex, since each of its sides cuts off all that lies to its left.
Outline common(Outline a, const Outline& b) {
    for (int i = 0; i < b.count; i++) {
        const Vec2 from = b.points[i], way = b.points[(i + 1) % b.count] - from;
        if (way.length() > 1e-4f) a = cutAlong(a, from, {way.y, -way.x});  // inside lies to the right
    }
    return a;
}
