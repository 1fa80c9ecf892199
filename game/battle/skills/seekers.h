#pragma once
// Bullets that choose whom they hit, and a weapon that hits whoever it touches.
#include "game/battle/skills/archer_bullet.h"

// A whirlwind: goes from one to the next, and through them all.
class TornadoBullet : public ArcherBullet {
public:
    float findRadius = 24;
    float RotateSpeed = 4;  // how much of the turn it makes in a second
    void ChangeTarget();
    void InitAct() override { ChangeTarget(); }
    void onFrame() override;
    DESCRIBED

private:
    Ref<RoleBase> mTarget;
    Vec3 curTargetPos;  // when there is nobody
};

// Scatters at first, may hang in the air for a while, then finds its target and whoever stands around him.
class MissilSkill : public ArcherBullet {
public:
    bool isStop = false;
    float stoptime = 0;  // for so many seconds it hangs there, or flies straight on
    float MissTime = 1;  // so long after its start it turns to a next target at once; later it flies a bend
    float delaytime = .3f, RoteSpeed = 6, randomangle = 40;
    void onEnabled() override;
    void onFrame() override;
    DESCRIBED

private:
    void choose();
    void strike();
    Ref<RoleBase> Target;
    std::vector<Ref<RoleBase>> enemys;
    float curstoptime = 0, tempmiss = 0, missdelay = 0;
    bool isInit = false;
};

// Jumps from one to another, never twice in a row to the same.
class YiDiDart : public ArcherBullet {
public:
    int DartCount = 5;
    void onEnabled() override { isInit = false; }
    void onFrame() override;
    void onContact(ObjectRef) override {}
    void GetTarget();
    DESCRIBED

private:
    void choose();
    Ref<RoleBase> target;
    std::vector<Ref<RoleBase>> enemys;
    bool isInit = false;
    int atkCount = 0;
};

// Part of a fighter's model while it is switched on.
class YiDiDartWeapon : public ArcherBullet {
public:
    void onEnabled() override;
    void onFrame() override {}
    DESCRIBED
};
