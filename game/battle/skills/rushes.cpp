/*
 * Four skills move their owner through the fight, each led by its own onFrame and the moments of
 * his animation. The vanishing pair counts through meshChange: one moment hides him and sets him
 * down past his target, the next shows him again. The star is a chain of tweens, each calling the
 * next step when it is done, while onFrame starts the dashes and plays the finish. The charge
 * pushes and stops him by two lists of moments. What the star and the charge change on the role in
 * onEnabled is taken back in onDisabled.
 */
#include "game/battle/skills/rushes.h"

#include "engine/base/random.h"
#include "engine/core/tween.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/skills/sides.h"
#include "game/battle/skills/skill_helpers.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(XuanzhengRushAtkSkill, fields(meshChange, length), optional(effectdis), order(1))
DESCRIBE_TYPE(XuanzhengTeleportSkill, fields(meshChange, animationStop), optional(effectdis), order(1))
DESCRIBE_TYPE(XuanzhengRushSkill,
              fields(Length, stopTostartLength, endDistance, speed, waittime, rushClip, endClip, rushEffect, endEffect,
                     damageR, lastAttackForce, duration, sharkVec, sharkcout),
              order(1))
DESCRIBE_TYPE(JilanChongjiSkill, fields(eventPoint, stopPoint, force, Radius), order(1))

// ---- Behind somebody ----------------------------------------------------------------------------------------------

void XuanzhengRushAtkSkill::onEnabled() {
    showCout = 0;
    isShow = false;
    begin();
}
void XuanzhengRushAtkSkill::onDisabled() {
    // Cut off between two moments, he would otherwise stay out of sight.
    if (role) seen(true);
}
void XuanzhengRushAtkSkill::seen(bool on) {
    role->showBody(on);
    for (auto& thing : effectdis)
        if (thing) thing->setActive(on);
}

// With a damageR of 10, somebody 8 before the target lands 8 behind it; from 12 away he lands only
// justBehind, where he can still reach it.
float XuanzhengRushAtkSkill::mirrored() const {
    const float far = distance(role->place(), target()->place());
    return far < role->skill().damageR ? far : justBehind();
}
float XuanzhengRushAtkSkill::justBehind() const { return length + target()->roleInfo->edge(); }

// Heroes land close behind, others mirrored. One ray runs from the goal half the way back, one
// from the target to the goal: 8 before and 8 behind makes 16, so both cover the same 8 from
// either end. If either meets a wall he stays where he is. His height is kept.
Vec3 XuanzhengRushAtkSkill::changePosition() const {
    Vec3 from = role->place(), past = target()->place();
    Vec3 goal = past + (past - from).flat().normalized() * (role->isHero() ? justBehind() : mirrored());
    bool isFree = !isWalled(goal, (from - past).flat(), distance(goal, from) * .5f) &&
                  !isWalled(past, (goal - past).flat(), distance(goal, past));
    return isFree ? Vec3{goal.x, from.y, goal.z} : from;
}

// Takes at most one moment a frame, so moments that lie close together are still handled in order,
// hiding and showing by turns.
void XuanzhengRushAtkSkill::onFrame() {
    if (!goesOn()) return;
    if (!target()) return end();
    if (showCout >= int(meshChange.size()) || time() <= meshChange[size_t(showCout)]) return;
    // Counted before seen() is called, because the teleport's seen() picks its pause by this
    // number.
    showCout++;
    seen(isShow);
    isShow = !isShow;
    if (!isShow) return;  // he is back
    // Moved in the same frame that hides him, so the jump itself isn't seen, and turned only
    // afterwards, since the target now lies on his other side.
    role->object()->setWorldPosition(changePosition());
    role->faceTarget(target());
}

void XuanzhengTeleportSkill::onEnabled() {
    tick = 0;
    XuanzhengRushAtkSkill::onEnabled();
}
// Stricter than the base: the ray covers the whole way from his place to the goal, so a wall
// before the target keeps him back too. The goal takes his height first, which makes the ray
// level.
Vec3 XuanzhengTeleportSkill::changePosition() const {
    Vec3 from = role->place(), past = target()->place(), goal = past + (past - from).normalized() * mirrored();
    goal.y = from.y;
    return isWalled(from, goal - from, distance(goal, from)) ? from : goal;
}
void XuanzhengTeleportSkill::seen(bool on) {
    XuanzhengRushAtkSkill::seen(on);
    if (!on || !showCout || animationStop.empty() || !role->isHero()) return;
    tick = animationStop[std::min(size_t(showCout / 2), animationStop.size()) - 1];
}
void XuanzhengTeleportSkill::onFrame() {
    XuanzhengRushAtkSkill::onFrame();
    if (tick <= 0 || !goesOn()) return;
    tick -= Clock::delta();
    // The frame in which tick runs out sets the speed back to 1; after that the check above leaves
    // the animator alone.
    role->animator->speed = tick > 0 ? 0.f : 1.f;
}

// ---- A star -------------------------------------------------------------------------------------------------------

constexpr const char *kRush = "Skill3_1", *kFinish = "Skill3end";

void XuanzhengRushSkill::onEnabled() {
    count = 4;
    // Below zero, so the first dash starts in the first frame without a wait.
    temptime = -1;
    isattack = ismove = false;
    if (!begin()) return;
    if (!target()) return end();
    temprush = rushEffect;
    tempend = endEffect;
    if (auto touch = get<PlayerSkillTrgDamage>()) {
        touch->enable();
        trg = touch;
    }
    // The state machine is paused and state changes are barred, or they could replace the
    // animation that onFrame goes by. onDisabled lifts both.
    role->SetFsmPause();
    role->nochangeState = true;
    role->animator->setMove(kRush, {rushClip, 1.5f, false});
    role->animator->setMove(kFinish, {endClip, 1, false});
    role->animator->speed = 1;
    role->PlayAnimation(kRush);
    orPoint = role->place();
    centerPoint = target()->place();
    // The middle is taken once and at his own height: the star stays level and doesn't follow a
    // target that walks away.
    centerPoint.y = orPoint.y;
}

// However it ends, he is his own master again.
void XuanzhengRushSkill::onDisabled() {
    if (!role) return;
    // A tween left running would go on moving him and call the next step of a skill that is over.
    running.stop();
    role->SetFsmAct();
    role->nochangeState = false;
    makeGhost(*role, false);
    lookWith(.1f);
}

// Zero lets go of him during a dash, anything above follows him again with that value as dump.
// Nothing happens unless the player steers this role.
void XuanzhengRushSkill::lookWith(float catchUp) const {
    if (!PlayerManager::isSteered(*role)) return;
    auto camera = CameraManager::getInstance();
    camera->Lookat = catchUp > 0;
    if (catchUp > 0) camera->dump = catchUp;
}
// Keeps the tween in running, so that onDisabled can stop whichever step is under way. The goal is
// cut short before a wall.
Tween XuanzhengRushSkill::go(Vec3 to, float seconds) {
    role->object()->faceTo(to);
    return running = moveWorldTo(role->object(), freeWay(role->place(), to), seconds).ease(Ease::Linear);
}

// count goes 4, 3, 2 for the passes through the middle, lowered by rushEnd after each; at 1 comes
// the last approach, which halts endDistance from the middle. Touching hurts no more from then on,
// as lastBlow takes over.
void XuanzhengRushSkill::dash() {
    ismove = true;
    if (count > 1) {
        lookWith(0);
        Vec3 through = orPoint + (centerPoint - orPoint).normalized() * Length;
        go(through, speed).onDone(this, &XuanzhengRushSkill::rushEnd);
        return;
    }
    lookWith(.1f);
    if (trg) trg->disable();
    makeGhost(*role, true);
    go(centerPoint + (stopPoint - centerPoint).normalized() * endDistance, .15f)
        .onDone(this, &XuanzhengRushSkill::finishStart);
}

void XuanzhengRushSkill::rushEnd() {
    constexpr float kTurn = -60;
    count--;
    // The next start lies as far from the middle as the last one, turned by 60 degrees. Three
    // passes thus begin at 0, 60 and 120 degrees, and the approach begins at 180, opposite the
    // first.
    stopPoint = centerPoint + Quat::about(Vec3::up(), kTurn) * (orPoint - centerPoint);
    Vec3 out = (stopPoint - centerPoint).normalized();
    // He doesn't walk from the far end: he is set down near the middle and slides outwards from
    // there to his next start.
    role->object()->setWorldPosition(freeWay(centerPoint, centerPoint + out * stopTostartLength));
    lookWith(.1f);
    go(stopPoint, .1f).onDone(this, &XuanzhengRushSkill::dashEnd);
}
// Starts the wait for the next dash. The effects are copied afresh because fire() uses them up,
// and orPoint is where he really stands, which a wall may have moved inwards.
void XuanzhengRushSkill::dashEnd() {
    orPoint = role->place();
    role->object()->faceTo(centerPoint);
    role->PlayAnimation(kRush);
    temprush = rushEffect;
    ismove = false;
    temptime = waittime;
}
void XuanzhengRushSkill::finishStart() {
    role->object()->faceTo(centerPoint);
    role->PlayAnimation(kFinish);
    tempend = endEffect;
}

// Strikes foes in the half circle before him, less than 90 degrees off his forward, and pushes
// them straight away from him. isattack lets it happen once.
void XuanzhengRushSkill::lastBlow() {
    isattack = true;
    Vec3 here = role->place();
    for (auto& foe : foesWithin(role->isHero(), here, damageR))
        if (angleBetween(role->object()->forward(), foe->place() - here) < 90)
            strike(*foe, (foe->place() - here).flat().normalized() * lastAttackForce);
    shakeFor(duration, sharkVec, sharkcout);
}

// Fires one point a frame and drops it, so each plays once per copy of the list.
void XuanzhengRushSkill::fire(std::vector<EffectPoint>& points) {
    if (auto* point = passed(points, time())) {
        role->fireEffects(*point, {});
        dropFirst(points);
    }
}

void XuanzhengRushSkill::onFrame() {
    if (!role) return;
    // Asked before fightGoesOn(), which is false after a win too: the other way round the skill
    // would wait there instead of ending.
    if (GameManager::Instance()->gamestate == GameState::Win || role->isDead) return end();
    if (!fightGoesOn()) return;
    // ismove stays true from a dash until dashEnd, and after the last approach for good, so no
    // dash cuts into the finish.
    if (!ismove && temptime <= 0) dash();
    else if (temptime > 0) temptime -= Clock::delta();
    if (role->animaInfo().plays(kRush)) return fire(temprush);
    if (!role->animaInfo().plays(kFinish)) return;
    constexpr float kFalls = .6f;
    fire(tempend);
    if (time() > kFalls && !isattack) lastBlow();
    if (time() > 1) end();
}

// ---- Charges ------------------------------------------------------------------------------------------------------

void JilanChongjiSkill::onEnabled() {
    constexpr float kAside = 7, kAhead = 12;
    stopmove = true;
    tempPoint.clear();
    tempstop.clear();
    if (!begin()) return;
    // Copies, because the moments are taken off as they pass, and the authored lists must serve
    // the next use.
    tempPoint = eventPoint;
    tempstop = stopPoint;
    const Vec3 ahead = role->place() + role->object()->forward() * kAhead;
    // The aim of the first charge: straight ahead if it is announced, else at the target, and with
    // no target ahead and to the right.
    targetPoint = isAnnounced() ? ahead : target() ? target()->place() : ahead + role->object()->right() * kAside;
    role->closeForce = true;
    makeGhost(*role, true);
}
void JilanChongjiSkill::onDisabled() {
    if (!role) return;
    role->AddForce({}, false);
    role->closeForce = false;
    makeGhost(*role, false);
}

// Goes for the point chosen beforehand, not for where the target is now. Then it notes the
// target's present place for the next charge, unless halt() finds a better one.
void JilanChongjiSkill::charge() {
    role->object()->faceTo(targetPoint);
    role->AddForce(role->object()->forward() * force, false);
    stopmove = false;
    targetPoint = target()->place();
}
void JilanChongjiSkill::halt() {
    role->AddForce({}, false);
    stopmove = true;
    // Only turns if another charge follows, so that the next way can be shown from where he
    // stopped.
    if (isAnnounced() && !tempPoint.empty()) turnTo(targetPoint = target()->place());
    if (auto hero = role.as<Player>())
        if (auto near = foesWithin(true, role->place(), Radius); !near.empty()) {
            // A hero's real target changes here, so the next charge goes at somebody near him,
            // chosen by chance.
            hero->Target = Random::of(near);
            targetPoint = hero->Target->place();
        }
}

void JilanChongjiSkill::onFrame() {
    if (!goesOn()) return;
    if (auto hero = role.as<Player>(); hero && !hero->hasTarget()) hero->FindNearstEnemy(true);
    if (!target()) return end();
    if (showsWay()) return;
    if (tempPoint.empty() && stopmove) makeGhost(*role, false);
    if (!stopmove) role->DoForceMove(false);
    // Charge comes before halt: if both moments pass in one frame, he ends up standing.
    if (passes(tempPoint)) charge();
    if (passes(tempstop)) halt();
    if (tempPoint.empty() && tempstop.empty()) object()->hide();
}
