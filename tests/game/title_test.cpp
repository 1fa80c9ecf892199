/*
 * Checks the title screen: whom it lets into the game, when it asks about an archive in the cloud,
 * and how its side buttons move. The tests press its buttons through CoverManager, while a
 * scripted publisher class gives the answers that the game would get from outside. Such an answer
 * has to be set before the step that asks for it, and the waits let the answers and the animations
 * arrive.
 */
#include "engine/app/script.h"
#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/core/scene.h"
#include "game/core/panel_name.h"
#include "game/core/player_prefs.h"
#include "game/flow/cover.h"
#include "game/sdk/q_base_data.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/game_fixture.h"

struct Title : GameTest {
    AndroidClass publisher{"com.vantorix.publisher.Script"};
    Ref<CoverManager> title;
    // Brings the title up as a start would. The notices need some seconds to appear and are then
    // closed, so that they hold nothing back.
    void open() {
        game.loadTables();
        loadScene("start");
        UIManagerBase::Instances()->OpenPanel(PanelName::Cover);
        title = CoverManager::Instance();
        game.wait(4);
        title->ExitNotice();
    }
};

TEST_F(Title, KeepsOutWhoIsOfflineOrBlocked) {
    open();
    tap("Agreed"), game.wait(1);
    TimeDataManager::isServerTime = false;
    title->BtnOfStartGame();
    // The time is known again before the block is set, so the second refusal can only come from
    // the block.
    TimeDataManager::isServerTime = true;
    QBaseData::serverDynamicData["is_black"] = "1";
    title->BtnOfStartGame();
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    game.wait(2);
    EXPECT_EQ(UIManagerBase::Instances()->GetCurrentOpenPanel(), PanelName::Cover);
    (void)Device::takeWishes();
    // Older wishes were taken out just before, so a wish to exit must come from this button.
    TipsWindow::Instance()->BtnSure(false);
    EXPECT_TRUE(Device::takeWishes().exit);
}

TEST_F(Title, AsksOnceForACloudArchiveAndOnlyAnAnswerCounts) {
    QKalvora::doInit(1, {});
    QBaseData::serverDynamicData["openArchive"] = "1";
    publisher.call("ignore", "getClourArchiveStatus");
    open();
    publisher.call("answer", "getClourArchiveStatus", R"({"status":0,"busy":1})");
    title->BtnOfAgreeDeclare();
    game.wait(1);
    // The answer had status 0 and so told nothing about an archive. Noting it as checked would
    // mean that the player is never asked.
    EXPECT_FALSE(MPlayerPrefs::HasKey(CoverManager::SAVE_YET_CHECK_ARCHIVE));
    publisher.call("answer", "getClourArchiveStatus", R"({"status":"1"})");
    tapAt({1, 1}), game.frames(2);
    title->BtnOfAgreeDeclare();
    game.wait(.5f);
    EXPECT_FALSE(MPlayerPrefs::HasKey(CoverManager::SAVE_YET_CHECK_ARCHIVE)) << "who starts at once hasn't seen it";
    // The first turn waits long enough for the question to be seen and marks it as done, so the
    // second must not ask again.
    for (bool isAsked : {true, false}) {
        title->BtnOfAgreeDeclare();
        game.wait(1);
        EXPECT_EQ(TipsWindow::isHaveWindow, isAsked);
        TipsWindow::Instance()->BtnSure(false);
    }
}

// The steps of open() are repeated here without its ExitNotice, since the notices must still be
// there when the player agrees.
TEST_F(Title, AsksForTheArchiveWhenTheNoticesHaveBeenRead) {
    QKalvora::doInit(1, {});
    QBaseData::serverDynamicData["openArchive"] = "1";
    publisher.call("ignore", "getClourArchiveStatus");
    game.loadTables();
    loadScene("start");
    UIManagerBase::Instances()->OpenPanel(PanelName::Cover);
    game.wait(4);
    ASSERT_TRUE(findShown("NoticeWindow"));
    publisher.call("answer", "getClourArchiveStatus", R"({"status":"1"})");
    title = CoverManager::Instance();
    title->BtnOfAgreeDeclare();
    game.wait(3);
    EXPECT_FALSE(TipsWindow::isHaveWindow);
    EXPECT_FALSE(MPlayerPrefs::HasKey(CoverManager::SAVE_YET_CHECK_ARCHIVE)) << "who starts now is asked next time";
    // Closing the notices is what lets the question appear, without agreeing a second time.
    title->ExitNotice();
    game.wait(3);
    EXPECT_TRUE(TipsWindow::isHaveWindow);
}

TEST_F(Title, SideButtonsFanOutAndIn) {
    open();
    // Hidden buttons take no place in the row, so only the active ones are collected, in the order
    // of their places.
    std::vector<ObjectRef> shown;
    for (auto& button : findShown("Buttons")->children())
        if (button->active()) shown.push_back(button);
    ASSERT_GE(shown.size(), 3u);
    // The same call opens and closes. Opened, the buttons stand at 50, 100, 150 and so on; closed,
    // they all lie at 0 again.
    title->OpenButtons(), game.wait(.5f);
    for (size_t i = 0; i < shown.size(); i++) EXPECT_FLOAT_EQ(shown[i]->position().x, 50 * float(i + 1));
    title->OpenButtons(), game.wait(.5f);
    for (auto& button : shown) EXPECT_FLOAT_EQ(button->position().x, 0);
}
