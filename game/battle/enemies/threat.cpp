/*
 * Warns of a foe's attack with a sign on the ground and holds the attack back until the warning
 * has lasted long enough. begin takes the moments out of the attack, pace shows the sign and slows
 * the animation, and step moves the sign along or ends it. aim fixes from, goal and turn, which
 * place and dash read later, so that sign and dash agree on one spot. Without begin or fuse
 * nothing is held back: pace returns 1 and dash hands back its force unchanged.
 */
#include "game/battle/enemies/threat.h"

#include "engine/core/template.h"
#include "game/battle/combatants/player.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/battle/skills/sides.h"
#include "game/flow/play.h"

// Several muzzles shoot in several directions: so many degrees to either side.
static float fanOf(const Enemy& foe, const AnimaPoint& point) {
    float most = 0;
    for (auto& muzzle : muzzlesOf(point))
        most = std::max(most, angleBetween(muzzle->forward(), foe.object()->forward()));
    return most;
}
// Of shots that are too quick to be seen coming.
static float wayOfShot(const AnimaPoint& point) {
    // Locked and facing shots get 0, as do those without an ArcherBullet, and begin shows no sign
    // for a shot whose lane is 0.
    ObjectRef bullet =
        point.isLockTarget || point.isFaceToTarget ? ObjectRef() : templateRoot("Prefab/" + point.bulletName);
    auto shot = bullet ? bullet->get<ArcherBullet>() : Ref<ArcherBullet>();
    return shot ? shot->lane : 0;
}

void Threat::begin(Enemy& foe, const Timeline& what, float far, float angle, float seconds) {
    end();
    const auto& points = foe.damagePoints;
    isScripted = what.harms >= 0;
    isDuel = Play::now->isAgainstPlayers();
    shoots = !isScripted && !points.empty() && points.front().isAncher;
    lane = isDuel ? 0 : shoots ? wayOfShot(points.front()) : what.lane;
    sign = foe.object()->below<Warning>(Hidden::With);
    isBegun = sign && (isScripted || (!points.empty() && (!shoots || lane > 0)));
    if (!isBegun) return;
    followsTarget = sign->follows = isScripted ? what.atTarget : points.front().isLockTarget;
    hits = points.size();
    reach = far;
    notice = seconds;
    falls = isScripted ? what.harms : points.front().animaPoint;
    last = points.empty() ? falls : points.back().animaPoint;
    sign->angle = std::min(360.f, 2 * angle);

    // He waits before anything moves him, and then strikes as fast as ever.
    constexpr float kEarly = .6f;
    // The wait has to end before the first hit and before the first move after what.gathers. With
    // a hit at .5, no moves and what.gathers below 0, gathers is .6 * .5 = .3 and goesOn is .3 +
    // .6 * .2 = .42.
    float next = falls;
    for (auto& move : foe.moveMents)
        if (move.animaPoint > what.gathers) next = std::min(next, move.animaPoint);
    gathers = what.gathers >= 0 ? what.gathers : kEarly * next;
    goesOn = mix(gathers, next, kEarly);
    if (!isDuel) foe.rotationPoints.clear();  // nor does he turn to who has stepped aside
}

// How far a push takes him in some seconds, and the push that takes him so far.
static float way(float speed, float drag, float seconds) {
    // He slows down evenly and stands after speed / drag: 10 with drag 20 ends after .5 s and 2.5
    // of way.
    const float t = std::min(seconds, speed / drag);
    return t * (speed - drag * t / 2);
}
static float pushFor(float way, float drag, float seconds) {
    // The inverse of way: for 2.5 with drag 20 a push of 10 dies out in time, but with .25 s left
    // he is still moving at the end and needs 10 + 2.5 = 12.5.
    const float stops = std::sqrt(2 * drag * way);
    return stops < drag * seconds ? stops : way / seconds + drag * seconds / 2;
}

// Where the sign lies, and how large it is
void Threat::aim(const Enemy& foe) {
    constexpr float kRange = 32;
    from = goal = foe.place();
    turn = foe.object()->worldRotation();
    const float gap = foe.Target ? foe.GetTargetDistance(foe.Target) : 0;
    const auto moves = std::ranges::find_if(foe.moveMents, [](auto& move) { return move.force.z > 0; });
    if (!isDuel && !shoots && moves != foe.moveMents.end()) {
        // Needs length, which pace sets before it calls aim. He halts an arm short of his target;
        // without a target gap is 0 and goal stays at from.
        const float dash = way(moves->force.z, foe.roleInfo->drag, secondsFrom(moves->animaPoint));
        goal = freeWay(from, from + foe.object()->forward() * std::min(dash, std::max(0.f, gap - RoleBase::kArm)));
    }
    float far = reach + (followsTarget ? 0 : foe.roleInfo->edge()), across = lane;
    if (shoots) {
        constexpr float kBeside = 5;
        far = kRange;  // no wall stops them
        if (const float fan = fanOf(foe, foe.damagePoints.front()); fan > 0) {
            across = 0;
            sign->angle = 2 * (fan + kBeside);
        }
    } else if (lane > 0) far += isScripted ? gap + lane / 2 : distance(from, goal);
    lay(foe, far, across);
}
void Threat::lay(const Enemy& foe, float far, float across) {
    // The sign hangs below the foe and grows with him, so world sizes are divided by his scale: 6
    // at scale 2 is written as 3.
    const float scale = foe.object()->worldScale().x;
    sign->reach = far / scale;
    sign->width = across / scale;
    place(foe);
}

// It counts from when his target can walk away. Who has far to go is warned earlier.
float Threat::noticeFor(const Enemy& foe) const {
    constexpr float kReacts = .25f, kSpare = .2f, kMost = 2;
    if (isDuel || followsTarget || !foe.Target) return notice;
    const Player& hero = *foe.Target.get();
    // Asks the sign as it lies now, so aim has to come first. A hero 3 deep at speed 5 adds .6 s
    // to the other two times; outside the sign the plain notice is enough.
    const float depth = sign->depth(hero.place());
    if (depth <= 0) return notice;
    return std::clamp(hero.walksAfter(kReacts) + kSpare + depth / hero.roleInfo->mvoeSpeed, notice, kMost);
}

float Threat::pace(Enemy& foe) {
    const float time = foe.animaInfo().normalizedTime();
    if (!isBegun || time < gathers) return 1;
    if (!isShown) {
        constexpr float kLeast = .25f;
        isShown = true;
        length = foe.animator->length(foe.animator->state());
        if (!isDuel) foe.push({});  // an older push would carry him away from his sign
        aim(foe);
        // What the animation takes by itself from goesOn to the hit counts towards the notice: 2 s
        // long, hit at .5 and goesOn at .42 make .16, so of a notice of .5 he waits .34.
        const float usual = std::max(0.f, falls - std::max(time, goesOn)) * length;
        left = std::max(0.f, noticeFor(foe) - usual);
        sign->seconds = std::max(kLeast, usual + left);
        sign->object()->show();
    }
    if (left <= 0) return 1;
    // Spreads the way to goesOn over the rest of the wait: at .3 that is .12 * 2 / .34, about .7.
    // A second call in one frame would use up the wait twice as fast.
    const float pace = std::max(0.f, goesOn - time) * length / left;  // not quite still
    left -= Clock::delta();
    return std::min(1.f, pace);
}

void Threat::beginAnew(const Enemy& foe) {
    if (!isShown || isDuel) return;
    aim(foe);
    // With goesOn at the present moment pace gives 0, and he stands still for the whole notice.
    goesOn = foe.animaInfo().normalizedTime();
    left = sign->seconds = noticeFor(foe);
    sign->object()->hide();
    sign->object()->show();
}

// In a lane he may run on until the last hit, else until the first. The .01 keeps pushFor from
// dividing by 0.
float Threat::secondsFrom(float point) const { return std::max(.01f, (lane > 0 ? last : falls) - point) * length; }

Vec3 Threat::dash(const Enemy& foe, Vec3 force) const {
    if (!isShown || isDuel || followsTarget || force.z <= 0) return force;
    const float left = dot(goal - foe.place(), foe.object()->forward());
    const float enough =
        left <= 0 ? 0 : pushFor(left, foe.roleInfo->drag, secondsFrom(foe.animaInfo().normalizedTime()));
    return {force.x, force.y, std::min(force.z, enough)};
}

void Threat::place(const Enemy& foe) const {
    constexpr Vec3 kAboveGround{0, .08f, 0};
    const bool hasStruck = foe.damagePoints.size() < hits;
    const bool goesAlong = isDuel || (isScripted ? !followsTarget : !lane && hasStruck);
    Vec3 at = lane > 0 ? from : goal;
    if (followsTarget && foe.Target) at = foe.Target->place();
    else if (goesAlong) at = foe.place() - foe.object()->forward() * (isScripted ? lane / 2 : 0);
    sign->object()->setWorldPosition(at + kAboveGround);
    sign->object()->setWorldRotation(goesAlong ? foe.object()->worldRotation() : turn);
}

void Threat::fuse(Enemy& foe, float far, float seconds) {
    end();
    sign = foe.object()->below<Warning>(Hidden::With);
    if (!sign) return;
    // Set before lay, which calls place and so reads them. isScripted keeps the sign with him and
    // stops step from ending it for want of damage points.
    isBegun = isShown = isScripted = true;
    isDuel = followsTarget = sign->follows = false;
    lane = 0;
    sign->angle = 360;
    sign->seconds = seconds;
    lay(foe, far + foe.roleInfo->edge(), 0);
    sign->object()->show();
}

void Threat::step(const Enemy& foe) {
    if (!isBegun) return;
    const bool strikes = foe.state == EnemyStateType::NormalAttack || foe.state == EnemyStateType::Skill ||
                         (foe.state == EnemyStateType::Dead && foe.roleInfo->willDeadBoom);
    if (!strikes || (!isScripted && foe.damagePoints.empty())) end();
    else if (isShown) place(foe);
}

void Threat::end() {
    if (isShown && sign) sign->object()->hide();
    isBegun = isShown = false;
}

bool Threat::spares(const RoleBase& hero) const {
    return standsFirm() && !followsTarget && !sign->covers(hero.place());
}
