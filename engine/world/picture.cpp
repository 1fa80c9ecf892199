#include "engine/world/picture.h"

void Picture::clear() {
    items.clear();
    joints.clear();
    marks.clear();
    puffs.clear();
    cameras.clear();
    light = {};
    sky = {};
}

RenderItem& Picture::add(MeshRef mesh, const Matrix& place, const Surface& surface) {
    joints.push_back(place);
    RenderItem& item = items.emplace_back();
    item.joint = int(joints.size()) - 1;
    item.surface = surface;
    if (!mesh->spans.empty()) item.around.add(mesh->spans[0], place);
    item.mesh = std::move(mesh);
    return item;
}

RenderItem& Picture::add(MeshRef mesh, const std::vector<Matrix>& pose, const Surface& surface) {
    RenderItem& item = items.emplace_back();
    item.joint = int(joints.size());
    item.joints = int(pose.size());
    item.surface = surface;
    joints.insert(joints.end(), pose.begin(), pose.end());
    for (size_t i = 0; i < pose.size() && i < mesh->spans.size(); i++) item.around.add(mesh->spans[i], pose[i]);
    item.mesh = std::move(mesh);
    return item;
}

Vec3 project(const CameraView& camera, float widthToHeight, Vec3 point) {
    Vec3 way = point - camera.place.at;
    Vec3 seen{dot(way, camera.place.x), dot(way, camera.place.y), dot(way, camera.place.z)};
    float half =
        camera.height > 0 ? camera.height / 2 : std::tan(camera.fieldOfView * kDegrees / 2) * std::fabs(seen.z);
    half = std::max(half, 1e-6f);
    return {.5f + seen.x / (2 * half * widthToHeight), .5f + seen.y / (2 * half), seen.z};
}

Ray rayThrough(const CameraView& camera, float widthToHeight, Vec2 place) {
    Vec2 side{(place.x - .5f) * 2 * widthToHeight, (place.y - .5f) * 2};
    const Matrix& c = camera.place;
    if (camera.height > 0) return {c * Vec3{side.x * camera.height / 2, side.y * camera.height / 2, 0}, c.z};
    float half = std::tan(camera.fieldOfView * kDegrees / 2);
    return {c.at, c.turn({side.x * half, side.y * half, 1}).normalized()};
}
