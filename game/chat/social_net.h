#pragma once
// Who the player is to the chat server.
#include <cstdint>

#include "engine/core/global.h"

struct SocialNet {
    static Global<uint64_t> UserID;
    static Global<uint32_t> cid, eid;  // of the session, as the server's last reply had them
    static constexpr int GameID = 812;
};
