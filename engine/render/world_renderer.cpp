#include "engine/render/world_renderer.h"

#include "engine/render/shaders.h"
#include "engine/render/stage.h"
#include "engine/render/window.h"

using Ogre::Matrix4;
using Ogre::Vector4;

static Vector4 four(Vec3 v, float w = 0) { return {v.x, v.y, v.z, w}; }
static Vector4 four(Colour c) { return {c.r, c.g, c.b, c.a}; }

struct WorldRenderer::Data {
    Window& window;
    Vec2 size;
    Stage stage;
    DrawTarget shadows;
    static constexpr int kShadowSize = 1024;

    explicit Data(Window& w) : window(w), size(w.size()), stage(int(size.x), int(size.y)) {
        shadows = stage.drawTarget(kShadowSize, kShadowSize, Ogre::PF_DEPTH16);
        for (Paintwork p : {Paintwork::Toy, Paintwork::ClearToy, Paintwork::Tiles}) stage.setTexture(p, shadows.texture);
    }

    static Matrix4 projection(const CameraView& camera, float widthToHeight);
    void light(const Picture& picture);
    void drawShadows(const Picture& picture, const CameraView& camera);
    void drawView(const Picture& picture, const CameraView& camera, float widthToHeight, Ogre::RenderTarget* target);
    void addItem(const Picture& picture, const RenderItem& item, Paintwork paint, float distance);
    void addSky(const Picture& picture, const CameraView& camera, float widthToHeight);
};

Matrix4 WorldRenderer::Data::projection(const CameraView& c, float widthToHeight) {
    float n = c.near, f = c.far, deep = f - n;
    if (c.height > 0) {
        float h = 2 / c.height;
        return {h / widthToHeight, 0, 0, 0, 0, h, 0, 0, 0, 0, -2 / deep, -(f + n) / deep, 0, 0, 0, 1};
    }
    float h = 1 / std::tan(c.fieldOfView * kDegrees / 2);
    return {h / widthToHeight, 0, 0, 0, 0, h, 0, 0, 0, 0, -(f + n) / deep, -2 * f * n / deep, 0, 0, -1, 0};
}

void WorldRenderer::Data::light(const Picture& picture) {
    const Sunlight& l = picture.light;
    stage.setEverywhere("sunWay", four(l.direction.normalized()));
    stage.setEverywhere("sun", four(l.sun.withAlpha(l.shadow)));
    stage.setEverywhere("above", four(l.above));
    stage.setEverywhere("below", four(l.below));
    stage.setEverywhere("haze", four(picture.sky.horizon.withAlpha(picture.sky.haze / 100)));
}

void WorldRenderer::Data::addItem(const Picture& picture, const RenderItem& item, Paintwork paint, float distance) {
    Draw& draw = stage.add(paint, stage.operation(item.mesh));
    const Surface& s = item.surface;
    draw.item.resize((kItemHead + item.joints * 3) * 4);
    draw.distance = distance, draw.priority = item.order;
    draw.set(0, s.tint), draw.set(1, s.cover), draw.set(2, s.grey, s.glow, s.size, 0);
    draw.set(3, s.other), draw.set(4, s.line);
    for (int i = 0; i < item.joints; i++) {
        const Matrix& m = picture.joints[item.joint + i];
        int row = kItemHead + i * 3;
        draw.set(row, m.x.x, m.y.x, m.z.x, m.at.x);
        draw.set(row + 1, m.x.y, m.y.y, m.z.y, m.at.y);
        draw.set(row + 2, m.x.z, m.y.z, m.z.z, m.at.z);
    }
}

// The sun looks at the square around the middle of what the camera sees, moved in whole steps of its own picture: so
// shadows don't shimmer while the camera travels.
void WorldRenderer::Data::drawShadows(const Picture& picture, const CameraView& camera) {
    const Sunlight& l = picture.light;
    float size = l.reach * 2;
    Vec3 ahead = camera.place.z, middle = camera.place.at + ahead * l.reach;
    if (ahead.y < -.05f) {  // where it looks at the ground, if that isn't far
        float to = camera.place.at.y / -ahead.y;
        if (to > 0 && to < l.reach) middle = camera.place.at + ahead * (to + l.reach * .25f);
    }
    middle.y = 0;
    CameraView sun;
    Quat turn = Quat::look(l.direction, Vec3::forward());
    sun.place = Matrix::of({}, turn);
    float step = size / kShadowSize;
    auto snap = [&](float v) { return std::floor(v / step) * step; };
    Vec3 at = sun.place.x * snap(dot(middle, sun.place.x)) + sun.place.y * snap(dot(middle, sun.place.y)) +
              sun.place.z * (dot(middle, sun.place.z) - 60);
    sun.place.at = at;
    sun.height = size, sun.near = 1, sun.far = 120;

    for (const RenderItem& item : picture.items)
        if (item.shadow && item.surface.tint.a > .5f && camera.layers >> item.layer & 1) addItem(picture, item, Paintwork::Shadow, 0);
    stage.render({shadows.target(), {{0, 0}, {1, 1}}, sun.place, projection(sun, 1), Ogre::FBT_DEPTH});

    // From the world into the shadow texture, whose first row is on top; and a little nearer, against shading itself.
    const Matrix& s = sun.place;
    float half = 1 / size, deep = 1 / (sun.far - sun.near);
    auto row = [&](Vec3 axis, float by, float move) { return Vector4(axis.x * by, axis.y * by, axis.z * by, move - dot(axis, s.at) * by); };
    Vector4 rows[4] = {row(s.x, half, .5f), row(s.y, -half, .5f), row(s.z, deep, -sun.near * deep - .0006f), {0, 0, 0, 1}};
    Matrix4 toShadow;
    for (int i = 0; i < 4; i++)
        for (int j = 0; j < 4; j++) toShadow[i][j] = rows[i][j];
    stage.setEverywhere("toShadow", toShadow);
    float soft = .045f / size;
    stage.setEverywhere("soft", Vector4(soft, soft * .4f, 0, 0));
}

void WorldRenderer::Data::addSky(const Picture& picture, const CameraView& c, float widthToHeight) {
    float half = std::tan(c.fieldOfView * kDegrees / 2);
    Draw& sky = stage.add(Paintwork::Sky, stage.wholeScreen());
    sky.priority = 900;
    Vec3 ahead = c.place.z, right = c.place.x * (half * widthToHeight), up = c.place.y * half;
    sky.set(0, ahead.x, ahead.y, ahead.z, 0), sky.set(1, right.x, right.y, right.z, 0), sky.set(2, up.x, up.y, up.z, 0);
    sky.set(3, picture.sky.top), sky.set(4, picture.sky.horizon), sky.set(5, picture.sky.below);
}

void WorldRenderer::Data::drawView(const Picture& picture, const CameraView& camera, float widthToHeight,
                                   Ogre::RenderTarget* target) {
    if (camera.shadows && picture.light.shadow > 0) drawShadows(picture, camera);
    stage.setEverywhere("eye", four(camera.place.at));
    for (const RenderItem& item : picture.items) {
        if (!(camera.layers >> item.layer & 1)) continue;
        bool clear = item.surface.tint.a < .999f;
        Paintwork paint = item.surface.kind == Surface::Tiles  ? Paintwork::Tiles
                          : item.surface.kind == Surface::Flat ? (clear ? Paintwork::ClearFlat : Paintwork::Flat)
                                                               : (clear ? Paintwork::ClearToy : Paintwork::Toy);
        addItem(picture, item, paint, distance(item.around.middle(), camera.place.at));
    }
    if (camera.clear == CameraView::ToSky && camera.height == 0) addSky(picture, camera, widthToHeight);
    unsigned clear = camera.clear == CameraView::ToSky      ? Ogre::FBT_DEPTH | Ogre::FBT_COLOUR
                     : camera.clear == CameraView::ToColour ? Ogre::FBT_DEPTH | Ogre::FBT_COLOUR
                     : camera.clear == CameraView::DepthOnly ? Ogre::FBT_DEPTH
                                                             : 0;
    stage.render({target, camera.part, camera.place, projection(camera, widthToHeight), clear, Colour{1,0,0,1}});
}

WorldRenderer::WorldRenderer(Window& window) : data(std::make_unique<Data>(window)) {}
WorldRenderer::~WorldRenderer() = default;

void WorldRenderer::draw(const Picture& picture) {
    Data& d = *data;
    if (d.window.size() != d.size) d.size = d.window.size(), d.stage.resize(int(d.size.x), int(d.size.y));
    d.light(picture);
    std::vector<const CameraView*> cameras;
    for (auto& camera : picture.cameras) cameras.push_back(&camera);
    std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
    for (const CameraView* camera : cameras) {
        Vec2 part = camera->part.size() * d.size;
        d.drawView(picture, *camera, part.x / std::max(part.y, 1.f), nullptr);
    }
    d.stage.frameDone();
}
