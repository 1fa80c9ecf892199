// A hero's blows, which follow each other as long as somebody is in reach.
#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/core/mdebug.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"

// A companion may come to help, once in a scene.
static void callCompanion(Player& hero) {
    constexpr float kRest = 30;
    RoleInfo& r = *hero.roleInfo;
    if (!hero.isSteered() || Play::now->isAgainstPlayers() || Play::now->isTutorial()) return;
    auto team = PlayerManager::Instance.get();
    // haveSummon ends the loop, so one pass calls one companion at most. Those who are steered or
    // dead are passed over without a roll.
    for (size_t i = 0; i < team->roleList.size() && !r.haveSummon; i++) {
        auto& other = team->roleList[i];
        if (other->isSteered() || other->isDead) continue;
        constexpr int kFiveInHundred = 49;
        // The numbers 0 to 49 win, about one chance in twenty. Every candidate rolls for himself,
        // and again whenever a blow begins.
        bool comes = Random::until(0, 1000) <= kFiveInHundred;
        if (!comes || r.summonRadioCD <= kRest || Play::now->isSkillShow()) continue;
        r.haveSummon = true;
        r.summonRadioCD = 0;
        team->summonAssistant(int(i));
    }
}

// Runs for each step of the row, not just the first: goOn enters this same state again with a new
// CurAttack.
void PlayerNormalAttack::Enter(Player& hero) {
    RoleInfo& r = *hero.roleInfo;
    hero.PhysicsMov = true;
    hero.curattackTime = Clock::now();
    hero.stateType = PlayerStateType::Attack;
    hero.nochangeState = hero.damagNohurt = false;
    // An older tap is forgotten here, so the one that goOn finds later was made during this blow.
    if (!hero.automatic) hero.moveToarea = false;  // he has come for his foe
    // Needs at least one attack, or the upper bound falls below the lower.
    hero.CurAttack = std::clamp(hero.CurAttack, 0, int(r.attacks.size()) - 1);
    hero.PlayAnimation((r.isTrans ? "TransAttack" : "Attack") + std::to_string(hero.CurAttack));
    callCompanion(hero);
    // A blow can be cut short with points left over. Without this they would fire in the new clip
    // beside its own.
    hero.clearPoints();
    // Past the end of the changed attacks, the points of the common attack are used.
    bool isChanged = r.isTrans && hero.CurAttack < int(r.transAttacks.size());
    const Attack& points = isChanged ? r.transAttacks[size_t(hero.CurAttack)] : hero.attack();
    hero.loadPoints(points);
    append(hero.audioPoints, points.audioPoints);
    if (PlayerManager::movesCamera(hero)) append(hero.cameraeffectPoints, points.cameraEffectPoints);
    if (hero.attack().AtkRot) hero.faceTarget(hero.Target);
    hero.AddForce({});
    hero.stopMove = false;
    hero.curEffectPointShow.clear();
}

static void strikeAround(Player& hero, const AnimaPoint& point) {
    const Attack& a = hero.attack();
    auto level = LevelManger::Instance();
    AttackParam hit{.hurtType = a.hurtType, .damage = a.damage, .attackType = a.attackType};
    if (point.isAncher) {
        hit.forceIsPt = point.forceToPt;
        // A skill hands hero.data on with its hits; a plain blow empties it before the bullets
        // leave.
        hero.data.reset();
        hero.fireBullets(point, hit, a.HurtEffect);
        return;
    }
    bool hasHit = false;
    // A copy, because an enemy that is struck may drop out of the level's list during the loop.
    for (auto& enemy : std::vector(level->LevelEnemys)) {
        if (!enemy || !hero.reaches(enemy->place(), enemy->distanceTo(hero), float(a.damageR), a.damageAngle)) continue;
        hit.force = hero.pushOf(point, enemy->place());
        // |= doesn't stop at the first success, so the others in reach are struck too.
        hasHit |= enemy->ReceiveAttack(hit, &hero, a.HurtEffect);
    }
    // A crate that he aims at takes the blow alone and without a test of reach; otherwise
    // strikeThings gets the radius and angle.
    if (auto crate = hero.Target.as<Crate>()) crate->ReceiveAttack(a.damage);
    else strikeThings(hero, a.damage, float(a.damageR), a.damageAngle);
    if (hasHit && hero.isSteered()) CameraManager::getInstance()->holdForABlink();
}

// The next step of the row, or the first one again.
static void advance(Player& hero) {
    auto& attacks = hero.roleInfo->attacks;
    // With three attacks, 2 is followed by 0. The radius moves along, so later tests of reach use
    // the new step.
    hero.CurAttack = (hero.CurAttack + 1) % int(attacks.size());
    hero.attackRadius = float(attacks[size_t(hero.CurAttack)].attackRadius);
}

static bool isSentAway(const Player& hero) { return hero.moveToarea && !hero.automatic; }  // by a tap

// Decides what follows a blow, the most urgent first: a skill, a place he was sent to, a rest, the
// next blow, a run. A won game leaves just the rest. Each branch that enters a state returns at
// once, so one state is entered per call.
static void goOn(Player& hero) {
    auto& attacks = hero.roleInfo->attacks;
    hero.AtackEndTm = Clock::now();
    const bool isWon = GameManager::Instance()->gamestate == GameState::Win;
    if (!isWon && hero.goesToCast()) return;
    if (!isWon && isSentAway(hero)) {
        hero.Target = {};
        return hero.approach();
    }
    if (isWon || (hero.Target && hero.Target->nochangeState)) return hero.enter(PlayerIdle::Instance());
    if (hero.hasTarget()) {
        if (hero.willDoSkill) return hero.approach();
        // Reach is judged by the radius of the coming step: if that is 3 and the foe stands at 4,
        // he walks up first. CurAttack itself hasn't moved yet.
        int next = (hero.CurAttack + 1) % int(attacks.size());
        hero.attackRadius = float(attacks[size_t(next)].attackRadius);
        if (hero.GetTargetDistance(hero.Target) > hero.attackRadius && !hero.willmove) return hero.approach();
        // The last step can't follow on in this way, and no roll is made for it. Earlier ones
        // depend on NextAttackRate.
        bool follows = hero.CurAttack + 1 < int(attacks.size()) && isLucky(float(hero.attack().NextAttackRate));
        if (follows && !hero.willmove) {
            hero.CurAttack++;
            return hero.enter(PlayerNormalAttack::Instance());
        }
        if (hero.moveToarea || hero.willmove) return hero.enter(PlayerRun::Instance());
        hero.CurAttack = next;
        hero.attackRadius = float(attacks[0].attackRadius);
        return hero.enter(PlayerNormalAttack::Instance());
    }
    if (hero.willmove) {
        MDebug::Log("no target");
        return hero.enter(PlayerRun::Instance());
    }
    // The old target is gone. The row moves on before the distance is tested, so a new foe must be
    // within reach of the next step and not of the one just done.
    hero.FindNearstEnemy(true);
    advance(hero);
    auto enemy = hero.Target.as<Enemy>();
    if (enemy && hero.hasTarget() && !enemy->nochangeState && enemy->distanceTo(hero) < hero.attackRadius)
        return hero.enter(PlayerNormalAttack::Instance());
    PlayerNormalAttack::Instance()->Exit(hero);
}

void PlayerNormalAttack::Execute(Player& hero) {
    if (GameManager::Instance()->gamestate != GameState::GameRun) return hero.enter(PlayerIdle::Instance());
    RoleInfo& r = *hero.roleInfo;
    const Attack& a = hero.attack();
    std::string number = std::to_string(hero.CurAttack);
    // Right after Enter another clip may still be playing. Its time says nothing about this blow
    // and would set off points too early.
    if (!hero.animaInfo().plays("Attack" + number) && !hero.animaInfo().plays("TransAttack" + number)) return;
    float t = hero.animaInfo().normalizedTime();
    // Done once per blow. It stands before the movement points, so a push that is due in the same
    // frame survives.
    if (t > a.stopXZmoveTime && !std::exchange(hero.stopMove, true)) hero.AddForce({});
    hero.stopBeforeTarget();
    // Without a target the force is taken away frame by frame, so he doesn't slide on into
    // nothing.
    if (hero.hasTarget()) hero.DoForceMove(true);
    else hero.AddForce({});
    bool isChanged = r.isTrans && hero.CurAttack < int(r.transAttacks.size());
    hero.animator->speed = (isChanged ? r.transAttacks[size_t(hero.CurAttack)] : a).AnimationSpeedCure.at(t);

    if (auto* point = passed(hero.moveMents, t)) {
        hero.AddForce(point->force);
        dropFirst(hero.moveMents);
    }
    if (passed(hero.rotationPoints, t)) {
        hero.faceTarget(hero.Target);
        dropFirst(hero.rotationPoints);
    }
    playPassedSound(hero, t);
    if (auto* point = passed(hero.damagePoints, t)) {
        AnimaPoint now = *point;  // what is struck may change what he does
        dropFirst(hero.damagePoints);
        strikeAround(hero, now);
        // The strike may have put him into another state, and the rest of this blow must not run
        // on in it.
        if (hero.stateType != PlayerStateType::Attack) return;
    }
    if (auto* point = passed(hero.effectPoints, t)) {
        hero.fireEffects(EffectPoint(*point), {});
        dropFirst(hero.effectPoints);
    }
    if (auto* point = passed(hero.cameraeffectPoints, t)) {
        // Kinds beyond MotionBlurClose aren't played, but their points are dropped all the same;
        // otherwise they would block those behind them.
        if (point->effectType <= SharkType::MotionBlurClose) CameraManager::getInstance()->play(*point);
        dropFirst(hero.cameraeffectPoints);
    }
    // Once he has hit, the rest is only a gesture. A skill doesn't even wait for the hit if that is far off.
    constexpr float kSkillWaits = .2f;
    const bool casts = hero.willDoSkill && !hero.automatic;
    // While hits are left, a pressed skill alone may cut the blow, and those hits are then lost.
    // With the last hit .5 seconds away he breaks off; with .1 he strikes first. Once no hit is
    // left, a move or a tap is enough too.
    const bool isFree = hero.damagePoints.empty()
                            ? casts || hero.willmove || isSentAway(hero)
                            : casts && hero.secondsUntil(hero.damagePoints.back().animaPoint) > kSkillWaits;
    if (t > a.animaEnd || isFree) goOn(hero);
}

void PlayerNormalAttack::Exit(Player& hero) {
    // Execute drives the speed by the attack's curve; without this the idle clip would keep its
    // last value.
    hero.animator->speed = 1;
    hero.enter(PlayerIdle::Instance());
}
