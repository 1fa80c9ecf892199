#include "engine/world/figure.h"

#include <algorithm>

#include "engine/base/xml.h"

void Figure::onCreated() {
    if (plain) return;
    FigureLook look;
    if (!character.empty()) look = ::character(character);
    else {
        look.figure = figure, look.helmet = helmet, look.back = back, look.weapon = weapon;
        look.paint(colours);
    }
    wear(look);
}

void Figure::wear(const FigureLook& look) {
    auto model = figureModel(look);
    auto before = std::move(plain);
    auto old = std::move(joints);
    plain = model, fine = nullptr, chosen = look;
    build(before.get());
    for (auto& joint : old)
        if (joint && std::find(joints.begin(), joints.end(), joint) == joints.end()) joint->destroy();
}

// A copy of a figure comes with its joints: whatever hangs there by the right name is used.
void Figure::build(const FigureModel* before) {
    joints.assign(1, object());
    for (size_t i = 1; i < plain->joints.size(); i++) {
        const FigureJoint& joint = plain->joints[i];
        ObjectRef parent = joints[joint.parent], here = parent->child(joint.name);
        bool place = !here;
        if (!here) {
            here = Object::make(joint.name, parent);
            here->layer = object()->layer;
        } else if (before) {  // another figure may have the same joint elsewhere
            int number = before->joint(joint.name);
            place = number < 0 || before->joints[number].at != joint.at || before->joints[number].angles != joint.angles;
        }
        if (place) here->setPosition(joint.at), here->setAngles(joint.angles);
        joints.push_back(here);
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
float Figure::height() const { return plain ? plain->around.high.y * plain->scale * object()->worldScale().y : 0; }

std::vector<Matrix> Figure::pose() const {
    std::vector<Matrix> pose;
    if (!plain) return pose;
    pose.reserve(joints.size());
    float s = plain->scale;
    pose.push_back(Matrix::of(*object()) * Matrix::of({}, {}, {s, s, s}));
    for (size_t i = 1; i < joints.size(); i++) {
        int parent = plain->joints[i].parent;
        const Object* o = joints[i].get();
        if (!o || !o->active()) pose.push_back({{}, {}, {}, pose[parent].at});  // nothing to see of what hangs there
        else if (o->parent() == joints[parent]) pose.push_back(pose[parent] * Matrix::of(o->position(), o->rotation(), o->scale()));
        else pose.push_back(Matrix::of(*o));
    }
    return pose;
}

void Figure::show(Picture& picture) const { showPose(picture, pose()); }

void Figure::showPose(Picture& picture, const std::vector<Matrix>& pose) const {
    if (pose.size() != joints.size()) return;
    finish(picture.add(plain->mesh, pose, surface()));
}

DESCRIBE_TYPE(Figure, fields(character, figure, helmet, back, weapon, colours))
