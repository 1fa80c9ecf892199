/*
 * A turning whirl that strikes heroes who touch it and, unless Trgdamage is set, also sends out
 * pulses cycleTime seconds apart. It can pull heroes in, burst when it goes, and lay a trail of
 * WindBullets. Those pieces don't strike by themselves: they call TrailAttack of the wind that
 * laid them, so one rest between hits holds for its whole trail. Damage and buff come from Init of
 * the base.
 */
#include "game/battle/hazards/wind.h"

#include "engine/world/collider.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/sides.h"
#include "game/flow/game_manager.h"

DESCRIBE_TYPE(Wind,
              fields(force, AdsorbForce, DamageRadius, BoomRadius, isTrgDisapear, cycleTime, hurt, isADsorb,
                     isBoomdisapear, BoomEffect, pulseEffect, pulseSound, isOnlyBuff, isTraiDamage, trailBullet, frame,
                     angle, Trgdamage),
              optional(centerPt, sign))
DESCRIBE_TYPE(WindBullet, fields(radius, isTrg))

float Wind::reach() const {
    // The sign before it needs the widest circle that hurts. DamageRadius 3 and BoomRadius 5 give
    // 5 if it bursts at its end, otherwise 3.
    auto body = Trgdamage ? get<Collider>() : Ref<Collider>();
    return body ? body->size.x / 2 : isBoomdisapear && BoomRadius > DamageRadius ? BoomRadius : DamageRadius;
}

void Wind::onFrame() {
    if (isOver()) return object()->hide();
    // A pause gets past the check above: the wind stays but stands still.
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    object()->setWorldRotation(Quat::about(Vec3::up(), RoteSpeed * Clock::delta()) * object()->worldRotation());
    layTrail();
    if (!Trgdamage) {
        // curtime climbs from -cycleTime to 0. The next check isn't an else, so the pulse comes in
        // the frame that ends the wait.
        if (curtime < 0) curtime += Clock::delta();
        if (curtime >= 0) pulse();
    }
    if (isADsorb) pull();
}

// ---- Blows --------------------------------------------------------------------------------------------------------

bool Wind::isInSector(Vec3 at) const { return angleBetween(object()->forward(), at - place()) < angle; }
// Pushes away from the wind's place. Buffs are left to the callers, so isOnlyBuff takes away just
// the blow.
void Wind::blow(Player& hero) const {
    if (!isOnlyBuff) hit(hero, (hero.place() - place()).normalized() * float(force), hurt);
}

void Wind::pulse() {
    curtime = -cycleTime;
    if (sign) {
        // Hidden first, so that a sign still on view starts again.
        sign->hide();
        sign->show();
    }
    play(pulseSound);
    if (!pulseEffect.empty()) ResourcePool::Instance()->Spawn(pulseEffect, place(), object()->worldRotation());
    for (auto& hero : PlayerManager::Instance->present()) {
        if (distance(hero->place(), middle()) >= DamageRadius) continue;
        // The angle limits only the blow; a buff for foes reaches heroes in the whole circle.
        if (isInSector(hero->place())) blow(*hero);
        if (BuffTarget == ToFoe) giveBuff(*hero);
        // The loop goes on after this, so the other heroes in reach are still struck.
        if (isTrgDisapear) object()->hide();
    }
    if (BuffTarget != ToOwner && BuffTarget != ToTeam) return;
    // Goes through a copy, so that the loop holds even if a buff changes the list of enemies.
    for (auto& enemy : std::vector(LevelManger::Instance()->LevelEnemys))
        if (enemy && distance(enemy->place(), place()) < DamageRadius && isInSector(enemy->place())) giveBuff(*enemy);
}

// Strongest at the rim, so that nobody is held in the middle.
void Wind::pull() {
    for (auto& hero : PlayerManager::Instance->present()) {
        if (distance(hero->place(), middle()) >= DamageRadius || hero->nochangeState || hero->damagNohurt) continue;
        Vec3 way = (place() - hero->place()).flat();
        float far = way.length();
        // With AdsorbForce 10 and DamageRadius 5 the pull is 10 * 25 / 5 = 50 at the rim, but 10 *
        // 1 / 5 = 2 at a distance of 1.
        hero->AddForce(way.normalized() * (float(AdsorbForce) * far * far / DamageRadius));
        hero->DoForceMove(false);
    }
}

void Wind::onContact(ObjectRef other) {
    auto hero = other->get<Player>();
    if (!hero) return;
    blow(*hero);
    if (BuffTarget == ToFoe) giveBuff(*hero);
}

void Wind::onDisabled() {
    // Also reached when something else hides it, such as the end of its life on a road.
    if (isBoomdisapear && endsInFight(*object())) Boom();
}
void Wind::Boom() {
    ResourcePool::Instance()->Spawn(BoomEffect, place(), object()->worldRotation());
    for (auto& hero : PlayerManager::Instance->present()) {
        if (distance(hero->place(), place()) >= BoomRadius) continue;
        blow(*hero);
        giveBuff(*hero);
        if (isTrgDisapear) object()->hide();
    }
    // Leaves a full cycleTime to wait before another pulse.
    curtime = -cycleTime;
}

// ---- The trail ----------------------------------------------------------------------------------------------------

void Wind::layTrail() {
    if (!isTraiDamage) return;
    if (tempframe > frame) {
        tempframe = 0;
        if (ObjectRef piece = ResourcePool::Instance()->Spawn(trailBullet, place(), object()->worldRotation()))
            piece->get<WindBullet>()->Init(int(damage), this);
    } else tempframe += Clock::delta();
    // The rest runs only after a hit and is counted here, so layTrail has to be called in every
    // running frame.
    if (!TrailCd) return;
    TrailCdtime -= Clock::delta();
    if (TrailCdtime > 0) return;
    TrailCd = false;
    TrailCdtime = kTrailRests;
}
void Wind::TrailAttack() {
    // The hero is looked for first, so that without one no rest begins. After that only the first
    // piece to strike gets through until the rest is over.
    if (!*PlayerManager::curPlayer || std::exchange(TrailCd, true)) return;
    hit(**PlayerManager::curPlayer, {}, HurtType::None);
}

void WindBullet::Init(int _damage, Ref<Wind> _parent) {
    damage = _damage;
    parent = _parent;
}
void WindBullet::onFrame() {
    // Pieces go as soon as their wind is hidden.
    if (GameManager::Instance()->gamestate != GameState::GameRun || (parent && !parent->object()->active()))
        return object()->hide();
    auto hero = *PlayerManager::curPlayer;
    // With isTrg set, only contact sets the piece off, not nearness.
    if (!isTrg && hero && distance(hero->place(), object()->worldPosition()) < radius) strike();
}
void WindBullet::onContact(ObjectRef other) {
    if (other->tag == "Player") strike();
}
void WindBullet::strike() {
    if (parent) parent->TrailAttack();
    // The piece is used up even when the wind's rest swallowed its hit.
    object()->hide();
}
