/*
 * Follows chat lines from their bytes and texts into ChatManager's channels, without a network.
 * Lines are cleaned as they are added, limited to a hundred, told apart by number and, for a
 * guild, mixed with its news by date. The end covers the older chat's face names and the pause
 * between two sends. The fixture counts the store's event in heard, which shows when listeners are
 * told.
 */
#include "engine/base/data_stream.h"
#include "engine/base/text.h"
#include "engine/core/template.h"
#include "engine/screen/sprites.h"
#include "game/chat/chat_manager.h"
#include "game/chat/filter_sensitive_words.h"
#include "game/chat/new_chat_dialog.h"
#include "game/chat/new_chat_manager.h"
#include "game/core/player_data.h"
#include "tests/game/game_fixture.h"

struct ChatLines : GameTest {
    The<ChatManager> chat;
    int heard = 0;
    ChatLines() {
        chat->GetWorldMsgEvent.add([this] { heard++; });
    }
    static ChatMsg line(const std::string& text, const std::string& date = "") {
        return {.srcUserId = 7, .srcName = "晚风", .msg = text, .date = date};
    }
    std::string family() {
        return join(mapped(chat->familyMsgDatas, [](auto& line) { return line.text(); }), " ");
    }
};

TEST_F(ChatLines, ALineTravelsByteForByte) {
    const ChatMsg line{.type = 1,
                       .srcUserId = 0x0102030405060708,
                       .srcLevel = 9,
                       .srcIcon = "i",
                       .srcName = "n",
                       .msg = "风",
                       .date = "d",
                       .allyName = "a",
                       .allyLevel = 255 + 8};
    // The stream writes the highest byte first, and each text after a length of two bytes.
    DataStream out(true);
    line.Serialize(out);
    using namespace std::string_literals;
    // The numbers 8 and 9 are written as \x8 and \x9 because they are no octal digits. The suffix
    // s keeps the zeros inside the text.
    const std::string start = "\0\0\0\1\1\2\3\4\5\6\7\x8\0\0\0\x9\0\1i\0\1n\0\3风"s;
    // The guild's level takes one byte, so 255 + 8 = 263 arrives as 7.
    EXPECT_EQ(out.ToByteArray(), start + "\0\1a\7\0\1d"s);

    ChatMsg read;
    // Here the level follows the text directly, and 0xff has to be read as 255, not as -1.
    DataStream ofGuild(start + "\xff\0\1d"s, true);  // the guild's name isn't told with each line
    read.WorldDeserialize(ofGuild);
    EXPECT_EQ(read.ToString(), "1|72623859790382856|0|9|0|i|n|风|0||255||0|||");
    EXPECT_EQ(read.date, "d");
}

TEST_F(ChatLines, ATextOfValuesGivesThemBackWhateverIsWrittenInThem) {
    const std::string whole = "0|7|8|9|14|icon|a｜b|风|3|星盟|5|1-1|6|狮子|hi|地球";
    ChatMsg line = ChatMsg::Parse(whole).value();
    EXPECT_EQ(line.ToString(), whole);
    // A "|" in the name is written full-width, which gives the same sixteen fields as before.
    line.srcName = "a|b";
    EXPECT_EQ(line.ToString(), whole);

    // Ten fields give a guild's name without its level, and the name is left out. Nine are the
    // least: the eight in the list below are refused, as are a negative writer and letters in
    // place of a number.
    EXPECT_EQ(ChatMsg::Parse("0|7|8|9|14|icon|n|m|3|星盟")->allyName, "");  // as long as it was once
    for (auto damaged : {"", "0|7|8|9|14|icon|n|m", "0|-7|8|9|14|icon|n|m|3", "0|7|8|9|14|icon|n|m|x",
                         "0|7|8|9|14|icon|n|m|3|星盟|x", "0|7|8|9|14|icon|n|m|3|星盟|5|1-1|x|狮子|hi|地球"})
        EXPECT_FALSE(ChatMsg::Parse(damaged)) << damaged;
}

TEST_F(ChatLines, WhatOthersWriteIsMadeFitToBeShown) {
    FilterSensitiveWords::Initialize("坏话");
    // A picture tag stays if its sprite exists. 1,7 does from here on, while 1,9999 is broken up
    // like a foreign tag.
    addSprite("Emoji/Currency/7", {1, 1, {1, 2, 3, 4}});
    const std::string plain = "<\u2060";  // begins no tag, and looks the same
    const std::pair<std::string, std::string> cases[] = {
        {"说坏话<t=1,7>!", "说**<t=1,7>!"},
        {"<color=red>a</color>", plain + "color=red>a" + plain + "/color>"},
        {"<t=1,9999><t=2,7><t=1,7", plain + "t=1,9999>" + plain + "t=2,7>" + plain + "t=1,7"},
        {"a\nb", "a b"},
        {std::string(9999, 'x'), std::string(200, 'x')}};
    for (auto& [written, shown] : cases) {
        chat->AddWorldChat(line(written), true, false);
        EXPECT_EQ(chat->worldMsgDatas.back().text(), shown);
    }

    // A player can't pass for the system: the type falls back to a normal line. In a name even a
    // valid picture tag is broken up, and a picture from the chat is no icon, although its sprite
    // exists.
    ChatMsg liar = line("I am the system");
    liar.type = ChatMsg::System;
    liar.srcName = "<size=99><t=1,7>";
    liar.srcIcon = "Emoji/Currency/7";
    chat->AddWorldChat(liar, true, false);
    const ChatMsgData& seen = chat->worldMsgDatas.back();
    EXPECT_EQ(seen.type, ChatMsg::Normal);
    EXPECT_EQ(seen.name, plain + "size=99>" + plain + "t=1,7>");
    EXPECT_EQ(seen.icon, PlayerData().icon);
}

TEST_F(ChatLines, AChannelShowsItsLastHundredLinesEachOnce) {
    for (int i = 1; i <= 101; i++) chat->AddWorldChat(line(textOf(i)), true, false);
    // With 101 lines the first one is dropped, but all 101 were told to the listeners.
    EXPECT_EQ(chat->worldMsgDatas.size(), 100u);
    EXPECT_EQ(chat->worldMsgDatas.front().text(), "2");
    EXPECT_EQ(heard, 101);

    // The newest may be there before those that were asked for. The guild's lines have numbers of their own.
    for (uint64_t number : {101, 1, 2, 100}) EXPECT_TRUE(chat->isNew(ChatManager::World, number));
    // isNew also remembers the number it is asked about, so the same question gets another answer
    // the second time.
    for (uint64_t number : {1, 100, 101}) EXPECT_FALSE(chat->isNew(ChatManager::World, number));
    EXPECT_TRUE(chat->isNew(ChatManager::Family, 1));
    chat->ForgetFamilyChat();
    EXPECT_TRUE(chat->isNew(ChatManager::Family, 1));
    EXPECT_FALSE(chat->isNew(ChatManager::World, 1));
}

TEST_F(ChatLines, TheGuildsNewsStandAmongItsLinesByDate) {
    // The news come newest first, against the order in which they are shown.
    chat->eventInfoList = {{.id = "e2", .time = "2024-03-07 12:02:00", .realmsg = "news2"},
                           {.id = "e1", .time = "2024-03-07 12:00:30", .realmsg = "news1"}};
    chat->AddFamilyChat(line("a", "2024-03-07 12:00:00"), false, false);
    chat->AddFamilyChat(line("b", "2024-03-07 12:01:00"), false, false);
    // The first flag decides whether listeners are told. These two lines went in silently.
    EXPECT_EQ(heard, 0);
    for (auto text : {"c", "d"}) chat->AddFamilyChat(line(text, "2024-03-07 12:01:00"), true, false);
    EXPECT_EQ(heard, 2);
    // news1 of 12:00:30 falls between a and b. The lines b, c and d have the same date and keep
    // the order in which they came.
    EXPECT_EQ(family(), "a news1 b c d news2");

    chat->ForgetFamilyChat();
    EXPECT_EQ(family(), "news1 news2");
}

// A number without a face, such as 9, and a missing number both give bqjx.
TEST_F(ChatLines, AFaceIsNamedByItsNumber) {
    for (auto [text, name] : {std::pair("[表情]#3", "bqjy"), {"[表情]#9", "bqjx"}, {"[表情]", "bqjx"}})
        EXPECT_EQ(NewChatManager::getBaseFaceName(text), name);
}

TEST_F(ChatLines, TheOlderDialogSpeaksOnceASecond) {
    auto dialog = makeFromText(R"(<Object is="NewChatDialog"><Object name="WorldChatPage" active="false"/>
        <Object name="FamilyChatPage"/><Object name="SystemInfoPage"/><Object name="MessageEditor"/></Object>)")
                      ->get<NewChatDialog>();
    // OnSend puts what it sends into this message. Emptying it first shows whether a press got
    // through.
    ChatMsg& next = NewChatManager::Instance()->playerChatMsg();
    auto speaks = [&] {
        next.msg = "";
        dialog->OnSend();
        return !next.msg.empty();
    };
    EXPECT_TRUE(speaks());
    EXPECT_FALSE(speaks());
    game.wait(1.1f);
    EXPECT_TRUE(speaks());
}
