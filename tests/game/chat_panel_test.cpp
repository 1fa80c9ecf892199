// The chat's page: whose line stands where, what is sent, and horns.
#include "game/chat/chat_panel.h"

#include "engine/screen/scroll.h"
#include "game/core/player_prefs.h"
#include "tests/game/chat_session.h"

using namespace NetProtocols;

namespace {
struct ChatPage : ChatSession {
    Ref<InputField> input;
    // The tests call this first, as input points to nothing before it. The field turns on once the
    // session has got through to the server.
    void enter() {
        openChat();
        input = Object::find("InputBox")->get<InputField>();
        ASSERT_TRUE(reaches([&] { return input->on; })) << "the server lets him in";
    }
    // What the server heard last with this code
    std::string lastLine(uint32_t code) {
        // The servers read their sockets in look(), so a line sent just before this call isn't
        // counted yet, and the wait ends with it. heard.back() is then taken for that line. The
        // result is its type and its text, such as "0 再来" for a common line and "1 开会了" for a
        // horn.
        const int before = servers.count(code);
        EXPECT_TRUE(reaches([&] { return servers.count(code) > before; }));
        DataStream in(servers.heard.back().rest, true);
        ChatMsg line;
        line.Deserialize(in);
        return std::to_string(line.type) + " " + line.msg;
    }
    static std::string shownIn(int row, const char* part) {
        ObjectRef cell = WChatPanel::Instance()->object()->below<RecyclingList>()->row(row);
        return cell ? cell->child(part)->below<Label>()->text : "none";
    }
    // The line goes straight into the store, past the network, so a test can pour in many of them
    // without a server.
    static void hear(uint64_t who, const std::string& text, int type = ChatMsg::Normal) {
        ChatManager::Instance()->AddWorldChat({.type = type, .srcUserId = who, .srcName = "晚风", .msg = text}, true,
                                              false);
    }
};
}

TEST_F(ChatPage, TheNewestLineIsInViewAndTheLastHornStandsAboveAll) {
    enter();
    // With the two lines that follow, 152 go in and 100 stay. Every third one here is 400 letters
    // long, so the last row has to find the bottom below rows of unequal length.
    for (int i = 0; i < 150; i++) hear(8, i % 3 ? "你好" : std::string(400, 'a'));
    hear(8, "开会了", ChatMsg::Horn);
    // 7001 is the id that ChatSession's account gives the player, hence the "Own" part in the last
    // row. Writer 8 gets the "Other" one.
    hear(7001, "来了");
    game.frames(3);
    auto list = WChatPanel::Instance()->object()->below<RecyclingList>();
    EXPECT_EQ(list->rows(), 100);
    ASSERT_TRUE(list->row(99));
    EXPECT_NEAR(list->row(99)->worldBox().low.y, list->object()->worldBox().low.y, 1);
    EXPECT_TRUE(list->row(99)->child("Own")->active());
    EXPECT_TRUE(list->row(98)->child("Other")->active());
    EXPECT_EQ(text("Chat_Window", "HornText"), "开会了");
}

TEST_F(ChatPage, PicturesTravelAsTagsAndTheNextLineHasToWait) {
    enter();
    press({"Emoji", "EmojiCell"});
    // The picture already stands in the field as its tag, so the text is added to it and doesn't
    // replace it.
    input->set(input->text + "好");
    press("Send");
    EXPECT_EQ(lastLine(C_UI_CHAT), "0 <t=1,1>好");
    EXPECT_EQ(input->text, "");

    input->set("再来");
    press("Send");
    EXPECT_EQ(input->text, "再来") << "too soon";
    // Three seconds are enough before the next line. A field that keeps its text shows that
    // nothing was sent.
    game.wait(3);
    servers.server.hangUp();
    press("Send");
    EXPECT_EQ(input->text, "再来") << "nobody would have heard it";
    ASSERT_TRUE(reaches([&] { return servers.callers == 2 && input->on; }));
    press("Send");
    EXPECT_EQ(lastLine(C_UI_CHAT), "0 再来");
}

TEST_F(ChatPage, WhatAServerTakesToItsGraveIsSaidAgain) {
    enter();
    const auto say = [&](const std::string& text) {
        input->set(text);
        press("Send");
        EXPECT_EQ(lastLine(C_UI_CHAT), "0 " + text);
        game.wait(3);
    };
    say("丢了");
    say("记下了");
    // The new connection gets no word on what the old one had kept, so the game has to hold back
    // both lines until the answer comes.
    servers.silentOn = {C_UI_ENTER_SERVER};
    const int visits = servers.count(C_UI_ENTER_SERVER);
    servers.server.hangUp();
    ASSERT_TRUE(reaches([&] { return servers.count(C_UI_ENTER_SERVER) > visits; }));
    EXPECT_EQ(servers.count(C_UI_CHAT), 2) << "he doesn't know yet what is missing";
    Bytes kept;
    ChatMsg line;
    line.srcUserId = 7001;
    line.msg = "记下了";
    line.Serialize(kept);
    // The answer brings back one of his two lines, so the other alone is owed. That makes three
    // chat lines in all: two said and one repeated.
    servers.server.say(frame(answerTo(C_UI_ENTER_SERVER, {module(UI_TYPE_CHAT, kept)}, 1)));
    EXPECT_EQ(lastLine(C_UI_CHAT), "0 丢了");
    pass(1, 10);
    EXPECT_EQ(servers.count(C_UI_CHAT), 3);
}

TEST_F(ChatPage, HornsArePaidForHeardByAllAndUsedUp) {
    enter();
    auto horn = Object::find("labaInput")->get<InputField>();
    // This brings him to exactly 150, whatever he had. The two presses then leave 50 and one horn:
    // 100 was paid once, and the rest doesn't reach for a second.
    give({{int(AllItems::钻石), 150 - held(AllItems::钻石)}});
    press({"Horn", "BuyHorn", "BuyHorn"});
    EXPECT_EQ(held(AllItems::钻石), 50);
    EXPECT_EQ(text("Chat_Window", "worldmsgcountTex"), "1");
    horn->set("开会了");
    press("Blow");
    EXPECT_EQ(lastLine(C_UI_CHAT), "1 开会了");
    press("Horn");
    horn->set("再来一次");
    press("Blow");
    EXPECT_EQ(horn->text, "再来一次") << "it waits for another horn";
    game.restart();
    EXPECT_EQ(MPlayerPrefs::GetInt("WorldMsgCount"), 0);
}
