/*
 * Decides which passive skills answer a blow and which buffs they bring. The public steps for a
 * strike, a miss and a critical hit each hand walk an owner, the other side and a list of
 * conditions. walk looks the condition up in the table for the blow's side, tests it and its luck,
 * then chooses who gets the buff and what it is worth. Both roles are references, so what one walk
 * adds can count in the next. The remaining methods do without the tables and work from the buffs
 * and life values of the two roles.
 */
#include "game/battle/skills/passives.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/battle/skills/skill_data.h"

namespace {
enum Chance { Roll, Sure };
// By the row's BuffTarget
enum Whom { OneOrTwoOwner, OneOwner, FourOther, OneOwnerElseOther, OwnerAlways, OtherAlways };
enum Worth { Nothing, HitDamage, AttackOfAttacker, AttackOfOwner, AttackOfReceiver, HitForOwner };
// walk uses the result of find_if without testing for the end, so a condition named in strikes,
// misses or isCritical needs a row in both tables.
struct Trigger {
    SkillConditionID condition;
    Chance chance;
    Whom whom;
    Worth worth;
    bool stacks = false, isPassive = false;
};
constexpr Trigger kOnHero[] = {
    {敌人生命比例, Roll, OneOrTwoOwner, HitDamage},
    {任意异常, Roll, OneOrTwoOwner, AttackOfAttacker},
    {攻击时, Roll, OneOrTwoOwner, HitForOwner},
    {普攻产生并叠加, Roll, FourOther, AttackOfAttacker, true},
    {被攻击, Roll, OneOrTwoOwner, HitForOwner},
    {可叠加buff, Roll, OneOrTwoOwner, AttackOfOwner, true},
    {自己生命比例, Sure, OwnerAlways, Nothing},
    {闪避成功, Roll, OneOwner, HitDamage},
    {闪避叠加buff, Roll, OneOwner, AttackOfReceiver, true},
    {攻击被闪避触发, Sure, OneOwner, HitDamage},
    {被暴击触发, Sure, FourOther, Nothing},
    {暴击成功, Roll, OneOwner, AttackOfAttacker},
    {暴击叠加buff, Roll, OwnerAlways, Nothing},
    {暴击产生并叠加, Roll, OneOwnerElseOther, AttackOfAttacker, true, true},
};
// One of the differences: a 普攻产生并叠加 row with the target ToTeam goes to its owner by the table
// above, and to the other side by this one.
constexpr Trigger kOnEnemy[] = {
    {敌人生命比例, Roll, OneOrTwoOwner, AttackOfAttacker},
    {任意异常, Roll, OneOrTwoOwner, AttackOfAttacker},
    {攻击时, Roll, OneOrTwoOwner, AttackOfAttacker},
    {普攻产生并叠加, Roll, OneOwnerElseOther, AttackOfAttacker, true, true},
    {被攻击, Roll, OneOwner, HitForOwner},
    {可叠加buff, Roll, OneOrTwoOwner, AttackOfOwner, true},
    {自己生命比例, Sure, OwnerAlways, Nothing},
    {闪避成功, Roll, OneOwner, HitDamage},
    {闪避叠加buff, Roll, OneOwner, AttackOfAttacker, true},
    {攻击被闪避触发, Sure, OneOwner, HitDamage},
    {被暴击触发, Sure, FourOther, Nothing},
    {暴击成功, Roll, OneOwner, HitDamage},
    {暴击叠加buff, Roll, OwnerAlways, Nothing},
    {暴击产生并叠加, Roll, OtherAlways, AttackOfAttacker, true},
};

enum Receiver { Nobody, Owner, Other };
// A target that a rule doesn't name may still have a receiver: ToTeam gives Nobody under OneOwner,
// Owner under FourOther and Other under OneOwnerElseOther.
Receiver receiverOf(Whom whom, int target) {
    switch (whom) {
        case OneOrTwoOwner: return target == ToOwner || target == ToTeam ? Owner : target == ToFoe ? Other : Nobody;
        case OneOwner: return target == ToOwner ? Owner : target == ToFoe ? Other : Nobody;
        case FourOther: return target == ToFoe ? Other : Owner;
        case OneOwnerElseOther: return target == ToOwner ? Owner : Other;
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
        case 敌人生命比例: return isWeak(other);
        case 任意异常:
            return std::any_of(other.buffLists.begin(), other.buffLists.end(), [](auto& b) { return b->isBad(); });
        // With a MultiTrg of 1 or more the row works once, since noTrg is spent here, and not
        // before the owner is weak. This comes ahead of the roll in walk; both tables mark the
        // condition Sure, so no failed roll can waste it.
        case 自己生命比例: return isWeak(owner) && (row.MultiTrg < 1 || std::exchange(row.noTrg, false));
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
        if (t.condition == 暴击叠加buff) {  // another layer of a state that he has
            // ConditionNum serves here as the key of the state to deepen. An owner without that
            // state gets nothing.
            if (auto there = owner.findBuff(row->ConditionNum)) owner.addBuffToList(there, true);
            continue;
        }
        Receiver receiver = row->BuffID < 1 ? Nobody : receiverOf(t.whom, row->BuffTarget);
        if (receiver == Nobody) continue;
        RoleBase& who = receiver == Owner ? owner : other;
        auto attackOf = [](RoleBase& role) { return role.roleInfo->attckNum; };
        // HitForOwner depends on the receiver: with damage 80 and an owner's attack of 50, a buff
        // for the owner is worth 80 and one for the other side 50.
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
    walk(attacker, target, {敌人生命比例, 任意异常, 攻击时, 普攻产生并叠加});
    walk(target, attacker, {被攻击, 可叠加buff, 自己生命比例});
}
void Blow::misses() {
    walk(target, attacker, {闪避成功, 闪避叠加buff});
    walk(attacker, target, {攻击被闪避触发});
}
// The order matters to 暴击叠加buff, which needs a state that is already there. At a hero, his 被暴击触发
// rows have had their turn on the attacker by then; at a foe they come afterwards.
void Blow::isCritical() {
    if (side == OnHero) walk(target, attacker, {被暴击触发});
    walk(attacker, target, {暴击成功, 暴击叠加buff, 暴击产生并叠加});
    if (side == OnEnemy) walk(target, attacker, {被暴击触发});
}

void Blow::healAttacker() const {
    // suckBlood is emptied as it is read, so a promise is paid once; less than 1 is dropped.
    if (int life = std::exchange(attacker.roleInfo->suckBlood, 0); life >= 1) attacker.addHp(float(life));
}
float Blow::luck() const {
    // The first such buff decides. A draw of 3 gives 1.3.
    for (auto& buff : attacker.buffLists)
        if (buff->status() == BuffStatus::RandomDamage)
            return float(100 + 10 * Random::until(0, buff->data->HurtRate / 10 + 1)) / 100;
    return 1;
}
void Blow::passOnWhenCritical(const std::optional<ConditionData>& data) {
    if (!data || data->condition.ConditionID != 暴击产生并叠加 || !isLucky(data->buff.BuffRatio)) return;
    (data->buff.BuffTarget == ToOwner ? attacker : target)
        .addBuffToList(Buff::stacking(data->buff.BuffID, data->buff.BuffRound, attacker.roleInfo->attckNum,
                                      data->condition.ConditionNum),
                       true);
}
void Blow::reflect(float lost) const {
    // The loop walks a copy, so it stays valid whatever addHp sets off. Each reflecting buff costs
    // double: with two of them and 50 lost, the attacker pays 100 twice.
    for (auto& buff : std::vector(target.buffLists))
        if (buff->reflects()) attacker.addHp(-2 * lost);
}
void Blow::drink(float lost) const {
    // BloodSuck is a percentage: 20 of 50 lost gives back 10.
    if (float part = attacker.roleInfo->BloodSuck; part > 0) attacker.addHp(lost * part / 100);
}
