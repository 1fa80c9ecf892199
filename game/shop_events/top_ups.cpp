/*
 * Collects the functions that TopUpCounter objects bring and passes each amount to all of them, in
 * the order they registered.
 */
#include "game/shop_events/top_ups.h"

#include <vector>

#include "engine/core/guard.h"

static std::vector<std::function<void(int)>>& topUpCounters() {
    // Created on first use, because static counters in other files may register before this file's
    // own statics exist.
    static std::vector<std::function<void(int)>> all;
    return all;
}

TopUpCounter::TopUpCounter(std::function<void(int amount)> count) { topUpCounters().push_back(std::move(count)); }

void countTopUp(int amount) {
    for (auto& count : topUpCounters()) guarded(nullptr, "a top-up", [&] { count(amount); });
}
