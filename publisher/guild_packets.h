#pragma once
// Red packets: diamonds for the guild in the name of a member who has paid, in equal shares for those who are quick.
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/base/dates.h"

constexpr int kPacketDays = 5;  // then one is gone, whatever is left in it

void startCounting(int64_t uid);             // he has joined: what he pays from now on
void countPaid(int64_t uid, int64_t total);  // all that he has ever paid: may release packets in his name

// One of the folk looks in: he takes a share of each packet, and sometimes he is the one who pays. After days away
// thousands have done so, each later than the one before.
class PacketHunt {
public:
    PacketHunt();
    void lookIn(int64_t uid, int guild, DateTime when);

private:
    struct Open {
        std::string date;
        int left;
        std::set<int64_t> takers;
    };
    std::map<int, std::vector<Open>> open;  // by guild
};
void dropOldPackets();
