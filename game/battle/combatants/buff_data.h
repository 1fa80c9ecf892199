#pragma once
// What a buff does to its bearer. Rates are in percent.
#include "engine/core/describe.h"

struct BuffData {
    int ID = 0;
    std::string Name, Describe, Icon;
    int Status = 0;  // stun, fear, freeze and the like
    int Type = 0;    // 3: never ticks
    int isBad = 0;
    int TriggerRate = 0, AttackAdd = 0, HurtRate = 0, ReduceHurtRate = 0, MagicDefenseAdd = 0, PhysicsDefenseAdd = 0,
        Cooldown = 0, SpeedAdd = 0, HitAdd = 0, DodgeAdd = 0, CritRate = 0, ConsumeHpRate = 0;
    int PerHurt = 0, PerResumeHp = 0;  // a second
    int isRemove = 0;
    float ResumeAdd = 0;
    int ImmuneRound = 0, Invalidphysics = 0, Invalidmagic = 0;
    float SuckBlood = 0;
    std::string Influence;         // for 21 effects, whether they follow the buff's strength
    int TimeInf = 0, MaxTime = 0;  // 1: grows to its full strength over MaxTime seconds
    float AtkNum = 0, AntiPd = 0, AntiMd = 0, AntiCri = 0, HitRate = 0, AntiIgoD = 0, AntiCriD = 0, Dodgeup = 0,
          Critup = 0;
    int IsSuperpose = 0;  // a second one is kept beside the first
    int BuffPoint = 0;    // where on the body its effect shows; below 0: nowhere
    std::string BuffEffectName;
    int DebuffAdd = 0;
    float CD = 0;  // seconds until it can be given again
    float IgnoreDefense = 0;
    DESCRIBED
};
