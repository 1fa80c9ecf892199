/*
 * Plays the pages for gear, runes, devices, gems, cards and skins as a player would: it presses
 * buttons by their paths, then looks at the managers' lists, the goods held and the labels.
 * GearPages prepares a rich hero 5001; a test then fills the bags, opens a page and presses its
 * way through. The cell numbers in the paths rely on the order in which a page shows its bag, so
 * other starting items can shift them. Several tests restart the game near their end, which shows
 * that a result was saved and not just kept in memory.
 */
#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/cards_skins/card_data_manager.h"
#include "game/cards_skins/card_management.h"
#include "game/cards_skins/card_panels.h"
#include "game/cards_skins/card_sale.h"
#include "game/cards_skins/skin_growth.h"
#include "game/cards_skins/skin_upgrade_windows.h"
#include "game/cards_skins/strengthen_skin_manager.h"
#include "game/core/player_data_manager.h"
#include "game/gear/bless_panel_manager.h"
#include "game/gear/equipment_data_manager.h"
#include "game/gear/equipment_panel_manager.h"
#include "game/gear/equipment_windows.h"
#include "game/gear/fusion_power_gem_manager.h"
#include "game/gear/kyvex_data_manager.h"
#include "game/gear/power_gem_data_manager.h"
#include "game/gear/rune_data_manager.h"
#include "game/gear/special_equip_panel_manager.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/skin_data_manager.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

namespace {

struct GearPages : PageTest {
    The<EquipmentDataManager> gear;
    The<RuneDataManager> runes;
    The<KyvexDataManager> devices;
    The<PowerGemDataManager> gems;
    The<CardDataManager> cards;

    // The hero is activated first, because the team and the static role of the three pages are
    // given him right after. Goods 2 is the gold that the tests compare before and after a
    // purchase.
    GearPages() {
        heroes->RoleActivation(5001, 40, 6);
        FightTeam::Instance()->ChangeToPlayList(0, hero(5001), false);
        EquipmentPanelManager::role = BlessPanelManager::role = HerosPanelManager::role = hero(5001);
        PlayerDataManager::Instance()->Player.Level = 30;
        items->SetItems(1, 100000);
        items->SetItems(2, 10000000);
        give({{18, 9000}, {19, 9000}, {2032, 90000}});
    }
    // Takes the first table row of this quality and part and adds count pieces of it, so put(2, 1,
    // 5) gives five pieces with the same ID. If no row fits, nothing is added and nothing fails
    // here.
    void put(int quality, int level, int count = 1, int part = 1) {
        for (auto& row : DataManager::Instance()->Equipments)
            if (row->Quality == quality && row->Part == part) {
                while (count-- > 0) gear->AddToPackage(EquipmentDataManager::CreateEquipment(row->ID, level, false));
                return;
            }
    }
};
}

TEST_F(GearPages, APieceOfTheBestQualityTellsWhatItHasDrawn) {
    // Level 4 is one step short of the fifth level, at which a piece of quality 6 draws its
    // attribute, so a single level-up is enough.
    put(6, 4);
    auto piece = gear->EquipmentList[0];
    gear->EquipmentLevleUp(piece, true);
    ASSERT_EQ(piece->changeAttributeID.size(), 1u);
    EquipUpgradeResult::OnShow(piece, true);
    open(EquipUpgradeResult_Window);
    auto row = [](const char* name) { return Object::find("EquipUpgradeResult_Window")->below(name); };
    auto drawn = DataManager::Instance()->GetEquipmentChangeAttribute(piece->changeAttributeID[0]);
    EXPECT_EQ(row("Fact3")->child("Text")->get<Label>()->text, drawn->Attribute);  // after its own three
    EXPECT_FALSE(row("Fact4")->active());
}

TEST_F(GearPages, APieceIsWornStrengthenedAndTakenOff) {
    // The bag shows the better piece first, so Cell0 is the one of quality 3. Once that is worn,
    // the piece of quality 1 moves up into Cell0.
    put(3, 12), put(1, 1);
    open(EquipmentPanel);
    press({"EquipmentPanel/Bag/Content/Cell0", "EquipmentPanel/BtnEquiped"});
    auto piece = hero(5001)->Equipments[0];
    ASSERT_TRUE(piece);
    EXPECT_EQ(piece->Quality, 3);
    press("EquipmentPanel/Bag/Content/Cell0");  // the worse one, beside the worn one
    auto change = Object::find("EquipmentPanel")->below("Fact0")->child("Change")->get<Label>();
    EXPECT_NE(change->text.find("▼"), std::string::npos) << change->text;
    // The second press on the same cell lets go of the worse piece, so that the level-ups below
    // reach the worn one.
    press("EquipmentPanel/Bag/Content/Cell0");

    const int gold = held(2), price = EquipmentDataManager::getLevelUpGold(*piece);
    // A draw of 100 fails and leaves level 12, a draw of 0 succeeds and gives 13. Both tries start
    // at level 12 and the failed one is paid too, so at least twice the price is gone afterwards.
    for (auto [draw, level] : {std::pair(100, 12), {0, 13}}) {  // fails, then succeeds
        Random::script({draw});
        press({"EquipmentPanel/BtnCoinLvUp", "EquipUpgradeResult_Window/Go"});
        EXPECT_EQ(piece->Level, level);
        game.wait(3);
    }
    EXPECT_LE(held(2), gold - 2 * price);
    press("EquipmentPanel/BtnDiamondLvUp");
    EXPECT_EQ(piece->Level, 30);
    // The diamond button goes from 13 to 30 in one press, and the window has to tell the whole
    // gain rather than that of the last step.
    const auto value = [&](int level) { return EquipmentDataManager::shownOfPart(*piece, level)[0]; };
    const auto told = Object::find("EquipUpgradeResult_Window")->below("Fact0")->child("Value")->get<Label>();
    EXPECT_NE(told->text.find("+" + withCommas(value(30) - value(13))), std::string::npos)
        << "all 17 levels: " << told->text;
    press("EquipUpgradeResult_Window/Go");
    game.wait(3);
    restart();
    EXPECT_EQ(hero(5001)->Equipments[0]->Level, 30);
    // The page shows the hero in this static member, so after a restart it has to be given the one
    // of the new game.
    EquipmentPanelManager::role = hero(5001);
    open(EquipmentPanel);
    press("EquipmentPanel/TakeOff");
    EXPECT_FALSE(hero(5001)->Equipments[0]);
    EXPECT_EQ(gear->EquipmentList.size(), 2u);
}

TEST_F(GearPages, TheOrangeButtonIsWhatHelpsNow) {
    // The highlight is told by its colour: orange has more red than blue.
    auto isNext = [](const char* button) {
        const Colour face = Object::find("EquipmentPanel")->below(button)->get<Box>()->fill[0];
        return face.r > face.b;
    };
    put(3, 12), put(1, 1);
    open(EquipmentPanel);
    press("EquipmentPanel/Bag/Content/Cell0");
    EXPECT_TRUE(isNext("BtnEquiped") && !isNext("BtnCoinLvUp"));
    press("EquipmentPanel/BtnEquiped");
    EXPECT_TRUE(isNext("BtnCoinLvUp"));
    press("EquipmentPanel/Bag/Content/Cell0");
    EXPECT_FALSE(isNext("BtnEquiped")) << "it is worse than the worn one";
    press("EquipmentPanel/Bag/Content/Cell0");
    items->SetItems(2, 0);
    // The page is opened again so that it judges its buttons with no gold left.
    open(EquipmentPanel);
    EXPECT_FALSE(isNext("BtnCoinLvUp"));
}

TEST_F(GearPages, GoalsLeadToThePieceThatCanBeWornOrGrow) {
    put(1, 1, 1, 3);
    EquipmentPanelManager::OnShow(hero(5001));
    // Places count from 0 and parts from 1, so a piece of part 3 leads to place 2.
    EXPECT_EQ(EquipmentPanelManager::SelectedInEquipBox, 2);
    gear->PutOnEquipment(*hero(5001), gear->EquipmentList[0], 2);
    // Without this reset the 2 left from the check above could pass for a fresh answer.
    EquipmentPanelManager::SelectedInEquipBox = 0;
    EquipmentPanelManager::OnShow(hero(5001));
    EXPECT_EQ(EquipmentPanelManager::SelectedInEquipBox, 2) << "the only one that he wears";
    // A piece in the bag for an empty place goes before a worn one that could grow: part 4 leads
    // to place 3.
    put(3, 1, 1, 4);
    EquipmentPanelManager::OnShow(hero(5001));
    EXPECT_EQ(EquipmentPanelManager::SelectedInEquipBox, 3);
}

TEST_F(GearPages, FivePiecesBecomeABetterOneAndFourBreakAFinishedOne) {
    put(2, 1, 5), put(5, 30, 5);
    open(EquipmentPanel);
    press({"EquipmentPanel/Tab1", "EquipmentPanel/Bag/Content/Cell0"});  // the best can't be merged
    EXPECT_TRUE(game.logged("品级太高，不能合成！"));
    const int gold = held(2);
    // Auto passes over the finished pieces and takes the five of quality 2. They cost 8000 to
    // merge and leave one piece of quality 3.
    press({"EquipmentPanel/Auto", "EquipmentPanel/Merge"});
    EXPECT_EQ(held(2), gold - 8000);
    EXPECT_EQ(gear->ScreenEquipments(AttributeEnum::EquipmentQuality, 2).size(), 0u);
    EXPECT_EQ(gear->ScreenEquipments(AttributeEnum::EquipmentQuality, 3).size(), 1u);

    press({"EquipmentPanel/Tab0", "EquipmentPanel/Bag/Content/Cell0", "EquipmentPanel/BtnBreak"});
    // Of five pieces one is being broken and the other four are its price. Chosen ones keep their
    // cells, otherwise Cell3 would be gone by the fourth press. The place emptied through Part0
    // has to be filled again before Break.
    for (int i = 0; i < 4; i++) press("EquipmentBreak_Window/Candidates/Content/Cell" + std::to_string(i));
    press("EquipmentBreak_Window/Part0");  // takes it out again
    press({"EquipmentBreak_Window/Candidates/Content/Cell0", "EquipmentBreak_Window/Break"});
    EXPECT_EQ(gear->ScreenEquipments(AttributeEnum::EquipmentQuality, 5).size(), 0u);
    EXPECT_EQ(gear->ScreenEquipments(AttributeEnum::EquipmentQuality, 6).size(), 1u);
}

TEST_F(GearPages, TheBlessFillsTheBagAndRunesAreWornAndRaised) {
    open(BlessPanel);
    const int gold = held(2), price = RuneDataManager::getBlessPrice("Gold");
    press("BlessPanel/BlessButton");
    EXPECT_EQ(runes->RuneList.size(), 1u);
    EXPECT_EQ(held(2), gold - price);
    auto chosen = runes->RuneList[0];
    // Equip only picks the rune up; the press on Slot1 further down says where it goes. In
    // between, the automatic blessing fills the bag, so a choice remembered by its position in the
    // list could end up as another rune.
    press({"BlessPanel/Package/Content/Cell0", "BlessPanel/Equip", "BlessPanel/checkAuto", "BlessPanel/BlessButton"});
    game.wait(30);
    EXPECT_EQ(runes->RuneList.size(), size_t(RuneDataManager::kBagSize));  // then it stops
    EXPECT_TRUE(game.logged("背包已满，请先清理背包"));

    press("BlessPanel/Slot1");
    auto worn = hero(5001)->Rune[1];
    ASSERT_TRUE(worn);
    EXPECT_EQ(worn, chosen) << "what is found meanwhile doesn't take its place";
    press("BlessPanel/Upgrade");
    // Counted before the upgrade, because the one-key choice takes five runes and they are used up
    // at once.
    const size_t food = runes->GetCloneRuneList().size();
    press({"BlessUpgradePanel/oneKeySelectButton", "BlessUpgradePanel/Sure"});
    EXPECT_EQ(runes->GetCloneRuneList().size(), food - 5);
    press("BlessUpgradePanel/Back");
    restart();
    // The object in worn comes from before the restart and keeps its last values, so it is the
    // yardstick for the rune that was read from the save.
    EXPECT_EQ(hero(5001)->Rune[1]->ID, worn->ID);
    EXPECT_EQ(hero(5001)->Rune[1]->Level, worn->Level);
}

TEST_F(GearPages, ADeviceGrowsOnOthersWhereverItIs) {
    // Two devices are of quality 1 and six of quality 3. The page shows the better ones first, so
    // Cell7 is a weak one to wear and Cell0 a strong one to feed to it. Of eight, one is then worn
    // and one used up, which leaves six.
    for (int i = 0; i < 8; i++) devices->Add(KyvexDataManager::CreateKyvexSpecified(6501, i < 2 ? 1 : 3, false));
    open(SpecialEquipmentPanel);
    press({"SpecialEquipmentPanel/Backpack/Content/Cell7", "SpecialEquipmentPanel/Equip"});
    auto worn = hero(5001)->Kyvex;
    ASSERT_TRUE(worn);
    EXPECT_EQ(worn->Quality, 1);
    press({"SpecialEquipmentPanel/Improve", "SpecialEquipmentPanel/Backpack/Content/Cell0",
           "SpecialEquipmentPanel/SureImprove"});
    EXPECT_EQ(devices->KyvexList.size(), 6u);
    EXPECT_GE(worn->Quality, 2);
    restart();
    EXPECT_EQ(hero(5001)->Kyvex->Quality, worn->Quality);
}

TEST_F(GearPages, WhoSellsSeesWhatHeChooses) {
    put(3, 12), put(1, 1);
    for (int kind : {6501, 6502}) devices->Add(KyvexDataManager::CreateKyvexSpecified(kind, 1, false));
    open(EquipmentPanel);
    press({"EquipmentPanel/SelectSell", "EquipmentPanel/Bag/Content/Cell1"});
    EXPECT_EQ(text("EquipmentPanel", "CurrentEquipName"), gear->EquipmentSellList.at(0)->Name);
    press({"EquipmentPanel/Slot1", "EquipmentPanel/Slot0", "EquipmentPanel/SelectSell"});
    // The second press on SelectSell has ended the choosing and dropped the tick, so this direct
    // call finds nothing to sell.
    EquipmentPanelManager::Instance()->BtnOfSell();
    EXPECT_EQ(gear->EquipmentList.size(), 2u) << "nothing was ticked any more";

    // The list is read anew at each call: after the sale, index 0 means the device that is left.
    auto isShown = [&](size_t device) {
        return text("SpecialEquipmentPanel", "Name").find(devices->KyvexList.at(device)->Name) != std::string::npos;
    };
    open(SpecialEquipmentPanel);
    press({"SpecialEquipmentPanel/SellButton", "SpecialEquipmentPanel/Backpack/Content/Cell1"});
    EXPECT_TRUE(isShown(1));
    SpecialEquipPanelManager::Instance()->BtnOfSureSell();
    EXPECT_TRUE(isShown(0)) << "it is left";
}

TEST_F(GearPages, ThreeGemsBecomeOneAndItSitsInItsSocket) {
    for (int i = 0; i < 3; i++) gems->AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(15001));
    gems->AddPowerGemToPackage(PowerGemDataManager::CreateNewPowerGem(15002));
    open(FusionPowerGemPanel_Window);
    press("FusionPowerGemPanel_Window/Auto");
    const int gold = held(2);
    // The scripted draw settles the kind of the new gem. Four gems less the three that are fused,
    // plus the new one, make two.
    Random::script({0});  // the same kind
    press("FusionPowerGemPanel_Window/Fuse");
    EXPECT_EQ(held(2), gold - 50);
    EXPECT_EQ(gems->SkinPowerGemList.size(), 2u);
    game.wait(4);

    StrengthenSkinManager::CurrentSkinID = hero(5001)->RoleID;
    open(StrengthenSkinPanel_Window);
    press({"StrengthenSkinPanel_Window/AttributeSort"});
    // Escape has to close the opened list without choosing from it; after that the same list is
    // opened again and used.
    game.play("key escape; wait .1");
    EXPECT_FALSE(findShown("StrengthenSkinPanel_Window/Choice1"));
    press({"StrengthenSkinPanel_Window/AttributeSort", "StrengthenSkinPanel_Window/Choice1"});
    EXPECT_EQ(Object::find("StrengthenSkinPanel_Window")->below<DropDown>()->value, 1) << "its list can't be pressed";
    // The socket refuses this gem, so both stay in the bag. The one in Cell0 fits and leaves it.
    press({"StrengthenSkinPanel_Window/Cells/Content/Cell1", "StrengthenSkinPanel_Window/Equip"});  // of another kind
    EXPECT_EQ(gems->SkinPowerGemList.size(), 2u);
    press({"StrengthenSkinPanel_Window/Cells/Content/Cell0", "StrengthenSkinPanel_Window/Equip"});
    EXPECT_EQ(gems->SkinPowerGemList.size(), 1u);
    restart();
    auto gem = SkinGrowth::gemIn(hero(5001)->RoleID, 0);
    ASSERT_TRUE(gem);
    EXPECT_EQ(gem->Level, 2);
}

TEST_F(GearPages, CardsRiseAndOneOfAKindIsWorn) {
    for (int i = 0; i < 7; i++) cards->AddCardToPackage(CardDataManager::CreateCard(3001, 1, false));
    open(CardListPanel);
    // Slot0 takes one of the seven cards, which leaves six in the bag. Slot1 then refuses a second
    // card of the same kind, so the number stays.
    press({"CardListPanel/Equip", "ScienceTechnologyPanel/Slot0", "ScienceTechnologyPanel/List", "CardListPanel/Equip",
           "ScienceTechnologyPanel/Slot1"});
    EXPECT_TRUE(game.logged("已经有同类型卡牌，不能装备!"));
    EXPECT_EQ(cards->CardList.size(), 6u);
    EXPECT_FALSE(contains(UIManagerBase::Instances()->UIPanel, CardListPanel)) << "back would lead into the album";
    // Auto chooses five cards and Place2 takes one of them back. With four, LevelUp changes
    // nothing. With five, six cards become one of quality 2: five are used up and one has grown.
    press({"ScienceTechnologyPanel/List", "CardListPanel/Grow", "CardLevelUpPanel/Auto", "CardLevelUpPanel/Place2",
           "CardLevelUpPanel/LevelUp"});
    EXPECT_EQ(cards->CardList.size(), 6u) << "four don't do";
    press({"CardLevelUpPanel/Auto", "CardLevelUpPanel/LevelUp"});
    EXPECT_EQ(cards->CardList.size(), 1u);
    EXPECT_EQ(cards->CardList[0]->Quality, 2);
    restart();
    EXPECT_EQ(cards->CardList.at(0)->Quality, 2);
    EXPECT_TRUE(cards->CardEquipList[0]);
}

TEST_F(GearPages, ACardWithAllItsStarsLeavesThePageThatGivesThem) {
    // One card to raise and the five that it costs.
    for (int i = 0; i < 6; i++) cards->AddCardToPackage(CardDataManager::CreateCard(3001, 4, false));
    open(CardListPanel);
    press({"CardListPanel/Grow", "CardLevelUpPanel/Auto", "CardLevelUpPanel/LevelUp", "LevelUpResult_Window/Close"});
    EXPECT_TRUE(opened(CardListPanel));
}

TEST_F(GearPages, WhoWouldGiveTheBestCardsAwayIsAskedFirst) {
    for (int quality : {6, 5}) cards->AddCardToPackage(CardDataManager::CreateCard(3001, quality, false));
    open(CardListPanel);
    // The leading colons name the class; inside the fixture the bare name is the panel's
    // enumerator.
    auto page = findFirst<::CardListPanel>();
    auto sale = findFirst<CardSale>();
    // The first round answers no and keeps both cards, the second answers yes and sells both.
    // Until the answer is given, nothing may be gone.
    for (int chosen : {1, 2}) {  // the five-star one, and both
        sale->BtnOfQuicklySell();
        for (int card = 0; card < chosen; card++) page->BtnOfSelectCard(card);
        sale->BtnOfSureSell();
        EXPECT_EQ(cards->CardList.size(), 2u);
        TipsWindow::Instance()->BtnSure(chosen == 2);
        EXPECT_EQ(cards->CardList.size(), chosen == 2 ? 0u : 2u);
        // Ends the sale, so that the next round starts without the ticks of this one.
        sale->BtnOfCancelSell();
    }
}

TEST_F(GearPages, AHundredCardsAreSoldAtOnceAndNoneThatIsNotChosen) {
    for (int i = 0; i < 102; i++) cards->AddCardToPackage(CardDataManager::CreateCard(3001, 1, false));
    open(CardManagePanel);
    // Selling with nothing chosen sells nothing and ends the sale mode, so the button has to be
    // pressed again before cards can be chosen.
    press({"CardManagePanel/Tab2", "CardManagePanel/quicklySellButton", "CardManagePanel/Sell"});
    EXPECT_EQ(cards->CardList.size(), 102u);
    EXPECT_FALSE(findFirst<CardSale>()->isOn());
    press("CardManagePanel/quicklySellButton");
    auto page = ScienceTechnologyManager::Instance();
    // At most 100 cards can be chosen, so the last of these 101 is refused. Choosing card 7 once
    // more takes it out again: 99 are sold for 50 each, which is 4950 gold, and 3 of the 102 stay.
    for (int card = 0; card < 101; card++) page->BtnOfCreatData(card);
    EXPECT_TRUE(game.logged("不能选择更多！"));
    EXPECT_EQ(cards->CardSellList.size(), 100u);
    page->BtnOfCreatData(7);
    const int gold = held(2);
    press("CardManagePanel/Sell");
    EXPECT_EQ(cards->CardList.size(), 3u);
    EXPECT_EQ(held(2), gold + 99 * 50);
}

TEST_F(GearPages, AFreePlaceGetsItsCardFromTheBagAndWhoRaisesOneThereComesBackToIt) {
    for (int id : {3001, 3001, 3002}) cards->AddCardToPackage(CardDataManager::CreateCard(id, 1, false));
    auto isInBag = [] { return Object::find("CardManagePanel")->below("cardBackPanel")->active(); };
    constexpr auto kFirst = "CardManagePanel/backCardList/Content/Cell0";
    open(ScienceTechnologyPanel);
    // Pressing an empty slot opens the bag to fill that very slot, and the page leaves the bag
    // once the card is in place.
    press({"ScienceTechnologyPanel/Manage", "CardManagePanel/Slot3", kFirst, "CardInfoPanel_Window/Equip"});
    ASSERT_TRUE(cards->CardEquipList[3]);
    EXPECT_FALSE(isInBag()) << "there it is";
    press({"CardManagePanel/Slot1", kFirst, "CardInfoPanel_Window/Equip"});
    EXPECT_FALSE(cards->CardEquipList[1]) << "it's another one of its kind";
    press({kFirst, "CardInfoPanel_Window/Grow"});
    EXPECT_TRUE(opened(CardLevelUpPanel));
    // The first return leads from the level-up page to the bag it was opened from, the second out
    // of the management. Opened afresh, the management must not start in the bag.
    ui()->MyReturn();
    EXPECT_TRUE(isInBag());
    ui()->MyReturn();
    EXPECT_TRUE(opened(ScienceTechnologyPanel));
    press("ScienceTechnologyPanel/Manage");
    EXPECT_FALSE(isInBag());
    // Slot3 is taken, so the page asks before it swaps. One card goes in and the old one comes
    // back, which keeps the bag at two.
    press({"CardManagePanel/btnCheckCard", kFirst, "CardInfoPanel_Window/Equip", "ScienceTechnologyPanel/Slot3",
           "ReplaceCard_Window/Sure"});
    EXPECT_EQ(cards->CardList.size(), 2u);
    ui()->MyReturn();
    EXPECT_TRUE(opened(MainPanel)) << "not the card management again";
}

TEST_F(GearPages, ASkinRisesStepByStepOrToAStarAtOnce) {
    const int skin = hero(5001)->RoleID;
    // The cost is asked before the first step and pays for that step. The single piece of goods 57
    // then pays for the jump from level 1 to 15.
    for (auto [goods, count] : SkinGrowth::costOf(skin)) items->AddItems(goods, count);
    give({{57, 1}});
    UpgradeSkinPanelManager::OnShow(skin, {});
    open(UpgradeSkinPanel_Window);
    press("UpgradeSkinPanel_Window/UpgradeBtn");
    EXPECT_EQ(SkinDataManager::getSkinLevel(skin), 1);
    press({"UpgradeSkinPanel_Window/promoteAStar", "ParticularUpgradeSkin_Window/Use"});
    EXPECT_EQ(SkinDataManager::getSkinLevel(skin), 15);
    EXPECT_EQ(held(57), 0);
    restart();
    EXPECT_EQ(SkinDataManager::getSkinLevel(skin), 15);
}
