#include "engine/render/panel_models.h"

#include <algorithm>
#include <cmath>

#include "engine/render/world_renderer.h"
#include "engine/screen/screen.h"
#include "engine/world/camera.h"
#include "engine/world/visible.h"

TextureId PanelModels::draw(Object& model, float pixelsPerPoint, Box2& place) {
    picture.clear();
    picture.light.direction = {.35f, -.8f, .75f};  // over the viewer's left shoulder
    picture.light.sun = {.66f, .62f, .56f};        // brighter than outside: dark undersides turn colours to mud
    picture.light.above = {.60f, .64f, .82f};
    picture.light.below = {.55f, .55f, .68f};
    picture.time = Clock::now();
    for (auto& thing : model.allBelow<Visible>())
        if (thing->enabled()) thing->show(picture);
    if (picture.items.empty() && picture.marks.empty()) return 0;

    Span3 around;
    for (const RenderItem& item : picture.items) {
        around.add(item.around.low);
        around.add(item.around.high);
    }
    const Vec3 solid = picture.items.empty() ? Vec3{} : around.size() * .5f;
    for (const Puff& puff : picture.puffs) {
        float reach = puff.size * .5f + puff.stretch.length();
        around.add(puff.at - Vec3{reach, reach, 0});
        around.add(puff.at + Vec3{reach, reach, 0});
    }
    // Grown to whole steps, so that a moving figure doesn't need another texture in each frame.
    Vec3 middle = around.middle(), half = around.size() * .6f;
    const float step = 32;
    half = {std::ceil(half.x / step) * step, std::ceil(half.y / step) * step, half.z};
    middle = {std::round(middle.x / step) * step, std::round(middle.y / step) * step, middle.z};
    half.x += step / 2;
    half.y += step / 2;
    // Sparks fly far: what is off the screen costs nothing.
    constexpr float kAlong = WorldRenderer::kAlong;
    Vec2 screen = Screen::size() * .5f + Vec2{kAlong, kAlong};
    Vec2 low{std::max(middle.x - half.x, -screen.x), std::max(middle.y - half.y, -screen.y)};
    Vec2 high{std::min(middle.x + half.x, screen.x), std::min(middle.y + half.y, screen.y)};
    if (low.x >= high.x || low.y >= high.y) return 0;
    place = {low, high};
    half = {place.size().x / 2, place.size().y / 2, half.z};
    middle = {place.middle().x, place.middle().y, middle.z};

    // From far enough away that things keep their size in points, with a little depth.
    CameraView camera;
    camera.plain = Camera::plain;
    float away = half.y * 7;
    // The near edge of something flat and wide looks bigger, and needs its place, too.
    const float nearer = away / std::max(away * .5f, away - solid.z);
    half.x = std::max(half.x, std::ceil(solid.x * nearer / step + .5f) * step);
    half.y = std::max(half.y, std::ceil(solid.y * nearer / step + .5f) * step);
    half.x = std::min(half.x, screen.x + std::abs(middle.x));  // beyond the screen nobody sees it
    half.y = std::min(half.y, screen.y + std::abs(middle.y));
    // In whole pixels, so that it is shown as sharp as it is drawn
    auto whole = [&](Vec2 at) {
        const Vec2 pixel = Screen::fromWorld(at) * pixelsPerPoint;
        return Screen::toWorld(Vec2{std::round(pixel.x), std::round(pixel.y)} / pixelsPerPoint);
    };
    place = {whole({middle.x - half.x, middle.y - half.y}), whole({middle.x + half.x, middle.y + half.y})};
    middle = {place.middle().x, place.middle().y, middle.z};
    half = {place.size().x / 2, place.size().y / 2, half.z};
    camera.place = Matrix::of({middle.x, middle.y, middle.z - away});
    camera.fieldOfView = 2 * std::atan(half.y / away) / kDegrees;
    camera.near = away * .3f;
    camera.far = away * 2;
    return renderer.panel(Ref<Object>(&model).hash(), picture, camera, model.worldPosition(), pixelsPerPoint, place);
}
