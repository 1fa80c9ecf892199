#include "engine/world/figure.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/xml.h"

DESCRIBE_TYPE(Figure, fields(character, figure, helmet, back, weapon, colours))

FigureLook Figure::authoredLook() const {
    if (!character.empty()) return ::character(character);
    FigureLook look;
    look.figure = figure;
    look.helmet = helmet;
    look.back = back;
    look.weapon = weapon;
    look.paint(colours);
    return look;
}

// The joints are there while the template is still read, so that it can name them. Some characters are known only when
// the game has begun: theirs are made at the first showing.
void Figure::onAuthored() {
    if (character.empty() || hasCharacter(character)) wear(authoredLook());
}
void Figure::onCreated() {
    if (!plain) wear(authoredLook());
}

void Figure::wear(const FigureLook& look) {
    plain = figureModel(look);
    far = nullptr;
    chosen = look;
    auto old = std::move(joints);
    build();
    for (auto& joint : old)
        if (joint && std::find(joints.begin(), joints.end(), joint) == joints.end()) joint->destroy();
}

// A copy of a figure comes with its joints, and another look may have some of the same: they stay, with what hangs on
// them. One that rests elsewhere goes there.
void Figure::build() {
    joints.assign(1, object());
    swings.clear();
    for (size_t i = 1; i < plain->joints.size(); i++) {
        const FigureJoint& joint = plain->joints[i];
        ObjectRef parent = joints[joint.parent], here = parent->child(joint.name);
        if (!here) {
            here = Object::make(joint.name, parent);
            here->layer = object()->layer;
        }
        Object::Rest rest{joint.at, Quat::euler(joint.angles), {1, 1, 1}, plain->scale};
        if (!here->rest() || *here->rest() != rest) {
            here->setPosition(rest.place);
            here->setRotation(rest.turn);
            here->setRest(rest);
        }
        joints.push_back(here);
        if (joint.loose || joint.beat) swings.push_back({int(i), here->worldPosition(), {}, {}, {}, {}});
    }
}

const FigureModel& Figure::model() {
    if (!plain) onCreated();
    return *plain;
}
ObjectRef Figure::joint(std::string_view name) {
    int number = model().joint(name);
    return number < 0 ? ObjectRef() : joints[number];
}
float Figure::height() const { return plain ? plain->around().high.y * object()->worldScale().y : 0; }

// ---- Loose joints -------------------------------------------------------------------------------------------------

void Figure::onLateFrame() {
    float seconds = std::min(Clock::delta(), .05f);
    if (seconds <= 0) return;
    for (Swing& loose : swings) swing(loose, seconds);
    for (Image& image : images) image.left -= Clock::delta();
    std::erase_if(images, [](const Image& image) { return image.left <= 0; });
}

void Figure::swing(Swing& loose, float seconds) {
    constexpr float kStiff = 90, kDamping = 9;                 // of the spring that draws it back to its rest
    constexpr float kLift = 9, kAside = 7;                     // degrees for a unit a second forward and sideways
    constexpr float kIdle = 4, kIdlePace = 3, kBeatPace = 14;  // what it does when all stands still
    const FigureJoint& joint = plain->joints[loose.joint];
    if (!joints[loose.joint]) return;
    Object& o = *joints[loose.joint];
    // An animation may turn it as well: then this comes on top.
    if (!(o.rotation() == loose.written)) loose.base = o.rotation();
    Vec3 at = o.worldPosition(), way = object()->worldRotation().inverse() * ((at - loose.last) / seconds);
    loose.last = at;
    Vec3 wish{clamp(way.z * kLift, -20, 65), 0, clamp(-way.x * kAside, -40, 40)};
    loose.speed += ((wish * joint.loose - loose.lean) * kStiff - loose.speed * kDamping) * seconds;
    loose.lean += loose.speed * seconds;
    float time = float(Clock::now()) + float(object().hash() % 97);  // neighbours aren't in step
    float idle = std::sin(time * kIdlePace) * kIdle * joint.loose, beat = std::sin(time * kBeatPace) * joint.beat;
    loose.written = loose.base * Quat::euler(loose.lean + Vec3{idle, 0, beat});
    o.setRotation(loose.written);
}

// ---- Afterimages --------------------------------------------------------------------------------------------------

void Figure::leaveImage(float seconds, Colour colour) { images.push_back({pose(), seconds, seconds, colour}); }

// ---- The picture --------------------------------------------------------------------------------------------------

std::vector<Matrix> Figure::pose() const {
    std::vector<Matrix> pose;
    if (!plain) return pose;
    pose.reserve(joints.size());
    pose.push_back(Matrix::of(*object()));
    for (size_t i = 1; i < joints.size(); i++) {
        int parent = plain->joints[i].parent;
        const Object* o = joints[i].get();
        if (!o || !o->active()) pose.push_back({{}, {}, {}, pose[parent].at});  // nothing to see of what hangs there
        else if (o->parent() == joints[parent])
            pose.push_back(pose[parent] * Matrix::of(o->position(), o->rotation(), o->scale()));
        else pose.push_back(Matrix::of(*o));
    }
    return pose;
}

bool Figure::isSmall(const Picture& picture) const {
    constexpr float kSmall = .17f;  // of the picture's height
    if (picture.cameras.empty() || picture.cameras.front().height > 0) return false;
    const CameraView& camera = picture.cameras.front();
    float away = dot(object()->worldPosition() - camera.place.at, camera.place.z);
    return height() < away * 2 * std::tan(camera.fieldOfView * kDegrees / 2) * kSmall;
}

void Figure::show(Picture& picture) const {
    auto* self = const_cast<Figure*>(this);
    const bool isInWorld = !picture.cameras.empty();  // else it has no shadow and is always near
    if (plain && !far && isInWorld) self->far = figureModel(chosen, Detail::Far);
    showPose(picture, pose(), surface());
    constexpr float kFaint = .65f;
    for (const Image& image : images) {
        Surface ghost{.kind = SurfaceKind::Flat};
        ghost.tint.a = kFaint * image.left / image.lasts;
        ghost.cover = image.colour;
        showPose(picture, image.pose, ghost);
        picture.items.back().shadow = false;
    }
}
void Figure::showPose(Picture& picture, const std::vector<Matrix>& pose, const Surface& surface) const {
    if (pose.size() != joints.size()) return;  // it has put on another look since
    RenderItem& item = picture.add(far && isSmall(picture) ? far->mesh() : plain->mesh(), pose, surface);
    if (far) item.shadowMesh = far->mesh();
    finish(item);
}
