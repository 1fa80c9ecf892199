#include "engine/world/camera.h"

#include "engine/core/frame.h"
#include "engine/screen/screen.h"
#include "engine/screen/widget.h"
#include "engine/world/visible.h"

Global<bool> Camera::resting;
Global<bool> Camera::plain;

CameraView Camera::view() const {
    CameraView v;
    const Object& o = *object();
    Vec3 shaken = o.shift == Vec3{} ? Vec3{} : (o.parent() ? o.parent()->worldRotation() : Quat()) * o.shift;
    v.place = Matrix::of(o.worldPosition() + shaken, o.worldRotation());
    v.fieldOfView = fieldOfView;
    v.height = flatHeight;
    v.near = near;
    v.far = far;
    v.clear = CameraView::Clear(backdrop);
    v.background = background;
    v.layers = layers;
    v.part = {low, high};
    v.order = order;
    v.shadows = shadows && !plain;
    v.plain = plain;
    v.casters = casters;
    v.clearAhead = clearAhead;
    if (sky) v.sky = sky->colours();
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

Ref<Camera> Camera::main() {
    Camera* first = nullptr;
    forEach<Camera>([&](Camera& camera) {
        bool before = !first || (camera.leads != first->leads ? camera.leads : camera.order < first->order);
        if ((camera.enabled() || camera.leads) && before) first = &camera;
    });
    return first;
}

Tween zoomTo(Ref<Camera> camera, float fieldOfView, float seconds) {
    return tweenValue<float>(
        camera, "fieldOfView", [camera] { return camera->fieldOfView; }, [camera](float f) { camera->fieldOfView = f; },
        fieldOfView, seconds);
}

DESCRIBE_TYPE(Camera, fields(order, leads, layers, backdrop, background, fieldOfView, flatHeight, near, far, low, high,
                             shadows, clearAhead, grey, blur, radialBlur, doubleVision, centre, fade))
DESCRIBE_TYPE(Light, fields(sun, above, below, shadow, reach))
DESCRIBE_TYPE(Sky, fields(top, horizon, below, haze))

DESCRIBE_TYPE(Follow, fields(place), optional(target, camera, within))
static constexpr float kBehind = -1e5f;  // where things are put that lie behind the camera: far off the screen
void Follow::settle() {
    auto through = camera ? camera : Camera::main();
    if (!through) return;
    if (target) seen = target->worldPosition();
    Vec3 there = through->toScreen(seen.value_or(Vec3{}) + place);
    Vec2 at = there.z > 0 ? Screen::toWorld(there.xy()) : Vec2{0, kBehind};
    if (within) at = keptWithin(at);
    object()->setWorldPosition({at.x, at.y, object()->worldPosition().z});
}
Vec2 Follow::keptWithin(Vec2 at) {
    constexpr float kFading = 16;  // or many a place would have a ghost of it
    Box2 room = within->worldBox();
    const Vec2 below = room.low - at, above = at - room.high;
    const float outside = std::max({below.x, above.x, below.y, above.y});
    object()->getOrAdd<Group>()->alpha = at.y == kBehind ? 0 : 1 - clamp01(outside / kFading);
    Box2 own = object()->worldBox();
    Vec2 place = object()->worldPosition().xy(), low = room.low + place - own.low, high = room.high + place - own.high;
    return {clamp(at.x, low.x, std::max(low.x, high.x)), clamp(at.y, low.y, std::max(low.y, high.y))};
}
static const AtPhase settleFollowers(Phase::LateFrame, [] {
    forEach<Follow>([](Follow& f) {
        if (f.enabled()) f.settle();
    });
});
void follow(ObjectRef widget, Vec3 place) {
    auto follower = widget->getOrAdd<Follow>();
    follower->place = place;
    follower->target = nullptr;
    follower->seen.reset();
}

void showWorld(Picture& picture) {
    picture.clear();
    picture.time = Clock::now();
    if (auto light = findFirst<Light>())
        picture.light = {
            light->object()->forward(), light->sun, light->above, light->below, light->shadow, light->reach};
    if (auto sky = findFirst<Sky>()) picture.sky = sky->colours();
    forEach<Camera>([&](Camera& camera) {
        if (camera.enabled()) picture.cameras.push_back(camera.view());
    });
    if (picture.cameras.empty()) return;
    forEach<Visible>([&](Visible& thing) {
        if (thing.enabled() && !isOnScreen(*thing.object())) thing.show(picture);
    });
}
