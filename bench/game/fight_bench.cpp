// A frame of a fight, without drawing it.
#include <benchmark/benchmark.h>

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "engine/core/scene.h"
#include "game/battle/combatants/player.h"
#include "game/battle/combatants/player_manager.h"
#include "game/battle/combatants/player_states.h"
#include "game/battle/enemies/enemy_states.h"
#include "game/battle/enemies/level_manger.h"
#include "game/battle/resource_pool.h"
#include "game/battle/skills/archer_bullet.h"
#include "game/core/panel_name.h"
#include "game/flow/game_manager.h"
#include "game/flow/levels.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/ui/ui_manager.h"

// Kept between frames so that keepFlying replaces only what is gone. CrowdedFight clears it before
// the world restarts, so no bullet of the old world is left in it.
static std::vector<ObjectRef> bullets;
// Those that have hit or left fly again, away from the shooter.
static void keepFlying(size_t count) {
    auto& foes = LevelManger::Instance()->LevelEnemys;
    auto hero = *PlayerManager::curPlayer;
    // What is gone or inactive leaves the list first, and the loop then fills it up: with 30 of
    // 100 gone, i runs from 70 to 99.
    std::erase_if(bullets, [](auto& b) { return !b || !b->active(); });
    for (size_t i = bullets.size(); i < count; i++) {
        // Odd ones come from the hero, even ones from the foes in turn. There has to be at least
        // one foe, or the remainder would divide by zero.
        Ref<RoleBase> shooter = i % 2 ? Ref<RoleBase>(hero) : Ref<RoleBase>(foes[i % foes.size()]);
        Vec3 from = shooter->place() + Vec3{0, 2, 0};
        bullets.push_back(
            ResourcePool::Instance()->Spawn(i % 2 ? "Arrow" : "FoeShot", from, Quat::euler({0, float(i) * 37, 0})));
        bullets.back()->get<ArcherBullet>()->BulletInit({.damage = 1}, shooter, "", {}, {}, false);
    }
}

// Sixty foes that never fall, against heroes who fight by themselves.
static void enterCrowd(std::vector<int> ids) {
    quietLog(true);
    settings().clear();
    restartWorld();
    // The tables load while frames pass. A failed table ends the waiting too, otherwise it would
    // go on forever.
    DataManager::Instance();
    while (!DataManager::LoadOver && DataManager::FailedTable->empty()) stepFrame();
    loadScene("0-0");
    UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
    Rows<HeroData> heroes;
    for (int id : ids) heroes.push_back(RoleDataManager::Instance()->CreateRole(id, HeroData::kTopQuality, 60));
    Levels::Instance()->EnterChallengeTowerLevel(4, heroes, GameType::Normal);
    auto runs = [] { return *PlayerManager::Instance && GameManager::Instance()->gamestate == GameState::GameRun; };
    // The fight needs some frames to begin. The limit of 2000, some 33 seconds of play, keeps a
    // fight that doesn't start from holding up the bench for good.
    for (int i = 0; i < 2000 && !runs(); i++) stepFrame(1 / 60.f);
    PlayerManager::Instance->ChangeAutoMod(true);
    for (int i = 0; i < 60; i++) {
        // Ten in a row, three apart: i = 59 stands at x = 9 * 3 - 14 = 13 and z = 5 * 3 = 15.
        ObjectRef foe = ResourcePool::Instance()->Spawn("Enemy_101", Vec3(float(i % 10) * 3 - 14, 0, float(i / 10) * 3),
                                                        {}, PoolType::Enemy);
        // Both are set before Init runs, so that it finds them.
        foe->get<RoleInfo>()->RoleID = 101, foe->get<RoleInfo>()->level = 30;
        foe->get<RoleInfo>()->Init();
    }
}
static void healAll() {
    // Foes get a new maximum as well as full health; heroes below are only filled up to their own
    // maximum. Both benches do this before each frame, so that the crowd stays the same size.
    for (auto& foe : LevelManger::Instance()->LevelEnemys) foe->roleInfo->CurHp = foe->roleInfo->HP = 1e9f;
    for (auto& hero : PlayerManager::Instance->roleList) hero->roleInfo->CurHp = hero->roleInfo->HP;
}

// With a hundred bullets: at most 1 ms.
static void CrowdedFight(benchmark::State& state) {
    enterCrowd({5001, 5012, 5003});
    for (auto _ : state) {
        healAll();
        keepFlying(100);
        stepFrame(1 / 60.f);
    }
    state.counters["foes"] = double(LevelManger::Instance()->LevelEnemys.size());
    bullets.clear();
    restartWorld();
}
// A fixed 1200 frames are 20 seconds of play, so runs can be compared even though the fight
// changes as it goes.
BENCHMARK(CrowdedFight)->Unit(benchmark::kMicrosecond)->Iterations(1200);

// Each second all three heroes cast their five skills, and every foe strikes: at most 2 ms.
static void CrowdedSkills(benchmark::State& state) {
    enterCrowd({5034, 5028, 5022});  // missiles, bombs, blades, whirls and bubbles
    auto& heroes = PlayerManager::Instance->roleList;
    for (auto& hero : heroes) {
        hero->object()->show();
        hero->automatic = true;
    }
    // Lets the shown heroes have one frame before the time starts.
    stepFrame(1 / 60.f);
    int frame = 0;
    long flying = 0;
    for (auto _ : state) {
        healAll();
        // This is a copy, unlike the heroes, so foes that come or go during the casts don't shift
        // it.
        auto foes = LevelManger::Instance()->LevelEnemys;
        // A second has 15 casts, one every four frames, which is three heroes times five skills.
        // At now = 28 the cast is 7: hero 7 % 3 = 1 with skill 7 / 3 = 2.
        int now = frame++ % 60, cast = now / 4;
        if (now % 4 == 0) {
            auto& hero = heroes[size_t(cast) % heroes.size()];
            hero->Target = foes[size_t(now) % foes.size()];
            hero->CurSkill = cast / int(heroes.size());
            hero->enter(PlayerSkill::Instance());
            hero->animator->play("Skill" + std::to_string(hero->CurSkill), .9f);
            // Stops early once the hero has left the skill, as further updates would belong to
            // another state.
            for (int i = 0; i < 8 && hero->stateType == PlayerStateType::Skill; i++)
                hero->getStateMachine()->SMUpdate();  // all its moments at once
        }
        // One foe a frame, so sixty foes take a second for their round.
        foes[size_t(now) % foes.size()]->enter(EnemyNormalAttck::Instance());
        stepFrame(1 / 60.f);
        // Summed up over all frames, and divided by their number at the end to give the mean.
        forEach<ArcherBullet>([&](ArcherBullet&) { flying++; });
    }
    state.counters["flying"] = double(flying) / double(state.iterations());
    restartWorld();
}
BENCHMARK(CrowdedSkills)->Unit(benchmark::kMicrosecond)->Iterations(1200);
