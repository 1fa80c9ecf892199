#pragma once
// Pictures of the world that are drawn once and kept, for icons: a head, a thing, a small scene.
#include <functional>
#include <string_view>

#include "engine/world/figure_data.h"
#include "engine/world/picture.h"

// Each with one camera and a clear background.
Picture headStill(const FigureLook& look);   // and shoulders; a figure without a head is shown whole
Picture thingStill(const FigureLook& look);  // as large as fits into a square

// Characters and figures on a little stage, with their places (x y z), turn and size, as much as is needed of it, and
// what they are doing: "hill 0 -2 -4 0 3; chiyan -.6 0 0 20 hero/Win; balloons:coral,white,gold 1 2 -2".
// They look at the viewer; he sees four metres of height where z is 0, and from further away if it is `wide` as
// many times.
Picture sceneStill(std::string_view things, float wide = 1);

// The renderer's part. None without a window.
struct Pixels;
inline std::function<Pixels(const Picture& still, int width, int height)> drawStill;
// How many more sprites may be drawn before the next frame: a page of new things must not hold one up.
inline int stillsLeft = 1 << 30;
