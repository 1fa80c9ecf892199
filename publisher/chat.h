#pragma once
// What the chat server (publisher/chat) shares with the publisher who starts it.
#include <cstdint>
#include <string>

#include "engine/base/options.h"

extern const Option chatListen;  // where it listens; without it on this machine only

// How a player proves there that he has logged in: only this publisher can write it.
std::string chatTicket(int64_t uid);
