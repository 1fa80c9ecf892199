#pragma once
// Opens a box many times: what comes out is what the player is told.
//     expectOdds(*gift, 3000, [&] { return boxes->GetRoleOfTenGalaxyCall(gift->ID); });
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "game/items/gift_data.h"
#include "game/items/gift_odds.h"

void expectOdds(const GiftData& gift, int boxes, auto draw) {
    std::map<int, double> expected;
    for (auto& group : oddsOf(gift))
        for (auto& chance : group.chances) expected[chance.goods] += group.draws * chance.percent / 100;
    std::map<int, int> came;
    for (int i = 0; i < boxes; i++)
        for (int goods : draw()) came[goods]++;
    EXPECT_EQ(came.size(), expected.size()) << gift.ID;
    for (auto [goods, each] : expected)
        EXPECT_NEAR(came[goods], each * boxes, 5 * std::sqrt(each * boxes)) << goods << " from " << gift.ID;
}
