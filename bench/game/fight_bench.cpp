// A frame of a fight, without drawing it.
#include <benchmark/benchmark.h>

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/enemies/enemy.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/flow/current_play.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/ui_manager.h"

static std::vector<ObjectRef> bullets;
// Those that have hit or left fly again, away from the shooter.
static void keepFlying(size_t count) {
    auto& foes = LevelManger::Instance()->LevelEnemys;
    auto hero = *PlayerManager::curPlayer;
    std::erase_if(bullets, [](auto& b) { return !b || !b->active(); });
    for (size_t i = bullets.size(); i < count; i++) {
        Ref<RoleBase> shooter = i % 2 ? Ref<RoleBase>(hero) : Ref<RoleBase>(foes[i % foes.size()]);
        Vec3 from = shooter->place() + Vec3{0, 2, 0};
        bullets.push_back(
            ResourcePool::Instance()->Spawn(i % 2 ? "Arrow" : "FoeShot", from, Quat::euler({0, float(i) * 37, 0})));
        bullets.back()->get<ArcherBullet>()->BulletInit({.damage = 1}, shooter, "", {}, {}, false);
    }
}

// Three heroes who fight by themselves against sixty foes that never fall, among a hundred bullets: at most 1 ms.
static void CrowdedFight(benchmark::State& state) {
    quietLog(true);
    settings().clear();
    restartWorld();
    DataManager::Instance();
    while (!DataManager::LoadOver && DataManager::FailedTable->empty()) stepFrame();
    loadScene("0-0");
    UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
    Rows<HeroData> heroes;
    for (int id : {5001, 5012, 5003})
        heroes.push_back(RoleDataManager::Instance()->CreateRole(id, HeroData::kTopQuality, 60));
    Levels::Instance()->EnterChallengeTowerLevel(4, heroes, GameType::Normal);
    auto runs = [] { return *PlayerManager::Instance && GameManager::Instance()->gamestate == GameState::GameRun; };
    for (int i = 0; i < 2000 && !runs(); i++) stepFrame(1 / 60.f);
    PlayerManager::Instance->get()->ChangeAutoMod(true);
    for (int i = 0; i < 60; i++) {
        ObjectRef foe = ResourcePool::Instance()->Spawn("Enemy_101", Vec3(float(i % 10) * 3 - 14, 0, float(i / 10) * 3),
                                                        {}, PoolType::Enemy);
        foe->get<RoleInfo>()->RoleID = 101, foe->get<RoleInfo>()->level = 30;
        foe->get<RoleInfo>()->Init();
    }
    for (auto _ : state) {
        for (auto& foe : LevelManger::Instance()->LevelEnemys) foe->roleInfo->CurHp = foe->roleInfo->HP = 1e9f;
        for (auto& hero : PlayerManager::Instance->get()->roleList) hero->roleInfo->CurHp = hero->roleInfo->HP;
        keepFlying(100);
        stepFrame(1 / 60.f);
    }
    state.counters["foes"] = double(LevelManger::Instance()->LevelEnemys.size());
    bullets.clear();
    restartWorld();
}
BENCHMARK(CrowdedFight)->Unit(benchmark::kMicrosecond)->Iterations(1200);
