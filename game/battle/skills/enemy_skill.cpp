// A boss's skill.
#include "engine/core/animator.h"
#include "engine/world/mover.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/skills/skill_conditions.h"

// Enter and Execute both build clip names here, so they agree: CurSkill 2 gives "Skill2" or
// "TransSkill2".
static std::string slotName(const char* state, const Enemy& enemy) { return state + std::to_string(enemy.CurSkill); }

// Picks the step of a chain, clears what the last skill left, starts the cooldown, then plays the
// clip and loads its points. Execute uses up those points as the clip runs.
void EnemySkill::Enter(Enemy& enemy) {
    if (enemy.roleInfo->skills.empty()) return enemy.enter(EnemyIdleState::Instance());
    // The check above must come first: with no skills the upper bound would be -1, below the lower
    // one, which std::clamp doesn't permit.
    enemy.CurSkill = std::clamp(enemy.CurSkill, 0, int(enemy.roleInfo->skills.size()) - 1);
    if (Skill& chain = enemy.skill(); chain.isSeveralID) {
        int step = chain.curSeverlID < int(chain.skillIDs.size()) ? chain.curSeverlID : 0, id = chain.skillId;
        chain.curSeverlID = step;
        enemy.changeSkillIndex(enemy.CurSkill);
        enemy.animator->setNumber("CurSkillIndex", float(step));
        chain.curIndexTime =
            chain.SeveralCDs.empty() ? 0 : float(chain.SeveralCDs[std::min(size_t(step), chain.SeveralCDs.size() - 1)]);
        // The counter stands one ahead of the step that plays. With three ids it reaches 3 in the
        // last step, and the test further down winds it back to 0.
        chain.curSeverlID = step + 1;
        chain.skillId = id;
    }
    Skill& s = enemy.skill();
    RoleInfo& r = *enemy.roleInfo;
    enemy.willSkill = false;
    enemy.curEffectPointShow.clear();
    enemy.nochangeState = s.notChangeState;
    enemy.damagNohurt = s.damagNohurt;
    enemy.animator->speed = 1;
    enemy.PhysicsMov = s.isPhysicsMove;
    s.SkillSpeed = 1;
    SkillConditions conditions(enemy, enemy.Target);
    conditions.begin();

    enemy.walks(false);
    enemy.curDisable.clear();
    enemy.curskillCD = 2;
    if (s.curSeverlID >= int(s.skillIDs.size())) {
        s.curSeverlID = 0;
        s.curIndexTime = -1;
    }
    constexpr float kLeastCooldown = .5f;
    s.curCDtime = s.cooldown(kLeastCooldown);
    enemy.state = EnemyStateType::Skill;
    enemy.isGravity = false;
    enemy.clearPoints();
    enemy.AddForce({}, false);
    conditions.payLife();

    // There may be fewer changed skills than slots; past their end the common skill is used.
    // Execute makes the same test, and the two must agree.
    if (r.isTrans && enemy.CurSkill < int(r.transSkills.size())) {
        const Skill& changed = r.transSkills[size_t(enemy.CurSkill)];
        enemy.loadPoints(changed);
        enemy.PlayAnimation(slotName(changed.havaPre ? "TransSkillPre" : "TransSkill", enemy));
    } else {
        bool isSeries = s.haveMultiAimationName && !s.SkillAniamtions.empty();
        // A preparing clip goes before a series. For slot 2 and curMultiAnima 1 the series name is
        // "Skill2-1". While "SkillPre2" plays, Execute returns early, so no point fires before the
        // real clip.
        enemy.PlayAnimation(s.havaPre  ? slotName("SkillPre", enemy)
                            : isSeries ? slotName("Skill", enemy) + "-" + std::to_string(s.curMultiAnima)
                                       : slotName("Skill", enemy));
        enemy.loadPoints(s.playing());
    }
    enemy.faceTarget(enemy.Target);
    constexpr float kNotice = .85f;
    enemy.threat.begin(enemy, s.playing(), s.damageR, s.damageAngle, kNotice);
    enemy.stopMove = false;
    conditions.convert();
}

static void strikeWithSkill(Enemy& enemy, const AnimaPoint& point) {
    SkillConditions conditions(enemy, enemy.Target);
    conditions.rollForLife();
    conditions.rollForBlow();
    const Skill& s = enemy.skill();
    // SkillHurtAddBase is a percentage: damage 200 at 150 gives 300.
    AttackParam hit{.hurtType = s.hurtType,
                    .damage = s.damage * enemy.SkillHurtAddBase / 100,
                    .attackType = s.attackType,
                    .forceIsPt = point.forceToPt};
    if (point.isAncher) return void(enemy.fireBullets(point, hit, s.HurtEffect, s.condition));
    for (auto& hero : PlayerManager::Instance->present()) {
        // A locked point measures from the target, so the blow spreads round him and not round the
        // boss.
        float far = point.isLockTarget && enemy.Target ? distance(hero->place(), enemy.Target->place())
                                                       : enemy.distanceTo(*hero);
        if (!enemy.reaches(hero->place(), far, s.damageR, s.damageAngle) || enemy.threat.spares(*hero)) continue;
        // Force and damage differ from hero to hero; a fresh copy keeps one hero's changed damage
        // from reaching the next.
        AttackParam own = hit;
        own.force = enemy.pushOf(point, hero->place());
        own.damage = conditions.changed(hit.damage, *hero);
        hero->ReceiveAttack(own, &enemy, s.HurtEffect, s.condition, enemy.data);
    }
}

void EnemySkill::Execute(Enemy& enemy) {
    Skill& s = enemy.skill();
    RoleInfo& r = *enemy.roleInfo;
    std::string series = slotName("Skill", enemy) + "-" + std::to_string(s.curMultiAnima);
    if (!enemy.animaInfo().plays(slotName("Skill", enemy)) && !enemy.animaInfo().plays(slotName("TransSkill", enemy)) &&
        !enemy.animaInfo().plays(series))
        return;
    float t = enemy.animaInfo().normalizedTime(), end = s.playing().animaEnd;
    bool isChanged = r.isTrans && enemy.CurSkill < int(r.transSkills.size());
    enemy.animator->speed = isChanged ? r.transSkills[size_t(enemy.CurSkill)].AnimationSpeedCure.at(t)
                                      : s.AnimationSpeedCure.at(t) * float(s.SkillSpeed);
    enemy.animator->speed *= enemy.threat.pace(enemy);
    enemy.endDash();
    if (!enemy.closeForce) enemy.DoForceMove(true);
    if (t > s.gravityAnimatime) enemy.isGravity = true;
    // stopMove lets this happen once; repeated in later frames it would wipe out the push of a
    // later movement point. closeForce is tested before the exchange, so the flag isn't spent
    // while that force is on.
    if (t > s.stopXZmoveTime && !enemy.closeForce && !std::exchange(enemy.stopMove, true)) enemy.AddForce({}, false);
    if (auto* point = passed(enemy.moveMents, t)) {
        if (!enemy.closeForce) enemy.AddForce(enemy.threat.dash(enemy, point->force), false);
        dropFirst(enemy.moveMents);
    }
    if (passed(enemy.rotationPoints, t)) {
        enemy.faceTarget(enemy.Target);
        dropFirst(enemy.rotationPoints);
    }
    if (auto* point = passedInRounds(enemy.damagePoints, s.playing().damagePoints, s, t)) {
        // Copied before its entry is dropped, because the pointer leads into the list.
        AnimaPoint now = *point;
        dropFirst(enemy.damagePoints);
        strikeWithSkill(enemy, now);
        // The blow may have brought the boss into another state. Going on would play this skill's
        // effects, and perhaps its ending, over that state.
        if (enemy.state != EnemyStateType::Skill) return;
    }
    if (auto* point = passedInRounds(enemy.effectPoints, s.playing().effectPoints, s, t)) {
        EffectPoint now = *point;
        dropFirst(enemy.effectPoints);
        enemy.fireEffects(now, enemy.Target ? enemy.Target->object() : ObjectRef());
    }
    if (t <= end) return;
    if (std::exchange(enemy.WillStand, false)) return enemy.enter(BossStandSkillState::Instance());
    // Just the value 1 passes, which is after the first step of a longer chain. Enter then plays
    // step 1 and leaves the counter at 2 or 0, so this doesn't happen again.
    if (s.canSkillMove && s.curSeverlID > 0 && s.curSeverlID < 2) return enemy.enter(EnemySkill::Instance());
    // With three animations the index goes 0, 1, 2. It moves before the name is built and the
    // points are loaded, and the old points are cleared so that none of them fires in the new
    // clip.
    if (s.haveMultiAimationName && s.curMultiAnima + 1 < int(s.SkillAniamtions.size())) {
        s.curMultiAnima++;
        enemy.PlayAnimation(slotName("Skill", enemy) + "-" + std::to_string(s.curMultiAnima));
        enemy.clearPoints();
        return enemy.loadPoints(s.playing());
    }
    s.curMultiAnima = 0;
    enemy.enter(EnemyIdleState::Instance());
}
