#pragma once
// The 3v3 honour battle: from Monday to Friday each day counts by itself, Saturday and Sunday together.
#include <cstdint>
#include <vector>

struct Honour {
    int64_t uid;
    int wins, total;
};
std::vector<Honour> weekendRanking();  // of this weekend, or else of the last one; the best first
