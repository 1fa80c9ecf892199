#include "engine/world/camera.h"

#include "engine/screen/screen.h"
#include "engine/world/visible.h"

Global<bool> Camera::withShadows = true;

CameraView Camera::view() const {
    CameraView v;
    const Object& o = *object();
    v.place = Matrix::of(o.worldPosition(), o.worldRotation());
    v.fieldOfView = fieldOfView, v.height = flatHeight, v.near = near, v.far = far;
    v.clear = CameraView::Clear(backdrop), v.background = background;
    v.layers = layers, v.part = {low, high}, v.order = order, v.shadows = shadows && withShadows;
    v.lens = {grey, blur, radialBlur, centre, doubleVision, fade};
    return v;
}

float Camera::widthToHeight() const {
    Vec2 size = Screen::size() * (high - low);
    return size.x / std::max(size.y, 1.f);
}
Vec3 Camera::toScreen(Vec3 place) const {
    Vec3 seen = project(view(), widthToHeight(), place);
    Vec2 at = (low + (high - low) * seen.xy()) * Screen::size();
    return {at.x, at.y, seen.z};
}
Ray Camera::rayThrough(Vec2 point) const {
    return ::rayThrough(view(), widthToHeight(),
                        {(point.x / Screen::size().x - low.x) / (high.x - low.x),
                         (point.y / Screen::size().y - low.y) / (high.y - low.y)});
}
Vec3 Camera::toWorld(Vec2 point, float distance) const {
    Ray ray = rayThrough(point);
    return ray.from + ray.way * (distance / std::max(dot(ray.way, object()->forward()), 1e-4f));
}

Ref<Camera> Camera::main() {
    Camera* first = nullptr;
    forEach<Camera>([&](Camera& camera) {
        if (camera.enabled() && (!first || camera.order < first->order)) first = &camera;
    });
    return first;
}

Tween zoomTo(Ref<Camera> camera, float fieldOfView, float seconds) {
    return tweenValue<float>(
        camera, "fieldOfView", [camera] { return camera->fieldOfView; }, [camera](float f) { camera->fieldOfView = f; },
        fieldOfView, seconds);
}

DESCRIBE_TYPE(Camera, fields(order, layers, backdrop, background, fieldOfView, flatHeight, near, far, low, high,
                             shadows, grey, blur, radialBlur, doubleVision, centre, fade))
DESCRIBE_TYPE(Light, fields(sun, above, below, shadow, reach))
DESCRIBE_TYPE(Sky, fields(top, horizon, below, haze))

DESCRIBE_TYPE(Follow, fields(place), optional(target))
void Follow::onLateFrame() {
    auto camera = Camera::main();
    if (!camera) return;
    Vec3 seen = camera->toScreen(target ? target->worldPosition() + place : place);
    Vec2 at =
        seen.z > 0 ? Screen::toWorld(seen.xy()) : Vec2{0, -1e5f};  // what lies behind the camera isn't on the screen
    object()->setWorldPosition({at.x, at.y, object()->worldPosition().z});
}
void follow(ObjectRef widget, Vec3 place) {
    auto follower = widget->getOrAdd<Follow>();
    follower->place = place, follower->target = nullptr;
}

void showWorld(Picture& picture) {
    picture.clear();
    picture.time = Clock::now();
    if (auto light = findFirst<Light>())
        picture.light = {
            light->object()->forward(), light->sun, light->above, light->below, light->shadow, light->reach};
    if (auto sky = findFirst<Sky>()) picture.sky = {sky->top, sky->horizon, sky->below, sky->haze};
    forEach<Camera>([&](Camera& camera) {
        if (camera.enabled()) picture.cameras.push_back(camera.view());
    });
    if (picture.cameras.empty()) return;
    forEach<Visible>([&](Visible& thing) {
        if (thing.enabled() && !isOnScreen(*thing.object())) thing.show(picture);
    });
}
