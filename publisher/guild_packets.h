#pragma once
// Red packets: diamonds for the guild in the name of a member who has paid, in equal shares for those who are quick.
#include <cstdint>

#include "engine/base/dates.h"

constexpr int kPacketDays = 5;  // then one is gone, whatever is left in it

void startCounting(int64_t uid);             // he has joined: what he pays from now on
void countPaid(int64_t uid, int64_t total);  // all that he has ever paid: may release packets in his name

// One of the folk looks in: he takes a share of each packet, and sometimes he is the one who pays.
void lookForPackets(int64_t uid, int guild, DateTime when);
void dropOldPackets();
