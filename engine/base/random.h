#pragma once
// The one source of chance. Main thread only. An empty range of whole numbers gives its first end.
#include <span>
#include <utility>
#include <vector>

#include "engine/base/math.h"

struct Random {
    static int until(int low, int end);     // end excluded: until(0, 100) gives 0 to 99
    static int through(int low, int high);  // high included: through(0, 100) gives 0 to 100
    static int index(size_t count) { return until(0, int(count)); }
    static auto& of(const auto& list) { return list.at(index(list.size())); }  // any element; throws if there is none
    static auto take(auto& list) {                                             // the same, and it leaves the list
        const int drawn = index(list.size());
        auto taken = std::move(list.at(drawn));
        list.erase(list.begin() + drawn);
        return taken;
    }
    static float real(float low = 0, float high = 1);  // both ends included, in either order
    static Vec2 inUnitDisc();                          // draws two reals: the squared distance and the turn, 0 to 1

    static float forPictures();  // 0 to 1, for what decides nothing; it draws from a source of its own

    // The place of one of the weights, each as likely as it is heavy; -1 if none is above 0.
    // Draws one whole number below their sum.
    static int weighted(std::span<const int> weights);

    // For tests: the same seed gives the same draws. Scripted draws come out first, in their order; one that lies
    // outside the range asked for throws std::out_of_range. Seeding forgets what is left of them.
    static void seed(unsigned seed);
    static void script(std::vector<int> wholeNumbers, std::vector<float> reals = {});
};
