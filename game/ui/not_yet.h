#pragma once
// Stands in for managers that are being written just now.
#include "engine/core/global.h"
#include "game/core/mdebug.h"
inline Global<bool> notYetServerTime = true;
inline Global<int> notYetStage = 1;
