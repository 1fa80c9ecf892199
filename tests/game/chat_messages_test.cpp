// What the game and the chat server tell each other, to the byte.
#include <random>

#include "game/chat/chat_manager.h"
#include "game/chat/net/network_manager.h"
#include "game/chat/net/requests.h"
#include "game/chat/socket_manager.h"
#include "tests/game/chat_servers.h"
#include "tests/game/game_fixture.h"

using namespace NetProtocols;

namespace {
// Writes requests and compares their bytes with hex texts, then feeds whole and damaged answers to
// the reading side. On the way in, DataHolder collects bytes until a message is complete,
// Message::Deserialize reads it, and the connector passes it to the handlers. A std::runtime_error
// is the only accepted way to refuse bytes, and after it the holder is reset, as for a new
// connection.
std::string bytesOf(const SendOutBehaviour& message) {
    Bytes out;
    message.Serialize(out);
    return out;
}
std::string fromHex(const std::string& text) {  // blanks make it readable
    std::string bytes;
    // Two digits make a byte: i moves once inside substr and once in the loop. Blanks may stand
    // only between bytes, not within a pair.
    for (size_t i = 0; i < text.size(); i++)
        if (text[i] != ' ') bytes += char(std::stoi(text.substr(i++, 2), nullptr, 16));
    return bytes;
}

ChatMsg exampleLine() {
    ChatMsg line;
    line.type = ChatMsg::Horn;
    line.cid = 5;
    line.eid = 6;
    line.srcUserId = 7001;
    line.dstUserId = 9;
    line.srcLevel = 12;
    line.srcIcon = "a";
    line.srcName = "晚风";
    line.msg = "hi";
    line.date = "d";
    line.allyName = "g";
    line.allyLevel = 3;
    return line;
}
const std::string zeros = " 0000000000000000 00000000 00000000 ";
// The type, then user 7001 as 1B59 and level 12 as 0C. Each text has its length in bytes in front,
// so the two characters of the name count 6. The level of the guild is a single byte before the
// date. cid, eid and dstUserId are absent; ChatRequest puts them in front.
const std::string exampleBytes = "00000001 0000000000001B59 0000000C 000161 0006E6999AE9A38E 00026869 000167 03 000164";
}

struct ChatMessages : GameTest {};

TEST_F(ChatMessages, GoOutAsAgreed) {
    const std::string code = "03 00003100 00000457" + zeros;
    // The letters choose how a value is written: b, h, i and l take 1, 2, 4 and 8 bytes, u takes 8
    // and f is a float; s has one byte of length and w has two. Values are converted to fit: the
    // text "0" becomes 00 and 2.5 becomes 2. An unknown letter or a missing value writes nothing,
    // and in LiteRequest the u writes nothing either.
    const std::vector<std::pair<std::string, std::string>> cases{
        {bytesOf(FmRequest(C_HEART_BEAT)), code + "10050014"},
        {bytesOf(FmRequest(1, "bbbhil", {-1, 200, "0", -2, 2.5, -3})),
         code + "00000001 FFC800 FFFE 00000002 FFFFFFFFFFFFFFFD"},
        {bytesOf(FmRequest(1, "ufsw?", {~0ull, 1, "abc", "晚", 7})),
         code + "00000001 FFFFFFFFFFFFFFFF 3F800000 03616263 0003E6999A"},
        {bytesOf(FmRequest(1, "ii", {1})), code + "00000001"},
        {bytesOf(LiteRequest(1, "bu", {200, 7})),
         "01 00001002 00000000 0000000000000000 00000000 00000457" + zeros + "00000001 C8"},
        {bytesOf(LoginRequest(7001, "ab")), "01 0000FFFF 00000000 0000000000000000 00000000 00000002" + zeros +
                                                "0000000000001B59 00026162 0000000000000064"},
        {bytesOf(FmLoginRequest(7001, "ab")), "03 00003100 00000002" + zeros + "0000000000001B59 00026162"},
        {bytesOf(FmChatRequest(C_UI_CHAT, exampleLine())), code + "100A0504" + exampleBytes},
        {bytesOf(ChatRequest(exampleLine())),
         "03 00000100 000000CC" + zeros + "0000000000000009 00000005 00000006" + exampleBytes},
        {bytesOf(ChatBroardcastRequest("g1", exampleLine())),
         "03 00000100 000000EE" + zeros + "00026731" + exampleBytes},
    };
    for (auto& [sent, expected] : cases) EXPECT_EQ(sent, fromHex(expected)) << expected;

    // Several lie just past a limit: 1 << 31 for four bytes, 256 characters for one byte of
    // length, 65536 for two. They must throw, because a number cut short or a wrong length would
    // reach the server as another message.
    const std::vector<std::pair<std::string, NetValue>> misfits{{"b", 300},
                                                                {"b", -200},
                                                                {"h", 40000},
                                                                {"i", 1ll << 31},
                                                                {"u", -1},
                                                                {"i", "x"},
                                                                {"l", 1e30},
                                                                {"s", 5},
                                                                {"s", std::string(256, 'x')},
                                                                {"w", std::string(65536, 'x')}};
    for (auto& [format, value] : misfits)
        EXPECT_THROW(bytesOf(FmRequest(1, format, {value})), std::runtime_error) << format;
    // FmRequest writes -1 as FF, but here a byte can't be negative.
    EXPECT_THROW(bytesOf(LiteRequest(1, "b", {-1})), std::runtime_error);
}

// Nothing but an error that ends the connection comes of it, and the next connection works.
TEST_F(ChatMessages, DamageDoesNoHarm) {
    Bytes line, guild, check;
    exampleLine().Serialize(line);
    guild.WriteByte(2);
    guild.WriteString16("g");
    for (int i = 0; i < 2; i++) guild.WriteRaw(std::string(25, '\0'));
    check.WriteInt64(1);
    const std::string world = module(UI_TYPE_CHAT, line);
    // One whole frame of each sort, to be damaged in the loop and read unharmed at the end.
    const std::vector<std::string> whole{
        frame(answerTo(C_UI_CHAT, {world, world, world}, 3)),
        frame(answerTo(C_UI_ALLY_CHAT_OPEN, {module(UI_TYPE_VIEW_ALLY_CHAT, guild)}, 2)),
        frame(answerTo(C_CONNECT_SERVER, {module(UI_TYPE_CONNECT_SERVER, check)})),
        frame(answerTo(C_EXIT_SERVER)),
        frame(reply(CHAT_RESPONSE, line)),
        frame(reply(UI_TYPE_CHAT_CACHE, guild)),
        frame(reply(LOGIN_GAME_RESP)),
        frame(redirectTo(1)),
    };

    // A fixed seed makes the same damage in each run, so a failure can be repeated.
    std::mt19937 random(1);
    auto below = [&](size_t end) { return size_t(random() % end); };
    SocketManager::Instance();                                      // it hears them, too
    NetworkManager::Instance()->UnregisterHandler<ChatResponse>();  // who saves each private line
    auto connector = NetworkManager::Instance()->Connector;
    DataHolder holder;
    int heard = 0, refused = 0;
    for (int i = 0; i < 100000; i++) {
        // Half of the rounds keep what is left in the holder, so a frame may also follow the
        // remains of a broken one.
        if (below(2)) holder.Reset();  // another connection
        std::string bytes = whole[below(whole.size())];
        // Up to three bytes are changed, sometimes none, and a quarter of the frames are cut
        // short, perhaps to nothing.
        for (size_t damage = below(4); damage > 0; damage--) bytes[below(bytes.size())] = char(random());
        if (below(4) == 0) bytes.resize(below(bytes.size()));
        holder.PushData(bytes);
        try {
            // One push may complete several messages or none. What waits for its rest must stay
            // within the limit, whatever length the damaged bytes claim.
            while (auto body = holder.PopMessage()) {
                connector->received(Message::Deserialize(*body));
                heard++;
            }
            ASSERT_LE(holder.Count(), DataHolder::MOST + 4);
        } catch (const std::runtime_error&) {
            holder.Reset();
            refused++;
        }
    }
    // Both ways must have been taken often, or the loop would prove little.
    EXPECT_GT(heard, 10000);
    EXPECT_GT(refused, 10000);

    // After all the damage the whole frames must still be read: value() throws if one isn't
    // complete.
    holder.Reset();
    for (auto& bytes : whole) {
        holder.PushData(bytes);
        EXPECT_TRUE(Message::Deserialize(holder.PopMessage().value()).data);
    }
}
