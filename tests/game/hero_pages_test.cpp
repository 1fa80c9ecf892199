/*
 * Plays the pages about heroes through their buttons: leafing, feeding, advancing, skills, skins,
 * the gallery and the ways to missing fragments. A test gives heroes and goods, presses buttons by
 * path and reads the outcome from the managers, the labels or the log. Which hero a page shows is
 * shared static state, the role of HerosPanelManager, HerosDebrisPanelManager or HeroShowManager,
 * so it has to be set before the page opens. Where the save matters, a restart comes before the
 * last checks.
 */
#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/battle/skills/skill_data.h"
#include "game/cards_skins/skin_mail_manager.h"
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/goods_sources.h"
#include "game/heroes/hero_fragment_ways.h"
#include "game/heroes/hero_gallery.h"
#include "game/heroes/heros_panel_manager.h"
#include "game/heroes/skill_data_manager.h"
#include "game/items/item_data.h"
#include "game/stages/map_data.h"
#include "game/stages/w_sweep_manager.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

namespace {

struct HeroPages : PageTest {
    // Gives the hero first and then points the page at him, since the page shows whoever is in
    // role when it opens.
    void openHero(int id, int level = 1, int stars = 1) {
        heroes->RoleActivation(id, level, stars);
        HerosPanelManager::role = hero(id);
        open(HerosPanel);
    }
};
}

TEST_F(HeroPages, LeafingMeetsEachHeroOnce) {
    for (int id : {5002, 5003, 5004}) heroes->RoleActivation(id, 1, 1);
    openHero(5001);
    for (const char* way : {"HerosPanel/Next", "HerosPanel/Before"}) {
        // With four heroes owned, four steps must meet four different ones and end at 5001 again.
        // The set would stay smaller if one came twice, and the last check would fail if the row
        // didn't close into a ring.
        std::set<int> met;
        for (int i = 0; i < 4; i++) {
            press(way);
            met.insert(HerosPanelManager::role->heroID());
        }
        EXPECT_EQ(met.size(), 4u) << way;
        EXPECT_EQ(HerosPanelManager::role.get(), hero(5001));
    }
}

// The way of every hero: fed to the top of his stars, advanced, and again; at the end the breaks.
TEST_F(HeroPages, AHeroGrowsFromHisFirstLevelToHisLast) {
    openHero(5001);
    const int fragment = hero(5001)->DebrisID;
    // Far more than the whole way costs, so that only the limits of his stars can stop him.
    give({{8, 900}, {2, 90000000}, {2032, 900000}, {fragment, 90000}});
    while (hero(5001)->Level < HeroData::kUsualTopLevel) {
        // The limit is read before feeding: All must bring him exactly to the last level his
        // present stars allow.
        const int last = hero(5001)->MaxLevel();
        press("HerosPanel/BtnAdd");
        press("ChoiceleveLUpChip_Window/Food/Content/Cell0/All");
        press("ChoiceleveLUpChip_Window/Sure");
        // An assertion and not an expectation: if feeding did nothing, the level would stay where
        // it is and the loop would go on for ever.
        ASSERT_EQ(hero(5001)->Level, last);
        game.wait(3);
        // With the top quality there is no further star to buy, so the round ends before the
        // advance button.
        if (hero(5001)->Quality == HeroData::kTopQuality) break;
        press("HerosPanel/advancedButton");
        press("HerosAdvance_Window/Sure");
        game.wait(3);
        press("CompleteAdvance/Exit");
        game.wait(3);
    }
    EXPECT_EQ(hero(5001)->Quality, HeroData::kTopQuality);
    press("HerosPanel/heroBreakButton");
    // A try need not bring a level, so their number is bounded in case he never arrives.
    for (int tries = 0; hero(5001)->Level < HeroData::kTopLevel && tries < 1000; tries++) {
        // Gold and price are read before the try, as a success changes the level and with it the
        // price. The gold must fall by one price although the button is tapped twice.
        const int gold = items->GetItems(2), price = RoleDataManager::GetBreakData(hero(5001)->Level).Coin;
        // Long enough for the button to take a tap again after the last round; the second tap
        // below comes without such a wait.
        game.wait(1.1f);
        tap("HeroBreakPanel/Try");
        tap("HeroBreakPanel/Try");  // too soon: it counts once
        game.frames(2);
        ASSERT_EQ(items->GetItems(2), gold - price);
    }
    EXPECT_EQ(hero(5001)->Level, HeroData::kTopLevel);
    press("HeroBreakPanel/Back");
    EXPECT_EQ(text("Information", "Level"), "80/80");
    press("HerosPanel/Back");
    EXPECT_TRUE(opened(MainPanel)) << "and not to a celebration";

    // Strength and goods must be the same after loading, so neither the levels from breaks nor the
    // chips and gold spent may be lost from the save.
    const int power = hero(5001)->CalculatePower(), chips = items->GetItems(8), gold = items->GetItems(2);
    restart();
    EXPECT_EQ(hero(5001)->CalculatePower(), power);
    EXPECT_EQ(items->GetItems(8), chips);
    EXPECT_EQ(items->GetItems(2), gold);
}

TEST_F(HeroPages, ChipsAreTakenOnlyWhenHeIsFedAndNoneIsWasted) {
    openHero(5001);
    give({{4, 9999}, {8, 1}});
    // First he chooses and closes the window: the choice alone may cost no chip and bring no
    // level.
    press("HerosPanel/BtnAdd");
    press("ChoiceleveLUpChip_Window/Food/Content/Cell0/All");
    game.wait(1);
    press("ChoiceleveLUpChip_Window/Food/Content/Cell1/More");  // he couldn't learn from it any more
    press("ChoiceleveLUpChip_Window/Close");
    EXPECT_EQ(items->GetItems(4), 9999);
    EXPECT_EQ(hero(5001)->Level, 1);

    press("HerosPanel/BtnAdd");
    press("ChoiceleveLUpChip_Window/Sure");  // he hasn't chosen any
    press("GameWindow/Right");               // and is told so
    press("ChoiceleveLUpChip_Window/Food/Content/Cell0/All");
    press("ChoiceleveLUpChip_Window/Food/Content/Cell0/All");  // none of them after all
    press({"ChoiceleveLUpChip_Window/Sure", "GameWindow/Right"});
    EXPECT_EQ(hero(5001)->Level, 1);
    // Read before he is fed, since both the need and the stock change with it.
    const int need = heroes->getNeedExp(*hero(5001)), value = DataManager::Instance()->Items[4]->Value;
    press("ChoiceleveLUpChip_Window/Food/Content/Cell0/All");
    press("ChoiceleveLUpChip_Window/Sure");
    EXPECT_EQ(hero(5001)->Level, hero(5001)->MaxLevel());
    // The division rounds down and one chip is added for the rest: a need of 1000 with chips worth
    // 300 takes 3 + 1 = 4 of them. Whatever All marks beyond what he can learn from must stay in
    // the bag.
    EXPECT_EQ(items->GetItems(4), 9999 - (need / value + 1));
    EXPECT_EQ(items->GetItems(8), 1);
}

TEST_F(HeroPages, WhoThinksBetterOfAVoucherIsBackAtTheVouchers) {
    openHero(5001);
    give({{11, 1}, {16, 1}});
    press("HerosPanel/advancedButton");
    press("HerosAdvance_Window/Vouchers");
    press("UseAdvanced_Window/Voucher0");
    press("UseAdvanced_Window/ChioceAdvanced");
    // Going back from the confirmation must uncover the list of vouchers and not close it too.
    // After the real confirmation both windows below have to be gone.
    ui()->MyReturn();
    EXPECT_TRUE(ui()->PanelOpen(UseAdvanced_Window));
    press("UseAdvanced_Window/ChioceAdvanced");
    press("MakeSureUseAdvanced_Window/Sure");
    EXPECT_TRUE(opened(CompleteAdvance));
    EXPECT_FALSE(ui()->PanelOpen(UseAdvanced_Window) || ui()->PanelOpen(HerosAdvance_Window));
}

TEST_F(HeroPages, LegendsGetTheirStarsInTheirLegends) {
    // The first entry names std::pair and gives the list its type; the braced ones after it are
    // converted to that.
    for (auto [id, legend] : {std::pair(5025, ZhengLuCompoundPanel), {5036, SunzhuohongMainPanel}}) {
        openHero(id);
        press("HerosPanel/advancedButton");
        EXPECT_TRUE(opened(legend)) << id;
    }
}

TEST_F(HeroPages, WhatIsMissingSaysWhereItIs) {
    earnHonour();
    openHero(5001, 10, 1);
    press("HerosPanel/BtnAdd");  // no chips: there are some in the packs of the day
    EXPECT_TRUE(game.logged("去成长礼包看看，那里会有顶级经验芯片"));
    press("GiftCenter_Window/Close");
    give({{2, 1000000}});
    // He has gold but too few fragments, so Sure may neither add a star nor take the gold.
    const int gold = items->GetItems(2);
    press("HerosPanel/advancedButton");
    press("HerosAdvance_Window/Sure");
    EXPECT_EQ(hero(5001)->Quality, 1);
    EXPECT_EQ(items->GetItems(2), gold);

    // Opens the ordinary stages up to the last, so that the one with his fragments can be entered.
    PlayerDataManager::Instance()->setCurrentMaxLevel(PlayerData::MaxScene, TOLLGATE_MODE::普通);
    press("GameWindow/Right");  // he wants to go where there are some
    EXPECT_TRUE(opened(WSweepPanel));
    // The sweep page must have chosen a stage that drops the fragments of this very hero; the
    // assertion keeps a missing entry from being read.
    auto stage = DataManager::Instance()->MapDatas[CurrentPlay::CurrentLevel.get()];
    ASSERT_TRUE(stage);
    EXPECT_EQ(stage->DropDebrisID, hero(5001)->DebrisID);
    game.play("key escape; wait .5");
    EXPECT_TRUE(opened(HerosPanel)) << "back to him who lacks them";
    items->JudgePanel(AllItems::初级经验芯片);
    EXPECT_TRUE(game.logged("看看，那里会有初级经验芯片")) << "a stage doesn't say why one is sent there";
}

TEST_F(HeroPages, NobodyIsSentForFragmentsToWhatIsClosed) {
    // Later stages and the prison; a month card, and a pack of the shop beside it, that aren't open yet; an event
    for (auto [id, ways] : {std::pair(5001, 4), {5014, 1}, {5018, 2}, {5037, 3}}) {
        HerosDebrisPanelManager::role = hero(id);
        open(HerosDebris_Window);
        // The number beside each id is how many rows he has, and rows count from 0: for 5001 with
        // 4 ways, Cell3 must be there. The rows are listed although none of them offers Go.
        EXPECT_TRUE(findShown("HerosDebris_Window/Ways/Content/Cell" + textOf(ways - 1))) << id;
        EXPECT_FALSE(findShown("HerosDebris_Window/Go")) << id;
        ui()->HidePanel(HerosDebris_Window);
    }
}

TEST_F(HeroPages, TheDarkBladeGivesFragmentsToWhoHasHisRival) {
    HerosDebrisPanelManager::role = hero(5018);
    open(HerosDebris_Window);
    press("HerosDebris_Window/Ways/Content/Cell0");
    EXPECT_TRUE(opened(HerosDebris_Window)) << "he isn't there yet";
    ui()->HidePanel(HerosDebris_Window);
    // Without the three heroes the source has no screen and the row leads nowhere. With them at
    // level 60 and 6 stars it names one, and the window, opened afresh, leads to the sweep page
    // set to DarkBlade.
    EXPECT_EQ(GoodsSource::of(2018).screen, Null);
    for (int id : {5001, 5002, 5025}) heroes->RoleActivation(id, 60, 6);
    EXPECT_EQ(GoodsSource::of(2018).screen, ZhengLuMainPanel);
    open(HerosDebris_Window);
    press("HerosDebris_Window/Ways/Content/Cell0");
    EXPECT_TRUE(opened(WSweepPanel));
    EXPECT_EQ(WSweepManager::tollType, int(WSweepManager::DarkBlade));
}

TEST_F(HeroPages, WhoLacksFragmentsThatNoStageGivesIsAskedWhetherHeGoesWhereTheyAre) {
    earnHonour();
    for (auto [id, page] : {std::pair(5044, WShopPanel), {5052, WShopPanel}, {5006, GiftCenter_Window}}) {
        openHero(id, 10, 1);
        // Gold is given so that fragments are the one thing lacking when he presses Sure.
        give({{2, 1000000}});
        press("HerosPanel/advancedButton");
        press("HerosAdvance_Window/Sure");
        press("GameWindow/Right");
        EXPECT_TRUE(opened(page)) << id;
    }
}

TEST_F(HeroPages, WhoLacksFragmentsOfACardThatIsntOpenSeesWhenItWillBe) {
    openHero(5014, 10, 1);
    give({{2, 1000000}});
    press("HerosPanel/advancedButton");
    press("HerosAdvance_Window/Sure");
    // No question is asked here: Sure leads straight to the window that lists the ways.
    EXPECT_TRUE(opened(HerosDebris_Window));
}

TEST_F(HeroPages, SkillsRiseForGoldUpToTheirLastLevel) {
    openHero(5001, 20, 1);
    auto skill = hero(5001)->OwnSkills[0];
    // Exactly the price of all levels from 2 to the last, so the 0 at the end shows that each was
    // paid once and at its price.
    items->SetItems(2, 203000);
    press("HerosPanel/Tab1");
    for (int level = 2; level <= SkillDataManager::kLastLevel; level++) {
        press("HerosPanel/Skills/LevelUp");
        press("LevelUpSkill_Window/Sure");
        EXPECT_EQ(skill->Level, level);
        game.wait(3);
    }
    EXPECT_EQ(items->GetItems(2), 0);
    EXPECT_FALSE(Object::find("HerosPanel")->below("LevelUp")->shown());
    press("HerosPanel/Skills/Skill4");  // not learnt yet
    EXPECT_EQ(text("HerosPanel", "SkillTipInfo"), "可获得技能的英雄星级:星级5");
}

TEST_F(HeroPages, AFormShowsOnlyTheSkillsOfItsOwnStars) {
    openHero(5040, 20, 6);
    // He has 6 stars, yet the form counts its own: Skill2 stays locked while it is worn.
    heroes->BuySkin(*hero(5040), 1);
    heroes->ChangeSkin(*hero(5040), 1);
    press("HerosPanel/Tab1");
    auto isLocked = [](const char* skill) { return Object::find("HerosPanel")->below(skill)->child("Lock")->shown(); };
    EXPECT_FALSE(isLocked("Skill1"));
    EXPECT_TRUE(isLocked("Skill2"));
}

TEST_F(HeroPages, ASkinIsPaidOnceAndWornByTheSameHero) {
    openHero(5001, 20, 1);
    // Rarity 2 costs 500, and each step above it 250 more, so rarity 4 costs 500 + 250 * 2 = 1000.
    // He gets just that much, and 0 must be left.
    const int skin = hero(5001)->skins.at(1), price = 500 + 250 * (DataManager::Roles[skin]->SkinRarity - 2);
    items->SetItems(1, price);
    press("HerosPanel/Tab3");
    press("HerosPanel/Skins/SkinList/Content/Cell1");
    press("HerosPanel/Skins/Buy");
    EXPECT_TRUE(heroes->FindSkin(skin)->isOwn);
    EXPECT_EQ(items->GetItems(1), 0);
    press("HerosPanel/Skins/Equip");
    // Wearing a skin changes RoleID but not the hero: the page must hold the same object, still
    // found under 5001.
    EXPECT_EQ(HerosPanelManager::role.get(), hero(5001));
    EXPECT_EQ(hero(5001)->RoleID, skin);
    restart();
    EXPECT_EQ(hero(5001)->RoleID, skin);
}

TEST_F(HeroPages, ASkinWithoutAPriceSaysWhereItComesFrom) {
    for (auto [id, origin] : {std::pair(5029, "五星"), {5025, "峥麓传说"}, {5040, "瑛澈传说"}}) {
        openHero(id, 20, 1);
        press("HerosPanel/Tab3");
        press("HerosPanel/Skins/SkinList/Content/Cell1");
        // The tip need only contain the origin: five stars for 5029, a legend for the other two.
        const std::string tip = findShown("HerosPanel/Skins/Tip")->get<Label>()->text;
        EXPECT_NE(tip.find(origin), tip.npos) << tip;
    }
}

TEST_F(HeroPages, TheGalleryLeafsThroughItsTabAndShowsTheWayToEachHero) {
    heroes->RoleActivation(5001, 5, 1);
    heroes->RoleActivation(5002, 5, 1);
    ui()->OpenPanel(MainPanel);
    ui()->OpenPanel(HerosMapPanel);
    press("HerosMapPanel/Tab0");
    press("HerosMapPanel/Heroes/Content/Cell0");
    const std::string first = text("HeroShowPanel", "RoleName");
    press("HeroShowPanel/BtnRight");
    EXPECT_NE(text("HeroShowPanel", "RoleName"), first);
    // Two heroes are owned, and two steps to the right must end at the name where they began.
    press("HeroShowPanel/BtnRight");
    EXPECT_EQ(text("HeroShowPanel", "RoleName"), first);
    press("HeroShowPanel/Way");
    EXPECT_TRUE(opened(HerosDebris_Window));
}

TEST_F(HeroPages, WhoseFragmentsAreCompletedInAWindowCanBeCalledOnThePageBehindIt) {
    for (int id : {5001, 5002, 5003}) heroes->RoleActivation(id, 1, 1);
    // The fragments arrive while a page is already open, so it has to renew itself without being
    // opened again.
    auto complete = [&](int id) { give({{hero(id)->DebrisID, 500}}); };
    open(TeamPanel);
    complete(5014);
    EXPECT_EQ(Object::find("TeamPanel")->below("BtnRoleInfo0")->below("Name")->get<Label>()->text,
              hero(5014)->RoleName);
    press("TeamPanel/BtnRoleInfo0");
    EXPECT_EQ(CallHeroPanelManager::role.get(), hero(5014));

    HeroShowManager::role = hero(5012);
    open(HeroShowPanel);
    complete(5012);
    EXPECT_EQ(Object::find("HeroShowPanel")->below("Way")->below("Text")->get<Label>()->text, "召唤");
}

TEST_F(HeroPages, WhoWasCalledFromHisPageIsThereOnItAfterwards) {
    open(HerosMapPanel);
    // Takes the entry from the gallery's own list and not from the owned heroes. It must contain
    // 5012, as the result is used unchecked. After the call the page has to show him as owned all
    // the same.
    HeroShowManager::role = *std::ranges::find(*HerosMapPanel::newList, 5012, &HeroData::RoleID);
    ui()->OpenPanel(HeroShowPanel);
    give({{hero(5012)->DebrisID, 500}});
    press({"HeroShowPanel/Way", "CallHero_Window/Sure"});
    game.play("wait 2; tap GetHero/Exit; until TeamPanel; wait .5");
    ui()->MyReturn();
    ASSERT_TRUE(findShown("HeroShowPanel"));
    EXPECT_EQ(text("HeroShowPanel", "CurSkinIsHave"), "已拥有");
}

TEST_F(HeroPages, TheGalleryTellsWhoIsNewAndTheTeamPageOnlyWhoHasJustCome) {
    EXPECT_TRUE(std::ranges::none_of(heroes->RoleList, &HeroData::IsNewRole));
    open(HerosMapPanel);
    EXPECT_TRUE(findShown("HerosMapPanel/Heroes/Content/Cell0/New"));
    EXPECT_TRUE(findShown("HerosMapPanel/Heroes/Content/Cell2/NewSkin"));
    heroes->RoleActivation(5050, 1, 1);
    // The mark is cleared by hand, so that it could come back only through the change of skin.
    heroes->SetHeroNew(*hero(5050), false);
    heroes->ChangeSkin(*hero(5050), 0);
    EXPECT_FALSE(hero(5050)->IsNewRole) << "he has only changed his clothes";
}
