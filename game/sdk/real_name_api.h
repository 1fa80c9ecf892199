#pragma once
// The publisher's page on which players show who they are, and the gift for it.
#include <string>

#include "engine/core/action.h"

struct RealNameAPI {
    static void checkIsGetRealNameReward(Action<bool> callback);
    static void showRealName(Action<bool, int> callback);       // whether he has shown it, and his age
    static void getRealNameReward(Action<std::string> answer);  // of an open request: sdk/open_requests.h
};
