// The pages beside the hometown's buildings, pressed by a player.
#include "engine/base/text.h"
#include "game/hometown/hometown_data_manager.h"
#include "tests/game/page_fixture.h"

namespace {
using enum HomeBuildingType;

// Plays the pages of the hometown's buildings as a player would: a test enters the page of one
// building, presses its buttons and lets the clock run, then compares goods, fuel and levels with
// the tables. SetUp hands out plenty of the goods that raising costs, so a test that is about
// other goods adds them itself. Waits are in seconds here, while the tables give minutes for
// buildings.
struct HomePages : PageTest {
    The<HometownDataManager> home;

    void SetUp() override {
        PageTest::SetUp();
        for (int goods : {2, 65, 66, 69, 71, 75}) items->AddItems(goods, 1000000);
    }
    // The building is chosen before the page opens, since the page shows the current one.
    void enter(PanelName page, HomeBuildingType building) {
        home->curHomeBuilding = building;
        open(page);
    }
    void pass(int seconds) { goTo(TimeDataManager::NowTime() + TimeSpan::ofSeconds(seconds)); }
    int level(HomeBuildingType building) { return home->GetHomeBuildingData(building).level; }
};
}

TEST_F(HomePages, ABuildingIsRaisedInTimeSpedUpAndRemade) {
    home->GetHomeBuildingData(指挥塔).SetData(1, 8);
    enter(HomeCameraNearPanel, 指挥塔);
    const auto step = HometownDataManager::GetBuildingLevel(指挥塔, 9);
    const int gold = held(2);
    EXPECT_FALSE(canPress("HomeCameraNearPanel", "remake"));
    press({"HomeCameraNearPanel/levelup", "HomeAdvance_Window/lvlBtn"});
    EXPECT_FALSE(opened(HomeAdvance_Window));
    // The price is taken at the start; the level comes only when the time is over.
    EXPECT_EQ(held(2), gold - step->Price);
    EXPECT_EQ(level(指挥塔), 8);
    pass(step->Time * 60);
    EXPECT_EQ(level(指挥塔), 9);

    press({"HomeCameraNearPanel/levelup", "HomeAdvance_Window/lvlBtn"});
    items->AddItems(64, 9);  // one of them is enough
    press({"HomeCameraNearPanel/speedUp", "HomeSpeedUp_Window/btnOk"});
    EXPECT_EQ(held(64), 8);
    EXPECT_EQ(level(指挥塔), 10);
    game.wait(1);  // it counts up

    // Level 10 can't be raised further until the building is remade. Afterwards the grade reads
    // 10/20, so the level stays and its limit grows.
    EXPECT_FALSE(canPress("HomeCameraNearPanel", "levelup"));
    press({"HomeCameraNearPanel/remake", "HomeAdvance_Window/remakeBtn"});
    pass(HometownDataManager::GetBuildingBreak(指挥塔, 1)->Time * 60);
    EXPECT_EQ(text("HomeCameraNearPanel", "buildGrade"), "10/20");
    EXPECT_TRUE(canPress("HomeCameraNearPanel", "levelup"));
}

TEST_F(HomePages, NothingIsPaidForAWaitThatHasJustEnded) {
    home->GetHomeBuildingData(指挥塔).SetData(1, 8);
    items->AddItems(62, 5);
    enter(HomeCameraNearPanel, 指挥塔);
    press({"HomeCameraNearPanel/levelup", "HomeAdvance_Window/lvlBtn", "HomeCameraNearPanel/speedUp"});
    // The window was opened while the work still ran and stays open past its end, so its button
    // has to refuse by itself.
    pass(HometownDataManager::GetBuildingLevel(指挥塔, 9)->Time * 60);
    EXPECT_FALSE(tap("HomeSpeedUp_Window/btnOk"));
    EXPECT_EQ(held(62), 5);
    EXPECT_EQ(level(指挥塔), 9);
}

TEST_F(HomePages, TheTowerGivesWhatItHasMadeInADay) {
    enter(HomeCameraNearPanel, 指挥塔);
    press({"HomeCameraNearPanel/access", "HomeBuildingPanel/Exit", "HomeCameraNearPanel/access"});
    pass(24 * 3600);
    press("HomeBuildingPanel/Collect");
    EXPECT_TRUE(Object::find("Flying"));
    game.wait(2);
    EXPECT_FALSE(Object::find("Flying"));
    // After a day the pool is at its limit, property 1 of the tower, so that is what arrives and
    // not 24 hours of output.
    EXPECT_EQ(home->TotalFuel(), int(home->GetHomeBuildingData(指挥塔).GetPropety(1)));
    EXPECT_FALSE(canPress("HomeBuildingPanel", "Collect"));
    EXPECT_TRUE(home->CheckCCRewardFilled());
    press("HomeBuildingPanel/btnReward");
    closeRewards();
    EXPECT_FALSE(canPress("HomeBuildingPanel", "btnReward"));
}

TEST_F(HomePages, TheFurnaceNeedsItsFuelAndGivesDiamonds) {
    const int price = home->GetSFUseFuel(1), diamonds = held(1);
    home->SetTotalFuel(price - 1);
    enter(HomeBuildingPanel, 火花熔炉);
    press("HomeBuildingPanel/btnStart");
    EXPECT_EQ(home->TotalFuel(), price - 1);
    // SetTotalFuel adds to what is there: price - 1 and 1 make the price, and the start uses all
    // of it.
    home->SetTotalFuel(1);
    press("HomeBuildingPanel/btnStart");
    EXPECT_EQ(home->TotalFuel(), 0);
    EXPECT_FALSE(tap("HomeBuildingPanel/btnStart"));
    pass(int(home->GetHomeBuildingData(火花熔炉).GetPropety(0)) * 60);
    press("HomeBuildingPanel/btnReward");
    EXPECT_GT(held(1), diamonds);
    closeRewards();
    EXPECT_TRUE(canPress("HomeBuildingPanel", "btnStart"));
}

TEST_F(HomePages, ACoreBoxIsFilledOpenedAndFilledAgain) {
    const int open = int(home->GetHomeBuildingData(核心舱).GetPropety(0));
    home->SetTotalFuel(1000);
    enter(HomeBuildingPanel, 核心舱);
    // The first box beyond those the level opens.
    EXPECT_FALSE(tap("HomeBuildingPanel/Box" + textOf(open + 1) + "/startBtn"));
    press("HomeBuildingPanel/Box1/startBtn");
    EXPECT_EQ(home->TotalFuel(), 1000 - HometownDataManager::GetBuildCores()[0]->Power);
    EXPECT_FALSE(tap("HomeBuildingPanel/Box1/endBtn"));
    pass(home->boxTime(1));
    press("HomeBuildingPanel/Box1/endBtn");
    EXPECT_TRUE(opened(ReceiveReward_Window));
    closeRewards();
    EXPECT_TRUE(tap("HomeBuildingPanel/Box1/startBtn"));
}

TEST_F(HomePages, ANewcomerRaisesHisTowerAndSendsAShipOnHisFirstVisit) {
    // Takes back what SetUp gave except goods 2, so the first steps must be possible with what a
    // newcomer has.
    for (int goods : {65, 66, 69, 71, 75}) items->AddItems(goods, -held(goods));
    heroes->RoleActivation(5001, 1, 1);
    enter(HomeCameraNearPanel, 指挥塔);
    EXPECT_TRUE(home->isLocked(第一空港));
    press({"HomeCameraNearPanel/levelup", "HomeAdvance_Window/lvlBtn"});
    // The first level must take no more than a minute, and it unlocks the airport.
    pass(60);
    enter(HomeBuildingPanel, 第一空港);
    EXPECT_FALSE(home->isLocked(第一空港));
    press(
        {"Tasks/Content/Cell0/startBtn", "HomeSelected_Window/Heroes/Content/Cell0", "HomeSelected_Window/startTask"});
    EXPECT_EQ(home->GetUnselectRoles().size(), 1u);
}
