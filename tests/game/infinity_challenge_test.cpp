// Runs for a stake: won, lost and used up, over a restart and into the next day.
#include "game/modes/infinity_challenge.h"
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/core/save_data_manager.h"
#include "game/items/items_manager.h"
#include "game/modes/battle_town_data.h"
#include "game/stages/map_data.h"
#include "tests/game/fight_fixture.h"

namespace {
using Challenge = UniverseChaseOrdersManager;

struct InfinityTest : FightTest {
    The<ItemsManager> items;

    static std::string saved() { return SaveDataManager::GetGameArchiveDic(Challenge::SAVE_UCOM_DATA); }
    void choose(int table) {
        UIManagerBase::Instances()->OpenPanel(UniverseChaseOrdersPanel);
        game.play("wait .5; tap Table" + textOf(table) + "; wait .5");
    }
    void fight(int table) {
        choose(table);
        game.play("tap UniverseChaseOrdersHeroPanel/Start");
        untilItIsOn();
    }
    void win() {
        Levels::Instance()->OpenSuccessPanel(GameType::Normal);
        goHome("SuccessPanel");
    }
    void lose() {
        Levels::Instance()->OpenFailPanel(GameType::Normal);
        goHome("NormalFailPanel");
    }
};
}

TEST_F(InfinityTest, TheStakeIsPaidAtTheEndAndRunsAreCounted) {
    items->AddItems(2, 10000 - items->GetItems(2));
    fight(0);
    EXPECT_EQ(Challenge::GetUsedRoleId().size(), 1u) << "who was lent is used up at once";
    EXPECT_EQ(items->GetItems(2), 10000);
    win();
    const int prize = int(5000 * Challenge::multi);
    EXPECT_EQ(items->GetItems(2), 5000 + prize);
    EXPECT_TRUE(Challenge::isFirstWin);

    const int gold = items->GetItems(2);
    fight(0);
    lose();
    EXPECT_EQ(items->GetItems(2), gold - 5000);
    items->SetItems(2, 20000);
    fight(0);
    game.restart();  // killed in the fight: he has lost
    game.loadTables();
    PlayerDataManager::Instance()->SaveTotalPay("6", true);  // for a fourth run
    EXPECT_EQ(items->GetItems(2), 15000);
    EXPECT_EQ(Challenge::GetTodayRemainCount(), 1);
    EXPECT_EQ(Challenge::GetUsedRoleId().size(), 3u);

    loadScene("0-0");
    fight(0);
    win();
    EXPECT_FALSE(Challenge::isFirstWin);
    choose(0);
    EXPECT_FALSE(findShown("UniverseChaseOrdersHeroPanel")) << "all runs are used up";
    UIManagerBase::Instances()->OpenPanel(MainPanel);  // he comes back to a room without first presents

    game.date = DateTime(2024, 3, 8, 0, 1);
    TimeDataManager::SetNowTime(game.date);
    EXPECT_EQ(Challenge::GetTodayRemainCount(), 4);
    choose(0);
    EXPECT_TRUE(findShown("UniverseChaseOrdersHeroPanel"));
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(InfinityTest, WhoLacksTheStakeStaysWhereHeIs) {
    items->AddItems(1, 149 - items->GetItems(1));
    choose(4);
    game.play("tap UniverseChaseOrdersHeroPanel/Start; wait 1");
    EXPECT_EQ(sceneName(), "0-0");
    EXPECT_TRUE(Challenge::GetUsedRoleId().empty());
}

TEST_F(InfinityTest, APoolLastsForThirtyFourVictories) {
    std::vector<float> first, second;
    for (auto* rates : {&first, &second})
        for (int i = 0; i < 34; i++) {
            EXPECT_EQ(Challenge::GetCTDropThings(2)[0].ID, 1);
            rates->push_back(Challenge::multi);
        }
    auto fields = split(saved(), ",");
    EXPECT_EQ(fields[2], "0_0_34_0_0");
    const int pool = readInt(split(fields[3], "_")[2], 0);
    EXPECT_EQ(fields[3], "-1_-1_" + textOf(pool) + "_-1_-1");
    auto& times = DataManager::Instance()->battleTownRollInfo[pool - 1]->Times;
    auto& rates = DataManager::Instance()->battleTownConfigInfo[2]->Rate;
    for (size_t i = 0; i < second.size(); i++) EXPECT_EQ(second[i], rates.at(size_t(times[i] - 1)));
}
