// The server's copy of a save: whatever goes wrong on the way, it ends with the last text of every slot.
#include <filesystem>

#include "engine/base/bridge.h"
#include "engine/base/json.h"
#include "game/core/save_data_manager.h"
#include "game/flow/main_panel.h"
#include "game/items/energy.h"
#include "game/sdk/server_save_manager.h"
#include "game/ui/tips_window.h"
#include "tests/game/online_game.h"

namespace {
// Options outlive a game, so the destructor clears those that these tests set; otherwise the next
// test would meet a failing or slow server.
struct Uploads : testing::Test {
    Uploads() { setOption("server-seed", "1"); }
    ~Uploads() override {
        for (auto option : {"offline", "server-failures", "server-seed", "server-delay"}) clearOption(option);
    }
    static std::string slot(const char* key) { return SaveDataManager::GetGameArchiveDic(key); }
    static void save(const char* key, int value) { SaveDataManager::SaveData(key, std::to_string(value)); }

    // What another device would find
    static std::string onServer(const char* key) {
        // Asks the server directly and leaves the device's slots out of it, for at most 10
        // seconds. A missing slot gives the word nothing, which differs from an empty text.
        std::string answer;
        QKalvora::getGameArchive(key, Action<std::string>([&](const std::string& reply) { answer = reply; }));
        for (int i = 0; i < 100 && answer.empty(); i++) stepFrame(.1f);
        return Json::parse(answer)["data"][key].text("nothing");
    }
};
}

TEST_F(Uploads, WhatIsWrittenDuringAnUploadGoesWithTheNext) {
    Game game;
    logIn();
    waitForUploads();
    setOption("server-delay", "5");
    save("44", 1);
    game.wait(12);  // the upload is on its way
    // Both are written while the upload with 1 still waits for its answer. When that answer comes
    // it may settle only the 1, or the 2 would never be sent.
    save("44", 2), save("45", 1);
    waitForUploads();
    EXPECT_EQ(onServer("44"), "2");
    EXPECT_EQ(onServer("45"), "1");

    save("44", 3);
    appQuits();  // takes the last words along
    // From here the 3 can come from nowhere but the server.
    forgetThisDevice();
    logIn();
    EXPECT_EQ(slot("44"), "3");
    EXPECT_EQ(game.errors, std::vector<std::string>());
}

TEST_F(Uploads, ASaveThatHasLostItsPlayerDoesntReplaceTheOneOnTheDevice) {
    Game game;
    logIn();
    save("1", 7), save("44", 8);
    waitForUploads();
    appQuits();
    AndroidClass publisher("com.vantorix.publisher.Script");
    // Neither answer has slot 1, though the second still has 44. Taken at its word, such a save
    // would replace the 7 on the device.
    for (const char* left : {R"({"status":1,"data":{"10000":"x"}})", R"({"status":1,"data":{"10000":"x","44":"8"}})"})
        publisher.call("answer", "getgameArchiveT", left);
    logIn();
    EXPECT_TRUE(slot("1").starts_with("7+")) << slot("1");
}

TEST_F(Uploads, WhoLoggedInElsewhereIsToldBeforeHePlaysOn) {
    Game game;
    logIn();
    AndroidClass("com.vantorix.publisher.Script").call("answer", "gameArchiveT", R"({"status":2005})");
    game.wait(25);
    EXPECT_TRUE(game.logged("与服务器断开连接，请重新登录。"));
    EXPECT_TRUE(*TipsWindow::isHaveWindow);
}

TEST_F(Uploads, FailuresAndRestartsLoseNothing) {
    Game game;
    logIn();
    int value = 0;
    for (int round = 0; round < 6; round++) {
        setOption("server-failures", "0.7");
        for (int i = 0; i < 400; i++) {
            // Two of three writes go to 44, the third to 5050, and the server is out of reach for
            // steps 100 to 199.
            save(i % 3 ? "44" : "5050", ++value);
            setOption("offline", i / 100 == 1 ? "1" : "0");
            stepFrame(.1f);
        }
        // 5050 is written last but one, so it ends one below 44. In the first round the 400 writes
        // are followed by 401 for 5050 and 402 for 44.
        save("5050", ++value), save("44", ++value);
        if (round % 2) appQuits();  // else the game dies
        (void)settings().flush();
        setOption("server-failures", "");
        logIn();
        ASSERT_EQ(slot("44"), std::to_string(value));
        ASSERT_EQ(slot("5050"), std::to_string(value - 1));
    }
    waitForUploads();
    forgetThisDevice();
    logIn();
    EXPECT_EQ(slot("44"), std::to_string(value));
    EXPECT_EQ(slot("5050"), std::to_string(value - 1));
}

TEST_F(Uploads, AFailedDownloadNeverMakesANewPlayer) {
    Game game;
    logIn();
    save("44", 7);
    waitForUploads();
    for (int round = 0; round < 8; round++) {
        forgetThisDevice();
        setOption("server-failures", "0.3");
        logIn();
        EXPECT_EQ(slot("44"), "7");
    }
    // Had a failed download been taken for an empty save, an upload could have replaced the 7 on
    // the server as well.
    setOption("server-failures", "");
    waitForUploads();
    EXPECT_EQ(onServer("44"), "7");
}

// A window on the login screen starts managers that find no save, and write that of a new player.
TEST_F(Uploads, WhatIsWrittenBeforeALoginIsNobodys) {
    Game game;
    logIn();
    MainPanelManager::SetTutorial("FirstCG", 2);
    EnergysManager::Instance()->UseEnergys(50, {}, {});
    waitForUploads();
    for (const char* delay : {"0", "4"}) {  // the tables are there before the answers
        forgetThisDevice();
        // 1500 seconds in each of two rounds, so 3000 have been added when the energy is read at
        // the end.
        game.date += TimeSpan::ofSeconds(1500);
        loadScene("login");
        game.wait(.5f);
        AndroidClass("com.vantorix.publisher.Script").call("send", "ShowPage", R"({"title":"公告","text":"今晚维护"})");
        // Waits until the managers have written something under nobody's name; without that the
        // login would have nothing to throw away and the test would prove nothing.
        for (int i = 0; i < 100 && ServerSaveManager::SendDataCache->empty(); i++) stepFrame(.1f);
        ASSERT_FALSE(ServerSaveManager::SendDataCache->empty());
        setOption("server-delay", delay);
        findFirst<PlayerLoad>()->BtnOfLoad();
        for (int i = 0; i < 300 && sceneName() != "start"; i++) stepFrame(.1f);
        ASSERT_TRUE(PlayerLoad::isUserLoad);
        EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 2) << delay;
        clearOption("server-delay");
        waitForUploads();
    }
    EXPECT_EQ(EnergysManager::Instance()->GetEnergys(), 60) << "with what has come back";
}

// A window on the login screen has started the managers, with what a new player has.
TEST_F(Uploads, WhoseSaveDoesNotArriveKeepsIt) {
    Game game;
    logIn();
    MainPanelManager::SetTutorial("FirstCG", 2);
    waitForUploads();
    for (const bool givesUp : {true, false}) {
        forgetThisDevice();
        loadScene("login");
        TipsWindow::Instance()->CreatTips("今晚维护");
        game.loadTables();
        save("44", 1);
        setOption("server-failures", "getgameArchiveT=lost");
        findFirst<PlayerLoad>()->BtnOfLoad();
        // Either one second and then a quit, or 15 seconds in which the game has to do without the
        // lost answer. In both cases the 1 written above must not reach the player's save.
        game.wait(givesUp ? 1 : 15);
        ASSERT_TRUE(PlayerLoad::isUserLoad);
        if (givesUp) appQuits();
        clearOption("server-failures");
        forgetThisDevice();
        logIn();
        EXPECT_EQ(MainPanelManager::GetTutorial("FirstCG"), 2) << givesUp;
        EXPECT_EQ(slot("44"), "") << givesUp;
    }
}

TEST_F(Uploads, WhatTheServerHasDamagedComesFromTheDevice) {
    Game game;
    logIn();
    save("44", 1), save("45", 2), save("46", 3);
    waitForUploads();
    logIn();  // now the device has all of it
    const std::string mark = slot("50");
    auto damage = [&] {
        AndroidClass publisher("com.vantorix.publisher.Script");
        publisher.call("answer", "getgameArchiveT", R"({"status":1,"data":{},"damaged":["10000"]})");
        Json reply = Json::parse(R"({"status":1,"data":{"45":"?","46":"4"},"damaged":["10000","44","45"]})");
        reply["data"]["50"] = mark;
        publisher.call("answer", "getgameArchiveT", reply.write());
        logIn();
        game.play("until startButton; wait 3");
        return slot("44") + slot("45") + slot("46");
    };
    quietLog(true);
    // 44 and 45 are damaged and come from the device, 1 and 2, even though the reply has a
    // question mark for 45. 46 is whole and comes from the server as 4.
    EXPECT_EQ(damage(), "124") << "what isn't damaged is as the server says";
    EXPECT_FALSE(TipsWindow::Instance()->isTelling()) << "nothing is lost";
    waitForUploads();
    EXPECT_EQ(onServer("44") + onServer("45"), "12");
    forgetThisDevice();
    // Without the device's copy 44 is empty, 45 is what the damaged reply holds and 46 is 4.
    EXPECT_EQ(damage(), "?4") << "better than a new player";
    EXPECT_TRUE(TipsWindow::Instance()->isTelling());
    quietLog(false);
}

// What waits on this device must not come over what the player did on another one meanwhile.
TEST_F(Uploads, TheDeviceThatPlayedLastWins) {
    Game game;
    logIn();
    save("44", 1);
    waitForUploads();
    setOption("offline", "1");
    save("44", 2);
    std::string file = settings().file();
    (void)settings().flush();
    // Keeps the first device as it is now, with the 2 that was never uploaded, to be put back once
    // the second one has played.
    std::filesystem::copy_file(file, file + ".first");
    setOption("offline", "0");

    forgetThisDevice();
    // Moved away so that the next login is that of another device; the id comes back together with
    // the copied settings.
    std::filesystem::rename(userPath("device-id"), userPath("first-id"));
    logIn();
    EXPECT_EQ(slot("44"), "1");
    save("44", 3);
    waitForUploads();

    forgetThisDevice();
    std::filesystem::rename(userPath("first-id"), userPath("device-id"));
    std::filesystem::rename(file + ".first", file);
    logIn();
    EXPECT_EQ(slot("44"), "3");
}

// The other process of the test below. It tells which values are on its disk.
TEST_F(Uploads, DISABLED_PlaysUntilItIsKilled) {
    quietLog(true);
    logIn();
    setOption("server-failures", getenv("FAILURES"));
    for (int value = readInt(slot("44"), 0) + 1;; value++) {
        save("44", value), save("5052", value);
        stepFrame(.1f);
        // Reports only after a flush that succeeded, so a value that was told is on the disk. It
        // ends when a report fails.
        if (value % 16 == 0 && settings().flush() && !report(value)) return;
    }
}

TEST_F(Uploads, KilledAtAnyMoment) {
    TemporaryFolder folder;
    const std::string data = folder / "data";
    for (int round = 0; round < 6; round++) {
        // The last argument grows by 37 each round, from 20 to 205, so the kill falls at another
        // moment; odd rounds add failures. The folder stays, so each round goes on from the values
        // of the one before.
        int saved =
            killWhilePlaying("Uploads.DISABLED_PlaysUntilItIsKilled", data, round % 2 ? "0.5" : "", 20 + 37 * round);
        Game game;
        setOption("data", data);
        logIn();
        std::string value = slot("44");
        // More may have reached the disk than was told, but never less.
        EXPECT_GE(readInt(value, 0), saved);
        EXPECT_GE(readInt(slot("5052"), 0), saved);
        waitForUploads();
        EXPECT_EQ(onServer("44"), value);
        if (round % 3 != 2) continue;
        forgetThisDevice();
        logIn();
        EXPECT_EQ(slot("44"), value);
    }
}
