/*
 * Checks what the chat's records become as text and what is made of damaged text. Conversations go
 * through ChatManager to one file for each partner, in a folder named by the player's id, and are
 * read back after a restart. Messages, profiles and friends are parsed directly, with defaults or
 * a refusal where a value is missing or wrong.
 */
#include <filesystem>

#include "engine/base/data_stream.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "game/chat/chat_info.h"
#include "game/chat/chat_manager.h"
#include "game/chat/fm_message.h"
#include "game/chat/friend_info.h"
#include "game/chat/social_net.h"
#include "tests/game/game_fixture.h"

struct Conversations : GameTest {
    static constexpr uint64_t kPlayer = 1, kFriend = 7;
    The<ChatManager> chat;
    // The id chooses the folder, here chat/1/. It has to be set again after each restart, before
    // the chat is used.
    Conversations() { SocialNet::UserID = kPlayer; }
    void say(uint64_t from, uint64_t to, const std::string& text) {
        chat->AddChat({.srcUserId = from, .dstUserId = to, .srcName = from == kPlayer ? "me" : "Ann", .msg = text});
    }
    std::string fileOf(const std::string& id) { return userPath("chat/1/" + id); }
    std::string said(uint64_t with) {
        return join(mapped(chat->chatMsgDatas[with].msgs, [](auto& line) { return line.content; }), " ");
    }
};

TEST_F(Conversations, TheyAreKeptAndGoOnInTheNextGame) {
    say(kPlayer, kFriend, "hi|ho");
    say(kFriend, 0, "yes");  // the server names the player to himself
    say(kFriend, 9, "secret");
    say(9, kFriend, "secret");
    // The two secrets are between 7 and 9, neither of whom is the player, so they open no
    // conversation.
    EXPECT_EQ(chat->chatMsgDatas.size(), 1u);
    EXPECT_EQ(chat->chatMsgDatas[kFriend].name, "Ann");
    EXPECT_EQ(chat->UnReadNum(), 1);
    finishFiles();
    // Seven fields describe the partner, then each line takes five, with its writer first and its
    // text fourth. The "|" inside the text has become a full-width one, since it would otherwise
    // divide the field.
    EXPECT_EQ(readFile(fileOf("7")), "7|Ann|name_yaoling|0|1|0|0|1|0||hi｜ho|0|7|0||yes|0");

    game.restart();
    SocialNet::UserID = kPlayer;
    say(kFriend, kPlayer, "again");
    EXPECT_EQ(said(kFriend), "hi｜ho yes again");

    game.restart();
    SocialNet::UserID = 2;  // who plays on this device now has never talked with him
    say(kFriend, 2, "hello");
    EXPECT_EQ(said(kFriend), "hello");

    game.restart();
    SocialNet::UserID = kPlayer;
    // One line is sound, the second has "x" for its writer, and the last has four fields instead
    // of five. The sound one is still shown.
    replaceFile(fileOf("8"), "8|Bob|icon|3|2|0|0|8|0||fine|0|x|0||lost|0|8|0||cut");
    // A partner's fields must be readable as a whole: "x" stands where a number belongs here, and
    // the next file has two fields of seven. Neither gives a conversation.
    replaceFile(fileOf("9"), "9|Cid|icon|x|0|0|0");
    replaceFile(fileOf("10"), "10|short");
    chat->LoadAll();
    EXPECT_EQ(chat->chatMsgDatas.size(), 2u);
    EXPECT_EQ(said(8), "fine");
    EXPECT_EQ(chat->UnReadNum(), 0);
    EXPECT_TRUE(std::filesystem::exists(fileOf("9")));
    // New lines make the chat write these files again. What couldn't be read must first be laid
    // aside under another name, byte for byte.
    for (uint64_t one : {8, 9}) say(one, kPlayer, "again");
    EXPECT_EQ(said(8), "fine again");
    EXPECT_EQ(readFile(fileOf("8.damaged1")), "8|Bob|icon|3|2|0|0|8|0||fine|0|x|0||lost|0|8|0||cut");
    EXPECT_EQ(readFile(fileOf("9.damaged1")), "9|Cid|icon|x|0|0|0");
    EXPECT_FALSE(std::filesystem::exists(fileOf("10")));
}

using ChatRecords = GameTest;

TEST_F(ChatRecords, AMessageBetweenGamesIsReadWholeOrNotAtAll) {
    EXPECT_EQ(FmMessage::Parse("1#2#3#a#5")->ToString(), "1#2#3#a#5");
    // The fifth field may be missing and counts as 0, while the first four are required. The third
    // must fit into a byte, so 256 is refused below.
    EXPECT_EQ(FmMessage::Parse("1#2#3#a")->msgState, 0u);
    for (auto damaged : {"", "1#2#3", "x#2#3#a", "1#2#256#a", "1#2#3#a#x"})
        EXPECT_FALSE(FmMessage::Parse(damaged)) << damaged;
    EXPECT_EQ(FmMessage::Parse(FmMessage{.content = "a#b"}.ToString())->content, "a＃b");
}

TEST_F(ChatRecords, AProfileIsReadAsFarAsItGoes) {
    const ChatInfo info = ChatInfo::Parse(
        R"({"status":1,"data":{"name":"<b>Ann</b>","icon":"nothing","vipLevel":null,"fight":7,"atm":{"tids":[5,"6"]}}})");
    // The invisible U+2060 after "<" keeps the label from taking the name for a tag.
    EXPECT_EQ(info.name, "<\u2060b>Ann<\u2060/b>");
    EXPECT_EQ(info.icon, "name_yaoling");
    EXPECT_EQ(info.fight, 7);
    EXPECT_EQ(info.tids, (std::vector{5, 6}));

    // With the status 0 the data isn't used, even though it is there: num stays 0 and "msg"
    // becomes the reason.
    const LikeInfo refused = LikeInfo::Parse(R"({"status":0,"msg":"no","data":{"num":3}})");
    EXPECT_EQ(refused.num, 0);
    EXPECT_EQ(refused.reason(), "no");
    EXPECT_EQ(LikeInfo::Parse(R"({"status":1,"data":{"num":3}})").num, 3);
    EXPECT_FALSE(LikeInfo::Parse("<html>").isFine());
}

TEST_F(ChatRecords, AFriendsValuesAreConvertedOrHaveTheirDefaults) {
    FriendInfo ann;
    ann.Load(Json::parse(R"({"id":7,"level":"12","vip":2.5,"isNpc":"TRUE","sign":null,"city":3.0})"));
    EXPECT_EQ(ann.Uid(), 7u);
    EXPECT_EQ(ann.name, "null");
    EXPECT_EQ(ann.level, 12);
    EXPECT_EQ(ann.vip, 2);  // halves go to the even neighbour
    EXPECT_TRUE(ann.isNpc);
    EXPECT_EQ(ann.city, "3");
    EXPECT_EQ(ann.birthday, "1900-1-1");
    // No number, a number above 2147483647, and a word that is neither true nor false: these throw
    // and don't fall back to a default.
    for (auto wrong : {R"({"level":"high"})", R"({"level":3000000000})", R"({"isNpc":"maybe"})"})
        EXPECT_THROW(ann.Load(Json::parse(wrong)), std::invalid_argument) << wrong;
}
