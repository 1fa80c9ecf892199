#include "game/battle/skills/passives.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/battle/skills/skill_data.h"

namespace {
enum Chance { Roll, Sure };
enum Whom {
    OneOrTwoOwner,
    OneOwner,
    FourOther,
    OneOwnerElseOther,
    OwnerAlways,
    OtherAlways
};  // by the row's BuffTarget
enum Worth { Nothing, HitDamage, AttackOfAttacker, AttackOfOwner, AttackOfReceiver, HitForOwner };
struct Trigger {
    int condition;
    Chance chance;
    Whom whom;
    Worth worth;
    bool stacks = false, isPassive = false;
};
// The numbers are those of SkillData::ConditionID.
constexpr Trigger kOnHero[] = {
    {3, Roll, OneOrTwoOwner, HitDamage},
    {9, Roll, OneOrTwoOwner, AttackOfAttacker},
    {12, Roll, OneOrTwoOwner, HitForOwner},
    {23, Roll, FourOther, AttackOfAttacker, true},
    {7, Roll, OneOrTwoOwner, HitForOwner},
    {26, Roll, OneOrTwoOwner, AttackOfOwner, true},
    {2, Sure, OwnerAlways, Nothing},
    {11, Roll, OneOwner, HitDamage},
    {19, Roll, OneOwner, AttackOfReceiver, true},
    {25, Sure, OneOwner, HitDamage},
    {24, Sure, FourOther, Nothing},
    {10, Roll, OneOwner, AttackOfAttacker},
    {17, Roll, OwnerAlways, Nothing},
    {22, Roll, OneOwnerElseOther, AttackOfAttacker, true, true},
};
constexpr Trigger kOnEnemy[] = {
    {3, Roll, OneOrTwoOwner, AttackOfAttacker},
    {9, Roll, OneOrTwoOwner, AttackOfAttacker},
    {12, Roll, OneOrTwoOwner, AttackOfAttacker},
    {23, Roll, OneOwnerElseOther, AttackOfAttacker, true, true},
    {7, Roll, OneOwner, HitForOwner},
    {26, Roll, OneOrTwoOwner, AttackOfOwner, true},
    {2, Sure, OwnerAlways, Nothing},
    {11, Roll, OneOwner, HitDamage},
    {19, Roll, OneOwner, AttackOfAttacker, true},
    {25, Sure, OneOwner, HitDamage},
    {24, Sure, FourOther, Nothing},
    {10, Roll, OneOwner, HitDamage},
    {17, Roll, OwnerAlways, Nothing},
    {22, Roll, OtherAlways, AttackOfAttacker, true},
};

enum Receiver { Nobody, Owner, Other };
Receiver receiverOf(Whom whom, int target) {
    switch (whom) {
        case OneOrTwoOwner: return target == 1 || target == 2 ? Owner : target == 4 ? Other : Nobody;
        case OneOwner: return target == 1 ? Owner : target == 4 ? Other : Nobody;
        case FourOther: return target == 4 ? Other : Owner;
        case OneOwnerElseOther: return target == 1 ? Owner : Other;
        case OwnerAlways: return Owner;
        default: return Other;
    }
}
}

bool Blow::holds(SkillData& row, const RoleBase& owner, const RoleBase& other) const {
    auto isWeak = [&](const RoleBase& who) {
        return who.roleInfo->CurHp / who.roleInfo->HP < float(row.ConditionNum) / 100;
    };
    switch (row.ConditionID) {
        case 3: return isWeak(other);
        case 9: return std::any_of(other.buffLists.begin(), other.buffLists.end(), [](auto& b) { return b->isBad(); });
        case 2: return isWeak(owner) && (row.MultiTrg < 1 || std::exchange(row.noTrg, false));
        default: return true;
    }
}

void Blow::walk(RoleBase& owner, RoleBase& other, std::initializer_list<int> conditions) {
    for (auto& row : Rows<SkillData>(owner.PassiveSkills)) {
        if (!contains(conditions, row->ConditionID)) continue;
        auto& triggers = side == OnHero ? kOnHero : kOnEnemy;
        const Trigger& t = *std::find_if(std::begin(triggers), std::end(triggers),
                                         [&](auto& t) { return t.condition == row->ConditionID; });
        if (!holds(*row, owner, other) || (t.chance == Roll && !isLucky(float(row->BuffRatio)))) continue;
        if (t.condition == 17) {  // another layer of a state that he has
            if (auto there = owner.findBuff(row->ConditionNum)) owner.addBuffToList(there, true);
            continue;
        }
        Receiver receiver = row->BuffID < 1 ? Nobody : receiverOf(t.whom, row->BuffTarget);
        if (receiver == Nobody) continue;
        RoleBase& who = receiver == Owner ? owner : other;
        auto attackOf = [](RoleBase& role) { return role.roleInfo->attckNum; };
        float worth = t.worth == HitDamage          ? damage
                      : t.worth == AttackOfAttacker ? attackOf(attacker)
                      : t.worth == AttackOfOwner    ? attackOf(owner)
                      : t.worth == AttackOfReceiver ? attackOf(who)
                      : t.worth == HitForOwner      ? (receiver == Owner ? damage : attackOf(owner))
                                                    : 0;
        who.addBuffToList(t.stacks ? Buff::stacking(row->BuffID, row->BuffRound, worth, row->ConditionNum)
                                   : Buff::make(row->BuffID, row->BuffRound, worth),
                          t.stacks, t.isPassive);
    }
}

void Blow::strikes() {
    walk(attacker, target, {3, 9, 12, 23});
    walk(target, attacker, {7, 26, 2});
}
void Blow::misses() {
    walk(target, attacker, {11, 19});
    walk(attacker, target, {25});
}
void Blow::isCritical() {
    walk(attacker, target, {10, 17, 22});
    walk(target, attacker, {24});
}

void Blow::healAttacker() const {
    if (int life = std::exchange(attacker.roleInfo->suckBlood, 0); life >= 1) attacker.addHp(float(life));
}
float Blow::luck() const {
    for (auto& buff : attacker.buffLists)
        if (buff->status() == BuffStatus::RandomDamage)
            return float(100 + 10 * Random::until(0, buff->data->HurtRate / 10 + 1)) / 100;
    return 1;
}
void Blow::passOnWhenCritical(const std::optional<ConditionData>& data) {
    constexpr int kStacksWhenCritical = 22;
    if (!data || data->condition.ConditionID != kStacksWhenCritical || !isLucky(data->buff.BuffRatio)) return;
    (data->buff.BuffTarget == 1 ? attacker : target)
        .addBuffToList(Buff::stacking(data->buff.BuffID, data->buff.BuffRound, attacker.roleInfo->attckNum,
                                      data->condition.ConditionNum),
                       true);
}
void Blow::reflect(float lost) const {
    for (auto& buff : std::vector(target.buffLists))
        if (buff->reflects()) attacker.addHp(-2 * lost);
}
void Blow::drink(float lost) const {
    if (float part = attacker.roleInfo->BloodSuck; part > 0) attacker.addHp(lost * part / 100);
}
