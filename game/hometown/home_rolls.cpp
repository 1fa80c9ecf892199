/*
 * Draws places from lists of weights and turns them into goods; the results are indexes, so the
 * weights and the list given to GetItemWithArraySub must run in parallel.
 */
#include "game/hometown/home_rolls.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"

bool IsLucky(float prob) { return prob >= Random::real(); }

std::vector<int> RandomWithProbablity(int count, const std::vector<int>& weights) {
    const auto possible = std::ranges::count_if(weights, [](int weight) { return weight > 0; });
    std::vector<int> drawn;
    // Draws again on a repeat. Counting the positive weights keeps this from running forever: {5,
    // 0, 2} with a count of 3 stops at two.
    while (int(drawn.size()) < std::min<int>(count, int(possible))) {
        const int place = Random::weighted(weights);
        if (!contains(drawn, place)) drawn.push_back(place);
    }
    return drawn;
}

std::vector<int> RandomWithSameProbablity(int count, const std::vector<int>& weights) {
    std::vector<int> drawn;
    while (count-- > 0) drawn.push_back(Random::weighted(weights));
    return drawn;
}

std::vector<int> RandomWithProbablityExceptSome(float prob, int count, const std::vector<int>& weights,
                                                const std::vector<int>& except) {
    std::vector<int> drawn;
    while (count-- > 0) {
        const int place = Random::weighted(weights);
        // Only except is checked, so these draws may still repeat one another.
        if (IsLucky(prob) && !contains(except, place)) drawn.push_back(place);
    }
    return drawn;
}

std::vector<int> GetItemWithArraySub(const std::vector<int>& list, const std::vector<int>& places) {
    return mapped(places, [&](int place) { return list.at(size_t(place)); });
}
