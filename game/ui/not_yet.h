#pragma once
// Stands in for the player's record, which is being written just now.
#include "engine/core/global.h"
inline Global<int> notYetStage = 1;
