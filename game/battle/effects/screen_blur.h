#pragma once
// What blurs the finished picture of a camera. Each works on the camera that it stands on or below.
#include "engine/world/camera.h"

class GaosiCamera : public Component {
public:
    float BlurSize = .5f;  // 0: the picture stays as it is, and costs nothing
    float clearsIn = 0;    // seconds after it is shown; 0: it stays blurred
    Routine RoutineAnimSetBlurSize(float from, float target, float time);
    void onEnabled() override;
    void onLateFrame() override { set(BlurSize); }
    void onDisabled() override { set(0); }
    DESCRIBED

private:
    void set(float blur);
    float authored = -1;
};

// Streaks away from a place of the picture. All share the settings of the one that started last.
class RadialBlurEffects : public Component {
public:
    float Intensity = .125f, OffsetX = .5f, OffsetY = .5f;
    static Global<float> ChangeValue, ChangeValue2, ChangeValue3;
    void onStarted() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED
};

// The battle camera's motion blur, for as long as its object is shown.
class OpenBlur : public Component {
public:
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED
};
