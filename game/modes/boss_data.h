#pragma once
// The world boss of a weekday, at one of its three difficulties.
#include "engine/core/describe.h"

struct BossInfo {
    int MapId = 0;
    int RoleId = 0;  // the hero it is made from
    std::string Info;
    std::vector<int> Drops, DropNum;  // for the first win
    std::string Describe;
    std::vector<int> Level;  // the stages of all three difficulties, the easy one first
    std::string Model;
    DESCRIBED
};
