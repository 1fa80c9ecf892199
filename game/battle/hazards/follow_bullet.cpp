/*
 * A mine that has noticed the steered hero counts temp down from delay, then spawns its effect and
 * an AutoBullet and hides. The bullet gets damage and buff from the mine through Init, turns
 * towards him as it flies, and is spent when it comes within its distance. onEnabled sets the mine
 * back, so that it can be used again.
 */
#include "game/battle/hazards/follow_bullet.h"

#include "game/battle/combatants/player_manager.h"
#include "game/battle/resource_pool.h"

DESCRIBE_TYPE(FollowBullet, fields(delay, active_distance, bullet, effect), optional(alarm))
DESCRIBE_TYPE(AutoBullet, fields(speed, distance))

void FollowBullet::onEnabled() {
    isAct = false;
    temp = delay;
    if (alarm) alarm->hide();
}

void FollowBullet::onFrame() {
    if (isOver()) return object()->hide();
    Vec3 here = object()->worldPosition();
    if (!isAct) {
        auto hero = *PlayerManager::curPlayer;
        if (!hero) return;
        DistoRole = distance(hero->place(), here);
        if (DistoRole >= active_distance) return;
        isAct = true;
        // Without a road its follower does nothing, so the mine stops here.
        if (sp) sp->spline = {};
        if (alarm) alarm->show();
    }
    // From here on it no longer matters how far away he is.
    if (temp > 0) return void(temp -= Clock::delta());
    auto pool = ResourcePool::Instance();
    pool->Spawn(effect, here, {});
    constexpr int kHero = 4;
    if (ObjectRef made = pool->Spawn(bullet, here, {}))
        made->get<AutoBullet>()->Init(damage, BuffID, Bufflife, kHero, 0);
    object()->hide();
}

void AutoBullet::Init(float _damage, int _BuffID, float _bufflife, int target, float) {
    damage = _damage;
    BuffID = _BuffID;
    Bufflife = _bufflife;
    BuffTarget = target;
}

void AutoBullet::onFrame() {
    constexpr float kTurning = 30;
    auto hero = *PlayerManager::curPlayer;
    if (!hero) return;
    Vec3 here = object()->worldPosition(), way = (hero->place() - here).flat();
    // At 60 frames a second this is 30 / 60 = 0.5 of the turn still left; the clamp keeps a long
    // frame from turning past him.
    float turn = clamp01(kTurning * Clock::delta());
    if (way.length() > 0) object()->setWorldRotation(slerp(object()->worldRotation(), Quat::look(way), turn));
    object()->translate(object()->forward() * (speed * Clock::delta()));
    if (::distance(hero->place(), object()->worldPosition()) >= distance) return;
    hero->ReceiveAttack({.hurtType = HurtType::None, .damage = damage}, {});
    if (BuffID > 0) hero->addBuffToList(Buff::make(BuffID, Bufflife, damage));
    object()->hide();
}
