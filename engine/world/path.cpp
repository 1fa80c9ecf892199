/*
 * Turns the world positions of an object's children into a curve, cut into short straight pieces
 * with the distance run up to each point. Whatever is asked is read from that table, which is
 * built anew for each call to at() or length(), so children that moved count at once.
 */
#include "engine/world/path.h"

#include <algorithm>

DESCRIBE_TYPE(Path, fields(closed))

constexpr int kPieces = 8;  // straight ones between two places

Path::Line Path::line() const {
    std::vector<Vec3> places;
    for (auto& child : object()->children()) places.push_back(child->worldPosition());
    Line all;
    int count = int(places.size());
    if (!count) {
        places.push_back(object()->worldPosition());
        count = 1;
    }
    // On a closed line -1 is the last place; an open one repeats its end places instead.
    auto place = [&](int i) { return places[size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    for (int i = 0; i < (closed ? count : count - 1); i++)
        for (int piece = 0; piece < kPieces; piece++)
            all.points.push_back(
                curvePoint(place(i - 1), place(i), place(i + 1), place(i + 2), float(piece) / kPieces));
    all.points.push_back(place(closed ? 0 : count - 1));
    all.gone.push_back(0);
    for (size_t i = 1; i < all.points.size(); i++)
        all.gone.push_back(all.gone.back() + distance(all.points[i - 1], all.points[i]));
    return all;
}

Vec3 Path::at(float part) const {
    Line l = line();
    float way = clamp01(part) * l.gone.back();
    // The first point beyond `way`, so the piece divided by below is longer than 0 even where
    // places coincide.
    size_t next = size_t(std::upper_bound(l.gone.begin(), l.gone.end(), way) - l.gone.begin());
    if (next >= l.points.size()) return l.points.back();
    return mix(l.points[next - 1], l.points[next], (way - l.gone[next - 1]) / (l.gone[next] - l.gone[next - 1]));
}

Vec3 Path::direction(float part) const {
    constexpr float kNear = .004f;
    float from = clamp(part, 0, 1 - kNear);
    return (at(from + kNear) - at(from)).normalized();
}

float Path::length() const { return line().gone.back(); }
