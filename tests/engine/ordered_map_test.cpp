#include "engine/base/ordered_map.h"

#include <gtest/gtest.h>

#include <string>

static std::string read(const OrderedMap<int, std::string>& map) {
    std::string text;
    for (auto& [key, value] : map) text += std::to_string(key) + value + " ";
    return text;
}

TEST(OrderedMap, KeepsTheOrderThroughChangesAndCopies) {
    OrderedMap<int, std::string> map{{5, "a"}, {1, "b"}, {3, "c"}, {5, "d"}};
    std::string& kept = map[3];
    for (int i = 10; i < 1000; i++) map[i];
    for (int i = 10; i < 1000; i++) EXPECT_TRUE(map.erase(i));
    kept = "still here";
    EXPECT_EQ(read(map), "5d 1b 3still here ");

    auto copy = map;
    map.erase(1);
    map[1] = "late";
    EXPECT_FALSE(map.erase(9));
    EXPECT_EQ(read(map), "5d 3still here 1late ");
    EXPECT_EQ(copy.find(1)->second, "b");  // the copy finds its own entries
    copy.erase(copy.find(5));
    EXPECT_EQ(read(copy), "1b 3still here ");
    EXPECT_TRUE(map.contains(5));

    map = std::move(copy);
    EXPECT_EQ(map.at(3), "still here");
    EXPECT_EQ(map.find(5), map.end());
    EXPECT_THROW(map.at(5), std::out_of_range);
}
