#pragma once
#include "engine/core/action.h"
#include "engine/core/global.h"

// Films that help out with gold or diamonds.
class AdsEgySupManager {
public:
    static Global<bool> IsShowCoin, IsShowDia, IsShowHor;  // the offer is on the screen
    // What to do when there is too little of a currency: -11 gold, -4 diamonds, -12 honour. None if there is no film.
    static Action<> haveAward(int /*supportType*/, bool /*isShow*/, Action<> /*onVideoSuccess*/ = {}) { return {}; }
};
