// Windows that open by themselves: each at its time, and never twice.
#include "engine/core/template.h"
#include "game/ads_mail/activity_window.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/time_data_manager.h"
#include "game/flow/game_manager.h"
#include "game/flow/game_options.h"
#include "game/flow/main_panel.h"
#include "game/flow/ui_game_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/shop_events/stage_offers.h"
#include "game/shop_events/vip_data.h"
#include "game/stages/dialogue_system.h"
#include "game/stages/success_manager.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"
#include "tests/won_fight.h"

struct PlainWindow : AnyPanel {
    DESCRIBE(PlainWindow)
};

// Starts at the hub with the guides done, a state in which offers may come. Plain hidden windows
// are entered in Panel under the names of several offers, so that tests can see which one opens
// without needing its contents.
struct PopupsTest : GameTest {
    PopupsTest() {
        game.loadTables();
        ui()->OpenPanel(MainPanel);
        TutorialStepAnaly::noTutorial = false;        // who has no guides gets no offers
        MainPanelManager::SetTutorial("teach22", 2);  // and the guides have done their part
        for (PanelName id : {DailyActivity_Window, VipTwo_Window, VipThree_Window, NewGift_Window, ActivityJihan_Window,
                             SevenDayActivity_Window, ZhengluGift_Window, TestSkinEnd_Window})
            ui()->Panel[id] = makeFromText("<Object is=\"PlainWindow\"/>",
                                           {.parent = ui()->PopUpParent, .name = enumName(id), .hidden = true});
    }
    static PlayerData& player() { return PlayerDataManager::Instance()->Player; }
    // The VIP level is reached through the total paid: level 3 pays the sum in row 2, level 0 pays
    // nothing. A failed ASSERT leaves just this function, and the calling test goes on.
    static void setVip(int level) {
        PlayerDataManager::Instance()->SaveTotalPay(
            textOf(level ? DataManager::Instance()->vipXmlInfo[level - 1]->totalMoney : 0), true);
        ASSERT_EQ(PlayerDataManager::Instance()->GetVip(), level);
    }
    // Names the window that is open and closes it, so the next call finds what comes after it, or
    // nothing.
    static std::string takeWindow() {
        std::string window = ui()->JudgeHavePopUpWindow();
        if (!window.empty()) ui()->HidePanel(*enumValue<PanelName>(window));
        return window;
    }
};

TEST_F(PopupsTest, AScreensWebPageOpensOnceWhenItsRuleHolds) {
    auto flow = UIGameManager::Instance();
    flow->IsOpenActivityWindow(2);  // nothing is known of pages yet
    // An entry of site reads page, rule, number. 2_1_3 opens page 2 for VIP 3 but not for 4. One
    // fulfilled rule is enough: at stage 9 5_2_10 fails, yet 5_3_20 opens page 5 at level 20, not
    // at 19. Page 7 has no rule and stays shut. The blank entry counts as index 1, so the last is
    // selected as 2.
    ActivitySystem::activityList =
        std::vector{ActivityClass{.site = "2_1_3"}, ActivityClass{}, ActivityClass{.site = "5_2_10,5_3_20,7"}};
    struct {
        int page, vip, stage, level;
        bool opens;
    } visits[] = {{2, 4, 1, 1, false},  {2, 3, 1, 1, true},  {2, 3, 1, 1, false},
                  {5, 0, 9, 19, false}, {5, 0, 9, 20, true}, {7, 0, 54, 30, false}};
    for (auto& visit : visits) {
        setVip(visit.vip);
        player().Scene = visit.stage, player().Level = visit.level;
        ui()->OpenPanel(visit.opens ? HerosPanel : BackpackPanel);
        game.frames();
        flow->IsOpenActivityWindow(visit.page);
        game.frames();
        EXPECT_EQ(takeWindow(), visit.opens ? "DailyActivity_Window" : "") << visit.page << " for VIP " << visit.vip;
        if (visit.opens)
            EXPECT_EQ(DailyActivityManager::beSelect, visit.page == 2 ? 0 : 2) << "the one about that screen";
    }
}

TEST_F(PopupsTest, GiftsForHigherLevelsOfVipGoWhenTheyAreReached) {
    auto flow = UIGameManager::Instance();
    // VipTwo is offered below level 2 and VipThree below level 3, so at level 2 just the second is
    // left.
    struct {
        int vip;
        bool two, three;
    } cases[] = {{1, true, true}, {2, false, true}, {3, false, false}};
    for (auto& one : cases) {
        setVip(one.vip);
        EXPECT_EQ(flow->OpenGiftPanel(VipTwo_Window), one.two) << one.vip;
        EXPECT_EQ(flow->OpenGiftPanel(VipThree_Window), one.three) << one.vip;
    }
    EXPECT_FALSE(flow->OpenGiftPanel(Null));
}

struct HubOffers : PopupsTest {
    using Seen = std::vector<std::string>;
    // Destroying the hub first makes this an arrival from outside, not a return from a page. The
    // loop waits again after closing a window, so a single name in the result also says that no
    // second one followed.
    Seen comeIntoTown(int stage) {  // from a fight
        player().Scene = stage;
        ui()->DestroyPanel(MainPanel);
        ui()->OpenPanel(MainPanel);
        Seen seen;
        game.wait(3);
        for (std::string window; !(window = takeWindow()).empty(); game.wait(3)) seen.push_back(window);
        return seen;
    }
};

TEST_F(HubOffers, ComeOneAtATimeAndOnlyOnce) {
    for (const char* window : {"SignInAward_Window", "AdsMain_Window", "NewGift_Window", "ActivityJihan_Window",
                               "ActivityZhenglu_Window", "RongzhenchenGift_Window", "SevenDayActivity_Window"})
        EXPECT_EQ(comeIntoTown(12), Seen{window});
    MPlayerPrefs::SetInt("mcg", 4);  // the month card's offer comes as it likes
    // The hub is left standing here, unlike in comeIntoTown, so returning to it must bring nothing
    // even with an offer open.
    ui()->OpenPanel(HerosPanel);
    ui()->OpenPanel(MainPanel);
    game.wait(3);
    EXPECT_EQ(takeWindow(), "") << "from a page";
}

TEST_F(HubOffers, InvitationsComeAgainAfterSomeDaysAndGiftsOnTheNext) {
    // Five arrivals are enough to reach the Jihan window, fourth in the order of the test above.
    // Windows that open while waiting after the jump to the next day are closed, so they don't
    // enter that day's set.
    auto comeAllDay = [this] {
        std::set<std::string> seen;
        for (int i = 0; i < 5; i++)
            for (auto& window : comeIntoTown(12)) seen.insert(window);
        TimeDataManager::SetNowTime(TimeDataManager::NowTime() + TimeSpan::ofDays(1));
        game.wait(11);
        while (!takeWindow().empty()) {}
        return seen;
    };
    for (int day = 0; day < 4; day++) {
        const auto seen = comeAllDay();
        EXPECT_EQ(seen.contains("ActivityJihan_Window"), day % 3 == 0) << day;
        EXPECT_TRUE(seen.contains("SignInAward_Window")) << day;
    }
}

// Offers begin at stage 4. By stage 5 the sign-in has had its turn, so the new gift follows.
TEST_F(HubOffers, DontKeepANewPlayerFromFighting) {
    EXPECT_EQ(comeIntoTown(3), Seen());
    EXPECT_EQ(comeIntoTown(4), Seen{"SignInAward_Window"});
    EXPECT_EQ(comeIntoTown(5), Seen{"NewGift_Window"});
}

TEST_F(HubOffers, InviteNobodyWhoHasJustStartedTheGame) {
    std::set<std::string> seen;
    // Starts may differ: among six, at least one must bring the sign-in and at least one no
    // window. The fixture's settings are made again after each restart.
    for (int start = 0; start < 6; start++) {
        game.restart();
        game.loadTables();
        TutorialStepAnaly::noTutorial = false;
        player().Scene = 12;
        ui()->OpenPanel(MainPanel);
        game.wait(3);
        seen.insert(takeWindow());
        game.wait(3);
        EXPECT_EQ(takeWindow(), "") << "one is enough";
    }
    EXPECT_TRUE(seen.contains("SignInAward_Window") && seen.contains(""));
    EXPECT_FALSE(seen.contains("NewGift_Window") || seen.contains("ActivityJihan_Window"));
}

TEST_F(HubOffers, WaitWhileAGuideLeads) {
    // 1 means the guide is under way, where the fixture's 2 means it is done.
    MainPanelManager::SetTutorial("Teach18", 1);
    EXPECT_EQ(comeIntoTown(12), Seen());
    TutorialStepAnaly::Instance()->BtnOfSkipThisStep();
    EXPECT_EQ(comeIntoTown(12).size(), 1u);
}

TEST_F(HubOffers, LeaveOutAHeroWhoIsThereAlready) {
    RoleDataManager::Instance()->RoleActivation(5050, 1, 1);
    // Three arrivals use up the first three offers. The fourth would be the Jihan window, which is
    // passed over with hero 5050 present, so the fifth comes instead.
    for (int before = 0; before < 3; before++) comeIntoTown(12);
    EXPECT_EQ(comeIntoTown(12), Seen{"ActivityZhenglu_Window"});
}

TEST_F(HubOffers, WaitForWhatWasEarned) {
    auto journey = AchievementDataManager::Instance();
    journey->SaveSelectHeroId(5004);
    journey->getCurrentHeroJourney()->isReached = true;
    EXPECT_EQ(comeIntoTown(12), Seen{"HerosJourney_Window"});
    EXPECT_EQ(comeIntoTown(12), Seen{"SignInAward_Window"});
}

// Nothing opens over prizes that are being read, nor under the finger that leaves them.
TEST_F(PopupsTest, AfterSomeVictoriesSomethingIsOfferedWhereThePlayerGoes) {
    GameOptions::Instance()->SkipTorialStep = true;  // while guides lead him, nothing is offered
    // Leads one victory from the fight to the next screen and returns the window met there.
    // Setting Scene back to the stage lets the win move progress on, so the saved record reads
    // stage + 1 even for a stage won before.
    auto win = [this](int stage) {
        CurrentPlay::isInGame = true;
        ui()->OpenPanel(FightPanel);
        player().Scene = stage;
        chooseFight(stage);
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        EXPECT_EQ(PlayerData::Parse(settings().text("1")).Scene, stage + 1);
        game.frames();
        auto page = SuccessManager::Instance();
        // The limit of 300 rounds makes a page that never shows its prizes fail the test instead
        // of hanging it.
        for (int i = 0; i < 300 && !findShown("SuccessPanel/Prizes"); i++) {
            page->Skip();
            game.frames();
        }
        game.wait(3);
        EXPECT_EQ(ui()->JudgeHavePopUpWindow(), "") << stage;
        page->BtnContinue();
        EXPECT_TRUE(GameManager::Instance()->isLoading) << "nothing lies in his way";
        game.play("gone LoadingPanel");
        while (DialogueSystem::isPlayingDialogue) DialogueSystem::Instance->BtnOfNextDialoge();
        game.wait(3);
        return takeWindow();
    };
    auto earnHonour = [](const char* points) { PlayerDataManager::Instance()->SaveTotalPay(points, true); };
    earnHonour("20000");  // the month card has its turn
    EXPECT_EQ(win(3), "MonthCardGift_Window");
    earnHonour("0");
    EXPECT_EQ(win(4), "ZhengluGift_Window");
    // Stage 6 offers nothing even with the discount set. At stage 7 the first win shows the new
    // functions, which take that visit's one place, and the skin has to wait for the second.
    CurrentPlay::showSkinDiscount = true;
    EXPECT_EQ(win(6), "");
    earnHonour("20000");
    EXPECT_EQ(win(8), "MonthCardGift_Window");
    EXPECT_EQ(win(7), "OpenNewFunctions_Window") << "one on a visit";
    EXPECT_EQ(win(7), "TestSkinEnd_Window");

    Play won;  // who goes on at once meets the last offer alone
    // Two wins with no page opened in between: stage 8 alone would bring the month card, but the
    // skin of stage 7 takes its place. The heroes' page shows it, and the team's page then finds
    // nothing left.
    for (int stage : {8, 7}) {
        CurrentPlay::showSkinDiscount = stage == 7;
        won.stage = stage;
        offerAfterWin(won);
    }
    for (auto [page, offer] : {std::pair(HerosPanel, "TestSkinEnd_Window"), {TeamPanel, ""}}) {
        ui()->OpenPanel(page);
        game.wait(3);
        EXPECT_EQ(takeWindow(), offer);
    }
}
