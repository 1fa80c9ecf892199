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
    const float window = Screen::size().x / Screen::size().y;
    float height = std::tan(fieldOfView * kDegrees / 2) * std::max(1.f, wide / window);
    get<Camera>()->fieldOfView = 2 * std::atan(height) / kDegrees;
}
