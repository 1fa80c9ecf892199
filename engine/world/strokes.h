#pragma once
// Bands that face the camera, and pictures on the ground.
#include "engine/world/visible.h"

// A band through some points.
class Stroke : public Visible {
public:
    Mark mark = Mark::Beam;
    Colour start, end;
    float width = .1f, endWidth = -1;  // -1: as at the start
    float light = 1;
    float repeat = 0;  // metres that one mark covers; 0: the whole band

protected:
    void band(Picture& picture, const std::vector<Vec3>& points) const;
    DESCRIBED
};

class WorldLine final : public Stroke {
public:
    std::vector<Vec3> points;
    bool local = false;  // the points move along with the object
    void show(Picture& picture) const override;
    DESCRIBED
};

// What a moving object leaves behind; it starts afresh when shown.
class Trail final : public Stroke {
public:
    float lasts = .3f;  // seconds
    bool unscaled = false;
    void clear() { path.clear(); }

    void onShowing() override { clear(); }
    void onLateFrame() override;
    void show(Picture& picture) const override;
    DESCRIBED

private:
    struct Step { Vec3 at; double time; };
    std::vector<Step> path;  // the newest last
    double time = 0;
};

// A mark on the ground, a little above it. `size` is scaled by the object.
class Decal final : public Visible {
public:
    Mark mark = Mark::Dot;
    float size = 1, length = 0;  // the second for stripes
    float light = 0;
    void show(Picture& picture) const override;
    DESCRIBED
};
