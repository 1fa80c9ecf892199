#pragma once
// The screen in reference points: 1280 wide, or 720 high when it is at least twice as wide as high.
// Places count from the bottom left corner; the world positions of widgets count from the middle.
#include <functional>

#include "engine/core/object.h"
#include "engine/screen/paint.h"

class Screen {
public:
    static Vec2 size();
    static Vec2 pixels();
    static float pixelsPerPoint();
    static void setPixels(Vec2 pixels);
    static Vec2 toWorld(Vec2 point) { return point - size() * .5f; }
    static Vec2 fromWorld(Vec2 place) { return place + size() * .5f; }

    static void settle();  // rows, columns, grids and text sizes, which are otherwise settled before drawing
    // New letters and icons may take that many seconds; else the whole screen follows in the next frame.
    static void draw(Paint& paint, float patience = INFINITY);
    static constexpr float kPatience = .004f;  // of a game that somebody plays

    // The renderer's part: the picture of a model that stands below a widget, and its place from the middle of the
    // screen. 0 if it shows nothing.
    static inline std::function<TextureId(Object& model, Box2& place)> modelPicture;
};

constexpr float kPaling = 20;

// How a widget looks through what it hangs below.
struct Look {
    Affine at;  // from its own space, counted from its pivot, to screen points
    Box2 clip = kEverywhere;
    float clipRadius = 0;
    Box2 solid = kEverywhere;  // beyond it things grow paler, as far as kPaling
    float alpha = 1;
    float grey = 0;
    bool clickThrough = false;
};

// Visits every visible widget object from the lowest to the topmost. `box` is relative to its pivot.
void walkScreen(const std::function<void(Object& object, const Look& look, Box2 box)>& visit);
