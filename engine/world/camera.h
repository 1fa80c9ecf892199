#pragma once
// Cameras, sunlight and sky of a scene, and the way between places in the world and points on the screen.
// All of it works without a window.
#include "engine/core/component.h"
#include "engine/core/tween.h"
#include "engine/world/physics.h"
#include "engine/world/picture.h"

ENUM(Backdrop, Sky, Colour, Depth, None)

class Sky;

// Looks along its object's forward direction.
class Camera : public Component {
public:
    int order = 0;       // lower ones are drawn first
    bool leads = false;  // the main one, whatever others are there
    static constexpr LayerMask kWorld = kEveryLayer & ~onLayer(kBackdropLayer);  // one of its own shows that
    LayerMask layers = kWorld;
    Backdrop backdrop = Backdrop::Sky;
    Colour background{0, 0, 0, 1};
    float fieldOfView = 50;
    float flatHeight = 0;  // above 0: a view without perspective
    float near = .1f, far = 300;
    Vec2 low{0, 0}, high{1, 1};  // the part of the window it fills
    bool shadows = true;
    LayerMask casters = 0;        // layers that it doesn't see, but their shadows
    float clearAhead = 0;         // metres in which sparks and the like fade: nothing flies past the lens
    Ref<Sky> sky;                 // its own; none: the scene's
    static Global<bool> resting;  // most of what they see is hidden: a still picture will do for the next frame
    static Global<bool> plain;    // all cameras: see CameraView

    // ---- Passes over its finished picture
    float grey = 0, blur = 0, radialBlur = 0, doubleVision = 0;
    Vec2 centre{.5f, .5f};  // of the radial blur
    Colour fade{0, 0, 0, 0};

    bool sees(int layer) const { return layers >> layer & 1; }
    void see(int layer, bool on) { layers = on ? layers | onLayer(layer) : layers & ~onLayer(layer); }
    CameraView view() const;
    Vec3 toScreen(Vec3 place) const;  // reference points from the lower left; z is the distance, below 0 behind it
    Ray rayThrough(Vec2 point) const;

    static Ref<Camera> main();  // the one that leads; else, of those that show the world, the one with the lowest order
    DESCRIBED

private:
    float widthToHeight() const;
};
Tween zoomTo(Ref<Camera> camera, float fieldOfView, float seconds);

// The sun of the scene shines along its object's forward direction. The first one counts.
class Light : public Component {
public:
    Colour sun = Sunlight().sun, above = Sunlight().above, below = Sunlight().below;
    float shadow = Sunlight().shadow, reach = Sunlight().reach;
    DESCRIBED
};

class Sky : public Component {
public:
    Colour top = SkyColours().top, horizon = SkyColours().horizon, below = SkyColours().below;
    float haze = 0;
    SkyColours colours() const { return {top, horizon, below, haze}; }
    DESCRIBED
};

// Keeps its widget over a place in the world, or over an object there. It is put there when all has moved; over an
// object that is no more it stays where it was.
class Follow : public Component {
public:
    Vec3 place;  // relative to the object, if there is one
    ObjectRef target;
    Ref<Camera> camera;  // none: the main one
    ObjectRef within;    // a widget whose rectangle it doesn't leave; it fades while its place is outside
    void onEnabled() override { settle(); }
    void settle();
    DESCRIBED

private:
    friend void follow(ObjectRef widget, Vec3 place);
    Vec2 keptWithin(Vec2 at);
    std::optional<Vec3> seen;  // where the target was last
};
void follow(ObjectRef widget, Vec3 place);

// Everything that the loaded scenes show.
void showWorld(Picture& picture);
