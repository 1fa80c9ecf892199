#pragma once
// A mine that drifts along a road until the steered hero comes near. A while later it sends a homing bullet after him.
#include "game/battle/hazards/road_follower.h"
#include "game/battle/hazards/summon_base.h"

class FollowBullet : public SummonBase {
public:
    float delay = 1, active_distance = 10;
    float temp = 0;
    bool isAct = false;
    float DistoRole = 0;
    std::string bullet, effect;
    ObjectRef alarm;  // shown from when it has noticed him
    Ref<RoadFollower> sp;
    float reach() const override { return active_distance; }

    void onEnabled() override;
    void onStarted() override { sp = get<RoadFollower>(); }
    void onFrame() override;
    DESCRIBED
};

class AutoBullet : public Component {
public:
    float speed = 14, distance = 1.6f;  // from which it hits
    int BuffID = 0, BuffTarget = 0;
    float damage = 0, Bufflife = 0;
    void Init(float _damage, int _BuffID, float _bufflife, int target, float hp);

    void onFrame() override;
    DESCRIBED
};
