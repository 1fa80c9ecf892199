/*
 * Runs the fight between the player's team and the opponent's line-up. While the level loads, Init
 * builds the rivals at their points; once both teams stand idle, begin opens the countdown. In an
 * honour battle they fight together, while a duel keeps one rival in PvpRole and hides the rest
 * until callNext brings them in. Fallen rivals are reported through fell, which ends the level
 * when nobody is left.
 */
#include "game/pvp/pvp_manager.h"

#include "engine/base/random.h"
#include "engine/core/template.h"
#include "engine/world/figure.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/play.h"
#include "game/pvp/pvp_data_manager.h"
#include "game/stages/fighting_panel_manager.h"

Global<Ref<PvPManager>> PvPManager::Instance;
Global<Ref<Enemy>> PvPManager::PvpRole;
DESCRIBE_TYPE(PvPManager, fields(points), optional(escapPoints))

ObjectRef PvPManager::shelter() {
    // The result is an empty reference in a duel, before onStarted has run, or where the level has
    // no escape points.
    auto fight = *Instance;
    return fight && Play::now->isHonourBattle() && !fight->escapPoints.empty() ? Random::of(fight->escapPoints)
                                                                               : ObjectRef();
}

void PvPManager::onStarted() { Instance = Ref<PvPManager>(this); }

void PvPManager::onFrame() {
    auto game = GameManager::Instance();
    const GameState state = game->gamestate;
    // The team may still be null here, which the condition below allows for. There std::exchange
    // stands last, so isInit is set only after the other checks have passed, and Init runs once.
    auto team = *PlayerManager::Instance;
    // Both teams come in the same frame: who is there while the level loads is hidden.
    if (state == GameState::Loading && !game->isLoading && team && team->isInit && !std::exchange(isInit, true)) Init();
    if (state == GameState::Show && isEverybodyIn()) begin();
}

// ---- They come ----------------------------------------------------------------------------------------------------

// What shines on whoever stands against the player is red, also on other players' heroes.
static void shineAsFoe(Object& rival) {
    auto figure = rival.below<Figure>(Hidden::With);
    if (!figure) return;
    // The look is changed as a copy and put on again, which keeps the figure's other colours.
    FigureLook look = figure->look();
    look.colours.back() = namedColour("ember");
    figure->wear(look);
}

void PvPManager::Init() {
    auto& rivals = Play::now->opponent->team;
    // The shorter of line-up and points sets the limit, so a rival without a point isn't built.
    for (size_t i = 0; i < rivals.size() && i < points.size(); i++) {
        auto& hero = rivals[i].roleData;
        ObjectRef body = hero ? ResourcePool::Instance()->role(hero->RoleModel) : ObjectRef();
        if (!body) {
            logError("opponent " + std::to_string(i) + " has no body");
            continue;
        }
        ObjectRef made = copyOf(body, {.parent = object(),
                                       .position = points[i]->worldPosition(),
                                       .rotation = points[i]->worldRotation(),
                                       .before = [&](Object& copy) {
                                           // Type and id are set on the copy before show and Init
                                           // further down, so both find the rival's own values.
                                           auto info = copy.get<RoleInfo>();
                                           info->roleType = EnumRoleType::Boss;
                                           info->RoleID = hero->RoleID;
                                       }});
        made->show();
        made->get<RoleInfo>()->Init();
        shineAsFoe(*made);
        auto enemy = made->get<Enemy>();
        // This is the place in the line-up, not in roleList. If place 1 had no body, roleList[1]
        // holds the rival with number 2, and his point is points[2].
        enemy->MutilPVPid = int(i);
        roleList.push_back(enemy);
    }
    // Init isn't tried again, so a level without rivals has to be left here; isEverybodyIn would
    // stay false for good.
    if (roleList.empty()) {
        logError("nobody is there to fight against");
        return Levels::Instance()->leaveBroken();
    }
    PvpRole = roleList[0];
}

bool PvPManager::isEverybodyIn() const {
    auto& team = PlayerManager::Instance->roleList;
    // The checks for emptiness matter because all_of is true for an empty list, and the fight
    // would begin without a team.
    return !roleList.empty() && !team.empty() && std::ranges::all_of(roleList, [](auto& e) {
        return e->object()->active() && e->state == EnemyStateType::Idle;
    }) && std::ranges::all_of(team, [](auto& h) {
        return h->object()->active() && h->stateType == PlayerStateType::Idle;
    });
}

void PvPManager::begin() {
    for (auto& hero : PlayerManager::Instance->roleList) {
        // The steered hero stays with the player. His companions fight by themselves in an honour
        // battle and are hidden in a duel.
        if (hero->isSteered()) continue;
        if (Play::now->isHonourBattle()) hero->automatic = true;
        else hero->object()->hide();
    }
    if (Play::now->isHonourBattle()) return FightingPanelManager::Instance()->OpenMultiPVPCountDown();
    for (auto& enemy : roleList)
        if (enemy != *PvpRole) enemy->object()->hide();
    PlayerManager::curPlayer->showDir->show();
    FightingPanelManager::Instance()->OpenPVPCountDown();
}

// ---- They fall ----------------------------------------------------------------------------------------------------

void PvPManager::fell(Enemy& enemy) {
    // The place is read before the enemy is hidden, as the next rival of a duel appears there.
    Vec3 at = enemy.place();
    // Hiding has to come before the search below: an honour battle counts active objects, so the
    // fallen one would pass as still standing.
    enemy.object()->hide();
    if (enemy.MultiPvpTag) enemy.MultiPvpTag->hide();
    bool isSomebodyLeft = Play::now->isHonourBattle()
                              ? std::ranges::any_of(roleList, [](auto& e) { return e->object()->active(); })
                              : callNext(at);
    if (isSomebodyLeft) return;
    LevelManger::Instance()->LevelEnemys.clear();
    LevelManger::Instance()->GameWin();
}

bool PvPManager::callNext(Vec3 at) {
    constexpr float kPushTime = .15f, kPush = 25;
    // Cleared first, so that PvpRole is empty when nobody is left.
    PvpRole = {};
    // The search goes by isDead, not by visibility, because waiting rivals are hidden. The fallen
    // one must be marked dead before fell is called, or he would be chosen again. Rivals follow in
    // line-up order.
    auto next = std::ranges::find_if(roleList, [](auto& e) { return !e->isDead; });
    if (next == roleList.end()) return false;
    PvpRole = *next;
    id = (*next)->MutilPVPid;
    ObjectRef hero = (*next)->object();
    // He is moved before he is shown, so he doesn't flash up at his own point. That point still
    // becomes his orignPt below.
    hero->setWorldPosition(at);
    hero->show();
    (*next)->invincible = 1;
    (*next)->orignPt = points[size_t(id)]->worldPosition();
    (*next)->showArrival();
    // Pushes the player's hero away from the spot where the newcomer appears.
    if (auto steered = *PlayerManager::curPlayer) steered->explodeForce(at, kPushTime, kPush);
    // Comes after PvpRole and id have changed, so the panel can read the new rival.
    FightingPanelManager::Instance()->RefreshRivals();
    return true;
}
