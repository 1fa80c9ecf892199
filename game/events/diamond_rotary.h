#pragma once
// The diamond wheel of a festival: five turns, each with a higher stake, which comes back multiplied.
#include <array>

#include "engine/core/action.h"

struct GiftGroup;

class DiamondRotary {
public:
    static constexpr int kTurns = 5, kSectors = 8;
    static constexpr std::array<int, kTurns> consumeDiamondArray{88, 288, 888, 2888, 8888};  // stakes
    static constexpr std::array<float, kSectors> multiples{6, 1.2f, 4, 1.6f, 10, 1.2f, 1.6f, 2};
    static constexpr int kRollMost = 1000;

    static int used();  // turns of this festival
    static int prizeOf(int turn, int sector);
    static int sectorOf(int turn, int roll);  // a roll from 0 to 1000

    struct Won {
        int sector = -1, diamonds = 0;
    };
    // The stake is taken, the prize given and the turn counted; no sector: nothing has happened.
    static Won turn();
    static GiftGroup oddsOf(int turn);
};
