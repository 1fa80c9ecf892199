#pragma once
// Asks the server every few minutes whether there is anything new for the player: the time, mail, what he has paid. An
// account that was blocked, or that logged in elsewhere, is stopped from here.
#include "game/ui/single_mono.h"

class HeartBeatManager : public SingleMono<HeartBeatManager> {
public:
    static inline Global<int> timing = 300;    // seconds between two; the server may change it
    static inline Global<float> temp;          // since the last one
    static inline Global<bool> isGetMailList;  // the mails have been asked for once in this run

    static void CheckHeart();
    static void CheckHeartOnStart();
    static bool CorrectTime();  // whether the server's date may set the game's clock
    static void OnCheckHeartCallBack(const std::string& reply);

    void onFrame() override;
    void onFocus(bool) override { temp = float(timing); }
    DESCRIBED
};
