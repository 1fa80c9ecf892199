/*
 * Bullets that fly along their own forward and steer by turning, plus a weapon that only loads its
 * blow when switched on. The three flying ones take their victims from foesWithin: the whirlwind
 * looks around itself, the missile and the dart around the shooter's opponent, on their first
 * frame. The missile and the dart then work through a list of their own and hide when nobody is
 * left, while the whirlwind keeps choosing anew.
 */
#include "game/battle/skills/seekers.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/battle/skills/sides.h"
#include "game/battle/skills/skill_conditions.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(TornadoBullet, fields(findRadius, RotateSpeed))
DESCRIBE_TYPE(MissilSkill, fields(isStop, stoptime, MissTime, delaytime, RoteSpeed, randomangle))
DESCRIBE_TYPE(YiDiDart, fields(DartCount))
DESCRIBE_TYPE(YiDiDartWeapon, order(1))

static void turnTowards(Object& thing, Vec3 way, float part) {
    // A zero way has no direction to look in. The part is clamped so that a long frame can't
    // overshoot: at 6 a second, .2 seconds would give 1.2 and is held at 1, facing the goal
    // exactly.
    if (way != Vec3{}) thing.setWorldRotation(slerp(thing.worldRotation(), Quat::look(way), clamp01(part)));
}
static void advance(Object& thing, float speed) { thing.translate(thing.forward() * (speed * Clock::delta())); }

// ---- Whirlwinds ---------------------------------------------------------------------------------------------------

void TornadoBullet::ChangeTarget() {
    Vec3 here = object()->worldPosition();
    auto near = foesWithin(isHeros(), here, findRadius);
    mTarget = near.empty() ? Ref<RoleBase>() : Random::of(near);
    constexpr int kStrays = 30;
    if (!mTarget)
        curTargetPos = here + Vec3{float(Random::until(-kStrays, kStrays)), 0, float(Random::until(-kStrays, kStrays))};
}
void TornadoBullet::onFrame() {
    constexpr float kThere = 15;
    advance(*object(), speed);
    Vec3 here = object()->worldPosition(), goal = mTarget ? mTarget->place() : curTargetPos;
    Vec3 way = (goal - here).flat();
    bool isPast = angleBetween(object()->forward(), way) > 90;  // till then it turns, or it would miss on its way back
    if (isPast && distance(here, goal) <= kThere) return ChangeTarget();
    turnTowards(*object(), way, RotateSpeed * Clock::delta());
}

// ---- Missiles -----------------------------------------------------------------------------------------------------

void MissilSkill::onEnabled() {
    curstoptime = tempmiss = missdelay = 0;
    isInit = false;
    enemys.clear();
    auto stray = [&] { return Random::real(-randomangle, randomangle); };
    // The start direction is thrown off by up to randomangle both ways, up or down and sideways;
    // the turning in onFrame later bends the flight back.
    float pitch = stray();
    object()->setAngles(object()->angles() + Vec3{pitch, stray(), 0});
}

// isInit is set before the early returns, so this runs once even without a shooter. A missile left
// without Target and list is hidden by onFrame in the same frame.
void MissilSkill::choose() {
    constexpr int kAnybody = 71;  // percent; else the shooter's own target
    isInit = true;
    missdelay = delaytime;
    if (!archer) return;
    Target = archer->opponent();
    if (!Target) return;
    enemys = foesWithin(isHeros(), Target->place(), archer->skill().damageR);
    if (!enemys.empty() && isLucky(kAnybody)) Target = Random::of(enemys);
}

// Each further target is taken off the list as it is drawn. With three on the list and nobody
// dying on the way, that makes four hits, and the fourth hides the missile.
void MissilSkill::strike() {
    hit(*Target);
    shakeCamera(false);
    if (isTrgBoom || enemys.empty()) return object()->hide();
    Target = Random::of(enemys);
    std::erase(enemys, Target);
    if (tempmiss < MissTime && Target) object()->lookAt(Target->roleInfo->bodyCenter->worldPosition());
}

void MissilSkill::onFrame() {
    if (!fightGoesOn()) return object()->hide();
    // It hangs only after delaytime has run out and until stoptime is used up; without isStop it
    // flies straight on for that time.
    bool hangs = isStop && isInit && missdelay < 0 && curstoptime < stoptime;
    if (!hangs) advance(*object(), speed);
    if (!isInit) choose();
    if (!Target || Target->isDead || !Target->object()->active()) {
        std::erase_if(enemys, [](auto& who) { return !who || who->isDead; });
        if (enemys.empty()) return object()->hide();
        Target = Random::of(enemys);
    }
    tempmiss += Clock::delta();
    constexpr float kThere = 6;
    Vec3 way = Target->roleInfo->bodyCenter->worldPosition() - object()->worldPosition();
    // Measured before the waiting times, so somebody close enough is struck even while the missile
    // can't turn yet.
    if (way.length() <= kThere) return strike();
    // Three phases in a row: delaytime, then stoptime, then homing. With the defaults of .3 and 0
    // it starts to turn after .3 seconds.
    if (missdelay >= 0) missdelay -= Clock::delta();
    else if (curstoptime < stoptime) curstoptime += Clock::delta();
    else turnTowards(*object(), way, RoteSpeed * Clock::delta());
}

// ---- Darts --------------------------------------------------------------------------------------------------------

void YiDiDart::choose() {
    isInit = true;
    atkCount = 0;
    enemys.clear();
    target = archer ? archer->opponent() : Ref<RoleBase>();
    if (target) enemys = foesWithin(isHeros(), target->place(), archer->skill().damageR);
}
// The last one struck is left out of the draw and put back afterwards, so two foes are hit by
// turns. With a single foe target stays empty and onFrame hides the dart. Each change counts as a
// jump, also one made because the target died.
void YiDiDart::GetTarget() {
    auto last = std::exchange(target, {});
    std::erase_if(enemys, [&](auto& who) { return !who || who->isDead || who == last; });
    if (enemys.empty()) return;
    target = Random::of(enemys);
    if (last) enemys.push_back(last);
    atkCount++;
}
void YiDiDart::onFrame() {
    advance(*object(), speed);
    if (!isInit) choose();
    if (target && target->isDead) GetTarget();
    if (!target || !target->object()->active() || atkCount >= DartCount) return object()->hide();
    constexpr float kThere = 3;
    Vec3 way = (target->place() - object()->worldPosition()).flat();
    // Faces the target outright, without a bend. The edge is taken off the distance, so a large
    // body is struck at its rim.
    if (way.length() - target->roleInfo->edge() > kThere) return object()->setWorldRotation(Quat::look(way));
    shakeCamera(false);
    hit(*target);
    GetTarget();
}

void YiDiDartWeapon::onEnabled() {
    archer = object()->above<RoleBase>();
    if (!fightGoesOn() || !archer || archer->roleInfo->skills.empty()) return;
    // The roll must come before BulletInit, since it may clear the data that is passed on there.
    SkillConditions(*archer, archer->opponent()).rollForBullets();
    BulletInit(blowOf(*archer), archer, archer->skill().HurtEffect, {}, archer->data, false);
}
