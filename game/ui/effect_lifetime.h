#pragma once
// Components for the templates of effects: how long they last, what they may cost, where they are on wide screens.
#include "engine/core/animator.h"

// Hides its object after some seconds; whoever keeps it can show it again.
class autoDestroy : public Component {
public:
    float t = 1;
    bool unTimescale = false;  // real seconds
    double realBeginTime = 0;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    Routine end();
};

// Too much for the lowest quality.
class DestroyEffect : public Component {
public:
    void onEnabled() override;
    DESCRIBED
};

// Plays its animation a while after it is shown.
class BoneAnimationControll : public Component {
public:
    Ref<Animator> animaion;  // plays the state it is set to start with
    bool isLoop = false;     // whatever the state says
    float delayTime = 0, speed = 1;
    void Play();
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED
};

// Puts an effect at each of its points, one a frame.
class BoneEffectCreat : public Component {
public:
    std::vector<ObjectRef> effects, points;
    void onStarted() override;
    DESCRIBED

private:
    Routine create();
};

// Another place and size on screens that are at least twice as wide as high.
class ResolutionControl : public Component {
public:
    static constexpr Vec3 defaultPos{-1, -1, -1};
    Vec3 newPos = defaultPos, newScale{1, 1, 1};
    bool changePos = false;
    void onEnabled() override;
    DESCRIBED
};
