#pragma once
// What one frame of the world shows, as plain data. Components put it in (see visible.h), the renderer draws it;
// without a window nobody looks. Places are those of the game: y up, z forward, x right.
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/core/describe.h"
#include "engine/world/mesh.h"

using TextureId = unsigned;

// Toy: lit, with a soft edge and a highlight. Flat: its own colours, whatever the light. Tiles: a floor, with tiles of
// `size` metres in its colour and `other`, and joints in `line`.
ENUM(SurfaceKind, Toy, Flat, Tiles)

struct Surface {
    SurfaceKind kind = SurfaceKind::Toy;
    Colour tint;               // multiplies its own colours; alpha below 1 lets what is behind shine through
    Colour cover{1, 1, 1, 0};  // laid over them by its alpha, but not over what shines: the white of a hit, ice, gold
    float grey = 0;            // 1: no colour left
    float glow = 0;            // 1: shines all over
    float snow = 0;            // 0 to 1: how much of what looks upward is white
    float size = 2;
    Colour other, line;
    Vec2 offset;  // of the tiles, counted in tiles
    bool operator==(const Surface&) const = default;
};

struct RenderItem {
    MeshRef mesh;
    MeshRef shadowMesh;         // a plainer one for its shadow; none: the same
    int joint = 0, joints = 1;  // its places, in Picture::joints
    Surface surface;
    int order = 0;  // see-through things: lower ones are drawn first; equal ones from far to near
    uint8_t layer = 0;
    bool shadow = true;          // casts one
    bool shinesThrough = false;  // where something stands before it one sees its shape
    Span3 around;                // in the world
};

// ---- Light effects: flat pictures that are blended over each other

// Shapes that every effect can use; they lie in one small texture.
ENUM(Mark, Dot, Ball, Ring, Star, Spark, Smoke, Shard, Slash, Target, Beam, Flake, Leaf, Heart, Arrow, Crack, Square,
     Solid, Flame, Drop, Bolt, Feather, Petal, Note, Moon, Sun, Gear, Paw, Coin, Bubble, Eye, Ink, Gem, Cloud, Wave,
     Paper, Ear, Thread, Button, Lantern, Candy, Peak, Letter, Flag, Pawn, Crown, Medal, Gust, Rock, Shield, Sword,
     Bell, Clock, Net, Fish, Anchor, Bricks, Burst, Dart, Starlet,
     Own)  // no shape: that of whoever an effect belongs to

struct Puff {  // one particle
    Vec3 at;
    float size = .1f;
    Colour colour;
    float turn = 0;  // degrees
    Vec3 stretch;  // drawn out along this way, in metres; of a ribbon: from its middle to its edge, if it doesn't face
                   // the camera
};

struct MarkBatch {
    enum Kind : uint8_t {
        Puffs,   // squares that face the camera
        Ribbon,  // a band through its points that faces the camera
        Ground   // squares that lie flat, turned about y: decals
    };
    // Signs of danger lie on the ground below all other marks, and make one area together: each pixel belongs to the
    // first part that covers it. They shine through what stands before them, but for players.
    enum Sign : uint8_t { NoSign, Full, Area, Rim };
    Kind kind = Puffs;
    Sign sign = NoSign;
    Mark mark = Mark::Dot;
    float light = 0;           // 1: adds light, 0: covers what is behind
    int first = 0, count = 0;  // in Picture::puffs
    float repeat = 0;          // of a ribbon: metres that one mark covers; 0: the whole length
    int order = 0;
    uint8_t layer = 0;
    Vec3 at;  // its distance counts for the drawing order
};

// ---- Light, sky and cameras

struct Sunlight {
    Vec3 direction{-.45f, -1, .35f};  // of the sunbeams
    Colour sun{.62f, .58f, .5f};
    Colour above{.52f, .56f, .66f}, below{.34f, .33f, .42f};  // what comes from the sky and from the ground
    float shadow = .75f;                                      // how dark shadows are; 0: none
    float reach = 26;                                         // metres around the middle of the view that have shadows
    bool operator==(const Sunlight&) const = default;
};

struct SkyColours {
    Colour top{.36f, .62f, .95f}, horizon{.72f, .87f, 1}, below{.55f, .66f, .92f};
    float haze = 0;  // how much of the horizon lies over things 100 metres away
    bool operator==(const SkyColours&) const = default;
};

// Passes over a camera's finished picture.
struct Lens {
    float grey = 0;
    float blur = 0;    // 0 to 1
    float radial = 0;  // streaks away from `centre`, 0 to 1
    Vec2 centre{.5f, .5f};
    float twice = 0;          // double vision: how far apart, in parts of the width
    Colour fade{0, 0, 0, 0};  // laid over by its alpha
    bool operator==(const Lens&) const = default;
    bool clear() const { return *this == Lens{.centre = centre}; }
};

struct CameraView {
    enum Clear : uint8_t { ToSky, ToColour, DepthOnly, Nothing };
    Matrix place;            // looks along z
    float fieldOfView = 50;  // degrees from top to bottom
    float height = 0;        // above 0: a flat view without perspective, that many metres high
    float near = .1f, far = 300;
    Clear clear = ToSky;
    Colour background{0, 0, 0, 1};
    uint32_t layers = ~0u;      // one bit for each
    Box2 part{{0, 0}, {1, 1}};  // of the window, from the lower left
    int order = 0;
    Lens lens;
    bool shadows = true;
    bool plain = false;    // no shadows, and light reckoned at the corners of meshes only: less than half the work
    uint32_t casters = 0;  // layers that it doesn't see, but their shadows
    float clearAhead = 0;  // metres before the lens in which no mark flies: it fades there
    std::optional<SkyColours> sky;  // none: the picture's
};

struct Picture {
    std::vector<RenderItem> items;
    std::vector<Matrix> joints;
    std::vector<MarkBatch> marks;
    std::vector<Puff> puffs;
    std::vector<CameraView> cameras;
    Sunlight light;
    SkyColours sky;
    double time = 0;  // for what moves by itself: clouds

    void clear();  // keeps the memory
    RenderItem& add(MeshRef mesh, const Matrix& place, const Surface& surface = {});
    RenderItem& add(MeshRef mesh, const std::vector<Matrix>& pose,
                    const Surface& surface = {});  // a place for each joint
};

// ---- Between the world and the picture, in parts of the picture's width and height from the lower left.
// z is the distance in front of the camera; below 0 it lies behind.
Vec3 project(const CameraView& camera, float widthToHeight, Vec3 point);
struct Ray {
    Vec3 from, way;
};
Ray rayThrough(const CameraView& camera, float widthToHeight, Vec2 place);
