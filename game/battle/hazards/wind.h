#pragma once
// What turns, rolls, tolls, steams or pulls in an arena. It hurts at intervals around itself, by touch, or when it
// bursts.
#include "game/battle/hazards/summon_base.h"

class Wind : public SummonBase {
public:
    ObjectRef centerPt;   // its middle, if it isn't the object
    int force = 0;        // of the push
    int AdsorbForce = 0;  // of the pull
    float DamageRadius = 5, BoomRadius = 0;
    bool isTrgDisapear = false;  // goes when it has found somebody
    float cycleTime = 1, curtime = 0;
    ObjectRef sign;  // begins anew with each blow
    HurtType hurt = HurtType::NormalHurt;
    bool isADsorb = false, isBoomdisapear = false;
    std::string BoomEffect, pulseEffect;
    Clip pulseSound;
    bool isOnlyBuff = false;
    bool isTraiDamage = false;  // leaves a trail that hurts:
    std::string trailBullet;    // such a piece
    float frame = .3f, tempframe = 0;
    float angle = 361;       // to either side
    bool Trgdamage = false;  // hurts by touch only
    bool TrailCd = false;
    float TrailCdtime = kTrailRests;
    void Boom();
    void TrailAttack();
    float reach() const override;
    float sector() const override { return std::min(360.f, 2 * angle); }

    void onEnabled() override { curtime = 0; }
    void onFrame() override;
    void onContact(ObjectRef other) override;
    void onDisabled() override;
    DESCRIBED

private:
    static constexpr float kTrailRests = .2f;
    Vec3 middle() const { return centerPt ? centerPt->worldPosition() : place(); }
    Vec3 place() const { return object()->worldPosition(); }
    bool isInSector(Vec3 at) const;
    void blow(Player& hero) const;  // away from here
    void layTrail();
    void pulse();
    void pull();
};

class WindBullet : public Component {
public:
    int damage = 0;
    Ref<Wind> parent;
    float radius = 2;
    bool isTrg = false;  // hurts by touch only
    void Init(int _damage, Ref<Wind> _parent);

    void onFrame() override;
    void onContact(ObjectRef other) override;
    DESCRIBED

private:
    void strike();
};
