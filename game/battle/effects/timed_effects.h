#pragma once
// Small components for the templates of effects: when their parts come, and which way they look.
#include "engine/core/animator.h"
#include "engine/world/strokes.h"
#include "game/battle/skills/timeline.h"

// ---- Particles. Each of these works on those of its object and below.

class Delay : public Component {  // they begin later
public:
    float delayTime = 1;
    void onEnabled() override;
    DESCRIBED

private:
    bool isInit = false;
};
class ParticleIgnoreTimeScale : public Component {  // they go on while time is slow or stands still
public:
    void onCreated() override;
    DESCRIBED
};

// ---- What depends on where the hero looks: away from the camera, or towards it

class ParticleMirror : public Component {  // another place
public:
    Vec3 origanlPt, origanlAngle, leftPt, leftAngle;
    void onEnabled() override;
    DESCRIBED
};
class ParticleScaling : public Component {  // the sides changed
public:
    void onEnabled() override;
    DESCRIBED
};

// ---- Steps against an animation, one a frame, anew each time they are shown

struct EffectPointTool {
    float animaPoint = 0;
    std::vector<ObjectRef> effects;
    DESCRIBED
};
class AnimaEffect : public Component {
public:
    std::vector<EffectPointTool> effects;
    Ref<Animator> animator;
    void onEnabled() override { cureffects = effects; }
    void onFrame() override;
    DESCRIBED

private:
    std::vector<EffectPointTool> cureffects;
};

// Effects, what is shown and hidden, and how fast its object moves ahead
class CreatEffect : public Component {
public:
    std::vector<EffectPoint> effects;
    std::vector<MovePoint> movePoints;
    Ref<Animator> animator;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    std::vector<EffectPoint> cureffects;
    std::vector<MovePoint> curmovePoints;
    float Speed = 0;
};

// ---- Pictures

// Shows one mark after the other on the ground, then nothing.
class weaponanima : public Component {
public:
    std::vector<Mark> cells;
    float t = .1f, delay = 0;  // seconds for each, and before the first
    void onEnabled() override;
    DESCRIBED

private:
    Routine play();
};

// A band from the steered hero to its object, or from there to another one.
class TetherLine : public Component {
public:
    float distance = 1;  // metres that one mark covers; 0: the whole band
    ObjectRef to;
    void onFrame() override;
    DESCRIBED
};
