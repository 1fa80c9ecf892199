#include "game/flow/scene_loaders.h"

void LoadingManager::OnShow(Action<> action) {
    object()->get<EnterLoadingManager>()->disable();
    object()->get<ExitLoadingManager>()->disable();
    handOver = action;
}

void LoadingManager::onEnabled() { start(runHandOver()); }

Routine LoadingManager::runHandOver() {
    co_await seconds(.1f);
    Action<> action = std::exchange(handOver.get(), {});
    action();
}
