#include "game/flow/place_view.h"

#include <algorithm>
#include <cmath>

#include "engine/screen/screen.h"
#include "engine/world/camera.h"

DESCRIBE_TYPE(PlaceView, fields(wide))

void PlaceView::onCreated() {
    fieldOfView = get<Camera>()->fieldOfView;
    onFrame();
}

void PlaceView::onFrame() {
    constexpr float kDegrees = 57.29578f;
    const float window = Screen::size().x / Screen::size().y;
    float height = std::tan(fieldOfView / 2 / kDegrees) * std::max(1.f, wide / window);
    get<Camera>()->fieldOfView = 2 * kDegrees * std::atan(height);
}
