// Runs for a stake: won, lost and used up, over a restart and into the next day.
#include "game/modes/infinity_challenge.h"
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/items/items_manager.h"
#include "game/modes/battle_town_data.h"
#include "game/stages/map_data.h"
#include "game/stages/victories.h"
#include "tests/game/fight_fixture.h"

namespace {
using Challenge = UniverseChaseOrdersManager;

// Plays runs through the real panels. choose() taps a table, fight() also starts the run and waits
// until it is on, and win() or lose() ends it and goes home, ready for the next choice.
struct InfinityTest : FightTest {
    The<ItemsManager> items;

    static std::string saved() { return SaveDataManager::GetGameArchiveDic(Challenge::SAVE_UCOM_DATA); }
    void choose(int table) {
        UIManagerBase::Instances()->OpenPanel(UniverseChaseOrdersPanel);
        game.play("wait .5; tap Table" + textOf(table) + "; wait .5");
    }
    void fight(int table) {
        choose(table);
        game.play("tap UniverseChaseOrdersHeroPanel/Start; tap UniverseChaseOrdersHeroPanel/Start");
        untilItIsOn();
    }
    Victory win() {
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        // Copied before goHome leaves the fight, so the result can still be read afterwards.
        const Victory won = *Play::now->victory;
        goHome("SuccessPanel");
        return won;
    }
    void lose() {
        Levels::Instance()->OpenFailPanel(GameType::Normal);
        goHome("NormalFailPanel");
    }
};
}

TEST_F(InfinityTest, RunsCostTheirStakeHoweverTheyEnd) {
    // Adds the difference, so that he holds exactly 10000. Table 0 takes its stake of 5000 at the
    // start, and a victory pays its drop on top of the remaining 5000.
    items->AddItems(2, 10000 - items->GetItems(2));
    fight(0);
    EXPECT_EQ(Challenge::GetUsedRoleId().size(), 1u);
    EXPECT_EQ(items->GetItems(2), 5000);
    const Victory first = win();
    EXPECT_EQ(items->GetItems(2), 5000 + first.drops.at(0).Num);
    EXPECT_TRUE(first.isFirstOfDay);

    const int gold = items->GetItems(2);
    fight(0);
    lose();
    EXPECT_EQ(items->GetItems(2), gold - 5000);
    items->SetItems(2, 20000);
    fight(0);
    game.restart();  // killed in the fight: he has lost
    game.loadTables();
    PlayerDataManager::Instance()->SaveTotalPay("6", true);  // for a fourth run
    // One stake is gone and no more, 20000 - 5000. The run counts as used: three of the four are
    // spent, so one remains.
    EXPECT_EQ(items->GetItems(2), 15000);
    EXPECT_EQ(Challenge::GetTodayRemainCount(), 1);
    EXPECT_EQ(Challenge::GetUsedRoleId().size(), 3u);

    loadScene("0-0");
    fight(0);
    EXPECT_FALSE(win().isFirstOfDay);
    choose(0);
    EXPECT_FALSE(findShown("UniverseChaseOrdersHeroPanel")) << "all runs are used up";
    UIManagerBase::Instances()->OpenPanel(MainPanel);  // he comes back to a room without first presents

    // One minute into the next day all four runs are back, the paid one included.
    game.date = DateTime(2024, 3, 8, 0, 1);
    TimeDataManager::SetNowTime(game.date);
    EXPECT_EQ(Challenge::GetTodayRemainCount(), 4);
    choose(0);
    EXPECT_TRUE(findShown("UniverseChaseOrdersHeroPanel"));
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(InfinityTest, WhoLacksTheStakeStaysWhereHeIs) {
    // 149 falls short of table 4's stake, so no fight starts and no run is used up.
    items->AddItems(1, 149 - items->GetItems(1));
    choose(4);
    game.play("tap UniverseChaseOrdersHeroPanel/Start; wait 1");
    EXPECT_EQ(sceneName(), "0-0");
    EXPECT_TRUE(Challenge::GetUsedRoleId().empty());
}

TEST_F(InfinityTest, APoolLastsForThirtyFourVictories) {
    std::vector<int> first, second;
    // Draws two whole pools in a row, 68 prizes, without any fight.
    for (auto* prizes : {&first, &second})
        for (int i = 0; i < 34; i++) {
            const MapDropThings prize = Challenge::GetCTDropThings(2)[0];
            EXPECT_EQ(prize.ID, 1);
            prizes->push_back(prize.Num);
        }
    auto fields = split(saved(), ",");
    // The third field counts the draws for each table. After 68 it says 34, not 68, because the
    // count begins again with each pool.
    EXPECT_EQ(fields[2], "0_0_34_0_0");
    // The fourth field holds the number of each table's present pool, or -1 where nothing has been
    // drawn.
    const int pool = readInt(split(fields[3], "_")[2], 0);
    EXPECT_EQ(fields[3], "-1_-1_" + textOf(pool) + "_-1_-1");
    // Pools are numbered from 1, and so are the entries of Times: an entry of 2 takes rates[1].
    auto& times = DataManager::Instance()->battleTownRollInfo[pool - 1]->Times;
    auto& rates = DataManager::Instance()->battleTownConfigInfo[2]->Rate;
    const float stake = float(Challenge::table(2).Price);
    // Only the second pool can be checked, since the save no longer names the first. A prize is
    // the stake times its rate, with the fraction cut off.
    for (size_t i = 0; i < second.size(); i++) EXPECT_EQ(second[i], int(stake * rates.at(size_t(times[i] - 1))));
}
