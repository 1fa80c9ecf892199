#include "engine/screen/signs.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>

#include "engine/base/text.h"

constexpr float kSquare = 64, kPen = 6.5f, kCorner = 2, kGap = 3.5f;
constexpr float kSoft = .5f;  // how much of the second tone covers what is below
constexpr Vec2 kMiddle{kSquare / 2, kSquare / 2};

static Vec2 turned(Vec2 p, float degrees) {
    const float sine = std::sin(degrees * kDegrees), cosine = std::cos(degrees * kDegrees);
    const Vec2 from = p - kMiddle;
    return kMiddle + Vec2{from.x * cosine - from.y * sine, from.x * sine + from.y * cosine};
}

// ---- Reading ------------------------------------------------------------------------------------------------------

namespace {
class Reader {
public:
    explicit Reader(std::string_view t) : text(t) {}

    SignPaths read() {
        char command = 0;
        while (skipBlanks()) {
            if (const char c = text.front(); std::isalpha(c) || c == '|' || c == '*') {
                command = c;
                text.remove_prefix(1);
            } else if (!command || command == 'Z' || command == '|' || command == '*')
                throw std::invalid_argument("a letter expected before '" + std::string(text) + "'");
            follow(command);
        }
        return std::move(paths);
    }

private:
    bool skipBlanks() {
        text.remove_prefix(std::min(text.find_first_not_of(" ,\n\t"), text.size()));
        return !text.empty();
    }
    float number() {
        skipBlanks();
        size_t end = text.starts_with('-');
        for (bool dot = false; end < text.size() && (std::isdigit(text[end]) || (text[end] == '.' && !dot)); end++)
            dot |= text[end] == '.';
        const float value = parseFloat(text.substr(0, end));
        text.remove_prefix(end);
        return value;
    }
    Vec2 point(bool isNear) {
        const float x = number(), y = number();
        return isNear ? pen + Vec2{x, y} : Vec2{x, y};
    }
    void start(Vec2 at) {
        paths.push_back({{pen = at}});
        isDone = false;
    }
    void draw(Vec2 to) {
        if (isDone) start(pen);
        paths.back().points.push_back(pen = to);
    }
    void curve(Vec2 a, Vec2 b, Vec2 to) {
        constexpr int kSteps = 18;
        const Vec2 from = pen;
        for (int i = 1; i <= kSteps; i++) {
            const float t = float(i) / kSteps, u = 1 - t;
            draw(from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
        }
    }
    void circle() {
        const Vec2 middle = point(false);
        const float radius = number(), from = number(), to = number();
        const int steps = std::max(2, int(std::abs(to - from) / 6));
        for (int i = 0; i <= steps; i++) {
            const float angle = (from + (to - from) * i / steps) * kDegrees;
            const Vec2 at = middle + Vec2{std::sin(angle), -std::cos(angle)} * radius;
            if (i == 0 && (isDone || (at - pen).length() > 1)) start(at);
            else draw(at);
        }
    }
    void follow(char command) {
        const bool isNear = std::islower(command);
        switch (std::toupper(command)) {
            case 'M': return start(point(isNear));
            case 'L': return draw(point(isNear));
            case 'H': return draw({number() + (isNear ? pen.x : 0), pen.y});
            case 'V': return draw({pen.x, number() + (isNear ? pen.y : 0)});
            case 'Q': {
                const Vec2 by = point(isNear), to = point(isNear);
                return curve(mix(pen, by, 2 / 3.f), mix(to, by, 2 / 3.f), to);
            }
            case 'C': {
                const Vec2 a = point(isNear), b = point(isNear), to = point(isNear);
                return curve(a, b, to);
            }
            case 'R': return circle();
            case 'Z':
                if (isDone) throw std::invalid_argument("nothing to close");
                paths.back().solid = isDone = true;
                pen = paths.back().points.front();
                return;
            case '|': return repeat(2, [](Vec2 p, int) { return Vec2{kSquare - p.x, p.y}; });
            case '*': {
                const int times = int(number());
                return repeat(times, [&](Vec2 p, int i) { return turned(p, 360.f * i / times); });
            }
        }
        throw std::invalid_argument(std::string("unknown letter '") + command + "'");
    }
    void repeat(int times, auto&& moved) {
        const SignPaths once = paths;
        for (int i = 1; i < times; i++)
            for (SignPath path : once) {
                for (Vec2& p : path.points) p = moved(p, i);
                paths.push_back(std::move(path));
            }
        isDone = true;
    }

    std::string_view text;
    SignPaths paths;
    Vec2 pen;
    bool isDone = true;  // what comes next is a path of its own
};
}

SignPaths parseSign(std::string_view text) { return Reader(text).read(); }

void Sign::turn(float degrees) {
    for (SignPaths* all : {&paths, &soft, &cut})
        for (SignPath& path : *all)
            for (Vec2& p : path.points) p = turned(p, degrees);
}

// ---- Drawing ------------------------------------------------------------------------------------------------------

namespace {
// How much of each pixel is covered.
struct Cover {
    Cover(int s, const SignPaths& paths, float pen, float corner) : side(s), pixels(paths.empty() ? 0 : size_t(s) * s) {
        for (const SignPath& path : paths) {
            const float scale = side / kSquare, reach = (path.solid ? corner : pen / 2) * scale;
            if (path.solid) fill(path.points, scale);
            const size_t count = path.points.size();
            for (size_t i = path.solid ? 0 : 1; i < count; i++)
                stroke(path.points[(i ? i : count) - 1] * scale, path.points[i] * scale, reach);
        }
    }
    void stroke(Vec2 a, Vec2 b, float reach) {
        const Vec2 way = b - a;
        auto dot = [](Vec2 v, Vec2 w) { return v.x * w.x + v.y * w.y; };
        const float length = std::max(dot(way, way), 1e-6f);
        auto from = [&](float p) { return std::max(0, int(p - reach - 1)); };
        auto until = [&](float p) { return std::min(side, int(p + reach + 2)); };
        for (int y = from(std::min(a.y, b.y)); y < until(std::max(a.y, b.y)); y++)
            for (int x = from(std::min(a.x, b.x)); x < until(std::max(a.x, b.x)); x++) {
                uint8_t& pixel = pixels[size_t(y) * side + x];
                if (pixel == 255) continue;  // by its neighbours, or inside
                const Vec2 p = Vec2{x + .5f, y + .5f} - a;
                const float away = (p - way * clamp01(dot(p, way) / length)).length();
                pixel = std::max(pixel, uint8_t(clamp01(reach + .5f - away) * 255 + .5f));
            }
    }
    void fill(const std::vector<Vec2>& points, float scale) {  // the edge is smooth already
        std::vector<float> crossings;
        for (int y = 0; y < side; y++) {
            const float at = (y + .5f) / scale;
            crossings.clear();
            for (size_t i = 0; i < points.size(); i++) {
                const Vec2 a = points[i], b = points[(i + 1) % points.size()];
                if ((a.y <= at) != (b.y <= at))
                    crossings.push_back((a.x + (b.x - a.x) * (at - a.y) / (b.y - a.y)) * scale);
            }
            std::sort(crossings.begin(), crossings.end());
            for (size_t i = 0; i + 1 < crossings.size(); i += 2)
                for (int x = std::max(0, int(crossings[i] + .5f)); x < std::min(float(side), crossings[i + 1] - .5f);
                     x++)
                    pixels[size_t(y) * side + x] = 255;
        }
    }
    float at(size_t i) const { return pixels.empty() ? 0 : float(pixels[i]) / 255; }
    int side;
    std::vector<uint8_t> pixels;
};
}

std::vector<uint32_t> Sign::draw(int side) const {
    const Cover bold(side, paths, kPen, kCorner), below(side, soft, kPen, kCorner), holes(side, cut, kGap, 0);
    const Cover around(side, soft.empty() ? SignPaths{} : paths, kPen + 2 * kGap, kCorner + kGap);
    std::vector<uint32_t> picture;
    const size_t count = size_t(side) * side;
    picture.reserve(count);
    if (soft.empty() && cut.empty() && !bold.pixels.empty()) {
        for (uint8_t cover : bold.pixels) picture.push_back(cover * 0x01010101u);
        return picture;
    }
    for (size_t i = 0; i < count; i++) {
        const float cover = std::max(bold.at(i), kSoft * below.at(i) * (1 - around.at(i)));
        picture.push_back(uint32_t(cover * (1 - holes.at(i)) * 255 + .5f) * 0x01010101u);
    }
    return picture;
}
