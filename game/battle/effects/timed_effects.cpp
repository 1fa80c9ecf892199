/*
 * Times and places the parts of effects. Some components act once when created or shown, and some
 * turn or mirror themselves by the way the steered hero faces at that moment. Others follow an
 * animator: on enabling they copy their authored steps, then use up the copy from the front as the
 * animation passes each point, so the steps must be sorted by time.
 */
#include "game/battle/effects/timed_effects.h"

#include "engine/core/routine.h"
#include "engine/world/particles.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/resource_pool.h"

DESCRIBE_TYPE(Delay, fields(delayTime))
DESCRIBE_TYPE(ParticleIgnoreTimeScale)
DESCRIBE_TYPE(ParticleMirror, fields(origanlPt, origanlAngle, leftPt, leftAngle))
DESCRIBE_TYPE(ParticleScaling)
DESCRIBE_TYPE(EffectPointTool, fields(animaPoint, effects))
DESCRIBE_TYPE(AnimaEffect, fields(effects, animator))
DESCRIBE_TYPE(CreatEffect, fields(effects, movePoints, animator))
DESCRIBE_TYPE(weaponanima, fields(cells, t, delay))
DESCRIBE_TYPE(TetherLine, fields(distance), optional(to))

// ---- Particles ----------------------------------------------------------------------------------------------------

void Delay::onEnabled() {
    // The delay is added to what the particles already have, so doing it at each showing would
    // make them later and later.
    if (std::exchange(isInit, true)) return;
    for (auto& particles : object()->allBelow<Particles>()) particles->delay += delayTime;
}
void ParticleIgnoreTimeScale::onCreated() {
    for (auto& particles : object()->allBelow<Particles>(Hidden::With)) particles->unscaled = true;
}

// ---- Where the hero looks -----------------------------------------------------------------------------------------

static std::optional<bool> heroLooksAhead() {
    // Empty without a hero, and callers then leave the effect as it was authored. Exactly 90
    // degrees counts as not ahead.
    auto hero = *PlayerManager::curPlayer;
    if (!hero) return {};
    return angleBetween(hero->object()->forward(), Vec3::forward()) < 90;
}
void ParticleMirror::onEnabled() {
    auto ahead = heroLooksAhead();
    if (!ahead) return;
    object()->setPosition(*ahead ? origanlPt : leftPt);
    object()->setRotation(Quat::euler(*ahead ? origanlAngle : leftAngle));
}
void ParticleScaling::onEnabled() {
    if (auto ahead = heroLooksAhead()) object()->setScale({*ahead ? 1.f : -1.f, 1, 1});
}

// ---- Against an animation -----------------------------------------------------------------------------------------

void AnimaEffect::onFrame() {
    if (cureffects.empty() || animator->normalizedTime() <= cureffects.front().animaPoint) return;
    for (auto& shown : cureffects.front().effects) shown->show();
    // One step goes each frame, so two steps with the same point come a frame apart.
    dropFirst(cureffects);
}

void CreatEffect::onEnabled() {
    // The authored lists stay whole, because the steps are removed from these copies and are
    // needed again at the next showing.
    cureffects = effects;
    curmovePoints = movePoints;
    Speed = 0;
}
void CreatEffect::onFrame() {
    float t = animator->normalizedTime();
    if (passed(cureffects, t)) {
        // Copied before the front is dropped, since the step is still read below.
        EffectPoint point = cureffects.front();
        dropFirst(cureffects);
        for (auto& effect : point.effectIns) {
            ObjectRef pos = effect.pos ? effect.pos : object();
            ObjectRef made =
                ResourcePool::Instance()->Spawn(effect.effectName, pos->worldPosition(), pos->worldRotation());
            // Under pos it moves along with it; otherwise it stays where it appeared.
            if (made && effect.Isparent) made->moveUnder(pos);
        }
        for (auto& shown : point.effectShow) shown->show();
        for (auto& gone : point.disapear) gone->hide();
    }
    if (auto* point = passed(curmovePoints, t)) {
        // Read before the drop, as point refers into the list. The speed then holds until the next
        // move point, and one with a force of 0 stops the object.
        Speed = point->force.z;
        dropFirst(curmovePoints);
    }
    if (Speed > 0) object()->translate(object()->forward() * (Speed * Clock::delta()));
}

// ---- Pictures -----------------------------------------------------------------------------------------------------

void weaponanima::onEnabled() { start(play()); }
Routine weaponanima::play() {
    auto picture = get<Decal>();
    // Hidden first, so that an old mark isn't seen during the delay. With delay .3, five cells and
    // t .1 it is gone again after about .8 s.
    picture->disable();
    if (delay > 0) co_await seconds(delay);
    for (Mark cell : cells) {
        picture->mark = cell;
        picture->enable();
        co_await seconds(t);
    }
    picture->disable();
}

void TetherLine::onFrame() {
    auto line = get<WorldLine>();
    line->repeat = distance;
    // With a target the band needs no hero; without one it starts at the hero, both ends raised by
    // 2, and keeps its old points while there is none.
    if (to) return void(line->points = {object()->worldPosition(), to->worldPosition()});
    auto hero = *PlayerManager::curPlayer;
    if (!hero) return;
    Vec3 up{0, 2, 0};
    line->points = {hero->place() + up, object()->worldPosition() + up};
}
