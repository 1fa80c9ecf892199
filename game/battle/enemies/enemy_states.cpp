#include "game/battle/enemies/enemy_states.h"

#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/world/figure.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "engine/world/particles.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/crates.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/hazards/summon_manager.h"
#include "game/battle/hazards/traps.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/pvp/pvp_manager.h"

static Ref<LevelManger> stage() { return LevelManger::Instance(); }
static bool isFighter(const Enemy& enemy) {
    return enemy.roleInfo->roleType == EnumRoleType::Enemy || enemy.roleInfo->roleType == EnumRoleType::Boss;
}
static void playInForm(Enemy& enemy, const char* plain, const char* changed) {
    const char* state = enemy.roleInfo->isTrans ? changed : plain;
    if (!enemy.animaInfo().plays(state)) enemy.PlayAnimation(state);
}
static void goFor(Enemy& enemy, Vec3 at) {
    if (enemy.autoAgent->enabled()) enemy.autoAgent->walkTo({at.x, enemy.navY, at.z});
}

static RoleStateBase<Enemy>* boundState(const Enemy& enemy) {  // none: he is free
    if (enemy.freezetime || enemy.timeStop) return EnemyFrozen::Instance();
    if (enemy.dizzytime || enemy.paralysistime) return EnemyDizzy::Instance();
    if (enemy.fearstime) return EnemyRunState::Instance();
    return nullptr;
}

constexpr float kReturns = 1000, kPatience = 6;  // a boss on his way to the centre

// ---- Standing: what to do next ------------------------------------------------------------------------------------

void EnemyIdleState::Enter(Enemy& enemy) {
    enemy.nochangeState = enemy.damagNohurt = false;
    enemy.PhysicsMov = enemy.isGravity = true;
    playInForm(enemy, "Idle", "TransIdle");
    enemy.animator->speed = 1;
    enemy.walks(false);
    enemy.state = EnemyStateType::Idle;
    enemy.CurAttack = 0;
}

static void standAsTree(Enemy& enemy) {
    if (enemy.Target && enemy.Target->isDead) enemy.Target = {};
    if (!enemy.Target) return enemy.FindNearstEnemy();
    if (!enemy.AttacckCDjudge() || enemy.targetDistance() >= enemy.attackRadius) return;
    enemy.CurAttack = 0;
    enemy.enter(EnemyNormalAttck::Instance());
}

// He notices nobody until a hero comes near.
static void wakeUp(Enemy& enemy) {
    for (auto& hero : PlayerManager::Instance->present())
        if (distance(hero->place(), enemy.place()) < enemy.roleInfo->viewRadius) enemy.roleInfo->isactive = true;
}

void EnemyIdleState::Execute(Enemy& enemy) {
    RoleInfo& r = *enemy.roleInfo;
    if (!enemy.isGround) return;
    if (r.roleType == EnumRoleType::TreeMonster) return standAsTree(enemy);
    if (!isFighter(enemy) || !stage()->EnemyAct) return;
    if (auto* bound = boundState(enemy)) return enemy.enter(bound);  // a lost fight or a fright has stirred him
    if (!r.isactive) return wakeUp(enemy);
    // The team fell before he had taken his second form: once it stands again, he begins that anew.
    if (enemy.WillStand && r.ModelCount == 2 && !r.curModel) enemy.ai.isReturnCenter = enemy.ai.isChangeModel = true;
    if (enemy.ai.isReturnCenter) {
        enemy.nochangeState = true;
        enemy.escaptime = kReturns;
        enemy.orignPt = stage()->SceneCenter->worldPosition();
        return enemy.enter(EnemyRunState::Instance());
    }
    if (!enemy.AttacckCDjudge() && *PlayerManager::curPlayer) enemy.faceTarget(*PlayerManager::curPlayer);
    if (!enemy.Target) enemy.FindNearstEnemy();
    if (!enemy.Target) return;

    float far = enemy.targetDistance();
    bool isOpen = !enemy.Target->nochangeState;
    if (enemy.SkillCDjudge() && !enemy.willSkill && enemy.choseNextSkill()) enemy.willSkill = true;
    else {
        if (enemy.AttacckCDjudge() && far < enemy.attackRadius && isOpen) {
            enemy.CurAttack = 0;
            return enemy.enter(EnemyNormalAttck::Instance());
        }
        if (far <= enemy.attackRadius) {
            if (enemy.isBoss() && isOpen) enemy.enter(EnemyNormalAttck::Instance());
            return;
        }
    }
    if (far > r.walkRadius) enemy.enter(EnemyRunState::Instance());
    else if (far > r.stopRadius) enemy.enter(EnemyWalkState::Instance());
}

// ---- Coming nearer ------------------------------------------------------------------------------------------------

void EnemyRunState::Enter(Enemy& enemy) {
    enemy.PhysicsMov = true;
    playInForm(enemy, "Run", "TransRun");
    enemy.state = EnemyStateType::Run;
    enemy.animator->speed = 1;
    enemy.walks(!enemy.fearstime);
    bool returns = stage()->hasScript(enemy) && enemy.escaptime > 0 && enemy.ai.isReturnCenter;
    enemy.nochangeState = returns;
    if (!returns) enemy.damagNohurt = false;
    enemy.autoAgent->speed = enemy.roleInfo->runSpeed;
    if (!enemy.fearstime) return;
    enemy.removeice();
    constexpr int kReach = 8;
    enemy.fearChangeTime = 1;
    enemy.areaTarget = enemy.nearby(kReach);
    enemy.object()->faceTo(enemy.areaTarget);
}

void EnemyRunState::Execute(Enemy& enemy) {
    RoleInfo& r = *enemy.roleInfo;
    if (!isFighter(enemy)) return;
    if (!stage()->EnemyAct) return enemy.enter(EnemyIdleState::Instance());
    if (enemy.fearstime) return enemy.flee();
    enemy.autoAgent->speed = r.angentSpeed * enemy.pace();
    if (enemy.escaptime > 0 && enemy.isBoss()) {
        constexpr float kThere = 3;
        enemy.escaptime -= Clock::delta();
        // Heroes in his way can't keep him for ever.
        bool isKept = enemy.ai.isReturnCenter && enemy.escaptime < kReturns - kPatience;
        if (enemy.autoAgent->enabled() && distance(enemy.place(), enemy.orignPt) > kThere && !isKept)
            return goFor(enemy, enemy.orignPt);
        enemy.escaptime = -1;
        enemy.nochangeState = false;
        if (!enemy.ai.isReturnCenter || !enemy.autoAgent->enabled()) return;
        if (!enemy.ai.isChangeModel) return enemy.enter(BossStandSkillState::Instance());
        if (auto summons = *SummonManager::Instance) summons->bossInCenter();
        enemy.castInCentre();
        enemy.WillStand = true;
        return;
    }
    if (!enemy.Target) return;
    enemy.animator->speed = enemy.pace();
    if (enemy.targetDistance() < r.walkRadius) return enemy.enter(EnemyWalkState::Instance());
    goFor(enemy, enemy.Target->place());
}

void EnemyWalkState::Enter(Enemy& enemy) {
    enemy.PhysicsMov = enemy.isGravity = true;
    playInForm(enemy, "Walk", "TransRun");
    enemy.state = EnemyStateType::Walk;
    enemy.nochangeState = enemy.damagNohurt = false;
    enemy.walks(true);
    enemy.autoAgent->speed = enemy.roleInfo->walkSpeed;
}

void EnemyWalkState::Execute(Enemy& enemy) {
    if (!isFighter(enemy)) return;
    if (!stage()->EnemyAct) return enemy.enter(EnemyIdleState::Instance());
    if (!enemy.Target) return;
    enemy.animator->speed = enemy.pace();
    enemy.autoAgent->speed = enemy.roleInfo->walkSpeed * enemy.pace();
    float far = enemy.targetDistance();
    if (enemy.willSkill) {
        if (far < enemy.skillRadius && !enemy.silenttime) return enemy.enter(EnemySkill::Instance());
        if (far <= enemy.skillRadius) return;
    } else {
        if (enemy.AttacckCDjudge() && far < enemy.attackRadius) {
            enemy.walks(false);
            return enemy.enter(EnemyNormalAttck::Instance());
        }
        if (far <= enemy.roleInfo->stopRadius) return enemy.enter(EnemyIdleState::Instance());
        if (far <= enemy.attackRadius) return enemy.enter(EnemyIdleState::Instance());
        if (!enemy.autoAgent->enabled()) enemy.walks(true);
    }
    goFor(enemy, enemy.Target->place());
}

// Dashes about below the ground, once in his life.
constexpr float kDash = 40;
void EnemyPatrol::Enter(Enemy& enemy) {
    constexpr int kReach = 40;
    enemy.PlayAnimation("UnderGroundRun");
    enemy.walks(true);
    enemy.autoAgent->speed = kDash;
    enemy.nochangeState = true;
    enemy.areaTarget = enemy.nearby(kReach);
    enemy.state = EnemyStateType::Patrol;
    if (enemy.roleInfo->patrolEffect) enemy.roleInfo->patrolEffect->show();
}
void EnemyPatrol::Execute(Enemy& enemy) {
    constexpr int kReach = 40;
    RoleInfo& r = *enemy.roleInfo;
    goFor(enemy, enemy.areaTarget);
    if (r.patroltime > 0) {
        r.patroltime -= Clock::delta();
        if (r.patrolCd > 0) r.patrolCd -= Clock::delta();
        else if (enemy.Target) {
            enemy.areaTarget = enemy.Target->nearby(kReach);
            r.patrolCd = 1;
        }
        return;
    }
    if (!enemy.Target) return;
    enemy.areaTarget = enemy.Target->place();
    constexpr float kSlows = 3;  // or he would circle around who walks, for ever
    const float far = distance(enemy.areaTarget, enemy.place());
    enemy.autoAgent->speed = std::clamp(far * kSlows, r.runSpeed, kDash);
    bool hasSkill = enemy.CurSkill < int(r.skills.size());
    if (far >= (hasSkill ? float(enemy.skill().skillRadius) : enemy.attackRadius)) return;
    enemy.enter(hasSkill ? static_cast<RoleStateBase<Enemy>*>(EnemySkill::Instance()) : EnemyIdleState::Instance());
}
void EnemyPatrol::StateExitSth(Enemy& enemy) {
    if (enemy.roleInfo->patrolEffect) enemy.roleInfo->patrolEffect->hide();
}

// ---- Entering -----------------------------------------------------------------------------------------------------

void EnemyShow::Enter(Enemy& enemy) {
    if (enemy.roleInfo->isClone) {
        stage()->RemoveEnemy(&enemy);
        return enemy.enter(EnemyIdleState::Instance());
    }
    enemy.state = EnemyStateType::Show;
    enemy.walks(false);
    enemy.PlayAnimation("Show");
    enemy.effectPoints = enemy.roleInfo->showEffects;
    enemy.navY = groundHeight();
    enemy.animator->speed = 1;
    if (enemy.isBoss() && stage()->filmsBosses()) stage()->curboss = &enemy;
}
void EnemyShow::Execute(Enemy& enemy) {
    enemy.roleInfo->isactive = false;
    if (enemy.hasPlayed("Show")) {
        if (enemy.isBoss() && !Play::now->isAgainstPlayers() && !enemy.roleInfo->isClone) enemy.openLifeBar();
        enemy.enter(enemy.roleInfo->ispatrol ? static_cast<RoleStateBase<Enemy>*>(EnemyPatrol::Instance())
                                             : EnemyIdleState::Instance());
    } else if (auto* point = passed(enemy.effectPoints, enemy.animaInfo().normalizedTime())) {
        EffectPoint now = *point;
        dropFirst(enemy.effectPoints);
        if (GameManager::Instance()->Quilty == GameQuilty::Low) now.effectIns.clear();
        enemy.fireEffects(now, {});
    }
}

// ---- Stunned and frozen -------------------------------------------------------------------------------------------

void EnemyDizzy::Enter(Enemy& enemy) {
    enemy.walks(false);
    enemy.state = EnemyStateType::Dizzy;
    enemy.isGravity = true;
    enemy.PlayAnimation("Dizzy");
    enemy.hideShown();
    enemy.restoreHidden();
}
void EnemyDizzy::Execute(Enemy& enemy) {
    if (!enemy.dizzytime && !enemy.paralysistime) enemy.enter(EnemyIdleState::Instance());
}

void EnemyFrozen::Enter(Enemy& enemy) {
    enemy.walks(false);
    enemy.animator->speed = 0;
    enemy.isGravity = true;
    if (enemy.timeStop) enemy.timestopMaterial();
    else enemy.iceMaterial();
    enemy.state = EnemyStateType::Frozen;
    enemy.hideShown();
    enemy.restoreHidden();
}
void EnemyFrozen::Execute(Enemy& enemy) {
    if (enemy.freezetime || enemy.timeStop) return;
    auto* bound = boundState(enemy);  // who is dazed still looks frozen
    enemy.enter(bound ? bound : EnemyIdleState::Instance());
}

// ---- Struck -------------------------------------------------------------------------------------------------------

void EnemyHurt::Enter(Enemy& enemy) {
    enemy.PhysicsMov = enemy.isGravity = true;
    enemy.walks(false);
    enemy.animator->speed = 1;
    enemy.state = EnemyStateType::Hurt;
    enemy.PlayAnimation(enemy.roleInfo->isTrans ? "TransNormalHurt" : "NormalHurt");
    enemy.hideShown();
    enemy.restoreHidden();
}
void EnemyHurt::Execute(Enemy& enemy) {
    if (!isFighter(enemy)) return;
    enemy.DoForceMove(false);
    if (enemy.animaInfo().normalizedTime() <= 1) return;
    if (enemy.roleInfo->CurHp <= 0 || enemy.isdeadAfterHurt) {
        stage()->RemoveEnemy(&enemy);
        enemy.isDead = true;
        return enemy.enter(EnemyDead::Instance());
    }
    if (auto* bound = boundState(enemy)) return enemy.enter(bound);
    constexpr float kEscapes = 15;
    if (enemy.isBoss() && enemy.escapCD > 0 && isLucky(kEscapes)) {
        ObjectRef shelter = PvPManager::shelter();
        enemy.escaptime = 5;
        enemy.escapCD = shelter ? -5 : -15;
        if (shelter) enemy.orignPt = shelter->worldPosition();
        return enemy.enter(EnemyRunState::Instance());
    }
    enemy.enter(EnemyIdleState::Instance());
}

// ---- Fallen -------------------------------------------------------------------------------------------------------

// Time goes slowly then: he falls faster than others, not far, and the camera comes to him.
static void fallInView(Enemy& boss) {
    constexpr float kFaster = 6, kFarthest = 10;
    boss.animator->speed = kFaster;
    boss.push(boss.forceDir.normalized() * std::min(boss.curForceZ, kFarthest));
    if (auto camera = CameraManager::getInstance()) camera->showFall(&boss);
}

// With the last boss of a stage all others are gone, and it is won.
static void fellLastBoss(Enemy& boss) {
    display()->UpdateBossBoold(0, int(boss.roleInfo->HP), boss.roleInfo->RoleID);
    boss.showBossTag(false);
    fallInView(boss);
    for (auto& other : std::exchange(stage()->LevelEnemys, {}))
        if (other && other.get() != &boss) other->object()->hide();
    stage()->GameWin();
}

// Bosses without a body like the heroes' have a fall of their own.
static const char* fallOf(const Enemy& enemy) {
    constexpr const char* kBossFalls = "BossDead";
    return enemy.isBoss() && enemy.animator->has(kBossFalls) ? kBossFalls : "Dead";
}

static void leaveDust(Enemy& enemy) {
    constexpr float kUsual = 5;  // the height that the boss's burst is made for
    const bool isGreat = enemy.isBoss() && !enemy.roleInfo->isClone && !Play::now->isAgainstPlayers();
    const std::string effect = isGreat ? "bossFalls" : enemy.roleInfo->deadEffect;
    ObjectRef dust = effect.empty() ? ObjectRef() : ResourcePool::Instance()->Spawn(effect, enemy.place(), {});
    auto figure = enemy.object()->below<Figure>();
    if (isGreat && dust && figure) {
        const float size = std::max(1.f, figure->height() / kUsual);
        dust->setScale({size, size, size});
        dust->get<Particles>()->unscaled = true;  // the last one falls in slow motion
    }
    playMoment(effect);
}

// Common foes fade as they fall. Bosses and who explodes are seen to the end.
static bool fadesAway(const Enemy& enemy) { return !enemy.isBoss() && !enemy.roleInfo->willDeadBoom; }

void EnemyDead::Enter(Enemy& enemy) {
    if (Play::now->isAgainstPlayers()) display()->UpdateEnemysBlood(enemy.MutilPVPid, 0, enemy.roleInfo->HP);
    enemy.hideShown();
    enemy.restoreHidden();
    enemy.autoAgent->disable();
    enemy.obstacle->disable();
    enemy.showBlood(false);
    enemy.PlayAnimation(fallOf(enemy));
    playMoment("fall");
    enemy.animator->speed = 1;
    enemy.object()->setLayers(kGhostLayer);
    enemy.state = EnemyStateType::Dead;
    enemy.relive = enemy.freezetime = enemy.timeStop = false;
    for (auto& skill : enemy.PassiveSkills)
        if (skill->ConditionID == SkillConditionID::复活 && enemy.isBoss() && !std::exchange(enemy.relived, true)) {
            enemy.relive = true;
            stage()->AddEnemyInList(&enemy);
        }
    enemy.BuffClear();
    enemy.Restmaterial();
    if (enemy.roleInfo->willDeadBoom) {
        constexpr float kFuse = .75f;
        enemy.animator->speed = enemy.animator->length(fallOf(enemy)) / kFuse;
        enemy.threat.fuse(enemy, enemy.roleInfo->boomRadius, kFuse);
    }
    if (fadesAway(enemy)) {
        leaveDust(enemy);
        enemy.DeadBlade();
    }
    if (!enemy.isBoss() || enemy.relive || enemy.roleInfo->isClone) return;
    if (--stage()->bossCout < 1 && stage()->levelType == LevelType::KillBoss) fellLastBoss(enemy);
}

static void explodeBody(Enemy& enemy) {
    RoleInfo& r = *enemy.roleInfo;
    auto hero = *PlayerManager::curPlayer;
    if (!r.willDeadBoom || r.attacks.empty() || !hero || enemy.distanceTo(*hero) >= r.boomRadius) return;
    hero->ReceiveAttack({.damage = r.attacks[0].damage * r.damageBase / 100}, {});
}

static void leaveTreasure(Enemy& boss) {
    if (Play::now->isPatrol()) {
        constexpr int kCoins = 10;
        dropCoins(boss.place(), kCoins);
        dropBox(boss.place(), stage()->getLevelDrop());
        Play::now->bossGold += boss.roleInfo->money;
        display()->UpdateGuardGold(Play::now->bossGold);
    }
    display()->CloseBossBlood(boss.roleInfo->RoleID);
}

void EnemyDead::Execute(Enemy& enemy) {
    RoleInfo& r = *enemy.roleInfo;
    enemy.DoForceMove(false);
    if (fadesAway(enemy) || !enemy.hasPlayed(fallOf(enemy))) return;
    if (std::exchange(enemy.relive, false)) {
        r.CurHp = r.HP;
        enemy.isDead = false;
        enemy.object()->setLayers(kEnemyLayer);
        return enemy.enter(EnemyIdleState::Instance());
    }
    leaveDust(enemy);
    if (enemy.isPlayersHero()) return PvPManager::Instance->fell(enemy);
    if (enemy.isBoss() && !r.isClone) leaveTreasure(enemy);
    else explodeBody(enemy);
    enemy.object()->hide();
}

// ---- Trees --------------------------------------------------------------------------------------------------------

DESCRIBE_TYPE(TreeMonster)

void TreeSleep::Enter(Enemy& enemy) { enemy.animator->speed = 0; }
void TreeSleep::Execute(Enemy& enemy) {
    if (!enemy.Target) return enemy.FindNearstEnemy();
    if (enemy.targetDistance() < enemy.roleInfo->viewRadius) enemy.enter(EnemyShow::Instance());
}
void TreeMonster::onStarted() {
    findParts();
    findBody();
    RoleInfo& r = *roleInfo;
    r.HP = r.CurHp = invincible = 1;  // it stays where it grows, whatever strikes it
    for (Attack& attack : r.attacks) attack.damage = foesAttack() * r.damageBase / 100;
    attackRadius = r.attacks.at(0).attackRadius;
    animator->setMove("Show", {"Shout"});
    enemyStateMachine = std::make_unique<RoleStateMachine<Enemy>>(this);
    enter(TreeSleep::Instance());
}
void TreeMonster::onFrame() {
    if (GameManager::Instance()->gamestate != GameState::GameRun) return;
    isGround = true;
    threat.step(*this);
    getDistance();
    curattackCD -= Clock::delta();
    enemyStateMachine->SMUpdate();
}
