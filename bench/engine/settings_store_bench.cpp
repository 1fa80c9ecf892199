/*
 * Measures a settings store with ten thousand keys: changing them all, flushing a single change,
 * and opening the file. Every bench works in a temporary folder of its own, declared before the
 * store, so that the store is gone before the folder is.
 */
#include "engine/base/settings_store.h"

#include <benchmark/benchmark.h>

#include "tests/temporary_folder.h"

static const int kKeys = 10000;

static void fill(SettingsStore& store, int value) {
    // The text depends on value + i, so a higher value in the next round changes every key: key 0
    // goes from "text 1" to "text 2".
    for (int i = 0; i < kKeys; i++)
        store.set("some/longer key " + std::to_string(i), "text " + std::to_string(value + i));
}

// What the main thread pays for changing all keys while a writer is at work beside it.
static void settingsChangeAll(benchmark::State& state) {
    TemporaryFolder folder;
    SettingsStore store;
    if (!store.open(folder / "a.xml")) return state.SkipWithError("no file");
    int value = 0;
    for (auto _ : state) fill(store, ++value);
    state.SetItemsProcessed(state.iterations() * kKeys);
}
BENCHMARK(settingsChangeAll)->Unit(benchmark::kMillisecond);

// One changed key, waited for: the whole file goes to disk.
static void settingsFlush(benchmark::State& state) {
    TemporaryFolder folder;
    SettingsStore store;
    if (!store.open(folder / "a.xml")) return state.SkipWithError("no file");
    fill(store, 0);
    int value = 0;
    for (auto _ : state) {
        store.set("one", ++value);
        if (!store.flush()) state.SkipWithError("not written");
    }
}
// Real time is what counts here, since time spent waiting for the disk hardly shows in processor
// time.
BENCHMARK(settingsFlush)->Unit(benchmark::kMillisecond)->UseRealTime();

static void settingsOpen(benchmark::State& state) {
    TemporaryFolder folder;
    SettingsStore store;
    if (!store.open(folder / "a.xml")) return state.SkipWithError("no file");
    fill(store, 0);
    for (auto _ : state)
        if (!store.open(folder / "a.xml")) state.SkipWithError("not read");
}
BENCHMARK(settingsOpen)->Unit(benchmark::kMillisecond);
