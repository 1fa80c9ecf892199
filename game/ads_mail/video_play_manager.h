#pragma once
// Films that the player may watch for a reward. There are none yet: what offers them stays hidden.
#include "engine/core/action.h"

class VideoPlayManager {
public:
    static bool CheckDisplayVideo(int position) { return (void)position, false; }
    static int GetPanelRemainVideoTimes(int position, int androidPosition) { return (void)position, (void)androidPosition, 0; }
};
