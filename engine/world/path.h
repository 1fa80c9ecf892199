#pragma once
// A road through the air or over the ground, for things that travel along it. Its children are the places it runs
// through.
#include "engine/core/component.h"

class Path final : public Component {
public:
    bool closed = false;  // from the last place back to the first

    // `part` is 0 at the beginning and 1 at the end; steps of equal size are ways of equal length.
    Vec3 at(float part) const;         // in the world
    Vec3 direction(float part) const;  // of length 1
    float length() const;

    DESCRIBED

private:
    struct Line {
        std::vector<Vec3> points;
        std::vector<float> gone;  // the way from the first point to each
    };
    Line line() const;
};
