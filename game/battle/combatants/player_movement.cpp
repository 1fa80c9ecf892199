// A hero under the stick.
#include "engine/core/animator.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/flow/game_manager.h"

void Player::RunMove(float speed) {
    const Vec3 way = object()->forward() * (speed * pace() * Clock::delta());
    stateType == PlayerStateType::Run ? moveControl->walk(way) : moveControl->move(way);
}

// A thumb that is only held, or wavers, takes back no skill. The keys' next direction is an eighth of a turn away: .77.
static bool differs(Vec2 way, Vec2 from) {
    constexpr float kClearly = .8f;
    return (way - from).length() > kClearly;
}

void Player::SetMove(Vec2 dir) {
    using enum PlayerStateType;
    if (TouchMoveAct) TouchMoveAct(dir);
    if (stateType == Dead || isDead || automatic) return;
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    if (auto camera = CameraManager::getInstance()) dir = camera->wayOf(dir);
    _dir = dir;  // also while he staggers: a stick that is held by then takes back nothing that is pressed after it
    if (stateType == Hurt || isBound()) return;
    Vec3 way{dir.x, 0, dir.y};
    stopWalking();
    moveToarea = false;
    if (differs(dir, wayAtPress)) forgetSkills();
    auto turn = [&](float least) {
        if (angleBetween(object()->forward(), way) > least) object()->setWorldRotation(Quat::look(way));
    };
    switch (stateType) {
        case Show: return;
        case Run:
            Target = {};
            if (willDoSkill) FindNearstEnemy(false);  // it is for whoever comes into reach
            isRun = true;
            return turn(0);
        case PlayerStateType::Skill: {
            const ::Skill& s = skill();
            float time = animaInfo().normalizedTime();
            if (s.canMove && time > s.moveStartAnimapoint && time < s.moveEndAnimapoint) turn(2);
            else willmove = true;
            return;
        }
        case PlayerStateType::Attack: isRun = willmove = true; return;
        default:
            isRun = true;
            willDoSkill = false;
            Target = {};
            turn(0);
            enter(PlayerRun::Instance());
    }
}

void Player::approach() {
    if (willmove && !automatic) isRun = true;
    else startWalking();
    enter(PlayerRun::Instance());
}

// A skill and a stagger let him go when they are over, a blow when it has hit; and whoever fights strikes until he
// wants to go.
float Player::walksAfter(float decides) const {
    const RoleInfo& r = *roleInfo;
    if (stateType == PlayerStateType::Skill)
        return std::max(decides, secondsUntil(r.skills.at(size_t(CurSkill)).playing().animaEnd));
    if (stateType == PlayerStateType::Hurt) return std::max(decides, secondsUntil(1));
    auto takes = [&](size_t blow) {
        const auto& points = r.attacks.at(blow).damagePoints;
        return points.empty() ? 0 : points.back().animaPoint * animator->length("Attack" + std::to_string(blow));
    };
    if (stateType != PlayerStateType::Attack) return decides + takes(0);
    const float hits = damagePoints.empty() ? 0 : secondsUntil(damagePoints.back().animaPoint);
    const float ends = secondsUntil(r.attacks.at(size_t(CurAttack)).animaEnd);
    if (hits >= decides || ends >= decides) return std::max(decides, hits);
    return std::max(decides, ends + takes(size_t(CurAttack + 1) % r.attacks.size()));
}

bool Player::goesToCast() {
    if (!willDoSkill && !skillList.empty()) {  // pressed with another skill, or during it
        CurSkill = skillList[0];
        skillList.clear();
        willDoSkill = true;
    }
    if (!willDoSkill || automatic) return false;
    if (!hasTarget()) FindNearstEnemy(false);
    else if (isAtCrate() && skill().NeedTarget) leaveCrate();
    willDoSkill = hasTarget();
    skillRadius = reachOf(skill());
    if (willDoSkill) approach();
    return willDoSkill;
}

void Player::endSteering() {
    isRun = willmove = false;
    _dir = {};
    TouchMoveAct = {};
    bool isRunning = GameManager::Instance()->gamestate == GameState::GameRun;
    if (!isRunning || stateType != PlayerStateType::Run || autoNav) return;
    constexpr float kFewSteps = 12;  // who has run farther wants to be away
    if (GetTargetDistance(Target) < skillRadius + kFewSteps && goesToCast()) return;
    enter(PlayerIdle::Instance());
    autoAgent->disable();
}
