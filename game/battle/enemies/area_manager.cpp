/*
 * Brings the foes of one area, group by group and wave by wave, and passes on to the next area
 * when they are gone. The waves are looked up at the start; nothing comes until a volume that the
 * hero touches sets isCreat on the current area. From then on each frame takes at most one step:
 * it waits, spawns a group, ends a wave or ends the area. LevelManger's list of living foes drives
 * this, as it both opens the next wave and limits how many may be there. A second volume saves the
 * team's state and leaves for the next scene.
 */
#include "game/battle/enemies/area_manager.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "engine/core/template.h"
#include "engine/core/tween.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/config_data.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/fight_display.h"
#include "game/battle/resource_pool.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/stages/map_data_manager.h"

DESCRIBE_TYPE(AreaManager, optional(groundPoint, bossPoint, trgBox, AreaDoor, TransDoor), order(-3))
DESCRIBE_TYPE(AreaTrg)
DESCRIBE_TYPE(TransTrg)

// It would be won at once.
static Routine leaveBroken() {
    // Waits until the game runs or is paused, so that the stage isn't left while it is still
    // loading.
    co_await until([state = &GameManager::Instance()->gamestate] {
        return *state == GameState::GameRun || *state == GameState::Pause;  // it may begin with a talk
    });
    Levels::Instance()->leaveBroken();
}

// Covers everything that learnWaves throws. An area without waves would go straight to NextArea on
// its first step, so the stage is left instead, except against players, where no waves are needed.
void AreaManager::onStarted() try { learnWaves(); } catch (const std::exception& e) {
    logError(e.what());
    if (!Play::now->isAgainstPlayers()) start(leaveBroken());
}

void AreaManager::learnWaves() {
    auto level = LevelManger::Instance();
    auto game = GameManager::Instance();
    constexpr int kLastOfStory = 99, kMany = 10, kFew = 6;
    maxEnemyCount = game->HightQulity ? kMany : kFew;
    int stage = Play::now->stage, number = indexOf(level->areas, Ref<AreaManager>(this)) + 1;
    // Elite stages 1 to 99 have their own rows, kept under numbers raised by kEliteFrom.
    if (Play::now->difficulty == TOLLGATE_MODE::精英 && stage >= 1 && stage <= kLastOfStory)
        stage += MapDataManager::kEliteFrom;
    // The key is stage, scene and the area's place in the level counted from 1, so the second area
    // of stage 7 has "7:", the scene's name and ":2".
    const std::string scene = textOf(stage) + ":" + sceneName() + ":", key = scene + textOf(number);
    auto& table = ConfigData::Instance()->SceneInfoData;
    if (auto found = table.find(key); found != table.end()) EnemyWaves = found->second;
    else if (!Play::now->isAgainstPlayers()) {
        // A scene with no row for any of its areas can't be played, so this throws. If only this
        // area lacks one, that is logged and the area ends as soon as it is started.
        if (std::ranges::none_of(table, [&](auto& area) { return area.first.starts_with(scene); }))
            throw std::runtime_error("nobody waits anywhere in " + scene);
        logError("nobody waits in " + key);
    }
    for (auto& wave : EnemyWaves)
        for (auto& group : wave.waves)
            if (group.isBoss) level->bossCout++;
}

void AreaManager::openDoor() {
    constexpr float kTime = .8f, kDepth = 6;
    moveYTo(AreaDoor, AreaDoor->position().y - kDepth, kTime).ease(Ease::In).onDone(this, [this] { AreaDoor->hide(); });
    // The gate goes at once, so the way is open while the door is still sinking.
    if (auto gate = AreaDoor->child("Gate")) gate->hide();  // what bars the way
}

// ---- Waves --------------------------------------------------------------------------------------------------------

void AreaManager::onFrame() {
    auto level = LevelManger::Instance();
    bool runs = GameManager::Instance()->gamestate == GameState::GameRun || Play::now->isTutorial();
    if (!runs || !isCreat) return;
    // Stays true until create() has gone through the whole wave, so later groups can come while
    // earlier ones still fight.
    if (level->LevelEnemys.empty()) cancreat = true;
    if (cancreat) create();
}

void AreaManager::create() {
    auto level = LevelManger::Instance();
    if (curwave >= EnemyWaves.size()) {
        // Cleared before the call, so that this area reports its end only once.
        isCreat = false;
        return level->NextArea();
    }
    auto& groups = EnemyWaves[curwave].waves;
    if (curwaveindex >= groups.size()) {
        curwaveindex = 0;
        // Holds the next wave, or the end of the area after the last one, until no foe is left.
        cancreat = false;
        curwave++;
        return;
    }
    const EnemyWave& next = groups[curwaveindex];
    if (temptime >= next.deley) return SpawEnemy(next);
    // An empty field cuts the wait short: with a deley of 5 and the last foe gone after 2 s,
    // temptime jumps to 5 and the group comes in the next frame.
    temptime = level->LevelEnemys.empty() ? next.deley : temptime + Clock::delta();
}

void AreaManager::SpawEnemy(const EnemyWave& wave) {
    for (; curCount < wave.count; curCount++) {
        // curCount and temptime are kept, so create() calls again in the next frame and the group
        // goes on where it stopped. If the limit is met after six of eight, the last two come as
        // places get free.
        if (int(LevelManger::Instance()->LevelEnemys.size()) >= maxEnemyCount) return;  // the others wait
        if (spawnOne(wave)) continue;
        if (wave.isBoss && !curCount) LevelManger::Instance()->bossCout--;  // nobody has to beat him
        // One that can't come ends its whole group, and the next group has its turn; trying again
        // each frame would hold up the wave for good.
        break;
    }
    temptime = 0;
    curCount = 0;
    curwaveindex++;
}

ObjectRef AreaManager::birthPoint(const EnemyWave& wave) {
    ObjectRef group = wave.isBoss ? bossPoint
                      : wave.PointName >= 0 && wave.PointName < int(groundPoint.size())
                          ? groundPoint[size_t(wave.PointName)]
                          : ObjectRef();
    if (!group || !group->childCount()) return {};
    // Foes take the places in turn: with three places, index 4 gives child 1. The ground groups
    // share one counter, so a group needn't begin with its first place.
    size_t& next = wave.isBoss ? bpindex : gpindex;
    return group->child(int(next++ % size_t(group->childCount())));
}

bool AreaManager::spawnOne(const EnemyWave& wave) {
    auto pool = ResourcePool::Instance();
    auto level = LevelManger::Instance();
    auto refuse = [&](const std::string& what) {
        logError("'" + wave.enemy + "' can't come: " + what);
        return false;
    };
    ObjectRef at = birthPoint(wave);
    if (!at)
        return refuse("there is no point " + (wave.isBoss ? "for bosses" : textOf(wave.PointName)) + " in " +
                      object()->name());
    // Must be done before Init() in both branches, so that the role is set up with this wave's
    // level and kind.
    auto begin = [&](RoleInfo& info) {
        info.roleType = wave.isBoss ? EnumRoleType::Boss : EnumRoleType::Enemy;
        info.RoleID = wave.ID;
        info.level = wave.level;
        info.Slv = wave.Slv;
        info.money = wave.isBoss ? wave.money : 0;
    };
    if (wave.isBoss) {
        ObjectRef body = pool->role(wave.enemy);
        if (!body) return refuse("there is no such boss");
        // The boss is a copy of the role's template and not from the pool; the values are written
        // to the copy by the hook, before it is placed and shown.
        ObjectRef made =
            copyOf(body, {.parent = object(), .before = [&](Object& copy) { begin(*copy.get<RoleInfo>()); }});
        made->setWorldPosition(at->worldPosition());
        made->setWorldRotation(at->worldRotation());
        made->show();
        level->showBoss(made, wave.ID);
        made->get<RoleInfo>()->Init();
        return true;
    }
    ObjectRef made = pool->Spawn(wave.enemy, at->worldPosition(), at->worldRotation(), PoolType::Enemy);
    if (!made) return refuse("there is no such enemy");
    begin(*made->get<RoleInfo>());
    // Looks to where the heroes enter, not to where they stand now.
    made->faceTo(PlayerManager::Instance->playerBitthPoint.at(0)->worldPosition());
    made->get<RoleInfo>()->Init();
    return true;
}

// ---- Volumes ------------------------------------------------------------------------------------------------------

void AreaTrg::onContact(ObjectRef other) {
    if (other->tag != "Player") return;
    LevelManger::Instance()->curArea->isCreat = true;
    // Hidden, so that the area is started only once.
    object()->hide();
}

void TransTrg::onContact(ObjectRef other) {
    auto hero = other->get<Player>();
    if (!hero || GameManager::Instance()->gamestate != GameState::GameRun) return;
    // A companion who arrives first just vanishes; only the steered hero takes the team along.
    if (!hero->isSteered()) return other->hide();
    RoleInfo& r = *hero->roleInfo;
    PlayerManager::willShow = false;
    if (r.haveSerialModel) {
        PlayerManager::curModel = r.curModel;
        MDebug::Log(r.curModel, "jump scve");
    }
    // They go on with the life that they have left.
    for (auto& member : PlayerManager::Instance->roleList)
        if (auto record = RoleDataManager::Instance()->FindRoleInRolelist(member->roleInfo->RoleID))
            record->CurrentHP = member->isDead ? 0 : member->roleInfo->CurHp;
    if (r.isTrans) {
        // The flag is cleared as it is read, so the icons are put back only once.
        if (std::exchange(r.resticon, false))
            for (size_t i = 0; i < r.skills.size(); i++) display()->ChangeSkillIcon(int(i), r.skills[i].shownId());
        display()->showSkill5(true);
    }
    display()->ClearBuff();
    auto game = GameManager::Instance();
    // Set before the scene is changed; a further contact meanwhile fails the GameRun test above.
    game->gamestate = GameState::Loading;
    game->isLoading = true;
    Levels::Instance()->EnterSceondScene(LevelManger::Instance()->jumpScene);
}
