#include "game/battle/combatants/player_states.h"
#include "game/battle/fight_display.h"
#include "game/battle/skills/skill_data.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/core/animator.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "engine/world/strokes.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/effect_audio_manager.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/effects/ground_marks.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/hazards/traps.h"
#include "game/battle/resource_pool.h"
#include "game/core/const_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/pvp/multi_pvp_manager.h"
#include "game/pvp/pvp_manager.h"

static GameState& fightState() { return GameManager::Instance()->gamestate; }
static Ref<LevelManger> fightLevel() { return LevelManger::Instance(); }
static std::string inForm(const Player& hero, const char* state) {
    return std::string(hero.roleInfo->isTrans ? "Trans" : "") + state;
}
static void calmCamera(const Player& hero) {
    if (hero.isSteered()) CameraManager::getInstance()->closeAll();
}

// ---- Entering -----------------------------------------------------------------------------------------------------

void PlayerShow::Enter(Player& hero) {
    hero.stateType = PlayerStateType::Show;
    hero.PlayAnimation("Show");
    hero.effectPoints = hero.roleInfo->showEffects;
    if (hero.isSteered()) display()->conceal();  // at once: the buttons come when he can be steered
}

void PlayerShow::Execute(Player& hero) {
    if (!hero.hasPlayed("Show")) {
        if (auto* point = passed(hero.effectPoints, hero.animaInfo().normalizedTime())) {
            if (GameManager::Instance()->Quilty != GameQuilty::Low) hero.fireEffects(EffectPoint(*point), {});
            dropFirst(hero.effectPoints);
        }
        return;
    }
    if (!hero.isSteered()) {
        if (Play::now->isAgainstPlayers()) return hero.enter(PlayerIdle::Instance());
        hero.automatic = true;
        return hero.object()->hide();  // until he is called
    }
    auto team = PlayerManager::Instance.get();
    hero.enter(PlayerIdle::Instance());
    if (!Play::now->isAgainstPlayers()) {
        fightState() = GameState::GameRun;
        team->RandomRoleEnter(true);
    }
    display()->appear();
    if (Play::now->isAgainstPlayers()) return;
    for (auto& other : team->roleList)
        if (!other->isSteered()) {
            other->automatic = true;
            other->object()->hide();
        }
}

// ---- Standing -----------------------------------------------------------------------------------------------------

void PlayerIdle::Enter(Player& hero) {
    hero.nochangeState = hero.damagNohurt = false;
    hero.PhysicsMov = hero.isGravity = true;
    hero.stateType = PlayerStateType::Idle;
    hero.autoAgent->disable();
    hero.SetFsmAct();
    hero.animator->speed = 1;
    if (!hero.automatic) {  // who stands there doesn't run off for what was pressed long ago
        hero.forgetSkills();
        hero.moveToarea = false;
    }
    if (!hero.roleInfo->attacks.empty()) hero.attackRadius = float(hero.roleInfo->attacks[0].attackRadius);
    if (hero.isSteered()) CameraManager::getInstance()->closeScenes();
    std::string state = inForm(hero, "Idle");
    if (!hero.animaInfo().plays(state)) hero.PlayAnimation(state);
}

// All stand up for the last picture.
static void arrangeVictory(Player& hero) {
    auto level = fightLevel();
    for (auto& warning : level->object()->allBelow<Warning>(Hidden::With)) warning->object()->hide();
    clearTraps(*level->object());
    ResourcePool::Instance()->clearField();  // nothing strikes or flies any more
    std::vector<ObjectRef> sides{level->RoleLeft, level->RoleRight};
    auto put = [](Player& who, ObjectRef at) {
        who.object()->setWorldPosition(at->worldPosition());
        who.object()->setWorldRotation(at->worldRotation());
    };
    size_t side = 0;
    constexpr float kLater = .4f;  // each of them, or they would look like copies
    for (auto& other : PlayerManager::Instance->roleList) {
        if (other->MultiPvpTag) other->MultiPvpTag->hide();
        other->object()->show();
        other->BuffClear();
        if (!other->isSteered() && side < sides.size()) {
            put(*other, sides[side++]);
            other->animator->setMove("Win", {"Win", 1, side == 1});
            other->animator->play("Win", 1 - kLater * float(side));
        }
    }
    put(hero, level->RoleFront);
    level->winCamera->setWorldPosition(hero.place());
    level->winCamera->setWorldRotation(hero.object()->worldRotation());
    level->winCamera->show();
    if (auto painter = *DecalPainter::Instance) painter->DecalsParent->hide();  // the winners stand on clean ground
    level->winCamera->below<Camera>()->layers =
        onLayer(0) | onLayer(kPlayerLayer) | onLayer(kWallLayer) | onLayer(kFloorLayer) | onLayer(kGlowLayer);
    CameraManager::getInstance()->MainCamera->disable();
    level->cameraAnima = level->winCamera->below<Animator>();
    display()->leave();
    hero.enter(PlayerWin::Instance());
    PlayerManager::willShow = true;
}

void PlayerIdle::Execute(Player& hero) {
    if (fightState() == GameState::Win && fightLevel()->showCamera) {
        if (hero.isSteered()) arrangeVictory(hero);
        return;
    }
    if (!hero.automatic) return void(hero.autoNav = false);
    if (fightState() != GameState::GameRun) return;
    hero.FindNearstEnemy(false);
    if (!hero.hasTarget()) {
        hero.FindNearsArea();
        if (!hero.moveToarea) return;
    } else if (auto enemy = hero.Target.as<Enemy>(); enemy && enemy->state == EnemyStateType::Show) return;
    hero.startWalking();
    hero.enter(PlayerRun::Instance());
}

// ---- Running ------------------------------------------------------------------------------------------------------

void PlayerRun::Enter(Player& hero) {
    hero.PhysicsMov = true;
    hero.nochangeState = hero.damagNohurt = false;
    hero.isGravity = true;
    if (hero.isSteered()) {
        if (fightState() == GameState::GameRun) CameraManager::getInstance()->TimeRest();
        CameraManager::getInstance()->closeScenes();
        if (hero.fearstime) calmCamera(hero);
    }
    hero.restoreHidden();
    hero.hideShown();
    hero.PlayAnimation(hero.roleInfo->isTrans ? "TransRun" : hero.autoNav ? "Rush" : "Run");
    hero.animator->speed = 1;
    hero.stateType = PlayerStateType::Run;
    if (!hero.fearstime) return;
    constexpr int kReach = 8;
    hero.fearChangeTime = 1;
    hero.areaTarget = hero.nearby(kReach);
    hero.object()->faceTo(hero.areaTarget);
}

static Vec3 onGround(const RoleBase& role, Vec3 at) { return {at.x, role.navY, at.z}; }

// Also while he goes where the stick points.
static bool castsInReach(Player& hero) {
    if (!hero.willDoSkill || !hero.hasTarget() || hero.GetTargetDistance(hero.Target) >= hero.skillRadius) return false;
    hero.stopWalking();
    hero.enter(PlayerSkill::Instance());
    return true;
}

// To a foe until he is in reach, or to a place.
static void travel(Player& hero) {
    if (hero.hasTarget()) {
        hero.autoAgent->walkTo(onGround(hero, hero.Target->place()));
        float far = hero.GetTargetDistance(hero.Target);
        if (hero.willDoSkill) return;
        constexpr double kSameRow = .5;  // the next blow of a row may follow so late
        if (Clock::now() - hero.curattackTime > kSameRow) {
            hero.CurAttack = 0;
            hero.attackRadius = float(hero.roleInfo->attacks.at(0).attackRadius);
        }
        if (far >= hero.attackRadius) return;
        hero.stopWalking();
        return hero.enter(PlayerNormalAttack::Instance());
    }
    constexpr float kThere = 2;
    if (!hero.moveToarea) return hero.enter(PlayerIdle::Instance());
    if ((hero.areaTarget - hero.place()).flat().length() < kThere) {
        hero.moveToarea = false;
        return hero.enter(PlayerIdle::Instance());
    }
    if (!hero.autoAgent->enabled() || hero.autoAgent->partial()) {
        hero.autoAgent->disable();  // no way leads there: straight on
        hero.object()->faceTo(hero.areaTarget);
        return hero.RunMove(hero.roleInfo->angentSpeed);
    }
    hero.autoAgent->walkTo(onGround(hero, hero.areaTarget));
}

void PlayerRun::Execute(Player& hero) {
    if (hero.isDead) return;
    if (fightState() != GameState::GameRun) {
        hero.autoAgent->disable();
        return hero.enter(PlayerIdle::Instance());
    }
    if (hero.fearstime) return hero.flee();
    if (hero.autoNav && hero.isGround) hero.walks(true);
    hero.animator->speed = hero.pace();
    hero.autoAgent->speed = hero.roleInfo->angentSpeed * hero.pace();
    if (hero.escaptime > 0 && hero.automatic) {
        constexpr float kThere = 10;
        if (hero.autoAgent->enabled() && distance(hero.place(), hero.orignPt) > kThere) {
            hero.autoAgent->walkTo(onGround(hero, hero.orignPt));
            hero.escaptime -= Clock::delta();
        } else hero.escaptime = -1;
        return;
    }
    if (castsInReach(hero)) return;
    if (hero.autoNav || hero.moveToarea) return travel(hero);
    if (hero.isRun || Play::now->isSkillShow()) hero.RunMove();
    else hero.enter(PlayerIdle::Instance());
}

// ---- Struck, stunned, frozen --------------------------------------------------------------------------------------

void PlayerHurt::Enter(Player& hero) {
    hero.PhysicsMov = hero.isGravity = true;
    hero.autoAgent->disable();
    hero.stateType = PlayerStateType::Hurt;
    hero.animator->speed = 1;
    std::string state = inForm(hero, "NormalHurt");
    if (!hero.animaInfo().plays(state)) hero.PlayAnimation(state);
    hero.hideShown();
    hero.SetFsmAct();
    hero.restoreHidden();
    hero.curDisable.clear();
    calmCamera(hero);
}

static RoleStateBase<Player>* boundState(const Player& hero) {  // none: he is free
    if (hero.freezetime || hero.timeStop) return PlayerFrozen::Instance();
    if (hero.dizzytime || hero.paralysistime) return PlayerDizzy::Instance();
    return nullptr;
}

void PlayerHurt::Execute(Player& hero) {
    hero.DoForceMove(false);
    if (hero.animaInfo().normalizedTime() <= 1) return;
    if (auto* bound = boundState(hero)) return hero.enter(bound);
    if (hero.fearstime) return hero.enter(PlayerRun::Instance());
    constexpr float kEscapes = 15;
    ObjectRef shelter = PvPManager::shelter();
    if (shelter && hero.automatic && hero.escapCD > 0 && isLucky(kEscapes)) {
        hero.escaptime = 5;
        hero.escapCD = -10;
        hero.orignPt = shelter->worldPosition();
        return hero.enter(PlayerRun::Instance());
    }
    if (hero.goesToCast()) return;
    hero.enter(PlayerIdle::Instance());
}

void PlayerDizzy::Enter(Player& hero) {
    calmCamera(hero);
    hero.autoAgent->disable();
    hero.isGravity = true;
    hero.PlayAnimation("Dizzy");
    hero.stateType = PlayerStateType::Dizzy;
    hero.hideShown();
    hero.restoreHidden();
}
void PlayerDizzy::Execute(Player& hero) {
    if (!hero.dizzytime && !hero.paralysistime) hero.enter(PlayerIdle::Instance());
}

void PlayerFrozen::Enter(Player& hero) {
    calmCamera(hero);
    hero.autoAgent->disable();
    hero.isGravity = true;
    hero.animator->speed = 0;
    if (hero.timeStop) hero.timestopMaterial();
    else hero.iceMaterial();
    hero.stateType = PlayerStateType::Frozen;
    hero.hideShown();  // a skill that acts for him would wait for ever
    hero.SetFsmAct();
    hero.restoreHidden();
}
void PlayerFrozen::Execute(Player& hero) {
    if (hero.freezetime || hero.timeStop) return;
    hero.removeice();
    hero.animator->speed = 1;
    auto* bound = boundState(hero);
    hero.enter(bound ? bound : PlayerIdle::Instance());
}

// ---- Fallen -------------------------------------------------------------------------------------------------------

// Who can stand up again once, does.
static void useSecondChance(Player& hero) {
    bool isHonour = Play::now->isHonourBattle();
    for (auto& skill : hero.PassiveSkills) {
        if (skill->ConditionID != SkillConditionID::复活 || hero.relived) continue;
        if (isHonour && MultiPVPManager::GetRoleRelive()) continue;
        hero.relived = hero.relive = true;
        if (isHonour) MultiPVPManager::SaveRoleRelive(1);
        else PlayerManager::noPassID->push_back(hero.roleInfo->RoleID);
        display()->RemovePassSkillShow(skill->NeedIcon);
    }
}

void PlayerDead::Enter(Player& hero) {
    CameraManager::getInstance()->closeAll();
    hero.PlayAnimation(ConstData::PlayerDeadAnima);
    playMoment("fall");
    hero.animator->speed = 1;
    hero.stateType = PlayerStateType::Dead;
    hero.isDead = hero.isGravity = true;
    hero.autoAgent->disable();
    hero.hideShown();
    hero.restoreHidden();
    if (hero.roleInfo->isTrans && hero.isSteered()) display()->showSkill5(true);
    hero.wearOwnShape();
    hero.Restmaterial();
    hero.relive = false;
    for (Skill& skill : hero.roleInfo->skills) skill.curCDtime = 0;
    useSecondChance(hero);
    hero.BuffClear();
    if (hero.isSteered()) display()->ClearBuff();
}

static void loseFight() {
    for (auto& enemy : std::vector(fightLevel()->LevelEnemys)) enemy->enter(EnemyIdleState::Instance());
    fightState() = GameState::Fail;
    Levels::Instance()->OpenFailPanel();
}

void PlayerDead::Execute(Player& hero) {
    // A fight that has been won while he fell stays won; one that waits goes on first.
    if (!hero.hasPlayed(ConstData::PlayerDeadAnima) || fightState() != GameState::GameRun) return;
    RoleInfo& r = *hero.roleInfo;
    if (std::exchange(hero.relive, false)) {
        hero.isDead = false;
        r.CurHp = r.HP;
        hero.buffRecords.clear();  // or what always holds would have to wait
        hero.PassiveInit();
        return hero.enter(PlayerIdle::Instance());
    }
    bool isHonour = Play::now->isHonourBattle();
    if (isHonour || hero.isSteered()) {
        display()->UpdateRolesBlood(hero.MutilPVPid, 0, r.HP);
        display()->OpenHeroCDMask(hero.MutilPVPid, 0);
    }
    if (!hero.isSteered()) {
        if (hero.MultiPvpTag) hero.MultiPvpTag->hide();
        return hero.object()->hide();
    }
    auto team = PlayerManager::Instance.get();
    for (size_t i = 0; i < team->roleList.size(); i++)
        if (!team->roleList[i]->isDead) return team->choseRole(int(i), true);
    // Who is about to stand up again takes over then. One who fell after he was called away doesn't.
    if (std::ranges::any_of(team->present(), [](auto& other) { return other->relive; })) return;
    loseFight();
}

// ---- Victory ------------------------------------------------------------------------------------------------------

void PlayerWin::Enter(Player& hero) {
    hero.stateType = PlayerStateType::Win;
    auto team = PlayerManager::Instance.get();
    if (team->curRadomRole) team->curRadomRole->object()->hide();
    hero.PlayAnimation("Win");
    hero.restoreHidden();
    for (auto& other : team->roleList) {
        for (Skill& skill : other->roleInfo->skills)
            for (auto& point : skill.effectPoints)
                if (point.isAddshow)
                    for (auto& shown : point.effectShow)
                        if (shown) shown->hide();
        other->Restmaterial();
        other->BuffClear();
        if (other->showDir) other->showDir->hide();
    }
    isoP = false;
}

void PlayerWin::Execute(Player& hero) {
    auto level = fightLevel();
    bool isSeen = !level->cameraAnima || level->cameraAnima->normalizedTime() > 1;
    if (!hero.hasPlayed("Win") || !isSeen) return;
    if (Play::now->isTutorial()) return display()->SkipTutorial();
    if (std::exchange(isoP, true)) return;
    Levels::Instance()->OpenSuccessPanel();
}
