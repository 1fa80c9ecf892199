// Shelves and packs: each of them bought by a player who presses his way through the shop.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/table_file.h"
#include "game/guild/guild_data.h"
#include "game/heroes/hero_ids.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/shop_events/buy_windows.h"
#include "game/shop_events/hero_packs.h"
#include "game/shop_events/limited_goods.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/shop_data_manager.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/value_packs.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

namespace {

struct Shelves : PageTest {
    The<AllValuePromotionManager> packs;

    void goToShop(int tab) {
        WShopManager::OnShow(tab);
        open(WShopPanel);
    }
    int owned(int goods) {
        if (HeroId::isSkin(goods)) return heroes->FindSkin(goods)->isOwn;
        if (kindOf(goods) != GoodsKind::GiftBox) return held(goods);
        return int(std::ranges::count_if(GiftDataManager::Instance()->GiftList,
                                         [goods](auto& box) { return box->ID == goods; }));
    }
    void fillPurse() { give({{1, 100000 - held(1)}, {2, 1000000 - held(2)}, {21, 100000 - held(21)}}); }
    static Rows<ShopData> limited() {
        AllCommodityManager::ReadData();
        return AllCommodityManager::LimitedGoodDataList;
    }
};
}

TEST_F(Shelves, LimitedGoodsSellWhatTheySayUntilTheLimit) {
    fillPurse();
    goToShop(WShopManager::LimitedGoods);
    const auto goods = limited();
    ASSERT_EQ(goods.size(), 6u);
    for (size_t i = 0; i < goods.size(); i++) {
        const ShopData& row = *goods[i];
        const std::string cell = "LimitedGood_" + textOf(i);
        for (int time = 0; time < row.BuyMaxDaily; time++) {
            const int before = owned(row.GoodsID), purse = held(row.currency());
            press(cell + "/goodPrice");
            press("MackSureBuyGod_Window/godPrice");
            EXPECT_EQ(owned(row.GoodsID), before + row.Num) << row.GoodsID;
            EXPECT_EQ(held(row.currency()), purse - row.Price) << row.GoodsID;
            closeRewards();
        }
        EXPECT_TRUE(findShown(cell + "/HaveBuyGood")) << row.GoodsID;
    }
    restart();
    EXPECT_EQ(mapped(limited(), [](auto& row) { return row->GoodsID; }),
              mapped(goods, [](auto& row) { return row->GoodsID; }));
    for (auto& row : limited()) EXPECT_TRUE(AllCommodityManager::MaxBuyNum(*row)) << row->GoodsID;

    goToShop(WShopManager::LimitedGoods);
    goTo({2024, 3, 8, 0, 0, 1});  // with the page open
    for (auto& row : limited()) EXPECT_FALSE(AllCommodityManager::MaxBuyNum(*row)) << row->GoodsID;
    EXPECT_TRUE(findShown("LimitedGood_0/goodPrice"));
    EXPECT_EQ(AllCommodityManager::totalBuyNum[20], 3) << "what was ever bought stays";
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Shelves, WhoHasTooLittlePaysNothing) {
    give({{1, -held(1)}, {2, -held(2)}});
    goToShop(WShopManager::LimitedGoods);
    const ShopData& row = *limited()[0];
    AdsEgySupManager::IsShowDia = AdsEgySupManager::IsShowCoin = true;  // he was offered a film
    press({"LimitedGood_0/goodPrice", "MackSureBuyGod_Window/godPrice"});
    EXPECT_TRUE(*TipsWindow::isHaveWindow) << "he is asked whether he wants to go where there is more";
    EXPECT_EQ(owned(row.GoodsID), 0);
    EXPECT_EQ(AllCommodityManager::dayBuyNum[row.GoodsID], 0);
}

TEST_F(Shelves, DamagedCountsAreKeptAndNobodyIsLeftWithoutGoods) {
    for (const char* text : {"", "x", "2024-03-07 09:00:00;5_;x_1;", "2024-03-07 09:00:00;99999;;"}) {
        settings().set(SaveKey::SAVE_COMM_DATA, text);
        restart();
        EXPECT_EQ(limited().size(), 6u) << text;
    }
}

TEST_F(Shelves, EachValuePackGivesWhatIsInItAndKeepsItsLimits) {
    fillPurse();
    EXPECT_TRUE(AllValuePromotionManager::HaveFreePack());
    for (int pack : packs->offered()) {
        const auto goods = AllValuePromotionManager::GetGiftGoods(pack);
        auto& box = *DataManager::Instance()->giftBoxData->at(size_t(pack));
        std::map<int, int> before;
        for (auto& one : goods) before[one.Type] = owned(one.Type);
        const int purse = held(1);
        goToShop(WShopManager::Packs);
        const auto& offered = packs->offered();
        auto list = Object::find("ShopListUI")->get<RecyclingList>();
        list->jumpTo(indexOf(offered, pack));
        game.frames(3);
        auto row = list->row(indexOf(offered, pack));
        tapAt(middleOf(row->child(row->children().size() - 1)));
        game.frames(3);
        for (auto& one : goods) EXPECT_EQ(owned(one.Type), before[one.Type] + one.Num) << box.Name << one.Type;
        EXPECT_EQ(held(1), purse - (AllValuePromotionManager::isFree(box) ? 0 : int(box.Price))) << box.Name;
        EXPECT_EQ(packs->buyTotalNum.at(size_t(pack)), 1) << box.Name;
        closeRewards();
    }
    restart();
    EXPECT_FALSE(AllValuePromotionManager::HaveFreePack()) << "the shop calls for nothing";
    const auto left = packs->offered();
    for (int once : {0, 1, 15}) EXPECT_FALSE(contains(left, once)) << once;
    for (int gone : {0, 1, 10, 15}) EXPECT_TRUE(packs->Buy(gone).empty()) << gone;
    EXPECT_TRUE(packs->isSoldOutToday(10));
    goTo({2024, 3, 8, 12});
    EXPECT_FALSE(packs->isSoldOutToday(10));
    EXPECT_EQ(packs->buyTotalNum.at(10), 1);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Shelves, PacksThatAnOlderGameCountedCountOn) {
    settings().set("saveBuyPromotionGiftNum", encipherText("[1,0,0,0,0,0,0,0,0,0,4]"));
    settings().set("saveBuyDailyPromotionGiftNum", encipherText("[1,0,0,0,0,0,0,0,0,0,1]"));
    restart();
    EXPECT_FALSE(contains(packs->offered(), 0));
    EXPECT_EQ(packs->buyTotalNum.at(10), 4);
    EXPECT_TRUE(packs->isSoldOutToday(10));
}

TEST_F(Shelves, TheConfirmWindowServesOtherShops) {
    fillPurse();
    static std::string told;
    AtPurchase fragments(5, [](const ShopData& row) { told = fillIn("{0}:{1}", row.GoodsID, row.Order); });
    AtPurchase guild([](const GroupShop& row) { told = fillIn("guild {0}", row.id); });
    const Shared legend{ShopData{.GoodsID = 2106, .ShopID = 5, .Num = 20, .Order = -1, .PriceType = 1, .Price = 300}};
    const Shared fragment{ShopData{.GoodsID = 2102, .ShopID = 5, .Num = 10, .Order = 2, .PriceType = 1, .Price = 60}};
    const Shared chips{GroupShop{.id = 11, .itemid = 5, .number = 10, .cost_type = 2, .cost = 30}};
    struct {
        Shared<ShopData> row;
        Shared<GroupShop> guildRow;
        float discount;
        int currency, price;
        const char* told;
    } cases[]{{legend, {}, .7f, 1, 210, "2106:-1"},
              {fragment, {}, .7f, 1, 60, "2102:2"},
              {{}, chips, .95f, 2, 29, "guild 11"}};
    for (auto& c : cases) {
        const int goods = c.row ? c.row->GoodsID : c.guildRow->itemid, count = c.row ? c.row->Num : c.guildRow->number;
        const int purse = held(c.currency), before = held(goods);
        PurchaseConfirmManager::OnShow(c.row, c.guildRow);
        PurchaseConfirmManager::Discount = c.discount;
        open(PurchaseConfirm_Window);
        press("PurchaseConfirm_Window/godPrice");
        EXPECT_EQ(held(c.currency), purse - c.price) << c.told;
        EXPECT_EQ(held(goods), before + count) << c.told;
        EXPECT_EQ(told, c.told);
        EXPECT_EQ(float(PurchaseConfirmManager::Discount), 1.f);
        closeRewards();
    }
    EXPECT_EQ(MPlayerPrefs::GetInt("funiontasks3"), 1);
}

TEST_F(Shelves, WhatCantBeGivenOrIsOfYesterdayCostsNothing) {
    fillPurse();
    const int diamonds = held(1);
    for (int goods : {299, 2102}) {
        PurchaseConfirmManager::OnShow(
            Shared(ShopData{.GoodsID = goods, .ShopID = 5, .Num = 10, .Order = 2, .PriceType = 1, .Price = 60}), {});
        open(PurchaseConfirm_Window);
        if (goods == 2102) goTo({2024, 3, 8, 0, 0, 1});
        press("PurchaseConfirm_Window/godPrice");
        EXPECT_EQ(held(1), diamonds) << goods;
        EXPECT_EQ(held(goods), 0);
        EXPECT_FALSE(opened(ReceiveReward_Window));
    }
    EXPECT_FALSE(opened(PurchaseConfirm_Window));
    EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0);
}

TEST_F(Shelves, HonourBuysAsManyAsOneLikes) {
    fillPurse();
    goToShop(WShopManager::GloryMall);
    const ShopData& row = *ShopDataManager::getShopList(3).at(0);
    press("GloryMall_0/goodPrice");
    auto window = Object::find("MakeSureBuyHorner_Window")->get<MakeSureBuyHorner>();
    for (auto [step, times] :
         std::initializer_list<std::pair<int, int>>{{-1, 0}, {-10, 0}, {45, 45}, {10, 50}, {-47, 3}}) {
        window->BtnOfAddBuy(step);
        EXPECT_EQ(window->buyTimes, times);
    }
    press("MakeSureBuyHorner_Window/godPrice");
    EXPECT_EQ(held(row.GoodsID), 3 * row.Num);
    EXPECT_EQ(held(21), 100000 - 3 * row.Price);
}

TEST_F(Shelves, TheBrothersComeOnceEach) {
    earnHonour();
    heroes->RoleActivation(HeroId::承钧, 5, 1);
    const int diamonds = held(1);
    open(JingHuanChengjunGift_Window);
    press("JingHuanChengjunGift_Window/BrotherGift");
    EXPECT_EQ(held(1), diamonds + 600);
    EXPECT_EQ(held(2057), 630) << "he was there already";
    EXPECT_EQ(hero(HeroId::景桓)->Quality, 6);
    EXPECT_TRUE(opened(GetHero));
    closeRewards();
    restart();
    earnHonour();
    open(JingHuanChengjunGift_Window);
    EXPECT_TRUE(findShown("JingHuanChengjunGift_Window/BrotherMask"));
    EXPECT_TRUE(findShown("JingHuanChengjunGift_Window/ChengjunGift"));
    EXPECT_TRUE(JingHuanGiftDataManager::CheckBrotherBuy());
    EXPECT_FALSE(JingHuanGiftDataManager::CheckChengJunGift());
    EXPECT_FALSE(contains(packs->offered(), 14)) << "their value pack has gone";
}

TEST_F(Shelves, AMembersSuppliesWaitForHimAndTheLastFormNeedsItsHero) {
    earnHonour();
    open(IOSLegendMemberGift_Window);
    press("IOSLegendMemberGift_Window/buyButton");
    restart();
    open(IOSLegendMemberGift_Window);
    press("IOSLegendMemberGift_Window/getButton");
    closeRewards();
    EXPECT_EQ(held(24), 200);
    EXPECT_EQ(held(2032), 1000);
    EXPECT_TRUE(findShown("IOSLegendMemberGift_Window/yetGetButton"));
    restart();
    earnHonour();
    open(IOSLegendMemberGift_Window);
    EXPECT_TRUE(findShown("IOSLegendMemberGift_Window/waitingWindow"));

    press("IOSLegendMemberGift_Window/Close");
    open(PanelName::YingcheFinalGiftPanel);
    press("YingcheFinalGiftPanel/purchaseBtn");
    EXPECT_EQ(held(2032), 1000) << "not without her";
    heroes->RoleActivation(HeroId::瑛澈, 1, 1);
    press("YingcheFinalGiftPanel/purchaseBtn");
    EXPECT_EQ(held(2032), 21000);
    EXPECT_TRUE(heroes->FindSkin(5140)->isOwn);
    EXPECT_EQ(heroes->FindSkinInfo(5140)->Quality, 6);
    EXPECT_FALSE(YingcheFinalGiftPanel::isWanted());
}

TEST_F(Shelves, ASlotDrawsItsRowsByTheirOdds) {
    std::map<int, int> drawn;
    constexpr int kDraws = 20000;
    for (int i = 0; i < kDraws; i++) drawn[ShopDataManager::RefreshShopData(1, 1)->GoodsID]++;
    for (auto [goods, odds] :
         std::initializer_list<std::pair<int, float>>{{5, .4f}, {18, .3f}, {75, .15f}, {121, .15f}})
        EXPECT_NEAR(float(drawn[goods]) / kDraws, odds, .015f) << goods;
    EXPECT_EQ(ShopDataManager::RefreshShopData(1, 99)->GoodsID, 0);
    const ShopData row = *ShopDataManager::getShopData(20);
    EXPECT_EQ(ShopData::Parse(row.ToString()).ToString(), row.ToString());
    EXPECT_EQ(ShopData::Parse("").GoodsID, 0);
}

TEST_F(Shelves, ADeviceThatLivesInTheFutureMissesNoDay) {
    constexpr int kDaily = 10;
    setOption("server-time", "never");
    game.date = {2030, 1, 1};
    restart();
    EXPECT_FALSE(packs->isBuyXydGift());  // somebody asks before the server has told the time
    AllCommodityManager::ReadData();
    clearOption("server-time");
    for (int day : {7, 8}) {
        goTo({2024, 3, day, 12});
        EXPECT_FALSE(packs->isSoldOutToday(kDaily)) << day;
        packs->Buy(kDaily);
        EXPECT_TRUE(packs->isSoldOutToday(kDaily)) << day;
        auto goods = limited().front();
        EXPECT_FALSE(AllCommodityManager::MaxBuyNum(*goods)) << day;
        for (int i = 0; i < goods->BuyMaxDaily; i++) AllCommodityManager::RecordYetBuyNum(goods->GoodsID);
        EXPECT_TRUE(AllCommodityManager::MaxBuyNum(*goods)) << day;
    }
}
