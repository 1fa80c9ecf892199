#pragma once
// What passive skills of both sides, and the states that they are in, add to a blow. A blow at a hero and one at a foe
// differ in small things; the two tables in the source say in which.
#include "game/battle/combatants/role_base.h"

class Blow {
public:
    enum Side { OnHero, OnEnemy };
    RoleBase &attacker, &target;
    float damage;  // before all defence
    Side side;

    void strikes();  // before anything is certain
    void misses();
    void isCritical();
    void healAttacker() const;  // by what his skill has promised him
    float luck() const;         // some states let a blow be stronger at times
    void passOnWhenCritical(const std::optional<ConditionData>& data);
    void reflect(float lost) const;
    void drink(float lost) const;

private:
    void walk(RoleBase& owner, RoleBase& other, std::initializer_list<int> conditions);
    bool holds(SkillData& row, const RoleBase& owner, const RoleBase& other) const;
};
