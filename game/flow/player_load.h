#pragma once
// The login screen, the first of the game.
#include "engine/core/global.h"

class PlayerLoad {
public:
    static inline Global<bool> isUserLoad;  // an account is logged in, and not a guest
};
