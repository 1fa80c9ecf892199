// The longest list of the game: 500 pieces of equipment in the backpack.
#include <benchmark/benchmark.h>

#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "engine/screen/paint.h"
#include "engine/screen/scroll.h"
#include "game/core/time_data_manager.h"
#include "game/items/backpack_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/full_save.h"

static void fillBackpack() {
    quietLog(true);
    settings().clear();
    restartWorld();
    DataManager::Instance();
    while (!DataManager::LoadOver && DataManager::FailedTable->empty()) stepFrame();
    giveEverything();
    TimeDataManager::SetNowTime(DateTime(2024, 3, 7, 12));  // the screen needs the server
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
        list->setOffset({0, at = at > 6000 ? 0 : at + 40});
        stepFrame();
        Screen::draw(paint);
    }
    state.counters["cells"] = list->Content->childCount();
    restartWorld();
}
BENCHMARK(ScrollBackpack)->Unit(benchmark::kMicrosecond);
