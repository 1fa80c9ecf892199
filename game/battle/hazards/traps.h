#pragma once
// Traps of the scenes; content/elements/traps.xml says how they look. Each shows in time what it is about to do.
// Their damage is a percentage of what a common foe of the stage strikes with, so that they grow with it.
#include "engine/core/component.h"

class Animator;

float foesAttack();                    // what the common foes of this scene strike with, on average
void clearTraps(const Object& scene);  // after the fight

// A field in the ground: it glows, then strikes everybody near it, again and again, and rests.
class Dianci : public Component {
public:
    ObjectRef showEffect, effect;                               // while it warns, and while it strikes
    float warningtime = 1.8f, startShoot = 3, endShoot = 4.6f;  // of its cycle
    float shootTime = .5f;                                      // between two strikes
    float Radius = 6, force = 24, damage = 40;
    std::string warnSound, shootSound;
    float tempT = 0;  // of the cycle's seconds that have gone
    void onFrame() override;
    DESCRIBED

private:
    void shoot();
    bool warded = false;
    float tempShoot = 0;
};

// Rises from the ground when the steered hero comes near, fires all around, and hides again.
class Gun : public Component {
public:
    bool isdamage = true;
    ObjectRef showEffect;  // from the warning to the last volley
    std::vector<ObjectRef> shootEffect;
    float Radius = 8, Damage = 30;
    float showTime = .7f, attackCd = 6, shootTime = .3f;
    std::string warnSound, shootSound;
    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    void shoot();
    Ref<Animator> anima;
    bool isshow = false;
    float distance = 1000, cd = 0, tempshow = 0, tempTime = 100;
};

// Shows its missile again and again, from where it stands; that does the rest.
class MachineGun : public Component {
public:
    ObjectRef bulletPre;
    float delay = 0, ShootTime = 4;
    std::string warnSound;
    void onStarted() override;
    void onFrame() override;
    DESCRIBED

private:
    Vec3 muzzle;
    float temptime = 0;
};

// Hurts who touches it.
class Gear : public Component {
public:
    int damage = 60;
    std::string hitSound;
    void onContact(ObjectRef other) override;
    DESCRIBED
};
