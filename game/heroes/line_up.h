#pragma once
// The player's teams as the server keeps them, for other players to fight.
#include "engine/base/json.h"
#include "game/core/save_keys.h"

// Adds the line-up of the slot pvp1 or pvp3 to an upload, with the save texts of its heroes.
//     for (auto slot : {SAVE_KEY_ENUM::pvp1, SAVE_KEY_ENUM::pvp3}) addLineUp(upload, slot);
void addLineUp(Json& upload, SAVE_KEY_ENUM slot);
