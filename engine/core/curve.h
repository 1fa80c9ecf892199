#pragma once
// Easings, and curves that are authored point by point: "0:0 .3:1.2 1:1".
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/core/describe.h"

ENUM(Ease, Linear, In, Out, InOut, InSine, OutSine, InOutSine, InBack, OutBack, OutBounce, OutElastic)
float eased(Ease ease, float t);  // t from 0 to 1

class Curve {
public:
    Curve() = default;
    Curve(std::vector<Vec2> points) : points(std::move(points)) {}
    bool empty() const { return points.empty(); }
    float at(float t) const;  // smooth between the points, level outside; an empty one is 1
    std::vector<Vec2> points;
};
void parseValue(std::string_view text, Curve& curve);
std::string printValue(const Curve& curve);
