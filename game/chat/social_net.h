#pragma once
// Who the player is to the chat server.
#include <cstdint>

#include "engine/core/global.h"

struct SocialNet {
    // His number there, as the publisher knows it. It is remembered for as long as the publisher doesn't answer.
    struct Number {
        operator uint64_t() const;
        const Number& operator=(uint64_t id) const;
    };
    static constexpr Number UserID{};
    static uint64_t accountNumber();  // of the account that is logged in now; 0 without one

    static int serverId();      // the chat server that he belongs to, 0 until it is known
    static void learnServer();  // asks for it, once

    static Global<uint32_t> cid, eid;  // of the session, as the server's last reply had them
    static constexpr int GameID = 812;
};
