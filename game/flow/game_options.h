#pragma once
// How this copy of the game runs: on which device, for which channel, with what switched on.
#include "engine/core/object.h"
#include "game/flow/topic.h"

class GameOptions : public Topic<GameOptions> {
public:
    bool isLowDevice = false;  // keeps fewer screens in memory
    bool isVIPVersion = false;
    bool SkipTorialStep = false;  // no guides
    bool IsInfinite = false;  // for tests: guard mode plays its first mission on all days
    bool OpenBuy = true;      // else the top bar gives energy for nothing
    int gameVersion = 1;
    bool AllowLog = false, AllowLogWarning = false, AllowLogError = false;  // taken over by MDebug at the start
    bool AllowTestButton = false;  // screens show their test buttons; the device's clock serves for the server's
    ObjectRef SDK;                 // what plays the phone in the desktop editor

    static constexpr int kLittleMemory = 1200, kMuchMemory = 2100;  // MB
    static bool isSpecialChannel();                                 // the carriers' copies offer less
    static void ChangeGameQuality();
};
