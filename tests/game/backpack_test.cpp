/*
 * Plays the backpack as a user would: goods are granted, the panel is opened, buttons are pressed
 * by their paths, and the outcome is read from labels, windows and data managers. Selling, opening
 * boxes and swapping fragments end in a reward window, which has to be closed before the next
 * press. Several tests restart the game and compare the same numbers again, which shows that goods
 * and their price were saved together. The last tests leave the page and ask the gift, item and
 * source code directly for odds, rollback and the screen where goods can be found.
 */
#include "engine/app/script.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/cards_skins/skin_offers.h"
#include "game/cards_skins/skin_shop.h"
#include "game/core/player_data_manager.h"
#include "game/flow/goods_sources.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/advance_vouchers.h"
#include "game/items/backpack_entries.h"
#include "game/items/backpack_manager.h"
#include "game/items/backpack_select_sell.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/hero_fragments.h"
#include "game/items/item_data.h"
#include "game/items/items_manager.h"
#include "game/items/reward_window.h"
#include "game/sdk/q_base_data.h"
#include "game/shop_events/gift_center.h"
#include "game/shop_events/shop_hub.h"
#include "game/stages/map_data.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"
#include "tests/game/odds.h"

namespace {

struct Backpack : LoadedGame {
    The<ItemsManager> items;
    The<BackpackManager> page;

    // Takes pairs of goods id and count, so {6003, 2} grants two of goods 6003; gear, runes, boxes
    // and plain items all enter this way.
    void give(std::initializer_list<std::array<int, 2>> goods) {
        for (auto [id, count] : goods) GoodsGrants::AddAllData(id, count);
    }
    void open(int tab = 0) {
        // The backpack is opened over the main panel. Tab 0 isn't pressed, because the tests rely
        // on the panel starting there.
        ui()->OpenPanel(MainPanel);
        ui()->OpenPanel(BackpackPanel);
        game.frames(2);
        if (tab) press("Tab" + std::to_string(tab));
    }
    void closeReward() {
        // The reward window gets two seconds to appear and settle before its button is pressed.
        game.wait(2);
        press("ReceiveReward_Window/Close");
    }
    bool seen(const char* name) { return page->object()->below(name)->active(); }
    std::string text(const char* name) { return page->object()->below(name)->get<Label>()->text; }
};
}

TEST_F(Backpack, EachTabShowsItsGoodsOrSaysWhereThereAreSome) {
    open();
    for (int tab = 0; tab < 6; tab++) {
        press("Tab" + std::to_string(tab));
        EXPECT_TRUE(seen(("Empty" + std::to_string(tab)).c_str()));
        EXPECT_FALSE(seen("ShowInfo"));
    }
    give({{6003, 2}, {9, 1}, {401, 3}, {2002, 5}, {6502, 1}, {1007, 1}, {4002, 1}});
    const char* names[]{"铁皮手套", "低级体力回复器", "", "大鲸徽盘", "", "蓝漆工具箱"};
    for (int tab = 0; tab < 6; tab++) {
        press("Tab" + std::to_string(tab));
        EXPECT_FALSE(seen(("Empty" + std::to_string(tab)).c_str()));
        if (*names[tab]) EXPECT_EQ(text("Name"), names[tab]);
        // Tabs 0 to 4 offer selling; the boxes in tab 5 can't be sold.
        EXPECT_EQ(seen("SelectSell"), tab != 5);
    }
    EXPECT_TRUE(seen("backpackDot"));
}

TEST_F(Backpack, GearIsSoldByThePieceAndItsGoldIsSavedWithIt) {
    give({{6003, 3}, {6502, 1}});
    auto& bag = EquipmentDataManager::Instance()->EquipmentList;
    // Price and gold are read before anything is sold. The three pieces share one goods id, so
    // this price serves for the sum below.
    const int price = bag[0]->Price, gold = held(2);
    ASSERT_GT(price, 0);
    open();
    press("SelectSell");
    press("Sell");
    EXPECT_TRUE(game.logged("未选择出售装备！"));

    press("SelectSell");
    // A second press on a cell takes it back: cells 0, 2 and 1 are chosen, then 1 is dropped,
    // which leaves two.
    press("Grids/Content/Cell0"), press("Grids/Content/Cell2"), press("Grids/Content/Cell1"),
        press("Grids/Content/Cell1");  // no, not that one
    EXPECT_EQ(text("SellCount"), "已选2件");
    // Alike adds the remaining piece of the same kind, so two become three.
    press("Alike");
    EXPECT_EQ(text("SellCount"), "已选3件");
    press("Tab3");  // what was chosen is forgotten with its tab
    press("Tab0");
    press("SelectSell");
    press("Grids/Content/Cell1"), press("Grids/Content/Cell2");
    // Cells 1 and 2 are sold, so the piece in cell 0 must survive. Keeping the object itself shows
    // that the right ones went, not just the right number.
    auto left = bag[0];
    press("Sell");
    closeReward();
    EXPECT_EQ(held(2), gold + 2 * price);
    ASSERT_EQ(bag.size(), 1u);
    EXPECT_EQ(bag[0], left);
    EXPECT_TRUE(EquipmentDataManager::Instance()->EquipmentSellList.empty());
    restart();
    // The manager is asked for anew, since bag refers to the list from before the restart.
    EXPECT_EQ(std::pair(held(2), EquipmentDataManager::Instance()->EquipmentList.size()),
              std::pair(gold + 2 * price, size_t(1)));
}

TEST_F(Backpack, ItemsAreSoldByCountAndSomeNever) {
    give({{18, 12}, {24, 2}});
    const int gold = held(2);
    open(1);
    press("SelectSell");
    press("Grids/Content/Cell0");  // the selector, which nobody buys
    EXPECT_TRUE(game.logged("这是非卖品，好好收着吧！"));
    press("Grids/Content/Cell1");
    ASSERT_TRUE(ui()->PanelOpen(BackpackSelectSell_Window));
    press("BackpackSelectSell_Window/Sure");
    // The window opens with a count of zero, and Sure must not close it or sell anything then.
    EXPECT_TRUE(ui()->PanelOpen(BackpackSelectSell_Window)) << "none is too few";
    BackpackSelectSell::Instance()->BtnOfSelectMax();
    // The maximum is all 12; minus 5 makes 7. So 5 stay in the bag and 7 * 60 = 420 gold comes in.
    BackpackSelectSell::Instance()->BtnOfSelectSell(-5);
    press("BackpackSelectSell_Window/Sure");
    closeReward();
    EXPECT_EQ(std::pair(held(18), held(2)), std::pair(5, gold + 7 * 60));
    EXPECT_TRUE(seen("SelectSell"));
}

TEST_F(Backpack, EqualBoxesOpenTogetherHoweverManyAndTheirPrizesAreAddedUp) {
    give({{4022, 300}, {4002, 8}});
    open(5);
    press("Manager");  // the second press comes too late
    // The first press opens the whole stack of eight boxes. A second one right after it must not
    // open the other stack as well.
    tap("Manager");
    closeReward();
    // Eight boxes with three pieces each make 24.
    EXPECT_EQ(EquipmentDataManager::Instance()->EquipmentList.size(), 24u);
    while (findShown("ReceiveReward_Window")) closeReward();  // more kinds than one window shows
    press("Manager");
    int gems = 0;
    // Adding up the counts gives the total however the prizes are split into entries: 300 boxes
    // with 3 gems each are 900.
    for (auto& one : *GetGoodsWindowManager::GoodsList) gems += one.Num;
    EXPECT_EQ(gems, 900);
    closeReward();
    EXPECT_TRUE(seen("Empty5"));
    EXPECT_FALSE(seen("backpackDot"));
}

TEST_F(Backpack, WhatIsAlikeIsChosenTogetherButNotWhatIsLocked) {
    give({{6502, 40}, {6503, 1}, {1007, 4}});  // no two devices have drawn the same
    // One of the four runes is locked, so Alike may take three in tab 4.
    RuneDataManager::Instance()->LockRune(RuneDataManager::Instance()->RuneList[0]);
    for (auto [tab, chosen] : {std::pair(3, 40), {4, 3}}) {
        open(tab);
        press("SelectSell");
        auto entries = entriesOf(BagTab(tab));
        // Looks for an entry that may be sold and isn't the odd 6503. Its index is used as the
        // cell number, so entriesOf has to give the order the page shows.
        auto one = std::ranges::find_if(entries, [&](auto& entry) { return entry.goods != 6503 && !isKept(entry); });
        press("Grids/Content/Cell" + textOf(one - entries.begin()));
        press("Alike");
        EXPECT_EQ(text("SellCount"), fillIn("已选{0}件", chosen));
        // The panel is closed so that the next round opens it afresh, with nothing chosen.
        ui()->HidePanel(BackpackPanel);
    }
}

TEST_F(Backpack, TheSpecialBoxOpensOnceADayForAHundredDays) {
    BackpackManager::SaveSunZHRemianTimes();
    give({{4015, 1}});
    auto boxes = [] { return GiftDataManager::Instance()->GiftList.size(); };
    open(5);
    EXPECT_EQ(text("remainTimes"), "今日未开启\n剩余天数:100天");
    press("Manager");
    closeReward();
    const int plasma = held(2032);
    EXPECT_EQ(plasma, 100);
    EXPECT_FALSE(seen("Manager"));
    EXPECT_EQ(page->object()->below("Cell0")->below("WaitText")->get<Label>()->text, "11:59");
    // With the button gone the box is opened directly, and this must be refused too; the amount
    // held stays at 100.
    EXPECT_FALSE(GoodsGrants::OpenGiftBox(GiftDataManager::Instance()->GiftList[0]));
    EXPECT_EQ(held(2032), plasma);

    // Both offsets count from the same first day, not from each other: after 99 days the box is
    // still there, after 100 it has run out.
    for (auto [days, left] : {std::pair(99, 1u), {100, 0u}}) {
        ui()->HidePanel(BackpackPanel);
        TimeDataManager::SetNowTime(DateTime(2024, 3, 7, 12) + TimeSpan::ofDays(days));
        BackpackManager::ClearData();
        open(5);
        EXPECT_EQ(boxes(), left) << days;
    }
}

TEST_F(Backpack, VouchersRaiseTheHeroesTheyAreFor) {
    auto heroes = RoleDataManager::Instance();
    // Hero 5025 is activated as well, though none of the vouchers below accepts him; a filter that
    // lets every hero through would fail.
    heroes->RoleActivation(5001, 10, 1), heroes->RoleActivation(5003, 10, 4), heroes->RoleActivation(5025, 10, 1);
    auto row = [](int id) { return DataManager::Instance()->Items[id]; };
    struct {
        int voucher;
        std::vector<int> heroes;
    } cases[]{{11, {5001}}, {12, {}}, {14, {5003}}, {16, {5003, 5001}}, {17, {5003, 5001}}};
    // The lists are compared in order. Voucher 16 has to name 5003 before 5001, and that is why
    // Cell1 below is hero 5001.
    for (auto& c : cases)
        EXPECT_EQ(mapped(heroesFor(*row(c.voucher)), [](auto& hero) { return hero->heroID(); }), c.heroes) << c.voucher;

    give({{16, 1}});
    open(1);
    press("Manager");
    press("Heroes/Content/Cell1");
    press("HeroChosen/Sure");
    press("MakeSureUseAdvanced_Window/Sure");
    // The voucher is gone after the first click, so a second one must neither raise him again nor
    // take the count below zero.
    MakeSureUseAdvancedManager::Instance()->ClickSure();  // again
    EXPECT_EQ(heroes->FindRoleInRolelist(5001)->Quality, 5);
    game.wait(3);
    press("CompleteAdvance/Exit");
    EXPECT_EQ(ui()->GetCurrentOpenPanel(), HerosPanel);
    EXPECT_EQ(HerosPanelManager::role.get(), heroes->FindRoleInRolelist(5001));
    EXPECT_EQ(held(16), 0);
    restart();
    EXPECT_EQ(std::pair(RoleDataManager::Instance()->FindRoleInRolelist(5001)->Quality, held(16)), std::pair(5, 0));
}

TEST_F(Backpack, UniversalFragmentsBecomeThoseOfAHero) {
    give({{200, 7}});
    open(1);
    press("Manager");
    ASSERT_TRUE(ui()->PanelOpen(GetHeroFragment_Window));
    press("GetHeroFragment_Window/Sure");
    // No hero was picked, so this is the one the window chose by itself. His fragment id is kept
    // to count what arrives.
    const int fragment = SwapDebrisWindow::role->DebrisID;
    // The count stops at zero instead of going to -3. Otherwise adding 5 later would give 2, not
    // the 5 that are swapped out of 7.
    SwapDebrisWindow::Instance()->BntOfAddDebris(-3);
    press("SwapDebris_Window/Sure");
    EXPECT_TRUE(game.logged("兑换数量不能为0！"));
    SwapDebrisWindow::Instance()->BntOfAddDebris(5);
    press("SwapDebris_Window/Sure");
    closeReward();
    EXPECT_EQ(std::pair(held(200), held(fragment)), std::pair(2, 5));
    EXPECT_FALSE(ui()->PanelOpen(GetHeroFragment_Window));
}

TEST_F(Backpack, EnoughFragmentsCallTheirHero) {
    auto heroes = RoleDataManager::Instance();
    auto hero = heroes->FindRoleInRolelist(5004);
    const int need = RoleDataManager::getRoleQualityData(*hero)->Need;
    give({{hero->DebrisID, need - 1}});
    open(2);
    EXPECT_FALSE(seen("Manager"));
    EXPECT_EQ(text("LevelText"), "拥有 " + std::to_string(need - 1) + "/" + std::to_string(need));
    // The last fragment arrives while the tab is open, and the button has to work without opening
    // the page again.
    give({{hero->DebrisID, 1}});
    press("Manager");
    press("CallHero_Window/Sure");
    EXPECT_TRUE(hero->isOwn);
    EXPECT_EQ(held(hero->DebrisID), 0);
}

// What the player reads before he opens a box is what comes out of it.
TEST_F(Backpack, BoxesKeepToTheirOdds) {
    constexpr int kBoxes = 3000;
    auto boxes = GiftDataManager::Instance();
    // Turns one opened box into a plain list of goods ids, whichever call its kind needs. Gear and
    // runes come as objects with an ID, the rest as entries with a Type.
    auto drawn = [&](const GiftData& gift) -> std::vector<int> {
        auto ids = [](const auto& things) { return mapped(things, [](auto& thing) { return thing->ID; }); };
        auto goods = [](const auto& given) { return mapped(given, [](auto& one) { return one.Type; }); };
        switch (GiftKind(gift.Tag)) {
            case GiftKind::Equipment: return ids(boxes->CreateEquipmentGift(gift.ID));
            case GiftKind::Runes: return ids(boxes->CreateRuneGift(gift.ID));
            case GiftKind::Special: return goods(boxes->GetSunzhuohongAward());
            case GiftKind::Goods: return goods(boxes->GetYingcheGift(gift.ID));
            case GiftKind::Capsule: return goods(boxes->GetCapsuleGift(gift.ID));
            default: return goods(boxes->GetLuckyBagGift(gift.ID));
        }
    };
    for (int id : {4002, 4001, 4015, 4020, 4021, 4026, 4027}) {
        auto gift = boxes->getGiftData(id);
        // The draw is passed as a callback, so new boxes can be drawn for the comparison with the
        // odds in the gift's own data.
        expectOdds(*gift, kBoxes, [&] { return drawn(*gift); });
    }
}

// The price is back when its goods can't be given.
TEST_F(Backpack, AnErrorBetweenPriceAndGoodsCostsNothing) {
    give({{18, 5}, {1, 100}});
    // UseItem takes 3 and then runs the action, which throws. The exception must reach the caller,
    // and the 3 must be back by then.
    for (int goods : {18, 1})
        EXPECT_THROW(items->UseItem(goods, 3, Action<>([] { throw std::runtime_error("the shelf is empty"); })),
                     std::runtime_error);
    EXPECT_EQ(held(18), 5);
    // A price that came back in memory alone would be missing after this restart.
    restart();
    EXPECT_EQ(held(18), 5);
    EXPECT_EQ(held(1), 100);
    EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0);
    EXPECT_EQ(ItemsManager::GetConsumeData(AllItems::钻石), 0) << "no goal counts it";
}

TEST_F(Backpack, SourcesLeadToTheFurthestOpenStage) {
    auto maps = DataManager::Instance();
    const int fragment = maps->MapDatas[1]->DropDebrisID;  // which stage 13 gives, too
    // A reference, so each assignment below really moves the player's progress.
    auto& progress = PlayerDataManager::Instance()->Player.Scene;
    // With stage 12 open the fragment still leads to stage 1; once 13 is open, that later stage is
    // preferred.
    for (auto [open, stage] : {std::pair(1, 1), {12, 1}, {13, 13}}) {
        progress = open;
        EXPECT_EQ(GoodsSource::of(fragment).stage, stage) << open;
    }
    progress = 1;
    EXPECT_EQ(GoodsSource::of(maps->MapDatas[8]->DropDebrisID).screen, WShopPanel) << "the stage isn't open yet";
    EXPECT_EQ((GoodsSource{.stage = 8}.choose()), TollgatePanel);
    EXPECT_EQ(GoodsSource::of(1007).screen, BlessPanel);
    QBaseData::serverDynamicData->clear();  // no event runs
    for (AllItems events : {AllItems::圣诞袜, AllItems::星穹钥匙})
        EXPECT_EQ(GoodsSource::of(events).screen, Null) << "they come from nowhere in between";
}

TEST_F(Backpack, SourcesLeadToTheTabThatHasThem) {
    PlayerDataManager::Instance()->SaveTotalPay("1300", true);  // month cards are open
    struct {
        int goods;
        PanelName screen;
        int tab;
    } cases[]{{2032, WShopPanel, WShopManager::GloryMall},
              {20, WShopPanel, WShopManager::LimitedGoods},
              {125, WShopPanel, WShopManager::Packs},
              {2037, WShopPanel, WShopManager::Summons},
              {SkinOffers::GetDailyGoodsData().at(0).GoodsID, SkinShopPanel, SkinShopManager::Fragments},
              {122, SkinShopPanel, SkinShopManager::Draw},
              {2175, SkinShopPanel, SkinShopManager::MonthCard},
              {9, GiftCenter_Window, int(GIFT_ENUM::礼包136)},
              {401, YingcheCallPanel, 0},
              {58, VipPrivilegeShow_Window, 0},
              {77, Null, 0},  // from home, which isn't open yet
              {2014, GiftCenter_Window, int(GIFT_ENUM::月卡)}};
    for (auto& c : cases) {
        const GoodsSource source = GoodsSource::of(c.goods);
        // Screen and tab are compared as a pair, because the right shop with the wrong tab would
        // still leave the player searching.
        EXPECT_EQ(std::pair(source.screen, source.tab), std::pair(c.screen, c.tab)) << c.goods;
    }
    items->JudgePanel(2032);
    // Here the panel is really opened, which shows that the tab found above reaches the shop.
    EXPECT_EQ(WShopManager::Instance()->CurShopIndex(), WShopManager::GloryMall);

    // Goods 77 led nowhere at the earlier progress; at stage 30 home is open and becomes their
    // source.
    PlayerDataManager::Instance()->Player.Scene = 30;
    EXPECT_EQ(GoodsSource::of(77).screen, HomeDisplayPanel);
    ui()->OpenPanel(Preview_Window);
    items->JudgePanel(2175);
    EXPECT_FALSE(ui()->PanelOpen(Preview_Window)) << "it would lie over the shop";
}
