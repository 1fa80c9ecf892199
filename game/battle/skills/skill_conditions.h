#pragma once
// When a skill does more than its blows: its own condition, the states that it puts on whom, and the passive skills
// that hear of its use. Heroes and foes use the same rules; where they differ, the source says so.
#include "game/battle/combatants/role_base.h"

class SkillConditions {
public:
    SkillConditions(RoleBase& caster, Ref<RoleBase> target) : caster(caster), target(target), skill(caster.skill()) {}

    // ---- At the start of the cast
    void begin();    // passive skills, the record that goes along with the hits, what the skill's kind does
    void payLife();  // heroes have paid when they begin
    void convert();  // one state into another, and passive skills that add layers

    // ---- With each blow
    void rollForLife() const;                       // whether it will heal him
    void rollForBullets();                          // what states come of it, before the bullets fly,
    void rollForBlow();                             // or before it is known whom the blow hits
    float changed(float damage, RoleBase& struck);  // for one of those

private:
    bool holds() const;
    void useCondition();
    void giveOwn(bool stacks);
    void giveTeam();
    RoleBase& caster;
    Ref<RoleBase> target;
    Skill& skill;
};
