#pragma once
#include "engine/core/global.h"

// The end of a fight against other players' teams
class PVPEndPanelManager {
public:
    static Global<int> isWin;
};
