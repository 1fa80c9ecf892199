// The town's birthday party.
#include "engine/base/random.h"
#include "engine/screen/widget.h"
#include "game/core/panel_name.h"
#include "game/events/anniversary_center_manager.h"
#include "game/events/festival_data.h"
#include "game/events/wheel_draw.h"
#include "game/guild/guild_data.h"
#include "game/shop_events/bundles.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/top_ups.h"
#include "tests/game/page_fixture.h"

namespace {
// Plays through a birthday party's counters, gifts, prize wheel, wishes and packs, mostly by
// direct calls and at the end through its window. The party's dates are written as an event text
// and the clock is moved by hand, starting at noon on the first day. What a call brings is
// measured as a difference in goods held, often across a restart, so both the goods and the note
// that they were taken must have been saved. Steps build on the day and goods that earlier ones
// left.
struct Anniversary : PageTest {
    using Party = AnniversaryCenterManager;
    const DateTime begin{2024, 5, 1}, end{2024, 5, 15};

    void hold(DateTime from, DateTime to) { holdEvent(Party::AnniversaryName, from.text() + "/" + to.text()); }
    void SetUp() override {
        hold(begin, end);
        goTo(begin + TimeSpan::ofHours(12));
    }
    void restartParty() {
        restart();
        hold(begin, end);
    }
    // What `act` brings; after a restart it is still there.
    int gains(GoodsId goods, const std::function<void()>& act) {
        // Read again only after the restart, so goods handed out but not saved show as no gain.
        // The restart also sets the usual dates again.
        const int before = held(goods);
        act();
        restartParty();
        return held(goods) - before;
    }
};
}

// The expected counts add up over the cases. Using 20 and topping up 100 adds 120 inside the
// period: 0 a second too early, 120 at the beginning, 240 shortly before the end. The end itself
// is outside, so 240 stays.
TEST_F(Anniversary, CountsOnlyWhileItIsOnAndEachOneAnew) {
    struct {
        DateTime now;
        int counts;
    } const cases[]{{begin - TimeSpan::ofSeconds(1), 0}, {begin, 120}, {end - TimeSpan::ofSeconds(5), 240}, {end, 240}};
    give({{3, 100}});
    for (auto& c : cases) {
        goTo(c.now);
        items->UseItem(3, 20);
        countTopUp(100);
        EXPECT_EQ(Party::cake.soFar() + Party::rebate.soFar(), c.counts) << c.now.text();
    }
    EXPECT_FALSE(Party::HaveActivity());
    // Announcing the next party must not clear the two counted top-ups of 100. They stay until the
    // clock reaches its beginning.
    hold(end + TimeSpan::ofDays(300), end + TimeSpan::ofDays(314));
    EXPECT_EQ(Party::rebate.soFar(), 200) << "not before it begins";
    goTo(end + TimeSpan::ofDays(300));
    EXPECT_EQ(Party::rebate.soFar(), 0);
    EXPECT_TRUE(Party::ShowAnniversaryTips());
}

// Seven days with two visits each give 1, 2, 3, 4, 5, 5, 5: a second visit on the same day adds
// nothing, and days missed in between do no harm.
TEST_F(Anniversary, GivesWhatIsReachedOnce) {
    for (int day = 0; day < 7; day++) {
        goTo(begin + TimeSpan::ofDays(day * 2));
        for (int visit = 0; visit < 2; visit++) Party::SetLoginEveryDay();
        EXPECT_EQ(Party::login.soFar(), std::min(day + 1, 5));
    }
    Party::CheckCharge(159);
    Party::CheckConsumeEnergy(1000);
    struct {
        const AnniversaryGifts& gifts;
        int reached;
    } const cases[]{{Party::login, 5}, {Party::rebate, 2}, {Party::cake, 3}};
    for (auto& c : cases) {
        EXPECT_TRUE(c.gifts.anyWaits());
        for (int tier = 0; tier < int(c.gifts.all().size()); tier++) {
            const GoodsInfo gift = c.gifts.all()[size_t(tier)]->goods()[0];
            const bool isReached = tier < c.reached;
            // Both takes happen within one act, so a reached tier must bring its goods once and an
            // unreached one 0.
            EXPECT_EQ(gains(gift.Type, [&] { c.gifts.take(tier), c.gifts.take(tier); }), isReached ? gift.Num : 0);
            EXPECT_EQ(c.gifts.isTaken(tier), isReached);
        }
        EXPECT_FALSE(c.gifts.anyWaits());
    }
}

// Who spends 150 diamonds a day tops up 30. What he spends on an event's last day may be told too late.
TEST_F(Anniversary, WhoPlaysDailyReachesAllThatCountsTopUps) {
    // Thirteen days make 390, a week 210. Just the last row of each table is compared, so that row
    // has to be the one with the highest need for the check to cover the others.
    constexpr int kADay = 30, kDaysTold = 13;
    for (int day = 0; day < kDaysTold; day++) Party::CheckCharge(kADay);
    EXPECT_TRUE(Party::rebate.isReached(int(Party::rebate.all().size()) - 1));
    EXPECT_LE(presentsOf("TopUps").back()->Need, kADay);
    EXPECT_LE(LoadDatas::LoadData<ActivityInvest>("ConfigData/ActivityInvest", "ActivityInvest").back()->Taget,
              kADay * kDaysTold);
    const Rows<GroupRedPacketData>& packets = DataManager::Instance()->GroupRedPackets;
    EXPECT_LE(packets.back()->chargemin, kADay * 7);
}

TEST_F(Anniversary, ADayThatBeginsWhileTheWindowIsOpenCounts) {
    open(PanelName::AnniversaryCelebration_Window);
    EXPECT_EQ(Party::login.soFar(), 1);
    goTo(begin + TimeSpan::ofDays(1));
    EXPECT_EQ(Party::login.soFar(), 2);
}

TEST_F(Anniversary, TheWheelGivesEachPrizeOnceAndPaysForAllButTheFirst) {
    give({{1, 20000}});
    Party::StartWheel();
    const int barred = wheelRows(4)[0]->Item;
    std::set<int> won;
    for (int turn = 0; turn < 8; turn++) {
        // Copied before the turn, because the returned slot is looked up in the wheel as it stood
        // then.
        const auto ids = Party::Record().CurRewardIDs;
        const int before = held(1), slot = Party::TurnWheel();
        ASSERT_GE(slot, 0);
        auto prize = wheelRow(ids[size_t(slot)]);
        // Goods 1 is both the price and a possible prize, so the two are netted: a prize of 100
        // changes the sum by -200 on a paid turn and by +100 on the free one.
        EXPECT_EQ(held(1) - before, (prize->Item == 1 ? prize->Num : 0) - (turn ? 300 : 0));
        if (!turn) EXPECT_NE(prize->Item, barred);
        won.insert(slot);
        restartParty();
    }
    EXPECT_EQ(won.size(), 8u);
    const int before = held(1);
    EXPECT_EQ(Party::TurnWheel(), -1) << "nothing is left on it";
    EXPECT_EQ(held(1), before);
    // A change costs 200, takes one from the day's six, and fills the empty wheel so that it can
    // be turned again.
    Party::ChangeWheel();
    EXPECT_EQ(std::pair(held(1), Party::Record().leftResetTime), std::pair(before - 200, 5));
    EXPECT_GE(Party::TurnWheel(), 0);

    goTo(game.date + TimeSpan::ofDays(1));  // the page was open at midnight
    const int rich = held(1);
    Party::ChangeWheel();
    EXPECT_EQ(std::pair(held(1), Party::Record().leftResetTime), std::pair(rich, 6)) << "a new wheel was there anyway";
    items->SetItems(1, 0);
    EXPECT_GE(Party::TurnWheel(), 0) << "free again";
    // The free turn may itself have brought goods 1, so the sum is set anew, to one short of the
    // price. A refused turn must leave it untouched.
    items->SetItems(1, 299);
    EXPECT_EQ(Party::TurnWheel(), -1);
    EXPECT_EQ(held(1), 299);
}

TEST_F(Anniversary, AWishComesTrueOnTheNextDay) {
    auto wish = [] {
        Party::AskForWish();
        EXPECT_TRUE(Party::Wish(1));
        EXPECT_FALSE(Party::Wish(0));
        return Party::Record().wishRewardID;
    };
    const int first = wish();
    // Asking too early gives nothing and must not use the wish up: the next day still brings the
    // 20, once for two calls.
    EXPECT_EQ(gains(first, Party::GrantWish), 0);
    goTo(begin + TimeSpan::ofDays(1));
    EXPECT_EQ(gains(first, [] { Party::GrantWish(), Party::GrantWish(); }), 20);

    Party::AskForWish();
    goTo(end - TimeSpan::ofHours(3));
    EXPECT_FALSE(Party::Wish(0)) << "it was yesterday's question";
    EXPECT_EQ(gains(wish(), Party::GrantWish), 0) << "also on the last one";
    EXPECT_FALSE(Party::CanResetWish() || Party::IsChoosing()) << "one a day";
}

TEST_F(Anniversary, AWishWaitsForWhoComesAfterTheParty) {
    DateTime over = end;
    // Day 106 lies one day into a party that runs from day 105 to day 119 after the last end; on
    // day 1 there is none.
    for (int days : {106, 1}) {  // the next party runs, or none does
        // This is 18:00 on the last day but one. The wish falls due while the party is still on,
        // but he doesn't come for it.
        goTo(over - TimeSpan::ofHours(30));
        Party::AskForWish();
        ASSERT_TRUE(Party::Wish(0));
        const int wished = Party::Record().wishRewardID, before = held(wished);
        // Not restartParty, which would set the first party's dates again.
        restart();
        if (days > 1) hold(over + TimeSpan::ofDays(105), over + TimeSpan::ofDays(119));
        goTo(over + TimeSpan::ofDays(days));
        EXPECT_EQ(Party::IsWishLate(), days == 1) << "then its window opens by itself";
        open(AnniversaryCelebration_Window);
        if (days > 1) press("AnniversaryCelebration_Window/Wish");
        EXPECT_EQ(held(wished), before + 20);
        closeRewards();
        over = over + TimeSpan::ofDays(119);
    }
}

TEST_F(Anniversary, ItsWindowStaysRightWhileTheClockIsAsked) {
    open(AnniversaryCelebration_Window);
    TimeDataManager::isServerTime = false;  // as after a computer's sleep
    game.frames(2);
    TimeDataManager::SetNowTime(game.date);
    game.frames(2);
    EXPECT_TRUE(canPress("AnniversaryCelebration_Window", "Take"));
}

// Whoever comes each day and takes all that he can has all of it once, whenever the game is closed in between.
TEST_F(Anniversary, FromItsFirstDayToItsLastNothingIsLostOrGivenTwice) {
    constexpr int kDays = 14, kEnergy = 400, kRich = 100000;
    std::map<int, int> due;
    auto expect = [&](const std::vector<GoodsInfo>& goods) {
        for (auto& one : goods) due[one.Type] += one.Num;
    };
    // Fourteen days of 200 topped up and 400 used make 2800 and 5600, which must reach the last
    // tier of each list.
    for (auto* gifts : {&Party::login, &Party::rebate, &Party::cake})
        for (auto& gift : gifts->all()) expect(gift->goods());
    std::vector<int> before;
    for (int goods = 0; goods < 3000; goods++) before.push_back(held(goods));
    give({{1, kRich}});
    due[1] += kRich;

    for (int day = 0; day < kDays; day++) {
        goTo(begin + TimeSpan::ofHours(day * 24 + 20));
        Party::SetLoginEveryDay();
        Party::CheckCharge(200);
        Party::CheckConsumeEnergy(kEnergy);
        for (auto* gifts : {&Party::login, &Party::rebate, &Party::cake})
            for (int tier = 0; tier < int(gifts->all().size()); tier++) gifts->take(tier), gifts->take(tier);
        restartParty();
        // The day's first turn is free, the other two are paid. A refused turn returns -1, which
        // at() turns into an exception instead of a wrong prize.
        for (int turn = 0; turn < 3; turn++) {
            Party::StartWheel();
            const auto ids = Party::Record().CurRewardIDs;
            auto prize = wheelRow(ids.at(size_t(Party::TurnWheel())));
            due[prize->Item] += prize->Num;
            due[1] -= turn ? Party::kTurnPrice : 0;
        }
        restartParty();
        for (int i = 0; i < 2; i++) Party::GrantWish(), Party::AskForWish();
        Party::Wish(day % 3);
        // Booked today though it comes tomorrow. The last day's wish is fetched by the GrantWish
        // an hour after the end.
        due[Party::Record().wishRewardID] += Party::kWishCount;
        restartParty();
        // Nine tries each: the first pack may give once a day, the third once in the whole party,
        // and from the second nothing is expected.
        for (int pack = 0; pack < 3; pack++)
            for (int i = 0; i < 9; i++) Party::TakePack(pack);
        expect(Bundles::Listed(Party::packs[0].goods));
        if (!day) expect(Bundles::Listed(Party::packs[2].goods));
    }
    EXPECT_FALSE(Party::ShowAnniversaryTips());
    goTo(end + TimeSpan::ofHours(1));
    Party::GrantWish();
    restartParty();
    for (auto [goods, count] : due) EXPECT_EQ(held(goods) - before.at(size_t(goods)), count) << goods;
}

TEST_F(Anniversary, ItsPagesDoWhatTheySay) {
    open(AnniversaryCelebration_Window);
    items->SetItems(3, 100);
    const int gold = held(2);
    press("Day0/Take");
    EXPECT_EQ(held(2), gold + 100000);
    closeRewards();
    // The page is asked to move on before the wheel has stopped, and the button must already name
    // the next turn's price. The later wait lets the prize appear before it is closed.
    press({"Wheel", "Free", "GameWindow/Right"});
    ASSERT_TRUE(findShown("Paid"));
    EXPECT_EQ(findShown("Paid")->below<Label>()->text, "300购买奖券") << "while it still turns";
    game.wait(8);
    closeRewards();
    press({"Cake", "UseEnergy"});
    EXPECT_EQ(std::pair(held(3), Party::cake.soFar()), std::pair(80, 20));
    press({"Wish", "ShowRewardBtn", "Choice0/Choose"});
    EXPECT_GT(Party::Record().wishRewardID, 0);
    press({"Packs", "Pack0/Take"});
    closeRewards();
    EXPECT_FALSE(canPress("Pack1", "Take"));
    press("Pack2/Take");
    closeRewards();
    EXPECT_FALSE(canPress("Pack2", "Take"));
    EXPECT_FALSE(Party::ShowAnniversaryTips()) << "all is taken";
    goTo(end);
    ObjectRef window = Object::find("AnniversaryCelebration_Window");
    EXPECT_FALSE(window->below("Gifts")->active());
    EXPECT_EQ(window->below("PartyLeft")->get<Label>()->text, "活动已结束");
    EXPECT_TRUE(game.errors.empty()) << game.errors[0];
}
