#include "game/flow/place_view.h"

#include <algorithm>
#include <cmath>

#include "engine/screen/screen.h"

float placeView(float fieldOfView) {
    constexpr float kUsual = 16 / 9.f, kDegrees = 57.29578f;
    float wide = Screen::size().x / Screen::size().y;
    float height = std::tan(fieldOfView / 2 / kDegrees) * std::max(1.f, kUsual / wide);
    return 2 * kDegrees * std::atan(height);
}
