#include "game/battle/skills/archer_bullet.h"

#include "engine/base/random.h"
#include "engine/world/particles.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/hazards/danger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/sides.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"

DESCRIBE_TYPE(ArcherBullet,
              fields(speed, lane, isTrgBoom, boomdamage, boomradius, boomEffect, duration, sharkVec, sharkcout,
                     isEndBullet, endBullet, isKeepDamage, keepbullet, damageBase, delay),
              optional(endPoints))
DESCRIBE_TYPE(KeepDamageBullet, fields(damagePoints))

void ArcherBullet::BulletInit(const AttackParam& attackparam, Ref<RoleBase> target, const std::string& _hurtEffect,
                              const Condition& _condition, const std::optional<ConditionData>& _data, bool isNodamage) {
    attackParams = attackparam;
    archer = target;
    Nodamge = isNodamage;
    isShark = true;
    if (archer) {
        auto type = archer->roleInfo->roleType;
        bool isFoe = type == EnumRoleType::Enemy || type == EnumRoleType::Boss;
        bulletType = isFoe ? BulletType::EnemyBullet : BulletType::PlayerBullet;
        wear(archer->roleInfo->shown);
    }
    data = _data;
    hurtEffect = _hurtEffect;
    condition = _condition;
    InitAct();
}
void ArcherBullet::wear(const EffectLook& of) {
    look = of;
    bool isFoe = bulletType == BulletType::EnemyBullet;
    for (auto& part : object()->allBelow<Visible>()) part->tint = isFoe ? Colour{} : look.colour;
    if (!isFoe) look.paint(object());
}
bool ArcherBullet::isHeros() const { return archer ? archer->isHero() : bulletType == BulletType::PlayerBullet; }

void ArcherBullet::onFrame() {
    auto state = GameManager::Instance()->gamestate;
    if (state == GameState::Loading) return object()->hide();
    if (state != GameState::GameRun) return;
    object()->translate(object()->forward() * (speed * Clock::delta()));
    if (!boomdamage || !archer || object()->worldPosition().y >= groundHeight()) return;
    explode(object()->worldPosition(), true);
    if (isHeros()) shakeCamera(true);
    object()->hide();
}

// ---- What it hits -------------------------------------------------------------------------------------------------

constexpr float kStartled = 20;  // percent

void ArcherBullet::hit(RoleBase& target) { target.takeBlow(attackParams, archer, hurtEffect, data); }

static void startle(RoleBase& target) {
    auto hero = dynamic_cast<Player*>(&target);
    auto enemy = dynamic_cast<Enemy*>(&target);
    if (hero) {
        if (isLucky(kStartled)) hero->enter(PlayerHurt::Instance());
        hero->flash();
    } else if (enemy) {
        if (isLucky(kStartled)) enemy->enter(EnemyHurt::Instance());
        enemy->flash();
    }
}

void ArcherBullet::explode(Vec3 at, bool onGround) {
    if (!boomEffect.empty())
        if (ObjectRef boom = ResourcePool::Instance()->Spawn(boomEffect, at, {}))
            if (isHeros()) look.paint(boom);
    for (auto& foe : foesWithin(isHeros(), at, boomradius))
        if (Nodamge && !onGround) startle(*foe);
        else hit(*foe);
    if (isHeros() && onGround)
        for (auto& thing : thingsWithin(at, boomradius)) hit(*thing);
}

ObjectRef ArcherBullet::announce(Vec3 burst, float seconds) const {
    if (isHeros() || Play::now->isAgainstPlayers()) return {};
    burst.y = groundHeight();
    return Danger{.seconds = seconds, .reach = boomradius}.show(burst);
}

void ArcherBullet::shakeCamera(bool always) {
    auto* shooter = archer.get();
    if (always || (isShark && shooter && PlayerManager::isSteered(*shooter)))
        CameraManager::getInstance()->Shark(duration, sharkVec, sharkcout, false);
}

void ArcherBullet::onContact(ObjectRef other) {
    if (!fightGoesOn()) return;
    auto struck = other->get<RoleBase>();
    if (!struck || struck->isHero() == isHeros()) return;
    if (auto tree = struck.as<Enemy>(); tree && tree->isTree()) return;  // nothing hurts it: what is behind it is meant
    bool isThing = !struck.as<Enemy>() && !struck.as<Player>();
    if (isThing && !isHeros()) return;
    isRun = true;
    Vec3 at = other->worldPosition();
    if (Nodamge && !isThing && !isHeros()) startle(*struck);
    else hit(*struck);
    if (other->tag == "Nonliving") return;
    if (boomdamage && archer && !isThing) explode(at, false);
    if (isHeros() && !isThing) shakeCamera(false);
    if (isKeepDamage && !isThing && archer) keepOn(*struck);
    if (isTrgBoom) object()->hide();
}

// ---- What follows it ----------------------------------------------------------------------------------------------

Ref<ArcherBullet> ArcherBullet::follow(const std::string& name, Vec3 at, Quat turn) {
    ObjectRef made = ResourcePool::Instance()->Spawn(name, at, turn);
    auto next = made ? made->get<ArcherBullet>() : Ref<ArcherBullet>();
    if (!next) return next;
    next->BulletInit({.damage = attackParams.damage * damageBase}, archer, hurtEffect, {}, {}, false);
    next->wear(look);
    return next;
}
void ArcherBullet::keepOn(RoleBase& struck) {
    auto kept = follow(keepbullet, struck.roleInfo->bodyCenter->worldPosition(), struck.object()->worldRotation());
    if (auto keeper = kept.as<KeepDamageBullet>()) {
        keeper->targetRole = struck.object();
        keeper->object()->moveUnder(struck.roleInfo->bodyCenter);
        keeper->hurtEffect.clear();  // it has effects of its own
    }
}
void ArcherBullet::onDisabled() {
    if (!isRun || !isEndBullet || !endsInFight(*object())) return;
    for (auto& point : endPoints) follow(endBullet, point->worldPosition(), point->worldRotation());
}

void KeepDamageBullet::onEnabled() {
    temp = 0;
    curCount = 0;
    randomTime = damagePoints.empty() ? 0 : Random::of(damagePoints).animaPoint;
}
void KeepDamageBullet::onFrame() {
    if (curCount >= damagePoints.size() || !targetRole) return object()->hide();
    if (temp < randomTime) return void(temp += Clock::delta());
    attackParams.hurtType = HurtType::AllHurt;
    if (auto struck = targetRole->get<RoleBase>()) hit(*struck);
    for (auto& effect : damagePoints[curCount].effectIns) {
        ObjectRef pos = effect.pos ? effect.pos : object();
        ResourcePool::Instance()->Spawn(effect.effectName, pos->worldPosition(), pos->worldRotation());
    }
    temp = 0;
    curCount++;
    randomTime = Random::of(damagePoints).animaPoint;
}
