/*
 * Runs a hero through a fight: sets him up, carries him through each frame and keeps the display
 * in step with him. onStarted finds his parts, loads his data and then picks the first state,
 * which may also set the state of the whole game. onFrame first sorts out who may act at all, then
 * does movement, states and cooldowns, and only then lets the state machine and the automatic
 * choice of skills go on. Much of it differs between the steered hero, his companions and clones,
 * and only the steered one writes to the skill buttons.
 */
#include "game/battle/combatants/player.h"
#include "game/battle/fight_display.h"
#include "game/battle/skills/skill_data.h"

#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "engine/world/camera.h"
#include "engine/world/mover.h"
#include "engine/world/nav_agent.h"
#include "game/battle/bundle_registry.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"

DESCRIBE_TYPE(Player, order(-1))  // scripts on his model come after him

bool Player::isSteered() const { return PlayerManager::isSteered(*this); }
void Player::setAutomatic(bool on) {
    automatic = on;
    if (stateType == PlayerStateType::Run && autoNav) return;  // he still does what he is on his way to
    forgetSkills();
}
// A target may be hidden or dead while the reference still holds, so all three are asked.
bool Player::hasTarget() const { return Target && Target->object()->active() && !Target->isDead; }

// ---- His life -----------------------------------------------------------------------------------------------------

void Player::onStarted() {
    findParts();
    isGravity = true;
    roleInfo->angentSpeed = autoAgent->speed;
    walks(false);
    obstacle->disable();
    auto marker = [&](const char* name) { return makeFrom(name, {.parent = object()->parent(), .hidden = true}); };
    showDir = marker("Prefab/ZuoBiao");
    showDir->setLayers(kPlayerLayer);  // films that leave him out leave out his ring
    clickShow = marker("Prefab/DianJiMoShi_Loop");
    auto slow = [&] { return makeFrom("Prefab/JianSu", {.parent = object(), .hidden = true}); };
    slowEffect = templateOf(Bundle::effect_prefab, "JianSu", slow, object());
    findBody();
    roleInfo->DamageNum = roleInfo->CritHitNum = "redHitNum";
    if (!roleInfo->isClone) InitData();
    // In a fight's next scene the buttons are there before his skills.
    if (isSteered() && !PlayerManager::Instance->IsTest) display()->changeModel();
    createStateMachine();
    if (Play::now->isHonourBattle() && !roleInfo->isClone)
        MultiPvpTag = makeFrom(isSteered() ? "Prefab/GuangHuan_huang" : "Prefab/GuangHuan_lv",
                               {.parent = object()->parent(), .position = object()->position()});
    isDead = false;
    // Clones, random heroes and those whose entrance is still to be shown don't take over life
    // from the list.
    if (roleInfo->isClone || isRandomRole || PlayerManager::willShow) return;
    // In the next scene of a level he has the life that was left to him.
    if (auto hero = RoleDataManager::Instance()->FindRoleInRolelist(roleInfo->RoleID)) {
        // This comes after the state machine has begun, so he can be idle and yet marked dead;
        // onFrame looks for that case.
        roleInfo->CurHp = hero->CurrentHP;
        isDead = roleInfo->CurHp <= 0;
    }
}

void Player::onEnabled() {
    Transtime = 0;
    buffLists.clear();
    for (auto& record : buffRecords) record.curBuffCD = -1;
    // Before he is set up only his states and their cooldowns are cleared; his passive skills and
    // brothers wait until he is enabled again with isInit set.
    if (!isInit) return;
    PassiveInit();
    fillBrothers();
}

void Player::createStateMachine() {
    playerStateMachine = std::make_unique<RoleStateMachine<Player>>(this);
    stateMachineInit();
}

// Only the steered hero stays on the field; the others wait until they are called.
void Player::stateMachineInit() {
    // A reference: what is assigned below changes the state of the game for everybody, not just
    // for him. The order of the cases matters, as a tutorial goes before all others and a steered
    // hero may fit several.
    auto& state = GameManager::Instance()->gamestate;
    bool isClone = roleInfo->isClone;
    if (Play::now->isTutorial()) {
        enter(PlayerIdle::Instance());
        if (isSteered()) {
            showDir->show();
            state = GameState::Show;
        } else object()->hide();
    } else if (Play::now->isAgainstPlayers() && !isClone) {
        enter(PlayerShow::Instance());
        state = GameState::Show;
    } else if (isSteered() && PlayerManager::willShow) {
        showDir->show();
        enter(PlayerShow::Instance());
        state = GameState::Show;
    } else if (isSteered()) {
        // With no entrance to show, the steered hero is the one who starts the fight: the camera
        // ends its show and the game runs.
        enter(PlayerIdle::Instance());
        CameraManager::getInstance()->endShow();
        state = GameState::GameRun;
        PlayerManager::Instance->RandomRoleEnter(false);
        showDir->show();
    } else {
        enter(PlayerIdle::Instance());
        // A clone fights by itself and stays visible. A companion is hidden here unless an
        // entrance is coming or he is a random hero.
        if (isClone) automatic = true;
        else if (!PlayerManager::willShow && !isRandomRole) object()->hide();
    }
}

// ---- A frame ------------------------------------------------------------------------------------------------------

void Player::onFrame() {
    auto game = GameManager::Instance();
    auto state = game->gamestate;
    RoleInfo& r = *roleInfo;
    // This doesn't leave the method. The steered hero still goes through the steps below as far as
    // the check of whether he is active.
    if (state == GameState::Loading) {
        Target = {};
        hideShown();
        object()->hide();
    }
    // Someone idle who is marked dead with life below 0 gets up again with 1, except after a win.
    if (state != GameState::Win && r.CurHp < 0 && isDead && stateType == PlayerStateType::Idle) {
        isDead = false;
        r.CurHp = 1;
    }
    // While the game doesn't run, only the steered hero and those still making their entrance go
    // on.
    if (state != GameState::GameRun && !isSteered() && stateType != PlayerStateType::Show) return;
    if (state == GameState::Win) {
        if (MultiPvpTag) MultiPvpTag->hide();
        if (isAssistant) {
            for (Skill& skill : r.skills)
                for (auto& point : skill.effectPoints)
                    for (auto& shown : point.effectShow)
                        if (shown) shown->hide();
            wearOwnShape();
            return object()->hide();
        }
    }
    auto steered = *PlayerManager::curPlayer;
    // While the steered hero is in his Qte state the others stop entirely, their states and
    // cooldowns included.
    if (steered && steered->stateType == PlayerStateType::Qte && !isSteered()) return;
    if (r.isClone && cloneParent && cloneParent->isDead) return object()->hide();

    showDir->setWorldPosition(place());
    // The ring follows him over the ground but keeps its own height, so it doesn't rise with him
    // when he is thrown up.
    if (MultiPvpTag) MultiPvpTag->setWorldPosition({place().x, MultiPvpTag->worldPosition().y, place().z});
    clampToGround();
    turnArrow();
    if (PlayerManager::walksByTaps() && isSteered()) ClickMove();
    // A lost target is dropped, but not in the middle of a skill, which may still refer to it.
    if (stateType != PlayerStateType::Skill && Target && !hasTarget()) Target = {};
    for (auto& part : ski)
        if (part) part->shinesThrough = isSteered();
    if (isSteered()) getKey();
    fall();
    if (stateType != PlayerStateType::Skill) explodeMove();
    bool isIn = stateType != PlayerStateType::Show;
    // States on him run on in every game state but Pause, whereas the cooldowns of skills need
    // GameRun.
    if (isIn && state != GameState::Pause) {
        BuffUpdate();
        BuffCdUpdate();
    }
    if (isIn && state == GameState::GameRun) SkillCdUpdate();
    // Two of these count up and invincible counts down. They go on whatever the game state is, for
    // whoever got this far.
    r.summonRadioCD += Clock::delta();
    invincible -= Clock::delta();
    escapCD += Clock::delta();
    if (!Play::now->isSkillShow() && state == GameState::GameRun) {
        if (isSteered()) comboUpdate();
        tellDisplay(r.CurHp, r.HP);
    }
    if (isFsmAct) playerStateMachine->SMUpdate();
    // The update of his state may have hidden him; then he neither transforms nor chooses a skill
    // in this frame.
    if (!object()->active()) return;
    stepTransformation();
    // choseNextSkill comes last, so it is asked only when he is free, the cooldown allows it and
    // no skill is waiting already.
    if (automatic && stateType != PlayerStateType::Skill && SkillCDjudge() && !willDoSkill && choseNextSkill())
        willDoSkill = true;
}

void Player::tellDisplay(float life, float all) {
    // The steered hero's bar goes by his RoleID, that of the others by MutilPVPid, and only in an
    // honour battle. Otherwise theirs isn't shown here.
    if (isSteered()) display()->UpdateRolesBlood(PlayerManager::RoleID, life, all);
    else if (Play::now->isHonourBattle()) display()->UpdateRolesBlood(MutilPVPid, life, all);
}

// The arrow under him points to his target, to the next foe, or to the way out.
void Player::turnArrow() {
    auto level = LevelManger::Instance();
    if (hasTarget()) return showDir->faceTo(Target->place());
    if (Play::now->isAgainstPlayers()) return;
    if (!level->LevelEnemys.empty()) return showDir->faceTo(level->LevelEnemys[0]->place());
    if (level->curArea && level->curArea->TransDoor && level->curArea->TransDoor->active())
        showDir->faceTo(level->curArea->TransDoor->worldPosition());
}

void Player::die() { enter(PlayerDead::Instance()); }
void Player::toIdle() {
    // A skill that waits goes first; he idles only if goesToCast says no.
    if (!goesToCast()) enter(PlayerIdle::Instance());
}

void Player::endTransformation() {
    using enum PlayerStateType;
    // In any other state the call does nothing, not even to his shape, so a skill or a fall isn't
    // cut short.
    if (stateType != Idle && stateType != Run && stateType != Attack) return;
    RoleInfo& r = *roleInfo;
    wearOwnShape();
    bool tells = isSteered() && !PlayerManager::Instance->IsTest;
    if (tells) display()->showSkill5(true);
    toIdle();
    if (!r.robotPrefab.empty()) ResourcePool::Instance()->Spawn(r.robotPrefab, place(), {});
    // The flag is cleared even if he isn't steered, because the exchange is evaluated first. The
    // icons are put back once for each time it was set.
    if (!std::exchange(r.resticon, false) || !tells) return;
    for (size_t i = 0; i < r.skills.size(); i++) display()->ChangeSkillIcon(int(i), r.skills[i].shownId());
}

// ---- Cooldowns and blows in a row ---------------------------------------------------------------------------------

void Player::SkillCdUpdate() {
    bool tells = isSteered() && !PlayerManager::Instance->IsTest;
    curskillCD -= Clock::delta();
    for (size_t i = 0; i < roleInfo->skills.size(); i++) {
        Skill& s = roleInfo->skills[i];
        // A skill of several steps waits here for its next press. While it waits, its cooldown
        // stands still: with IndexTime 3 and 1.5 left, the blue ring shows half.
        if (s.isSeveralID && s.curIndexTime > 0 && s.curSeverlID < int(s.skillIDs.size())) {
            s.curIndexTime -= Clock::delta();
            if (s.curIndexTime >= 0) {
                if (tells) display()->UpdateCDBlue(int(i), s.curIndexTime / s.IndexTime);
                continue;
            }
            // Back to the first step, with its icon and the full mask. As curIndexTime is now
            // below 0, the next frame passes over this block and the cooldown begins to count.
            s.curSeverlID = 0;  // the next step comes too late
            if (!tells) continue;
            display()->ChangeSkillIcon(int(i), s.shownId());
            display()->OpenCDMask(int(i), s.cooldown());
            display()->UpdateCDBlue(int(i), 0);
            continue;
        }
        s.curCDtime -= Clock::delta();
        // Cooldowns of clones and random heroes count as well, but the buttons aren't theirs to
        // change.
        if (!tells || roleInfo->isClone || isRandomRole) continue;
        if (s.curCDtime > 0) display()->UpdateCDMask(int(i), s.curCDtime);
        else {
            s.auToskill = true;
            display()->CloseCDMask(int(i));
        }
    }
}

void Player::comboAdd() {
    if (Play::now->isSkillShow()) return;
    // Each blow gives a full second again: blows at 0 and .8 seconds keep the count at 2 until
    // about 1.8.
    comboTime = 1;
    display()->UpdateCombo(++comboCount);
}
void Player::comboUpdate() {
    // Once the time is up, the lines below run in each frame until the next blow, so CloseCombo is
    // called again and again.
    if (comboTime > 0) return void(comboTime -= Clock::delta());
    comboCount = 0;
    display()->CloseCombo();
}

// ---- What shows over him ------------------------------------------------------------------------------------------

void Player::showBlood(bool isshow) {
    if (!isshow) {
        if (bloodUI) bloodUI->object()->hide();
        // Without the reference the next showing asks the pool for a bar and ties it to his head
        // anew.
        bloodUI = {};
        return;
    }
    // While the main camera is off, the bar is neither made nor brought up to date; it catches up
    // at the next call.
    if (!CameraManager::getInstance()->MainCamera->enabled()) return;
    if (!bloodUI) {
        ObjectRef bar = ResourcePool::Instance()->Spawn(roleInfo->bloodPrefab, {}, {}, PoolType::Normal, overHeads());
        // If the pool gives none, bloodUI stays empty and the next call tries again.
        if (!bar) return;
        bloodUI = bar->get<Slider>();
        bar->get<Follow>()->target = head;
    }
    // The slider takes a fraction: 300 of 1200 sets it to .25.
    bloodUI->set(roleInfo->CurHp / roleInfo->HP);
}
void Player::showQte(float t) {
    // Only whether t is above 0 counts here; any such value places the sign at the middle of his
    // body.
    if (t > 0) display()->SetQTEPosition(roleInfo->bodyCenter->worldPosition());
    else display()->CloseQTE();
}

// Puts the icons back from what he has at the moment. Passive skills are shown for the steered
// hero only, and "0" stands for one without an icon; the states on him each show their own,
// whoever he is.
void Player::RestBuffIcon() {
    if (isSteered())
        for (auto& skill : PassiveSkills)
            if (skill->NeedIcon != "0") display()->AddPassSkillShow(skill->NeedIcon, skill->ID);
    for (auto& buff : buffLists) buff->showBuffIcon();
}
