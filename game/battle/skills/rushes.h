#pragma once
// Skills that move their owner in a way of their own: out of sight and behind somebody, through the middle of a star,
// in charges that follow each other. Moments are parts of his animation.
#include "game/battle/skills/skill_scripts.h"

// He vanishes and comes back behind his target.
class XuanzhengRushAtkSkill : public SkillScript {
public:
    std::vector<float> meshChange;  // out of sight, back, out of sight again ...
    std::vector<ObjectRef> effectdis;
    float length = 3;  // how far behind the target
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;
    DESCRIBED

protected:
    virtual Vec3 changePosition() const;
    virtual void seen(bool on);
    float mirrored() const;  // as far behind the target as he is before it, unless he couldn't reach it from there
    float justBehind() const;
    int showCout = 0;
    bool isShow = false;  // what the next moment makes of him
};

// The same from side to side; he holds his pose each time he is back.
class XuanzhengTeleportSkill : public XuanzhengRushAtkSkill {
public:
    std::vector<float> animationStop;  // seconds
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

protected:
    Vec3 changePosition() const override;
    void seen(bool on) override;

private:
    float tick = 0;
};

// Three times through the middle from different sides, then out and a last blow.
class XuanzhengRushSkill : public SkillScript {
public:
    float Length = 22, stopTostartLength = 9, endDistance = 7;
    float speed = .16f, waittime = .12f;  // seconds of a dash, and between two
    std::string rushClip = "Dash", endClip = "Slash";
    std::vector<EffectPoint> rushEffect, endEffect;
    float damageR = 14, lastAttackForce = 60;
    float duration = .3f;
    Vec3 sharkVec{.6f, .6f, 0};
    int sharkcout = 10;
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void dash();
    void rushEnd();
    void dashEnd();
    void finishStart();
    void lastBlow();
    void lookWith(float catchUp) const;  // the camera
    Tween go(Vec3 to, float seconds);
    void fire(std::vector<EffectPoint>& points);
    std::vector<EffectPoint> temprush, tempend;
    Ref<Component> trg;  // hurts whoever he touches
    Vec3 orPoint, centerPoint, stopPoint;
    Tween running;
    int count = 4;
    float temptime = -1;
    bool ismove = false, isattack = false;
};

// Pushes himself ahead at some moments and stops at others, each time at somebody else.
class JilanChongjiSkill : public SkillScript {
public:
    std::vector<float> eventPoint, stopPoint;
    float force = 90, Radius = 20;
    void onEnabled() override;
    void onDisabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void charge();
    void halt();
    std::vector<float> tempPoint, tempstop;
    Vec3 targetPoint;
    bool stopmove = true;
};
