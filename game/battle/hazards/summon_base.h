#pragma once
// The base of what a great boss summons: what it was given on its way.
#include "engine/sound/sound.h"
#include "game/battle/combatants/crates.h"

class SummonBase : public Component {
public:
    float damage = 0;
    int BuffID = 0, BuffTarget = 0;
    float Bufflife = 0, RoteSpeed = 0;
    bool isNonliving = false;  // the heroes can break it
    float NonlivingHp = 0;
    Ref<Nonliving> nonliving;
    Clip sound;  // as it comes
    void Init(float _damage, float rt, int _BuffID, float _bufflife, int target, float hp);
    // Whom it will hurt: the sign before it shows that
    virtual float reach() const { return 0; }
    virtual float sector() const { return 360; }
    DESCRIBED

protected:
    bool isOver() const;  // the fight; a pause isn't its end
    void hit(Player& hero, Vec3 force, HurtType hurt) const;
    void giveBuff(RoleBase& who) const;
    static void play(const Clip& clip);
};
