/*
 * Works out the longer operations on vectors and turns: blends, soft movement, and the ways
 * between angles, directions and quaternions. Angles go in and out as degrees and are radians
 * within. Near-zero lengths and angles are caught before a division, and cosines are limited where
 * rounding could carry them out of the range of acos.
 */
#include "engine/base/math.h"

#include <algorithm>

Vec3 Vec3::normalized() const {
    float l = length();
    return l > 1e-12f ? *this / l : Vec3{};
}

float angleBetween(Vec3 a, Vec3 b) {
    float lengths = a.length() * b.length();
    return lengths < 1e-15f ? 0 : std::acos(clamp(dot(a, b) / lengths, -1, 1)) / kDegrees;
}

Vec3 slerp(Vec3 a, Vec3 b, float t) {
    t = clamp01(t);
    float la = a.length(), lb = b.length(), angle = angleBetween(a, b) * kDegrees;
    // Without a length or an angle there is no arc, and opposite vectors have no single one;
    // sin(angle) would be near 0 below.
    if (la < 1e-6f || lb < 1e-6f || angle < 1e-4f || kPi - angle < 1e-4f) return mix(a, b, t);
    float s = std::sin(angle);
    Vec3 direction = a / la * (std::sin((1 - t) * angle) / s) + b / lb * (std::sin(t * angle) / s);
    // Direction and length are blended apart: halfway between lengths 1 and 3 it is 2.
    return direction * mix(la, lb, t);
}

Vec3 curvePoint(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float t) {
    // The slope at each end is half the way between its neighbours, so stretches that share a
    // point join without a kink. t = 0 gives `from`, t = 1 gives `to`.
    Vec3 start = (to - before) * .5f, end = (after - from) * .5f;
    float t2 = t * t, t3 = t2 * t;
    return from * (2 * t3 - 3 * t2 + 1) + start * (t3 - 2 * t2 + t) + to * (3 * t2 - 2 * t3) + end * (t3 - t2);
}

Vec3 smoothDamp(Vec3 from, Vec3 to, Vec3& velocity, float time, float seconds) {
    if (seconds <= 0) return from;
    // The exact solution of a critically damped spring, so with a resting goal two half steps end
    // where one whole step does, but for rounding.
    float pull = 2 / std::max(time, 1e-4f), left = std::exp(-pull * seconds);
    Vec3 way = from - to, swing = (velocity + way * pull) * seconds;
    velocity = (velocity - swing * pull) * left;
    return to + (way + swing) * left;
}

Vec3 moveTowards(Vec3 from, Vec3 to, float step) {
    Vec3 way = to - from;
    float length = way.length();
    // The test for 0 matters when `step` is negative: it prevents a division by zero.
    return length <= step || length == 0 ? to : from + way * (step / length);
}

Quat Quat::about(Vec3 axis, float degrees) {
    axis = axis.normalized();
    float half = degrees * kDegrees / 2, s = std::sin(half);
    return {std::cos(half), axis.x * s, axis.y * s, axis.z * s};
}

Quat Quat::euler(Vec3 d) { return about(Vec3::up(), d.y) * about(Vec3::right(), d.x) * about(Vec3::forward(), d.z); }

Vec3 Quat::euler() const {
    auto turn = [](float radians) {
        float d = radians / kDegrees;
        return d < 0 ? d + 360 : d;
    };
    float s = 2 * (w * x - y * z);
    // Looking straight up or down, the turns about y and z share one axis, so all of it goes to y.
    if (std::fabs(s) > .99999f) return {turn(std::copysign(kPi / 2, s)), turn(2 * std::atan2(y, w)), 0};
    return {turn(std::asin(s)), turn(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
            turn(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

Quat Quat::look(Vec3 forward, Vec3 up) {
    Vec3 f = forward.normalized();
    if (f == Vec3{}) return {};
    Vec3 r = cross(up, f).normalized();
    // `up` lies along the view. With the usual up, this replacement keeps x on the right both when
    // looking up and down.
    if (r == Vec3{}) r = cross(f.y > 0 ? -Vec3::forward() : Vec3::forward(), f).normalized();
    Vec3 u = cross(f, r);
    // The matrix with columns r, u, f as a quaternion.
    float trace = r.x + u.y + f.z;
    // Each case divides by its own large component. A half turn about y has trace -1 and u.y = 1,
    // so the third case takes s = 4 and y = 1.
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        return {s / 4, (u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s};
    }
    if (r.x > u.y && r.x > f.z) {
        float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
        return {(u.z - f.y) / s, s / 4, (u.x + r.y) / s, (f.x + r.z) / s};
    }
    if (u.y > f.z) {
        float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
        return {(f.x - r.z) / s, (u.x + r.y) / s, s / 4, (f.y + u.z) / s};
    }
    float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
    return {(r.y - u.x) / s, (f.x + r.z) / s, (f.y + u.z) / s, s / 4};
}

Quat slerp(Quat a, Quat b, float t) {
    t = clamp01(t);
    float d = a.w * b.w + a.x * b.x + a.y * b.y + a.z * b.z;
    // A quaternion and its negative are the same turn; flipping one avoids the long way round.
    if (d < 0) {
        b = {-b.w, -b.x, -b.y, -b.z};
        d = -d;
    }
    float ka = 1 - t, kb = t;
    // For nearly equal turns sin(angle) is close to 0, so plain weights serve, and the division by
    // the length below makes up for them.
    if (d < .9995f) {
        float angle = std::acos(d), s = std::sin(angle);
        ka = std::sin(ka * angle) / s;
        kb = std::sin(kb * angle) / s;
    }
    Quat q{a.w * ka + b.w * kb, a.x * ka + b.x * kb, a.y * ka + b.y * kb, a.z * ka + b.z * kb};
    float l = std::sqrt(q.w * q.w + q.x * q.x + q.y * q.y + q.z * q.z);
    return {q.w / l, q.x / l, q.y / l, q.z / l};
}

float angleBetween(Quat a, Quat b) {
    // The sign is dropped because both signs mean the same turn, so the result is at most 180.
    float d = std::fabs(a.w * b.w + a.x * b.x + a.y * b.y + a.z * b.z);
    return 2 * std::acos(std::min(d, 1.f)) / kDegrees;
}
