// Who has too little of something is led to where there is some today, or told when there will be.
#include "game/flow/goods_sources.h"
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/cards_skins/skin_month_card.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/flow/goods_givers.h"
#include "game/heroes/hero_break.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/hometown/build_data.h"
#include "game/items/goods_grants.h"
#include "game/legends/legend_data.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/growth_gift.h"
#include "game/shop_events/limited_goods.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/once_packs.h"
#include "game/shop_events/shop_hub.h"
#include "game/stages/map_data.h"
#include "game/stages/success_manager.h"
#include "game/ui/screens.h"
#include "tests/game/page_fixture.h"

namespace {

// Shared by the tests below: pricesNamed() gathers what can be lacking, and isThere() checks
// against tables and managers that a proposed screen really has the goods, without relying on
// GoodsSource's own word.
struct GoodsSources : PageTest {
    static int progress() { return PlayerDataManager::Instance()->Player.Scene; }

    // All that prices are asked in
    static std::set<int> pricesNamed() {
        std::set<int> goods{1,  2,  3,  4,  5,  6,   7,   8,   18,  19,  20,  21,  22,  23,   28,   57,
                            58, 59, 60, 61, 87, 108, 110, 121, 122, 123, 124, 125, 200, 2032, 2175, 2193};
        auto add = [&](auto& rows) {
            for (auto& row : rows) goods.insert(row->ItemId.begin(), row->ItemId.end());
        };
        auto data = DataManager::Instance();
        add(*data->BuildLevelInfo);
        add(*data->BuildBreakInfo);
        add(*DataManager::LegendExchangeDatas);
        for (auto& hero : RoleDataManager::Instance()->RoleList) goods.insert(hero->DebrisID);
        // A 0 from the tables names no goods, so it must not be looked up.
        goods.erase(0);
        return goods;
    }

    // The special screens come first because being unlocked isn't enough for them: a shelf may be
    // sold out and a box taken. Only what falls through to the end is judged by isUnlocked()
    // alone.
    static bool isThere(const GoodsSource& source, int goods) {
        if (source.screen == WSweepPanel) {
            auto stage = DataManager::Instance()->MapDatas[source.stage];
            // A stage counts only if the player has reached it and it drops the goods, either as
            // its fragment or in its list of things.
            return source.stage <= progress() && (stage->DropDebrisID == goods || contains(stage->DropThingsID, goods));
        }
        if (source.screen == GiftCenter_Window && source.tab == int(GIFT_ENUM::成长礼包))
            return GrowthGift::isAnyLeft();
        if (source.screen == WShopPanel && source.tab == WShopManager::LimitedGoods)
            return std::ranges::any_of(*AllCommodityManager::LimitedGoodDataList, [&](auto& row) {
                // A row for these goods isn't enough: it counts only while MaxBuyNum() says no to
                // it.
                return row->GoodsID == goods && !AllCommodityManager::MaxBuyNum(*row);
            });
        if (source.screen == GiftCenter_Window && source.tab == int(GIFT_ENUM::月卡))
            return !MonthCardSystem::missing(1);
        if (source.screen == SkinShopPanel && source.tab == SkinShopManager::MonthCard)
            return !SkinMonthCard::missing();
        return source.screen != Null && isUnlocked(source.screen);
    }
};
}

TEST_F(GoodsSources, WhatAPriceNamesCanBeHadTodayOrThePlayerHearsWhen) {
    PlayerDataManager::Instance()->SaveTotalPay("900", true);
    // The stages rise while boxes disappear: growth0 is gone from stage 8 on, and growth1 from 30
    // on, because it is taken only after the pass for 20. So later answers have fewer sources to
    // fall back on.
    for (int stage : {1, 8, 20, 30, 54}) {
        PlayerDataManager::Instance()->Player.Scene = stage;
        for (int goods : pricesNamed()) {
            const GoodsSource source = GoodsSource::forWhoLacks(goods);
            // A text for later is accepted as it stands; without one, the screen must pass
            // isThere().
            EXPECT_TRUE(!source.later.empty() || isThere(source, goods))
                << goods << " at " << stage << " leads to " << int(source.screen) << ", " << source.tab;
        }
        OncePacks::take("growth0", {});
        if (stage > 8) OncePacks::take("growth1", {});
    }
}

TEST_F(GoodsSources, ShelvesOfOtherDaysAndBoxesThatAreGoneLeadNowhere) {
    constexpr int kAlloy = 66, kRestorer = 9;
    auto leadsTo = [](int goods) { return GoodsSource::forWhoLacks(goods).screen; };
    PlayerDataManager::Instance()->SaveTotalPay("900", true);
    EXPECT_EQ(leadsTo(18), GiftCenter_Window);
    for (const char* box : {"growth0", "growth1"}) OncePacks::take(box, {});
    EXPECT_EQ(leadsTo(18), WSweepPanel);
    EXPECT_EQ(leadsTo(int(AllItems::体力)), GiftCenter_Window) << "a restorer a day";
    GoodsGrants::AddAllData(kRestorer, 1);
    GiftRecord::SetPayState(1);
    // Once a restorer was given and the pay state is set, today's way is closed and a text for
    // later must take its place.
    EXPECT_NE(GoodsSource::forWhoLacks(AllItems::体力).later, "");

    AllCommodityManager::ReadData();
    // The rows are struck out after ReadData(), which could otherwise bring them back.
    std::erase_if(*AllCommodityManager::LimitedGoodDataList, [](auto& row) { return row->GoodsID == kAlloy; });
    EXPECT_EQ(leadsTo(kAlloy), Null);
    EXPECT_NE(GoodsSource::of(kAlloy).later.find("3-5"), std::string::npos) << GoodsSource::of(kAlloy).later;
    PlayerDataManager::Instance()->Player.Scene = 30;
    EXPECT_EQ(leadsTo(kAlloy), HomeDisplayPanel);
    EXPECT_EQ(leadsTo(int(AllItems::荣誉币)), WPlasmaTowerPanel);
}

TEST_F(GoodsSources, NoTwoOfOneTurnGiveTheSame) {  // which of them comes first is left to chance
    PlayerDataManager::Instance()->Player.Scene = PlayerData::MaxScene;
    for (auto& family : kGoodsFamilies)
        for (int goods = family.first; goods <= family.last; goods++) {
            std::map<GiverTurn, int> givers;
            // The post-increment yields the count before this giver: the first one of a turn sees
            // 0 and passes, a second one sees 1 and fails.
            for (auto& [turn, giver] : GoodsGiver::all())
                if (giver.gives(goods)) EXPECT_EQ(givers[turn]++, 0) << goods << ", " << int(turn);
        }
}

TEST_F(GoodsSources, CoresAreInEliteStagesUntilEachWasWon) {
    const int cores = int(AllItems::羁绊之核);
    EXPECT_EQ(GoodsSource::of(cores).screen, TollgatePanel);
    // Elite stages are kept under 1000 + stage, so stage 7 is marked as won under 1007. With all
    // of them won, TollgatePanel is no longer an acceptable answer.
    for (int stage = 1; stage <= PlayerData::MaxScene; stage++)
        MPlayerPrefs::SetInt(SuccessManager::FristSuccess + textOf(1000 + stage), 1);
    const GoodsSource later = GoodsSource::of(cores);
    EXPECT_TRUE(!later.later.empty() || (later.screen != TollgatePanel && isThere(later, cores)));
}

TEST_F(GoodsSources, SixStarsDontHideWhatBreaksStillTake) {
    heroes->RoleActivation(5001, 59, 6);
    HerosPanelManager::role = hero(5001);
    open(HerosPanel);
    EXPECT_FALSE(findShown("HerosPanel/AddDebris"));
    // Only the level changes, from 59 to 60, and the panel is opened anew to draw the button
    // again.
    hero(5001)->Level = 60;
    open(HerosPanel);
    EXPECT_TRUE(findShown("HerosPanel/AddDebris"));
    EXPECT_GT(HeroBreakManager::fragmentsFor(*hero(5001)), 0);
}
