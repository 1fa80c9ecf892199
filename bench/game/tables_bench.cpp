/*
 * Measures reading the game's tables. One bench runs the whole start, frame by frame, from a
 * restarted world until the DataManager is done or a table has failed, and notes the slowest frame
 * too. The other times ConfigData alone.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/core/frame.h"
#include "game/battle/config_data.h"
#include "game/core/data_manager.h"

// All tables of the start, over their twelve frames. The player waits for it: it has to stay below 300 ms in all.
static void tablesOfTheStart(benchmark::State& state) {
    // Lives outside the rounds, so it is the slowest frame of them all.
    double slowest = 0;
    for (auto _ : state) {
        restartWorld();
        DataManager::Instance();
        while (!DataManager::LoadOver && DataManager::FailedTable->empty()) {
            auto begin = std::chrono::steady_clock::now();
            stepFrame();
            std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
            slowest = std::max(slowest, took.count());
        }
    }
    // The loop above ends on success and on failure alike; only here are they told apart.
    if (!DataManager::LoadOver) state.SkipWithError("a table can't be read");
    state.counters["slowest frame, ms"] = slowest;
}
BENCHMARK(tablesOfTheStart)->Unit(benchmark::kMillisecond);

static void tableOfWaves(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        restartWorld();
        DataManager::Instance();
        // The restart and the DataManager come before this, so they don't count.
        state.ResumeTiming();
        ConfigData::Instance();
    }
}
BENCHMARK(tableOfWaves)->Unit(benchmark::kMillisecond);
