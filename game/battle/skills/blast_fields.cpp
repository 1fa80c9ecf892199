#include "game/battle/skills/blast_fields.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/sides.h"
#include "game/battle/skills/skill_conditions.h"
#include "game/flow/game_manager.h"
#include "game/ui/effect_lifetime.h"

DESCRIBE_TYPE(RandomBoom, fields(RamdonRange, damgaeR, randomtime, Count, RandomEffect))
DESCRIBE_TYPE(LoopBullet, fields(Looptime, BulletName, turning), optional(firePoints))
DESCRIBE_TYPE(BombSkill, fields(dump))
DESCRIBE_TYPE(AdSorpSkill,
              fields(trail, isThisOrRole, SorpNoDamage, damagePoint, useDmpt, addforceTime, adsorpRadius, force),
              order(1))

void RandomBoom::onFrame() {
    if (!archer) return;
    if (tempT >= 0) return void(tempT -= Clock::delta());
    tempT = randomtime;
    for (int i = 0; i < Count; i++) {
        Vec2 off = Random::inUnitDisc() * RamdonRange;
        Vec3 at = object()->worldPosition() + Vec3{off.x, 0, off.y};
        at.y = groundHeight();
        if (ObjectRef made = ResourcePool::Instance()->Spawn(RandomEffect, at, {})) look.paint(made);
        for (auto& foe : foesWithin(isHeros(), at, damgaeR)) hit(*foe);
        if (isHeros())
            for (auto& thing : thingsWithin(at, damgaeR)) hit(*thing);
    }
}

void LoopBullet::onFrame() {
    if (!fightGoesOn()) return;
    if (turning != 0) object()->turnAbout(object()->worldPosition(), Vec3::up(), turning * Clock::delta());
    if (temp < Looptime) return void(temp += Clock::delta());
    temp = 0;
    for (auto& point : firePoints)
        if (ObjectRef made =
                ResourcePool::Instance()->Spawn(BulletName, point->worldPosition(), point->worldRotation()))
            if (auto bullet = made->get<ArcherBullet>()) {
                bullet->BulletInit(attackParams, archer, hurtEffect, condition, data, false);
                bullet->wear(look);
            }
}

// ---- Bombs --------------------------------------------------------------------------------------------------------

void BombSkill::InitAct() {
    const Vec3 from = object()->worldPosition(), way = object()->forward() * (speed * speed / (2 * dump));
    sign = announce(freeWay(from, from + way), get<autoDestroy>()->t);
}
void BombSkill::onEnabled() { curspeed = speed; }
void BombSkill::onFrame() {
    if (GameManager::Instance()->gamestate == GameState::Loading) return object()->hide();
    if (!fightGoesOn() || curspeed <= 0) return;
    constexpr float kFalls = 9, kRolls = 1;  // its speed, and where its middle is on the ground
    Vec3 here = object()->worldPosition();
    here = freeWay(here, here + object()->forward() * (curspeed * Clock::delta()));
    here.y = std::max(std::min(here.y, groundHeight() + kRolls), here.y - kFalls * Clock::delta());
    object()->setWorldPosition(here);
    curspeed -= dump * Clock::delta();
}
void BombSkill::onDisabled() {
    if (sign) std::exchange(sign, {})->hide();
    if (!archer || !endsInFight(*object())) return;
    explode(object()->worldPosition(), true);
    shakeCamera(false);
}

// ---- Whirls -------------------------------------------------------------------------------------------------------

void AdSorpSkill::onEnabled() {
    temptime = addforceTime;
    tempDamagept = useDmpt ? damagePoint : std::vector<float>();
    if (isThisOrRole) return;
    archer = object()->above<RoleBase>();
    if (!fightGoesOn() || !archer) return;
    SkillConditions(*archer, archer->opponent()).rollForBullets();
    BulletInit(blowOf(*archer), archer, archer->skill().HurtEffect, {}, archer->data, false);
}

std::vector<Ref<RoleBase>> AdSorpSkill::caught() const {
    return foesWithin(isHeros(), object()->worldPosition(), adsorpRadius);
}
void AdSorpSkill::strikeAll() {
    if (!isThisOrRole) SkillConditions(*archer, archer->opponent()).rollForLife();
    for (auto& foe : caught()) {
        hit(*foe);
        shakeCamera(false);
    }
}

void AdSorpSkill::draw(RoleBase& foe) {
    Vec3 middle = isThisOrRole ? object()->worldPosition() : archer->place();
    Vec3 way = (middle - foe.place()).flat();
    constexpr float kThere = 1.5f;
    if (!foe.nochangeState && !foe.damagNohurt && way.length() > kThere) {
        foe.AddForce(way.normalized() * force, false);
        foe.DoForceMove(false);
    }
    bool hasTrail = std::any_of(trails.begin(), trails.end(), [&](auto& one) { return one.first.get() == &foe; });
    if (trail.empty() || hasTrail) return;
    ObjectRef centre = foe.roleInfo->bodyCenter;
    ObjectRef made = ResourcePool::Instance()->Spawn(trail, centre->worldPosition(), {});
    if (!made) return;
    look.paint(made);
    made->moveUnder(centre);
    trails.emplace_back(&foe, made);
}

void AdSorpSkill::onFrame() {
    if (GameManager::Instance()->gamestate == GameState::Loading || !archer) return object()->hide();
    if (!fightGoesOn()) return;
    if (speed != 0) object()->translate(object()->forward() * (speed * Clock::delta()));
    if (auto target = archer->opponent(); target && !isThisOrRole) object()->setWorldPosition(target->place());
    if (!tempDamagept.empty() && !SorpNoDamage && archer->animaInfo().normalizedTime() > tempDamagept[0]) {
        tempDamagept.erase(tempDamagept.begin());
        strikeAll();
    }
    if (temptime > 0) {
        for (auto& foe : caught()) draw(*foe);
        temptime -= Clock::delta();
        return;
    }
    if (!SorpNoDamage && !useDmpt) strikeAll();
    temptime = addforceTime;
}

void AdSorpSkill::onDisabled() {
    for (auto& [foe, made] : std::exchange(trails, {})) {
        if (made) made->hide();
        if (foe) foe->AddForce({}, false);
    }
    ArcherBullet::onDisabled();
}
