/*
 * Shapes progress over time, by a fixed formula in eased() or by authored points in Curve::at().
 * parseValue and printValue are the pair that valueType() looks for, which lets a Curve be a
 * described field, written as x:y points with spaces between.
 */
#include "engine/core/curve.h"

#include <cmath>
#include <stdexcept>

#include "engine/core/values.h"

float eased(Ease ease, float t) {
    t = clamp01(t);
    float rest = 1 - t;
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::In: return t * t;
        case Ease::Out: return 1 - rest * rest;
        case Ease::InOut: return t < .5f ? 2 * t * t : 1 - 2 * rest * rest;
        case Ease::InSine: return 1 - std::cos(t * kPi / 2);
        case Ease::OutSine: return std::sin(t * kPi / 2);
        case Ease::InOutSine: return (1 - std::cos(t * kPi)) / 2;
        // Dips below 0 before it rises: t = .3 gives about -.08. OutBack is its mirror image and
        // overshoots 1 by as much.
        case Ease::InBack: return t * t * (2.70158f * t - 1.70158f);
        case Ease::OutBack: return 1 - rest * rest * (2.70158f * rest - 1.70158f);
        case Ease::OutElastic:
            // The ends are set apart because the formula alone would finish at about 1.0005.
            return t == 0 || t == 1 ? t : std::pow(2.f, -10 * t) * std::sin((t * 10 - .75f) * kPi * 2 / 3) + 1;
        case Ease::OutBounce: {
            const float d = 2.75f;
            // An arc of the bounce, lowest at middle / d. The numbers make neighbouring arcs meet
            // at 1: at t = 2 / d the second gives .25 + .75.
            auto hop = [&](float middle, float lowest) {
                const float from = t - middle / d;
                return 7.5625f * from * from + lowest;
            };
            if (t < 1 / d) return hop(0, 0);
            if (t < 2 / d) return hop(1.5f, .75f);
            if (t < 2.5f / d) return hop(2.25f, .9375f);
            return hop(2.625f, .984375f);
        }
    }
    return t;
}

float Curve::at(float t) const {
    if (points.empty()) return 1;
    if (t <= points.front().x) return points.front().y;
    // The points must stand in rising x. Of two with the same x the first counts at that x and the
    // second just after it, which makes a jump.
    for (size_t i = 1; i < points.size(); i++)
        if (t <= points[i].x) {
            float part = (t - points[i - 1].x) / std::max(points[i].x - points[i - 1].x, 1e-6f);
            // Level at both points: for 0:0 1:4 at .25 the weight is .0625 * 2.5 = .15625, which
            // gives .625.
            return mix(points[i - 1].y, points[i].y, part * part * (3 - 2 * part));
        }
    return points.back().y;
}

void parseValue(std::string_view text, Curve& curve) {
    curve.points.clear();
    for (size_t at = 0; (at = text.find_first_not_of(' ', at)) != text.npos;) {
        size_t end = std::min(text.find(' ', at), text.size()), colon = text.find(':', at);
        // Also catches a colon that belongs to the next point: in "0 1:2" the first piece ends at
        // 1, but the colon is at 3.
        if (colon >= end) throw std::invalid_argument("a curve is made of points like 0:1 .5:2");
        Vec2 point;
        readValue(valueType<float>(), &point.x, text.substr(at, colon - at));
        readValue(valueType<float>(), &point.y, text.substr(colon + 1, end - colon - 1));
        curve.points.push_back(point);
        at = end;
    }
}

std::string printValue(const Curve& curve) {
    std::string text;
    for (Vec2 p : curve.points)
        text += (text.empty() ? "" : " ") + writeValue(valueType<float>(), &p.x) + ":" +
                writeValue(valueType<float>(), &p.y);
    return text;
}
