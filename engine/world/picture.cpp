#include "engine/world/picture.h"

void Picture::clear() {
    items.clear(), joints.clear(), marks.clear(), puffs.clear(), cameras.clear();
    light = {}, sky = {};
}

// The box around a turned box.
static void surround(RenderItem& item, const Matrix& place, Vec3 low, Vec3 high) {
    Vec3 middle = place * ((low + high) * .5f), half = (high - low) * .5f;
    auto along = [&](float x, float y, float z) {
        return std::fabs(x) * half.x + std::fabs(y) * half.y + std::fabs(z) * half.z;
    };
    Vec3 reach{along(place.x.x, place.y.x, place.z.x), along(place.x.y, place.y.y, place.z.y),
               along(place.x.z, place.y.z, place.z.z)};
    item.low = middle - reach, item.high = middle + reach;
}

RenderItem& Picture::add(MeshRef mesh, const Matrix& place, const Surface& surface) {
    return add(std::move(mesh), {}, place, surface);
}

RenderItem& Picture::add(MeshRef mesh, const std::vector<Matrix>& pose, const Matrix& place, const Surface& surface) {
    RenderItem& item = items.emplace_back();
    item.joint = int(joints.size()), item.joints = std::max(1, int(pose.size()));
    item.surface = surface;
    if (pose.empty()) joints.push_back(place);
    for (const Matrix& joint : pose) joints.push_back(place * joint);
    surround(item, place, mesh->low, mesh->high);
    item.mesh = std::move(mesh);
    return item;
}

Vec3 project(const CameraView& camera, float widthToHeight, Vec3 point) {
    Vec3 way = point - camera.place.at;
    Vec3 seen{dot(way, camera.place.x), dot(way, camera.place.y), dot(way, camera.place.z)};
    float half = camera.height > 0 ? camera.height / 2 : std::tan(camera.fieldOfView * kDegrees / 2) * std::fabs(seen.z);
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
