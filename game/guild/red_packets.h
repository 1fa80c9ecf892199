#pragma once
// Red packets: diamonds for whoever of the guild is quick. Each holds so many equal shares.
#include "engine/base/dates.h"
#include "engine/core/action.h"
#include "game/guild/union_records.h"

class RedPackets {
public:
    static bool isReceived(const PackInfo& pack);  // he has a share of it
    static bool isGone(const PackInfo& pack);      // all its shares are taken
    static bool canGrab(const PackInfo& pack) { return !isReceived(pack) && !isGone(pack); }
    static int kindOf(const PackInfo& pack);      // its row in the table, from 0; the first for one it doesn't know
    static DateTime endOf(const PackInfo& pack);  // sooner for one that is empty

    // Asks for a share. It is booked when the guild gives it, also if nobody looks any more; a share whose answer got
    // lost is booked with the next one.
    static void grab(const PackInfo& pack, Action<GetRedPackJson> answer);

    static bool thank(const PackInfo& pack, Action<URLbackInfo> answer);  // once; false if he has
};
