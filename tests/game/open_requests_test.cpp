// What is paid for or won at the publisher's counts exactly once, whatever becomes of the answer, the game or the
// device.
#include "game/sdk/open_requests.h"
#include "game/core/panel_name.h"

#include "engine/base/files.h"
#include "engine/base/text.h"
#include "engine/screen/controls.h"
#include "game/core/player_data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/table_file.h"
#include "game/flow/cover.h"
#include "game/flow/rename.h"
#include "game/flow/ui_game_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/sensitivity_check_data_manager.h"
#include "game/ui/ui_manager.h"
#include "tests/game/online_game.h"
#include "tests/held_disk.h"

namespace {
// What a player owns at first, what a new name costs and what the gift code brings. The tests set
// the first amounts outright, so their sums are exact.
constexpr int kBeginning = 10000, kPrice = 200, kDiamondsOfCode = 300, kGoldOfCode = 20000;
// What the real name window brings.
constexpr int kDiamondsOfName = 200, kGoldOfName = 20000;

struct PaidRequests : testing::Test {
    PaidRequests() { setOption("server-seed", "1"); }
    // Clears also what a test sets halfway, so that one that fails early doesn't leave its
    // failures or its damaged tables to the next.
    ~PaidRequests() override {
        for (auto option : {"server-failures", "server-seed", "tables"}) clearOption(option);
    }
    static int held(AllItems goods) { return ItemsManager::Instances()->GetItems(goods); }
    static std::string playerName() { return PlayerDataManager::Instance()->Player.PlayerName; }

    // A player whose next name costs, called knight0
    static void becomeKnight() {
        // The new amounts and the name belong together: the checks below derive one from the
        // other.
        SettingsStore::Group together(settings());
        ItemsManager::Instances()->SetItems(AllItems::钻石, kBeginning);
        ItemsManager::Instances()->SetItems(AllItems::金币, 0);
        // Six letters and then a number: the test that gets killed reads the count of paid names
        // from the seventh character on.
        PlayerDataManager::Instance()->SavePlayerName("knight0");
    }
    // Goes through the window as a player would, so that the price is taken by the game's own code
    // and not by the test.
    static void rename(const std::string& name) {
        UIManagerBase::Instances()->OpenPanel(PanelName::ReName_Window);
        auto window = ReNamePanelManager::Instance();
        window->object()->below("input")->get<InputField>()->set(name);
        window->BtnOfSure();
    }
    static void typeCode(const std::string& code) {
        auto cover = CoverManager::Instance();
        cover->ShowCDKeyWindow(true);
        findShown("CDKeyInput")->get<InputField>()->set(code);
        cover->GetCDKey();
    }
    // Asks about the nickname by hand, so that the tests don't depend on when the game would do so
    // by itself.
    static void lookForVerdict() {
        auto names = SensitivityCheckDataManager::Instance();
        names->DelateSensitivityCheck(SensitivityCheckType::用户昵称);
        names->GetSensitivityCheckState();
    }
    // Counts on the key being gone once no request is open.
    static bool isAnyOpen() { return MPlayerPrefs::HasKey("openRequests"); }
    // Up to a hundred rounds of five seconds each, left as soon as nothing is open. The
    // publisher's failures should be switched off before, or requests that are never answered stay
    // open and the check at the end fails.
    static void finish(Game& game) {
        for (int i = 0; i < 100 && isAnyOpen(); i++) {
            lookForVerdict();
            game.wait(5);
        }
        EXPECT_FALSE(isAnyOpen());
    }
};
}

TEST_F(PaidRequests, CountOnceWhateverBecomesOfTheAnswer) {
    for (const char* fate : {"served", "late", "error", "lost", "never"})
        for (bool isRestarted : {false, true}) {
            SCOPED_TRACE(std::string(fate) + (isRestarted ? ", restarted" : ""));
            Game game;
            logIn(true);
            becomeKnight();
            UIManagerBase::Instances()->OpenPanel(PanelName::RealName_Window);
            findShown("describePanel")->get<Button>()->onClick();
            game.wait(1);
            std::string failures;
            // All five kinds of request meet the same fate in a run: the new name, the code, the
            // look at the name check, the acknowledgement and the real name reward.
            for (auto request : {"modifyNickName", "getCDKeyT", "delSensitivity", "acknowledgeT", "getRealNameReward"})
                failures += std::string(request) + "=" + fate + ",";
            if (fate != std::string("served")) setOption("server-failures", failures);
            findShown("awardPanel")->get<Button>()->onClick();
            rename("knight1");
            typeCode("VANTORIX");
            // The price is gone as soon as the name is asked for, before any answer.
            EXPECT_EQ(held(AllItems::钻石), kBeginning - kPrice);
            // After .3 seconds the restart falls among requests that are still under way; 70
            // seconds give the running game time to meet its failures and try again.
            game.wait(isRestarted ? .3f : 70);
            if (isRestarted) {
                (void)settings().flush();
                // Logs in anew from what was just flushed, so open requests must be found in the
                // saved settings.
                logIn(true);
            }
            setOption("server-failures", "");
            finish(game);
            // The same code in small letters, after the first one was served, must bring nothing
            // more.
            typeCode("vantorix");
            finish(game);
            EXPECT_EQ(playerName(), "knight1");
            // 10000 - 200 + 300 + 200 = 10300 diamonds, and 40000 gold below. Anything served
            // twice or lost shows as a different sum.
            EXPECT_EQ(held(AllItems::钻石), kBeginning - kPrice + kDiamondsOfCode + kDiamondsOfName);
            EXPECT_EQ(held(AllItems::金币), kGoldOfCode + kGoldOfName);
        }
}

TEST_F(PaidRequests, GoOutOnceTheirPriceIsSaved) {
    static int asked = 0;
    // Static because the function without captures counts into it, and because the kind must stay
    // valid for as long as the requests may look it up.
    static const RequestKind probe("probe", {.ask = [](const OpenRequest&) { asked++; }});
    Game game;
    logIn(true);
    // While the disk is held nothing gets saved. A request that went out now could be served, and
    // a game killed at that moment would have forgotten that it paid.
    HeldDisk disk;
    OpenRequests::Open("probe", "1", 5);
    game.wait(5);
    EXPECT_EQ(asked, 0);
    disk.letGo();
    game.wait(2);
    EXPECT_EQ(asked, 1);
}

TEST_F(PaidRequests, AreFinishedOnAnotherDevice) {
    Game game;
    logIn();
    becomeKnight();
    setOption("server-failures", "modifyNickName=never,getCDKeyT=never");
    rename("admin1");  // which the publisher refuses
    typeCode("VANTORIX");
    game.wait(1);
    // The open requests must have reached the publisher's save, since the device is forgotten next
    // and nothing else remembers them.
    waitForUploads();
    setOption("server-failures", "");
    forgetThisDevice();
    logIn();
    finish(game);
    // The refused name gives its price back: 10000 - 200 + 200 + 300 = 10300.
    EXPECT_EQ(held(AllItems::钻石), kBeginning + kDiamondsOfCode);
    EXPECT_EQ(held(AllItems::金币), kGoldOfCode);
    EXPECT_EQ(playerName(), "knight0");
}

TEST_F(PaidRequests, WhatOneWasToldIsThereOnAnotherDeviceAtOnce) {
    Game game;
    logIn();
    becomeKnight();
    waitForUploads();
    typeCode("VANTORIX");
    game.wait(1);
    EXPECT_EQ(held(AllItems::金币), kGoldOfCode);
    // There is no wait for uploads after the code on purpose: what the player has been shown must
    // already be in the save that another device loads.
    forgetThisDevice();
    logIn();
    EXPECT_EQ(held(AllItems::金币), kGoldOfCode);
}

// Behind the screen that tells of a damaged table nothing can be given.
TEST_F(PaidRequests, WaitForTablesThatCanBeRead) {
    Game game;
    const std::string folder = userPath("tables");
    // The order matters: here tablePath still leads to the game's own tables, and after the option
    // is set it leads to the copy. Damaging the table before that would spoil the real one for the
    // other tests.
    std::filesystem::copy(std::filesystem::path(tablePath("Card")).parent_path(), folder);
    setOption("tables", folder);
    replaceFile(tablePath("Card"), "damaged");
    auto answer = [] {
        std::string rewards = fillIn("[\"1_{0}_{1}\"]", int(AllItems::金币), kGoldOfCode);
        UIGameManager::Instance();
        return OpenRequests::Answer("gift code", "A", R"({"status": 1, "receipt": "1", "data": )" + rewards + "}");
    };
    OpenRequests::Open("gift code", "A");
    // The answer fails before anything is given, and the request stays open. That is why the same
    // answer can be given again below and then counts.
    EXPECT_THROW(answer(), std::runtime_error);

    clearOption("tables");
    game.restart();
    game.loadTables();
    const int before = held(AllItems::金币);
    EXPECT_TRUE(answer());
    EXPECT_EQ(held(AllItems::金币), before + kGoldOfCode);
}

// The other process of the test below. A new name bears the number of those that he has paid for; every third attempt
// is one that the publisher refuses.
TEST_F(PaidRequests, DISABLED_AreMadeUntilTheGameIsKilled) {
    quietLog(true);
    // The device's clock is this variable, moved on by a tenth of a second with each frame, so
    // that game time runs in step however fast the loop turns.
    DateTime date{2024, 3, 7, 12};
    setDeviceClock([&] { return date; });
    // The name of the folder, chosen by the test below, tells who plays.
    logIn(userPath("").find("guest") != std::string::npos);
    becomeKnight();
    (void)settings().flush();
    setOption("server-failures", getenv("FAILURES"));
    for (int frame = 0, attempt = 0;; frame++) {
        // The report comes after the flush. It starts the time until the kill, so the player is
        // knight0 on the disk at the earliest kill.
        if (frame == 0 && !report(0)) return;
        if (frame == 10) typeCode("VANTORIX");
        if (frame % 20 == 0) lookForVerdict();
        if (!OpenRequests::IsOpen(SensitivityCheckDataManager::NICKNAME_REQUEST)) {
            // Both beginnings have six characters, but a refused name doesn't become the player's,
            // so the number goes up just with paid ones: knight1, knight2, then admin03 is
            // refused, then knight3.
            int next = readInt(playerName().substr(6), 0) + 1;
            rename((++attempt % 3 ? "knight" : "admin0") + std::to_string(next));
        }
        date += TimeSpan::ofSeconds(.1);
        stepFrame(.1f);
        usleep(200);
    }
}

TEST_F(PaidRequests, CountOnceWhenTheGameIsKilledAtAnyMoment) {
    TemporaryFolder folder;
    // The kill comes 1, 5, 17, 37 and finally 325 milliseconds after the report, so it hits the
    // start as well as later requests. Odd rounds play as guests, and rounds 2, 3, 6 and 7 have
    // failures.
    for (int round = 0; round < 10; round++) {
        const bool isGuest = round % 2;
        const char* failures = round % 4 < 2 ? "" : "0.3";
        const std::string data = folder / ((isGuest ? "guest" : "account") + std::to_string(round));
        SCOPED_TRACE(data);
        killWhilePlaying("PaidRequests.DISABLED_AreMadeUntilTheGameIsKilled", data, failures, 1 + round * round * 4);

        Game game;
        setOption("data", data);
        logIn(isGuest);
        finish(game);
        typeCode("VANTORIX");  // in case that he had not come to it
        finish(game);
        auto check = [] {
            // The name itself says how often was paid: knight3 must hold 10000 + 300 - 3 * 200 =
            // 9700 diamonds. A name without a number gives -1, and the sum doesn't fit.
            const int paidNames = readInt(playerName().substr(6), -1);
            EXPECT_EQ(held(AllItems::钻石), kBeginning + kDiamondsOfCode - kPrice * paidNames) << playerName();
            EXPECT_EQ(held(AllItems::金币), kGoldOfCode);
        };
        check();
        // A guest isn't looked for on another device; for an account the same sums must hold
        // there.
        if (isGuest) continue;
        waitForUploads();
        forgetThisDevice();
        logIn();
        check();
    }
}
