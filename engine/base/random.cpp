/*
 * Draws chance from one shared generator, with scripted draws going first as long as there are
 * some. Whole numbers and reals have separate queues; until and weighted end in through and so
 * share the queue of whole numbers, while inUnitDisc takes from the reals. Nothing is locked.
 * Draws for pictures keep their own state and don't shift the others.
 */
#include "engine/base/random.h"

#include <algorithm>
#include <deque>
#include <random>
#include <stdexcept>
#include <string>

namespace {
struct Source {
    std::mt19937_64 bits{std::random_device{}()};
    std::deque<int> wholeNumbers;
    std::deque<float> reals;
};
Source& source() {
    static Source one;
    return one;
}

template <class T>
T scripted(std::deque<T>& draws, T low, T high) {
    T draw = draws.front();
    // The draw leaves the queue before it is checked, so a refused one doesn't come again.
    draws.pop_front();
    if (draw < low || draw > high)
        throw std::out_of_range("scripted draw " + std::to_string(draw) + " lies outside " + std::to_string(low) +
                                " to " + std::to_string(high));
    return draw;
}
}

int Random::until(int low, int end) { return end > low ? through(low, end - 1) : low; }

int Random::through(int low, int high) {
    if (high < low) return low;
    if (!source().wholeNumbers.empty()) return scripted(source().wholeNumbers, low, high);
    return std::uniform_int_distribution<int>(low, high)(source().bits);
}

float Random::real(float low, float high) {
    if (low > high) std::swap(low, high);
    // Unlike in through, a range of one value draws nothing, and a scripted real stays in the
    // queue.
    if (low == high) return low;
    if (!source().reals.empty()) return scripted(source().reals, low, high);
    constexpr int kSteps = (1 << 24) - 1;
    // 24 bits fit a float exactly. Dividing by the highest value, not by the count, lets 1 itself
    // come out.
    float part = float(source().bits() & kSteps) / float(kSteps);
    return std::clamp(low + (high - low) * part, low, high);
}

Vec2 Random::inUnitDisc() {
    // The root spreads the points evenly: half the draws lie within 0.707, which is half the area.
    // The distance is drawn before the turn, and scripts rely on that.
    float distance = std::sqrt(real()), turn = real() * 2 * kPi;
    return {distance * std::cos(turn), distance * std::sin(turn)};
}

float Random::forPictures() {
    // This must not be 0, or the shifts would give 0 for ever.
    static uint32_t state = 0x2545F491;
    state ^= state << 13, state ^= state >> 17, state ^= state << 5;
    return float(state >> 8) / float(1 << 24);
}

int Random::weighted(std::span<const int> weights) {
    int sum = 0;
    for (int weight : weights) sum += std::max(weight, 0);
    int draw = sum > 0 ? until(0, sum) : -1;
    for (size_t i = 0; draw >= 0 && i < weights.size(); i++) {
        // Weights below 0 count as 0 here as in the sum, so the walk ends inside the list. With 2,
        // 0, 3 the draws 0 and 1 give place 0, and 2 to 4 give place 2.
        draw -= std::max(weights[i], 0);
        if (draw < 0) return int(i);
    }
    return -1;
}

void Random::seed(unsigned seed) {
    source().bits.seed(seed);
    source().wholeNumbers.clear();
    source().reals.clear();
}

void Random::script(std::vector<int> wholeNumbers, std::vector<float> reals) {
    source().wholeNumbers.insert(source().wholeNumbers.end(), wholeNumbers.begin(), wholeNumbers.end());
    source().reals.insert(source().reals.end(), reals.begin(), reals.end());
}
