/*
 * Runs one timed state of a fighter from its first frame to its end. The first BuffTick applies
 * numbers and bonds through takeEffect; then time is counted down, everySecond hurts, heals or
 * strengthens, and BuffRemove takes back what was applied. The numbers are added straight into the
 * role's RoleInfo, so change() has to take them away at the same percentage and attackAdd at which
 * it added them. That is why a new percentage is set between a removal and a new addition. The
 * flags of the bonds, such as dizzytime, lie in the role.
 */
#include "game/battle/combatants/buff.h"
#include "game/battle/combatants/crowd.h"

#include "engine/base/text.h"
#include "engine/world/camera.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/fight_display.h"
#include "game/battle/resource_pool.h"
#include "game/core/data_manager.h"
#include "game/flow/game_manager.h"
#include "game/items/lookups.h"

Buff::Buff(int buffid, float time, float damage, bool isnodead, int percentage)
    : BuffID(buffid),
      data(DataManager::Instance()->Buffs[buffid]),
      life(time),
      templift(time),
      damage(damage),
      percentage(percentage),
      nodead(isnodead) {
    // A number that isn't in the table leaves data empty, and the methods below read it unchecked:
    // test data before the buff is given to anyone.
    if (data) timeReduce = float(data->MaxTime);
}
Shared<Buff> Buff::make(int buffid, float time, float damage, bool isnodead, int percentage) {
    return Shared<Buff>(Buff(buffid, time, damage, isnodead, percentage));
}
Shared<Buff> Buff::stacking(int buffid, float time, float damage, int most) {
    auto buff = make(buffid, time, damage);
    buff->isAdd = true;
    buff->curAddcount = 1;
    buff->maxAddcount = most;
    return buff;
}

// ---- Its numbers --------------------------------------------------------------------------------------------------

// Adds or takes away all that it changes, at its present strength. Whole numbers stay whole.
void Buff::change(RoleBase& role, float sign, Parts parts) const {
    // Influence holds one flag for each BuffInfluenceName, by place. With "0,0,1" and a percentage
    // of 50 the magic defence, at place 2, counts half, and the others that ask part() count in
    // full. A missing or unreadable flag means full strength, too.
    std::vector<int> follows;
    for (auto& flag : split(data->Influence, ",")) follows.push_back(readInt(flag).value_or(0));
    auto part = [&](BuffInfluenceName what) {
        size_t place = size_t(what);
        return (place < follows.size() && follows[place] >= 1 ? percentage : 100) / 100.f;
    };
    using enum BuffInfluenceName;
    const BuffData& d = *data;
    RoleInfo& r = *role.roleInfo;
    // Cut before the sign goes on, so both ways give the same whole number: 15 at half strength is
    // 7.5, which adds 7 and later takes 7 away.
    auto whole = [&](float value) { return sign * std::trunc(value); };
    // Without this-> the name would mean the enum's attackAdd, which using enum brings into this
    // block.
    r.attckNum += sign * this->attackAdd * part(BuffInfluenceName::attackAdd);
    r.invalidMagic += int(whole(float(d.MagicDefenseAdd) * part(mdefAdd)));
    r.invalidPhysics += int(whole(float(d.PhysicsDefenseAdd) * part(defAdd)));
    r.HitRatio += sign * float(d.HitAdd) * part(hitAdd);
    r.MissRadio += sign * float(d.DodgeAdd) * part(dodgeAdd);
    r.CritRate += sign * float(d.CritRate) * part(critRate);
    r.Puncture += sign * d.IgnoreDefense * part(IgnoreDefense);
    r.AntiPd += whole(d.AntiPd * part(AntiPd));
    r.AntiMd += whole(d.AntiMd * part(AntiMd));
    r.AntiCri += whole(d.AntiCri * part(AntiCri));
    r.HitRate += whole(d.HitRate * part(HitRate));
    r.AntiIgoD += whole(d.AntiIgoD * part(AntiIgoD));
    r.AntiCriDmg += whole(d.AntiCriD * part(AntiCriD));
    r.Miss += whole(d.Dodgeup * part(Dodgeup));
    r.CritChance += whole(d.Critup * part(Critup));
    // This and the cooldown follow the percentage whatever Influence says. Cooldown is in percent
    // as well, hence 10000: 20 at half strength gives 20 * 50 / 10000 = .1.
    r.ReduceDmage += sign * float(d.ReduceHurtRate * percentage) / 100;
    for (Skill& skill : r.skills) skill.reduceCD += sign * float(d.Cooldown * percentage) / 10000;
    if (parts != Growing) {
        role.slowRate += sign * float(d.SpeedAdd) / 100;
        r.DebuffAdd += int(sign) * d.DebuffAdd;
    }
    if (parts == All) r.BloodSuck += sign * d.SuckBlood;
    role.setDamages();
}

void Buff::BuffReplace(int percent, RoleBase& role) {
    templift = life;
    // Before it has taken effect there is nothing to take away, and takeEffect will apply the new
    // percentage.
    if (iseffectived) change(role, -1, Rescaled);
    percentage = percent;
    if (iseffectived) change(role, 1, Rescaled);
}

// ---- What it does to who is in it ---------------------------------------------------------------------------------

static bool standsAside(const Enemy& enemy) {  // what he does now matters more
    return enemy.state == EnemyStateType::StandSkill || enemy.ai.isChangeModel;
}

void Buff::bind(RoleBase& role) {
    using enum BuffStatus;
    auto* hero = dynamic_cast<Player*>(&role);
    auto* enemy = dynamic_cast<Enemy*>(&role);
    bool isFree = !role.isDead && !role.NoBuffState;
    switch (status()) {
        case Dizzy:
        case Paralysis: {
            // A hero keeps the flag even if he can't enter the state now. A foe who isn't free or
            // stands aside loses it again below, unless he is frozen, where the return comes
            // first.
            bool& flag = status() == Dizzy ? role.dizzytime : role.paralysistime;
            flag = true;
            if (role.freezetime) return;  // he is dizzy when the ice has gone
            if (hero && isFree) hero->enter(PlayerDizzy::Instance());
            if (!enemy) return;
            if (isFree && !standsAside(*enemy)) enemy->enter(EnemyDizzy::Instance());
            else flag = false;
            return;
        }
        case Silence:
            role.silenttime = true;
            if (hero) hero->forgetSkills();
            if (PlayerManager::isSteered(role) && isFree) display()->OpenSilenceMask(true);
            return;
        case Freeze:
        case TimeStop: {
            bool& flag = status() == Freeze ? role.freezetime : role.timeStop;
            flag = true;
            if (hero && isFree) hero->enter(PlayerFrozen::Instance());
            if (!enemy) return;
            if (standsAside(*enemy) || role.NoBuffState) flag = false;
            else if (!role.isDead) enemy->enter(EnemyFrozen::Instance());
            return;
        }
        case Fear:
            if (role.freezetime || role.isDead) return;
            if (hero && isFree) {
                role.fearstime = true;
                hero->enter(PlayerRun::Instance());
            }
            if (!enemy) return;
            role.fearstime = isFree && !standsAside(*enemy) && !enemy->ai.isReturnCenter;
            if (role.fearstime) enemy->enter(EnemyRunState::Instance());
            return;
        case Purge:
            // Ending a buff may change the role's list, so the loop goes over a copy.
            for (auto& other : std::vector(role.buffLists))
                if (!other->isPassive && other->BuffID != BuffID) {
                    role.AddtoBuffRecord(other->BuffID, 0);
                    role.endBuff(other);
                }
            return;
        default: return;
    }
}

void Buff::free(RoleBase& role) {
    using enum BuffStatus;
    switch (status()) {
        case Dizzy: role.dizzytime = false; break;
        case Paralysis: role.paralysistime = false; break;
        case Silence:
            role.silenttime = false;
            if (PlayerManager::isSteered(role)) display()->OpenSilenceMask(false);
            return;
        case Freeze: role.freezetime = false; break;
        case TimeStop: role.timeStop = false; break;
        case Fear: {
            role.fearstime = false;
            // Ice or death rules his state now, so no more than the flag is taken back.
            if (role.isDead || role.freezetime) return;
            if (auto* hero = dynamic_cast<Player*>(&role)) hero->enter(PlayerIdle::Instance());
            auto* enemy = dynamic_cast<Enemy*>(&role);
            if (enemy && enemy->state != EnemyStateType::StandSkill) enemy->enter(EnemyIdleState::Instance());
            return;
        }
        default: return;
    }
    // A blow or a fright may have taken him out of the ice before it ended.
    if (!role.freezetime && !role.timeStop && !role.dizzytime && !role.paralysistime) role.removeice();
}

void Buff::takeEffect(RoleBase& role) {
    // Found once, before this buff's own share is in the attack, and kept for the removal:
    // AttackAdd 10 and HurtRate 20 at an attack of 200 give 50. A RandomDamage buff keeps the
    // attackAdd it already has.
    if (status() != BuffStatus::RandomDamage)
        attackAdd = float(data->AttackAdd) + role.roleInfo->attckNum * float(data->HurtRate) / 100;
    iseffectived = true;
    static const std::vector<int> makeSkillsReady{114, 125, 142, 161};
    auto& skills = role.roleInfo->skills;
    // All skills but the last become ready. Writing i + 1 keeps the count from wrapping round when
    // there are none.
    if (std::count(makeSkillsReady.begin(), makeSkillsReady.end(), BuffID))
        for (size_t i = 0; i + 1 < skills.size(); i++) skills[i].curCDtime = 0;
    if (PlayerManager::isSteered(role)) {
        // One number has to tell the strength in tenths (45 shows as 4), the stacked count or the
        // time it lasts, looked at in this order.
        float shown = percentage < 100 ? float(percentage / 10)
                      : nodead         ? (maxAddcount > 0 ? float(curAddcount) : kForever)
                                       : (curAddcount < 1 ? life : float(curAddcount));
        display()->AddBuffShow(BuffID, shown, 1);
    }
    showOn(role);
    change(role, 1);
    bind(role);
}

void Buff::everySecond(RoleBase& role) {
    RoleInfo& r = *role.roleInfo;
    constexpr float kHalf = 300;  // the magic defence that halves the harm
    // At most .89 is resisted, so the factor .9 - resists stays at about .01 or more and harm
    // can't turn into healing. With damage 200, PerHurt 50, resists .4 and DebuffAdd 100 the harm
    // is 200 * .5 * .5 * 1 = 50.
    float resists = std::min(.89f, 1 - throughMagic(r.invalidMagic, kHalf));
    float harm = damage * float(data->PerHurt) / 100 * (.9f - resists) * float(r.DebuffAdd) / 100;
    float heal = float(data->PerResumeHp) * r.attckNum / 100;
    if (std::abs(heal - harm) > .1f) role.addHp((heal - harm) * float(percentage) / 100);
    // addHp may have killed him and removed this buff; growing after that would add numbers that
    // nobody takes back. With MaxTime 10 and timeReduce 7 the percentage becomes 30, and once
    // timeReduce is used up it stays at 100.
    if (data->TimeInf == 1 && data->MaxTime > 0 && !isremove) {
        change(role, -1, Growing);
        percentage =
            int(std::min(100.f, (float(data->MaxTime) - std::max(0.f, timeReduce)) * 100 / float(data->MaxTime)));
        change(role, 1, Growing);
    }
    tick = 1;
}

bool Buff::BuffTick(RoleBase& role) {
    // Comes before the look at the time, so that even a buff of 0 seconds acts once, a purge for
    // example.
    if (!iseffectived) takeEffect(role);
    // A cleansing goes on for as long as the buff lasts, whereas a purge happens once, in bind().
    if (status() == BuffStatus::Cleanse)
        for (auto& other : std::vector(role.buffLists))
            if (other->isBad()) role.endBuff(other);
    if (templift <= 0 && !nodead) {
        BuffRemove(role);
        return false;
    }
    if (PlayerManager::isSteered(role)) display()->UpdateBuffCD(BuffID, life, templift, float(shownCount()));
    if (tick < 0) everySecond(role);
    else tick -= Clock::delta();
    if (isremove) return false;  // its own harm has killed him
    if (!nodead) templift -= Clock::delta();
    timeReduce -= Clock::delta();
    role.roleInfo->isInvalidphysics = data->Invalidphysics > 0;
    role.roleInfo->isInvalidmagic = data->Invalidmagic > 0;
    return true;
}

void Buff::BuffRemove(RoleBase& role) {
    if (InstatiateEffect) InstatiateEffect->hide();
    if (buffObj) buffObj->hide();
    // A second call gets no further, so the numbers aren't taken away twice.
    if (std::exchange(isremove, true)) return;
    if (PlayerManager::isSteered(role)) display()->RemoveBuffShow(BuffID);
    if (!iseffectived) return;
    change(role, -1);
    free(role);
    role.roleInfo->isInvalidphysics = role.roleInfo->isInvalidmagic = false;
}

// ---- How it shows -------------------------------------------------------------------------------------------------

int Buff::shownCount() const {
    // Tenths for a weakened or growing buff. Otherwise the count: 3 of at most 5 shows as 3, and a
    // buff that doesn't stack, with 0 of 0, as 1.
    if (percentage < 100 || data->TimeInf == 1) return percentage / 10;
    return std::min(curAddcount, maxAddcount) < 1 ? 1 : curAddcount;
}
void Buff::showBuffIcon() const { display()->AddBuffShow(BuffID, nodead ? kForever : life, 1); }

void Buff::showOn(RoleBase& role) {
    if (GameManager::Instance()->Quilty == GameQuilty::Low) return;
    auto pool = ResourcePool::Instance();
    if (!nodead && role.head && overHeads()) {
        buffObj = pool->Spawn("bufficon", {}, {}, PoolType::BuffIcon, overHeads());
        if (buffObj) {
            buffObj->get<BuffIconInit>()->InitIcon(Lookups::GetSprite(data->Icon));
            buffObj->get<Follow>()->target = role.head;
            buffObj->get<Follow>()->settle();
        }
    }
    auto& points = role.roleInfo->buffPoints;
    // The place comes from the table and a body may have fewer points, so both ends are checked
    // before it is used.
    if (data->BuffPoint < 0 || data->BuffPoint >= int(points.size()) || data->BuffEffectName.empty()) return;
    ObjectRef point = points[size_t(data->BuffPoint)];
    InstatiateEffect = pool->Spawn(data->BuffEffectName, point->worldPosition(), {}, PoolType::Buff, point);
}
