#pragma once
// Where a hero's fragments come from, as the goods table says it (Items, SceneID): stages, whose numbers tell the mode,
// or one of these in place of another source.
namespace FragmentSource {
inline constexpr int kMonthCard = -1, kOwnJourney = -2, kValuePacks = -4, kMedal = -5, kStarShop = -6, kSevenDays = -7;

constexpr bool isStory(int stage) { return stage > 0 && stage < 100; }
constexpr bool isPrison(int stage) { return (stage >= 100 && stage < 200) || (stage > 900 && stage < 1000); }
constexpr bool isBadgeEvent(int stage) { return stage >= 1100 && stage <= 1105; }
constexpr bool isWorldBoss(int stage) { return stage >= 1200 && stage < 1300; }
}
