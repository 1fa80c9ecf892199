// A foe's blows. Unlike a hero's, a row of them ends with the last one, and another begins when he has rested.
#include "engine/core/animator.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/flow/play.h"

// Gives the points and speed curve of the blow. A transformed foe uses his changed attack if there
// is one for this index: with two changed attacks, CurAttack 2 falls back to the ordinary one.
// Damage, reach and timing limits are read from enemy.attack() in both cases.
static const Attack& pointsOf(Enemy& enemy) {
    auto& changed = enemy.roleInfo->transAttacks;
    return enemy.roleInfo->isTrans && enemy.CurAttack < int(changed.size()) ? changed[size_t(enemy.CurAttack)]
                                                                            : enemy.attack();
}

void EnemyNormalAttck::Enter(Enemy& enemy) {
    if (enemy.roleInfo->attacks.empty()) return enemy.enter(EnemyIdleState::Instance());
    // An index left over from before may be too high: 4 with three attacks becomes 2. The check
    // for an empty list must come first, since clamp needs a lower bound that isn't above the
    // upper.
    enemy.CurAttack = std::clamp(enemy.CurAttack, 0, int(enemy.roleInfo->attacks.size()) - 1);
    enemy.walks(false);
    enemy.animator->speed = 1;
    enemy.nochangeState = enemy.damagNohurt = false;
    enemy.curEffectPointShow.clear();
    enemy.PhysicsMov = enemy.attack().isPhysicsMove;
    enemy.PlayAnimation((enemy.roleInfo->isTrans ? "TransAttack" : "Attack") + std::to_string(enemy.CurAttack));
    enemy.state = EnemyStateType::NormalAttack;
    // Points left from a blow that was broken off are cleared, or they would go off in this one.
    enemy.clearPoints();
    enemy.loadPoints(pointsOf(enemy));
    if (enemy.attack().AtkRot) enemy.faceTarget(enemy.Target);
    constexpr float kNotice = .5f, kOfBosses = .65f;
    const Attack& a = enemy.attack();
    // Execute asks threat again for the pace, the dash and whom to spare, so it has to be begun
    // anew for each blow.
    enemy.threat.begin(enemy, pointsOf(enemy), a.damageR, a.damageAngle,
                       Play::now->isAgainstPlayers() ? 0
                       : enemy.isBoss()              ? kOfBosses
                                                     : kNotice);
    enemy.stopMove = false;
}

static void strikeHeroes(Enemy& enemy, const AnimaPoint& point) {
    const Attack& a = enemy.attack();
    AttackParam hit{
        .hurtType = a.hurtType, .damage = a.damage, .attackType = a.attackType, .forceIsPt = point.forceToPt};
    if (point.isAncher) {
        // Bullets of an ordinary blow must not carry conditions that a skill has left in data.
        enemy.data.reset();
        return void(enemy.fireBullets(point, hit, a.HurtEffect));
    }
    for (auto& hero : PlayerManager::Instance->present()) {
        if (!enemy.reaches(hero->place(), enemy.distanceTo(*hero), float(a.damageR), a.damageAngle) ||
            enemy.threat.spares(*hero))
            continue;
        // Worked out for each hero, because the push depends on where he stands.
        hit.force = enemy.pushOf(point, hero->place());
        hero->ReceiveAttack(hit, &enemy, a.HurtEffect);
    }
}

// Chooses what follows: a return to the centre first, then a skill, then the next blow of the row,
// else rest. A target with nochangeState set gets neither skill nor next blow.
static void endOfBlow(Enemy& enemy) {
    auto& attacks = enemy.roleInfo->attacks;
    if (LevelManger::Instance()->hasScript(enemy) && enemy.ai.isReturnCenter)
        return enemy.enter(EnemyIdleState::Instance());
    float far = enemy.targetDistance();
    if (enemy.Target && !enemy.Target->nochangeState) {
        // choseNextSkill() runs before skillRadius is compared, so the order of these conditions
        // matters.
        if (enemy.SkillCDjudge() && enemy.choseNextSkill() && far < enemy.skillRadius)
            return enemy.enter(EnemySkill::Instance());
        size_t next = size_t(enemy.CurAttack) + 1;
        // With three attacks, 0 can lead to 1 and 1 to 2, but after 2 next is 3 and the row ends.
        // The reach is that of the coming blow, the chance that of the present one.
        if (next < attacks.size() && far < float(attacks[next].attackRadius) &&
            isLucky(float(enemy.attack().NextAttackRate))) {
            enemy.CurAttack++;
            return enemy.enter(EnemyNormalAttck::Instance());
        }
    }
    EnemyNormalAttck::Instance()->Exit(enemy);
}

void EnemyNormalAttck::Execute(Enemy& enemy) {
    std::string number = std::to_string(enemy.CurAttack);
    // Another animation has taken over, so the blow is given up and the rest begins.
    if (!enemy.animaInfo().plays("Attack" + number) && !enemy.animaInfo().plays("TransAttack" + number))
        return Exit(enemy);
    const Attack& a = enemy.attack();
    float t = enemy.animaInfo().normalizedTime();
    enemy.animator->speed = pointsOf(enemy).AnimationSpeedCure.at(t) * enemy.threat.pace(enemy);
    // Stops his movement once, at the first frame past the limit; Enter clears stopMove for the
    // next blow.
    if (t > a.stopXZmoveTime && !std::exchange(enemy.stopMove, true)) enemy.AddForce({}, false);
    if (enemy.Target && !enemy.Target->isDead) enemy.DoForceMove(true);
    if (auto* point = passed(enemy.moveMents, t)) {
        enemy.AddForce(enemy.threat.dash(enemy, point->force), false);
        dropFirst(enemy.moveMents);
    }
    if (passed(enemy.rotationPoints, t)) {
        enemy.faceTarget(enemy.Target);
        dropFirst(enemy.rotationPoints);
    }
    if (auto* point = passed(enemy.damagePoints, t)) {
        // Copied and dropped before striking, because a change of state during the strike may
        // reload these lists.
        AnimaPoint now = *point;
        dropFirst(enemy.damagePoints);
        strikeHeroes(enemy, now);
        if (enemy.state != EnemyStateType::NormalAttack) return;  // what he has hit has hit back
    }
    if (auto* point = passed(enemy.effectPoints, t)) {
        EffectPoint now = *point;
        dropFirst(enemy.effectPoints);
        enemy.fireEffects(now, {});
    }
    if (t > a.animaEnd) endOfBlow(enemy);
}

// Enters the idle state itself besides starting the rest between rows, so a caller must return
// right after it.
void EnemyNormalAttck::Exit(Enemy& enemy) {
    enemy.curattackCD = enemy.roleInfo->attackCD;
    enemy.enter(EnemyIdleState::Instance());
}
