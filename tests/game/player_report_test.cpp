/*
 * Checks what the game reports about the player and how it waits for the answer. SendData keeps
 * shared state for this: isGetBack is false from sending until an answer is accepted, and
 * randomNum is the number sent along. The fixture lets the report of the start be answered first,
 * so a false isGetBack in a test comes from that test's own report.
 */
#include "game/core/panel_name.h"
#include "game/sdk/send_data.h"

#include "engine/base/json.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct PlayerReport : GameTest {
    PlayerReport() {
        game.loadTables();
        game.wait(1);  // the heartbeat of the start has its own report
        heroes = RoleDataManager::Instance();
    }
    void answer(const std::string& text) { SendData::GetGameParamBack(text); }
    Ref<RoleDataManager> heroes;
};

TEST_F(PlayerReport, TellsGainsAndTheTeam) {
    heroes->RoleActivation(5018, 12, 3);
    FightTeam::Instance()->ChangeToPlayList(1, heroes->FindRoleInRolelist(5018), false);
    auto items = ItemsManager::Instances();
    items->AddItems(heroes->FindRole(5018)->DebrisID, 5);
    items->AddItems(1, 100);
    // Only gains are told: 100 received and 30 used still reads 100.
    items->UseItem(1, 30);
    const Json report = Json::parse(SendData::GetJsonString());
    EXPECT_EQ(report["data"]["diamond"].integer(), 100);
    EXPECT_EQ(report["data"]["debris"].integer(), 75);
    EXPECT_EQ(report["data"]["zLuQuality"].write(), "\"1\"");
    EXPECT_EQ(report["attribute"].size(), 3u);
    // write() shows the JSON form as well as the value: HitRate is a bare number here, Level is
    // text in quotes. The hero is at index 1, the place given to ChangeToPlayList.
    EXPECT_EQ(report["attribute"][0]["HitRate"].write(), "0");
    EXPECT_EQ(report["attribute"][1]["Level"].write(), "\"12\"");
    EXPECT_EQ(report["attribute"][1]["HP"].text(), textOf(heroes->FindRoleInRolelist(5018)->HP));
    EXPECT_EQ(report["random"].integer(), *SendData::randomNum);
}

TEST_F(PlayerReport, TheHubSendsOne) {
    UIManagerBase::Instances()->OpenPanel(PanelName::MainPanel);
    EXPECT_FALSE(SendData::isGetBack);
}

TEST_F(PlayerReport, OnlyOneIsOnItsWay) {
    SendData::SendDatas(-1);
    EXPECT_TRUE(SendData::isGetBack);
    SendData::SendDatas(10);
    EXPECT_FALSE(SendData::isGetBack);
    game.wait(1);
    EXPECT_TRUE(SendData::isGetBack) << "the publisher has sent the number back";

    setOption("server-failures", "getGameParamWithCallback=lost");
    SendData::SendDatas(10);
    // None of these has a status of 1 together with a number, so the report stays open.
    for (auto wrong : {"", "no json", "{}", R"({"data":{"random":1}})", R"({"status":0,"msg":"x"})"}) {
        answer(wrong);
        EXPECT_FALSE(SendData::isGetBack) << wrong;
    }
    game.date += TimeSpan::ofMinutes(2.9);
    SendData::SendDatas(10);
    EXPECT_FALSE(TipsWindow::isHaveWindow);
    const int number = SendData::randomNum;
    for (int attempt = 1; attempt <= 3; attempt++) {
        EXPECT_FALSE(TipsWindow::isHaveWindow) << "a short outage throws nobody out";
        TimeDataManager::SetNowTime(TimeDataManager::NowTime() + TimeSpan::ofMinutes(4));
        // The second call comes with no time in between. After two such rounds the window must
        // still be absent, after the third it must be there.
        SendData::SendDatas(10);
        SendData::SendDatas(10);
    }
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    EXPECT_EQ(SendData::randomNum, number) << "a late answer to the first still fits";
    answer(R"({"status":1,"data":{"random":"0"}})");
    EXPECT_TRUE(SendData::isGetBack) << "a wrong number is only reported";
    clearOption("server-failures");
}
