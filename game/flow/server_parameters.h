#pragma once
// What the game takes from the parameters that the publisher's servers send: switches, and above all the time.
#include "engine/core/global.h"
#include "game/flow/topic.h"

class ServerParameters : public Topic<ServerParameters> {
public:
    static Global<bool> isCheckHeart, openKefuBtn;
    int CorrectTime = 0;  // 1: on developers' channels the server doesn't correct the time
    bool getVip = false;  // the server has told what the player has paid
    void ReadServerParameters();
};
