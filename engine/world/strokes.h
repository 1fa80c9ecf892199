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
    struct Step {
        Vec3 at;
        Vec3 half;  // from here to the edge of the band; zero: it faces the camera
    };
    void band(Picture& picture, const std::vector<Step>& steps) const;
    DESCRIBED
};

class WorldLine final : public Stroke {
public:
    std::vector<Vec3> points;
    bool local = false;  // the points move along with the object
    void show(Picture& picture) const override;
    DESCRIBED
};

// What a moving object leaves behind; it starts afresh when it is shown or switched on.
class Trail final : public Stroke {
public:
    float lasts = .3f;  // seconds
    Vec3 edge;          // of a blade that hangs here: the band lies between the object and this place beside it
    bool unscaled = false;
    void clear() { path.clear(); }

    void onShowing() override { clear(); }
    void onEnabled() override { clear(); }
    void onLateFrame() override;
    void show(Picture& picture) const override;
    DESCRIBED

private:
    struct Moment {
        Step step;
        double time;
    };
    std::vector<Moment> path;  // the newest last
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

// Where a blow is about to fall: a circle, a sector ahead of the object, or a stripe, which fills until then. It ends
// where the ground does. Several that overlap make one area.
class Warning final : public Visible {
public:
    float reach = 3;    // of the circle or sector; the length of a stripe
    float angle = 360;  // of the sector
    float width = 0;    // of a stripe; 0: it is none
    float seconds = 1;  // until it is full
    bool unscaled = false;
    bool follows = false;        // it stays with whom it threatens: rings that close around him, and no area to leave
    float depth(Vec3 at) const;  // how far inside a place is; below 0: outside
    bool covers(Vec3 at) const { return depth(at) > 0; }

    void onShowing() override { age = 0; }
    void onLateFrame() override;
    void show(Picture& picture) const override;
    DESCRIBED

private:
    int pieces() const;
    Vec3 way(int piece) const;  // from the object, of its own
    void findEdges();
    MarkBatch& add(Picture& picture, MarkBatch::Sign part, int count) const;
    Colour colour(MarkBatch::Sign part) const;
    void sector(Picture& picture, MarkBatch::Sign part, float far) const;
    void stripe(Picture& picture, MarkBatch::Sign part, Vec3 from, Vec3 to, float across) const;
    void aim(Picture& picture, float done) const;
    float age = 0;
    std::vector<float> edges;  // how far the ground reaches in each direction, at most as far as the blow
    Matrix measured;           // where the object was then
    float measuredReach = 0;
};
