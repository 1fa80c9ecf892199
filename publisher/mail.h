#pragma once
// The mailbox that the server keeps for each player.
#include <cstdint>
#include <string>

// Rewards are "kind_goods_count", with blanks between them. Without any it is a plain message. Its day is today.
void sendMail(int64_t uid, const std::string& title, const std::string& content, const std::string& rewards = "",
              const std::string& day = "");
bool hasNewMail(int64_t uid);  // since the last time the list was asked for
