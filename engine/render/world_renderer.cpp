#include "engine/render/world_renderer.h"

#include <OgreDepthBuffer.h>

#include <cstring>
#include <future>

#include "engine/render/marks.h"
#include "engine/render/shaders.h"
#include "engine/render/stage.h"
#include "engine/render/window.h"
#include "engine/screen/sprites.h"
#include "engine/world/physics.h"

using Ogre::Matrix4;
using Ogre::Vector4;

// What comes before all that is see-through: most of a floor is hidden, and of the sky. Signs shine through what has
// been drawn before them.
enum { kSolid = -700, kFloors = -600, kSky = -500, kSigns = -400, kPlayers = -300, kBehind = -200 };
enum { kOnceForSigns = 1, kOnceBehind };

static Vector4 four(Vec3 v, float w = 0) { return {v.x, v.y, v.z, w}; }
static Vector4 four(Colour c) { return {c.r, c.g, c.b, c.a}; }

static Matrix4 projection(const CameraView& c, float widthToHeight) {
    float n = c.near, f = c.far, deep = f - n;
    if (c.height > 0) {
        float h = 2 / c.height;
        return {h / widthToHeight, 0, 0, 0, 0, h, 0, 0, 0, 0, -2 / deep, -(f + n) / deep, 0, 0, 0, 1};
    }
    float h = 1 / std::tan(c.fieldOfView * kDegrees / 2);
    return {h / widthToHeight, 0, 0, 0, 0, h, 0, 0, 0, 0, -(f + n) / deep, -2 * f * n / deep, 0, 0, -1, 0};
}

// Whether a camera may see something: a ball around it against the sides of the view.
static bool inView(const CameraView& c, float widthToHeight, const Span3& around) {
    Vec3 way = around.middle() - c.place.at;
    float radius = around.size().length() / 2, ahead = dot(way, c.place.z);
    if (ahead < c.near - radius || ahead > c.far + radius) return false;
    float half = c.height > 0 ? c.height / 2 : std::tan(c.fieldOfView * kDegrees / 2) * std::max(ahead, 0.f);
    float slant = c.height > 0 ? 1 : 1 / std::cos(c.fieldOfView * kDegrees / 2) * std::max(widthToHeight, 1.f);
    return std::fabs(dot(way, c.place.x)) < half * widthToHeight + radius * slant &&
           std::fabs(dot(way, c.place.y)) < half + radius * slant;
}

struct WorldRenderer::Data {
    Window& window;
    // Drawn while all else gets ready; the first picture can do without.
    std::future<std::vector<uint8_t>> markShapes = std::async(std::launch::async, drawMarks);
    Stage stage;
    DrawTarget shadows;
    DrawTarget whole[2], small[2];  // for passes over the finished picture
    long passed = 0;                // the last frame that had any
    long kept = 0;                  // the last frame that showed what the first one holds
    MarkMesh marks;
    static constexpr int kShadowSize = 1024;

    struct Panel {
        DrawTarget canvas;
        uint64_t shown = 0;  // what it holds, as one number
        Box2 place;          // where that was drawn
        Vec3 at, seen;       // where its model was then, and in the last frame
        long used = 0;       // the last frame it was asked for
    };
    std::unordered_map<uint64_t, Panel> panels;
    std::vector<DrawTarget> spare;
    DrawTarget easel;    // what stands in panels is drawn here, finer than it is shown
    long easelUsed = 0;  // the last frame
    long frame = 0;
    int moving = 0, movedBefore = 0;  // pixels of panels that were drawn in this frame and in the last one

    explicit Data(Window& w) : window(w), stage(w.size()) {
        shadows = stage.drawTarget(kShadowSize, kShadowSize, Ogre::PF_DEPTH16);
        for (Paintwork p : {Paintwork::Toy, Paintwork::ClearToy, Paintwork::Tiles})
            stage.setTexture(p, shadows.texture);
    }

    void light(const Picture& picture);
    void drawShadows(const Picture& picture, const CameraView& camera, float widthToHeight);
    void drawView(const Picture& picture, const CameraView& camera, Vec2 pixels, Ogre::RenderTarget* target);
    void addItem(const Picture& picture, const RenderItem& item, Paintwork paint, float distance);
    void addMarks(const Picture& picture, const CameraView& camera);
    void addSky(const SkyColours& colours, const CameraView& camera, float widthToHeight);
    void pass(Paintwork paint, const DrawTarget& from, Ogre::RenderTarget* to, std::initializer_list<Vector4> traits);
    void draw(const Picture& picture, bool soft, bool aside);
    void showKept();
    void applyLens(const Lens& lens, DrawTarget& from, Ogre::RenderTarget* to);
    void fit(DrawTarget& canvas, Vec2 to);
    DrawTarget takeTarget(int width, int height);
    void drawOn(const DrawTarget& canvas, const Picture& picture, CameraView camera, int finer);
    int finerFor(int width, int height) const;
    void dropOldPanels();
    void dropOldPasses();
    void dropOldEasel();
};

// ---- Things -------------------------------------------------------------------------------------------------------

void WorldRenderer::Data::light(const Picture& picture) {
    const Sunlight& l = picture.light;
    stage.setEverywhere("sunWay", four(l.direction.normalized()));
    stage.setEverywhere("sun", four(l.sun.withAlpha(l.shadow)));
    stage.setEverywhere("above", four(l.above));
    stage.setEverywhere("below", four(l.below));
    stage.setEverywhere("toShadow", Matrix4::ZERO);  // no shadows
}

void WorldRenderer::Data::addItem(const Picture& picture, const RenderItem& item, Paintwork paint, float distance) {
    const bool isShape = paint == Paintwork::Shadow || paint == Paintwork::Behind || paint == Paintwork::Edge;
    const bool plainer = isShape && item.shadowMesh;
    DrawCall& draw = stage.add(paint, stage.operation(plainer ? item.shadowMesh : item.mesh));
    const Surface& s = item.surface;
    draw.item.resize((kItemHead + item.joints * 3) * 4);
    draw.distance = distance;
    draw.priority = item.order;
    draw.set(0, s.tint);
    draw.set(1, s.cover);
    draw.set(2, s.grey, s.glow, s.size, s.snow);
    draw.set(3, s.other.r, s.other.g, s.other.b, s.offset.x);
    draw.set(4, s.line.r, s.line.g, s.line.b, s.offset.y);
    for (int i = 0; i < item.joints; i++) {
        const Matrix& m = picture.joints[item.joint + i];
        int row = kItemHead + i * 3;
        draw.set(row, m.x.x, m.y.x, m.z.x, m.at.x);
        draw.set(row + 1, m.x.y, m.y.y, m.z.y, m.at.y);
        draw.set(row + 2, m.x.z, m.y.z, m.z.z, m.at.z);
    }
}

// Marks of one order make one mesh, the farthest first. Signs lie below all that is see-through.
void WorldRenderer::Data::addMarks(const Picture& picture, const CameraView& camera) {
    if (picture.marks.empty()) return;
    if (markShapes.valid()) {
        const int side = kMarkSide * kMarksAcross;
        const auto texture = stage.texture(side, side, markShapes.get());
        for (Paintwork paint : {Paintwork::Marks, Paintwork::HiddenMarks}) stage.setTexture(paint, texture);
    }
    std::vector<std::pair<float, const MarkBatch*>> seen;
    for (const MarkBatch& batch : picture.marks)
        if (camera.layers >> batch.layer & 1)
            seen.emplace_back(dot(batch.at - camera.place.at, camera.place.z), &batch);
    auto orderOf = [](auto& one) { return one.second->sign ? kSigns + 2 * one.second->sign : one.second->order; };
    std::stable_sort(seen.begin(), seen.end(), [&](auto& a, auto& b) {
        return orderOf(a) != orderOf(b) ? orderOf(a) < orderOf(b) : a.first > b.first;
    });
    for (size_t i = 0; i < seen.size();) {
        const int order = orderOf(seen[i]);
        const bool isSign = seen[i].second->sign;
        marks.clear();
        for (; i < seen.size() && orderOf(seen[i]) == order; i++) marks.add(picture, *seen[i].second, camera);
        if (marks.corners.empty()) continue;
        const Ogre::RenderOperation mesh = stage.onceOnly(marks.vertices, marks.corners);
        stage.add(Paintwork::Marks, mesh).priority = order;
        if (!isSign) continue;
        stage.last().once = kOnceForSigns;
        stage.add(Paintwork::HiddenMarks, mesh).priority = order + 1;
        stage.last().once = kOnceForSigns;
    }
}

// All that a thing and its shadow on the ground take up.
static Span3 withShadow(const Span3& thing, Vec3 sunWay) {
    Span3 all = thing;
    if (thing.high.y <= 0 || sunWay.y > -.1f) return all;
    Vec3 fall = sunWay * (thing.high.y / -sunWay.y);
    all.add(thing.low + fall);
    all.add(thing.high + fall);
    return all;
}

// The sun looks at the square around the middle of what the camera sees, moved in whole steps of its own picture: so
// shadows don't shimmer while the camera travels.
void WorldRenderer::Data::drawShadows(const Picture& picture, const CameraView& camera, float widthToHeight) {
    const Sunlight& l = picture.light;
    float across = l.reach * 2;
    Vec3 ahead = camera.place.z, middle = camera.place.at + ahead * l.reach;
    if (ahead.y < -.05f) {  // where it looks at the ground, if that isn't far
        float to = camera.place.at.y / -ahead.y;
        if (to > 0 && to < l.reach) middle = camera.place.at + ahead * (to + l.reach * .25f);
    }
    middle.y = 0;
    CameraView sun;
    sun.place = Matrix::of({}, Quat::look(l.direction, Vec3::forward()));
    float step = across / kShadowSize;
    auto snap = [&](float v) { return std::floor(v / step) * step; };
    sun.place.at = sun.place.x * snap(dot(middle, sun.place.x)) + sun.place.y * snap(dot(middle, sun.place.y)) +
                   sun.place.z * (dot(middle, sun.place.z) - 60);
    sun.height = across;
    sun.near = 1;
    sun.far = 120;

    uint32_t casters = camera.layers | camera.casters;
    for (const RenderItem& item : picture.items)
        if (item.shadow && item.surface.tint.a > .5f && casters >> item.layer & 1 && inView(sun, 1, item.around) &&
            inView(camera, widthToHeight, withShadow(item.around, l.direction.normalized())))
            addItem(picture, item, Paintwork::Shadow, 0);
    stage.render({shadows.target(), {{0, 0}, {1, 1}}, sun.place, projection(sun, 1), Ogre::FBT_DEPTH});

    // From the world into the shadow texture, whose first row is on top; and a little nearer, against shading itself.
    const Matrix& s = sun.place;
    float half = 1 / across, deep = 1 / (sun.far - sun.near);
    auto row = [&](Vec3 axis, float by, float move) {
        return Vector4(axis.x * by, axis.y * by, axis.z * by, move - dot(axis, s.at) * by);
    };
    Vector4 rows[4] = {
        row(s.x, half, .5f), row(s.y, -half, .5f), row(s.z, deep, -sun.near * deep - .0006f), {0, 0, 0, 1}};
    Matrix4 toShadow;
    for (int i = 0; i < 4; i++)
        for (int j = 0; j < 4; j++) toShadow[i][j] = rows[i][j];
    stage.setEverywhere("toShadow", toShadow);
    float soft = .045f / across;
    stage.setEverywhere("soft", Vector4(soft, soft * .4f, 0, 0));
}

void WorldRenderer::Data::addSky(const SkyColours& colours, const CameraView& c, float widthToHeight) {
    float half = std::tan(c.fieldOfView * kDegrees / 2);
    DrawCall& sky = stage.add(Paintwork::Sky, stage.wholeScreen());
    sky.priority = kSky;
    Vec3 ahead = c.place.z, right = c.place.x * (half * widthToHeight), up = c.place.y * half;
    sky.set(0, ahead.x, ahead.y, ahead.z, 0);
    sky.set(1, right.x, right.y, right.z, 0);
    sky.set(2, up.x, up.y, up.z, 0);
    sky.set(3, colours.top);
    sky.set(4, colours.horizon);
    sky.set(5, colours.below);
}

static Paintwork paintworkOf(const Surface& surface, bool clear, bool plain) {
    using enum Paintwork;
    switch (surface.kind) {
        case SurfaceKind::Tiles: return plain ? PlainTiles : Tiles;
        case SurfaceKind::Flat: return clear ? ClearFlat : Flat;
        case SurfaceKind::Toy: break;
    }
    if (plain) return clear ? PlainClearToy : PlainToy;
    return clear ? ClearToy : Toy;
}

void WorldRenderer::Data::drawView(const Picture& picture, const CameraView& camera, Vec2 pixels,
                                   Ogre::RenderTarget* target) {
    float widthToHeight = pixels.x / std::max(pixels.y, 1.f);
    if (camera.shadows && picture.light.shadow > 0) drawShadows(picture, camera, widthToHeight);
    stage.setEverywhere("eye", four(camera.place.at, -camera.place.z.y));  // and how it looks down
    const SkyColours& sky = camera.sky ? *camera.sky : picture.sky;
    stage.setEverywhere("haze", four(sky.horizon.withAlpha(sky.haze / 100)));
    // The nearest first: they hide pixels of the others, and each pixel costs.
    std::vector<std::pair<float, const RenderItem*>> seen;
    for (const RenderItem& item : picture.items)
        if (camera.layers >> item.layer & 1 && item.surface.tint.a > 0 && inView(camera, widthToHeight, item.around))
            seen.emplace_back(distance(item.around.middle(), camera.place.at), &item);
    std::stable_sort(seen.begin(), seen.end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (auto& [away, thing] : seen) {
        const RenderItem& item = *thing;
        bool clear = item.surface.tint.a < .999f;
        addItem(picture, item, paintworkOf(item.surface, clear, camera.plain), away);
        if (clear) continue;
        stage.last().priority = item.surface.kind == SurfaceKind::Tiles ? kFloors
                                : item.shinesThrough                    ? kBehind + 2
                                : item.layer == kPlayerLayer            ? kPlayers
                                                                        : kSolid;
        if (!item.shinesThrough) continue;
        for (Paintwork paint : {Paintwork::Behind, Paintwork::Edge}) {  // the edge only where no part of him is
            addItem(picture, item, paint, away);
            stage.last().priority = kBehind + (paint == Paintwork::Edge);
            stage.last().once = kOnceBehind;
        }
    }
    addMarks(picture, camera);
    unsigned clear = Ogre::FBT_DEPTH | Ogre::FBT_STENCIL;
    if (camera.clear == CameraView::ToSky && camera.height == 0) addSky(sky, camera, widthToHeight);
    else if (camera.clear == CameraView::ToColour) clear |= Ogre::FBT_COLOUR;
    else if (camera.clear == CameraView::Nothing) clear = Ogre::FBT_STENCIL;
    stage.render({target, camera.part, camera.place, projection(camera, widthToHeight), clear, camera.background});
}

// ---- Passes over the finished picture -----------------------------------------------------------------------------

void WorldRenderer::Data::fit(DrawTarget& canvas, Vec2 to) {
    int w = std::max(int(to.x), 1), h = std::max(int(to.y), 1);
    if (canvas.width == w && canvas.height == h) return;
    stage.drop(canvas);
    canvas = stage.drawTarget(w, h);
}

void WorldRenderer::Data::pass(Paintwork paint, const DrawTarget& from, Ogre::RenderTarget* to,
                               std::initializer_list<Vector4> traits) {
    stage.setTexture(paint, from.texture);
    DrawCall& draw = stage.add(paint, stage.wholeScreen());
    int index = 3;
    for (const Vector4& t : traits) draw.set(index++, t.x, t.y, t.z, t.w);
    stage.render({to, {{0, 0}, {1, 1}}, {}, Matrix4::IDENTITY, 0});
}

void WorldRenderer::Data::applyLens(const Lens& lens, DrawTarget& from, Ogre::RenderTarget* to) {
    DrawTarget* last = &from;
    if (lens.blur > 0) {  // on a small copy, back and forth
        fit(small[0], stage.windowSize / 4);
        fit(small[1], stage.windowSize / 4);
        float reach = .4f + lens.blur * 1.2f;
        for (int i = 0; i < 3; i++) {
            float wide = reach * (i + 1);
            pass(Paintwork::Blur, *last, small[0].target(), {Vector4(wide / small[0].width, 0, 0, 0)});
            pass(Paintwork::Blur, small[0], small[1].target(), {Vector4(0, wide / small[0].height, 0, 0)});
            last = &small[1];
        }
    }
    pass(Paintwork::Lens, *last, to,
         {Vector4(lens.grey, lens.radial, lens.twice, 0), Vector4(lens.centre.x, 1 - lens.centre.y, 0, 0),
          four(lens.fade)});
}

// ---- The window ---------------------------------------------------------------------------------------------------

WorldRenderer::WorldRenderer(Window& window) : data(std::make_unique<Data>(window)) {}
WorldRenderer::~WorldRenderer() = default;

void WorldRenderer::beginFrame() {
    data->stage.windowSize = data->window.size();
    data->stage.beginFrame();
    data->dropOldPanels();
    data->dropOldPasses();
    data->dropOldEasel();
}

void WorldRenderer::leaveOut() { data->stage.goToWindow(); }

void WorldRenderer::draw(const Picture& picture, bool soft) { data->draw(picture, soft, false); }
void WorldRenderer::drawAndKeep(const Picture& picture) {
    if (picture.cameras.empty()) return draw(picture, false);  // there is no world behind: nothing to keep
    data->draw(picture, false, true);
    data->showKept();
}
// A frame that has shown something else may have drawn on it, or come from another place.
bool WorldRenderer::drawAgain() {
    const Data& d = *data;
    const Vec2 size = d.stage.windowSize;
    const bool fits = d.whole[0].width == int(size.x) && d.whole[0].height == int(size.y);
    if (!fits || d.kept + 1 != d.frame) return false;
    data->showKept();
    return true;
}
void WorldRenderer::Data::showKept() {
    kept = passed = frame;
    applyLens({}, whole[0], nullptr);
}

// `aside`: it stays on the first canvas, and doesn't get into the window.
void WorldRenderer::Data::draw(const Picture& picture, bool soft, bool aside) {
    Vec2 size = stage.windowSize;

    std::vector<const CameraView*> cameras;
    for (auto& camera : picture.cameras) cameras.push_back(&camera);
    std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
    size_t lenses = 0;  // all up to the last lens are drawn aside, so that it finds what lies under its own camera too
    for (size_t i = 0; i < cameras.size(); i++)
        if (soft || aside || !cameras[i]->lens.clear()) lenses = i + 1;
    bool blurs =
        std::ranges::any_of(cameras, [](auto* camera) { return camera->lens.blur > 0 || camera->lens.radial > 0; });
    if (soft) size = size * 2;
    else if (blurs && !aside) size = size / 2;  // it won't be seen, and pays for the passes
    if (lenses) {
        passed = frame;
        for (DrawTarget& canvas : whole) fit(canvas, size);
    }

    auto target = [&](size_t i) { return i < lenses ? whole[0].target() : nullptr; };
    bool covered =
        !cameras.empty() && cameras[0]->clear <= CameraView::ToColour && cameras[0]->part.size() == Vec2{1, 1};
    if (!covered)
        stage.render(
            {target(0), {{0, 0}, {1, 1}}, {}, Matrix4::IDENTITY, Ogre::FBT_COLOUR | Ogre::FBT_DEPTH, {0, 0, 0, 1}});
    light(picture);
    for (size_t i = 0; i < cameras.size(); i++) {
        drawView(picture, *cameras[i], cameras[i]->part.size() * size, target(i));
        if (cameras[i]->lens.clear() && !(soft && i + 1 == lenses)) continue;
        applyLens(cameras[i]->lens, whole[0], i + 1 == lenses && !aside ? nullptr : whole[1].target());
        std::swap(whole[0], whole[1]);
    }
}

// ---- Panels and stills --------------------------------------------------------------------------------------------

// All that a picture shows, as one number: the same wherever the whole of it stands.
static uint64_t fingerprint(const Picture& picture, Vec3 at, Vec2 screen, float pixelsPerPoint) {
    constexpr float kSteps = 16;  // a point: finer ones would differ by the places where they were reckoned
    uint64_t sum = 0x9E3779B97F4A7C15;
    auto mix = [&](const void* data, size_t bytes) {
        const char* at = static_cast<const char*>(data);
        for (; bytes >= 4; bytes -= 4, at += 4) {
            uint32_t word;
            std::memcpy(&word, at, 4);
            sum = (sum ^ word) * 0xD6E8FEB86659FD93;
            sum ^= sum >> 32;
        }
    };
    auto add = [&](const auto&... values) { (mix(&values, sizeof values), ...); };
    for (const Matrix& joint : picture.joints) {
        const Vec3 from = (joint.at - at) * kSteps;
        add(joint.x, joint.y, joint.z, int(std::lround(from.x)), int(std::lround(from.y)), int(std::lround(from.z)));
    }
    mix(picture.puffs.data(), picture.puffs.size() * sizeof(Puff));
    for (auto& item : picture.items) {
        const Surface& s = item.surface;
        const Mesh* mesh = item.mesh.get();
        add(mesh, item.joint, item.order, s.tint, s.cover, s.grey, s.glow, s.size, s.other, s.line, int(s.kind));
    }
    for (auto& m : picture.marks) add(int(m.kind), int(m.mark), m.light, m.count, m.repeat, m.order);
    add(screen, pixelsPerPoint, picture.light.direction, picture.light.sun);
    return sum;
}

DrawTarget WorldRenderer::Data::takeTarget(int width, int height) {
    for (size_t i = 0; i < spare.size(); i++)
        if (spare[i].width == width && spare[i].height == height) {
            DrawTarget found = spare[i];
            spare.erase(spare.begin() + i);
            return found;
        }
    DrawTarget made = stage.drawTarget(width, height);
    made.target()->setDepthBufferPool(Ogre::DepthBuffer::POOL_NO_DEPTH);
    return made;
}

// On a clear background. Canvases have neither depths nor the many pixels that soft edges need: the easel has both.
void WorldRenderer::Data::drawOn(const DrawTarget& canvas, const Picture& picture, CameraView camera, int finer) {
    const Vec2 pixels{float(canvas.width), float(canvas.height)};
    camera.clear = CameraView::ToColour;
    camera.background = {0, 0, 0, 0};
    light(picture);
    if (picture.items.empty()) return drawView(picture, camera, pixels, canvas.target());  // sparks are soft themselves

    const int width = canvas.width * finer, height = canvas.height * finer;
    easelUsed = frame;
    if (easel.width < width || easel.height < height) {
        constexpr int kStep = 256, kMostPixels = 5 << 20;
        auto whole = [](int side) { return (side + kStep - 1) / kStep * kStep; };
        Vec2 size{float(std::max(whole(width), easel.width)), float(std::max(whole(height), easel.height))};
        if (size.x * size.y > kMostPixels) size = {float(width), float(height)};
        fit(easel, size);
        stage.dropDepths();
    }
    camera.part = {{0, 1 - float(height) / float(easel.height)}, {float(width) / float(easel.width), 1}};
    drawView(picture, camera, pixels, easel.target());
    stage.copy(easel, width, height, canvas);
}

// It is as large as the largest page needed it: so it begins anew now and then, also while smaller ones need it.
void WorldRenderer::Data::dropOldEasel() {
    constexpr long kWhile = 120, kAnew = 1024;
    if (!easel.texture || (frame - easelUsed < kWhile && frame % kAnew)) return;
    stage.drop(easel);
    stage.dropDepths();
}

// Blurred and grey pictures come and go: between two fights nobody needs what they are drawn on.
void WorldRenderer::Data::dropOldPasses() {
    constexpr long kWhile = 120;
    if (!whole[0].texture || frame - passed < kWhile) return;
    for (Paintwork paint : {Paintwork::Blur, Paintwork::Lens}) stage.setTexture(paint, shadows.texture);
    for (DrawTarget* canvas : {&whole[0], &whole[1], &small[0], &small[1]}) stage.drop(*canvas);
    stage.dropDepths();
}

// Soft edges take four times the pixels. A processor has the time for a hero, not for a picture full of them.
int WorldRenderer::Data::finerFor(int width, int height) const {
    constexpr int kMostPixels = 1 << 20;  // what is larger than a screen would take 70 MB and more
    constexpr int kMostByProcessor = 3 << 17;
    const bool hasTime = window.isDrawnByCard() || std::max(moving, movedBefore) <= kMostByProcessor;
    return width * height <= kMostPixels && hasTime ? 2 : 1;
}

void WorldRenderer::Data::dropOldPanels() {
    frame++;
    movedBefore = std::exchange(moving, 0);
    std::erase_if(panels, [&](auto& entry) {
        bool old = frame - entry.second.used > 10;  // what fades away still shows its last picture
        if (old) spare.push_back(entry.second.canvas);
        return old;
    });
    int64_t pixels = 0;  // the latest are kept, as far as they are worth their memory
    for (size_t i = spare.size(); i-- > 0;)
        if ((pixels += int64_t(spare[i].width) * spare[i].height) > 1 << 20) {
            for (size_t old = 0; old <= i; old++) stage.drop(spare[old]);
            spare.erase(spare.begin(), spare.begin() + i + 1);
            break;
        }
}

TextureId WorldRenderer::panel(uint64_t key, const Picture& picture, CameraView camera, Vec3 at, float pixelsPerPoint,
                               Box2& place) {
    camera.shadows = false;
    Data& d = *data;
    Data::Panel& panel = d.panels[key];
    panel.used = d.frame;
    const uint64_t now = fingerprint(picture, at, d.window.size(), pixelsPerPoint);
    const Vec3 moved = at - panel.at;
    const bool isMoving = !(std::exchange(panel.seen, at) == at);  // at rest it is drawn in whole pixels again
    if (panel.shown == now && (moved == Vec3() || (isMoving && moved.length() < kAlong))) {
        place = {panel.place.low + moved.xy(), panel.place.high + moved.xy()};
        return panel.canvas.id();
    }
    panel.shown = now;
    panel.place = place;
    panel.at = at;
    const Vec2 pixels = place.size() * pixelsPerPoint;
    auto side = [](float shown) { return std::clamp(int(std::lround(shown)), 1, 4096); };
    const int width = side(pixels.x), height = side(pixels.y);
    if (panel.canvas.width != width || panel.canvas.height != height) {
        if (panel.canvas.texture) d.spare.push_back(panel.canvas);
        panel.canvas = d.takeTarget(width, height);
    }
    d.moving += width * height;
    d.drawOn(panel.canvas, picture, camera, d.finerFor(width, height));
    return panel.canvas.id();
}

Pixels WorldRenderer::still(const Picture& picture, int width, int height) {
    Data& d = *data;
    DrawTarget canvas = d.takeTarget(width, height);
    d.drawOn(canvas, picture, picture.cameras.front(), 2);
    Pixels pixels{width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    canvas.texture->getBuffer()->blitToMemory(Ogre::PixelBox(width, height, 1, Ogre::PF_BYTE_RGBA, pixels.rgba.data()));
    d.spare.push_back(canvas);
    for (uint8_t* p = pixels.rgba.data(); p != pixels.rgba.data() + pixels.rgba.size(); p += 4)
        for (int c = 0; c < 3 && p[3]; c++) p[c] = uint8_t(std::min(p[c] * 255 / p[3], 255));
    return pixels;
}
