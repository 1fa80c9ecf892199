// What the player owns: currencies, the backpack, gift boxes, and the one way in which all goods are given.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/core/template.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/table_file.h"
#include "game/events/anniversary_center_manager.h"
#include "game/flow/ui_game_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/goods_save_data.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/items/reward_window.h"
#include "game/modes/spark_data.h"
#include "game/sdk/server_save_manager.h"
#include "game/shop_events/value_packs.h"
#include "game/stages/fighting_panel_manager.h"
#include "game/stages/map_data.h"
#include "game/ui/goods_cells.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

// items and flow are used again after a restart without being fetched anew, so a test can keep
// adding to what was read back from the save.
struct Goods : LoadedGame {
    The<ItemsManager> items;
    The<ItemDataManager> backpack;
    The<UIGameManager> flow;
    // A row that doesn't pile: none of the game's own does that today.
    void makeSingle(int id) { DataManager::Instance()->Items[id]->PileAmount = 1; }
};

// ---- Currencies and spending

TEST_F(Goods, ANewPlayersPurseAndItsLimits) {
    EXPECT_EQ(MPlayerPrefs::GetString("curr"), (held(2), "0_1000_100_0"));
    items->AddItems(1, 2147483646);
    // The sum of both would overflow an int; the purse must stop at 2147483647 instead, in memory
    // and in the save.
    items->AddItems(1, 2147483647);
    EXPECT_EQ(held(1), 2147483647);
    restart();
    EXPECT_EQ(held(1), 2147483647);
}

TEST_F(Goods, SpendingIsAllOrNothing) {
    items->AddItems(2032, 15);
    int paid = 0, refused = 0;
    Action<> pay([&] { paid++; }), refuse([&] { refused++; });
    auto buy = [&](std::vector<int> ids, std::vector<int> counts) {
        return items->UseItems(ids, counts, pay, refuse, QPayReason::升级物品, 0, 1);
    };
    // 28 is missing, so the 10 of 2032 that could be paid must stay untouched as well.
    EXPECT_FALSE(buy({2032, 28}, {10, 1}));
    EXPECT_FALSE(buy({2032, 2032}, {10, 10})) << "enough for each, but not for both";
    EXPECT_EQ(held(2032), 15);
    // The two demands for 2032 add up to 15, exactly what is there, and 500 of the 1000 gold go
    // with them. pay runs once for this purchase, refuse once for each of the two before.
    EXPECT_TRUE(buy({2032, 2, 2032}, {10, 500, 5}));
    EXPECT_EQ(held(2032), 0);
    EXPECT_EQ(held(2), 500);
    EXPECT_EQ(std::pair(paid, refused), std::pair(1, 2));

    EXPECT_FALSE(items->UseItem(28, 1));  // asks whether to go where there is more
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    TipsWindow::Instance()->BtnSure(true);
    EXPECT_FALSE(TipsWindow::isHaveWindow);
    items->JudgePanel(20);
    EXPECT_EQ(UIManagerBase::Instances()->GetCurrentOpenPanel(), PanelName::WShopPanel);
    // A negative count is spent like a positive one: 500 - 100 = 400, not 600.
    items->UseItem(2, -100);
    EXPECT_EQ(held(2), 400);
}

TEST_F(Goods, SpentGoodsAreCounted) {
    MPlayerPrefs::SetString("wb80z7e577dl", "9-7-100-20-3");  // as older games wrote it
    ItemsManager::ReadData();
    items->AddItems(1, 500);
    items->AddItems(1, -50, {}, AllItems::修改名字);  // a name isn't counted to the day
    EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0);
    items->UseItem(1, 30, {}, {}, QPayReason::购买物品, 5001, 1);
    items->UseItem(2, 10);
    // The first of the old five numbers is dropped. Gold goes from 7 to 7 + 10 = 17 and diamonds
    // from 100 to 100 + 50 + 30 = 180, so the name counts here although it doesn't count to the
    // day.
    EXPECT_EQ(MPlayerPrefs::GetString("wb80z7e577dl"), "17_180_20_3");
    restart();
    EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 30);
    EXPECT_EQ(ItemsManager::GetWeeklyDiamondConsume(), 30);
    // Clearing ends the day but not the week: the 30 diamonds remain in the weekly sum, also after
    // a restart.
    ItemsManager::ClearData();
    restart();
    EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0);
    EXPECT_EQ(ItemsManager::GetWeeklyDiamondConsume(), 30);
}

// ---- The backpack

TEST_F(Goods, ItemsPileOrStandAlone) {
    makeSingle(301);
    items->AddItems(2032, 5), items->AddItems(2032, 5), items->AddItems(301, 3), items->AddItems(2001, 4);
    // Rows are parted by question marks and sorted by id, not by arrival. The three of 301 take a
    // row each, while 5 + 5 of 2032 share one; 2001 is a fragment and goes to slot 27.
    EXPECT_EQ(settings().text("26"), "301_1_0_0_0_0:?301_1_0_0_0_0:?301_1_0_0_0_0:?2032_10_0_0_0_0:");
    EXPECT_EQ(settings().text("27"), "2001_4_0_0_0_0:");
    // held() sees just one of the three single rows, so asking for two of them is refused.
    EXPECT_EQ(held(301), 1);
    EXPECT_FALSE(items->UseItem(301, 2));
    std::string spent = MPlayerPrefs::GetString("wb80z7e577dl");
    items->AddItems(2032, -11);  // more than there is
    EXPECT_EQ(held(2032), 10);
    EXPECT_EQ(MPlayerPrefs::GetString("wb80z7e577dl"), spent);
    // Adding nothing makes no row: the list keeps three of 301 and one of 2032, and 2001 isn't
    // part of it.
    items->AddItems(301, 0);
    EXPECT_EQ(backpack->PropList.size(), 4u);
    items->AddItems(2032, -10);
    EXPECT_EQ(backpack->getItemFormPackage(2032), nullptr);
}

TEST_F(Goods, GainsAreAlsoSavedAfterAnArchiveWasRestored) {
    SaveDataManager::canSave = false;  // until the game starts again
    items->AddItems(2032, 5), items->AddItems(2001, 4);
    // With canSave off, gains still reach the save but this spending doesn't: the slot keeps 5
    // although 2 were taken.
    items->AddItems(2032, -2);
    EXPECT_EQ(settings().text("26"), "2032_5_0_0_0_0:");
    EXPECT_EQ(settings().text("27"), "2001_4_0_0_0_0:");
}

TEST_F(Goods, UnknownItemsStayInTheSave) {
    for (auto [slot, text] : {std::pair{"26", "20_3_0_0_0_0:?599_2_0_0_0_0:?rubbish?18_-4_0_0_0_0:"}, {"27", "2001_x"}})
        settings().set(slot, text);
    restart();
    EXPECT_EQ(held(20), 3);
    EXPECT_EQ(held(18), 0);
    // Adding rewrites both slots, which is when rows that couldn't be read would get lost. They
    // must come out word for word; the -4 counts as 0 for the player but stays as text.
    items->AddItems(20, 1), items->AddItems(2002, 1);
    EXPECT_EQ(settings().text("26"), "20_4_0_0_0_0:?599_2_0_0_0_0:?rubbish?18_-4_0_0_0_0:");
    EXPECT_EQ(settings().text("27"), "2002_1_0_0_0_0:?2001_x");
}

TEST_F(Goods, WhatOlderGamesKeptIsAdoptedOnce) {
    settings().clear();
    settings().set("p1md8l3sw7y1v", encipherText(R"([{"ID":20,"Num":3}])"));
    settings().set("3r36in599oy", encipherText("[4002,4001]"));
    settings().set("Diamond", 70);
    restart();
    EXPECT_EQ(std::pair(held(20), held(1)), std::pair(3, 70));
    EXPECT_EQ(GiftDataManager::Instance()->GiftList.size(), 2u);
    // Everything is used up before the second restart: if the old entries were taken over again,
    // 3, 70 and both boxes would be back.
    items->AddItems(20, -3), items->AddItems(1, -70);
    for (auto& box : Rows<GiftData>(GiftDataManager::Instance()->GiftList))
        GiftDataManager::Instance()->RemoveFromPackage(box);
    restart();
    EXPECT_EQ(std::pair(held(20), held(1)), std::pair(0, 0));
    EXPECT_TRUE(GiftDataManager::Instance()->GiftList.empty());
}

TEST_F(Goods, SellingVouchersAndCapsules) {
    items->AddItems(18, 5);
    backpack->SellItem(backpack->getItemFormPackage(18), 3);
    EXPECT_EQ(held(18), 2);
    EXPECT_EQ(held(2), 1000 + 3 * 60);

    for (int voucher : {14, 15, 16, 17}) items->AddItems(voucher, 1);
    auto ids = [](const Rows<ItemData>& list) {
        std::vector<int> all;
        for (auto& item : list) all.push_back(item->ItemID);
        return all;
    };
    EXPECT_EQ(ids(backpack->ScreenPropByQuality(4)), (std::vector{14, 16, 17}));
    EXPECT_EQ(ids(backpack->ScreenPropByQuality(5)), (std::vector{15, 17}));

    // 402 is used up and comes back, yet it is listed once and keeps its place before 401.
    items->AddItems(402, 1), items->AddItems(401, 1), items->AddItems(402, -1), items->AddItems(402, 1);
    EXPECT_EQ(settings().text("cps"), "402_401");
    EXPECT_EQ(ids(backpack->GetProps()).size(), 5u) << "capsules have a window of their own";
}

TEST_F(Goods, FragmentsThatComeByChanceAreOfHeroesWhoCanBeCalled) {
    for (int i = 0; i < 300; i++) {
        auto hero = backpack->getRoleOfDebris(backpack->RandomCreateDebrise());
        EXPECT_FALSE(contains(HerosPanelManager::specailRoleId, hero->heroID())) << hero->RoleName;
    }
}

// ---- One way to give anything

TEST_F(Goods, EveryKindOfGoodsHasItsPlace) {
    // lines is how many entries AddAllData() returns, and count divides what is owned by what was
    // expected, so that each case comes out as 1. For heroes num is the level and not an amount:
    // 5010 with 4 and 2 becomes one hero of level 4 and quality 2, with no entry in the list.
    struct {
        int id, num, quality;
        size_t lines;
        std::function<int()> count;
    } cases[] = {
        {1, 100, 1, 1, [&] { return held(1) / 100; }},
        {2005, 3, 1, 1, [&] { return held(2005) / 3; }},
        {1007, 2, 1, 2, [&] { return int(RuneDataManager::Instance()->RuneList.size()) / 2; }},
        {3003, 2, 3, 2, [&] { return int(CardDataManager::Instance()->CardList.size()) / 2; }},
        {4002, 2, 1, 2, [&] { return int(GiftDataManager::Instance()->GiftList.size()) / 2; }},
        {5010, 4, 2, 0, [&] { return int(RoleDataManager::Instance()->IsOwnRole(5010)); }},
        {5120, 1, 1, 0, [&] { return int(RoleDataManager::Instance()->FindSkin(5120)->isOwn); }},
        {6005, 3, 1, 3, [&] { return int(EquipmentDataManager::Instance()->EquipmentList.size()) / 3; }},
        {6503, 1, 2, 1, [&] { return int(KyvexDataManager::Instance()->KyvexList.size()); }},
        {15003, 2, 1, 2, [&] { return int(PowerGemDataManager::Instance()->SkinPowerGemList.size()) / 2; }},
        {7011, 1, 1, 3, [&] { return held(75) / 20; }},
        {7008, 1, 1, 2, [&] { return held(8) / 20; }},
        {7017, 1, 1, 1, [&] { return int(held(109) == 0); }},  // the medal pass gives it
        {7021, 1, 1, 1, [&] { return held(111) / 30; }},
    };
    // Everything is given before anything is counted, so a grant that disturbs an earlier one is
    // noticed too.
    for (auto& c : cases) EXPECT_EQ(flow->AddAllData(c.id, c.num, {}, c.quality).size(), c.lines) << c.id;
    for (auto& c : cases) EXPECT_EQ(c.count(), 1) << c.id;
    restart();
    for (auto& c : cases) EXPECT_EQ(c.count(), 1) << c.id << " is gone after a restart";
    auto hero = RoleDataManager::Instance()->FindRoleInRolelist(5010);
    EXPECT_EQ(std::pair(hero->Level, hero->Quality), std::pair(4, 2));
}

TEST_F(Goods, BundlesGiveAllThatTheyHold) {
    int bundles = 0;
    for (int id = 90001; id <= 90099; id++) {
        // Gaps in the numbers have no name and are skipped; the count of 35 at the end keeps an
        // empty table from passing.
        if (Lookups::GetItmeName(id).empty()) continue;
        bundles++;
        auto given = flow->AddAllData(id, 1);
        bool isHero = id == 90008 || id == 90017 || id == 90034 || id == 90048;
        EXPECT_EQ(given.empty(), isHero) << id;
        for (auto& goods : given) EXPECT_FALSE(goods.TypeName().empty()) << id;
    }
    EXPECT_EQ(bundles, 35);
    EXPECT_TRUE(game.errors.empty()) << game.errors[0];
    // 5010 is owned since the loop above, so 90017 now turns into that hero's fragments.
    EXPECT_EQ(flow->AddAllData(90017, 1)[0].Type, RoleDataManager::Instance()->FindRoleInRolelist(5010)->DebrisID);

    restart();
    auto heroes = RoleDataManager::Instance();
    for (int id : {5010, 5015, 5016, 5017, 5036, 5045, 5046, 5050}) EXPECT_TRUE(heroes->IsOwnRole(id)) << id;
    EXPECT_EQ(heroes->FindSkinInfo(5140)->Quality, 6);
    EXPECT_EQ(heroes->FindRoleInRolelist(5046)->Quality, 6);
    EXPECT_EQ(FightTeam::Instance()->ToPlayRole[0], heroes->FindRoleInRolelist(5016));
    EXPECT_EQ(MPlayerPrefs::GetString("jhcjgift"), "1,1,1");
    EXPECT_EQ(MPlayerPrefs::GetString("bsd"), "2024-03-07");
    EXPECT_EQ(AnniversaryCenterManager::PacksTaken(0), 4);
    EXPECT_EQ(AnniversaryCenterManager::PacksTaken(1), 1);
    EXPECT_TRUE(settings().text("42").starts_with("23,40,True,True,0,")) << "twice 2500 of experience";
    EXPECT_TRUE(settings().text("5").starts_with("2024-04-05 23:59:59,2024-04-05 23:59:59,"));
}

TEST_F(Goods, EqualPrizesAreShownAsOne) {
    constexpr int kGold = 2, kStones = 22;
    // Both lots of gold merge into the first place, 3000 + 3000 = 6000, leaving two entries of
    // three.
    GoodsGrants::AddAllData({{kGold, 3000, 1}, {kStones, 1, 1}, {kGold, 3000, 1}});
    ASSERT_EQ(GetGoodsWindowManager::GoodsList->size(), 2u);
    EXPECT_EQ(GetGoodsWindowManager::GoodsList->at(0).Num, 6000);
}

TEST_F(Goods, WhatComesWhileTheGameLoadsJoinsWhatIsThere) {
    for (int id : {6005, 1007, 20}) flow->AddAllData(id, 2);
    // game.restart() is used here instead of restart() because the tables must still be half
    // loaded when the next goods arrive.
    game.restart();
    DataManager::Instance();
    game.frames(8);  // some tables are there
    EXPECT_FALSE(DataManager::LoadOver);
    for (int id : {6005, 1007, 20}) flow->AddAllData(id, 1);
    restart();
    // Two from before and one given during the loading make three; a manager that lost the late
    // one, or replaced what was saved, would show 2 or 1.
    EXPECT_EQ(EquipmentDataManager::Instance()->EquipmentList.size(), 3u);
    EXPECT_EQ(RuneDataManager::Instance()->RuneList.size(), 3u);
    EXPECT_EQ(held(20), 3);
}

TEST_F(Goods, WhatMakesNoSenseIsRefusedAndNeverSaved) {
    items->AddItems(2005, 2);
    std::vector<std::string> slots{"22", "23", "24", "25", "26", "27", "29", "30"};
    auto saved = [&] {
        std::string all;
        for (auto& slot : slots) all += settings().text(slot) + "\n";
        return all;
    };
    std::string before = saved();
    // Ids that belong to nothing stand beside amounts that can't be: a hero's level of 0 or 81,
    // two billion pieces of gear that need an entry each, and -3 of 2005 where only 2 are held.
    std::pair<int, int> cases[] = {{-5, 1},    {0, 1},     {599, 1},   {2999, 1},         {4999, 1},
                                   {6999, 1},  {8000, 1},  {7010, 1},  {15999, 1},        {90016, 1},
                                   {6005, -1}, {4002, 0},  {1007, -3}, {5010, 0},         {5010, 81},
                                   {5099, 1},  {2005, -3}, {1, -1},    {6005, 2000000000}};
    for (auto [id, num] : cases) {
        game.errors.clear();
        EXPECT_TRUE(flow->AddAllData(id, num).empty()) << id;
        EXPECT_EQ(game.errors.size(), 1u) << id;
    }
    EXPECT_EQ(saved(), before);
    // Taking away is allowed as long as there is enough: 2 - 2 = 0 passes, where -3 was refused.
    auto taken = flow->AddAllData(2005, -2);
    ASSERT_EQ(taken.size(), 1u);
    EXPECT_EQ(std::pair(taken[0].Num, held(2005)), std::pair(-2, 0));
}

TEST_F(Goods, AHeroWhoIsThereBecomesFragments) {
    auto hero = RoleDataManager::Instance()->CreateRole(5004, 4, 1);
    // Asking for the list also gives: the first call makes the hero the player's own, the second
    // finds him there and pays 150 fragments.
    EXPECT_EQ(flow->GetGoodsInfoList(Rows<HeroData>{hero})[0].Type, 5004);
    auto again = flow->GetGoodsInfoList(Rows<HeroData>{hero})[0];
    EXPECT_EQ(std::pair(again.Type, again.Num), std::pair(2004, 150));
    EXPECT_EQ(held(2004), 150);

    EXPECT_EQ(flow->AddAllData(7002, 1)[0].Type, 5120) << "a pack with a skin";
    // The skin is owned by now, so the same pack gives 1000 diamonds instead.
    EXPECT_EQ(flow->AddAllData(7002, 1)[0].Type, 1);
    EXPECT_EQ(held(1), 1000);
    restart();
    EXPECT_TRUE(AllValuePromotionManager::Instance()->isBuyXydGift());
}

TEST_F(Goods, AnotherSaveTakesThePlaceOfAll) {
    std::pair<int, std::function<int()>> owned[] = {
        {1, [&] { return held(1); }},
        {20, [&] { return held(20); }},
        {1007, [&] { return int(RuneDataManager::Instance()->RuneList.size()); }},
        {3003, [&] { return int(CardDataManager::Instance()->CardList.size()); }},
        {4002, [&] { return int(GiftDataManager::Instance()->GiftList.size()); }},
        {5010, [&] { return int(RoleDataManager::Instance()->IsOwnRole(5010)); }},
        {6005, [&] { return int(EquipmentDataManager::Instance()->EquipmentList.size()); }},
        {6503, [&] { return int(KyvexDataManager::Instance()->KyvexList.size()); }},
    };
    for (auto& [id, count] : owned) flow->AddAllData(id, 1);
    std::string first = settings().file();
    ASSERT_TRUE(settings().open(first + ".another"));
    ServerSaveManager::ResetData();
    for (auto& [id, count] : owned) EXPECT_EQ(count(), 0) << id;
    // If these 7 diamonds leaked into the first save, its count of 1 below would no longer hold.
    items->AddItems(1, 7);
    EXPECT_EQ(ItemsManager::GetTodayConsumeDiamond(), 0);
    ASSERT_TRUE(settings().open(first));
    ServerSaveManager::ResetData();
    for (auto& [id, count] : owned) EXPECT_EQ(count(), 1) << id;
}

// ---- Gift boxes

TEST_F(Goods, GiftBoxesGiveAndGo) {
    // Given out of order and with 4008 twice: the slot is sorted and keeps both.
    for (int id : {4008, 4002, 4008, 4007, 4001, 4015, 4020, 4021, 4026, 4027}) flow->AddAllData(id, 1);
    EXPECT_EQ(settings().text("29"), "4001_4002_4007_4008_4008_4015_4020_4021_4026_4027");
    auto boxes = GiftDataManager::Instance();
    for (auto& box : Rows<GiftData>(boxes->GiftList)) EXPECT_TRUE(flow->OpenGiftBox(box)) << box->ID;
    EXPECT_EQ(settings().text("29"), "4015") << "this one opens again tomorrow";
    EXPECT_FALSE(flow->OpenGiftBox(boxes->getGiftData(4002))) << "it is gone";
    EXPECT_EQ(EquipmentDataManager::Instance()->EquipmentList.size(), 3u);
    EXPECT_EQ(KyvexDataManager::Instance()->KyvexList.size(), 5u);
    EXPECT_EQ(CardDataManager::Instance()->CardList.size(), 6u);
    EXPECT_EQ(RuneDataManager::Instance()->RuneList.size(), 3u);
    EXPECT_GE(held(2032), 100 + 50 + 100);
}

TEST_F(Goods, ABoxThatCantBeDrawnFromStays) {
    auto row = DataManager::Instance()->GiftBags[4007];
    flow->AddAllData(4007, 1);
    // Without goods to draw from, opening must fail before anything is taken or given: the box
    // stays saved and the Kyvex list stays empty.
    row->GoodID_2.clear();
    EXPECT_FALSE(flow->OpenGiftBox(row));
    EXPECT_EQ(settings().text("29"), "4007");
    EXPECT_TRUE(KyvexDataManager::Instance()->KyvexList.empty());
    EXPECT_TRUE(GiftDataManager::Instance()->CreateRuneGift(4007).empty()) << "of another kind";
}

// ---- Stages

TEST_F(Goods, DropsAndPickUpsBecomeOneList) {
    // Pick-ups lead the list and drops join them: 20 becomes 1 + 2 = 3 and has the flag of the
    // drop, then comes 5, and 6003 is appended.
    auto all = GoodsDrops::AddCheckpointItme({{6003, 1, 1}, {20, 2, 1}}, {{20, 1, 0}, {5, 4, 0}});
    EXPECT_EQ(all, (std::vector<MapDropThings>{{20, 3, 1}, {5, 4, 0}, {6003, 1, 1}}));

    SparkLevel level{.MapId = 7, .FirstGift = {20}, .FirstGiftProb = {100}, .Gift = {1, 2}, .GiftProb = {250, 40}};
    // Each whole 100 is one piece for certain and the rest is a chance. The draw of 49 lies under
    // the 50 left of 250, which makes 2 + 1 = 3; the draw of 40 isn't under 40, so the second gift
    // fails and two entries remain.
    Random::script({0, 49, 40});
    auto gifts = GoodsDrops::GetSparkDropItem(level);
    ASSERT_EQ(gifts.size(), 2u);
    EXPECT_TRUE(gifts[0].isFirst);
    EXPECT_EQ(gifts[1].Num, 3);
}

TEST_F(Goods, StagesGiveWhatTheyShow) {
    MapData map{.MapID = 1, .DropThingsID = {2, 20, 6003}, .DropThingsProbability = {100, 200, 100}};
    std::vector<Ref<PrizeUI>> cells;
    // Four cells for three kinds, so the unused one must be hidden, written as a dash.
    for (int i = 0; i < 4; i++) cells.push_back(makeFromText(R"(<PrizeCell/>)")->get<PrizeUI>());
    auto texts = [&] {
        std::string all;
        for (auto& cell : cells)
            all += cell->PrizeIcom->object()->shown() ? cell->PrizeIcom->sprite.name() + cell->PrizeCount->text + " "
                                                      : "- ";
        return all;
    };
    GoodsDrops::UpdateDropThing(cells, map);  // before the fight
    EXPECT_EQ(texts(), "gold1 sweep1 tinglove1 - ");
    EXPECT_EQ(held(20), 0);

    // The 200 stands for two pieces, and the one picked up makes three, so sweep1 from the preview
    // becomes sweep3 and moves to the front.
    const auto drops = GoodsDrops::give(map, {{20, 1, 0}});
    ASSERT_EQ(drops.size(), 3u);
    for (size_t i = 0; i < drops.size(); i++) cells[i]->show(drops[i].ID, drops[i].Num);
    EXPECT_EQ(texts(), "sweep3 gold1 tinglove1 - ");
    EXPECT_EQ(held(20), 3);
    EXPECT_EQ(held(2), 1000) << "money comes with the victory";
    EXPECT_EQ(EquipmentDataManager::Instance()->EquipmentList.size(), 1u);
    EXPECT_TRUE(cells[2]->LiuGunagEffect->shown());
}

// ---- Kills

// Another process buys a box and is killed, in the midst of it or afterwards; all it could put on disk is there.
TEST(GoodsStore, AKillNeitherLosesNorDoublesAnything) {
    for (bool inTheMidst : {true, false}) {
        TemporaryFolder folder;
        Game game;
        game.loadTables();          // the threads that read them don't come along
        (void)settings().open("");  // the other process begins without a writing thread
        // The child exits with 1 where preparing fails, and dies by SIGKILL when it got as far as
        // planned. That lets the parent tell the two apart.
        pid_t buyer = fork();
        if (!buyer) {
            if (!settings().open(folder / "guest.xml")) _exit(1);
            auto items = ItemsManager::Instances();
            items->SetItems(1, 100);
            if (!settings().flush()) _exit(1);
            // The box and the 20 are given inside the payment. A flush in its midst must not leave
            // half a purchase on disk: killed there, the file still has 100 diamonds and no box;
            // after UseItem() returned it has 90, the box and one of 20.
            items->UseItem(1, 10, Action<>([&] {
                               GoodsGrants::AddAllData(4002, 1);
                               if (settings().flush() && inTheMidst) raise(SIGKILL);
                               GoodsGrants::AddAllData(20, 1);
                           }));
            if (settings().flush()) raise(SIGKILL);
        }
        int end = 0;
        waitpid(buyer, &end, 0);
        ASSERT_TRUE(WIFSIGNALED(end));
        // Drops what this process built up before the fork, so the counts below come from the
        // child's file.
        restartWorld();

        ASSERT_TRUE(settings().open(folder / "guest.xml")) << settings().problem();
        MPlayerPrefs::ResetData();
        game.loadTables();
        EXPECT_EQ(ItemsManager::Instances()->GetItems(1), inTheMidst ? 100 : 90);
        EXPECT_EQ(GiftDataManager::Instance()->GiftList.size(), inTheMidst ? 0u : 1u);
        EXPECT_EQ(ItemsManager::Instances()->GetItems(20), inTheMidst ? 0 : 1);
    }
}
