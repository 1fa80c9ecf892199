#pragma once
// A state that a fighter is in for a while: it changes his numbers, binds or frees him, heals or hurts him every
// second, and takes all of that back when it ends. RoleBase has the list, and the rules for a second one of the same
// kind.
#include "engine/core/object.h"
#include "engine/core/shared.h"
#include "game/battle/combatants/buff_data.h"

class RoleBase;

ENUM(BuffStatus, Nothing, Dizzy, Paralysis, Silence, Freeze = 6, Fear, Reflection, Cleanse = 13, RandomDamage, Purge,
     TimeStop)

// The places of the flags in BuffData::Influence
ENUM(BuffInfluenceName, attackAdd, hurtRate, mdefAdd, defAdd, cooldown, hitAdd, dodgeAdd, critRate, perHurt,
     perResumeHp, IgnoreDefense, ResumeAdd, SuckBlood, AntiPd, AntiMd, AntiCri, HitRate, AntiIgoD, AntiCriD, Dodgeup,
     Critup)

class Buff {
public:
    Buff() = default;
    // `damage` is what its harm counts from, usually the attack of who gives it.
    Buff(int buffid, float time, float damage, bool isnodead = false, int percentage = 100);
    static Shared<Buff> make(int buffid, float time, float damage, bool isnodead = false, int percentage = 100);
    static Shared<Buff> stacking(int buffid, float time, float damage, int most);

    int BuffID = 0;
    Shared<BuffData> data;  // none if there is no such state
    float life = 0, templift = 0, damage = 0;
    int percentage = 100;    // how strong it is
    bool nodead = false;     // it never runs out
    bool isPassive = false;  // goes when the fighter takes another form, is spared by a purge
    bool isAdd = false;      // it stacks
    int curAddcount = 0, maxAddcount = 0;
    float attackAdd = 0;   // found when it takes effect
    float timeReduce = 0;  // until it has grown to its full strength
    float tick = -1;       // until the next second's harm or healing
    bool iseffectived = false, isremove = false;
    ObjectRef buffObj, InstatiateEffect;  // the icon over the head, the effect on the body

    BuffStatus status() const { return BuffStatus(data->Status); }
    bool isBad() const { return data->isBad > 0; }
    bool reflects() const { return status() == BuffStatus::Reflection && templift > 0 && data->TriggerRate > 0; }

    bool BuffTick(RoleBase& role);  // a frame; false when it is over
    void BuffRemove(RoleBase& role);
    void BuffReplace(int percent, RoleBase& role);  // at another strength, from its beginning
    void BuffRest(const Buff& other) { templift = other.templift; }
    void showBuffIcon() const;

private:
    enum Parts { All, Growing, Rescaled };  // some stay as they are while it grows, or is given anew
    void change(RoleBase& role, float sign, Parts parts = All) const;
    void bind(RoleBase& role);
    void free(RoleBase& role);
    void takeEffect(RoleBase& role);
    void everySecond(RoleBase& role);
    void showOn(RoleBase& role);
    int shownCount() const;
};
