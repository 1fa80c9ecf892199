/*
 * Checks how the player's record is saved, read back and mended. The tests change the player
 * through PlayerDataManager, compare the text in the settings, and restart the game so that the
 * next values come from that text. Key 1 joins its fields with plus signs, beginning with name,
 * picture, experience, stage, elite stage and level; keys 18 and 19 hold the stars of the two
 * modes.
 */
#include "game/core/data_manager.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/save_data_manager.h"
#include "game/core/table_file.h"
#include "game/shop_events/vip_data.h"
#include "tests/game/game_fixture.h"

namespace {
struct PlayerRecord : LoadedGame {
    PlayerDataManager& player() { return *PlayerDataManager::Instance(); }
};
using enum TOLLGATE_MODE;
}

TEST_F(PlayerRecord, ANewGuestGetsANameThatSurvivesARestart) {
    std::string name = player().Player.PlayerName;
    EXPECT_EQ(settings().text("1"), name + "+name_yaoling+0+1+1+1+0+0+0+0");
    EXPECT_EQ(name.size(), 7u);
    restart();
    EXPECT_EQ(player().Player.PlayerName, name);
    player().SavePlayerName("星尘");
    player().SaveHeadImage("hahi1");
    player().AddExp(12, true);
    restart();
    EXPECT_EQ(settings().text("1"), "星尘+hahi1+12+1+1+1+0+0+0+0");
    EXPECT_EQ(player().Player.Exp, 12);
    EXPECT_EQ(MPlayerPrefs::GetInt("changNameNum"), 1);
}

TEST_F(PlayerRecord, ADamagedRecordKeepsWhatCanBeRead) {
    // Mending goes field by field: x gives 0, a short text is filled up with a new player's
    // values, and numbers out of range move to the nearest end, so stage -1 becomes 1 and elite
    // stage 99 becomes 54.
    for (auto [text, mended] : {std::pair("星尘+hahi1+x+9+7+5+1+200+0+55", "星尘+hahi1+0+9+7+5+1+200+0+0"),
                                {"星尘+hahi1+3+9", "星尘+hahi1+3+9+1+1+0+0+0+0"},
                                {"星尘+hahi1+3+-1+99+0+0+0+0+0", "星尘+hahi1+3+1+54+1+0+0+0+0"}}) {
        settings().set("1", text);
        restart();
        EXPECT_EQ(player().Player.ToString(), mended);
    }
    // The unmended text is kept under a number that counts up, so a second damaged record doesn't
    // replace the first.
    EXPECT_EQ(settings().text("damaged/1/1"), "星尘+hahi1+x+9+7+5+1+200+0+55");
    EXPECT_EQ(settings().text("damaged/1/2"), "星尘+hahi1+3+9");
}

TEST_F(PlayerRecord, AnOlderGamesRecordIsAdopted) {
    settings().set("PlayerName", "");
    // Old keys are found by exactly this spelling. Level 8 must land in the record's sixth field,
    // stage 12 in its fourth.
    settings().set("PlayerLevle", 8);
    settings().set("CurrentScene", 12);
    settings().set("LevelStar", encipherText(R"({"1":3,"2":2})"));
    restart();
    EXPECT_EQ(player().Player.PlayerName.size(), 7u);
    EXPECT_EQ(settings().text("1"), player().Player.PlayerName + "+name_yaoling+0+12+1+8+0+0+0+0");
    EXPECT_EQ(settings().text("18"), "1_3,2_2");
    EXPECT_FALSE(settings().has("PlayerName") || settings().has("LevelStar"));

    // Old stars that can't be read cost none of those won since.
    settings().set("LevelStar", "damaged");
    restart();
    EXPECT_EQ(player().LevelStars.at("1"), 3);
    player().setLevelStar("3", 2, 普通);
    EXPECT_EQ(settings().text("18"), "1_3,2_2,3_2");
}

TEST_F(PlayerRecord, LevelsUpOnlyWithMoreThanTheNeed) {
    // Having exactly the need isn't enough. With 5 more the level rises, the need is taken off and
    // 5 stay.
    int need = DataManager::Instance()->PlayerLevelUpExp.at(1);
    player().AddExp(need, true);
    EXPECT_FALSE(player().IsExpEnough());
    player().AddExp(5, false);
    EXPECT_TRUE(player().IsExpEnough());
    player().LevelUp(true);
    EXPECT_EQ(settings().text("1"), player().Player.PlayerName + "+name_yaoling+5+1+1+2+0+0+0+0");
    player().Player.Level = 30;
    EXPECT_EQ(player().getLevelUpExp(), 0);
    EXPECT_FALSE(player().CanLevelIncreased());
}

TEST_F(PlayerRecord, ProgressAndStarsOnlyRise) {
    // 5 after 10 changes nothing, 60 is cut to 54, and neither mode moves the other's stage.
    struct {
        int value;
        TOLLGATE_MODE mode;
        int scene, elite;
    } steps[] = {{10, 普通, 10, 1}, {5, 普通, 10, 1}, {3, 精英, 10, 3}, {60, 普通, 54, 3}};
    for (auto& step : steps) {
        player().setCurrentMaxLevel(step.value, step.mode);
        EXPECT_EQ(player().Player.Scene, step.scene) << step.value;
        EXPECT_EQ(player().Player.EliteScene, step.elite) << step.value;
    }
    player().setLevelStar("1", 3, 普通);
    player().setLevelStar("3", 1, 普通);
    player().setLevelStar("1", 2, 普通);
    player().setLevelStar("9999", 3, 普通);
    player().setLevelStar("2", 2, 精英);
    EXPECT_EQ(settings().text("18"), "1_3,3_1");
    EXPECT_EQ(settings().text("19"), "2_2");
    // 2_x and 5_-7 can't be read but aren't thrown away: the next save writes them after the
    // readable stars.
    settings().set("18", "1_3,2_x,5_-7,3_1");
    restart();
    EXPECT_EQ(player().LevelStars.at("3"), 1);
    player().setLevelStar("4", 2, 普通);
    EXPECT_EQ(settings().text("18"), "1_3,3_1,4_2,2_x,5_-7");
}

TEST_F(PlayerRecord, TheServersTotalDecidesTheVipLevel) {
    auto& rows = DataManager::Instance()->vipXmlInfo;
    EXPECT_EQ(player().GetVip(), 0);
    player().SaveTotalPay(textOf(rows[2]->totalMoney) + ".9", true);
    EXPECT_EQ(player().GetVip(), 3);
    EXPECT_EQ(player().GetTotal(), rows[2]->totalMoney);
    player().SaveTotalPay("unreadable", true);
    EXPECT_EQ(player().GetVip(), 3);
    // One below the first row's sum is VIP 0. With false the record's vipLevel stays at 3, and
    // GetVip doesn't follow it.
    player().SaveTotalPay(textOf(rows[0]->totalMoney - 1), false);
    EXPECT_EQ(player().GetVip(), 0);
    EXPECT_EQ(player().Player.vipLevel, 3);  // what other players saw last
    restart();
    EXPECT_EQ(player().GetVip(), 0);
}
