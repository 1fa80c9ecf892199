// Whoever comes on each day of a festival and takes all that he can has all of it once, whenever the game is closed in
// between.
#include "game/events/daily_wish.h"
#include "game/events/diamond_rotary.h"
#include "game/events/festival_center.h"
#include "game/events/half_skins.h"
#include "game/events/key_boxes.h"
#include "game/events/lucky_draw.h"
#include "game/events/new_year_diamond_return_manager.h"
#include "game/events/new_year_lucky_bag.h"
#include "game/events/red_package.h"
#include "game/events/sock_wishes.h"
#include "game/events/sunzhuohong_box.h"
#include "game/events/top_up_gifts.h"
#include "game/events/wheel_draw.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/items/reward_window.h"
#include "game/shop_events/lottery_data.h"
#include "game/shop_events/top_ups.h"
#include "game/ui/tab_pages.h"
#include "game/ui/tips_window.h"
#include "tests/game/page_fixture.h"

namespace {
// Keeps a ledger of the goods the player should own and holds it against what he does own. On each
// visit every tab of the center is opened, and its page's method tries everything twice but books
// in the ledger only what may be given once. The counters tell which tries should succeed, so a
// method that gives, pays or draws must keep them in step with the game.
struct FestivalDays : PageTest {
    using Center = FestivalActivity_CenterManager;
    using Draws = LuckyDrawActivityDataManager;
    static constexpr int kDays = 14, kTopUp = 30, kGoods = 5000;

    // Amounts carry over from one festival to the next. A missing entry counts as zero, so goods
    // that were never booked are expected to be absent.
    std::map<int, int> all;    // that the player must have by now
    int day = 0;               // of the festival
    bool isFirstVisit = true;  // of this day
    int spentInWeek = 0, turns = 0, draws = 0;

    int& due(GoodsId goods) { return all[goods]; }
    // A gift box that lies unopened in GiftList counts as one piece of the goods with its ID,
    // besides those held directly.
    int owned(GoodsId goods) {
        auto& boxes = GiftDataManager::Instance()->GiftList;
        return held(goods) + int(std::ranges::count(boxes, int(goods), [](auto& box) { return box->ID; }));
    }
    // Diamonds spent on days 0 to 6 are also summed for takeBack. A cost booked past this method
    // would make the return expected on day 7 too small.
    void spend(int diamonds) {
        due(AllItems::钻石) -= diamonds;
        if (day < 7) spentInWeek += diamonds;
    }
    // The lower end is excluded, so that a target is passed just once: 30 is passed going from 0
    // to 30, but no longer going from 30 to 60.
    bool passes(int target, int before, int now) { return before < target && target <= now; }
    template <class Page>
    Ref<Page> page() {
        return Object::find("FestivalCenter_Window")->below<Page>();
    }

    // ---- A visit to each page: all is tried twice.

    void openPresents() { openWith(AllItems::金钥匙); }
    void cutBags() { openWith(AllItems::小剪刀); }
    // The ten tools aren't booked: they are added and used up here, so any left over would show in
    // compare. What the boxes bring is read from the reward window.
    void openWith(AllItems tool) {
        closeRewards();
        items->AddItems(tool, 10);
        for (int i = 0; i < 2; i++) page<KeyBoxPage>()->ButtonOfLottery(10);
        game.wait(1);
        // Ten and not twenty, as the second press finds no tools left.
        EXPECT_EQ(GetGoodsWindowManager::GoodsList->size(), 10u);
        for (auto& prize : *GetGoodsWindowManager::GoodsList) due(prize.Type) += prize.Num;
    }
    // A top-up of 30 is counted before each day's first visit, so the total follows from the day
    // alone: 30 on day 0, 420 on day 13.
    void takeTotals() {
        const int total = (day + 1) * kTopUp;
        for (int tier = 0; tier < 5; tier++) {
            for (int i = 0; i < 2; i++) page<FestivalActivity_Charge>()->BtnOfGetAward(tier);
            const ActivityInvest& gift = *FestivalActivity_Charge::ActivityInvestDatas->at(size_t(tier));
            // On day 1 the total goes from 30 to 60, so only targets from 31 to 60 are due. Lower
            // ones were taken before and higher ones must still refuse.
            if (!isFirstVisit || !passes(gift.Taget, total - kTopUp, total)) continue;
            for (size_t i = 0; i < gift.Award.size(); i++) due(gift.Award[i]) += gift.Number[i];
        }
    }
    void takeDays() {
        for (int tier = 0; tier < 5; tier++)
            for (int i = 0; i < 2; i++) page<FestivalActivity_ConCharge>()->BtnOfGetAward(tier);
        // With one top-up a day, day 2 is the third such day and brings the gift whose Taget is 3.
        for (auto& gift : LoadDatas::LoadData<ActivityContinu>("ConfigData/ActivityContinu", "ActivityContinu"))
            if (isFirstVisit && gift->Taget == day + 1) due(gift->Award) += gift->Number;
    }
    // The limit holds for the whole festival and not for a day, so a second visit on the same day
    // turns on. Past kTurns a negative sector comes back and nothing is paid.
    void turnForDiamonds() {
        for (int i = 0; i < 2; i++) {
            const auto won = DiamondRotary::turn();
            EXPECT_EQ(won.sector >= 0, turns < DiamondRotary::kTurns);
            if (won.sector < 0) continue;
            // Each turn has its own price, found by how many turns came before it.
            spend(DiamondRotary::consumeDiamondArray.at(size_t(turns++)));
            due(AllItems::钻石) += won.diamonds;
        }
    }
    void openPacket() {
        const int count = 20 + day;
        // The number is scripted so that the amount is known. On a later visit of the day no
        // packet may open, so none is scripted.
        if (isFirstVisit) Random::script({count}, {});
        for (int packet : {0, 0, 1, 2}) page<FestivalActivity_RedPackage>()->OpenRed(packet);
        if (isFirstVisit) due(AllItems::钻石) += count;
    }
    void takeFalconsBox() {
        for (int i = 0; i < 2; i++) page<SunzhuohongBox>()->BtnOfBuyBox();
        // Set and not added: the box comes once over all the festivals, however many of them offer
        // it.
        due(AllItems::隼濯泓箱子) = 1;
    }
    void fillSock() {
        for (int i = 0; i < 2; i++) EXPECT_EQ(NewYearWishManager::wishes.wish(), isFirstVisit && !i);
        for (int i = 0; i < 2; i++) EXPECT_EQ(SockWishes::exchange(int(AllItems::金币), 8000, 1), isFirstVisit && !i);
        if (isFirstVisit) due(AllItems::金币) += 8000;
    }
    // On day 7, the eighth, a fifth of the first week's diamonds comes back, rounded down. The 100
    // spent here on each visit make 800 in that week, as day 3 is visited twice, and so add 160.
    void takeBack() {
        for (int i = 0; i < 2; i++) NewYearDiamondReturnManager::take();
        if (isFirstVisit && day == 7) due(AllItems::钻石) += spentInWeek / 5;
        EXPECT_TRUE(items->UseItem(AllItems::钻石, 100));
        spend(100);
    }
    void openBlessedBags() {
        using Bags = NewYearLuckyBagManager;
        for (auto kind : {Bags::Kind::Special, Bags::Kind::Normal, Bags::Kind::Normal}) {
            const auto given = Bags::open(kind, Action<>([] {}));
            // An empty list means that the bag was refused, and then no price may be taken.
            if (!given.empty()) due(AllItems::福气值) -= Bags::priceOf(kind);
            for (auto& prize : given) due(prize.Type) += prize.Num;
        }
    }
    void buySkins() {
        for (int place : {0, 0, 1, 2, 3}) {
            page<SummerActivity_HalfSkinPurchase>()->BuySkin(place);
            TipsWindow::Instance()->BtnSure(true);  // also without their heroes
        }
        // Just two purchases are expected, on the first day. The repeated place and those past the
        // second sale must cost nothing.
        if (isFirstVisit && !day) spend(500 + 500);
    }
    void turnForWishes() {
        for (int i = 0; i < 2; i++) {
            // Read before the draw, so that the index it returns is looked up in the wheel that
            // was turned.
            const auto ids = DailyWish::wheel().rewardsID;
            const Shared<PrizeWheelData> prize = wheelRow(ids.at(size_t(DailyWish::draw({}))));
            due(prize->Item) += prize->Num;
            // The day's first turn is free: a first visit pays for one turn, a second visit for
            // two.
            if (!isFirstVisit || i) spend(DailyWish::kTurn);
        }
    }
    void drawWithKeys() {
        items->AddItems(AllItems::星穹钥匙, 10);
        for (int i = 0; i < 2; i++)
            for (int place : Draws::LuckyDraw(10, Action<>([] {}))) {
                const Draw& prize = *Draws::DrawDatas().at(size_t(place));
                due(prize.Item) += prize.ItemNum;
            }
        // Only ten count, since the second call has no keys left.
        draws += 10;
        for (int i = 0; i < int(Draws::DrawWeekDatas().size()); i++) {
            const DrawWeek& target = *Draws::DrawWeekDatas()[size_t(i)];
            // A target of 45 would be reached by the draws that lead from 40 to 50. Its second
            // claim is refused at once.
            const bool isReached = passes(target.Target, draws - 10, draws);
            EXPECT_EQ(Draws::GetTargetReward(i), isReached);
            EXPECT_FALSE(Draws::GetTargetReward(i));
            for (size_t k = 0; isReached && k < target.Item.size(); k++) due(target.Item[k]) += target.ItemNum[k];
        }
    }

    void visit() {
        // An activity whose panel has no entry here makes at() throw, so a new page needs its
        // method in this table.
        static const std::map<std::string, void (FestivalDays::*)()> pages{
            {"FestivalActivity_OpenBox", &FestivalDays::openPresents},
            {"FestivalActivity_Charge", &FestivalDays::takeTotals},
            {"FestivalActivity_DiamondRotary", &FestivalDays::turnForDiamonds},
            {"FestivalActivity_ConCharge", &FestivalDays::takeDays},
            {"FestivalActivity_RedPackage", &FestivalDays::openPacket},
            {"SunzhuohongBox", &FestivalDays::takeFalconsBox},
            {"NewYearWish", &FestivalDays::fillSock},
            {"NewYearDiamondReturn", &FestivalDays::takeBack},
            {"NewYearLuckyBag", &FestivalDays::cutBags},
            {"NewYearBlessings", &FestivalDays::openBlessedBags},
            {"SummerActivity_HalfSkinPurchase", &FestivalDays::buySkins},
            {"FestivalActivity_DailyWish", &FestivalDays::turnForWishes},
            {"LuckyDrawActivity", &FestivalDays::drawWithKeys},
        };
        open(HerosPanel);
        open(FestivalCenter_Window);
        if (isFirstVisit) due(AllItems::福气值) += 4;  // for who comes to town
        auto tabs = Object::find("FestivalCenter_Window")->below<TabPages>();
        const auto activities = LoadDatas::LoadData<Activity>("ConfigData/Activity", "Activity");
        const auto offered = Center::CurFestival()->Activities;
        for (size_t i = 0; i < offered.size(); i++) {
            tabs->choose(int(i));
            game.frames();
            (this->*pages.at(rowOf(activities, offered[i], &Activity::ID)->PanelName))();
        }
        closeRewards();
        // Only after the last page, because the methods above ask for it.
        isFirstVisit = false;
    }
    void compare(const std::string& when) {
        // Every number below kGoods is compared, so a gift that nobody booked is found too.
        for (int goods = 0; goods < kGoods; goods++)
            if (goods != int(AllItems::体力)) EXPECT_EQ(owned(goods), due(goods)) << goods << " in " << when;
    }
};
}

TEST_F(FestivalDays, BringEverythingOnce) {
    DateTime begin(2024, 4, 1);
    items->AddItems(AllItems::钻石, 500000);
    // The ledger starts from what the loaded player owns, including the diamonds just added.
    for (int goods = 0; goods < kGoods; goods++) due(goods) = owned(goods);
    for (const char* festival : {"FestivalWinter", "FestivalSpring", "FestivalMay", "FestivalDragonBoat",
                                 "FestivalSummer", "FestivalHarvest"}) {
        // Needed again after a restart, with the same span: another span would count as a new
        // festival and forget what was taken.
        auto hold = [&] {
            QBaseData::serverDynamicData->clear();
            holdEvent(festival, begin.text() + "/" + (begin + TimeSpan::ofDays(kDays)).text());
        };
        hold();
        spentInWeek = turns = draws = 0;
        // Stops at the first day that fails, since the ledger would stay wrong on all later ones.
        for (day = 0; day < kDays && !HasFailure(); day++) {
            goTo(begin + TimeSpan::ofHours(day * 24 + 20));
            game.wait(6);  // what is counted by the day begins anew
            isFirstVisit = true;
            countTopUp(kTopUp);
            visit();
            // Days 3, 8 and 13 are visited again after a restart, with isFirstVisit still false,
            // so whatever is given once must have been saved.
            if (day % 5 == 3) {
                restart();
                hold();
                visit();
            }
            compare(festival + (" on day " + std::to_string(day + 1)));
        }
        // Leaves two days without a festival: the first runs from April 1 to 15, the second begins
        // on April 17.
        begin = begin + TimeSpan::ofDays(kDays + 2);
    }
}
