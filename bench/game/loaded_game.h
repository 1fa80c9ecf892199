#pragma once
// The game with all its tables, for what is measured.
#include "engine/base/log.h"
#include "engine/base/settings_store.h"
#include "engine/core/frame.h"
#include "game/core/time_data_manager.h"
#include "tests/game/full_save.h"

inline void loadTables() {
    quietLog(true);
    restartWorld();
    DataManager::Instance();
    while (!DataManager::LoadOver && DataManager::FailedTable->empty()) stepFrame();
}
inline void loadFullPlayer() {  // and the server has told the time
    settings().clear();
    loadTables();
    giveEverything();
    TimeDataManager::SetNowTime(DateTime(2024, 3, 7, 12));
}
