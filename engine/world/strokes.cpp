#include "engine/world/strokes.h"

void Stroke::band(Picture& picture, const std::vector<Vec3>& points) const {
    if (points.size() < 2) return;
    MarkBatch batch;
    batch.kind = MarkBatch::Ribbon, batch.mark = mark;
    batch.light = light, batch.repeat = repeat;
    batch.first = int(picture.puffs.size()), batch.count = int(points.size());
    batch.order = order, batch.layer = uint8_t(object()->layer), batch.at = points.front();
    picture.marks.push_back(batch);
    for (size_t i = 0; i < points.size(); i++) {
        float t = float(i) / float(points.size() - 1);
        picture.puffs.push_back({points[i], mix(width, endWidth < 0 ? width : endWidth, t), mix(start, end, t) * tint});
    }
}
DESCRIBE_TYPE(Stroke, fields(mark, start, end, width, endWidth, light, repeat))

void WorldLine::show(Picture& picture) const {
    if (!local) return band(picture, points);
    Matrix here = Matrix::of(*object());
    std::vector<Vec3> moved;
    for (Vec3 p : points) moved.push_back(here * p);
    band(picture, moved);
}
DESCRIBE_TYPE(WorldLine, fields(points, local))

void Trail::onLateFrame() {
    time += unscaled ? Clock::unscaledDelta() : Clock::delta();
    Vec3 at = object()->worldPosition();
    // The last point moves along until it is far enough from the one before.
    if (path.size() >= 2 && distance(path[path.size() - 2].at, at) < width * .3f) path.back() = {at, time};
    else path.push_back({at, time});
    std::erase_if(path, [&](const Step& step) { return time - step.time > lasts; });
}
void Trail::show(Picture& picture) const {
    std::vector<Vec3> points;
    for (size_t i = path.size(); i-- > 0;) points.push_back(path[i].at);
    band(picture, points);
}
DESCRIBE_TYPE(Trail, fields(lasts, unscaled))

void Decal::show(Picture& picture) const {
    Matrix here = Matrix::of(*object());
    float scale = here.x.length();
    MarkBatch batch;
    batch.kind = MarkBatch::Ground, batch.mark = mark, batch.light = light;
    batch.first = int(picture.puffs.size()), batch.count = 1;
    batch.order = order, batch.layer = uint8_t(object()->layer), batch.at = here.at;
    picture.marks.push_back(batch);
    float turn = std::atan2(here.z.x, here.z.z) / kDegrees;
    picture.puffs.push_back({here.at + Vec3{0, .015f, 0}, size * scale, tint, turn, {0, 0, length * scale}});
}
DESCRIBE_TYPE(Decal, fields(mark, size, length, light))
