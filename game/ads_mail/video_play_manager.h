#pragma once
// Films that the player may watch for a reward. There are none yet: what offers them stays hidden.
#include "game/ui/tips_window.h"

class VideoPlayManager {
public:
    static void PlayVideo(int /*position*/, Action<> /*end*/, int /*androidPosition*/ = 0) {
        TipsWindow::Instance()->CreatTips("今日观看次数已达上限~");
    }
    static bool CheckDisplayVideo(int /*position*/) { return false; }
    static int GetPanelRemainVideoTimes(int /*position*/, int /*androidPosition*/) { return 0; }
};
