#pragma once
// Where things stand on the real screen, and things that keep facing it.
#include "engine/world/camera.h"
#include "game/core/single_mono.h"

// In pixels, from the lower left corner.
struct ScreenInfo {
    float Top = 0, Left = 0, Bottom = 0, Right = 0;  // how far the element's edges are from those of the screen
    float Width = 0, Height = 0;
    Vec2 CenterPos, TopLeftPos;
};

class ScreenCoordinateConvertTool : public SingleMono<ScreenCoordinateConvertTool> {
public:
    ScreenInfo GetScreenInfo(ObjectRef element) const;
    DESCRIBED
};

// Labels in the world that face a camera.
class UIFollow : public Component {
public:
    Ref<Camera> camera;
    void onFrame() override;
    DESCRIBED
};
class ThreeDUIFollow : public Component {  // the main one
public:
    void onFrame() override;
    DESCRIBED
};

// Rises with its root once that is above a height; else it rests.
class CorrectPos : public Component {
public:
    ObjectRef root;
    float rootY = 0, myY = 0;
    void onFrame() override;
    DESCRIBED
};

// Larger on a screen that is high for its width, where a point has few pixels. It grows out of its corner.
class GrowOnHighScreen : public Component {
public:
    void onEnabled() override { grow(); }
    void onFrame() override { grow(); }
    DESCRIBED

private:
    void grow();
};

ENUM(AdaptNotchScreenType, 局部 = 1, 整体)

// Screens here have no notch: it only remembers where it stood, and can show how a shift would look.
class AdaptNotchScreen : public Component {
public:
    float OffsetLeft = 64;
    Vec3 InitPos;
    AdaptNotchScreenType adaptType = AdaptNotchScreenType::局部;
    bool CheckNotchScreen() const { return false; }
    void AdaptScreen() {}
    void BtnOfTest() { object()->setPosition(InitPos + Vec3{OffsetLeft, 0, 0}); }
    void onCreated() override { InitPos = object()->position(); }
    DESCRIBED
};
