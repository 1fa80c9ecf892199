#pragma once
// What hurts a whole place: showers of blasts, things that shoot by themselves, bombs, whirls that draw all together.
#include "game/battle/skills/archer_bullet.h"

class RandomBoom : public ArcherBullet {
public:
    float RamdonRange = 9, damgaeR = 3.5f;  // where they fall, and how far each reaches
    float randomtime = .4f;                 // seconds between two showers
    int Count = 2;
    std::string RandomEffect;
    void onEnabled() override { tempT = 0; }
    void onFrame() override;
    DESCRIBED

private:
    float tempT = 0;
};

// Sends a bullet from each of its muzzles at intervals.
class LoopBullet : public ArcherBullet {
public:
    float Looptime = .5f;
    std::vector<ObjectRef> firePoints;
    std::string BulletName;
    float turning = 0;  // degrees a second
    void onEnabled() override { temp = Looptime; }
    void onFrame() override;
    DESCRIBED

private:
    float temp = 0;
};

// Slides, comes to rest, and explodes when it ends: by itself, or because somebody has run into it.
class BombSkill : public ArcherBullet {
public:
    float dump = 20;  // what it loses of its speed in a second
    void InitAct() override;
    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    float curspeed = 0;
    ObjectRef sign;  // where one of a foe will burst
};

// Draws foes together, then strikes all of them, and begins anew. One that flies draws them to itself; one on a
// fighter's model sits on his target, and draws those around it to him.
class AdSorpSkill : public ArcherBullet {
public:
    std::string trail;  // on everybody who is drawn
    bool isThisOrRole = true;
    bool SorpNoDamage = false;
    std::vector<float> damagePoint;  // parts of its owner's animation,
    bool useDmpt = false;            // instead of a blow at the end of each pull
    float addforceTime = .5f, adsorpRadius = 10, force = 20;
    void onEnabled() override;
    void onFrame() override;
    void onDisabled() override;
    DESCRIBED

private:
    std::vector<Ref<RoleBase>> caught() const;
    void strikeAll();
    void draw(RoleBase& foe);
    std::vector<float> tempDamagept;
    std::vector<std::pair<Ref<RoleBase>, ObjectRef>> trails;
    float temptime = 0;
};
