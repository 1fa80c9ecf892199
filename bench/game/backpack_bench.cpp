// The longest list of the game: 500 pieces of equipment in the backpack.
#include <benchmark/benchmark.h>

#include "bench/game/loaded_game.h"
#include "engine/screen/paint.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/items/backpack_manager.h"
#include "game/ui/ui_manager.h"

// The panel has been open for a frame when this returns, so OpenBackpack measures opening it again
// and not the very first time.
static void fillBackpack() {
    loadFullPlayer();
    UIManagerBase::Instances()->OpenPanel(PanelName::BackpackPanel);
    stepFrame();
}

// At most 10 ms, with its first picture.
static void OpenBackpack(benchmark::State& state) {
    fillBackpack();
    auto ui = UIManagerBase::Instances();
    Paint paint;
    for (auto _ : state) {
        state.PauseTiming();
        // Hiding needs a frame of its own, which is kept out of the time together with it.
        ui->HidePanel(PanelName::BackpackPanel);
        stepFrame();
        state.ResumeTiming();
        ui->OpenPanel(PanelName::BackpackPanel);
        stepFrame();
        Screen::draw(paint);
    }
    restartWorld();
}
BENCHMARK(OpenBackpack)->Unit(benchmark::kMicrosecond);

// At most 1 ms.
static void ScrollBackpack(benchmark::State& state) {
    fillBackpack();
    auto list = BackpackManager::Instance()->object()->below("Grids")->get<RecyclingList>();
    Paint paint;
    float at = 0;
    for (auto _ : state) {
        // The offset grows by 40 a frame up to 6040, the first value above 6000, and then starts
        // again at 0, a jump over the whole way.
        list->setOffset({0, at = at > 6000 ? 0 : at + 40});
        stepFrame();
        Screen::draw(paint);
    }
    // Shows how many cells stand in for the whole list; it has to be read before the world
    // restarts.
    state.counters["cells"] = list->Content->childCount();
    restartWorld();
}
BENCHMARK(ScrollBackpack)->Unit(benchmark::kMicrosecond);
