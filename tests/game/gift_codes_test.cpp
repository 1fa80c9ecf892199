// What is typed into the window for gift codes.
#include "engine/app/script.h"
#include "engine/base/bridge.h"
#include "engine/base/options.h"
#include "engine/screen/controls.h"
#include "game/core/panel_name.h"
#include "game/core/player_data_manager.h"
#include "game/flow/cover.h"
#include "game/items/items_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

// Enters gift codes in the cover's window as a player would, then checks the log for the message
// and the goods for the gold. The constructor has the tables loaded and the cover open before each
// test, since the window belongs to the cover. type() submits a code and waits a second, told()
// also searches the log, and gold() gives the gain since the fixture was made. Answers come in
// game time, so tests of late ones wait longer.
struct GiftCodes : GameTest {
    GiftCodes() {
        game.loadTables();
        QKalvora::doInit(1, {});
        UIManagerBase::Instances()->OpenPanel(PanelName::Cover);
        game.wait(1);
    }
    ~GiftCodes() override {
        for (auto option : {"channel", "server-failures"}) clearOption(option);
    }
    void type(const std::string& code) {
        auto cover = CoverManager::Instance();
        cover->ShowCDKeyWindow(true);
        findShown("CDKeyInput")->get<InputField>()->set(code);
        // Emptied just before the code is sent, so told() can't match the same words from an
        // earlier code.
        game.log.clear();
        pressKey("return");
        game.wait(1);
    }
    bool told(const std::string& code, const char* text) { return type(code), game.logged(text); }
    int gold() { return ItemsManager::Instances()->GetItems(2) - goldBefore; }
    int goldBefore = ItemsManager::Instances()->GetItems(2);
};

TEST_F(GiftCodes, ThePublisherGrantsThemOnce) {
    EXPECT_TRUE(told("VANTORIX", "钻石*300个 金币*20000个 "));
    EXPECT_EQ(gold(), 20000);
    EXPECT_FALSE(findShown("CDKeyInput"));
    EXPECT_TRUE(told("VANTORIX", "兑换码已失效!"));
    EXPECT_EQ(findShown("CDKeyInput")->get<InputField>()->text, "") << "for the next one";
    EXPECT_EQ(gold(), 20000);
}

TEST_F(GiftCodes, OneWithoutAnAnswerDoesNotBlockTheNext) {
    AndroidClass script("com.vantorix.publisher.Script");
    // Later than the 31 seconds after which the code is called invalid. "1_2_500" still pays 500
    // of goods 2 once 41 seconds have passed.
    script.call("answer", "getCDKeyT", R"({"status":1,"data":["1_2_500"]})", 40.f);
    type("SLOW");
    game.wait(30);
    EXPECT_TRUE(game.logged("兑换码已失效!"));
    game.wait(10);
    EXPECT_EQ(gold(), 500) << "it came after all";
    EXPECT_TRUE(told("VANTORIX", "钻石"));
}

TEST_F(GiftCodes, AnEmptyOneDoesNotSpoilTheNext) {
    setOption("server-failures", "getCDKeyT=never");
    EXPECT_TRUE(told("", "请输入兑换码!"));
    game.wait(31);
    type("VANTORIX");
    // The code was sent while the server was silent. Its gold must now come without being typed
    // again.
    clearOption("server-failures");
    game.wait(120);
    EXPECT_EQ(gold(), 20000);
}

TEST_F(GiftCodes, TheirRewardsAreTold) {
    auto cover = CoverManager::Instance();
    const std::pair<const char*, const char*> replies[]{{R"({"data":["0_2_500","0_7003_1"]})", "商城礼包物品自动发放"},
                                                        {R"({"data":["3_5_1"]})", "解锁全部关卡"}};
    for (auto& [reply, text] : replies) {
        game.log.clear();
        cover->AnalysisCDKey(true, reply);
        EXPECT_TRUE(game.logged(text)) << reply;
    }
}

TEST_F(GiftCodes, CommandsAreForThoseWhoLookAfterTheGame) {
    // Without the channel set below, a command is refused like any unknown code.
    EXPECT_TRUE(told("wickerpod2_1000", "兑换码已失效!"));
    EXPECT_EQ(gold(), 0);
    setOption("channel", "6124453");
    type("wickerpodwickerpod2_1000");
    EXPECT_EQ(gold(), 1000);
    type("wickerpod解锁");
    EXPECT_EQ(PlayerDataManager::Instance()->Player.EliteScene, PlayerData::MaxScene);
    EXPECT_TRUE(told("wickerpod时间2024-05-06 10:00:00", "修改时间为2024-05-06"));
    EXPECT_TRUE(told("wickerpod胡说", "指令无效"));
    EXPECT_TRUE(told("VANTORIX", "钻石")) << "the window still works";
}
