// All red dots of goals and daily gifts, as the hub asks for them.
#include <benchmark/benchmark.h>

#include "bench/game/loaded_game.h"
#include "game/tasks/achievement_manager.h"
#include "game/tasks/daily_modes.h"
#include "game/tasks/medal_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/tasks/welfare_center.h"

// At most 0.1 ms.
static void RedDotsOfGoals(benchmark::State& state) {
    loadFullPlayer();
    MedalDataManager::Instance()->GetConfigs();
    for (auto _ : state) {
        bool any = AchievementManager::CheckAch(true, 0);
        any |= WelfareCenterWindow::CanShowRedDot();
        any |= MedalDataManager::Instance()->hasBonusNotReceive();
        any |= SevenDayDataManager::Instance()->hasReward();
        any |= DailyTask_Window::CanShowRedpoint();
        benchmark::DoNotOptimize(any);
    }
    restartWorld();
}
BENCHMARK(RedDotsOfGoals)->Unit(benchmark::kMicrosecond);
