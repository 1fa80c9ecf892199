#include "engine/base/lists.h"

#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "engine/base/text.h"

TEST(Lists, QuestionsToAnyList) {
    std::vector<std::string> names{"ada", "bo", "cleo"};
    EXPECT_TRUE(contains(names, "bo"));
    EXPECT_FALSE(contains(std::array{1, 2}, 3));
    EXPECT_EQ(std::pair(indexOf(names, "cleo"), indexOf(names, "dan")), std::pair(2, -1));
    EXPECT_EQ(filtered(names, [](auto& name) { return name.size() > 2; }), (std::vector<std::string>{"ada", "cleo"}));
    EXPECT_EQ(join(mapped(names, [](auto& name) { return name.size(); }), " "), "3 2 4");
    Random::script({2});
    EXPECT_EQ(Random::of(names), "cleo");
    EXPECT_THROW(Random::of(std::vector<int>()), std::out_of_range);
    Random::script({1});
    EXPECT_EQ(Random::take(names), "bo");
    EXPECT_EQ(names, (std::vector<std::string>{"ada", "cleo"}));
}
