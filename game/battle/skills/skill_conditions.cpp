/*
 * Works out what a skill does beyond its plain damage: states for caster, team or foes, bonuses,
 * and its price in life. begin() puts a ConditionData record into caster.data, and the conditions
 * fill it or take it away. The rolls for bullets and blows read that record later, hand out its
 * state and mostly clear it, so an empty record means there is nothing left to give. convert() and
 * changed() deal with states that count layers.
 */
#include "game/battle/skills/skill_conditions.h"

#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/skills/skill_data.h"

namespace {
float lifeOf(const RoleBase& role) { return role.roleInfo->CurHp / role.roleInfo->HP; }
constexpr int kHourglass = 174;  // a state that no level makes longer
}

// ---- At the start -------------------------------------------------------------------------------------------------

void SkillConditions::begin() {
    for (auto& row : Rows<SkillData>(caster.PassiveSkills)) {
        // A passive row works here only if it is tied to using a skill, wins its roll and names a
        // state. One meant for the team reaches just the caster.
        if (row->ConditionID != 使用技能 || !isLucky(float(row->BuffRatio)) || row->BuffID < 1) continue;
        auto buff = Buff::make(row->BuffID, row->BuffRound, caster.roleInfo->attckNum);
        if (row->BuffTarget == ToOwner || row->BuffTarget == ToTeam) caster.addBuffToList(buff);
        else if (row->BuffTarget == ToFoe && target) target->addBuffToList(buff);
    }
    caster.data = ConditionData{.buff = skill.buffProperties};
    // A hero's record gets no condition here, only an enemy's does; rollForBlow tells cases apart
    // by that.
    if (caster.isHero()) payLife();  // before anybody's life is compared
    else caster.data->condition = skill.condition;
    if (skill.skillType == SkillType::ConditionSkill) {
        if (holds()) useCondition();
    } else if (skill.skillType == SkillType::BuffSkill) {
        auto& buff = skill.buffProperties;
        // HurtRateAdd lengthens the state: 2 rounds and 1.5 make 3.5, except for the one that no
        // level changes.
        float longer = buff.BuffID == kHourglass ? 0 : skill.HurtRateAdd;
        if (buff.BuffID > 0) caster.addBuffToList(Buff::make(buff.BuffID, buff.BuffRound + longer, skill.damage));
    } else if (skill.condition.ConditionID == 状态) {
        // The record is withdrawn and comes back only if the caster has the required state and the
        // roll succeeds.
        caster.data.reset();
        for (auto& buff : caster.buffLists)
            if (buff->BuffID == skill.condition.ConditionNum && isLucky(skill.buffProperties.BuffRatio)) {
                caster.data = ConditionData{.buff = skill.buffProperties};
                if (caster.isHero()) caster.data->condition = skill.condition;
                break;
            }
    } else if (skill.condition.ConditionID == 单次Buff叠加伤害) {
        auto layers = caster.findBuff(skill.condition.ConditionNum);
        if (layers) {
            // Turns layers into a percentage that blowOf applies: with a ConditionArgu of 20 and a
            // percentage of 300, 20 * 3 + 100 gives 160. The layers are read before endBuff spends
            // them.
            caster.SkillHurtAddBase = skill.condition.ConditionArgu * float(layers->percentage / 100) + 100;
            caster.endBuff(layers);
        }
        if (layers || caster.isHero()) caster.data.reset();
    }
}

bool SkillConditions::holds() const {
    const Condition& c = skill.condition;
    switch (c.ConditionID) {
        case 自己生命比例: return c.ConditionArgu > lifeOf(caster);
        case 敌人生命比例: return target && c.ConditionArgu > lifeOf(*target);
        case 当前生命比例: {
            if (!target) return false;
            // Compares points of life, not shares. With 0 the caster must have more than the foe,
            // with another number less; equal life fails both ways.
            float own = caster.roleInfo->CurHp, other = target->roleInfo->CurHp;
            return int(c.ConditionArgu) == 0 ? own > other : own < other;
        }
        default: return false;
    }
}

// Needs the record that begin() has just made. The first two bonuses are amounts, so damage 200
// with 30 gives 60; the others take the number as it stands. buffRate is added to the chance in
// the later rolls.
void SkillConditions::useCondition() {
    ConditionData& d = *caster.data;
    float number = float(skill.condition.ConditionNum), share = skill.damage * number / 100;
    switch (skill.condition.ConditionAttri) {
        case 1: d.extraDamage = share; break;
        case 2: d.hpAdd = share; break;
        case 3: d.bloodsuck = number; break;
        case 4: d.crit = number; break;
        case 5: d.hitRatio = number; break;
        case 6: d.dizzy = number; break;
        case 7: d.buffRate = number; break;
        default: break;
    }
}

// The price is a share of full life: 10 percent of 1000 is 100. Somebody with 100 or less pays
// nothing and still uses the skill, so the price can't kill.
void SkillConditions::payLife() {
    RoleInfo& r = *caster.roleInfo;
    float price = float(skill.ConsumeHp) / 100 * r.HP;
    if (r.CurHp > price) r.CurHp -= price;
}

// Swaps one layered state for another and carries the layers over: 3 layers become a percentage of
// 300. The old state ends before the new one is added. Passive rows then add their own layered
// state, unless the caster has the one named in ConditionArgu.
void SkillConditions::convert() {
    float attack = caster.roleInfo->attckNum;
    if (skill.condition.ConditionID == Buff转换)
        if (auto old = caster.findBuff(skill.condition.ConditionNum)) {
            auto& buff = skill.buffProperties;
            auto next = Buff::stacking(buff.BuffID, buff.BuffRound, attack, skill.condition.ConditionNum);
            next->curAddcount = old->curAddcount;
            next->percentage = old->curAddcount * 100;
            caster.endBuff(old);
            caster.addBuffToList(next, true);
        }
    for (auto& row : Rows<SkillData>(caster.PassiveSkills))
        if (row->ConditionID == 使用技能叠加Buff && isLucky(float(row->BuffRatio)) && row->BuffID > 0 &&
            !caster.IsHaveBuff(row->ConditionArgu))
            caster.addBuffToList(Buff::stacking(row->BuffID, row->BuffRound, attack, row->ConditionNum), true);
}

// ---- With each blow -----------------------------------------------------------------------------------------------

void SkillConditions::rollForLife() const {
    bool heals = isLucky(float(skill.TriggerRatio));
    // Written on a failed roll too, or the value from an earlier blow would go on healing. Damage
    // 200 with SuckBlood 15 gives 30; fractions are cut off.
    caster.roleInfo->suckBlood = heals ? int(skill.damage * float(skill.SuckBlood) / 100) : 0;
}

static Shared<Buff> stateOf(const ConditionData& data, float damage) {
    return Buff::make(data.buff.BuffID, data.buff.BuffRound, damage);
}

void SkillConditions::giveOwn(bool stacks) {
    auto& buff = caster.data->buff;
    if (stacks)
        caster.addBuffToList(Buff::stacking(buff.BuffID, buff.BuffRound, skill.damage, skill.condition.ConditionNum),
                             true);
    else if (buff.BuffID > 0) caster.addBuffToList(stateOf(*caster.data, skill.damage));
}

void SkillConditions::giveTeam() {
    if (!caster.isHero()) {
        // Walks a copy, so the level's list may change while states are handed out.
        for (auto& enemy : std::vector(LevelManger::Instance()->LevelEnemys))
            if (enemy->object()->active()) enemy->addBuffToList(stateOf(*caster.data, skill.damage));
        return;
    }
    auto team = PlayerManager::Instance.get();
    // On the heroes' side the state carries no damage, and the steered one is left out.
    if (team->curRadomRole) team->curRadomRole->addBuffToList(stateOf(*caster.data, 0));
    for (auto& hero : team->present())
        if (!hero->isSteered()) hero->addBuffToList(stateOf(*caster.data, 0));
}

void SkillConditions::rollForBullets() {
    // A record aimed at foes is left as it is, to travel with the bullets.
    if (!caster.data || caster.data->buff.BuffTarget == ToFoe) return;
    if (!caster.isHero()) return rollForBlow();
    if (isLucky(caster.data->buff.BuffRatio + caster.data->buffRate)) {
        // Leaves the record in place, whereas a failed roll or a state handed out clears it below.
        if (skill.condition.ConditionID != 产生叠加buff && caster.data->buff.BuffID < 1) return;
        giveOwn(skill.condition.ConditionID == 产生叠加buff);
    }
    caster.data.reset();
}

// A record that puts a state on foes stays, if the roll succeeds, and goes along with the hits.
void SkillConditions::rollForBlow() {
    if (!caster.data) return;
    int whom = caster.data->buff.BuffTarget, own = caster.data->condition.ConditionID,
        kind = skill.condition.ConditionID;
    float ratio = caster.data->buff.BuffRatio + caster.data->buffRate;
    // The record stays for these, untouched by this roll; only an enemy's team state of this kind
    // goes on.
    if (own == 暴击产生并叠加 && (caster.isHero() || whom != ToTeam)) return;
    if (whom == ToFoe) {
        // A failed roll clears the record. If an enemy's succeeds, all present heroes get the
        // state at once, and the record still stays.
        if (!isLucky(ratio)) caster.data.reset();
        else if (!caster.isHero())
            for (auto& hero : PlayerManager::Instance->present()) hero->addBuffToList(stateOf(*caster.data, 0));
        return;
    }
    if (!caster.isHero() && whom != ToOwner && whom != ToTeam) return;
    if (isLucky(ratio)) {
        bool isTeam = whom == ToTeam;
        // An enemy's team state is handed out by giveTeam alone, while a hero takes his own here
        // and giveTeam serves the others.
        if (caster.isHero() || !isTeam) {
            if (kind == 产生叠加buff) giveOwn(true);
            else if (kind != 暴击产生并叠加 && !(kind == 根据buff层数获得伤害倍数 && caster.isHero())) giveOwn(false);
        }
        if (isTeam) giveTeam();
    } else if (own == 暴击产生并叠加) return;
    // Spent: further hits of the same use find no record and return at the top.
    caster.data.reset();
}

// Gives the damage for one struck role, but may also clear caster.data on the way, so calling it
// twice for a hit isn't harmless.
float SkillConditions::changed(float damage, RoleBase& struck) {
    const Condition& c = skill.condition;
    // A ConditionNum of 50 makes it one and a half times the damage against somebody ill.
    if (c.ConditionID == 任意异常 && struck.isIll()) damage *= float(c.ConditionNum) / 100 + 1;
    if (c.ConditionID == 敌人生命比例 && lifeOf(struck) > c.ConditionArgu / 100) caster.data.reset();
    if (c.ConditionID == 根据buff层数获得伤害倍数) {
        // A tenth more for each layer: 200 with 4 layers becomes 280. The layers themselves are
        // kept.
        if (auto layers = caster.findBuff(c.ConditionNum)) damage += damage * .1f * float(layers->curAddcount);
        caster.data.reset();
    }
    return damage;
}
