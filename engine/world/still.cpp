#include "engine/world/still.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "engine/core/animation_set.h"

static CameraView viewOf(Vec3 middle, Vec3 angles, float away) {
    CameraView camera;
    camera.clear = CameraView::ToColour;
    camera.background = {0, 0, 0, 0};
    camera.shadows = false;
    const Vec3 way = Quat::euler(angles) * Vec3::forward();
    camera.place = Matrix::of(middle + way * away, Quat::look(-way));
    return camera;
}

static std::vector<Matrix> unscaledPose(const FigureModel& model) {
    const float unscaled = 1 / model.scale;
    return model.restPose(Matrix::of({}, {}, {unscaled, unscaled, unscaled}));
}

Picture headStill(const FigureLook& look) {
    auto model = figureModel(look, Detail::Fine);
    Picture picture;
    picture.light.direction = {-.5f, -.8f, -.7f};
    auto pose = unscaledPose(*model);
    Span3 around = picture.add(model->mesh(), pose).around;
    if (const int head = model->joint("head"); head >= 0) {
        around = {};
        around.add(model->mesh()->spans[head], pose[head]);
        Vec3 middle = around.middle();
        float half = std::clamp((around.size().y + .2f) / 2, .5f, .58f);  // tall helmets stay whole
        middle.y = std::max(middle.y - .12f, around.high.y + .02f - half);
        around = {middle - Vec3{half, half, half}, middle + Vec3{half, half, half}};
    }
    constexpr float kFieldOfView = 18;
    const Vec3 size = around.size();
    const float away = std::max({size.x, size.y, size.z}) * .54f / std::tan(kFieldOfView * kDegrees / 2);
    picture.cameras = {viewOf(around.middle(), {4, 24, 0}, away)};  // from a little aside
    picture.cameras[0].fieldOfView = kFieldOfView;
    return picture;
}

Picture thingStill(const FigureLook& look) {
    auto model = figureModel(look, Detail::Fine);
    Picture picture;
    picture.light.direction = {-.5f, -.8f, -.7f};
    picture.light.sun = {.62f, .58f, .5f};
    picture.light.above = {.86f, .86f, .88f};
    picture.light.below = {.52f, .48f, .62f};
    auto pose = unscaledPose(*model);
    picture.add(model->mesh(), pose);
    CameraView camera = viewOf({}, {-14, 24, 0}, 0);  // from a little aside and above
    Span3 seen;
    for (const Vertex& v : model->mesh()->vertices) {
        const Vec3 at = pose[v.joint] * v.at;
        seen.add({dot(at, camera.place.x), dot(at, camera.place.y), dot(at, camera.place.z)});
    }
    const Vec3 size = seen.size(), middle = seen.middle();
    camera.height = std::max(size.x, size.y) * 1.1f;  // with room for its shadow
    camera.place.at = camera.place.turn({middle.x, middle.y, seen.low.z - 1});
    camera.far = size.z + 2;
    picture.cameras = {camera};
    return picture;
}

// ---- Scenes -------------------------------------------------------------------------------------------------------

// As it stands in the middle of an animation's state, "hero/Win".
static std::vector<Matrix> poseIn(const FigureModel& model, std::string_view state, const Matrix& place) {
    auto pose = model.restPose(place);
    const size_t slash = state.find('/');
    if (slash == state.npos) return pose;
    auto set = AnimationSet::load(std::string(state.substr(0, slash)));
    const AnimationState* found = set->find(state.substr(slash + 1));
    if (!found) throw AuthoringError("there is no state \"" + std::string(state) + "\"");
    for (size_t i = 0; i < model.joints.size(); i++) {
        const FigureJoint& joint = model.joints[i];
        Vec3 move, turn;
        for (const AnimationTrack& track : found->tracks)
            if (track.part == joint.name && track.kind <= AnimationTrack::Turn)
                (track.kind == AnimationTrack::Move ? move : turn) = track.value(found->length / 2);
        const Matrix own = Matrix::of(joint.at + move * model.scale, Quat::euler(joint.angles) * Quat::euler(turn));
        pose[i] = (joint.parent < 0 ? place : pose[joint.parent]) * own;
    }
    return pose;
}

static void put(Picture& picture, std::string_view thing) {
    std::vector<std::string> words = splitNonEmpty(thing, " ");
    if (words.empty()) return;
    const size_t colon = words[0].find(':');
    const std::string name = words[0].substr(0, colon);
    FigureLook look;
    if (hasCharacter(name)) look = character(name);
    else look.figure = name;
    if (colon != name.npos) look.paint(std::string_view(words[0]).substr(colon + 1));
    std::string state;
    if (words.back().find('/') != name.npos) {
        state = words.back();
        words.pop_back();
    }
    float numbers[5] = {0, 0, 0, 0, 1};
    if (words.size() > 1 + std::size(numbers)) throw AuthoringError("too many words: \"" + std::string(thing) + "\"");
    for (size_t i = 1; i < words.size(); i++) numbers[i - 1] = parseFloat(words[i]);
    const auto [x, y, z, turn, size] = numbers;
    auto model = figureModel(look, Detail::Fine);
    picture.add(model->mesh(),
                poseIn(*model, state, Matrix::of({x, y, z}, Quat::euler({0, turn, 0}), {size, size, size})));
}

Picture sceneStill(std::string_view things, float wide) {
    Picture picture;
    picture.light.direction = {-.5f, -.8f, -.6f};
    picture.light.sun = {.62f, .58f, .5f};
    picture.light.above = {.74f, .76f, .82f};
    picture.light.below = {.5f, .48f, .6f};
    picture.light.shadow = .5f;
    picture.light.reach = 8;
    for (const std::string& thing : splitNonEmpty(things, ";")) put(picture, thing);
    constexpr float kHeight = 4, kSteepest = .2126f, kSteepestAside = .36f;  // what is seen aside of that gets broad
    const float steep = std::min(kSteepest, kSteepestAside / wide);
    picture.cameras = {viewOf({0, kHeight * .42f, 0}, {-8, 0, 0}, kHeight / 2 / steep)};
    picture.cameras[0].fieldOfView = 2 * std::atan(steep) / kDegrees;
    picture.cameras[0].shadows = true;
    return picture;
}
