// Wheels of prizes: what gets on them, and where they stop.
#include <numeric>

#include "engine/base/random.h"
#include "engine/core/template.h"
#include "game/core/panel_name.h"
#include "game/events/daily_wish.h"
#include "game/events/diamond_rotary.h"
#include "game/events/festival_center.h"
#include "game/events/wheel_draw.h"
#include "game/shop_events/lottery_data.h"
#include "game/ui/tab_pages.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

using Wheels = LoadedGame;

TEST_F(Wheels, AreFilledFromThreePlacesWithoutRepeats) {
    for (int first : {1, 4})
        for (int i = 0; i < 50; i++) {
            const auto ids = fillWheel(first);
            EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 8u);
            std::map<int, int> places;
            for (int id : ids) places[wheelRow(id)->Place - first]++;
            EXPECT_EQ(places, (std::map<int, int>{{0, 1}, {1, 1}, {2, 6}}));
        }
}

// A draw of 0 is the first one's as well: it has one more chance than it weighs, the last one has one less.
TEST_F(Wheels, StopAsOftenAsTheWeightsSay) {
    const std::vector<int> ids{1, 4, 7, 8, 9, 10, 11, 12};
    std::vector<int> weights, came(8), none(8);
    for (int id : ids) weights.push_back(wheelRow(id)->Prob2);
    const int sum = std::accumulate(weights.begin(), weights.end(), 0);
    for (int r = 0; r < sum; r++) {
        Random::script({r});
        came[hitSlot(ids, none)]++;
    }
    weights.front()++;
    weights.back()--;
    EXPECT_EQ(came, weights);
}

TEST_F(Wheels, FindTheLastPrizeHoweverRareItIs) {
    const std::vector<int> ids{1, 4, 7, 8, 9, 10, 11, 12}, allButFirst{0, 1, 1, 1, 1, 1, 1, 1};
    Random::script(std::vector(999, 500));  // always a taken one
    EXPECT_EQ(hitSlot(ids, allButFirst), 0);
    EXPECT_EQ(hitSlot(ids, allButFirst, wheelRow(1)->Item), -1) << "not on a free turn";
}

// ---- In a festival

struct FestivalWheels : PageTest {
    using Center = FestivalActivity_CenterManager;
    static constexpr const char* kFestival = "2027-02-01 00:00:00/2027-02-08 06:00:00";
    void SetUp() override {
        goTo(DateTime(2027, 2, 1, 12));
        holdFestival(kFestival);
        give({{1, 1000 - held(1)}});
    }
    void holdFestival(const char* period) {
        for (const char* all :
             {"FestivalWinter", "FestivalMay", "FestivalDragonBoat", "FestivalSummer", "FestivalHarvest"})
            QBaseData::serverDynamicData->erase(all);
        holdEvent("FestivalSpring", period);
        ASSERT_TRUE(Center::HaveActivity());
        Center::GetActivityTime();
    }
};

TEST_F(FestivalWheels, EachWishComesOnceAndTheFirstOfADayIsFree) {
    EXPECT_EQ(DailyWish::ReadData(), DailyWish::Day::First);
    const auto ids = DailyWish::wheel().rewardsID;
    give({{1, 3000}});
    std::set<int> won;
    for (int i = 0; i < 8; i++) {
        const int slot = DailyWish::draw({});
        ASSERT_GE(slot, 0);
        if (i == 0) EXPECT_NE(wheelRow(ids[slot])->Item, 2175);
        if (i == 0) EXPECT_EQ(held(1), 4000);
        won.insert(slot);
        restart();
        holdFestival(kFestival);
        goTo(DateTime(2027, 2, 2, 5));  // the day ends with the hour of the festival's end
        EXPECT_EQ(DailyWish::ReadData(), DailyWish::Day::Same);
        EXPECT_EQ(DailyWish::wheel().rewardsID, ids);
    }
    EXPECT_EQ(won.size(), 8u);
    EXPECT_EQ(held(1), 4000 - 7 * 300);
    EXPECT_TRUE(DailyWish::wheel().isAllGet());
    EXPECT_FALSE(DailyWish::CanShowRedpoint());
    EXPECT_EQ(DailyWish::draw({}), -1);
    EXPECT_EQ(held(1), 4000 - 7 * 300) << "nothing is paid for an empty wheel";
    EXPECT_TRUE(DailyWish::refill({}));
    EXPECT_FALSE(DailyWish::wheel().isFirstDraw) << "a refill brings no free turn";

    goTo(DateTime(2027, 2, 2, 7));
    EXPECT_TRUE(DailyWish::CanShowRedpoint());
    EXPECT_EQ(DailyWish::ReadData(), DailyWish::Day::Next);
    EXPECT_TRUE(DailyWish::wheel().isFirstDraw);
}

TEST_F(FestivalWheels, DiamondsComeBackAsOftenAsTheOddsSay) {
    struct Case {
        int turn, roll, sector, diamonds;
    };
    for (auto [turn, roll, sector, diamonds] : {Case{0, 0, 0, 528},
                                                {0, 10, 0, 528},
                                                {0, 11, 1, 105},
                                                {0, 1000, 7, 176},
                                                {1, 1, 0, 1728},
                                                {3, 0, 0, 17328},
                                                {3, 1, 1, 3465},
                                                {4, 1000, 7, 17776}}) {
        EXPECT_EQ(DiamondRotary::sectorOf(turn, roll), sector) << turn << " " << roll;
        EXPECT_EQ(DiamondRotary::prizeOf(turn, sector), diamonds);
    }
    std::array<int, 8> came{};
    for (int roll = 1; roll <= 1000; roll++) came[DiamondRotary::sectorOf(0, roll)]++;
    EXPECT_EQ(came, (std::array{10, 210, 20, 250, 5, 210, 245, 50}));
}

TEST_F(FestivalWheels, FiveTurnsAFestivalForDiamonds) {
    Random::script({11});
    EXPECT_EQ(DiamondRotary::turn().diamonds, 105);
    EXPECT_EQ(held(1), 1000 - 88 + 105);
    restart();
    EXPECT_EQ(DiamondRotary::used(), 1);
    give({{1, 20000}});
    for (int i = 1; i < 5; i++) EXPECT_GE(DiamondRotary::turn().sector, 0);
    const int left = held(1);
    EXPECT_EQ(DiamondRotary::turn().sector, -1);
    EXPECT_EQ(held(1), left);
    holdFestival("2027-01-31 00:00:00/2027-02-20 06:00:00");
    EXPECT_EQ(DiamondRotary::used(), 0);
}

TEST_F(FestivalWheels, WhoHasSeenEnoughPressesAnywhere) {
    open(PanelName::FestivalCenter_Window);
    auto tabs = Object::find("FestivalCenter_Window")->below<TabPages>();
    DailyWish::ReadData();
    ObjectRef page = makeFrom("festival/FestivalActivity_DailyWish", {.parent = tabs->object()});
    auto wheel = page->below<PrizeWheel>();
    page->below("Spin")->get<Button>()->click.send();
    TipsWindow::Instance()->BtnSure(true);
    EXPECT_TRUE(wheel->isTurning());
    EXPECT_EQ(std::ranges::count(DailyWish::wheel().isGetRewards, 1), 1) << "it is the player's before it turns";
    press("WheelCover/Skip");
    EXPECT_FALSE(wheel->isTurning());
    EXPECT_TRUE(opened(PanelName::ReceiveReward_Window));
}
