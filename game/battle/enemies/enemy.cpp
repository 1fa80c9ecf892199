/*
 * Carries a foe from being enabled, through his frames, to being disabled. Enabling wipes what the
 * last fight left and lists him with the level, starting builds the state machine, and disabling
 * gives back bars, shape and life. onFrame first deals with fights that don't run, then death,
 * distances, motion, buffs, cooldowns, the state machine and lastly the bars. getDistance refills
 * the table that distanceTo and FindNearstEnemy read, so it has to run before them. The states are
 * entered through enter(), which does nothing until the machine exists.
 */
#include "game/battle/enemies/enemy.h"

#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/bundle_registry.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/hazards/summon_manager.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"

DESCRIBE_TYPE(Enemy, order(-1))

bool Enemy::isPlayersHero() const { return Play::now->isAgainstPlayers() && isBoss() && !roleInfo->isClone; }

// ---- His life -----------------------------------------------------------------------------------------------------

void Enemy::onEnabled() {
    findParts();
    isDead = isGround = isInitAI = isdeadAfterHurt = relive = relived = false;
    isGravity = true;
    willSkill = WillStand = false;
    curattackCD = curskillCD = 0;
    silenttime = fearstime = freezetime = timeStop = paralysistime = dizzytime = nochangeState = damagNohurt = false;
    slowRate = 1;
    buffLists.clear();
    buffRecords.clear();
    push({});
    orignPt = areaTarget = place();
    object()->setLayers(kEnemyLayer);
    if (!isTree() && !roleInfo->isClone) LevelManger::Instance()->AddEnemyInList(this);
    // Before onStarted there is no machine, so no state can be entered here; createStateMachine
    // enters the first one.
    if (!enemyStateMachine) return;
    if (!isPlayersHero()) return enter(EnemyShow::Instance());
    // The buff lists were emptied above, so a rival's standing passives have to be armed again, at
    // the strength that fillAsRival gave them.
    for (auto& skill : Rows<SkillData>(PassiveSkills)) armPassive(*skill, roleInfo->attckNum, false);
}

void Enemy::onStarted() {
    RoleInfo& r = *roleInfo;
    r.angentSpeed = r.runSpeed;
    createStateMachine();
    findBody();
    r.CritHitNum = "yellowHitNum";
    r.DamageNum = "whiteHitNum";
    r.bloodPrefab = isBoss() ? "BossBoold" : "EnemyBoold";
    auto slow = [&] { return makeFrom("Prefab/JianSu", {.parent = object(), .hidden = true}); };
    slowEffect = templateOf(Bundle::effect_prefab, "JianSu", slow, object());
    if (!isBoss() || r.isClone) return;
    if (auto summons = *SummonManager::Instance; summons && LevelManger::Instance()->hasScript(*this))
        summons->begin(*this);
    if (Play::now->isHonourBattle())
        MultiPvpTag =
            makeFrom("Prefab/GuangHuan_hong", {.parent = object()->parent(), .position = object()->position()});
    else bossGuanghuan = makeFrom("Prefab/bossGuanghuan", {.parent = object()});
}

void Enemy::createStateMachine() {
    enemyStateMachine = std::make_unique<RoleStateMachine<Enemy>>(this);
    // The machine must be in place before enter() is called, or the call would be lost. A clone
    // skips the Show state and is ready at once.
    enter(roleInfo->isClone ? static_cast<RoleStateBase<Enemy>*>(EnemyIdleState::Instance()) : EnemyShow::Instance());
}

void Enemy::onDisabled() {
    BuffClear();
    distanceToRole.clear();
    showbloodtimne = -1;
    // Whoever comes back with no life left would be taken for dead in his first running frame, so
    // it is filled up here.
    roleInfo->CurHp = roleInfo->HP;
    // One who died was already unlisted by die(); this catches those who are switched off alive.
    // The level may be gone by now, hence the check.
    if (auto level = LevelManger::Instance()) level->RemoveEnemy(this);
    wearOwnShape();
    Restmaterial();
    hideShown();
    threat.end();
    showBlood(false);
    showBossTag(false);
    Target = {};
    for (auto& part : ski) {
        if (!part) continue;
        stopTweens(part);  // he may come again before they end
        // DeadBlade leaves the parts at alpha 0, and a foe who is used again would be invisible.
        part->tint.a = 1;
        part->flash.a = 0;
    }
}

// ---- A frame ------------------------------------------------------------------------------------------------------

void Enemy::onFrame() {
    using enum EnemyStateType;
    auto game = GameManager::Instance();
    auto fight = game->gamestate;
    auto level = LevelManger::Instance();
    bool runs = fight == GameState::GameRun;
    if (fight == GameState::Loading || !level) return object()->hide();  // who has come as the player left is in town
    threat.step(*this);
    if (roleInfo->isClone && (!runs || (cloneParent && cloneParent->isDead))) return object()->hide();
    // When the fight doesn't run, dying, appearing and StandSkill may still go on to the rest of
    // the frame. Others stop here: their bars go, and a blow or a hurt is broken off into idle.
    if (!runs && state != Dead && state != Show && state != StandSkill) {
        showBlood(false);
        showBossTag(false);
        if (state == NormalAttack || state == Hurt) enter(EnemyIdleState::Instance());
        if (fight == GameState::Win && level->winCamera->active()) object()->hide();
        return;
    }
    if (MultiPvpTag) MultiPvpTag->setWorldPosition({place().x, navY, place().z});
    if (roleInfo->CurHp <= 0 && !roleInfo->isClone && state != Dead) die();  // whatever has taken his life
    clampToGround();
    // An inactive hero is let go here, so that the search at the end of this same frame can find
    // another.
    if (Target && !Target->object()->active()) Target = {};
    if (Target) distance = ::distance(place(), Target->place());
    if (fight == GameState::Win) {
        Target = {};
        if (level->winCamera->active()) return object()->hide();
    }
    getDistance();
    fall();
    if (state != EnemyStateType::Skill && !nochangeState) {
        const bool isThrown = explodeTime > 0 && !roleInfo->neverHurt;
        if (isThrown && state == NormalAttack && threat.standsFirm()) enter(EnemyIdleState::Instance());
        explodeMove();
    }
    if (state != Show && fight != GameState::Pause) {
        BuffUpdate();
        BuffCdUpdate();
    }
    // Buffs stop for a pause only, cooldowns whenever the fight isn't running. One in StandSkill
    // during some other phase thus keeps his buffs moving while his skills wait.
    if (state != Show && runs) cdupdate();
    invincible -= Clock::delta();
    if (isFsmAct) enemyStateMachine->SMUpdate();
    // The state may just have switched him off; then no bar may be shown and no target taken.
    if (!object()->active()) return;
    stepTransformation();
    showLife();
    if (!Target) FindNearstEnemy();
}

void Enemy::cdupdate() {
    float t = Clock::delta();
    playhitsoundCd -= t;
    for (::Skill& skill : roleInfo->skills) skill.curCDtime -= t;
    // This one counts up, while the others run down: AttacckCDjudge, for example, is true once
    // curattackCD is 0 or less.
    escapCD += t;
    curskillCD -= t;
    curattackCD -= t;
    showbloodtimne -= t;
}

void Enemy::endTransformation() {
    using enum EnemyStateType;
    // In other states the call does nothing at all, and he keeps the form he has. From these three
    // he can go to idle without breaking off a skill, a hurt or his death.
    if (state != Idle && state != NormalAttack && state != Run) return;
    RoleInfo& r = *roleInfo;
    wearOwnShape();
    if (!r.robotPrefab.empty()) ResourcePool::Instance()->Spawn(r.robotPrefab, place(), {});
    enter(EnemyIdleState::Instance());
}

int Enemy::getSkillIndex(int skillId) const {
    auto& skills = roleInfo->isTrans ? roleInfo->transSkills : roleInfo->skills;
    for (size_t i = 0; i < skills.size(); i++)
        if (skills[i].skillId == skillId) return int(i);
    // An unknown id gives 0 too, the same as the first skill, and so does an empty list; callers
    // must ask for an id that he has.
    return 0;
}

// ---- Whom he sees -------------------------------------------------------------------------------------------------

float Enemy::distanceTo(const Player& hero) const {
    for (auto& [who, far] : distanceToRole)
        if (who.get() == &hero) return far;
    return kNowhere;
}
float Enemy::targetDistance() const { return Target ? distanceTo(*Target) : kNowhere; }

void Enemy::getDistance() {
    // The gap counts from his edge and not from his middle. With an edge of 2, a hero 6 away over
    // the ground is at 4, and one 1 away is at 0, not at -1. Inactive heroes get an entry as well,
    // at kNowhere.
    float edge = roleInfo->edge();
    distanceToRole.clear();
    auto add = [&](const Ref<Player>& hero) {
        if (!hero) return;
        bool isThere = hero->object()->active();
        distanceToRole.emplace_back(
            hero, isThere ? std::max(0.f, (hero->place() - place()).flat().length() - edge) : kNowhere);
    };
    auto team = PlayerManager::Instance.get();
    for (auto& hero : team->roleList) add(hero);
    add(team->curRadomRole);
    for (auto& clone : team->clones) add(clone);
}

void Enemy::FindNearstEnemy() {
    for (auto& hero : PlayerManager::Instance->roleList) {
        if (!hero || !hero->object()->active()) continue;
        // With no target the first active hero is taken as a start, and later ones must be nearer,
        // alive and free to change state. Heroes at 9, 5 and 7 give 9, then 5, and 7 changes
        // nothing.
        bool isBetter = Target && distanceTo(*hero) < targetDistance() && !hero->isDead && !hero->nochangeState;
        if (!Target || isBetter) Target = hero;
    }
}

// ---- Motion -------------------------------------------------------------------------------------------------------

Ref<RoleBase> Enemy::opponent() const { return Target; }
void Enemy::toIdle() { enter(EnemyIdleState::Instance()); }
void Enemy::AddForce(Vec3 dir, bool IsAtt) {
    // A tree is not pushed by anything. One who is never hurt ignores the push of a blow but still
    // takes other forces.
    if (!isTree() && (!IsAtt || !roleInfo->neverHurt)) push(dir);
}
void Enemy::DoForceMove(bool self) {
    // One who is never hurt moves by force only during his own attack or skill, so a lunge works
    // though blows can't shift him.
    bool isOwn = state == EnemyStateType::Skill || state == EnemyStateType::NormalAttack;
    if (!roleInfo->neverHurt || isOwn) pushOn(self);
}

// ---- What shows over him ------------------------------------------------------------------------------------------

void Enemy::flash() {
    if (state != EnemyStateType::Frozen) flashUp(.12f);
}

// His body fades away.
void Enemy::DeadBlade() {
    Restmaterial();
    // The parts fade for the same time, and the end of a fade hides the whole foe, not just its
    // part.
    for (auto& part : ski)
        if (part) fadeTo(part, 0, .8f).onDone(this, [this] { object()->hide(); });
}

void Enemy::showLife() {
    using enum EnemyStateType;
    RoleInfo& r = *roleInfo;
    if (state == Dead || state == Show) {
        // Against players the bars belong to the rivals' display, and an ordinary foe has none at
        // the top of the screen.
        if (!isBoss() || Play::now->isAgainstPlayers()) return;
        showBossTag(false);
        if (state == Dead && !r.isClone) display()->UpdateBossBoold(0, int(r.HP), r.RoleID);
        return;
    }
    if (Play::now->isAgainstPlayers()) {
        if (!r.isClone) display()->UpdateEnemysBlood(MutilPVPid, r.CurHp, r.HP);
        return;
    }
    // ReceiveAttack sets this time and cdupdate runs it down, so an ordinary foe's bar vanishes
    // some seconds after the last blow.
    showBlood(showbloodtimne > 0);
    if (isBoss() && !r.isClone) showBossTag(true);
}

static bool isFieldSeen() {
    auto camera = CameraManager::getInstance();
    auto level = LevelManger::Instance();
    return !Play::now->isSkillShow() && camera && camera->MainCamera->enabled() && !level->isFilming();
}

void Enemy::openLifeBar() const {
    display()->OpenBossBlood(roleInfo->RoleID);
    tellLife();  // after a revival it is not all
}
void Enemy::tellLife() const {
    const RoleInfo& r = *roleInfo;
    // One with two forms has a bar for each.
    const bool hasForms = LevelManger::Instance()->hasScript(*this) && r.ModelCount >= 1;
    // Each form owns half of the life, drawn as a full bar. With HP 1000, the first form at 800
    // shows 1600 - 1000 = 600, and at 400 it shows 0; the second form at 400 shows 800.
    const float shown = !hasForms ? r.CurHp : r.curModel ? 2 * r.CurHp : std::max(0.f, 2 * r.CurHp - r.HP);
    display()->UpdateBossBoold(int(shown), int(r.HP), r.RoleID);
}

void Enemy::showBlood(bool isshow) {
    RoleInfo& r = *roleInfo;
    if (!isshow || !isFieldSeen() || !overHeads()) {
        if (bloodUI) bloodUI->object()->hide();
        // The bar came from the pool, so it must be forgotten once hidden: the next showing spawns
        // another.
        bloodUI = {};
        return;
    }
    // A boss has his life at the top of the screen instead of over his head, and a boss's clone
    // shows none.
    if (isBoss()) return r.isClone ? void() : tellLife();
    if (!bloodUI) {
        ObjectRef bar = ResourcePool::Instance()->Spawn(r.bloodPrefab, {}, {}, PoolType::Normal, overHeads());
        if (!bar) return;
        bloodUI = bar->get<Slider>();
        bar->get<Follow>()->target = head;
        bar->get<Follow>()->settle();
    }
    // The last blow can take life below 0; the slider then stays at 0.
    bloodUI->set(std::max(0.f, r.CurHp / r.HP));
}

void Enemy::showBossTag(bool isshow) {
    if (!isshow || !isFieldSeen() || !overHeads()) {
        if (bossTag) bossTag->hide();
        bossTag = {};
    } else if (!bossTag) {
        // showLife calls this frame after frame, so a tag is spawned only when he has none. If the
        // pool gives nothing, the next frame tries again.
        bossTag = ResourcePool::Instance()->Spawn("BossBoold", {}, {}, PoolType::Normal, overHeads());
        if (!bossTag) return;
        bossTag->get<Follow>()->target = head;
        bossTag->get<Follow>()->settle();
    }
}
