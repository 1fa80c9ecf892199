/*
 * Runs a wheel on which the stake rises with each turn and comes back times the multiple of the
 * sector hit. A roll picks the sector by the weights of that turn, and stake and multiple give the
 * prize. The count of used turns lives in the festival's record and decides stake and weights. The
 * odds shown to the player come from the same functions as the draw, so a change to the table
 * reaches both.
 */
#include "game/events/diamond_rotary.h"

#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/events/festival_center.h"
#include "game/events/wheel_draw.h"
#include "game/items/gift_odds.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/rate_show_window.h"

namespace {
// Of a thousand, by turn and sector
constexpr int rotaryProbability[DiamondRotary::kTurns][DiamondRotary::kSectors]{
    {10, 210, 20, 250, 5, 210, 245, 50}, {5, 270, 10, 211, 2, 270, 212, 20}, {2, 292, 5, 200, 0, 291, 200, 10},
    {0, 330, 2, 167, 0, 330, 166, 5},    {0, 350, 0, 149, 0, 350, 149, 2},
};

// The dot stays while turns are left, whether or not the player can pay the stake.
const FestivalDot rotaryDot(EnumFestivalActivity::钻石转盘,
                            [] { return DiamondRotary::used() < DiamondRotary::kTurns; });
const OddsPage rotaryOdds(9, [] {
    std::vector<OddsPage::Group> groups;
    for (int turn = 0; turn < DiamondRotary::kTurns; turn++)
        groups.push_back({fillIn("第{0}次转动", turn + 1), DiamondRotary::oddsOf(turn)});
    return groups;
});
}

int DiamondRotary::used() { return FestivalActivity_CenterManager::Record().diamondRotary_rotaryCount; }
// The fraction is cut off, not rounded: a stake of 88 times 1.2 is 105.6 and pays 105. at()
// rejects a turn or sector outside the tables.
int DiamondRotary::prizeOf(int turn, int sector) {
    return int(multiples.at(sector) * float(consumeDiamondArray.at(turn)));
}

// A roll of 0 is the first sector's, even in turns in which that weighs nothing.
int DiamondRotary::sectorOf(int turn, int roll) { return int(reached(rotaryProbability[turn], roll)); }

GiftGroup DiamondRotary::oddsOf(int turn) {
    // Sectors with the same multiple fall together under one prize, such as the two of 1.2. The
    // reversed order puts the highest prize first.
    std::map<int, int, std::greater<>> rolls;  // by prize
    // Goes through every possible roll instead of reading the weights, so the extra roll 0 is
    // counted where it really lands. That makes 1001 rolls: a prize hit by 420 of them shows about
    // 41.96 percent.
    for (int roll = 0; roll <= kRollMost; roll++) rolls[prizeOf(turn, sectorOf(turn, roll))]++;
    GiftGroup group;
    for (auto [diamonds, count] : rolls)
        group.chances.push_back(
            {.goods = int(AllItems::钻石), .count = diamonds, .percent = float(count) * 100 / float(kRollMost + 1)});
    return group;
}

DiamondRotary::Won DiamondRotary::turn() {
    Won won;
    // Read once, so that stake, weights, prize and the new count belong to the same turn.
    const int turn = used();
    if (turn >= kTurns) return won;
    // Works on won and turn by reference and must therefore run before this function returns. If
    // it does not run, the count stays as it was and won keeps the sector -1.
    Action<> take([&] {
        const int roll = Random::through(0, kRollMost);
        MDebug::Log("钻石转盘：" + textOf(roll));
        won.sector = sectorOf(turn, roll);
        won.diamonds = prizeOf(turn, won.sector);
        FestivalActivity_CenterManager::Record().diamondRotary_rotaryCount = turn + 1;
        FestivalActivity_CenterManager::SaveData();
        GoodsGrants::AddAllData(AllItems::钻石, won.diamonds, OUTPUTTYPE::游戏内活动);
    });
    payForWheel(consumeDiamondArray[turn], take);
    return won;
}
