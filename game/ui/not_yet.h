#pragma once
// Stands in for managers that are being written just now.
#if __has_include("game/core/mdebug.h")
#include "game/core/mdebug.h"
#else
#include "engine/base/log.h"
struct MDebug {
    static void Log(const auto&...) {}
    static void LogError(const auto&...) {}
};
#endif
#include "engine/core/global.h"
inline Global<bool> notYetServerTime = true;
inline Global<int> notYetStage = 1;
