/*
 * Checks the game's answers to the publisher's SDK: which stage is reported, how stages are opened
 * and which rewards are granted. The fixture holds the implementation under test and a reference
 * to the live player record, so what a test writes there is what the answers read. Rewards go in
 * as JSON text and are checked in the item store, the rune list and the player's experience.
 */
#include "game/core/player_data_manager.h"
#include "game/flow/current_play.h"
#include "game/flow/default_sdk_inf.h"
#include "game/flow/play.h"
#include "game/gear/rune_data_manager.h"
#include "game/items/items_manager.h"
#include "tests/game/game_fixture.h"

struct SdkInf : GameTest {
    DefaultSDKInfImpl answers;
    PlayerData& player = PlayerDataManager::Instance()->Player;
};

TEST_F(SdkInf, TellsWhatIsPlayed) {
    player.Scene = 20;
    EXPECT_EQ(answers.GetGameLevel(true), 20);
    // Asking for the running stage outside a game gives -9999. Inside one, elite difficulty adds
    // 1000, so stage 12 becomes 1012, and the tutorial gives -100 even when progress is asked for.
    EXPECT_EQ(answers.GetGameLevel(false), -9999);
    CurrentPlay::isInGame = true, Play::now->stage = 12;
    EXPECT_EQ(answers.GetGameLevel(false), 12);
    Play::now->difficulty = TOLLGATE_MODE::精英;
    EXPECT_EQ(answers.GetGameLevel(false), 1012);
    Play::now->kind = FROMTYPE::教学;
    EXPECT_EQ(answers.GetGameLevel(true), -100);
}

TEST_F(SdkInf, OpensStagesButNeverClosesOne) {
    player.Scene = 20;
    // The steps build on each other: 20 + 5 is 25, a target of 10 doesn't lower it, and the
    // largest int must end at MaxScene without overflowing.
    const std::tuple<int, QOpenLevelType, int> steps[] = {{5, QOpenLevelType::解锁后面关卡, 25},
                                                          {10, QOpenLevelType::解锁到指定关卡, 25},
                                                          {2147483647, QOpenLevelType::解锁后面关卡, player.MaxScene}};
    for (auto [count, type, expected] : steps) {
        answers.OpenLevel(count, type);
        EXPECT_EQ(player.Scene, expected);
    }
}

TEST_F(SdkInf, GrantsWhatMakesSense) {
    game.loadTables();
    auto goods = ItemsManager::Instances();
    int gold = goods->GetItems(2), diamonds = goods->GetItems(1);
    // An entry reads kind_id_count. Negative, zero, short and unreadable entries grant nothing,
    // while kind 9 still adds 30 to item 1.
    answers.OnGotServerItemReward(R"({"data":["1_2_5000","1_1_-50","1_2","x_y_z","9_1_30","1_0_5"],"from":"cdkey"})");
    EXPECT_EQ(goods->GetItems(2), gold + 5000);
    EXPECT_EQ(goods->GetItems(1), diamonds + 30);
    // Stacked goods take the full 5000, but runes, with one list entry each, stop at 1000.
    answers.OnGotServerItemReward(R"({"data":["1_2032_5000","1_7016_1","1_1004_5000","1_30_7"]})");
    EXPECT_EQ(player.Exp, 7);
    EXPECT_EQ(goods->GetItems(2032), 5000);
    EXPECT_EQ(goods->GetItems(22), 5) << "from the pack";
    EXPECT_EQ(RuneDataManager::Instance()->RuneList.size(), 1000u) << "of what is an entry each";
    for (const char* text : {"", "[]", R"({"data":5})"}) answers.OnGotServerItemReward(text);
    EXPECT_EQ(game.errors, std::vector<std::string>());
}
