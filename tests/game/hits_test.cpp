// What a blow does, by the numbers of both sides.
#include <gtest/gtest.h>

#include "game/battle/combatants/hits.h"

TEST(Hits, DefenceDodgeAndCriticals) {
    RoleStats attacker, target;
    target.invalidPhysics = 100, target.invalidMagic = 300;
    attacker.CritDamage = 30;
    HitFormula blow(attacker, target, AttackType::Phys);
    EXPECT_NEAR(blow.damage(1000, false), 650, 1);
    EXPECT_NEAR(blow.damage(1000, true), 975.2, 1);
    EXPECT_NEAR(HitFormula(attacker, target, AttackType::Magic).damage(1000, false), 400, 1);
    EXPECT_NEAR(blow.dodge, .05, .002);
    EXPECT_NEAR(blow.crit, .05, .002);

    target.Miss = 2000;
    EXPECT_NEAR(HitFormula(attacker, target, AttackType::Phys).dodge, .70, .001);
    attacker.IgnoreDefense = 1e9f, attacker.Puncture = 90;
    EXPECT_LE(HitFormula(attacker, target, AttackType::Phys).pierce, .5f);
    target.invalidPhysics = 1000000;  // whatever the armour, a blow is felt
    attacker.IgnoreDefense = attacker.Puncture = 0;
    EXPECT_GE(HitFormula(attacker, target, AttackType::Phys).damage(1, false), 1);
    attacker.level = 50;  // who is far above his foe cuts deeper
    target.invalidPhysics = 100;
    EXPECT_GT(HitFormula(attacker, target, AttackType::Phys).damage(1000, false), 800);
}
