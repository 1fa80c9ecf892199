/*
 * Describes the parts of attacks and skills to the engine and makes usable skills of them. A Skill
 * gets its authored moments from SkillSlot::made() and its numbers from a row of the table through
 * fill(), which leaves the moments alone. From its current counters it then answers which timeline
 * is playing, which id is shown, how long it cools down and whether it can be used.
 */
#include "game/battle/skills/timeline.h"

#include "game/battle/skills/skill_data.h"

#define TIMELINE                                                                                                   \
    clip, tempo, mirrored, moveMents, damagePoints, effectPoints, rotationPoints, cameraEffectPoints, audioPoints, \
        animaEnd, gathers, lane, harms, atTarget, sign, colour, accent

DESCRIBE_TYPE(AnimaPoint,
              fields(NoDamage, animaPoint, force, forcePtPower, forceToPt, isAncher, isDelay, delayTime, isFaceToTarget,
                     bulletName, firePoint, isLockTarget, isMultiTarget, MaxBulletCount, MaxTargetRadius))
DESCRIBE_TYPE(MovePoint, fields(animaPoint, force))
DESCRIBE_TYPE(RotationPoint, fields(animaPoint))
DESCRIBE_TYPE(Effect, fields(isBuffArea, effectName, pos, Isparent, IsLockTarget))
DESCRIBE_TYPE(EffectPoint, fields(animaPoint, effectIns, isAddshow, effectShow, OnlyPlayer, isWinshow, disapear))
DESCRIBE_TYPE(CameraEffectPoint,
              fields(animaPoint, effectTime, effectPower, sharkCount, effectType, sceneEffect, seePlayer, seeEnemy))
DESCRIBE_TYPE(Attack, fields(TIMELINE, isPhysicsMove, AtkRot, attackType, attackRadius, damageR, damageAngle, damage,
                             hurtType, AnimationSpeedCure, NextAttackRate, HurtEffect, stopXZmoveTime))
DESCRIBE_TYPE(SkillAnimation, fields(TIMELINE, canMove, moveStartAnimapoint, moveEndAnimapoint, moveSpeed, isLoop,
                                     TouchEndSkill, stopTotarget, stopdistance))
DESCRIBE_TYPE(Skill,
              fields(TIMELINE, skillId, skillType, attackType, hurtType, HurtEffect, skillRadius, damageR, damageAngle,
                     NeedTarget, notChangeState, damagNohurt, isPhysicsMove, havaPre, AnimationSpeedCure,
                     gravityAnimatime, stopXZmoveTime, enterSkillObj, canMove, stopTotarget, moveStartAnimapoint,
                     moveEndAnimapoint, moveSpeedInSkill, stopdistance, TowardsTarget, AutoRotate, Autostart, AutoEnd,
                     AutoSpeed, Point, isLoop, haveMultiAimationName, SkillAniamtions, skillIDs, isBrotherSkill,
                     ChangeOtherskill, isRobotSkill, changeSkillID, isSeveralID, canSkillMove, LookTarget, SeveralCDs,
                     skillMoveSpeed, skillCD, HurtRate, HurtRateAdd))
DESCRIBE_TYPE(BlowSlot, fields(attack, changed))
DESCRIBE_TYPE(SkillSlot, fields(skill, changed, variant, hits, each))

const Timeline& Skill::playing() const {
    if (!haveMultiAimationName || SkillAniamtions.empty()) return *this;
    return SkillAniamtions[std::clamp(curMultiAnima, 0, int(SkillAniamtions.size()) - 1)];
}
int Skill::shownId() const {
    // Wraps round: with three ids, a curSeverlID of 3 shows the first again.
    return isSeveralID && !skillIDs.empty() ? skillIDs[size_t(curSeverlID) % skillIDs.size()] : skillId;
}
// least limits the reduction: 20 seconds with reduceCD 0.5 and least 0.6 give 12, not 10. No
// cooldown gets below one second.
float Skill::cooldown(float least) const { return std::max(1.f, skillCD * std::max(least, 1 - reduceCD)); }

bool Skill::isReady() const {
    // At 0 it isn't ready yet, only below. A series can also be continued while curIndexTime is
    // above 0, up to its last id and not round to the first.
    return curCDtime < 0 || (isSeveralID && curIndexTime > 0 && curSeverlID < int(skillIDs.size()));
}

void Skill::fill(const SkillData& row) {
    HurtRate = float(row.HurtRate);
    HurtRateAdd = float(row.CurrentHurtRateAdd());
    attackType = row.AttackType == 1 ? AttackType::Magic : AttackType::Phys;
    skillType = ::SkillType(row.SkillType);
    // The level's seconds come off first, and cooldown() reduces what is left: a CD of 20 with 4
    // off gives 16.
    skillCD = float(row.CD - row.CurrentCdRateAdd());
    SuckBlood = row.SuckBlood;
    TriggerRatio = row.TriggerRatio;
    ConsumeHp = row.ConsumeHp;
    condition = {row.ConditionID, float(row.ConditionArgu), row.ConditionAttri, row.ConditionNum};
    buffProperties = {row.BuffID, row.BuffTarget, row.BuffRound, float(row.BuffRatio)};
    curSkillLevel = row.Level;
}

Skill SkillSlot::made() const {
    Skill one = skill;
    auto& points = one.damagePoints;
    if (hits > 0 && hits != int(points.size()) && !points.empty()) {
        float first = points.front().animaPoint, last = points.back().animaPoint;
        std::vector<AnimaPoint> spread;
        for (int i = 0; i < hits; i++) {
            // More hits than points go through the points again: two points and three hits give
            // the first, the second, the first.
            AnimaPoint point = points[i % points.size()];
            // Spread evenly: 0.2 to 0.8 with four hits gives 0.2, 0.4, 0.6, 0.8. A single hit
            // takes the last moment, which also avoids dividing by 0.
            point.animaPoint = hits == 1 ? last : mix(first, last, float(i) / float(hits - 1));
            spread.push_back(std::move(point));
        }
        points = std::move(spread);
    }
    if (each.effectIns.empty()) return one;
    for (auto& point : points) {
        EffectPoint effect = each;
        // each.animaPoint is a lead: at 0.1, a blow at 0.5 has its effect at 0.4.
        effect.animaPoint = point.animaPoint - each.animaPoint;
        one.effectPoints.push_back(std::move(effect));
    }
    // The new effects were put behind the authored ones, so they are sorted in by moment; those at
    // the same moment keep their order.
    std::stable_sort(one.effectPoints.begin(), one.effectPoints.end(),
                     [](auto& a, auto& b) { return a.animaPoint < b.animaPoint; });
    return one;
}
