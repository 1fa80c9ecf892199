#include "game/flow/current_play.h"

#include "game/core/reset_table.h"
#include "game/flow/ui_game_manager.h"

static const AtReset newDay("UIGameManager::ClearRunModeData", &UIGameManager::ClearRunModeData);

Global<GameType> CurrentPlay::gameType = GameType::Normal;
Global<int> CurrentPlay::CurrentLevel;
Global<TOLLGATE_MODE> CurrentPlay::tollgateMode;
Global<bool> CurrentPlay::isInGame;
Global<bool> CurrentPlay::isTry;
Global<bool> CurrentPlay::showSkinDiscount;
Global<bool> CurrentPlay::IsSweep;
Global<bool> CurrentPlay::IsSuccessPanel;
Global<bool> CurrentPlay::IsFailPanel;
Global<bool> CurrentPlay::CanClick = true;

bool CurrentPlay::isAgainstPlayers() { return gameType == GameType::PVP || gameType == GameType::MultiPvp; }
bool CurrentPlay::isLeftByBackKey() { return gameType != GameType::Tutorial && !isAgainstPlayers(); }
