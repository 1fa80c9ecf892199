#include "game/battle/combatants/player_manager.h"

#include "engine/core/animator.h"
#include "engine/core/template.h"
#include "game/ads_mail/ads_skin_manager.h"
#include "game/battle/combatants/camera_manager.h"
#include "game/battle/combatants/joystick.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/area_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/skill_data.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/shop_events/trial_hero.h"
#include "game/ui/audio_manager.h"

Global<Ref<PlayerManager>> PlayerManager::Instance;
Global<Ref<Player>> PlayerManager::curPlayer;
Global<int> PlayerManager::RoleID;
Global<bool> PlayerManager::isAutomod;
Global<bool> PlayerManager::isClickMove;
Global<bool> PlayerManager::willShow = true;
Global<bool> PlayerManager::isTry;
Global<std::vector<int>> PlayerManager::noPassID;
Global<int> PlayerManager::curModel = -1;

// Before the heroes and the camera, which ask for the first birth point.
DESCRIBE_TYPE(PlayerManager, fields(playerBitthPoint, IsTest, roleName), optional(RandomPt), order(-3),
              calls(ChangeAutoMod))

bool PlayerManager::walksByTaps() { return isClickMove && !Play::now->isAgainstPlayers(); }

void PlayerManager::ClearData() {
    willShow = true;
    isTry = Play::now->isOnLoan;  // who was tried comes again after a defeat
    curModel = -1;
    noPassID->clear();
}

void PlayerManager::tellEnd(Play& play) {
    play.ended = Clock::real();
    play.lives.clear();
    auto field = Instance.get();
    size_t next = 0;
    for (auto& hero : play.team) {
        Play::Life life{1, 1};
        if (hero && field && next < field->roleList.size()) {
            auto& body = field->roleList[next++];
            const float whole = body ? body->roleInfo->HP : 1;
            const bool isDown = !body || (body->isDead && !body->relive);
            life = {isDown ? 0 : body->relive ? whole : std::max(0.f, body->roleInfo->CurHp), whole};
        }
        play.lives.push_back(life);
    }
}

bool PlayerManager::movesCamera(const RoleBase& role) { return isSteered(role) && !Play::now->isHonourBattle(); }

// ---- The team comes -----------------------------------------------------------------------------------------------

void PlayerManager::onStarted() {
    Instance = Ref<PlayerManager>(this);
    getRoles();
}

void PlayerManager::getRoles() {
    team.clear();
    if (IsTest) return team.push_back({roleName, 5025});
    for (auto& hero : Play::now->team)
        if (hero) team.push_back({hero->RoleModel, hero->RoleID});
}

void PlayerManager::onFrame() {
    auto game = GameManager::Instance();
    if (game->gamestate != GameState::Loading || game->isLoading || isInit) return;
    isInit = true;
    InstatiateRole();
    CreatTryHero();
}

Ref<Player> PlayerManager::spawn(const std::string& model, int id, ObjectRef at,
                                 const std::function<void(RoleInfo&)>& before) {
    ObjectRef body = ResourcePool::Instance()->role(model);
    if (!body || !at) {
        logError("hero " + std::to_string(id) + " can't come: there is no " +
                 (body ? "birth point" : "model " + model));
        return {};
    }
    ObjectRef made = copyOf(
        body, {.parent = object(), .position = at->position(), .rotation = at->rotation(), .before = [&](Object& copy) {
                   auto info = copy.get<RoleInfo>();
                   info->roleType = EnumRoleType::Player;
                   info->RoleID = id;
                   before(*info);
               }});
    made->show();
    made->get<RoleInfo>()->Init();
    return made->get<Player>();
}

void PlayerManager::InstatiateRole() {
    int next = 0;
    for (auto& member : team) {
        ObjectRef at = next < int(playerBitthPoint.size()) ? playerBitthPoint[size_t(next)] : ObjectRef();
        auto hero = spawn(member.model, member.id, at, [](RoleInfo& info) {
            if (info.haveSerialModel && curModel >= 0) info.curModel = curModel;
        });
        if (!hero) continue;
        hero->MutilPVPid = next++;
        roleList.push_back(hero);
    }
    if (roleList.empty()) {
        logError("nobody is in the team");
        return Levels::Instance()->leaveBroken();
    }
    if (RoleID >= int(roleList.size())) RoleID = 0;
    curPlayer = roleList[size_t(*RoleID)];
    curPlayer->automatic = isAutomod;
    if (RoleID) {
        curPlayer->object()->setPosition(playerBitthPoint[0]->position());
        roleList[0]->object()->setPosition(playerBitthPoint[size_t(*RoleID)]->position());
    }
    auto level = LevelManger::Instance();
    bool waits = Play::now->isAgainstPlayers() || Play::now->isTutorial();
    if (!waits && level->curArea) level->curArea->isCreat = true;
}

static void removePassiveIcons(const Player& hero) {
    for (auto& skill : hero.PassiveSkills)
        if (skill->NeedIcon != "0") display()->RemovePassSkillShow(skill->NeedIcon);
}

// Some stages offer a hero, or a skin, to be tried; whoever accepts fights on with another team.
void PlayerManager::CreatTryHero() {
    Action<> another(this, &PlayerManager::NewCreatFightRole);
    int stage = Play::now->stage;
    if (stage == 4 || stage == 6 || stage == 8) MonthCardDemoManager::function_1 = another;
    else AdsSkinManager::PlayEndFunction_2 = another;
}
void PlayerManager::NewCreatFightRole() {
    if (*curPlayer) removePassiveIcons(**curPlayer);
    for (auto& hero : roleList) {
        if (hero->showDir) hero->showDir->hide();
        hero->object()->hide();
    }
    roleList.clear();
    getRoles();
    InstatiateRole();
    isTry = true;
}

void PlayerManager::onDisabled() {
    for (auto& hero : roleList) hero = {};
}

std::vector<Ref<Player>> PlayerManager::present() const {
    std::vector<Ref<Player>> all;
    for (auto& hero : roleList)
        if (hero && hero->object()->active()) all.push_back(hero);
    return all;
}

// ---- Another one takes over ---------------------------------------------------------------------------------------

void PlayerManager::ChangeAutoMod(bool on) {
    isAutomod = on;
    if (*curPlayer) curPlayer->setAutomatic(on);
}

void PlayerManager::leave(Player& hero) {
    hero.endSteering();  // or he would run on when he is called again, as he was told last
    hero.hideShown();
    removePassiveIcons(hero);
    display()->ClearBuff();
    hero.wearOwnShape();
    hero.Restmaterial();
    hero.showDir->hide();
    hero.BuffClear();
    hero.object()->hide();
}

// Only his figure: he can strike at once.
static void dropIn(Player& hero) {
    constexpr float kHeight = 5, kSeconds = .14f;
    ObjectRef figure = hero.animator->object();
    figure->setPosition({0, kHeight, 0});
    moveTo(figure, {}, kSeconds).ease(Ease::In);
}

void PlayerManager::choseRole(int i, bool isdead) {
    if (GameManager::Instance()->gamestate != GameState::GameRun || i < 0 || i >= int(roleList.size())) return;
    if (Play::now->isHonourBattle()) return swapInHonourBattle(i);
    Ref<Player> old = *curPlayer, hero = roleList[size_t(i)];
    bool isBusy = old->stateType == PlayerStateType::Skill || (old->stateType == PlayerStateType::Dead && !isdead);
    if (hero == old || hero->isDead || isBusy) return;
    RoleID = i;
    hero->object()->setWorldPosition(old->place());
    hero->object()->setWorldRotation(old->object()->worldRotation());
    leave(*old);

    curPlayer = hero;
    hero->object()->hide();  // one who was helping out begins anew, with all that always holds for him
    hero->object()->show();
    hero->showDir->show();
    hero->showArrival();
    dropIn(*hero);
    CameraManager::getInstance()->Shark(.25f, {.3f, 0, 0}, 20, false);
    hero->SetFsmAct();
    hero->enter(PlayerIdle::Instance());
    hero->setAutomatic(isAutomod);
    hero->invincible = 1;
    hero->isAssistant = false;

    display()->RefreshRoleInfo(i);
    constexpr float kClearing = 20, kPushTime = .15f, kPush = 25;
    for (auto& enemy : std::vector(LevelManger::Instance()->LevelEnemys))
        if (distance(enemy->place(), hero->place()) < kClearing) enemy->explodeForce(hero->place(), kPushTime, kPush);
    if (auto buttons = *MyJoystickManager::Instance) buttons->pressForNext();
}

// Where all three fight on, only the marks and the buttons change.
void PlayerManager::swapInHonourBattle(int i) {
    Ref<Player> old = *curPlayer, hero = roleList[size_t(i)];
    old->endSteering();  // or he would run on, as he was told last
    old->setAutomatic(!old->isDead);
    std::swap(old->MultiPvpTag, hero->MultiPvpTag);
    display()->ClearBuff();
    RoleID = i;
    curPlayer = hero;
    hero->setAutomatic(isAutomod);
    display()->RefreshRoleInfo(i);
    hero->RestBuffIcon();
}

void PlayerManager::summonAssistant(int i) {
    Ref<Player> hero = roleList.at(size_t(i));
    hero->object()->setWorldPosition(curPlayer->place());
    hero->object()->show();
    hero->SetAssistant();
    constexpr float kStays = 5;
    display()->OpenHeroCDMask(i, kStays);
}

void PlayerManager::Relive() {
    Clock::setScale(1);
    AudioManager::Instance()->PlayButton("revive");
    for (size_t i = 0; i < roleList.size(); i++) {
        auto& hero = roleList[i];
        RoleInfo& info = *hero->roleInfo;
        hero->isDead = hero->relived = false;
        info.curDamageSum = info.preDamageSum = 0;
        hero->buffRecords.clear();
        info.CurHp = info.HP;
        bool isThere = hero->object()->active();
        if (int(i) == RoleID && !isThere) hero->object()->show();
        else if (int(i) == RoleID) hero->PassiveInit();
        hero->enter(PlayerIdle::Instance());
        display()->UpdateRolesBlood(int(i), info.CurHp, info.HP);
    }
    display()->closeMask();
    GameManager::Instance()->gamestate = GameState::GameRun;
}

// ---- A guest ------------------------------------------------------------------------------------------------------

void PlayerManager::RandomRoleEnter(bool showUI) {
    if (!Play::now->guest) return;
    if (showUI) display()->OpenDisorderlyShow();
    else CreatRandomRole();
}

void PlayerManager::CreatRandomRole() {
    auto guest = Play::now->guest;
    if (!guest || !RandomPt) return;
    curRadomRole = spawn(guest->RoleModel, guest->RoleID, RandomPt, [](RoleInfo&) {});
    if (!curRadomRole) return;
    curRadomRole->isRandomRole = true;
    curRadomRole->showArrival();
    CameraManager::getInstance()->LookAway(curRadomRole->place());
}
