#pragma once
// Who plays. An account has a name; the guest of this device has none.
#include <cstdint>
#include <string>

// For the work of a request: the account of whoever asks. Throws a Refusal if nobody is logged in on this phone, or if
// the account has been logged in elsewhere since.
int64_t player();

int64_t accountFor(int64_t uid);  // itself, or the one that a guest would log in with

std::string nicknameOf(int64_t uid);
void setNickname(int64_t uid, const std::string& nickname);
