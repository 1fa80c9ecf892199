// The way to the chat server, and back to it after every break.
#include "engine/core/frame.h"
#include "engine/screen/scroll.h"
#include "game/chat/chat_manager.h"
#include "game/chat/chat_panel.h"
#include "game/chat/net/requests.h"
#include "tests/game/chat_session.h"

using namespace NetProtocols;

namespace {
// One line of writer 8 as the server tells it. The line itself carries no number; the answer
// around it does.
std::string lineModule(const std::string& text) {
    Bytes out;
    ChatMsg line;
    line.srcUserId = 8;
    line.msg = text;
    line.Serialize(out);
    return module(UI_TYPE_CHAT, out);
}
// The guild's name is told once for all its lines, so each text here has to get it from the head.
std::string guildModule(const std::string& guild, const std::vector<std::string>& texts) {
    Bytes out;
    out.WriteByte(uint8_t(texts.size()));
    out.WriteString16(guild);
    for (auto& text : texts) {
        // Zeros for 4 + 8 + 4 bytes of numbers and two empty texts with lengths of 2 bytes each:
        // 20 in all.
        out.WriteRaw(std::string(20, '\0'));  // kind, writer, level, icon, name
        out.WriteString16(text);
        out.WriteByte(0);
        out.WriteString16("2026-12-24 09:05:00");
    }
    return module(UI_TYPE_VIEW_ALLY_CHAT, out);
}
}

TEST_F(ChatSession, FollowsTheGatewayLogsInAndAsksForTheModule) {
    openChat();
    ASSERT_TRUE(getsOnline());
    ASSERT_GE(servers.heard.size(), 2u);
    // Eight bytes with 7001 (0x1B59), the ticket behind its length 11, and eight bytes more: 8 + 2
    // + 11 + 8 = 29. The size is given because the text would otherwise end at its first zero.
    EXPECT_EQ(servers.heard[0].rest, std::string("\0\0\0\0\0\0\x1B\x59\0\x0Bticket-7001\0\0\0\0\0\0\0\x64", 29));
    EXPECT_EQ(servers.heard[1].code, C_CONNECT_SERVER);
    // The request ends with the 7 that queryChatServerId gave.
    EXPECT_TRUE(servers.heard[1].rest.ends_with(std::string("\0\0\0\x07", 4))) << "his own server";

    FmRequest::Send(C_UI_ENTER_SERVER);
    EXPECT_TRUE(reaches([&] { return session->EnterChatServer; }));

    std::string said = "?";
    // Online, TrySend calls back at once, and an empty text means that nothing stands in the way.
    session->TrySend([&](const std::string& text) { said = text; });
    EXPECT_EQ(said, "");
    game.frames();
    EXPECT_TRUE(session->isLoggedIn());
}

TEST_F(ChatSession, AnotherModuleTakesItsRequestsFromThenOn) {
    // The servers name 0x3100 by default. With another module the game leaves, connects again and
    // sends its requests there.
    servers.moduleId = 0x3200;
    openChat();
    ASSERT_TRUE(reaches([] { return *RequestStless::isChangeId; }));
    // The game doesn't rush back: after 1.9 seconds it is still offline.
    pass(1.9f, 20);
    EXPECT_EQ(session->socketState, SocketManager::SOCKET_OFFLINE);
    ASSERT_TRUE(getsOnline());
    EXPECT_EQ(servers.callers, 2);
    // The second login doesn't ask for the module again. Otherwise each answer could start another
    // round.
    EXPECT_EQ(servers.count(C_CONNECT_SERVER), 1);
    FmRequest::Send(C_HEART_BEAT);
    ASSERT_TRUE(reaches([&] { return servers.count(C_HEART_BEAT) == 1; }));
    EXPECT_EQ(servers.heard.back().module, 0x3200u);
}

TEST_F(ChatSession, ConnectsAnewWhenHeartbeatsAreLost) {
    servers.silentOn = {C_HEART_BEAT};
    openChat();
    ASSERT_TRUE(getsOnline());
    pass(190, 190);
    // Three heartbeats without an answer in 190 seconds are still borne. The break comes within
    // the next minute.
    EXPECT_EQ(servers.count(C_HEART_BEAT), 3);
    EXPECT_EQ(servers.callers, 1);
    ASSERT_TRUE(session->isLoggedIn());
    for (int i = 0; i < 60 && session->isLoggedIn(); i++) pass(1);
    ASSERT_TRUE(getsOnline());
    EXPECT_EQ(servers.callers, 2);

    // With answers, 400 seconds pass on the same connection, so it was the silence that ended the
    // first one.
    servers.silentOn.clear();
    pass(400, 400);
    EXPECT_EQ(servers.callers, 2);
}

// A server that breaks off in the middle of a frame, says nonsense, or tells its last lines again
TEST_F(ChatSession, FindsBackAfterEveryBreakAndHearsEachLineOnce) {
    openChat();
    // The number 3 belongs to the last of the three lines, which makes them 1, 2 and 3.
    const std::string lines = frame(answerTo(C_UI_CHAT, {lineModule("一"), lineModule("二"), lineModule("三")}, 3));
    const std::vector<std::string> breaks{
        lines.substr(0, lines.size() / 2),
        std::string("\0\0", 2),
        lines + std::string("\xFF\xFF\xFF\xFF", 4),                    // a length below 1
        lines + std::string("\x7F\xFF\xFF\xFF", 4),                    // and one without end
        frame(answerTo(C_UI_CHAT, {lineModule("半")}).substr(0, 70)),  // whose line ends too early
    };
    for (size_t i = 0; i < breaks.size(); i++) {
        ASSERT_TRUE(getsOnline()) << i;
        EXPECT_EQ(servers.callers, int(i) + 1);
        servers.server.say(breaks[i]);
        // The first two say too little to be wrong, and the game would wait for more, so the
        // server has to hang up. From the others the game must turn away by itself.
        if (i < 2) servers.server.hangUp();
        ASSERT_TRUE(reaches([&] { return !session->isLoggedIn(); })) << i;
        pass(.5f);
        EXPECT_FALSE(session->EnterChatServer);
    }
    ASSERT_TRUE(getsOnline());
    servers.server.say(frame(answerTo(C_UI_CHAT, {lineModule("三"), lineModule("四")}, 4)));
    The<ChatManager> manager;
    ASSERT_TRUE(reaches([&] { return manager->worldMsgDatas.size() >= 4; }));
    std::string all;
    for (auto& line : manager->worldMsgDatas) all += line.text();
    EXPECT_EQ(all, "一二三四");

    const std::string history = frame(answerTo(C_UI_ALLY_CHAT_OPEN, {guildModule("星盟", {"五", "六"})}, 2));
    servers.server.say(history + history);
    ASSERT_TRUE(reaches([&] { return manager->familyMsgDatas.size() >= 2; }));
    // The same history was sent twice. This second gives the other copy time to do harm before the
    // lines are counted.
    pass(1, 10);
    ASSERT_EQ(manager->familyMsgDatas.size(), 2u);
    EXPECT_EQ(manager->familyMsgDatas[1].text(), "六");
    EXPECT_EQ(manager->familyMsgDatas[1].allyName, "星盟");
}

TEST_F(ChatSession, WhoeverIsSentAwayFromHisGuildIsBackInTheWorld) {
    // He has to be in a guild before the chat opens, or there would be none to be sent away from.
    settings().set("unionID", 7);
    openChat();
    ASSERT_TRUE(getsOnline());
    auto chat = WChatPanel::Instance();
    chat->EnterFamily();
    servers.server.say(frame(answerTo(C_UI_ALLY_CHAT_OPEN, {guildModule("星盟", {"五"})}, 1)));
    The<ChatManager> manager;
    ASSERT_TRUE(reaches([&] { return manager->familyMsgDatas.size() == 1; }));

    // From here on the platform names the guild 0, which means none. The refusal that follows,
    // with the result 1, is what makes the game notice: it leaves the channel and drops the
    // guild's lines.
    AndroidClass("com.vantorix.publisher.Script")
        .call("answer", "queryUserAllianceId", R"({"status":1,"data":{"id":0}})");
    servers.server.say(frame(answerTo(C_UI_ALLY_CHAT_OPEN, {}, 0, 1)));
    EXPECT_TRUE(reaches([&] { return chat->chatType == ChatType::World; }));
    EXPECT_TRUE(manager->familyMsgDatas.empty());
}

// Each case stops the connection at another stage and expects Connect to report a failure and be
// free again.
TEST_F(ChatSession, NoWaitIsEndless) {
    struct Case {
        const char* name;
        std::function<void()> spoil;
        // Tells that the connection has come as far as the spoiled stage. The counters run on
        // through all cases, so the gateway's case has to be the first: later its callers would be
        // more than one.
        std::function<bool()> isStuck;
        int result;
    };
    int result;
    const std::vector<Case> cases{
        {"a gateway that says nothing", [&] { servers.redirects = false; }, [&] { return servers.gatewayCallers == 1; },
         SocketManager::CON_FAIL_GATE},
        {"a server that refuses", [&] { servers.loginResult = 1; }, [&] { return result != 0; },
         SocketManager::CON_FAIL_LOGIN},
        {"a server that is silent about the module", [&] { servers.silentOn = {C_CONNECT_SERVER}; },
         [&] { return servers.count(C_CONNECT_SERVER) == 1; }, SocketManager::CON_FAIL_GATE},
    };
    for (auto& [name, spoil, isStuck, expected] : cases) {
        // silentOn isn't put back, since the last case alone sets it. A case added after that one
        // would inherit the silence.
        servers.redirects = true;
        servers.loginResult = 0;
        spoil();
        result = 0;
        session->Connect([&](int told) { result = told; });
        ASSERT_TRUE(reaches(isStuck)) << name;
        // Eleven seconds are longer than the session waits for an answer. The refused login is
        // told without this wait.
        pass(11, 11);
        EXPECT_EQ(result, expected) << name;
        EXPECT_EQ(session->ConnectResult, SocketManager::CON_FREE) << name;
    }
}

TEST_F(ChatSession, SaysGoodbyeAndRestsWhileTheChatIsClosed) {
    openChat();
    ASSERT_TRUE(getsOnline());
    ui()->HidePanel(Chat_Window);
    ASSERT_TRUE(reaches([&] { return servers.count(C_EXIT_SERVER) > 0; }));
    EXPECT_FALSE(session->isLoggedIn());
    // After a break the game would be on its way back by now. With the chat closed it stays away.
    pass(3, 30);
    EXPECT_EQ(session->socketState, SocketManager::SOCKET_OFFLINE);

    std::string said = "?";
    // Offline, the callback has to wait for a new connection, which is made for this one purpose.
    // Eleven seconds later it is gone again.
    session->TrySend([&](const std::string& text) { said = text; });
    ASSERT_TRUE(reaches([&] { return said != "?"; }));
    EXPECT_EQ(said, "");
    pass(11, 11);
    EXPECT_EQ(session->socketState, SocketManager::SOCKET_OFFLINE);

    ui()->OpenPanel(Chat_Window);
    ASSERT_TRUE(getsOnline());
    // The goodbye from closing the panel is in there already, and the count below is to hold the
    // one from quitting.
    servers.heard.clear();
    appQuits();
    // The game has quit, so the servers look alone, without another frame of the game.
    servers.look();
    EXPECT_EQ(servers.count(C_EXIT_SERVER), 1);
}

TEST_F(ChatSession, ANewLineDisturbsNobodyWhoReadsBack) {
    openChat();
    ASSERT_TRUE(getsOnline());
    auto hear = [&](uint64_t writer, size_t number) {
        // Each line's text is its number, so places() can tell the lines apart when their rows
        // have moved.
        const std::string text = std::to_string(number);
        The<ChatManager>()->AddWorldChat({.srcUserId = writer, .msg = text, .date = text}, true, false);
        pass(.1f, 3);
    };
    size_t told = 0;
    while (told < ChatManager::MAX_WORLD_CHAT_COUNT) hear(8, told++);
    auto list = findShown("m_scrollRect")->get<RecyclingList>();
    EXPECT_EQ(list->lastVisible() + 1, list->rows());

    // He scrolls halfway up, away from the newest line.
    list->setOffset({0, list->offset().y / 2});
    pass(.1f, 3);
    // Maps the text of each visible line to the height of its upper edge. Rounding keeps tiny
    // differences from counting as movement.
    auto places = [&] {
        std::map<std::string, float> found;
        for (int i = list->firstVisible(); i <= list->lastVisible(); i++)
            found[list->row(i)->below("text")->get<Label>()->text] = std::round(list->row(i)->worldBox().high.y);
        return found;
    };
    const auto before = places();
    // The rows move up by three in the store, so the list must shift its offset to leave the same
    // lines at the same heights.
    for (int i = 0; i < 3; i++) hear(8, told++);  // for each of them the store drops its oldest one
    EXPECT_EQ(places(), before);
    hear(7001, told);
    EXPECT_EQ(list->lastVisible() + 1, list->rows()) << "what he says himself he sees";
}
