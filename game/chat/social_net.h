#pragma once
// Who the player is to the chat server.
#include <cstdint>

#include "engine/core/global.h"

struct SocialNet {
    static Global<uint64_t> UserID;
    static constexpr int GameID = 812;
};

struct RequestStless {
    static Global<int> sModId;  // the server's module that takes requests without a session
};
