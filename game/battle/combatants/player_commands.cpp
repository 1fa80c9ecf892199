// What the player and the auto fight tell a hero. A command only says what he wants: his states do it.
#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/screen/input.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/const_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/stages/guide_manager.h"

static bool isRunning() { return GameManager::Instance()->gamestate == GameState::GameRun; }
static bool isStickHeld() {
    auto input = *MyJoystickManager::Instance;
    return input && input->joystick && input->joystick->isTouched;
}

bool Player::isSteering() const { return steersByKeys || isStickHeld(); }

void Player::startWalking() {
    autoNav = true;
    walks(true);
}
void Player::stopWalking() {
    autoNav = false;
    autoAgent->disable();
}

// ---- Strike -------------------------------------------------------------------------------------------------------

void Player::SetAttack() {
    using enum PlayerStateType;
    constexpr double kPause = .5;                 // after a row of blows
    if (stateType == Attack) moveToarea = false;  // he stays after all
    if (stateType == Dead || isDead || Clock::now() - AtackEndTm < kPause) return;
    if (isBound()) return;
    if (auto guide = *GuideManager::Instance) guide->heard(0);  // the fight may have waited for it
    if (!isRunning()) return;
    if (stateType != Idle && !(stateType == Run && !autoAgent->enabled())) return;
    if (stateType == Run) Target = {};  // a skill that waits for its target follows this blow
    else willDoSkill = false;
    attackRadius = float(roleInfo->attacks.at(0).attackRadius);
    if (!hasTarget()) {
        FindNearstEnemy(true);
        if (!Target) {
            FindNearsArea();
            if (!moveToarea) return;
            startWalking();
            return enter(PlayerRun::Instance());
        }
        if (isSteering()) {
            if (GetTargetDistance(Target) >= attackRadius) return;
            CurAttack = 0;
            stopWalking();
            return enter(PlayerNormalAttack::Instance());
        }
    }
    // Who stands near strikes in this very frame; else he runs there first.
    CurAttack = 0;
    if (GetTargetDistance(Target) < attackRadius) {
        stopWalking();
        return enter(PlayerNormalAttack::Instance());
    }
    startWalking();
    enter(PlayerRun::Instance());
}

float Player::reachOf(const ::Skill& s) {
    constexpr float kAnywhere = 1e9f;
    return s.NeedTarget ? float(s.skillRadius) : kAnywhere;
}

void Player::SetSkill(int m, bool isTest) {
    using enum PlayerStateType;
    if (stateType == Dead || isDead) return;
    int slot = isTest ? m : findSkill(m);
    if (slot < 0 || slot >= int(roleInfo->skills.size())) return;
    ::Skill& s = roleInfo->skills[size_t(slot)];
    if ((s.curCDtime > 0 && !s.isReady()) || isBound() || silenttime) return;
    if (auto guide = *GuideManager::Instance) guide->heard(slot + 1);
    if (!isRunning()) return;
    skillRadius = reachOf(s);
    wayAtPress = _dir;
    const bool isSecond = willDoSkill && CurSkill != slot && !automatic;  // he does one after the other
    if (stateType == Idle || stateType == Run) {
        if (isSecond) skillList = {CurSkill};
        if (s.NeedTarget) {
            FindNearstEnemy(true);
            if (isAtCrate()) leaveCrate();
            if (!Target) return;
            if (GetTargetDistance(Target) >= skillRadius) {
                willDoSkill = true;
                CurSkill = slot;
                if (isSteering()) return;  // it is for whoever comes into reach
                startWalking();
                return enter(PlayerRun::Instance());
            }
        }
        CurSkill = slot;
        willDoSkill = false;
        stopWalking();
        enter(PlayerSkill::Instance());
    } else if (stateType == Attack || stateType == Hurt) {
        if (stateType == Attack) {
            auto level = LevelManger::Instance();
            const bool isAlone = level->LevelEnemys.empty() && level->Nonlivings.empty();
            if (s.NeedTarget && isAlone) return;  // he goes on with his crate
            if (!Target) FindNearstEnemy(true);
            if (!Target) return;
        }
        moveToarea = false;  // he casts instead
        if (isSecond) return void(skillList = {slot});
        willDoSkill = true;
        CurSkill = slot;
    } else if (stateType == PlayerStateType::Skill) {
        skillList.clear();
        if (s.curCDtime <= 0 && !automatic) skillList.push_back(slot);
    }
}

// Skills aren't wasted on crates.
bool Player::isAtCrate() const { return hasTarget() && Target->roleInfo->roleType == EnumRoleType::Box; }
void Player::leaveCrate() {
    Target = {};
    FindNearstEnemy(false);
}

void Player::SetAssistant() {
    automatic = isAssistant = willDoSkill = true;
    if (!curSkills.empty()) CurSkill = getSkillIndex(Random::of(curSkills));
    enter(PlayerIdle::Instance());
}

// ---- Walk ---------------------------------------------------------------------------------------------------------

// Taps on the ground and on foes. Who strikes hears only new ones, and follows when he has hit: as with the stick, or
// no sign of danger could be left before his foe has fallen.
void Player::ClickMove() {
    using enum PlayerStateType;
    if (stateType == Dead || isDead || !isRunning() || freezetime || fearstime || paralysistime || dizzytime ||
        automatic)
        return;
    if (!Pointer::held() || Pointer::overWidget()) return;
    const bool strikes = stateType == Attack;
    if (stateType == PlayerStateType::Skill || (strikes && !Pointer::pressed())) return;
    Ray ray = Camera::main()->rayThrough(Pointer::place());
    auto hit = physics().ray(ray.from, ray.way, Physics::kUnlimited, onLayer(kEnemyLayer) | onLayer(kFloorLayer));
    if (!hit) return;

    auto level = LevelManger::Instance();
    constexpr float kNearFoe = 10, kStep = 2, kNearCrate = 20, kMarkHeight = .5f;
    auto isMeant = [&](Vec3 at) {  // the ground near a foe means him, unless the tap leads away from there
        return distance(at, hit->point) < std::min(distance(at, place()) + kStep, kNearFoe);
    };
    Ref<RoleBase> chosen;
    if (hit->owner && hit->owner->tag == "Enemy") chosen = hit->owner->get<Enemy>();
    if (!chosen && strikes && hasTarget() && isMeant(Target->place())) chosen = Target;
    for (auto& enemy : level->LevelEnemys)
        if (!chosen && isMeant(enemy->place())) chosen = enemy;
    for (auto& crate : level->boxs) {
        const float far = distance(crate->place(), hit->point);
        if (chosen || strikes || far >= std::min(distance(crate->place(), place()) + kStep, kNearCrate)) continue;
        chosen = !hasTarget() || far < GetTargetDistance(Target) ? crate : Target;
    }
    Vec3 mark = chosen ? chosen->place() : hit->point;
    clickShow->setWorldPosition(mark + Vec3{0, kMarkHeight, 0});
    clickShow->show();
    moveToarea = !chosen;
    if (!chosen) areaTarget = hit->point;
    if (strikes) return chosen ? void(Target = chosen) : forgetSkills();
    Target = chosen;
    if (chosen) attackRadius = float(roleInfo->attacks.at(0).attackRadius);
    else object()->faceTo(areaTarget);
    startWalking();
    if (stateType != Run) enter(PlayerRun::Instance());
}

// Held, they go on like the button.
void Player::strikeByKeys() {
    auto buttons = *MyJoystickManager::Instance;
    if (buttons && buttons->Attack && !buttons->Attack->active()) return;  // he is yet to learn it
    const bool isPressed = Keys::pressed("j") || Keys::pressed("space");
    const bool isHeld =
        (Keys::held("j") || Keys::held("space")) && Clock::now() - struckByKeys >= MyJoystickManager::kAgain;
    if (!isPressed && !isHeld) return;
    if (isPressed) MyJoystickManager::donwTime = float(Clock::now());
    struckByKeys = Clock::now();
    SetAttack();
}

void Player::getKey() {
    if (!Clock::scale()) return;  // the keys are for what has stopped it
    strikeByKeys();
    if (auto buttons = *MyJoystickManager::Instance) buttons->pressByKeys();

    auto held = [](const char* letter, const char* arrow) { return float(Keys::held(letter) || Keys::held(arrow)); };
    Vec2 way{held("d", "right") - held("a", "left"), held("w", "up") - held("s", "down")};
    if (way != Vec2{}) SetMove(way / way.length());
    else if (std::exchange(steersByKeys, false) && !isStickHeld()) endSteering();
    steersByKeys = way != Vec2{};
}

// ---- Whom, and where to -------------------------------------------------------------------------------------------

void Player::FindNearstEnemy(bool addbox) {
    auto level = LevelManger::Instance();
    auto& enemies = level->LevelEnemys;
    auto far = [&](const Ref<Enemy>& enemy) { return enemy->distanceTo(*this); };
    Ref<Enemy> nearest;
    if (!hasTarget()) Target = {};
    if (isRandomRole && roleInfo->isClone) {
        if (!enemies.empty()) Target = Random::of(enemies);
        return;
    }
    auto isBusy = [](const Ref<Enemy>& enemy) {  // nobody reaches him now
        return enemy->nochangeState || enemy->state == EnemyStateType::Show || enemy->state == EnemyStateType::Patrol;
    };
    for (auto& enemy : enemies)
        if (!nearest || (!isBusy(enemy) && (isBusy(nearest) || far(enemy) < far(nearest)))) nearest = enemy;
    if (nearest) Target = nearest;
    if (isRandomRole) {
        if (nearest && nearest->distanceTo(*PlayerManager::curPlayer.get()) > ConstData::RandomRoleFindRadius)
            Target = {};
        return;
    }
    if (!addbox) return;
    constexpr float kCrates = 20, kThings = 1000;
    auto isNearer = [&](Vec3 at) { return !Target || distance(at, place()) < distance(Target->place(), place()); };
    for (auto& crate : level->boxs)
        if (distance(crate->place(), place()) < kCrates && isNearer(crate->place())) Target = crate;
    for (auto& thing : level->Nonlivings)
        if (distance(thing->place(), place()) < kThings && (isNearer(thing->place()) || Target->nochangeState))
            Target = thing;
}

// With nobody left he goes to the way out, to where the next foes wait, or to whom he accompanies.
void Player::FindNearsArea() {
    auto level = LevelManger::Instance();
    if (Play::now->isAgainstPlayers()) return;
    auto goTo = [&](Vec3 at) {
        areaTarget = {at.x, navY, at.z};
        moveToarea = true;
    };
    if (isRandomRole) {
        Vec3 leader = PlayerManager::curPlayer->place();
        if (distance(leader, place()) > ConstData::RandomRoleToPlayer) goTo(leader);
        return;
    }
    auto area = level->curArea;
    if (area && area->TransDoor && level->CtEnd) goTo(area->TransDoor->worldPosition());
    else if (area && area->trgBox) goTo(area->trgBox->worldPosition());
    else moveToarea = false;
}
