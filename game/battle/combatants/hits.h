#pragma once
// What a blow carries, and what becomes of it. All of it is plain arithmetic on two fighters' numbers.
#include "engine/base/math.h"
#include "engine/core/describe.h"

ENUM(AttackType, Phys, Magic)
ENUM(HurtType, NormalHurt, FlyHurt, None, OnlyEnemyHurt, AllHurt)  // how who is hit behaves

struct AttackParam {
    Vec3 force;  // the push, and the upward speed
    HurtType hurtType = HurtType::NormalHurt;
    float damage = 0;  // before all defence
    AttackType attackType = AttackType::Phys;
    bool forceIsPt = false;  // `force` leads from the attacker to where he draws his prey
};

// When a skill does more, and what state it puts on whom. The names are those of the table.
struct Condition {
    int ConditionID = 0;
    float ConditionArgu = 0;
    int ConditionAttri = 0, ConditionNum = 0;
    DESCRIBED
};
struct BuffProperties {
    int BuffID = 0, BuffTarget = 0;
    float BuffRound = 0;  // seconds
    float BuffRatio = 0;  // percent
    DESCRIBED
};
// What goes along with the hits of a skill
struct ConditionData {
    Condition condition;
    float extraDamage = 0, hpAdd = 0, bloodsuck = 0, crit = 0, hitRatio = 0, dizzy = 0, buffRate = 0;
    BuffProperties buff;
};

// The numbers of a fighter in a fight. Rates are whole percent.
struct RoleStats {
    int level = 0, Slv = 0;
    float HP = 0, CurHp = 0, attckNum = 0;
    int invalidPhysics = 0, invalidMagic = 0;  // defences
    float AntiMd = 0, AntiCri = 0, AntiIgoD = 0, AntiCriDmg = 0, AntiPd = 0, HitRate = 0;
    float Miss = 0, MissRadio = 0;  // dodging: a value, and percent on top
    float CritChance = 0, CritRate = 0, CritDamage = 0, selfCritDamge = 0;
    float IgnoreDefense = 0, Puncture = 0;
    float BloodSuck = 0, HitRatio = 0, ReduceDmage = 0;
    int ColdDown = 0;
    int DebuffAdd = 100;  // how much harm from states counts
    int suckBlood = 0;    // life that the next hit brings
    float curDamageSum = 0, preDamageSum = 0;
};

// One blow between two fighters.
struct HitFormula {
    static constexpr float kMostDodge = .65f;
    static constexpr float kHalf = 300, kAlways = .1f;  // the defence that halves a blow; the part that any one takes
    HitFormula(const RoleStats& attacker, const RoleStats& target, AttackType type, float mostDodge = kMostDodge);
    float defence, dodge, pierce, crit, critDamage;  // parts of 1; critDamage multiplies

    bool isDodged() const;  // these two draw a number, in this order
    bool isCritical() const;
    float damage(float raw, bool critical) const;
};

// Of damage by states, areas and traps, how much a defence lets through: half of it, if it is `weight`.
inline float throughMagic(int defence, float weight) {
    float d = float(std::max(1, defence));
    return 1 - d / (d + weight);
}
bool isLucky(float percent);  // draws from 0 to 99
