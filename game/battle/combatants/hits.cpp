/*
 * Turns the numbers of two fighters into the chances and factors of one blow. The constructor
 * works all five out at once from the numbers as they are then, so a later change needs a new
 * HitFormula. isDodged and isCritical draw against them, and damage applies what is left of the
 * blow.
 */
#include "game/battle/combatants/hits.h"

#include "engine/base/random.h"

DESCRIBE_TYPE(Condition, fields(ConditionID, ConditionArgu, ConditionAttri, ConditionNum))
DESCRIBE_TYPE(BuffProperties, fields(BuffID, BuffTarget, BuffRound, BuffRatio))

bool isLucky(float percent) { return float(Random::until(0, 100)) < percent; }

// A value, less what the other side has against it, but at least 1.
static float against(float value, float counter) { return std::max(1.f, value - std::max(0.f, counter)); }

HitFormula::HitFormula(const RoleStats& attacker, const RoleStats& target, AttackType type, float mostDodge) {
    constexpr float kOfLevel = 20, kOfStar = 200;  // what adds to `kHalf`
    bool isMagic = type == AttackType::Magic;
    float d = against(float(isMagic ? target.invalidMagic : target.invalidPhysics),
                      isMagic ? attacker.AntiMd : attacker.AntiPd);
    float ahead = kOfLevel * float(std::max(0, attacker.level - target.level)) +
                  kOfStar * float(std::max(0, attacker.Slv - target.Slv));
    // With 300 left after the counter and no lead in level or star, 300 / 600 + .1 takes .6 of the
    // blow. Five levels ahead add 100 to the divisor, and it takes about .53. The cap leaves at
    // least a hundredth.
    defence = std::min(.99f, std::min(.99f, d / (d + kHalf + ahead)) + kAlways);

    float m = against(target.Miss, attacker.HitRate);
    // Only the part from the value is capped by mostDodge; the percent and the .05 come on top.
    dodge = target.MissRadio / 100 + .05f + std::min(mostDodge, m / (m + 1000));

    float x = against(attacker.IgnoreDefense, target.AntiIgoD);
    pierce = std::min(.5f, attacker.Puncture / 100 + std::min(.1f, x / (x + 15000)));

    float c = against(attacker.CritChance, target.AntiCri);
    crit = attacker.CritRate / 100 + clamp(c / (c + 1000), .05f, .7f);
    // A surplus of 3000 adds 100 to the 120, which makes a factor of 2.2 if CritDamage is 0.
    critDamage =
        (attacker.CritDamage + 120 + std::min(180.f, against(attacker.selfCritDamge, target.AntiCriDmg) / 30)) / 100;
}

bool HitFormula::isDodged() const { return dodge * 1000 > float(Random::until(0, 1000)); }
bool HitFormula::isCritical() const { return crit * 1000 > float(Random::until(0, 1000)); }

float HitFormula::damage(float raw, bool critical) const {
    // The pierced part goes past the defence: 100 raw with defence .6 and pierce .5 gives 20 + 50
    // = 70. The minimum of 1 holds before the critical factor.
    return std::max(1.f, (1 - defence) * raw * (1 - pierce) + pierce * raw) * (critical ? critDamage : 1);
}
