#pragma once
// Signs are pictures of one colour, drawn with one pen: skills, states and ways to other places look alike because of
// it. They are white on colours. On light ground, as on cards, they have the `tint` that is authored with them. They
// are authored as paths on a square of 64, y downward, as in SVG:
//
//     <Sign name="arrow" turn="45" paths="M32 56 V8 M20 20 L32 8 L44 20"/>
//
//   M L H V Q C Z   as in SVG, small letters count from the pen's place. Z makes a shape solid, with round corners
//   R x y r a b     along a circle, from angle a to b: degrees, clockwise from the top. The line
//                   goes on when it has come to where this begins
//   |               all before it also mirrored, left to right
//   *n              all before it n times around the middle
//
// `soft` lies below in a second tone and keeps its distance; `cut` is taken out of both.
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

struct SignPath {
    std::vector<Vec2> points;
    bool solid = false;
};
using SignPaths = std::vector<SignPath>;
SignPaths parseSign(std::string_view text);  // throws std::invalid_argument

struct Sign {
    SignPaths paths, soft, cut;
    Colour tint{.26f, .47f, .87f, 1};
    void turn(float degrees);                    // clockwise
    std::vector<uint32_t> draw(int side) const;  // premultiplied, rows from the top
};
