#pragma once
// Vectors, turns and colours. y is up, z forward, x right; a positive turn about y is clockwise from above.
// Zero vectors are harmless everywhere: normalizing gives zero, looking along one gives no turn.
#include <cmath>

constexpr float kPi = 3.14159265f;
constexpr float kDegrees = kPi / 180.f;

struct Vec2 {
    float x = 0, y = 0;
    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(float f) const { return {x * f, y * f}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator/(float f) const { return {x / f, y / f}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    bool operator==(const Vec2&) const = default;
    float length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    Vec3& operator*=(float f) { return *this = *this * f; }
    bool operator==(const Vec3&) const = default;
    float length() const { return std::sqrt(x * x + y * y + z * z); }
    Vec3 normalized() const;
    Vec2 xy() const { return {x, y}; }
    Vec3 flat() const { return {x, 0, z}; }  // without its height

    static constexpr Vec3 up() { return {0, 1, 0}; }
    static constexpr Vec3 forward() { return {0, 0, 1}; }
    static constexpr Vec3 right() { return {1, 0, 0}; }
};

inline float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float distance(Vec3 a, Vec3 b) { return (a - b).length(); }
inline float clamp(float v, float low, float high) { return v < low ? low : v > high ? high : v; }
inline float clamp01(float v) { return clamp(v, 0, 1); }
inline float mix(float a, float b, float t) { return a + (b - a) * t; }
inline Vec2 mix(Vec2 a, Vec2 b, float t) { return a + (b - a) * t; }
inline Vec3 mix(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
float angleBetween(Vec3 a, Vec3 b);   // degrees, 0 for a zero vector
Vec3 slerp(Vec3 a, Vec3 b, float t);  // along the arc about the origin; t is clamped
Vec3 moveTowards(Vec3 from, Vec3 to, float step);
// On the soft line through some points, between the two in the middle.
Vec3 curvePoint(Vec3 before, Vec3 from, Vec3 to, Vec3 after, float t);
// Comes to the goal softly in about `time` seconds and never swings past it; `velocity` is kept from call to call.
Vec3 smoothDamp(Vec3 from, Vec3 to, Vec3& velocity, float time, float seconds);

// A turn in space.
struct Quat {
    float w = 1, x = 0, y = 0, z = 0;
    bool operator==(const Quat&) const = default;
    Quat operator*(Quat o) const {
        return {w * o.w - x * o.x - y * o.y - z * o.z, w * o.x + x * o.w + y * o.z - z * o.y,
                w * o.y - x * o.z + y * o.w + z * o.x, w * o.z + x * o.y - y * o.x + z * o.w};
    }
    Vec3 operator*(Vec3 v) const {
        Vec3 axis{x, y, z}, t = cross(axis, v) * 2.f;
        return v + t * w + cross(axis, t);
    }
    Quat inverse() const { return {w, -x, -y, -z}; }
    Vec3 euler() const;  // degrees, each in [0, 360)

    static Quat euler(Vec3 degrees);  // about z, then x, then y
    static Quat about(Vec3 axis, float degrees);
    static Quat look(Vec3 forward, Vec3 up = Vec3::up());
};
Quat slerp(Quat a, Quat b, float t);  // the short way; t is clamped
float angleBetween(Quat a, Quat b);

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
    Colour operator*(Colour o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    Colour withAlpha(float alpha) const { return {r, g, b, alpha}; }
};
inline Colour mix(Colour a, Colour b, float t) {
    return {mix(a.r, b.r, t), mix(a.g, b.g, t), mix(a.b, b.b, t), mix(a.a, b.a, t)};
}

// A rectangle in reference points, y upward.
struct Box2 {
    Vec2 low, high;
    bool operator==(const Box2&) const = default;
    Vec2 size() const { return high - low; }
    Vec2 middle() const { return (low + high) * .5f; }
    bool contains(Vec2 p) const { return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y; }
};
