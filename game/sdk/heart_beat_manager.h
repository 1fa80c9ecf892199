#pragma once
// Asks the server every few minutes whether there is anything new for the player: the time, mail, what he has paid. An
// account that was blocked, or that logged in elsewhere, is stopped from here.
#include "game/core/single_mono.h"

class HeartBeatManager : public SingleMono<HeartBeatManager> {
public:
    static Global<int> timing;          // seconds between two; the server may change it
    static Global<float> temp;          // since the last one
    static Global<bool> isGetMailList;  // the mails have been asked for once in this run

    static void CheckHeart();
    static void CheckHeartOnStart();
    static bool CorrectTime();  // whether the server's date may set the game's clock
    static void OnCheckHeartCallBack(const std::string& reply);

    void onFrame() override;
    void onFocus(bool) override { temp = float(timing); }
    DESCRIBED
};
