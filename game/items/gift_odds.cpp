#include "game/items/gift_odds.h"

#include <array>

#include "game/core/goods_ids.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/summons.h"

namespace {
constexpr int kOneSkin = 4016, kTenSkins = 4017, kOneCapsule = 4018, kTenCapsules = 4019;

using Pool = GiftData::Pool;

// How often each of a pool comes, if the pool itself has that share of the draws.
enum class Level { Unused, OfPool, OfEach, Quality };
void add(GiftGroup& group, const Pool& pool, Level level, float share = 100) {
    for (size_t i = 0; i < pool.ids.size(); i++) {
        GiftChance chance{.goods = pool.ids[i], .percent = share / float(pool.ids.size())};
        if (level == Level::OfPool) chance.count = pool.levels.at(0);
        if (level == Level::OfEach) chance.count = pool.levels.at(i);
        if (level == Level::Quality) chance.quality = pool.levels.at(0);
        group.chances.push_back(chance);
    }
}
GiftGroup groupOf(const Pool& pool, Level level) {
    GiftGroup group{pool.draws};
    add(group, pool, level);
    return group;
}

// Draws of the shops. A single one takes from the first pool or the second, ten take from each of the three.
enum class ShopDraw { None, One, Ten };
ShopDraw shopDraw(const GiftData& gift) {
    switch (gift.ID) {
        case AllChectManager::One:
        case AllChectManager::ShiningOne:
        case kOneSkin:
        case kOneCapsule: return ShopDraw::One;
        case AllChectManager::Ten:
        case AllChectManager::ShiningTen:
        case kTenSkins:
        case kTenCapsules: return ShopDraw::Ten;
        default: return ShopDraw::None;
    }
}
float shareOfFirst(const GiftData& gift) {
    const float chance = float(gift.GoodChance.at(0));
    return gift.ID >= kOneSkin ? chance : (chance + 1) * 100 / 101;  // summons roll from 0 to 100
}
}

GiftGroup oddsOfOne(const GiftData& gift, float first) {
    GiftGroup group;
    add(group, {gift.GoodID_1, 1, gift.GoodLv_1}, Level::OfPool, first);
    add(group, {gift.GoodID_2, 1, gift.GoodLv_1}, Level::OfPool, 100 - first);
    return group;
}

std::vector<GiftGroup> oddsOf(const GiftData& gift) {
    const auto pools = gift.pools();
    std::vector<GiftGroup> groups;
    auto addAll = [&](std::array<Level, 3> levels) {
        for (size_t i = 0; i < pools.size(); i++)
            if (pools[i].draws > 0) groups.push_back(groupOf(pools[i], levels[i]));
    };
    using enum Level;
    if (shopDraw(gift) == ShopDraw::Ten) addAll({OfPool, OfPool, OfPool});
    if (shopDraw(gift) == ShopDraw::One) groups = {oddsOfOne(gift, shareOfFirst(gift))};
    if (!groups.empty()) return groups;
    switch (GiftKind(gift.Tag)) {
        case GiftKind::Equipment:
        case GiftKind::Runes: addAll({Unused, Unused, Unused}); break;
        case GiftKind::Devices:
        case GiftKind::Cards: addAll({Quality, Quality, Quality}); break;
        case GiftKind::Goods: addAll({OfPool, OfPool, OfPool}); break;
        case GiftKind::LuckyBag: addAll({OfPool, OfEach, gift.ID == 4027 ? OfEach : OfPool}); break;
        case GiftKind::Special: {
            constexpr float kFirst = 9000 / 101.f;
            groups = {{1, {{int(AllItems::等离子), gift.Jinpo, 0, 100}}}, {1}};
            add(groups[1], pools[0], OfEach, kFirst);
            add(groups[1], pools[1], OfEach, 100 - kFirst);
            break;
        }
        case GiftKind::Capsule:
            groups = {{1}};
            add(groups[0], pools[0], OfPool, float(gift.GoodChance.at(0)));
            add(groups[0], pools[1], OfPool, float(100 - gift.GoodChance.at(0)));
            break;
        default: break;
    }
    return groups;
}
