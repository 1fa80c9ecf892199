#include "game/flow/place_view.h"

#include <algorithm>
#include <cmath>

#include "engine/screen/screen.h"
#include "engine/world/camera.h"

DESCRIBE_TYPE(PlaceView)

void PlaceView::onCreated() {
    fieldOfView = get<Camera>()->fieldOfView;
    onFrame();
}

void PlaceView::onFrame() {
    constexpr float kUsual = 16 / 9.f, kDegrees = 57.29578f;
    float wide = Screen::size().x / Screen::size().y;
    float height = std::tan(fieldOfView / 2 / kDegrees) * std::max(1.f, kUsual / wide);
    get<Camera>()->fieldOfView = 2 * kDegrees * std::atan(height);
}
