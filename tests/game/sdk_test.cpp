// The game's side of the publisher: what it asks, and what it makes of the answers.
#include "engine/base/bridge.h"
#include "game/chat/platform_bridge.h"
#include "game/core/player_data_manager.h"
#include "game/sdk/get_all_archive.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/sdk/host_ping.h"
#include "game/sdk/q_common_api.h"
#include "game/sdk/q_item_manager.h"
#include "game/sdk/server_save_manager.h"
#include "game/sdk/test_helper.h"
#include "game/ui/tips_window.h"
#include "tests/game/chat_servers.h"
#include "tests/game/game_fixture.h"

namespace {
// Replies are laid up by request name through the bridge, so answer() has to come before the call
// that asks for it.
struct Sdk : GameTest {
    AndroidClass publisher{"com.vantorix.publisher.Script"};
    void answer(const char* request, const std::string& text) { publisher.call("answer", request, text); }
};
}

TEST_F(Sdk, AccountsAreReadFromTheirTexts) {
    auto account = SDKAccount::Parse(R"({"uid":42,"nickname":"a","userType":3,"changed":"1","archive":{"k":1}})");
    // A numeric uid becomes text and the archive object is kept as its JSON text. Absent fields
    // have their own marks: -1 for loginStatus and -2 for userType.
    EXPECT_EQ(account->uid + account->nickname + account->archiveJson, R"(42a{"k":1})");
    EXPECT_EQ(account->userType, 3);
    EXPECT_TRUE(account->isUIDChanged);
    EXPECT_EQ(account->loginStatus, -1);
    EXPECT_EQ(SDKAccount::Parse("{}")->userType, -2);
    // An empty object is still an account with default values; empty text or a JSON array gives
    // none at all.
    EXPECT_FALSE(SDKAccount::Parse("") || SDKAccount::Parse("[1]"));

    for (auto [reply, status] : {std::pair("1", 1), {"0", 0}, {"no", 0}, {"2005", 2005}, {"", 0}}) {
        answer("doInit", reply);
        // -9 stays if no answer comes, and -8 marks an answer without an account. The two have to
        // differ from the statuses in the list, or a lost callback could pass for a reply.
        int found = -9;
        bool hasUid = false;
        QKalvora::doInit(0, Action<Shared<SDKAccount>>([&](const Shared<SDKAccount>& who) {
                             found = who ? who->loginStatus : -8, hasUid = who && !who->uid.empty();
                         }));
        game.frames(3);
        // Failures come as an account that carries just the status, 2005 for instance, with an
        // empty uid; text such as "no" reads as 0.
        EXPECT_EQ(found, reply == std::string("1") ? -8 : status) << reply;  // nobody is logged in: there is no account
        EXPECT_FALSE(hasUid);
    }
}

TEST_F(Sdk, ParametersComeAsTheyAre) {
    int heard = 0;
    QKalvora::OnGotPackageListData(Action<>([&] { heard++; }));
    // A listener that registers after the data has arrived is called at once, otherwise it waits.
    // An earlier test may have fetched the data, so the expected count is taken from the flag.
    EXPECT_EQ(heard, *QKalvora::isAlreadyGotPacksData);
    answer("getPacksListT",
           R"({"status":1,"param":{"a":1.5,"addLocal_1_bad":"x","addLocal_1_lives":"5","no":"-3","two":2,
                               "is":true,"empty":""}})");
    QKalvora::getPackageListData();
    game.frames(3);
    // The prefix addLocal_1_ sends a parameter into the local settings under the rest of its name:
    // addLocal_1_lives becomes lives.
    EXPECT_EQ(settings().integer("lives"), 5);
    // 1.5 isn't a whole number, so the integer reader returns its fallback 7 while the float
    // reader takes the value.
    EXPECT_EQ(QBaseData::GetServerParamI("a", 7), 7);
    EXPECT_EQ(QBaseData::GetServerParamF("a", 7), 1.5f);
    EXPECT_EQ(QBaseData::GetServerParamS("a", ""), "1.5");
    // Truth is read from numbers: -3 is false despite the fallback true, and 2 is true. A JSON
    // true doesn't count as one, and an empty text gives way to the fallback.
    EXPECT_FALSE(QBaseData::GetServerParamB("no", true));
    EXPECT_TRUE(QBaseData::GetServerParamB("two", false));
    EXPECT_FALSE(QBaseData::GetServerParamB("is", false));
    EXPECT_EQ(QBaseData::GetServerParamS("empty", "none"), "none");

    int before = heard;
    answer("getPacksListT", R"({"status":0,"param":{"a":9}})");
    QKalvora::getPackageListData();
    game.frames(3);
    // A refused request still wakes the listener, so that nobody waits forever, but the parameters
    // fetched before stay: a is 1.5 and not 9.
    EXPECT_EQ(heard, before + 1);
    EXPECT_EQ(QBaseData::GetServerParamS("a", ""), "1.5");
}

TEST_F(Sdk, NoticesWithDamagedNumbersAreLeftOut) {
    // A number that is present but damaged, such as the id "1?" or the type 1.5, drops the notice.
    // A missing one doesn't, which is why "d" is kept beside "a".
    answer("getNotice", R"({"status":1,"data":[{"id":"1","title":"a","value":"x","notice_type":1},
                        {"id":"1?","title":"b","value":"x"},{"id":2,"type":1.5,"title":"c","value":"x"},{"title":"d"}]})");
    std::string titles;
    QCommonAPI::getGameNotice(true,
                              Action<std::string, std::vector<QGameNoticeItem>>([&](const auto&, const auto& notices) {
                                  for (auto& notice : notices) titles += notice.title;
                              }));
    game.frames(3);
    EXPECT_EQ(titles, "ad");
}

TEST_F(Sdk, WhoAsksLastGetsAllAnswersButUploadsWaitForEachOther) {
    std::string first, second;
    QKalvora::checkHeart(Action<std::string>([&](const std::string&) { first += "x"; }));
    QKalvora::checkHeart(Action<std::string>([&](const std::string&) { second += "x"; }));
    game.frames(3);
    // Both requests are answered, but the second callback has replaced the first and so hears two
    // replies.
    EXPECT_EQ(first + "-" + second, "-xx");

    std::string uploads;
    auto upload = [&](const char* name) {
        QKalvora::GameArchive("{}", Action<bool, std::string>([&uploads, name](bool ok, const std::string&) {
                                  uploads += name + std::string(ok ? "+" : "-");
                              }));
    };
    // The three replies are used in order: upload a gets none, b an empty text and c a success.
    // Nothing is reported after 29 seconds, since b and c wait until a runs out of time at about
    // 30; then the queue empties as a-b-c+.
    publisher.call("ignore", "gameArchiveT");
    answer("gameArchiveT", "");
    answer("gameArchiveT", R"({"status":"1"})");
    for (auto name : {"a", "b", "c"}) upload(name);
    game.wait(29);
    EXPECT_EQ(uploads, "");
    game.wait(2);
    EXPECT_EQ(uploads, "a-b-c+");
}

TEST_F(Sdk, TheDownloadAsksForAllSlots) {
    std::string asked;
    // Takes the place of the Java class to catch the slot list as it leaves the game. No reply is
    // sent, and the list is compared by its two ends only.
    BridgeClass listener("com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                         {{"getgameArchiveT", [&](std::string slots, std::string) { asked = slots; }}});
    GetAllArchive::DownLoadArchive(Action<>(), Action<>());
    EXPECT_TRUE(asked.starts_with("1|4|5|6|"));
    EXPECT_TRUE(asked.ends_with("|5098|5099|10000"));
}

TEST_F(Sdk, RewardsReachTheItemStoreAndTheGame) {
    // Plays the game's side of the SDK and records what reaches it. The level of 12 matters: it
    // makes the reward for stage 10 below useless.
    struct Inf : QSDKInf {
        std::string tips, rewards;
        int level = 12, opened = 0;
        void ShowAlertTip(const std::string& tip) override { tips += tip; }
        std::string getPackageData() override { return ""; }
        bool ChangeItemCount(int, int, bool) override { return true; }
        void UpgradeItem(int, int, bool) override {}
        int GetGameLevel(bool) override { return level; }
        void OpenLevel(int count, QOpenLevelType) override { opened = count; }
        void OnGotServerItemReward(const std::string& data) override { rewards += data; }
    };
    auto inf = std::make_shared<Inf>();
    QKalvora::RegisterSDKInf(inf);
    // Both items start from a count of zero, so that the totals below come from this test alone.
    QItemManager::SynchronizeItem(1, 0, 1), QItemManager::SynchronizeItem(2, 0, 1);
    bool isGood = false;
    // 1_1_300 adds 300 of item 1, 3_1_10 would open stage 10 but the player is at 12, and the
    // unreadable entry doesn't stop the others.
    answer("getCDKeyT", R"({"status":"1","data":["1_1_300","3_1_10","1_77_1","junk"]})");
    QKalvora::GetCDKeyData("CODE", Action<bool, std::string>([&](bool ok, const std::string&) { isGood = ok; }));
    game.frames(5);  // it is saved, sent and answered
    EXPECT_TRUE(isGood);
    EXPECT_EQ(inf->tips, "恭喜你获得钻石x300\n");
    EXPECT_EQ(inf->opened, 0) << "the player is further already";
    EXPECT_NE(inf->rewards.find(R"("from":"cdkey")"), std::string::npos);
    // The stored text is id_count_kind with a comma after each item; item 2 has a count of zero
    // and is left out.
    EXPECT_EQ(QItemManager::GetItemDataString(), "1_300_1,");

    std::vector<int> heard;
    OnEvent listener([&](Ref<Thing>, const QGameEvent& evt) {
        // The cast relies on the listener being registered for this one event name, whose events
        // carry the change in nums.
        heard.push_back(static_cast<const QItemCountChangeEvent&>(evt).nums);
    });
    for (int i = 0; i < 2; i++) QGameEventDispatcher::addListener("QItemCountChangeEvent", listener);
    auto why = LogData::Get(QPayReason::购买物品, 5, 1, 1);
    EXPECT_FALSE(QItemManager::UseItem(1, 301, why));
    EXPECT_TRUE(QItemManager::UseItem(1, 300, why));
    // The same listener added twice hears the event once, and the refused use of 301 out of 300
    // raises none.
    EXPECT_EQ(heard, std::vector{-300});
    EXPECT_EQ(QItemManager::GetItemDataString(), "");
    // The second addition would overflow an int; the count stays at the largest value instead of
    // turning negative.
    for (int i = 0; i < 2; i++) QItemManager::AddItem(1, INT_MAX);
    EXPECT_EQ(QItemManager::GetItemDataString(), "1_2147483647_1,") << "more than it can count";
}

TEST_F(Sdk, FailuresAreToldOnce) {
    // An empty told means that no message is expected in the log for that reply.
    struct Case {
        const char *reply, *told;
        int status;
    } cases[] = {{R"({"status":1})", "", 1},
                 {R"({"status":"3"})", "[错误码:3]", 3},
                 {R"({"status":1001})", "黑名单", 1001},
                 {R"({"status":2014})", "请重新登录", 2014},
                 {"nonsense", "读取数据获取失败", 0},
                 {"{}", "读取数据获取失败", 0}};
    for (auto& c : cases) {
        game.log.clear();
        int after = 0, special = -1;
        // The follow-up runs at once when the reply can't be read, but with status 3 it waits for
        // the button in the window. Statuses 1001 and 2014 don't continue at all.
        EXPECT_EQ(ServerSaveManager::CatchServerError("读取", c.reply, Action<>([&] { after++; })), c.status);
        EXPECT_EQ(*TipsWindow::isHaveWindow, c.status > 1) << c.reply;
        EXPECT_TRUE(!*c.told || game.logged(c.told)) << c.reply;
        if (*TipsWindow::isHaveWindow && c.status == 3) TipsWindow::Instance()->BtnSure(true);
        EXPECT_EQ(after, c.status == 0 || c.status == 3) << c.reply;
        // The flag is static, so it is lowered before the second call; otherwise the window of the
        // first would be taken for a new one.
        TipsWindow::isHaveWindow = false;
        // A caller with a handler of its own gets the status, success included, and no window
        // opens.
        ServerSaveManager::CatchServerError("读取", c.reply, {}, Action<int>([&](int status) { special = status; }));
        EXPECT_EQ(special, c.status);
        EXPECT_FALSE(*TipsWindow::isHaveWindow);
    }
}

TEST_F(Sdk, HeartbeatsBringTimeMailAndPayments) {
    game.loadTables();
    QKalvora::doInit(0, {});
    game.wait(1);
    int beats = 0, mails = 0;
    std::string reply =
        R"({"status":1,"data":{"time":60,"token_code":"hush","date":"2024-03-08 01:00:00","pay_sum":"6"}})";
    // The reply is captured by reference, so assigning it later changes what the next beat
    // receives. Mail requests are merely counted and get no answer.
    BridgeClass counting("com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                         {{"checkHeartT",
                           [&](std::string operation) {
                               beats++;
                               sendReply({"SDKLinkUI", operation, reply});
                           }},
                          {"getAllMailListT", [&](std::string) { mails++; }}});
    // The mail list is fetched by the first beat only while this static flag is down, so it has to
    // be cleared before the start.
    HeartBeatManager::isGetMailList = false;
    HeartBeatManager::CheckHeartOnStart();
    game.frames(3);
    EXPECT_EQ(TimeDataManager::NowTime().dayText(), "2024-03-08");
    EXPECT_EQ(PlayerDataManager::Instance()->GetTotal(), 6);
    EXPECT_EQ(mails, 1);
    // The reply asked for 60 seconds between beats: nothing more comes after 59, and the second
    // beat falls into the two seconds that follow.
    game.wait(59);
    EXPECT_EQ(beats, 1);
    // Here has_mail stands beside the status and not in data, and it must be found there too. The
    // unreadable date must do no harm.
    reply = R"({"status":1,"has_mail":"1","time":0,"date":"soon"})";
    game.wait(2);
    EXPECT_EQ(beats, 2);
    EXPECT_EQ(mails, 2);
    game.wait(5);
    EXPECT_EQ(beats, 2) << "an interval of 0 would never end";
    reply = R"({"status":1001,"data":{"has_mail":"1"}})";
    // Returning to the app asks at once without waiting for the interval. Status 1001 opens a
    // window and its has_mail is ignored, so the mail count stays at 2.
    appFocused(true);
    game.frames(3);
    EXPECT_EQ(beats, 3);
    EXPECT_EQ(mails, 2);
    EXPECT_TRUE(*TipsWindow::isHaveWindow);
    // The token from the first reply must not show up in the log.
    EXPECT_FALSE(game.logged("hush"));
}

TEST_F(Sdk, LogsTellNoSecrets) {
    // Only the secret's value is replaced; the JSON around it keeps its form so that the log stays
    // readable. Text that isn't JSON comes back unchanged.
    EXPECT_EQ(withoutSecrets(R"({"status":1,"data":[{"secret_key":"hush","time":5}]})"),
              R"({"status":1,"data":[{"secret_key":"***","time":5}]})");
    EXPECT_EQ(withoutSecrets("no json"), "no json");
    EXPECT_EQ(withoutSecrets(""), "");
}

TEST_F(Sdk, ChatServersHaveNumbers) {
    struct Case {
        const char* reply;
        int status, serverId;
        const char* msg;
    } cases[] = {{R"({"status":1,"data":{"serverId":"7"}})", 1, 7, ""},
                 {R"({"status":0,"data":{"serverId":7},"msg":"full"})", 0, 0, "full"},
                 {R"({"status":1})", 1, 0, ""},
                 {"nonsense", 0, 0, ""},
                 {"", 0, 0, ""}};
    for (auto& c : cases) {
        auto answer = ServerIdJson::Parse(c.reply);
        EXPECT_EQ(answer.status, c.status) << c.reply;
        EXPECT_EQ(answer.serverId, c.serverId) << c.reply;
        EXPECT_EQ(answer.msg, c.msg) << c.reply;
    }
}

TEST(SdkInTheEditor, AnswersWithoutAPhone) {
    // The option has to be set before the Game is made and cleared after it is gone, hence the
    // inner block.
    setOption("editor", "1");
    {
        Game game;
        std::string reply;
        QKalvora::doPlatLogin(
            7, Action<int, std::string>([&](int status, const std::string&) { reply = textOf(status); }));
        // No frames run here: in the editor the answer comes within the call itself.
        EXPECT_EQ(reply, "1");
        for (int kind : {0, 3})
            QKalvora::doInit(kind, Action<Shared<SDKAccount>>([&](const Shared<SDKAccount>& account) {
                                 EXPECT_EQ(account->userType, kind == 3 ? 1 : 2);
                                 reply += account->nickname.substr(0, 3);
                             }));
        // The 1 is left from the login, and each of the two doInit kinds adds the first three
        // letters of its nickname.
        EXPECT_EQ(reply, "1PC_PC_");
        EXPECT_EQ(QKalvora::DesEncrypt("same"), "same");
        TestHelper::server = TestHelper::Server([](auto& tag, auto&, auto&, auto answer) {
            // The server's answer nests the list under getActData; the caller receives that list
            // as data, with a status of 1 added.
            if (tag == "GetActivityPageData_812") answer(R"({"data":{"getActData":[1]}})");
        });
        QKalvora::GetActivityPageData(Action<std::string>([&](const std::string& text) { reply = text; }));
        EXPECT_EQ(reply, R"({"status":1,"data":[1]})");
    }
    clearOption("editor");
}

TEST_F(Sdk, TheCheckOfTheNetworkTellsWhichStepHasFailed) {
    const Listener there;
    int closed;
    {
        // The port was free a moment ago and is closed when the block ends, so a connection to it
        // is refused, while the first listener stays open for the whole test.
        const Listener gone;
        closed = gone.port;
    }
    const std::string good = "127.0.0.1:" + textOf(there.port), bad = "127.0.0.1:" + textOf(closed);
    // 70001 stands for the network step and 70002 for the publisher's. The ending -1 comes for the
    // address "nowhere" and -2 for the closed port; an empty text means that both were reached.
    const std::array<std::string, 3> cases[]{
        {good, good, ""}, {bad, good, "70001-2"}, {good, bad, "70002-2"}, {"nowhere", good, "70001-1"}};
    for (auto& [network, publisherHost, answer] : cases) {
        setOption("ping-network", network);
        setOption("ping-publisher", publisherHost);
        std::vector<std::string> told;
        Object::make("ping")->add<HostPing>()->StartPing([&](const std::string& result) { told.push_back(result); });
        // Sockets need real time, so each frame also sleeps a millisecond, and the number of
        // rounds is bounded. For "nowhere" a frame lasts 0.1 seconds of game time, so a long wait
        // there passes quickly.
        for (int i = 0; i < 2900 && told.empty(); i++) {
            game.frames(1, network == "nowhere" ? .1f : .001f);
            usleep(1000);
        }
        // A few more frames would bring out a second report; the comparison below demands exactly
        // one.
        game.frames(9);
        EXPECT_EQ(told, std::vector{answer}) << network << " " << publisherHost;
    }
    clearOption("ping-network");
    clearOption("ping-publisher");
}
