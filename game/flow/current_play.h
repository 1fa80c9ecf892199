#pragma once
// The stage that is chosen on the map, and whether a level is being played. play.h tells what is played there.
#include "engine/core/global.h"
#include "game/core/player_data.h"

class CurrentPlay {
public:
    static Global<int> CurrentLevel;  // that stage
    static Global<TOLLGATE_MODE> tollgateMode;
    static Global<bool> isInGame;          // a level is being played
    static Global<bool> showSkinDiscount;  // a skin was tried in it, and is offered afterwards
};
