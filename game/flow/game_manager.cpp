#include "game/flow/game_manager.h"

#include "engine/world/camera.h"
#include "game/flow/ui_game_manager.h"

void GameManager::onCreated() { UIGameManager::ChangeGameQuality(); }

void GameManager::QualitySet(GameQuilty quilty) {
    Quilty = enumInfo(quilty).find(int(quilty)) ? quilty : GameQuilty::Low;
    Camera::withShadows = Quilty != GameQuilty::Low;
}
