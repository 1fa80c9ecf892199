#pragma once
// Where a hero's fragments come from, as the goods table says it (Items, SceneID): stages, whose numbers tell the mode,
// or one of these in place of another source.
#include <algorithm>
#include <array>
#include <initializer_list>

namespace FragmentSource {
inline constexpr int kDarkBlade = 601;  // a stage of one hero's legend that gives another's fragments
inline constexpr int kMonthCard = -1, kOwnJourney = -2, kValuePacks = -4, kMedal = -5, kStarShop = -6, kSevenDays = -7;

constexpr bool isStory(int stage) { return stage > 0 && stage < 100; }
constexpr bool isPrison(int stage) { return (stage >= 100 && stage < 200) || (stage > 900 && stage < 1000); }
constexpr bool isBadgeEvent(int stage) { return stage >= 1100 && stage <= 1105; }
constexpr bool isWorldBoss(int stage) { return stage >= 1200 && stage < 1300; }

// Heroes who join at the end of a journey of their own, and grow on it. Nobody gives their fragments.
inline constexpr std::initializer_list<int> kTravellers{5025, 5036, 5040, 5038, 5039, 5041, 5042, 5043, 5050};
// Heroes whose fragments month cards don't give, from one to the other
inline constexpr std::initializer_list<std::array<int, 2>> kNotOnMonthCard{{5025}, {5036},       {5038, 5044},
                                                                           {5050}, {5052, 5053}, {5056, 5060}};
constexpr bool isOnMonthCard(int hero) {
    return std::ranges::none_of(kNotOnMonthCard,
                                [hero](auto& ids) { return hero >= ids[0] && hero <= std::max(ids[0], ids[1]); });
}
}
