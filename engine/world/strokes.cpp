#include "engine/world/strokes.h"

#include "engine/world/collider.h"

// A ribbon's points as a mark batch; the halves of those that don't face the camera go along.
static MarkBatch& addRibbon(Picture& picture, const Visible& of, Mark mark, Vec3 at, int count) {
    MarkBatch batch;
    batch.kind = MarkBatch::Ribbon;
    batch.mark = mark;
    batch.first = int(picture.puffs.size());
    batch.count = count;
    batch.order = of.order;
    batch.layer = uint8_t(of.object()->layer);
    batch.at = at;
    picture.marks.push_back(batch);
    return picture.marks.back();
}

void Stroke::band(Picture& picture, const std::vector<Step>& steps) const {
    if (steps.size() < 2) return;
    MarkBatch& batch = addRibbon(picture, *this, mark, steps.front().at, int(steps.size()));
    batch.light = light;
    batch.repeat = repeat;
    for (size_t i = 0; i < steps.size(); i++) {
        float t = float(i) / float(steps.size() - 1),
              narrow = endWidth < 0 || width <= 0 ? 1 : mix(1, endWidth / width, t);
        picture.puffs.push_back({steps[i].at, width * narrow, mix(start, end, t) * tint, 0, steps[i].half * narrow});
    }
}
DESCRIBE_TYPE(Stroke, fields(mark, start, end, width, endWidth, light, repeat))

void WorldLine::show(Picture& picture) const {
    Matrix here = local ? Matrix::of(*object()) : Matrix();
    std::vector<Step> steps;
    for (Vec3 p : points) steps.push_back({here * p, {}});
    band(picture, steps);
}
DESCRIBE_TYPE(WorldLine, fields(points, local))

// ---- Trails -------------------------------------------------------------------------------------------------------

void Trail::onLateFrame() {
    time += unscaled ? Clock::unscaledDelta() : Clock::delta();
    Vec3 at = object()->worldPosition(), half;
    if (edge != Vec3{}) {
        half = (object()->toWorld(edge) - at) / 2;
        at += half;
    }
    // The last point moves along until it is far enough from the one before.
    float least = edge == Vec3{} ? width * .3f : half.length() * .1f;
    bool near = path.size() >= 2 && distance(path[path.size() - 2].step.at, at) < least;
    if (near) path.back() = {{at, half}, time};
    else path.push_back({{at, half}, time});
    std::erase_if(path, [&](const Moment& moment) { return time - moment.time > lasts; });
}

// A fast blade has few moments: the band runs softly through them.
void Trail::show(Picture& picture) const {
    constexpr int kPieces = 3;
    std::vector<Step> steps;
    auto moment = [&](int i) -> const Step& { return path[size_t(std::clamp(i, 0, int(path.size()) - 1))].step; };
    for (int i = int(path.size()) - 1; i > 0; i--) {
        const Step &before = moment(i + 1), &from = moment(i), &to = moment(i - 1), &after = moment(i - 2);
        for (int piece = 0; piece < kPieces; piece++) {
            float t = float(piece) / kPieces;
            steps.push_back({curvePoint(before.at, from.at, to.at, after.at, t),
                             edge == Vec3{} ? Vec3{} : curvePoint(before.half, from.half, to.half, after.half, t)});
        }
    }
    if (!path.empty()) steps.push_back(path.front().step);
    band(picture, steps);
}
DESCRIBE_TYPE(Trail, fields(lasts, edge, unscaled))

// ---- On the ground ------------------------------------------------------------------------------------------------

constexpr float kOverGround = .05f;  // painted paths lie up to .04 over it

void Decal::show(Picture& picture) const {
    Matrix here = Matrix::of(*object());
    float scale = here.x.length();
    MarkBatch batch;
    batch.kind = MarkBatch::Ground;
    batch.mark = mark;
    batch.light = light;
    batch.first = int(picture.puffs.size());
    batch.count = 1;
    batch.order = order;
    batch.layer = uint8_t(object()->layer);
    batch.at = here.at;
    picture.marks.push_back(batch);
    float turn = std::atan2(here.z.x, here.z.z) / kDegrees;
    picture.puffs.push_back({here.at + Vec3{0, kOverGround, 0}, size * scale, tint, turn, {0, 0, length * scale}});
}
DESCRIBE_TYPE(Decal, fields(mark, size, length, light))

constexpr float kRim = .09f;

int Warning::pieces() const { return width > 0 ? 0 : std::max(2, int(angle / 12)); }
Vec3 Warning::way(int piece) const {
    const float turn = width > 0 ? 0 : (float(piece) / float(pieces()) - .5f) * angle * kDegrees;
    return {std::sin(turn), 0, std::cos(turn)};
}

static bool hasGround(Physics& world, Vec3 at) {
    constexpr float kAbove = 1, kDeep = 3;
    return bool(world.ray(at + Vec3::up() * kAbove, -Vec3::up(), kDeep, onLayer(kFloorLayer)));
}

void Warning::findEdges() {
    constexpr float kMoved = .1f;
    const Matrix here = Matrix::of(*object());
    const size_t count = size_t(pieces()) + 1;
    const bool isStill = (here.at - measured.at).length() + (here.z - measured.z).length() < kMoved;
    if (edges.size() == count && isStill && measuredReach == reach) return;
    measured = here;
    measuredReach = reach;
    edges.assign(count, reach);
    Physics& world = physics();
    if (!hasGround(world, here.at)) return;
    for (size_t i = 0; i < count; i++) {
        const Vec3 out = way(int(i)) * reach;
        if (hasGround(world, here * out)) continue;
        float low = 0, high = 1;
        for (int step = 0; step < 6; step++)
            (hasGround(world, here * (out * ((low + high) / 2))) ? low : high) = (low + high) / 2;
        edges[i] = std::max(0.f, low * reach - kRim);
    }
}

float Warning::depth(Vec3 at) const {
    const Vec3 out = (at - object()->worldPosition()).flat(), ahead = object()->forward().flat().normalized();
    const float scale = object()->worldScale().x, far = out.length(), along = dot(out, ahead);
    if (width > 0) return std::min({along, reach * scale - along, width * scale / 2 - (out - ahead * along).length()});
    const float rim = reach * scale - far;
    if (angle >= 360) return rim;
    const float off = angle / 2 - angleBetween(ahead, out);  // from the nearer side
    return std::min(rim, std::abs(off) < 90 ? far * std::sin(off * kDegrees) : off < 0 ? -far : far);
}

void Warning::onLateFrame() {
    age += unscaled ? Clock::unscaledDelta() : Clock::delta();
    findEdges();
}

MarkBatch& Warning::add(Picture& picture, MarkBatch::Sign part, int count) const {
    MarkBatch& batch = addRibbon(picture, *this, Mark::Solid, object()->worldPosition(), count);
    batch.sign = part;
    return batch;
}
// A thin red over blue or green is grey, like a shadow: what isn't full yet is a lighter red, not a thinner one.
Colour Warning::colour(MarkBatch::Sign part) const {
    constexpr float kCovers[] = {0, .76f, .7f, .95f};
    constexpr Colour kLight{1, .55f, .5f};
    const Colour red = part == MarkBatch::Area ? mix(tint, kLight, .5f) : tint;
    return red.withAlpha(tint.a * kCovers[part]);
}

// A circle or a part of one, or its rim.
void Warning::sector(Picture& picture, MarkBatch::Sign part, float far) const {
    const Matrix here = Matrix::of(*object());
    add(picture, part, pieces() + 1);
    for (int i = 0; i <= pieces(); i++) {
        const float edge = std::min(far, edges[size_t(i)]), from = part == MarkBatch::Rim ? edge : 0,
                    to = part == MarkBatch::Rim ? edge + kRim : edge;
        const Vec3 out = here.turn(way(i)), middle = here.at + out * ((from + to) / 2);
        picture.puffs.push_back({middle + Vec3{0, kOverGround, 0}, 0, colour(part), 0, out * ((to - from) / 2)});
    }
}

void Warning::stripe(Picture& picture, MarkBatch::Sign part, Vec3 from, Vec3 to, float across) const {
    const Matrix here = Matrix::of(*object());
    const Vec3 side = cross(Vec3::up(), to - from).normalized() * (across / 2);
    add(picture, part, 2);
    for (Vec3 end : {from, to})
        picture.puffs.push_back({here * end + Vec3{0, kOverGround, 0}, 0, colour(part), 0, here.turn(side)});
}

void Warning::aim(Picture& picture, float done) const {
    constexpr float kInner = .25f, kWide = 4 * kRim;
    const float closes = mix(1.f, kInner, done);
    for (float part : {1.f, closes, closes - kRim / reach}) sector(picture, MarkBatch::Rim, reach * part);
    for (Vec3 way : {Vec3{1, 0, 0}, Vec3{-1, 0, 0}, Vec3{0, 0, 1}, Vec3{0, 0, -1}})
        stripe(picture, MarkBatch::Rim, way * (reach * closes), way * (reach * (closes + .2f)), kWide);
}

// What would lie inside the area isn't drawn: rims are as wide as they like there.
void Warning::show(Picture& picture) const {
    using enum MarkBatch::Sign;
    if (edges.size() != size_t(pieces()) + 1) return;  // not before its first frame
    const float done = seconds > 0 ? clamp01(age / seconds) : 1;
    if (follows) return aim(picture, done);
    if (width > 0) {
        const float length = edges.front();
        stripe(picture, Full, {}, {0, 0, std::min(length, reach * done)}, width);
        stripe(picture, Area, {}, {0, 0, length}, width);
        stripe(picture, Rim, {0, 0, -kRim}, {0, 0, length + kRim}, width + 2 * kRim);
        return;
    }
    sector(picture, Full, reach * done);
    sector(picture, Area, reach);
    sector(picture, Rim, reach);
    if (angle >= 360) return;
    for (int i : {0, pieces()}) stripe(picture, Rim, {}, way(i) * (edges[size_t(i)] + kRim), 2 * kRim);
}
DESCRIBE_TYPE(Warning, fields(reach, angle, width, seconds, unscaled))
