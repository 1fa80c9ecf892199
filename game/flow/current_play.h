#pragma once
// What is chosen in town, to be played next. What is being played then is another matter: play.h.
#include "engine/core/global.h"
#include "game/core/player_data.h"

class CurrentPlay {
public:
    static Global<int> CurrentLevel;  // the stage
    static Global<TOLLGATE_MODE> tollgateMode;
    static Global<bool> isInGame;          // a level is being played
    static Global<bool> showSkinDiscount;  // a skin was tried in it, and is offered afterwards
    static Global<bool> CanClick;
};
