// A hero under the stick.
#include "engine/core/animator.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/flow/game_manager.h"

void Player::RunMove(float speed) { moveControl->move(object()->forward() * (speed * pace() * Clock::delta())); }

void Player::SetMove(Vec2 dir) {
    using enum PlayerStateType;
    if (TouchMoveAct) TouchMoveAct(dir);
    if (stateType == Hurt || stateType == Dead || isDead || isBound() || automatic) return;
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    if (auto camera = CameraManager::getInstance()) dir = camera->wayOf(dir);
    _dir = dir;
    Vec3 way{dir.x, 0, dir.y};
    stopWalking();
    moveToarea = false;
    skillList.clear();
    auto turn = [&](float least) {
        if (angleBetween(object()->forward(), way) > least) object()->setWorldRotation(Quat::look(way));
    };
    switch (stateType) {
        case Show: return;
        case Run:
            willDoSkill = false;
            Target = {};
            isRun = true;
            return turn(0);
        case PlayerStateType::Skill: {
            const ::Skill& s = skill();
            float time = animaInfo().normalizedTime();
            if (s.canMove && time > s.moveStartAnimapoint && time < s.moveEndAnimapoint) turn(2);
            else willmove = true;
            return;
        }
        case PlayerStateType::Attack:
            isRun = willmove = true;
            willDoSkill = false;
            return;
        default:
            isRun = true;
            Target = {};
            turn(0);
            enter(PlayerRun::Instance());
    }
}

void Player::endSteering() {
    bool isRunning = GameManager::Instance()->gamestate == GameState::GameRun;
    if (isRunning && stateType == PlayerStateType::Run && !autoNav) {
        enter(PlayerIdle::Instance());
        autoAgent->disable();
    }
    isRun = willmove = false;
    _dir = {};
    TouchMoveAct = {};
}
