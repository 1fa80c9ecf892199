// Expeditions from an airport: chosen, sent, sped up and fetched, over midnight and restarts.
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/hometown/hometown_data_manager.h"
#include "tests/game/page_fixture.h"

namespace {
using enum HomeBuildingType;

// Plays expeditions through the pages of an airport and checks them against what the data manager
// holds. The constructor gives five heroes and enters the airport; send then presses the page's
// cells to choose heroes and start, and away reads back which tasks run. After a restart enter has
// to be called again to open the page.
struct Expeditions : PageTest {
    The<HometownDataManager> home;

    Expeditions() {
        int id = 5001;
        for (int level : {60, 60, 60, 10, 9}) heroes->RoleActivation(id++, level, 6);
        enter();
    }
    void enter() {
        home->GetHomeBuildingData(指挥塔).SetData(1, 20);
        home->GetHomeBuildingData(第一空港).SetData(4, 12);
        home->curHomeBuilding = 第一空港;
        open(HomeBuildingPanel);
    }
    // On the first expedition that nobody is on; heroes by their places in the list, strongest first
    void send(std::initializer_list<int> chosen) {
        // The running expeditions stand first in the list, so their number is the place of the
        // first idle one.
        press("Tasks/Content/Cell" + textOf(away().size()) + "/startBtn");
        for (int place : chosen) press("HomeSelected_Window/Heroes/Content/Cell" + textOf(place));
        press("HomeSelected_Window/startTask");
    }
    std::vector<AirPortTask> away() {
        return filtered(home->GetAirPortTasks(第一空港), [](auto& task) { return task.isRunning(); });
    }
};
}

TEST_F(Expeditions, HeroesLeaveAndComeBackWithGoodsWheneverThePlayerLooks) {
    send({});
    EXPECT_TRUE(opened(HomeSelected_Window)) << "nobody is chosen";
    // Places 0, 3 and 1 fill the team, 2 is refused, 3 is taken out again, and 2 then fits: 5001,
    // 5002 and 5003 remain.
    for (int place : {0, 3, 1, 2, 3, 2}) press("HomeSelected_Window/Heroes/Content/Cell" + textOf(place));  // no fourth
    EXPECT_EQ(text("HomeSelected_Window", "taskSuccess"), "100%");
    press("HomeSelected_Window/startTask");
    ASSERT_EQ(away().size(), 1u);
    EXPECT_EQ(home->GetUnselectRoles(), (std::vector{5001, 5002, 5003}));
    // A copy, because the restart and the new day rebuild the list it came from.
    const auto left = away()[0];

    restart();
    enter();
    goTo(game.date + TimeSpan::ofDays(1));  // the airport has other expeditions now, and this one
    ASSERT_EQ(away().size(), 1u);
    EXPECT_EQ(away()[0].startTime, left.startTime);
    press("Tasks/Content/Cell0/rewardBtn");
    // At least, because the player may hold some of these goods already.
    for (size_t i = 0; i < left.constantIds.size(); i++) EXPECT_GE(held(left.constantIds[i]), left.constantNums[i]);
    EXPECT_FALSE(left.constantIds.empty());
    EXPECT_TRUE(home->GetUnselectRoles().empty());
    closeRewards();
    EXPECT_TRUE(away().empty());
    EXPECT_TRUE(home->GetAirPortTask(第一空港, left.id)->done);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Expeditions, AnAirportSendsNoMoreThanItCanAndKeepsThemWhenItDrawsAnew) {
    items->AddItems(AllItems::钻石, 100);
    const int diamonds = held(AllItems::钻石);
    send({0});
    send({0, 1});  // the first hero is away, and covered
    EXPECT_EQ(home->GetUnselectRoles(), (std::vector{5001, 5002}));
    press("Tasks/Content/Cell2/startBtn");
    EXPECT_FALSE(opened(HomeSelected_Window)) << "no ship is left";
    // A paid refresh costs 30 diamonds; the ids of the expeditions under way have to stay the
    // same, in the same order.
    const auto before = mapped(away(), [](auto& task) { return task.id; });
    press("HomeBuildingPanel/btnRefresh");
    EXPECT_EQ(held(AllItems::钻石), diamonds - 30);
    EXPECT_EQ(mapped(away(), [](auto& task) { return task.id; }), before);
}
