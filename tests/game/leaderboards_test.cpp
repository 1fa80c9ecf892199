// The six leaderboards: what goes up, what comes down, and the window that shows it.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "engine/base/web.h"
#include "engine/screen/scroll.h"
#include "game/core/panel_name.h"
#include "game/core/reset_table.h"
#include "game/pvp/leaderboards_panel.h"
#include "tests/game/page_fixture.h"

namespace {
constexpr const char* kWindow = "RankManagerPanel_Window";

// Plays the servers' part: a board set with board() is handed out when its number is asked for,
// and asked counts the requests. A board that wasn't set answers with an empty text, which the
// window takes for a failure.
struct Leaderboards : PageTest {
    int asked = 0;
    std::map<std::string, std::string> boards;  // what the servers say, by number
    BridgeClass servers{"com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                        {{"getAllRanksT", [this](std::string type, std::string operation) {
                              asked++;
                              // The operation goes back unchanged with the answer.
                              sendReply({"SDKLinkUI", operation, boards[type]});
                          }}}};

    // One entry of a list, as JSON. The name fills both places marked {0}; the other braces belong
    // to the JSON.
    static std::string player(const std::string& name, int score, int level = 0) {
        return fillIn(R"({"uid":"1","nickname":"{0}","base":"{0}+chiyan_1+0+1+1+9+0+3+0+0","score":{1},"rank":1,)"
                      R"("level":{2},"wins":1,"total":2,"still_win":0})",
                      name, score, level);
    }
    // Wraps the entries, joined by commas, in a whole answer. An empty list text gives a valid
    // board with nobody on it.
    void board(int type, const std::string& list, const std::string& mine = "{}", const std::string& heroes = "[]") {
        boards[textOf(type)] = fillIn(R"({"status":1,"msg":"","data":{"type":{0},"list":[{1}],"my_info":{2},)"
                                      R"("role_info":{3}}})",
                                      type, list, mine, heroes);
    }
    void openBoards() {
        open(PanelName::RankManagerPanel_Window);
        game.wait(1);
    }
    static std::string of(const char* part, const char* label) {
        return Object::find(kWindow)->below(part)->below(label)->get<Label>()->text;
    }
    static std::string row(int i, const char* label) {
        return Object::find(kWindow)->below("Players")->get<RecyclingList>()->row(i)->below(label)->get<Label>()->text;
    }
    // The mask covers the worship button, so he can worship only while it is hidden.
    static bool canWorship() { return !Object::find(kWindow)->below("mobaiMask")->active(); }
};
}

TEST_F(Leaderboards, ValuesGoUpAsTheServersReadThem) {
    std::string sent;
    BridgeClass listener("com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                         {{"setAllRanksT", [&](std::string type, std::string value, std::string) {
                               sent += type + ": " + value + "\n";
                           }}});
    auto hero = heroes->CreateRole(5002, 3, 12);
    SendRankInfo::SendRankData(RANK_TYPE::fighting_power, 900);
    SendRankInfo::SendRankData(RANK_TYPE::role_highest_fighting_power, 800, hero);
    // A plain board gets the bare number. The heroes' board gets JSON with the hero's id, then his
    // level 12 and 3 last, the reverse of their order in CreateRole.
    EXPECT_EQ(sent, "5: 900\n6: {\"value\":800,\"role1\":\"5002\",\"role2\":\"12\",\"role3\":\"3\"}\n");

    std::string posted;
    WebHost web("api.vantorix.example", [&](const WebRequest& request) {
        posted =
            request.path + " " + request.field("guid") + " " + request.field("type") + " " + request.field("value");
        return WebAnswer{200, "taken"};
    });
    // With an id as the last argument the value goes out as a web request instead of through the
    // bridge.
    SendRankInfo::SendRankData(RANK_TYPE::fighting_power, 700, {}, "10010");
    game.frames(3);
    EXPECT_EQ(posted, "/vtxandroid/setAllRanks 10010 5 700");
    EXPECT_TRUE(game.logged("taken"));
}

TEST_F(Leaderboards, TheArenaCountsFromAThousand) {
    board(3, player("甲", 250, 4) + "," + player("乙", -20, 9), R"({"rank":51,"score":5,"level":1})");
    openBoards();
    // Scores are sent as distances from 1000: 250 shows as 1,250, -20 as 980 and his own 5 as
    // 1,005. The level chooses the title behind the number.
    EXPECT_EQ(row(0, "rankScore") + row(0, "rankType"), "1,250钻石");
    EXPECT_EQ(row(1, "rankScore") + row(1, "rankType"), "980钻石");
    EXPECT_EQ(of("theFirst", "playerName") + of("theFirst", "rankScore"), "甲1,250");
    // Rank 51 reads as not listed, while rank 50 in the next test is still shown as a number.
    EXPECT_EQ(of("myInfo", "rank") + of("myInfo", "rankScore") + of("myInfo", "rankType"), "未上榜1,005白银");
    press("Cell0");
    EXPECT_EQ(text("RankPlayerInfo_Window", "totalNum"), "1,250");
}

TEST_F(Leaderboards, ABoardIsAskedForOnceUnlessItFailed) {
    board(3, player("甲", 1));
    board(5, player("乙", 2), R"({"rank":50})");
    openBoards();
    press("Banner1");
    game.wait(1);
    EXPECT_EQ(of("theFirst", "playerName") + of("myInfo", "rank"), "乙50");
    press("Banner0");
    // There is no wait before this check: the first board is shown from what was already received,
    // so only two requests were made.
    EXPECT_EQ(of("theFirst", "playerName"), "甲");
    EXPECT_EQ(asked, 2);

    // An empty answer, one that isn't JSON, a refusal, and a success without a list. Each has to
    // show the failure and also close the waiting window.
    for (const char* broken : {"", "no", R"({"status":0,"msg":"x"})", R"({"status":1,"data":{}})"}) {
        boards["1"] = broken;
        press("Banner2");
        game.wait(1);
        EXPECT_TRUE(Object::find(kWindow)->below("Failure")->active()) << broken;
        EXPECT_FALSE(opened(PanelName::Waitting_Window)) << broken;
    }
    board(1, player("丙", 3));
    press("Retry");
    game.wait(1);
    EXPECT_EQ(of("theFirst", "playerName"), "丙");
    // Two good boards, four failures and the retry make 2 + 4 + 1 = 7: a failed answer isn't kept,
    // so pressing the banner asks again.
    EXPECT_EQ(asked, 7);
}

TEST_F(Leaderboards, EachBoardIsWorshippedOnceADay) {
    for (int type : {3, 4}) board(type, player("甲", 1));
    openBoards();
    const int gold = held(AllItems::金币);
    press("Worship");
    game.wait(2);
    press("ReceiveReward_Window/Close");
    EXPECT_EQ(held(AllItems::金币), gold + 20000);
    EXPECT_FALSE(canWorship());
    press("Kind1");
    game.wait(1);
    // The second board has its own worship for the day, untouched by the first.
    EXPECT_TRUE(canWorship());
    press("Kind0");
    EXPECT_FALSE(canWorship());

    // Empties what is held in memory, so that the reopened window has to rely on the save.
    RankPanelManager::mobaiNum = {};
    openBoards();
    EXPECT_FALSE(canWorship());  // as the save says
    runResets(Reset::Day);
    EXPECT_TRUE(canWorship());
}

TEST_F(Leaderboards, NobodyIsListed) {
    board(3, "");
    openBoards();
    // The first place shows a placeholder name and VIP level 0, and with nobody there the worship
    // stays masked.
    EXPECT_EQ(of("theFirst", "playerName") + of("theFirst", "vipLevel"), "虚位以待0");
    EXPECT_TRUE(Object::find(kWindow)->below("noneDataTip")->active());
    EXPECT_FALSE(canWorship());
}

// Heroes that this game doesn't know, and fewer of them than players
TEST_F(Leaderboards, TheStrongestHeroesStandBesideTheirPlayers) {
    board(6, player("甲", 9) + "," + player("乙", 8), "{}", R"([{"role1":"4711","role2":"30","role3":"4"}])");
    // Banner1 leads to board 5 first and Kind1 from there to 6, so both need an answer.
    board(5, "");
    openBoards();
    press({"Banner1", "Kind1"});
    game.wait(1);
    // The level comes from the entry itself, so it is shown even for the unknown hero 4711.
    EXPECT_EQ(row(0, "MaxRoleLevel"), "等级:30");
    auto list = Object::find(kWindow)->below("Players")->get<RecyclingList>();
    // The second player has no entry in the heroes' list, so his hero is hidden.
    EXPECT_FALSE(list->row(1)->below("MaxRole")->active());
}
