#include "game/flow/current_play.h"

#include "game/core/reset_table.h"
#include "game/flow/ui_game_manager.h"

static const AtReset newDay("UIGameManager::ClearRunModeData", &UIGameManager::ClearRunModeData);

Global<int> CurrentPlay::CurrentLevel;
Global<TOLLGATE_MODE> CurrentPlay::tollgateMode;
Global<bool> CurrentPlay::isInGame;
Global<bool> CurrentPlay::showSkinDiscount;
