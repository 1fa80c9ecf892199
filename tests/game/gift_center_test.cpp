// Month cards, daily packs and heroes on trial, over days and restarts.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/play.h"
#include "game/heroes/fight_team.h"
#include "game/items/goods_grants.h"
#include "game/shop_events/daily_packs.h"
#include "game/shop_events/gift_record.h"
#include "game/shop_events/month_card_gift.h"
#include "game/shop_events/month_cards.h"
#include "game/shop_events/pack_data.h"
#include "game/shop_events/trial_hero.h"
#include "game/shop_events/vip_data.h"
#include "game/stages/fighting_panel_manager.h"
#include "tests/game/fight_fixture.h"
#include "tests/game/page_fixture.h"

namespace {

// Opens the gift window on a chosen tab and sets the VIP level the way the game reaches it,
// through the total paid.
struct GiftCenter : PageTest {
    void openTab(GIFT_ENUM gift) {
        // An open window is hidden first, so that each call goes through opening again and fills
        // the tab from the current state.
        ui()->HidePanel(GiftCenter_Window);
        GiftCenterWindow::OnShow(gift);
        open(GiftCenter_Window);
    }
    static void setVip(int level) {
        // Level n needs the total in row n - 1, and level 0 has no row, hence the plain 0. The
        // amount replaces the old total, which lets a test go back from VIP 6 to 0.
        PlayerDataManager::Instance()->SaveTotalPay(
            textOf(level ? DataManager::Instance()->vipXmlInfo[level - 1]->totalMoney : 0), true);
    }
    // Slot "5" holds the text of the whole gift record, with its fields separated by commas.
    static std::string slot() { return settings().text("5"); }
};
}

TEST_F(GiftCenter, EachSmallPackIsGivenOnceADay) {
    // Goods are compared by their place in this list, so an ID that a pack gives has to be listed
    // here.
    const std::vector<int> counted{1, 2, 4, 5, 6, 7, 8, 9, 10, 18, 19, 22, 200, 2032};
    auto bag = [&] { return mapped(counted, [&](int goods) { return held(goods); }); };
    for (int day = 7; day < 9; day++) {
        goTo(DateTime(2024, 3, day, 12));
        for (int vip : {0, 3, 6}) {
            setVip(vip);
            openTab(GIFT_ENUM::礼包136);
            for (auto& row : DataManager::Instance()->giftVIPInfo) {
                const std::string cell = "Pack" + textOf(row->ID);
                // Marks the packs already taken at a lower VIP level on the same day. A pack that
                // needs VIP 3 is refused at 0, given at 3 and not given again at 6.
                const bool isLower = (vip == 3 && row->VipNeed == 0) || (vip == 6 && row->VipNeed <= 3);
                const bool isGiven = row->VipNeed <= vip && !isLower;
                // Taken before buying, so that it is what the bag should hold after both calls.
                auto expected = bag();
                for (size_t i = 0; isGiven && i < row->Goods1.size(); i++)
                    expected.at(size_t(indexOf(counted, row->Goods1[i]))) += row->Goods1num[i];
                SmallChargingManager* page = Object::find("GiftCenter_Window")->below<SmallChargingManager>().get();
                // Calls the page directly instead of pressing a button, so packs that are out of
                // reach get tried as well. The second call must give nothing more.
                page->BtnBuy(row->ID);
                page->BtnBuy(row->ID);
                EXPECT_EQ(bag(), expected) << "VIP " << vip << ", pack " << row->ID;
                closeRewards();
            }
        }
        EXPECT_FALSE(SmallChargingManager::CanShowRedPoint());
        const std::string before = slot();
        restart();
        // The six flags have to survive the restart, and reading them must not alter the saved
        // text.
        EXPECT_EQ(GiftRecord::GetPayState(), std::vector<int>(6, 1));
        EXPECT_EQ(slot(), before);
    }
}

TEST_F(GiftCenter, AMonthCardHasThirtyGifts) {
    earnHonour();
    heroes->RoleActivation(5001, 10, 1);
    goTo(DateTime(2024, 3, 1, 15));
    const int fragments = heroes->RoleList.front()->DebrisID;
    openTab(GIFT_ENUM::月卡);
    press("Diamonds/Begin");
    closeRewards();
    press("Fragments/Begin");
    closeRewards();
    // The day of purchase counts as the first, so thirty days from 1 March end with the last
    // second of 30 March.
    EXPECT_EQ(GiftRecord::GetBuyDate(0), DateTime(2024, 3, 30, 23, 59, 59));
    // Counted after the purchase, so what the cards give at once doesn't enter the daily sums.
    const int diamonds = held(1), held0 = held(fragments);
    for (int day = 0; day < 32; day++) {
        // The first day stays at 15:00 and the later ones are visited at 01:00. Day 1 is therefore
        // only ten hours after the purchase, which shows that the calendar day counts and not a
        // span of 24 hours.
        if (day) goTo(DateTime(2024, 3, 1, 1) + TimeSpan::ofDays(day));
        // Restarts on days 4, 13, 22 and 31, so both a running and an ended card are read back
        // from the save.
        if (day % 9 == 4) restart();
        // Days 0 to 29 are 1 to 30 March. The two days after that check that the gifts stop and
        // that the card can be bought again.
        const bool runs = day < 30;
        EXPECT_EQ(MonthCardManager::CanShowRedpoint(), runs) << "day " << day;
        openTab(GIFT_ENUM::月卡);
        // The steps below press these buttons, so a wrong state ends the test here.
        ASSERT_EQ(canPress("GiftCenter_Window", "Get"), runs);
        ASSERT_EQ(bool(findShown("Diamonds/Begin")), !runs);
        if (!runs) continue;
        press("Diamonds/Get");
        closeRewards();
        press("Fragments/Get");
        // Fragments take two more steps than diamonds: choosing the hero, then confirming it.
        press("GetHeroFragment_Window/Sure");
        press("MakeSureGetFragment_Window/Sure");
        closeRewards();
        EXPECT_FALSE(canPress("GiftCenter_Window", "Get"));
        // Asking the system directly, past the button, gives nothing a second time on the same
        // day.
        EXPECT_FALSE(MonthCardSystem::GetMonthCard(0));
        // By the last day this comes to 3000 diamonds, and to 600 fragments in the line below.
        EXPECT_EQ(held(1) - diamonds, 100 * (day + 1));
        EXPECT_EQ(held(fragments) - held0, 20 * (day + 1));
    }
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(GiftCenter, MidnightFillsTheOpenWindowAgain) {
    openTab(GIFT_ENUM::月卡);
    press("Diamonds/Begin");
    closeRewards();
    press("Diamonds/Get");
    closeRewards();
    EXPECT_FALSE(findShown("MonthCards/Dot"));
    // The window stays open over midnight. Dot and button have to come back without a new call of
    // openTab.
    goTo(DateTime(2024, 3, 8, 0, 0, 1));
    game.wait(1);
    EXPECT_TRUE(findShown("MonthCards/Dot"));
    EXPECT_TRUE(canPress("GiftCenter_Window", "Get"));
}

TEST_F(GiftCenter, TheOfferOfTheMonthCardComesFourTimesADayAndNotToItsOwners) {
    EXPECT_FALSE(MonthCardGift::CanShowGift()) << "not before it is open";
    earnHonour();
    for (int i = 0; i < 4; i++) {
        EXPECT_TRUE(MonthCardGift::CanShowGift());
        open(MonthCardGift_Window);
        // The game stands still while the offer is open and has to run again however it is left,
        // by closing or by buying.
        EXPECT_EQ(Clock::scale(), 0);
        press("MonthCardGift_Window/Close");
        EXPECT_EQ(Clock::scale(), 1);
    }
    // The four views are used up for today; the new day below starts the count again.
    EXPECT_FALSE(MonthCardGift::CanShowGift());
    goTo(DateTime(2024, 3, 8, 0, 0, 1));
    game.wait(6);  // until the clock looks
    EXPECT_TRUE(MonthCardGift::CanShowGift());
    open(MonthCardGift_Window);
    press("MonthCardGift_Window/Begin");
    closeRewards();
    // Only one view of the new day is gone, so it is the card just bought that stops the offer.
    EXPECT_FALSE(MonthCardGift::CanShowGift());
    EXPECT_TRUE(MonthCardSystem::HaveDebrisMonthCrad());
    EXPECT_EQ(Clock::scale(), 1);
}

TEST_F(GiftCenter, OlderSavesAreReadAndNothingOfThemIsLost) {
    // Two end dates come first, one for each card, followed by the two days of the last gift. On 7
    // March the first card still runs and the second has ended.
    const std::string cards = "2024-03-20 23:59:59,2024-03-05 23:59:59,2024-03-07 00:00:00,2024-03-01 00:00:00";
    const std::string events = "2024-03-09 12:00:00,45", rebate = "1_0_0_0_1,2024-03-08 10:00:00,3";
    auto read = [&](const std::string& text) {
        // Writing the slot alone isn't enough, because the record is also kept in memory.
        // ResetData makes it take up the new text.
        SaveDataManager::SaveData("5", text);
        GiftRecord::ResetData();
    };
    read(cards + ",2024-03-07 08:00:00,1_1_0_0_0_0_0," + events + ",2024-03-07 08:00:00,1_0_1_0," + rebate);
    EXPECT_TRUE(MonthCardSystem::QueryBoolGet(0));
    EXPECT_FALSE(MonthCardSystem::HaveDebrisMonthCrad());
    // The text has only four flags, 1_0_1_0, and the missing two are filled with 0.
    EXPECT_EQ(GiftRecord::GetPayState(), (std::vector{1, 0, 1, 0, 0, 0}));
    EXPECT_EQ(GiftRecord::GetTodayPay(), 45);
    EXPECT_TRUE(DayChargingManager::CanShowRedpoint());
    // Nothing is reset by hand here. The values that belong to one day have to return to 0 by
    // themselves once the date moves on.
    goTo(DateTime(2024, 3, 8, 1));  // the same run
    EXPECT_EQ(GiftRecord::GetPayState(), std::vector<int>(6));
    EXPECT_EQ(GiftRecord::GetTodayPay(), 0);
    GiftRecord::SetTodayPay(20);
    EXPECT_EQ(GiftRecord::GetGetList(), std::vector<int>(7));
    goTo(DateTime(2024, 3, 9, 13));  // the event is over
    // The first date in events, noon on the 9th, is an hour past, so this amount isn't recorded.
    // The rebate flags don't depend on it and remain.
    GiftRecord::SetTodayPay(20);
    EXPECT_EQ(GiftRecord::GetTodayPay(), 0);
    EXPECT_EQ(GiftRecord::GetRebateBuyState(), (std::vector{1, 0, 0, 0, 1}));

    GoodsGrants::AddAllData(90002, 1);  // before anybody has asked
    // The second card had ended, so its thirty days count from today: 9 March and 29 more days
    // give 7 April. The first card and the end of the text must be as before.
    EXPECT_TRUE(slot().starts_with("2024-03-20 23:59:59,2024-04-07 23:59:59")) << slot();
    EXPECT_TRUE(slot().ends_with(rebate)) << slot();

    read("what,is,this");
    EXPECT_FALSE(MonthCardManager::CanShowRedpoint());
    // A text that can't be read in full is kept under a numbered key before it is replaced, and
    // the next one gets the next number.
    EXPECT_EQ(settings().text("damaged/5/1"), "what,is,this");
    // Spoils single fields but keeps the commas in place. The first date is 19 characters long, so
    // substr(19) drops exactly that one, and the third field can still be read.
    const std::string torn = "2024-03-2x 23:59:59" + cards.substr(19) + ",,0_1," + events + ",,1_?," + rebate;
    read(torn);
    EXPECT_EQ(GiftRecord::GetGetDate(0), DateTime(2024, 3, 7)) << "the rest is as it was";
    EXPECT_EQ(settings().text("damaged/5/2"), torn);

    read("");
    // The older key holds one date by itself and writes the month first, so 3/20 is 20 March.
    MPlayerPrefs::SetString("DiamondBuyDateSave", "3/20/2024 23:59:59");
    EXPECT_EQ(GiftRecord::GetBuyDate(0), DateTime(2024, 3, 20, 23, 59, 59));
}

TEST_F(GiftCenter, WhatWasToppedUpTodayBringsItsGifts) {
    openTab(GIFT_ENUM::月卡);
    GiftCenterWindow::Instance()->SelectGift(GIFT_ENUM::充值好礼);  // no tab leads there
    const int chips = held(7), scrolls = held(13);
    EXPECT_FALSE(findShown("Tier0/Take"));
    // 14 reaches the tiers 0 to 2 but not tier 3. Tier 1 is left untaken on purpose, to keep the
    // red dot on.
    GiftRecord::SetTodayPay(14);
    press("Tier0/Take");
    closeRewards();
    press("Tier2/Take");
    closeRewards();
    EXPECT_FALSE(findShown("Tier2/Take") || findShown("Tier3/Take"));
    EXPECT_EQ(held(7), chips + 100);
    EXPECT_EQ(held(13), scrolls + 1);
    EXPECT_TRUE(DayChargingManager::CanShowRedpoint()) << "the second one";
    // One flag for each tier, in their order: the first and the third are taken.
    EXPECT_EQ(GiftRecord::GetGetList(), (std::vector{1, 0, 1, 0, 0, 0, 0}));
}

TEST_F(GiftCenter, ClosedTabsSaySoAndTheOneForTopUpsIsNeverOffered) {
    openTab(GIFT_ENUM::充值好礼);
    // The request is turned into the month card tab, while the closed tabs in the loop below are
    // really selected.
    EXPECT_EQ(*GiftCenterWindow::lastGiftId, GIFT_ENUM::月卡);
    game.wait(1);
    for (GIFT_ENUM gift : {GIFT_ENUM::成长礼包, GIFT_ENUM::买一送一, GIFT_ENUM::隼濯泓}) {
        openTab(gift);
        EXPECT_EQ(*GiftCenterWindow::lastGiftId, gift);
    }
}

TEST_F(GiftCenter, GrowthBoxesAreHadOnceEach) {
    openTab(GIFT_ENUM::成长礼包);
    EXPECT_FALSE(findShown("Box0/Take")) << "they come in the second week";
    // Each round earns honour once more, which opens the next box. The restart between taking and
    // looking shows that the box is saved as taken.
    for (int box = 0; box < 2; box++) {
        earnHonour();
        openTab(GIFT_ENUM::成长礼包);
        const std::string take = "Box" + textOf(box) + "/Take";
        press(take);
        closeRewards();
        restart();
        openTab(GIFT_ENUM::成长礼包);
        EXPECT_FALSE(findShown(take));
        // Each box gives 200 of these four goods, so the sum is 200 after the first and 400 after
        // the second. A box given twice would exceed it.
        for (int goods : {7, 8, 18, 19}) EXPECT_EQ(held(goods), 200 * (box + 1)) << goods;
    }
}

TEST_F(GiftCenter, AGrownTeamHasOnePackForFourStarsAndOneForFive) {
    const auto grow = [&](int stars) {
        // Activating a hero again raises his stars, so the same three heroes serve for each stage
        // of the test.
        for (int hero : {5001, 5002, 5003}) heroes->RoleActivation(hero, 1, stars);
    };
    grow(3);
    openTab(GIFT_ENUM::进阶礼包);
    // Three stars are too few for either pack, and the window falls back to the month cards.
    EXPECT_EQ(*GiftCenterWindow::lastGiftId, GIFT_ENUM::月卡);
    int stars = 4;
    for (int scroll : {16, 15}) {
        // Grows to four stars in the first round and to five in the second; the scrolls 16 and 15
        // tell the two packs apart.
        grow(stars++);
        // Comes back a second time after a restart. The count of 1 below shows that the pack
        // wasn't given again.
        for (int i = 0; i < 2; i++) {
            earnHonour();
            openTab(GIFT_ENUM::进阶礼包);
            if (findShown("Pack0/Take")) press("Pack0/Take");
            if (findShown("Pack1/Take")) press("Pack1/Take");
            closeRewards();
            restart();
        }
        EXPECT_EQ(held(scroll), 1);
    }
    EXPECT_FALSE(GiftCenterWindow::CheckButtonActive(GIFT_ENUM::进阶礼包));
}

TEST_F(GiftCenter, DoubleDiamondsRunForThreeDaysFromTheFirstVisit) {
    // Noted before the window is first opened, because that visit starts the three days.
    const DateTime start = TimeDataManager::NowTime();
    open(GiftCenter_Window);
    ui()->HidePanel(GiftCenter_Window);
    game.wait(1);
    press("MainPanel/Today");
    press("MainPanel/DoubleDiamonds");
    // A little of the 72 hours has already passed, and only whole minutes are shown.
    EXPECT_EQ(text("GiftCenter_Window", "remainDay"), "71时59分");
    EXPECT_FALSE(findShown("Pack0/Get")) << "the first one comes on the third day";
    setVip(3);
    openTab(GIFT_ENUM::买一送一);
    press("Pack0/Get");
    closeRewards();
    EXPECT_EQ(held(1), 2176);
    restart();
    // Ninety seconds before the end one whole minute is left, so the tab is still there. At thirty
    // seconds none is, and the tab is closed already.
    goTo(start + TimeSpan::ofDays(3) - TimeSpan::ofSeconds(90));
    openTab(GIFT_ENUM::买一送一);
    EXPECT_FALSE(findShown("Pack0/Get"));
    EXPECT_EQ(text("GiftCenter_Window", "remainDay"), "0时1分");
    goTo(start + TimeSpan::ofDays(3) - TimeSpan::ofSeconds(30));
    EXPECT_FALSE(GiftCenterWindow::CheckButtonActive(GIFT_ENUM::买一送一));
    EXPECT_FALSE(findShown("Pack0/Get")) << "it leaves the open window";

    earnHonour();
    // One flag for each pack: 0 and 4 are taken and offer no button, and taking pack 1 sets the
    // second flag.
    MPlayerPrefs::SetString("saveBD", "1_0_0_0_1");  // the window counts for itself
    open(ActivityChargeRebate_Window);
    EXPECT_FALSE(findShown("ActivityChargeRebate_Window/Pack0/Get") ||
                 findShown("ActivityChargeRebate_Window/Pack4/Get"));
    press("ActivityChargeRebate_Window/Pack1/Get");
    closeRewards();
    EXPECT_EQ(held(1), 2176 + 4096);
    EXPECT_EQ(MPlayerPrefs::GetString("saveBD"), "1_1_0_0_1");
}

// ---- Heroes on trial ----------------------------------------------------------------------------------------------

namespace {
// Enters a stage with a team of two and waits for the offer of a hero on trial, which the tests
// then accept or decline.
struct TrialHero : FightTest {
    The<RoleDataManager> heroes;
    Rows<HeroData> own;

    // Until he is offered
    void enter(int stage, const Shared<HeroData>& guest = {}) {
        heroes->RoleActivation(5001, 10, 1);
        heroes->RoleActivation(5003, 10, 1);
        FightTeam::Instance()->ChangeToPlayList(0, heroes->FindRoleInRolelist(5001), false);
        FightTeam::Instance()->ChangeToPlayList(1, heroes->FindRoleInRolelist(5003), false);
        PlayerDataManager::Instance()->Player.Scene = stage;
        MPlayerPrefs::SetInt("SelectModel", 1);
        CurrentPlay::tollgateMode = TOLLGATE_MODE::普通;
        // The third place is empty on purpose. The list is kept to compare the team with after the
        // fight.
        own = {heroes->FindRoleInRolelist(5001), heroes->FindRoleInRolelist(5003), nullptr};
        heroes->FightRoleList = own;
        Levels::Instance()->enter({.stage = stage, .team = own, .guest = guest, .tellsStory = true});
        untilHeIsOffered();
    }
    void untilHeIsOffered() {
        waitFor(
            [] {
                // Runs at each look, because the stage tells its story and the talk has to be got
                // through before the offer appears.
                listen();
                return bool(findShown("MonthCardDemoPanel/Try"));
            },
            30);
    }
    void loseAndTryAgain() {
        // The heroes can only be weakened once the fight runs. With 1 health left the next hit
        // brings the defeat panel.
        waitFor([] { return state() == GameState::GameRun; }, 20);
        for (auto& hero : PlayerManager::Instance->roleList) hero->roleInfo->CurHp = 1;
        game.play("until NormalFailPanel; until TryAgainBtn; wait .5; tap TryAgainBtn; gone NormalFailPanel");
        // The new attempt begins with its dialogue, so returning here means the stage has really
        // started over.
        waitFor([] { return *DialogueSystem::isPlayingDialogue; }, 20);
    }
    static std::vector<int> onTheField() {
        return mapped(PlayerManager::Instance->roleList, [](auto& hero) { return hero->roleInfo->RoleID; });
    }
};
}

TEST_F(TrialHero, FightsInPlaceOfTheTeamAndGoesWithTheStage) {
    // The stage decides who is offered.
    for (auto [stage, id] : std::initializer_list<std::pair<int, int>>{{4, 5025}, {6, 5018}, {8, 5006}}) {
        enter(stage);
        // The saved hero and the saved list of owned heroes, taken before the loan begins, must
        // read the same after it.
        const std::string before = settings().text("5001"), list = MPlayerPrefs::GetString("own");
        game.play("wait .5; tap MonthCardDemoPanel/Try; until FightPanel; wait 2");
        EXPECT_EQ(game.errors, std::vector<std::string>());
        EXPECT_EQ(onTheField(), std::vector{id});
        // The hero on trial gets a level equal to the number of the stage.
        EXPECT_EQ(PlayerManager::curPlayer->roleInfo->level, stage);
        waitFor([] { return state() == GameState::GameRun; }, 20);
        PlayerManager::Instance->ChangeAutoMod(true);
        waitFor([] { return bool(findShown("SuccessPanel")); }, 240);
        // The loan ends with the victory, before the player goes home.
        EXPECT_FALSE(Play::now->isOnLoan);
        goHome("SuccessPanel");
        EXPECT_EQ(heroes->FightRoleList[0]->RoleID, 5001);
        EXPECT_EQ(settings().text("5001"), before);
        EXPECT_EQ(MPlayerPrefs::GetString("own"), list);
        EXPECT_EQ(game.errors, std::vector<std::string>()) << "stage " << stage;
    }
}

TEST_F(TrialHero, IsJoinedByOneGuest) {
    for (const char* answer : {"Try", "Own"}) {
        enter(4, heroes->CreateHelpRole(5010, 10));
        game.play(std::string("wait .5; tap MonthCardDemoPanel/") + answer + "; until FightPanel; wait 8");
        // Searches the objects below the manager instead of roleList, and waits longer first so
        // that the guest has time to arrive.
        auto fighters = PlayerManager::Instance->object()->allBelow<Player>();
        EXPECT_EQ(std::ranges::count_if(fighters, [](auto& one) { return one->isRandomRole; }), 1) << answer;
        EXPECT_EQ(state(), GameState::GameRun);
    }
}

TEST_F(TrialHero, StaysAwayIfThePlayerTrustsHisOwnTeam) {
    enter(6);
    game.play("wait .5; tap MonthCardDemoPanel/Own; until FightPanel; wait 2");
    EXPECT_EQ(onTheField(), (std::vector{5001, 5003}));
    EXPECT_FALSE(Play::now->isOnLoan);
    // Declining leaves the team exactly as it was, empty third place included.
    EXPECT_EQ(heroes->FightRoleList, own);
    loseAndTryAgain();
    untilHeIsOffered();  // the player may have changed his mind
}

TEST_F(TrialHero, TriesAgainAfterADefeatUntilThePlayerLeaves) {
    enter(6);
    game.play("wait .5; tap MonthCardDemoPanel/Try; until FightPanel; wait 2");
    loseAndTryAgain();
    listen();
    waitFor([] { return state() == GameState::GameRun; }, 20);
    // Whoever accepted isn't asked again after a defeat; the same hero simply returns, unlike
    // after declining, where the offer comes anew.
    EXPECT_FALSE(findShown("MonthCardDemoPanel"));
    EXPECT_EQ(onTheField(), std::vector{5018});
    EXPECT_EQ(PlayerManager::curPlayer->roleInfo->ColdDown, 50) << "he is as quick as before";
    // A second defeat, this time followed by leaving, which has to end the loan and bring the own
    // team back.
    PlayerManager::curPlayer->roleInfo->CurHp = 1;
    goHome("NormalFailPanel");
    EXPECT_EQ(heroes->FightRoleList[0]->RoleID, 5001);
    EXPECT_FALSE(Play::now->isOnLoan);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
