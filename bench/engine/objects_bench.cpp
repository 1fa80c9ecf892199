/*
 * Measures what a frame costs when its objects do next to nothing. Ten thousand counters run once
 * through stepFrame and once in a plain loop over the same hook, so the difference is the price of
 * the frame's own machinery. A third bench wakes a thousand routines a frame. Each begins and ends
 * with a restarted world.
 */
#include <benchmark/benchmark.h>

#include "engine/core/component.h"
#include "engine/core/frame.h"

namespace {
struct Counter : Component {
    long sum = 0;
    void onFrame() override { sum += Clock::frame(); }
    DESCRIBE(Counter)
};
struct Waiter : Component {
    Routine wait() {
        // It has no end, so every routine started stays and waits again after each frame.
        for (;;) co_await nextFrame();
    }
    DESCRIBE(Waiter)
};
std::vector<Ref<Counter>> makeCounters(int count) {
    restartWorld();
    std::vector<Ref<Counter>> all;
    for (int i = 0; i < count; i++) all.push_back(Object::make("counter")->add<Counter>());
    stepFrame();
    return all;
}
}

static void FrameHooks(benchmark::State& state) {
    auto counters = makeCounters(10000);
    for (auto _ : state) stepFrame();
    restartWorld();
}
BENCHMARK(FrameHooks)->Unit(benchmark::kMicrosecond);

static void FrameHooksAsPlainLoop(benchmark::State& state) {
    std::vector<Component*> plain;
    // Only bare pointers are kept and the Refs go after this loop, so the counters have to live in
    // the world until restartWorld below.
    for (auto& c : makeCounters(10000)) plain.push_back(c.get());
    for (auto _ : state)
        for (Component* c : plain) c->onFrame();
    restartWorld();
}
BENCHMARK(FrameHooksAsPlainLoop)->Unit(benchmark::kMicrosecond);

static void WakeRoutines(benchmark::State& state) {
    restartWorld();
    auto waiter = Object::make("waiter")->add<Waiter>();
    for (int i = 0; i < 1000; i++) waiter->start(waiter->wait());
    for (auto _ : state) stepFrame();
    restartWorld();
}
BENCHMARK(WakeRoutines)->Unit(benchmark::kMicrosecond);
