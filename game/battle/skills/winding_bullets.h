#pragma once
// Bullets with a way of their own: in an arc, around their shooter, there and back.
#include "game/battle/skills/archer_bullet.h"

// What flies in an arc: thrown ahead and upward, pulled down.
struct Arc {
    Vec2 star;  // speed ahead and upward
    Vec3 dir;
    // A frame of it. Nobody has to aim exactly: `aim` gives it the speed that ends at a place.
    void step(Object& thing, float gravity);
    void aim(Vec3 from, Vec3 at, float gravity);
    float secondsDown(float height, float gravity) const;
};

// A shell: bursts where it comes down.
class GravityBullet : public ArcherBullet {
public:
    Vec2 speedArrow{18, 26};
    float gravity = 60;
    bool isRadiusBoom = true;  // the burst hurts
    bool boomdisable = false;  // the shell stays there
    void InitAct() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    Arc arc;
    bool isBoom = false;
};

// Something good to eat: lies there until a friend comes near.
class CurveBullet : public ArcherBullet {
public:
    Vec2 speedArrow{12, 22};
    float gravity = 60;
    float trgDistance = 9, sorbSpeed = 14;  // from how far, and how fast it comes to him
    std::string hpeffect;
    void InitAct() override;
    void onEnabled() override;
    void onFrame() override;
    void onContact(ObjectRef) override {}
    DESCRIBED

private:
    void eatenBy(RoleBase& who);
    Arc arc;
    Ref<RoleBase> targetSorb;
    int heal = 0;
};

// Circles its shooter, or the place where he stood, then goes for somebody.
class CircleBullet : public ArcherBullet {
public:
    float RotateSpeed = 300, RotateTime = 2;  // degrees a second, seconds
    float RotateDistance = 30;                // farther from its shooter it turns back, whoever it is after
    bool staticPt = false;
    float Radius = 24;  // in which it finds its target
    void InitAct() override;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void flyAt(Vec3 goal);
    Ref<RoleBase> bulletTarget;
    float curRotate = 0;
    Vec3 pt;
    bool isFind = false;
};

class RebackBullet : public ArcherBullet {
public:
    float frontTime = .45f;  // seconds away
    float backSpeed = 5;     // times what is left of the way
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    float tempTime = 0;
    int curstage = 0;  // 1: on the way back
};
