#pragma once
// What turns by itself. All angles are degrees.
#include "engine/core/component.h"
#include "engine/core/tween.h"

// To some angles and, if it loops, again and again. Hidden, it goes back to where it was authored.
class MyRotate : public Component {
public:
    Vec3 RotateV3;
    float Time = 1;
    bool IsLoop = false, yoyoLoop = false;
    void onCreated() override { InitV3 = object()->rotation(); }
    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    Quat InitV3;
};
// The same, with a choice of how it loops and whether game time counts.
class ToolRotate : public Component {
public:
    Vec3 RotateV3;
    float time = 1;
    bool IsLoop = false, isUnscaled = false;
    Loop _looptype = Loop::Restart;
    void onCreated() override { InitV3 = object()->rotation(); }
    void onEnabled() override;
    void onDisabled() override { tweener.stop(); }
    DESCRIBED

private:
    Quat InitV3;
    Tween tweener;
};

class Rotate : public Component {  // about the world's axis, at a steady pace
public:
    void onFrame() override;
    DESCRIBED
};
class Rotation : public Component {  // a degree each frame, about its own axis
public:
    void onFrame() override;
    DESCRIBED
};
class DoRotate : public Component {
public:
    float speed = 90;  // a second
    void onFrame() override;
    DESCRIBED
};
class SpinnerRotate : public Component {  // in steps, ten a second, whatever the game's time does
public:
    int Segments = 12;
    void onFrame() override;
    DESCRIBED

private:
    int rotation = 0;
    double nextFrame = 0;
};
