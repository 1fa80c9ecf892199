#pragma once
// Before a foe strikes he gathers himself, and a sign on the ground shows whom it will hurt: who leaves it in time is
// safe. It lies where the blow will fall, stays until its last hit, and goes when the blow is broken off. A blow that
// follows its target takes the sign along. Slow shots have none: they are seen coming.
//     threat.begin(*this, attack(), reach, angle, .5f);   // the first hit comes half a second after the sign
#include "engine/world/strokes.h"

class Enemy;
class RoleBase;
struct Timeline;

class Threat {
public:
    // Once his moments are loaded. `reach` and `angle` are those of his hits.
    void begin(Enemy& foe, const Timeline& what, float reach, float angle, float notice);
    float pace(Enemy& foe);                         // of his animation, asked once a frame
    Vec3 dash(const Enemy& foe, Vec3 force) const;  // which takes him to where he will strike, and no farther
    void step(const Enemy& foe);                    // each frame
    void beginAnew(const Enemy& foe);  // he has turned within a skill: he waits until the sign is full again
    bool waits() const { return isShown && left > 0; }
    void end();
    void fuse(Enemy& foe, float reach, float seconds);      // he has fallen, and will explode
    bool standsFirm() const { return isShown && !isDuel; }  // pushed about, he would strike beside his sign
    bool spares(const RoleBase& hero) const;                // who has left the sign isn't hit, wherever he dashes to

private:
    void aim(const Enemy& foe);
    void lay(const Enemy& foe, float far, float across);  // the sign
    float noticeFor(const Enemy& foe) const;
    void place(const Enemy& foe) const;
    float secondsFrom(float point) const;  // of his animation until his dash has to be over
    Ref<Warning> sign;
    bool isBegun = false, isShown = false;
    bool isDuel = false;                      // between players he dashes and turns as they do
    bool shoots = false, isScripted = false;  // scripted: a part of his model strikes for him
    bool followsTarget = false;
    float reach = 0, lane = 0, notice = 0;
    float gathers = 0, goesOn = 0, falls = 0, last = 0;  // parts of his animation
    float length = 0, left = 0;                          // seconds: of all of it, and that he still waits
    size_t hits = 0;
    Vec3 from, goal;  // of his dash
    Quat turn;
};
