#include "game/flow/game_manager.h"

#include "engine/base/options.h"
#include "engine/world/camera.h"
#include "game/battle/bundle_registry.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_options.h"

template class SingleMono<GameManager>;
DESCRIBE_TYPE(GameManager, fields(isAssetbundlePool, isTest, HightQulity))
DESCRIBE_TYPE(StopsGame)
DESCRIBE_TYPE(KeepsTimeGoing)

void GameManager::onCreated() {
    static const Option bundles("bundles", "", "");
    isAssetbundlePool |= bool(bundles);
    if (isAssetbundlePool) BundleRegistry::Instance();  // begins to load them
    GameOptions::ChangeGameQuality();
}

void GameManager::QualitySet(GameQuilty quilty) {
    Quilty = enumInfo(quilty).find(int(quilty)) ? quilty : GameQuilty::Low;
    Camera::plain = Quilty == GameQuilty::Low;
}

void GameManager::goOn() {
    if (!isLoading && !isOver()) gamestate = GameState::GameRun;
}

// ---- Who stops it -------------------------------------------------------------------------------------------------

static Global<int> stopping, covering;
static Global<bool> holdsFight;

static void settleTime() {
    Clock::halt(stopping && !covering);
    if (covering) Clock::setScale(1);
}

void StopsGame::onEnabled() {
    GameState& state = GameManager::Instance()->gamestate;
    if (!(*stopping)++ && state == GameState::GameRun) {
        state = GameState::Pause;
        holdsFight = true;
    }
    settleTime();
}
void StopsGame::onDisabled() {
    --*stopping;
    settleTime();
    if (stopping || !std::exchange(holdsFight.get(), false) || !GameManager::Exists()) return;
    GameState& state = GameManager::Instance()->gamestate;
    if (state == GameState::Pause) state = GameState::GameRun;
}

void KeepsTimeGoing::onEnabled() {
    ++*covering;
    settleTime();
}
void KeepsTimeGoing::onDisabled() {
    --*covering;
    settleTime();
}
