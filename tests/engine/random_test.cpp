#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <array>
#include <set>

TEST(Random, RangesReachBothTheirEndsAndNothingMore) {
    Random::seed(7);
    std::set<int> until, through;
    for (int i = 0; i < 500; i++) {
        until.insert(Random::until(-2, 2));
        through.insert(Random::through(-2, 2));
        float real = Random::real(1, 3);
        ASSERT_TRUE(real >= 1 && real <= 3);
        ASSERT_LE(Random::inUnitDisc().length(), 1.00001f);
    }
    EXPECT_EQ(until, (std::set{-2, -1, 0, 1}));
    EXPECT_EQ(through, (std::set{-2, -1, 0, 1, 2}));
    EXPECT_EQ(Random::until(5, 5), 5);
    EXPECT_EQ(Random::index(0), 0);
}

TEST(Random, SameSeedGivesTheSameDraws) {
    auto draws = [] {
        Random::seed(42);
        std::vector<int> drawn;
        for (int i = 0; i < 10; i++) drawn.push_back(Random::until(0, 1000000));
        return drawn;
    };
    EXPECT_EQ(draws(), draws());
}

TEST(Random, ScriptedDrawsComeFirst) {
    Random::script({99, 0}, {1});
    EXPECT_EQ(Random::until(0, 100), 99);
    EXPECT_EQ(Random::real(), 1);
    EXPECT_EQ(Random::until(0, 100), 0);

    Random::script({100, 3});
    EXPECT_THROW(Random::until(0, 100), std::out_of_range);
    Random::seed(1);  // forgets the 3
    Random::script({7});
    EXPECT_EQ(Random::through(0, 7), 7);
}

TEST(Random, WeightedPickFollowsTheWeights) {
    std::array weights{0, 2, -5, 3};
    Random::script({0, 1, 2, 4});
    for (int expected : {1, 1, 3, 3}) EXPECT_EQ(Random::weighted(weights), expected);
    EXPECT_EQ(Random::weighted(std::array{0, 0}), -1);
    EXPECT_EQ(Random::weighted({}), -1);
}
