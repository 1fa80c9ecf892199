// Festivals around New Year: socks for wishes, diamonds that come back, lucky bags.
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/events/new_year_activity.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/events/sock_pages.h"
#include "game/ui/tab_pages.h"
#include "tests/game/page_fixture.h"

// Each test starts from a known state on the first day of a two-week festival; item 1 is the
// diamonds, 29 the socks, 88 what the lucky bags cost.
struct NewYear : PageTest {
    using Return = NewYearDiamondReturnManager;
    void SetUp() override {
        goTo(DateTime(2026, 12, 24, 10));
        // Gives the difference to what is held, so that there are exactly 2000 diamonds and no
        // socks whatever a new player begins with. The expected sums below rest on this.
        give({{1, 2000 - held(1)}, {29, -held(29)}});
        hold("2026-12-24 00:00:00/2027-01-07 00:00:00");
    }
    static void hold(const char* period) { holdEvent("FestivalWinter", period); }
    void begin(DateTime day) {
        goTo(day);
        game.wait(6);  // what is counted by the day begins anew
    }
    void spend(int diamonds) { EXPECT_TRUE(items->UseItem(AllItems::钻石, diamonds)); }
};

// He comes on 24 to 30 December, which makes seven days, and stays away until 2 January. That is
// the tenth day of the festival but his eighth, and the eighth is the one that pays.
TEST_F(NewYear, GivesBackAFifthOfSevenDaysOnTheEighth) {
    open(PanelName::FestivalCenter_Window);
    spend(60);
    spend(40);
    begin(DateTime(2026, 12, 25, 0, 1));
    spend(3);  // before he is back in town
    EXPECT_EQ(Return::spentByDay(), (Return::Week{100, 3}));
    for (int day = 26; day <= 30; day++) {
        begin(DateTime(2026, 12, day, 9));
        // The second round of the same day must not count as another login.
        for (int i = 0; i < 2; i++) {
            open(PanelName::HerosPanel);
            ui()->OpenPanel(PanelName::MainPanel);
        }
    }
    EXPECT_EQ(Return::loginDays(), 7);
    Return::take();
    EXPECT_EQ(held(1), 2000 - 103) << "not yet";

    begin(DateTime(2027, 1, 2, 9));
    spend(500);
    // A fifth of 60 + 40 + 3 = 103 is 20.6, which is cut to 20. The 500 of today would have made
    // it 120.
    EXPECT_EQ(Return::reward(), 20) << "the eighth day isn't counted";
    // The second call must give nothing: 2000 - 603 + 20 = 1417, not 1437.
    for (int i = 0; i < 2; i++) Return::take();
    EXPECT_EQ(held(1), 2000 - 603 + 20);

    // The new period still contains the present day, so it is the changed period and not the date
    // that drops the old days and the taken mark.
    hold("2026-12-30 00:00:00/2027-01-09 00:00:00");
    spend(10);
    EXPECT_EQ(Return::loginDays(), 1) << "another festival begins anew";
    EXPECT_FALSE(Return::isTaken());
}

TEST_F(NewYear, FillsASockEveryFiveHours) {
    open(PanelName::FestivalCenter_Window);
    const int gold = held(2);
    press("FestivalCenter_Window/Gift0/Exchange");
    EXPECT_EQ(held(2), gold) << "no sock, no gift";
    press("FestivalCenter_Window/Wish");
    EXPECT_EQ(held(29), 1);
    closeRewards();
    EXPECT_FALSE(NewYearWishManager::wishes.wish());
    const DateTime wished = *DateTime::parse(MPlayerPrefs::GetString("lastwish"));
    // The text is a second below the plain difference: 4:59:58 one second after the wish, and
    // 0:0:0 while the last second still runs. Its parts aren't padded with zeros.
    for (auto [seconds, text] : {std::pair{1, "下次许愿倒计时4:59:58"}, {5 * 3600 - 1, "下次许愿倒计时0:0:0"}}) {
        goTo(wished + TimeSpan::ofSeconds(seconds));
        EXPECT_EQ(PageTest::text("FestivalCenter_Window", "remainTtimeText"), text);
    }
    press("FestivalCenter_Window/Gift0/Exchange");
    EXPECT_EQ(held(2), gold + 8000);
    EXPECT_EQ(held(29), 0);
    EXPECT_FALSE(NewYearWishManager::CanShowRedpoint());
    // The last wish now lies 400 days ahead. Waiting for five hours after it would lock him out
    // for more than a year, so a wish from the future doesn't count.
    goTo(wished - TimeSpan::ofDays(400));
    EXPECT_TRUE(NewYearWishManager::CanShowRedpoint()) << "the clock was wrong when he wished";
    // Exactly five hours are enough; the bound belongs to the time when he may wish.
    goTo(wished + TimeSpan::ofHours(5));
    EXPECT_TRUE(NewYearWishManager::wishes.wish());
    EXPECT_EQ(held(29), 1);
}

TEST_F(NewYear, OpensThreeBagsOfAKindADay) {
    using Bags = NewYearLuckyBagManager;
    give({{88, -held(88)}});
    // The page gives 4 when it is first opened on a day; the second opening shows that it isn't
    // given again.
    for (int i = 0; i < 2; i++) open(PanelName::FestivalCenter_Window);
    EXPECT_EQ(held(88), 4) << "once a day";
    Object::find("FestivalCenter_Window")->below<TabPages>()->choose(2);
    press("FestivalCenter_Window/OpenSpecial");
    // A special bag costs 10 and a normal one 3, so with 4 in hand just the normal one can be had,
    // which leaves 1.
    EXPECT_EQ(held(88), 4) << "too dear";
    press("FestivalCenter_Window/OpenNormal");
    EXPECT_EQ(held(88), 1);
    EXPECT_TRUE(opened(PanelName::ReceiveReward_Window));
    closeRewards();
    press("FestivalCenter_Window/Extra");
    // The extra gift is 15: 1 + 15 = 16.
    EXPECT_EQ(held(88), 16);
    EXPECT_FALSE(canPress("FestivalCenter_Window", "Extra")) << "once";

    // Fills up to 100, so that from here on the daily limit stops him and not the price.
    give({{88, 84}});
    EXPECT_EQ(Bags::left(Bags::Kind::Normal), 2);
    // One of three was opened above, so two more succeed and the last two come back empty. Those
    // cost nothing: 100 - 2 * 3 = 94.
    for (int i = 0; i < 4; i++) EXPECT_EQ(Bags::open(Bags::Kind::Normal, {}).empty(), i >= 2);
    EXPECT_EQ(held(88), 94);
    const std::set first{200, 7, 24, 2008};  // of the first golden bag
    EXPECT_TRUE(first.contains(int(Bags::open(Bags::Kind::Special, {}).at(0).Type)));
    EXPECT_EQ(held(88), 84);
    begin(DateTime(2026, 12, 25, 10));
    EXPECT_EQ(Bags::left(Bags::Kind::Normal), 3);
}

TEST_F(NewYear, CountsAndBlessesWhoIsInTownAtMidnight) {
    ui()->OpenPanel(PanelName::MainPanel);
    const int blessings = held(88);
    // No page is opened in between: being in town when the day changes has to be enough for both
    // the 4 of each day and the login.
    for (int day : {25, 26}) begin(DateTime(2026, 12, day, 0, 1));
    EXPECT_EQ(held(88), blessings + 8);
    EXPECT_EQ(Return::loginDays(), 3) << "with the day on which he came";
}

// Its days are given by developers; without them only old socks can be exchanged.
TEST_F(NewYear, OlderWinterGivesBackWhatWasSpentInIt) {
    give({{29, 1}});
    const int gold = held(2);
    open(PanelName::NewYearActivity_Window);
    EXPECT_FALSE(findShown("NewYearActivity_Window/Wish"));
    EXPECT_EQ(Object::find("NewYearActivity_Window")->below("exchangeTip")->below<Label>()->text,
              "兑换日期截止到1月1日，请及时兑换奖励");
    press("NewYearActivity_Window/Gift0/Exchange");
    EXPECT_EQ(held(2), gold + 8000);
    closeRewards();
    // CheckDiamond just notes what was spent and takes no diamonds itself, which is why the 2000
    // are still whole at the end.
    NewYearActivity::CheckDiamond(70);
    EXPECT_EQ(NewYearActivity::spent(), 0) << "it isn't held";

    NewYearActivity::begin = DateTime(2026, 12, 24);
    NewYearActivity::end = ChristmasActivity::endTime = DateTime(2026, 12, 25);
    // 70 + 50 = 120, shown with five digits as 00120.
    for (int diamonds : {70, 50}) NewYearActivity::CheckDiamond(diamonds);
    open(PanelName::NewYearActivity_Window);
    press("NewYearActivity_Window/Wish");
    EXPECT_EQ(held(29), 1);
    closeRewards();
    Object::find("NewYearActivity_Window")->below<TabPages>()->choose(1);
    EXPECT_EQ(PageTest::text("NewYearActivity_Window", "DiamondTxt"), "00120");
    EXPECT_TRUE(findShown("NewYearActivity_Window/GetMask")) << "not before its end";
    begin(DateTime(2026, 12, 26));
    // After the end all of the 120 comes back, not a fifth as in the newer festival, and the
    // second press adds nothing.
    for (int i = 0; i < 2; i++) Object::find("NewYearActivity_Window")->below<NewYearActivity>()->BtnOfGet();
    EXPECT_EQ(held(1), 2000 + 120);
}
