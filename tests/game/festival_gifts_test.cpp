// What festivals give for top-ups, luck and diamonds.
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/events/festival_center.h"
#include "game/events/half_skins.h"
#include "game/events/red_package.h"
#include "game/events/scissors_windows.h"
#include "game/events/sunzhuohong_box.h"
#include "game/events/top_up_gifts.h"
#include "game/items/backpack_manager.h"
#include "game/items/gift_data.h"
#include "game/items/gift_data_manager.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/shop_events/top_ups.h"
#include "tests/game/page_fixture.h"

namespace {
// Puts one festival on, opens its center and finds its pages. Tests hold a festival again after a
// restart and then open the tab anew before they use a page.
struct FestivalGifts : PageTest {
    using Center = FestivalActivity_CenterManager;
    // Takes all six away first, so that just the named one can run. A failed ASSERT leaves only
    // this method, and the test goes on without a festival.
    void hold(const std::string& festival) {
        for (const char* all : {"FestivalWinter", "FestivalSpring", "FestivalMay", "FestivalDragonBoat",
                                "FestivalSummer", "FestivalHarvest"})
            QBaseData::serverDynamicData->erase(all);
        EventWindow::openNow(festival, 14);
        ASSERT_TRUE(Center::HaveActivity());
        // Begins the festival's record; asking HaveActivity alone stores nothing.
        Center::GetActivityTime();
    }
    // Hidden first, so that the window opens afresh even if an earlier step left it open.
    void openCenter() {
        ui()->HidePanel(FestivalCenter_Window);
        open(FestivalCenter_Window);
    }
    // The tab's object is named after the page's type with "Tab" behind it, so renaming either
    // breaks the press.
    template <class Page>
    Ref<Page> openTab() {
        openCenter();
        press(std::string("FestivalCenter_Window/") + typeOf<Page>().name + "Tab");
        return page<Page>();
    }
    // The window must exist. A page that isn't below it comes back empty, which tests use to see
    // that a festival doesn't offer it.
    template <class Page>
    Ref<Page> page() {
        return Object::find("FestivalCenter_Window")->below<Page>();
    }
};
}

TEST_F(FestivalGifts, TopUpsBringTheGiftsOfTheirTotalAndOfTheirDaysOnce) {
    // Must not count: the total is still 0 once the festival is held.
    countTopUp(7);  // between two festivals
    hold("FestivalDragonBoat");
    const DateTime first = game.date;
    const auto step = [](int tier) { return FestivalActivity_Charge::ActivityInvestDatas->at(size_t(tier)); };
    EXPECT_EQ(FestivalActivity_Charge::TotalPay(), 0);
    EXPECT_EQ(FestivalActivity_ConCharge::days(), 0);

    openTab<FestivalActivity_Charge>();
    // One below the target, so the claim has to be refused; the next top-up of 1 reaches it
    // exactly.
    countTopUp(step(0)->Taget - 1);
    page<FestivalActivity_Charge>()->BtnOfGetAward(0);
    EXPECT_EQ(held(step(0)->Award[0]), 0) << "one is missing";
    countTopUp(1);
    EXPECT_TRUE(FestivalActivity_Charge::CanShowRedpoint());
    game.wait(1);  // the page looks once a second
    press("FestivalCenter_Window/Tier0/getButton");
    closeRewards();
    restart();
    hold("FestivalDragonBoat");
    openTab<FestivalActivity_Charge>();
    // Claims once more after the restart. The amounts below would be doubled if the first claim
    // hadn't been saved.
    page<FestivalActivity_Charge>()->BtnOfGetAward(0);
    for (size_t i = 0; i < step(0)->Award.size(); i++) EXPECT_EQ(held(step(0)->Award[i]), step(0)->Number[i]);
    EXPECT_FALSE(FestivalActivity_Charge::CanShowRedpoint());

    EXPECT_EQ(FestivalActivity_ConCharge::days(), 1) << "two top-ups on a day";
    goTo(first + TimeSpan::ofDays(3));
    countTopUp(1);
    EXPECT_EQ(FestivalActivity_ConCharge::days(), 2) << "they needn't follow each other";
    openTab<FestivalActivity_ConCharge>();
    const auto gifts = LoadDatas::LoadData<ActivityContinu>("ConfigData/ActivityContinu", "ActivityContinu");
    // Top-ups came on two different days, so gifts for one and two days are given and the others
    // refused. Each is tried twice, and the difference to the amount held before must show it
    // once.
    for (int day = 0; day < 5; day++) {
        const ActivityContinu& gift = *gifts.at(size_t(day));
        const int before = held(gift.Award);
        page<FestivalActivity_ConCharge>()->BtnOfGetAward(day);
        page<FestivalActivity_ConCharge>()->BtnOfGetAward(day);
        EXPECT_EQ(held(gift.Award) - before, gift.Taget <= 2 ? gift.Number : 0) << gift.Taget << " days";
        closeRewards();
    }

    // Exactly the end, so these 500 are left out. The total stays at Taget - 1, then 1, then 1
    // again three days later, which makes Taget + 1.
    goTo(first + TimeSpan::ofDays(14));
    countTopUp(500);  // the end is excluded
    EXPECT_EQ(FestivalActivity_Charge::TotalPay(), step(0)->Taget + 1);
    hold("FestivalSummer");
    EXPECT_EQ(FestivalActivity_Charge::TotalPay(), 0);
    EXPECT_EQ(FestivalActivity_ConCharge::days(), 0);
}

TEST_F(FestivalGifts, ATopUpThatIsToldBeforeTheTimeWaitsForIt) {
    hold("FestivalDragonBoat");
    // The same sum is told twice, first while the server's time is unknown. The total must be 30:
    // neither lost by the first call nor doubled to 60 by the second.
    for (bool isKnown : {false, true}) {
        TimeDataManager::isServerTime = isKnown;
        HeartBeatManager::OnCheckHeartCallBack(R"({"status":1,"data":{"pay_sum":"30"}})");
    }
    EXPECT_EQ(FestivalActivity_Charge::TotalPay(), 30);
    // Only what exceeds the highest sum so far counts: 36 adds 6 to the 30. Adding every rise
    // would give 30 + 20 + 6 = 56.
    for (const char* sum : {"10", "30", "36"})  // a total that falls and comes back is no top-up
        PlayerDataManager::Instance()->SaveTotalPay(sum, true);
    EXPECT_EQ(FestivalActivity_Charge::TotalPay(), 36);
}

TEST_F(FestivalGifts, AnOpenWindowFollowsTheFestivals) {
    hold("FestivalDragonBoat");
    openTab<FestivalActivity_RedPackage>();
    // Looks the page up at each call, as the window may change its pages in between.
    const auto isNextPromised = [this] {
        return page<FestivalActivity_RedPackage>()->object()->below("remainTime")->active();
    };
    EXPECT_TRUE(isNextPromised());
    // On the last day the festival still runs but has no tomorrow, so the promise of a next packet
    // must go.
    goTo(Center::endTime() - TimeSpan::ofHours(1));
    EXPECT_FALSE(isNextPromised()) << "none comes after the last day";
    goTo(game.date + TimeSpan::ofDays(14));
    EXPECT_FALSE(page<FestivalActivity_RedPackage>()) << "nothing is given after the end";
    hold("FestivalSummer");
    // The window isn't opened again here: it has to bring the new festival's pages by itself.
    game.frames(3);
    EXPECT_TRUE(page<SummerActivity_HalfSkinPurchase>());
}

TEST_F(FestivalGifts, TheTownShowsAFestivalWhileItRuns) {
    // The begin lies ahead, so the span is written out below instead of being opened from now.
    const DateTime begin = game.date.midnight() + TimeSpan::ofDays(1), end = begin + TimeSpan::ofDays(14);
    QBaseData::serverDynamicData->clear();
    QBaseData::serverDynamicData["FestivalMay"] = begin.text() + "/" + end.text();
    ui()->OpenPanel(MainPanel);
    // Both borders are met exactly: the festival shows from its first moment and is gone at its
    // last.
    for (auto [now, runs] : {std::pair{game.date, false}, {begin, true}, {end, false}}) {
        goTo(now);
        game.wait(6);
        EXPECT_EQ(Object::find("MainPanel")->below("Festival")->shown(), runs) << now.text();
    }
}

TEST_F(FestivalGifts, OneRedPacketADayOfThoseThatHisLevelOpens) {
    hold("FestivalDragonBoat");
    openTab<FestivalActivity_RedPackage>();
    const int diamonds = held(AllItems::钻石);
    auto packets = page<FestivalActivity_RedPackage>();
    // Refused for the level, and it must not use up the day's packet: the one after it still pays.
    packets->OpenRed(2);
    EXPECT_EQ(held(AllItems::钻石), diamonds) << "it takes a higher level";
    Random::script({66}, {});  // the upper end can come
    press("FestivalCenter_Window/Packet0/receiveBtn");
    // The day's packet is gone, so the diamonds rise by 66 once.
    packets->OpenRed(0);
    EXPECT_EQ(held(AllItems::钻石), diamonds + 66);
    EXPECT_FALSE(FestivalActivity_RedPackage::CanShowRedpoint());
    restart();
    hold("FestivalDragonBoat");
    EXPECT_FALSE(FestivalActivity_RedPackage::CanShowRedpoint());
    goTo(game.date + TimeSpan::ofDays(1));
    EXPECT_TRUE(FestivalActivity_RedPackage::CanShowRedpoint());
}

TEST_F(FestivalGifts, TwoSkinsAreSoldAtHalfTheirPrice) {
    hold("FestivalSummer");
    auto skins = openTab<SummerActivity_HalfSkinPurchase>();
    const auto owned = [&](int place) { return heroes->FindSkin(skins->DiscountSkinID.at(size_t(place)))->isOwn; };
    // With the heroes owned, BuySkin needs no answer in the tips window.
    for (int skin : skins->DiscountSkinID)  // else each is asked for
        heroes->RoleActivation(heroes->FindRoleInRolelist(skin)->heroID(), 1, 1);
    // One less than the 500 that the first skin costs at half price.
    items->SetItems(AllItems::钻石, 499);
    skins->BuySkin(0);
    EXPECT_FALSE(owned(0)) << "a diamond is missing";
    heroes->BuySkin(skins->DiscountSkinID[1]);  // this one doesn't count
    items->SetItems(AllItems::钻石, 2000);
    // Place 1 is owned already and takes no sale. Place 0 sells for 500 and its repeat for
    // nothing, place 3 sells for 375, and place 4 would be a third sale. So 2000 - 875 = 1125 are
    // left.
    for (int place : {1, 0, 0, 3, 4}) skins->BuySkin(place);
    EXPECT_TRUE(owned(0) && owned(3));
    EXPECT_FALSE(owned(4));
    EXPECT_EQ(held(AllItems::钻石), 2000 - 500 - 375);
    restart();
    EXPECT_EQ(MPlayerPrefs::GetString("summerVa"), "2,5121_5123");
}

TEST_F(FestivalGifts, TheFalconsBoxComesOnceAndOpensAHundredDays) {
    hold("FestivalMay");
    openTab<SunzhuohongBox>();
    for (int i = 0; i < 2; i++) page<SunzhuohongBox>()->BtnOfBuyBox();
    EXPECT_EQ(GiftDataManager::Instance()->GiftList.size(), 1u);
    restart();
    goTo(game.date + TimeSpan::ofDays(40));
    // Of the hundred days forty have passed, counted over a restart.
    EXPECT_EQ(BackpackManager::GetSunZHRemainTimes(), 60);
    // A later festival offers the box again, but who has it gets no second one.
    hold("FestivalMay");
    openTab<SunzhuohongBox>();
    page<SunzhuohongBox>()->BtnOfBuyBox();
    EXPECT_EQ(GiftDataManager::Instance()->GiftList.size(), 1u);
}

TEST_F(FestivalGifts, ScissorsAreSoldToWhoLacksThem) {
    items->SetItems(AllItems::钻石, 500);
    int told = 0;
    ui()->OpenPanel(MainPanel);
    // Three are asked for with 500 diamonds. At 200 each they cost 600, so the purchase is
    // refused, yet the callback runs.
    NoEnoughXJDWindow::OnShow(AllItems::小剪刀, 3, Action<>([&] { told++; }));
    ui()->OpenPanel(NoEnoughXJD_Window);
    press("NoEnoughXJD_Window/GoBuy");
    press("BuyXiaoJianDao_Window/Sure");
    EXPECT_EQ(held(AllItems::小剪刀), 0);
    EXPECT_EQ(told, 1) << "also when there were too few diamonds";
    // One fewer makes two for 400, which leaves 100.
    BuyXiaoJianDaoWindow::Instance()->BtnOfAddBuy(-1);
    BuyXiaoJianDaoWindow::Instance()->BtnOfSureBuy();
    EXPECT_EQ(held(AllItems::小剪刀), 2);
    EXPECT_EQ(held(AllItems::钻石), 100);
    // Takes off more than there is, so nothing remains to buy. The callback stays at two calls,
    // one for the refusal and one for the purchase.
    BuyXiaoJianDaoWindow::Instance()->BtnOfAddBuy(-10);
    BuyXiaoJianDaoWindow::Instance()->BtnOfSureBuy();
    EXPECT_EQ(told, 2) << "there was nothing to buy";
}
