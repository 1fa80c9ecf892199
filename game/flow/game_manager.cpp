#include "game/flow/game_manager.h"

#include "engine/world/camera.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_options.h"

template class SingleMono<GameManager>;
DESCRIBE_TYPE(GameManager, fields(isAssetbundlePool, isTest, HightQulity))

void GameManager::onCreated() { GameOptions::ChangeGameQuality(); }

void GameManager::QualitySet(GameQuilty quilty) {
    Quilty = enumInfo(quilty).find(int(quilty)) ? quilty : GameQuilty::Low;
    Camera::plain = Quilty == GameQuilty::Low;
}

void GameManager::Pause() {
    Clock::setScale(0);
    hold();
}
void GameManager::Resume() {
    Clock::setScale(1);
    letGo();
}

void GameManager::hold() {
    if (isOver()) return;
    if (!held || gamestate != GameState::Pause) held = gamestate;  // else a second window lies over the first
    gamestate = GameState::Pause;
}
void GameManager::letGo() {
    auto before = std::exchange(held, {});
    if (before && gamestate == GameState::Pause) gamestate = *before;
}

void GameManager::goOn() {
    if (!isLoading && !isOver()) gamestate = GameState::GameRun;
}
