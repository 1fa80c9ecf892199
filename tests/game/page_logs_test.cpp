/*
 * Checks word for word what the game tells the publisher's log service and its analytics about
 * pages, goods and fights. Both services are replaced by classes that write each call into one
 * string, in the order of the calls. A test does something in the game, takes the string, which
 * empties it, and compares it with the expected entries. A report too many therefore shows as
 * surely as a missing one.
 */
#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "game/core/page_jumps.h"
#include "game/core/panel_name.h"
#include "game/flow/current_play.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/game_logs.h"
#include "game/stages/victories.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

namespace {
// The publisher's log service.
struct LogsTest : GameTest {
    // All that was told since the last take, fields and entries in one line.
    std::string sent;
    BridgeOperation hear(const char* field) {
        // Cuts off the three letters of "set", so setPageFrom is noted as PageFrom=. The name is
        // kept as a pointer, which is fine for the literals below.
        return {field, [this, field](std::string text) { sent += std::string(field).substr(3) + "=" + text + " "; }};
    }
    BridgeOperation number(const char* field) {
        return {field, [this, field](int n) { sent += std::string(field).substr(3) + "=" + std::to_string(n) + " "; }};
    }
    BridgeClass service{"com.kalv.gamecenter.sdk.offline.api.LogAPI",
                        {{"initLogT", [this](int kind) { sent += std::to_string(kind) + ": "; }},
                         {"sendLogT", [](int, std::string) {}},
                         number("setPageType"),
                         hear("setPageFrom"),
                         hear("setPageTo"),
                         hear("setPageRemark"),
                         number("setOutPutType"),
                         hear("setOutPutItems"),
                         hear("setOutPutParam"),
                         hear("setOutPutParam2"),
                         number("setConsumeCardNum"),
                         number("setConsumeItemId"),
                         hear("setConsumeHeroId"),
                         number("setConsumeDiamondNum"),
                         number("setConsumeDistance"),
                         number("setConsumeMaxLevel"),
                         number("setConsumePath"),
                         hear("setDeathItemCosts"),
                         number("setDeathRevieveCount"),
                         number("setDeathRoadName"),
                         number("setDeathResult"),
                         number("setDeathDiamondNum"),
                         hear("setDeathItems"),
                         number("setDeathGameTime"),
                         number("setDeathPath"),
                         number("setDeathScore"),
                         number("setDeathDistance"),
                         number("setDeathCoinCollection")}};
    BridgeClass analytics{
        "com.kalv.sdk.applog.AppLog",
        {{"reportGameLog", [this](std::string event, std::string action) { sent += event + action; }}}};
    // Without emptying it, each expectation would also have to repeat what came before.
    std::string take() { return std::exchange(sent, ""); }
};
}

TEST_F(LogsTest, WaysBetweenScreensAreReportedFromTheLastFullScreen) {
    game.loadTables();
    auto ui = UIManagerBase::Instances();
    ui->OpenPanel(PanelName::MainPanel);
    EXPECT_EQ(take(), "8: PageType=1 PageFrom=空 PageTo=主界面 PageRemark=Mark ");
    ui->OpenPanel(PanelName::MainPanel);
    // The hub is already there, so opening it again is no way.
    EXPECT_EQ(take(), "");
    ui->OpenPanel(PanelName::Setting_Window);
    EXPECT_EQ(take(), "8: PageType=1 PageFrom=主界面 PageTo=设置界面 PageRemark=Mark ");
    ui->OpenPanel(PanelName::HomeDisplayPanel);  // one without a name in the reports
    // Still from the hub and not from the settings: a window lies over a screen and doesn't become
    // the place one comes from.
    EXPECT_EQ(take(), "8: PageType=1 PageFrom=主界面 PageTo=HomeDisplayPanel PageRemark=Mark ");
    auto jumps = SendPageJumpManager::Instance();
    // The current page is named once more, which isn't reported; the story scene is, from that
    // page.
    jumps->SendPageJump("HomeDisplayPanel");
    EXPECT_EQ(take(), "");
    jumps->SendPageJump("剧情场景");
    EXPECT_EQ(take(), "8: PageType=1 PageFrom=HomeDisplayPanel PageTo=剧情场景 PageRemark=Mark ");
    // A button tells the page and the button that it is given, with type 2, whatever page is open.
    jumps->SendButtonLog("背包", "出售");
    EXPECT_EQ(take(), "8: PageType=2 PageFrom=背包 PageTo=出售 PageRemark=Mark ");
}

TEST_F(LogsTest, OnlyTrackedGoodsAreReported) {
    // A guard on the list: whoever adds or drops a tracked item has to change this number too.
    EXPECT_EQ(LogManager::needOutputItemsId.size(), 94u);
    ItemsManager::Instances()->SetItems(2, 10);
    // Item 3 isn't on the list and leaves no trace; item 2 is.
    LogManager::SendOutputGoods(OUTPUTTYPE::邮件, 3, 5);
    EXPECT_EQ(take(), "");
    LogManager::SendOutputGoods(OUTPUTTYPE::邮件, 2, 10);
    EXPECT_EQ(take(), "5: OutPutType=3 OutPutItems=2 OutPutParam=10 OutPutParam2=10 ");
    LogManager::SendOutputGoods(OUTPUTTYPE::星甲勋章, 2001, 1);  // none held: told as 1
    EXPECT_EQ(take(), "5: OutPutType=28 OutPutItems=2001 OutPutParam=1 OutPutParam2=1 ");
    LogManager::SendConsumeLog(2, 6007, QPayReason::升级物品, 4, 7);
    EXPECT_EQ(take(),
              "2: ConsumeCardNum=2 ConsumeItemId=6007 ConsumeHeroId=0_6007 ConsumeDiamondNum=4 ConsumeDistance=10 "
              "ConsumeMaxLevel=7 ConsumePath=-1 ");
    // The empty place in the middle is left out of the report: 5001_5003.
    Play::now->team = {Shared(HeroData{.RoleID = 5001}), nullptr, Shared(HeroData{.RoleID = 5003})};
    // 61.9 seconds are told as 61, cut and not rounded.
    Play::now->began = Clock::real() - 61.9;
    LogManager::SendPlayLog(1, 2, 1, 12);
    EXPECT_EQ(
        take(),
        "1: DeathItemCosts=1 DeathRevieveCount=2 DeathRoadName=12 DeathResult=1 DeathDiamondNum=0 DeathItems=5001_5003 "
        "DeathGameTime=61 DeathPath=1 ");
    LogManager::QAnalyticsUseItemLog(111, 2, 3, 4, 5);
    // The last two arguments change places in the text: 4 is the object and 5 the ocount.
    EXPECT_EQ(take(), R"(use{"items":111,"count":2,"page":3,"ocount":5,"object":4,"total":0})");
    // Without a network nothing is told, not even an entry's beginning.
    setOption("offline", "1");
    LogManager::SendPlayLog(1, 2, 1, 12);
    EXPECT_EQ(take(), "");
    clearOption("offline");
}

TEST_F(LogsTest, TheEndOfAFightTellsItsCostAlsoWhenItIsTriedAgain) {
    // What a fight of this kind costs when it is won and when it is lost. The tower costs nothing
    // either way, and the last two cost 4 just when they are lost.
    struct Case {
        FROMTYPE kind;
        int won, lost;
    };
    for (auto [kind, won, lost] : {Case{FROMTYPE::普通副本, 4, 4},
                                   {FROMTYPE::监狱, 8, 8},
                                   {FROMTYPE::能量塔, 0, 0},
                                   {FROMTYPE::骥晗, 20, 20},
                                   {FROMTYPE::火花试炼, 4, 4},
                                   {FROMTYPE::暄铖靖挑战, 0, 4},
                                   {FROMTYPE::跑酷, 0, 4}})
        for (bool isWon : {true, false}) {
            // Goes through again(), so that a play made for another try is shown to keep what its
            // cost depends on.
            reportEnd(Play{.kind = kind}.again(), isWon);
            const std::string told = take(), cost = textOf(isWon ? won : lost);
            // The cost travels in the field for revivals, with 3 as the item. The blank at the end
            // matters: without it a cost of 4 would also accept 40.
            EXPECT_TRUE(told.starts_with("1: DeathItemCosts=3 DeathRevieveCount=" + cost + " "))
                << told << enumName(kind);
        }
    // This kind tells its own stake instead, here 500 of item 2.
    reportEnd({.kind = FROMTYPE::无限挑战, .stake = {2, 500}}, true);
    EXPECT_TRUE(take().starts_with("1: DeathItemCosts=2 DeathRevieveCount=500 "));
}

TEST_F(LogsTest, ALostFightIsReportedWhenItsResultIsFirstShown) {
    game.loadTables();
    auto ui = UIManagerBase::Instances();
    // Shows the result, keeps what was told, and returns to the hub. The second take drops the
    // report of that way back, so that it doesn't get into the next answer.
    auto lose = [&] {
        ui->OpenPanel(PanelName::NormalFailPanel);
        std::string told = take();
        ui->OpenPanel(PanelName::MainPanel);
        take();
        return told;
    };
    CurrentPlay::isInGame = true;
    Play::now->coins = 7;
    Play::now->revivals = 1;
    Play::now->began = Clock::real() - 61.9;
    std::string told = lose();
    // Looks for a part of the text, since the way to the result page is reported as well.
    EXPECT_NE(told.find("DeathRevieveCount=1 DeathCoinCollection=7 DeathGameTime=61 DeathResult=0"), told.npos) << told;
    // Showing the same result again still reports a page at most, but not a second end of the
    // fight.
    told = lose();
    EXPECT_EQ(told.find("Death"), told.npos) << told;
}
