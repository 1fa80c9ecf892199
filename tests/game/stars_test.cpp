// Star keys open the lucky draw, and the star-source that it brings is changed in the star shop.
#include "engine/base/random.h"
#include "engine/core/template.h"
#include "engine/screen/scroll.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/events/festival_center.h"
#include "game/events/lucky_draw.h"
#include "game/events/rotary_lottery.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/shop_data.h"
#include "game/shop_events/shop_hub.h"
#include "game/shop_events/star_shop.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

// Draws, buys and collects rewards at a fixed noon within a festival of one week, so that neither
// the real date nor another festival changes the outcome. Most checks call the managers directly
// with scripted rolls and an exact number of keys or star-source; the others press the buttons of
// the page and watch when the reward window comes. Time is moved with goTo() and the festival with
// holdFestival(), which show what a new day or a new period sets back.
struct Stars : PageTest {
    using Draws = LuckyDrawActivityDataManager;
    static constexpr int kSource = 108, kKey = 110;
    void SetUp() override {
        goTo(DateTime(2027, 3, 20, 12));  // no other festival is near
        holdFestival("2027-03-20 00:00:00/2027-03-27 00:00:00");
    }
    // The period has to be read again after it is written; another period counts as a new
    // festival.
    void holdFestival(const char* period) {
        holdEvent("FestivalSpring", period);
        FestivalActivity_CenterManager::GetActivityTime();
    }
    ObjectRef page() {
        open(PanelName::FestivalCenter_Window);
        return makeFrom("festival/LuckyDrawActivity", {.parent = Object::find("FestivalCenter_Window")});
    }
};

TEST_F(Stars, KeysBringWhatTheWeightsSay) {
    std::vector<int> came(Draws::DrawDatas().size());
    // Goes through each roll from 0 to 999 once, so the counts must match the weights exactly and
    // need no tolerance. It also means that the weights add up to 1000.
    for (int roll = 0; roll < 1000; roll++) {
        Random::script({roll});
        came[size_t(Draws::GetRandDrawDataByWeight())]++;
    }
    for (size_t i = 0; i < came.size(); i++) EXPECT_EQ(came[i], Draws::DrawDatas()[i]->Weight) << i;

    // Adds the difference, so there are exactly 11 keys: one for the single draw and ten for the
    // tenfold one.
    give({{kKey, 11 - held(kKey)}});
    const int source = held(kSource);
    Random::script({0, 0});  // the first one: 100 star-source
    EXPECT_EQ(Draws::LuckyDraw(1, {}), std::vector{0});
    EXPECT_EQ(held(kSource), source + 100);
    EXPECT_EQ(Draws::LuckyDraw(10, {}).size(), 10u);
    EXPECT_EQ(held(kKey), 0);
    bool wasAsked = false;
    // Without a key nothing is drawn; the result is empty and the given action is called instead.
    EXPECT_TRUE(Draws::LuckyDraw(1, Action<>([&] { wasAsked = true; })).empty());
    EXPECT_TRUE(wasAsked);
    restart();
    EXPECT_EQ(Draws::ReadData().luckyDrawNum, 11);
}

TEST_F(Stars, SoManyDrawsBringSomethingOnceAFestival) {
    // Sixty-five draws, then each reward with 1 for taken. 99 isn't in the table and 4 is missing;
    // the saved text afterwards has lost the one and gained the other as 4_0. The calls below
    // count from 0, so GetTargetReward(1) is the entry 2.
    MPlayerPrefs::SetString(Draws::SaveKey, "65|1_1,2_0,3_1,99_1");
    const int source = held(kSource);
    EXPECT_TRUE(Draws::ShowRedDot());
    EXPECT_FALSE(Draws::GetTargetReward(0)) << "it was taken";
    EXPECT_FALSE(Draws::GetTargetReward(3)) << "it takes 100";
    EXPECT_TRUE(Draws::GetTargetReward(1));
    EXPECT_FALSE(Draws::GetTargetReward(1));
    EXPECT_EQ(held(kSource), source + 40);
    EXPECT_EQ(MPlayerPrefs::GetString(Draws::SaveKey), "65|1_1,2_1,3_1,4_0");
    // Nothing can be taken now: the last reward is open, but takes 100 draws and there are 65.
    EXPECT_FALSE(Draws::ShowRedDot());
    holdFestival("2027-03-19 00:00:00/2027-03-29 00:00:00");
    EXPECT_EQ(Draws::ReadData().luckyDrawNum, 0);
    EXPECT_TRUE(Draws::ReadData().received.empty());
}

TEST_F(Stars, TheLightRunsToEachPrizeUntilSomebodyPressesOrLeaves) {
    ObjectRef draw = page();
    // Leaving comes last, because it hides the page that the other two need.
    for (const char* end : {"itself", "press", "leave"}) {
        give({{kKey, 1 - held(kKey)}});
        draw->below("onceTimeBtn")->get<Button>()->click.send();
        // The key is gone at once, while the reward window has to wait for the light. Whichever
        // way the run ends, the window must come, or the player would have paid without seeing
        // what he got.
        EXPECT_EQ(held(kKey), 0);
        game.frames(3);
        EXPECT_FALSE(opened(PanelName::ReceiveReward_Window)) << end;
        if (end == std::string("press")) draw->child("Skip")->get<Touch>()->click.send();
        else if (end == std::string("leave")) draw->hide();
        else game.wait(20);
        EXPECT_TRUE(opened(PanelName::ReceiveReward_Window)) << end;
        EXPECT_FALSE(draw->child("Skip")->active());
        closeRewards();
    }
}

TEST_F(Stars, BuySoMuchADay) {
    give({{kSource, 1000 - held(kSource)}});
    const Rows<DrawShop> offers = StarShop::goods();
    const int price = offers[0]->Price;
    WShopManager::OnShow(WShopManager::StarShop);
    open(PanelName::WShopPanel);
    ObjectRef first = Object::find("WShopPanel")->below("Goods")->get<RecyclingList>()->row(0);
    // Goes the whole way of the player: taps the offer, says yes to the question and closes the
    // reward.
    auto buy = [&] {
        game.wait(.4f);
        tapAt(middleOf(first->below("Asked")->parent()));
        game.frames(3);
        TipsWindow::Instance()->BtnSure(true);
        closeRewards();
    };
    ASSERT_EQ(offers[0]->Limit, 2);
    // One more try than the limit of two, so the third must leave the star-source alone.
    for (int i = 0; i < 3; i++) buy();
    EXPECT_EQ(held(kSource), 1000 - 2 * price) << "the third one isn't sold";
    restart();
    EXPECT_TRUE(StarShop::isSoldOut(0));
    goTo(DateTime(2027, 3, 21, 1));
    EXPECT_FALSE(StarShop::isSoldOut(0));
    // One short of the price on a new day: the exchange is refused, nothing is taken, and it
    // doesn't count towards the limit.
    give({{kSource, price - 1 - held(kSource)}});
    EXPECT_FALSE(StarShop::Exchange(0, Action<>([] {})));
    EXPECT_EQ(held(kSource), price - 1);
    EXPECT_EQ(StarShop::exchanges()[0], 0);
}

// ---- The daily lottery

struct DailyLottery : PageTest {};

TEST_F(DailyLottery, LaysFewOfTheBest) {
    for (int i = 0; i < 100; i++) {
        std::map<int, int> count;
        for (auto& prize : RotaryLottery::SelectAward()) count[prize->itemQuality]++;
        // Fourteen prizes in all. With at most 4, 3 and 2 of the better kinds, at least five are
        // of the first.
        EXPECT_EQ(count[1] + count[2] + count[3] + count[4], 14);
        EXPECT_TRUE(count[2] >= 2 && count[2] <= 4 && count[3] >= 1 && count[3] <= 3 && count[4] >= 1 && count[4] <= 2);
    }
}

TEST_F(DailyLottery, ThreeTimesADayWithAnHourBetween) {
    const DateTime noon(2027, 3, 20, 12);
    goTo(noon);
    give({{1, 1000 - held(1)}});
    const auto ring = RotaryLottery::SelectAward();
    int paid = 0;
    // Fills up to 1000 before each draw, so a refusal can't come from an empty purse. A negative
    // place means that nothing was drawn, and then nothing may have been paid.
    auto draw = [&] {
        give({{1, 1000 - held(1)}});
        const int place = RotaryLottery::Draw(ring);
        if (place < 0) EXPECT_EQ(held(1), 1000) << "nothing is paid for nothing";
        else paid++;
        return place;
    };
    // Hours 0 to 2 bring a draw each; at hours 3 and 4 the hour has passed, but the three of the
    // day are used up.
    for (int hour = 0; hour < 5; hour++) {
        goTo(noon + TimeSpan::ofHours(hour));
        EXPECT_EQ(draw() >= 0, hour < 3) << hour;
        EXPECT_EQ(draw(), -1) << "it rests";
        // Both the number and the hour of rest must outlast a restart, after which the clock is
        // set again.
        restart();
        goTo(noon + TimeSpan::ofHours(hour));
    }
    EXPECT_EQ(paid, 3);
    goTo(noon + TimeSpan::ofDays(1));
    EXPECT_EQ(RotaryLottery::remainLotteryTimes(), 3);
    EXPECT_GE(draw(), 0);
}

TEST_F(DailyLottery, TheLightComesFromTheLastPrizeToTheNext) {
    give({{1, 1000 - held(1)}});
    open(PanelName::RotaryLottery_Window);
    press("RotaryLottery_Window/Draw");
    // The draw is counted when the button is pressed, before the light arrives.
    EXPECT_EQ(RotaryLottery::remainLotteryTimes(), 2);
    EXPECT_FALSE(opened(PanelName::GetLotteryAward_Window));
    game.wait(20);
    EXPECT_TRUE(opened(PanelName::GetLotteryAward_Window));
}
