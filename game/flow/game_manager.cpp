#include "game/flow/game_manager.h"

#include "engine/world/camera.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_options.h"

template class SingleMono<GameManager>;
DESCRIBE_TYPE(GameManager, fields(isAssetbundlePool, isTest, HightQulity))

void GameManager::onCreated() { GameOptions::ChangeGameQuality(); }

void GameManager::QualitySet(GameQuilty quilty) {
    Quilty = enumInfo(quilty).find(int(quilty)) ? quilty : GameQuilty::Low;
    Camera::withShadows = Quilty != GameQuilty::Low;
}
