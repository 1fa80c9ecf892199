#include "game/battle/skills/winding_bullets.h"

#include "engine/world/particles.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/sides.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"

DESCRIBE_TYPE(GravityBullet, fields(speedArrow, gravity, isRadiusBoom, boomdisable))
DESCRIBE_TYPE(CurveBullet, fields(speedArrow, gravity, trgDistance, sorbSpeed, hpeffect))
DESCRIBE_TYPE(CircleBullet, fields(RotateSpeed, RotateTime, RotateDistance, staticPt, Radius))
DESCRIBE_TYPE(RebackBullet, fields(frontTime, backSpeed))

// ---- In an arc ----------------------------------------------------------------------------------------------------

void Arc::step(Object& thing, float gravity) {
    float t = Clock::delta();
    Vec3 way = dir.flat().normalized() * (star.x * t) + Vec3::up() * ((star.y - gravity * t / 2) * t);
    thing.translate(way);
    thing.setWorldRotation(Quat::look(way));
    star.y -= gravity * t;
}
void Arc::aim(Vec3 from, Vec3 at, float gravity) {
    star.x = (at - from).flat().length() / std::max(secondsDown(from.y - at.y, gravity), .1f);
}
float Arc::secondsDown(float height, float gravity) const {
    return (star.y + std::sqrt(star.y * star.y + 2 * gravity * std::max(0.f, height))) / gravity;
}

void GravityBullet::onEnabled() {
    isBoom = false;
    arc = {speedArrow, object()->forward()};
}
void GravityBullet::InitAct() {
    const Vec3 from = object()->worldPosition();
    if (auto target = archer ? archer->opponent() : Ref<RoleBase>()) arc.aim(from, target->place(), gravity);
    if (!isRadiusBoom) return;
    const float seconds = arc.secondsDown(from.y - groundHeight(), gravity);
    announce(from + arc.dir.flat().normalized() * (arc.star.x * seconds), seconds);
}
void GravityBullet::onFrame() {
    const Vec3 from = object()->worldPosition();
    if (const float high = from.y - groundHeight(); high > 0) {
        arc.step(*object(), gravity);
        const Vec3 way = object()->worldPosition() - from;
        if (way.y < -high) object()->setWorldPosition(from - way * (high / way.y));  // however long a frame takes
        return;
    }
    if (std::exchange(isBoom, true)) return;
    if (isRadiusBoom && archer) {
        explode(object()->worldPosition(), true);
        if (isHeros()) shakeCamera(false);
    } else ResourcePool::Instance()->Spawn(boomEffect, object()->worldPosition(), {});
    if (!boomdisable) object()->hide();
}

void CurveBullet::onEnabled() {
    targetSorb = {};
    arc = {speedArrow, object()->forward()};
}
void CurveBullet::InitAct() {
    const RoleInfo& r = *archer->roleInfo;
    heal = int(archer->skill().HurtRateAdd * r.attckNum / 100 * float(r.DebuffAdd) / 100);
}
void CurveBullet::onFrame() {
    constexpr float kReach = 2, kOverTheGround = .6f;
    Vec3 here = object()->worldPosition();
    bool hasLanded = here.y <= groundHeight() + kOverTheGround;
    if (!hasLanded) arc.step(*object(), gravity);
    if (!archer) return;
    const bool seeksFriends = isHeros() || Play::now->isAgainstPlayers();  // those of foes lie until one runs over them
    const auto friends = sideOf(isHeros());
    for (auto& friendly : friends)
        if (hasLanded && (friendly->place() - here).flat().length() < kReach) return eatenBy(*friendly);
    auto near =
        std::ranges::find_if(friends, [&](auto& friendly) { return distance(friendly->place(), here) < trgDistance; });
    if (seeksFriends && near != friends.end()) targetSorb = *near;
    if (!targetSorb) return;
    const Vec3 way = (targetSorb->place() - here).flat();
    object()->translate(way.normalized() * std::min(sorbSpeed * Clock::delta(), way.length()));
}
void CurveBullet::eatenBy(RoleBase& who) {
    who.addHp(float(heal));
    if (ObjectRef made = ResourcePool::Instance()->Spawn(hpeffect, who.place(), {})) made->moveUnder(who.object());
    object()->hide();
}

// ---- Around somebody ----------------------------------------------------------------------------------------------

void CircleBullet::onEnabled() {
    curRotate = 0;
    isFind = false;
    bulletTarget = {};
}
void CircleBullet::InitAct() { pt = archer ? archer->place() : object()->worldPosition(); }

void CircleBullet::flyAt(Vec3 goal) {
    object()->faceTo(goal);
    object()->translate(object()->forward() * (speed * Clock::delta()));
}
void CircleBullet::onFrame() {
    if (!staticPt && !archer) return;
    Vec3 middle = staticPt ? pt : archer->place(), here = object()->worldPosition();
    if (!staticPt && distance(here, middle) > RotateDistance) return flyAt(middle);
    if (curRotate < RotateTime) {
        object()->turnAbout(middle, Vec3::up(), RotateSpeed * Clock::delta());
        curRotate += Clock::delta();
        return;
    }
    if (!std::exchange(isFind, true))
        if (auto foes = foesWithin(isHeros(), here, Radius); !foes.empty()) bulletTarget = foes.back();
    flyAt(bulletTarget ? bulletTarget->place() : here + object()->forward());
}

// ---- There and back -----------------------------------------------------------------------------------------------

void RebackBullet::onEnabled() {
    tempTime = frontTime;
    curstage = 0;
}
void RebackBullet::onFrame() {
    constexpr float kCaught = 3;
    auto state = GameManager::Instance()->gamestate;
    if (state == GameState::Loading || (curstage && !archer)) return object()->hide();
    if (state != GameState::GameRun) return;
    if (delay > 0) return void(delay -= Clock::delta());
    if (curstage) {
        Vec3 way = archer->place() - object()->worldPosition();
        object()->translate(way.flat() * (backSpeed * Clock::delta()));
        if (way.flat().length() < kCaught) object()->hide();
    } else if (tempTime > 0) {
        object()->translate(object()->forward() * (speed * Clock::delta()));
        tempTime -= Clock::delta();
    } else curstage = 1;
}
