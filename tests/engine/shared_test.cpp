#include "engine/core/shared.h"

#include <gtest/gtest.h>

#include <string>

namespace {
struct Gem {
    int power = 0;
};
struct Ring {
    std::string name;
    std::vector<int> sizes;
    std::vector<Shared<Gem>> gems;
    Shared<Gem> favourite;
};
struct Named {
    std::string title;
};
struct Crown : Ring, Named {};
}

TEST(Shared, AllWhoKeepItSeeOneRecordAndNoneThrows) {
    Shared ring{Ring{.name = "old"}};
    Shared<Ring> same = ring, other{Ring{.name = "old"}}, none;
    same->name = "new";
    EXPECT_EQ(ring->name, "new");
    EXPECT_TRUE(ring == same && ring != other && none == nullptr && !none);
    EXPECT_THROW(none->name, NoneError);
    ring = std::move(same);
    EXPECT_TRUE(!same && ring->name == "new");
}

TEST(Shared, ClonesAreDeepAndKeepInnerSharing) {
    Shared crown{Crown()};
    Shared gem{Gem{5}};
    crown->gems = {gem, nullptr, gem};
    crown->favourite = gem;
    crown->sizes = {1, 2};
    crown->title = "first";

    Shared<Named> clone = cloneOf(Shared<Named>(crown));  // whole, though asked for by its second base
    EXPECT_EQ(clone->title, "first");
    Ring& ring = static_cast<Crown&>(*clone);
    EXPECT_TRUE(ring.gems[0] == ring.favourite && ring.gems[2] == ring.favourite && !ring.gems[1]);
    ring.favourite->power = 7;
    ring.sizes[0] = 9;
    EXPECT_EQ(gem->power, 5);
    EXPECT_EQ(crown->sizes[0], 1);
    EXPECT_FALSE(cloneOf(Shared<Gem>()));
    EXPECT_TRUE(Shared<Gem>(gem) == gem);  // plain copies go on sharing
}
