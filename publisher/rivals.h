#pragma once
// The players who are always there, so that nobody is alone in the arena. tools/rivals makes them with the game's own
// heroes. What they do needs no memory: everybody who looks at the same time sees the same.
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/json.h"

struct Rival {
    int64_t uid;
    int place;  // 0 is the weakest
    std::string nickname, player;
    Json lineUp, heroes;  // as a game uploads them
    Json best;            // his strongest hero, as for the board
    int score;            // in the arena: the middle of his ups and downs
};
const std::vector<Rival>& rivals();  // the weakest first
const Rival* findRival(int64_t uid);

// 0 up to and without `end`: always the same for that player and time.
int luckOf(int64_t uid, int64_t when, int end);
