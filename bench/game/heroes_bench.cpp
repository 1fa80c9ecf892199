// What panels and fights ask for all the time, and what the player waits for at the start.
#include <benchmark/benchmark.h>

#include "bench/game/loaded_game.h"
#include "game/items/item_data_manager.h"

// At most 20 µs a hero with all that he can wear.
static void attributesOfAHero(benchmark::State& state) {
    settings().clear();
    loadTables();
    giveEverything();
    auto& roster = RoleDataManager::Instance()->RoleList;
    size_t turn = 0;
    for (auto _ : state)
        benchmark::DoNotOptimize(DataManager::getFightAttribute(*roster[turn++ % roster.size()], false, true));
}
BENCHMARK(attributesOfAHero)->Unit(benchmark::kMicrosecond);

// At most 30 ms.
static void loadingAFullSave(benchmark::State& state) {
    settings().clear();
    loadTables();
    giveEverything();
    for (auto _ : state) {
        state.PauseTiming();
        loadTables();
        state.ResumeTiming();
        EquipmentDataManager::Instance();
        RuneDataManager::Instance();
        KyvexDataManager::Instance();
        CardDataManager::Instance();
        ItemDataManager::Instance();
        RoleDataManager::Instance();
    }
}
BENCHMARK(loadingAFullSave)->Unit(benchmark::kMillisecond);
