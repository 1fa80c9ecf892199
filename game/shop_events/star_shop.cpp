/*
 * Lists the exchanges, counts those of today and carries them out. An offer is known by its place
 * in goods(), and the saved counts follow the same order, so the filter there and the reading of
 * the counts belong together. Exchange tests the limit and the room for the goods before it lets
 * UseItem take the price; the goods and the new count come with the payment.
 */
#include "game/shop_events/star_shop.h"

#include "engine/base/dates.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/save_entries.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/shop_events/shop_data.h"

constexpr int kAlwaysThere = 1;  // a type

Rows<DrawShop> StarShop::goods() {
    constexpr size_t kLeast = 8;
    // A copy of the list, so that the erasing below leaves the table's own as it is.
    Rows<DrawShop> rows = DataManager::Instance()->DrawShopData;
    // The whole table is measured, before the filter: the result may well have fewer than eight
    // rows.
    if (rows.size() < kLeast) {
        MDebug::LogError("兑换列表数量不足！请重新配置");
        return {};
    }
    std::erase_if(rows, [](auto& row) { return row->Type != kAlwaysThere; });
    return rows;
}

GoodsInfo StarShop::goodsOf(const DrawShop& offer) {
    // "108:5" gives goods 108 five times. Without the colon at(1) throws.
    const auto parts = split(offer.Item, ":");
    return {parseInt(parts.at(0)), parseInt(parts.at(1)), 1};
}

// ---- How often today: "1_2_3,0_1_0,358", the ids, their exchanges and the day of the year -------------------------

std::vector<int> StarShop::exchanges() {
    SavedValues values(SAVE_DRAWSHOP, MPlayerPrefs::GetString(SAVE_DRAWSHOP), ",", 3);
    const size_t count = goods().size();
    // Counts of another day are void: "1_2_3,0_1_0,358" reads as 0, 1, 0 on day 358 and as three
    // zeros on day 359.
    const bool isToday = values.number(2) == DateTime::now().dayOfYear();
    auto counts = isToday ? values.numbers(1, "_", count) : std::vector<int>(count);
    values.keepIfDamaged();
    return counts;
}

bool StarShop::isSoldOut(int place) {
    const int limit = goods().at(size_t(place))->Limit;
    return limit != 0 && exchanges().at(size_t(place)) >= limit;
}

bool StarShop::Exchange(int place, Action<> tooPoor) {
    if (isSoldOut(place)) return false;
    const Rows<DrawShop> offers = goods();
    const DrawShop& offer = *offers.at(size_t(place));
    const GoodsInfo wanted = goodsOf(offer);
    if (!GoodsGrants::CanSell({wanted})) return false;
    // Captures by reference, so it must run before Exchange returns and must not be kept.
    Action<> give([&] {
        // Holds the goods and the count together as one group of writes.
        SettingsStore::Group together(settings());
        GoodsGrants::AddAllData(wanted.Type, wanted.Num, OUTPUTTYPE::货币兑换);
        auto counts = exchanges();
        counts.at(size_t(place))++;
        const auto ids = mapped(offers, [](auto& row) { return row->ID; });
        MPlayerPrefs::SetString(
            SAVE_DRAWSHOP,
            join(std::vector{join(ids, "_"), join(counts, "_"), textOf(DateTime::now().dayOfYear())}, ","));
    });
    return ItemsManager::Instances()->UseItem(AllItems::星穹之源, offer.Price, give, tooPoor, QPayReason::购买物品,
                                              wanted.Type, 1);
}
