// The chat server from outside: a program of its own that speaks with games by bytes.
#include <signal.h>
#include <sys/wait.h>

#include <chrono>
#include <random>

#include "engine/base/files.h"
#include "tests/publisher/chat_player.h"
#include "tests/publisher/phone.h"

namespace {
struct ChatTest : PhoneTest {
    static AndroidClass chat() { return AndroidClass("com.vantorix.publisher.Chat"); }
    static AndroidClass guilds() { return AndroidClass("com.kalv.gamecenter.sdk.offline.api.AllianceAPI"); }

    static std::string gateway() {
        for (int i = 0; i < 5000; i++) {
            if (auto address = chat().call<std::string>("gateway"); !address.empty()) return address;
            usleep(1000);
        }
        ADD_FAILURE() << "no server";
        return "127.0.0.1:1";
    }
    pid_t server() const {
        gateway();
        const std::string note = readFile(folder / "data/chat-server");
        return std::stoi(note.substr(note.rfind(' ')));
    }
    ChatPlayer player(const std::string& name) {
        set("account", name);
        EXPECT_EQ(ask("doInit", 0), "1");
        ChatPlayer one;
        one.uid = std::stoll(sdk().call<std::string>("getUid"));
        one.token = chat().call<std::string>("ticket") + std::to_string(one.uid);
        return one;
    }
    ChatPlayer talker(const std::string& name) {
        ChatPlayer one = player(name);
        int answer = -1;
        for (int i = 0; i < 9 && answer < 0; i++) answer = one.logIn(gateway());
        EXPECT_EQ(answer, 0);
        return one;
    }
};

const std::string kEnterWorld = "001A0207", kWorldChat = "100A0504", kOpenGuild = "000A080B", kGuildChat = "000A0809";
}

TEST_F(ChatTest, SpeaksToTheByte) {
    const auto answer = [](const std::string& message, const std::string& rest, const std::string& number = "00") {
        return bytesOf("01 00000000 00000001 00000000000000" + number + " 00000000 " + message +
                       " 0000000000000000 00000000 00000000 " + rest);
    };
    ChatPlayer ann = talker("Ann");
    DataStream sender(true), nickname(true);
    sender.WriteUInt64(uint64_t(ann.uid));
    nickname.WriteString16(ann.nickname());
    const std::string module = "00000457", nobody = "00000000 00001267",
                      written =
                          bytesOf("00000001" + nobody + "0000000C 0004'icon' 0003'Bob' 0002'Hi' 0004'Club' 03 0001'x'"),
                      told = bytesOf("00000001") + sender.ToByteArray() + bytesOf("0000000C 0004'icon'") +
                             nickname.ToByteArray() + bytesOf("0002'Hi' 0000 03 0013");  // and the date
    constexpr size_t kDate = 19;
    struct Case {
        const char* about;
        std::string question, answer;
    } cases[] = {
        {"server check", bytesOf("10000001 00000007"), answer(module, "00 10000001 01 0032 000A 00003100 00000001")},
        {"heartbeat", bytesOf("10050014"), answer(module, "00 10050014 00")},
        {"entering", bytesOf("001A0207 0007'Chinese' 00000001 00000064"), answer(module, "00 001A0207 00")},
        {"a line", bytesOf("100A0504") + written, answer(module, "00 100A0504 01 0032 002B", "01") + told},
        {"entering again", bytesOf("001A0207 0007'Chinese' 0064"),
         answer(module, "00 001A0207 01 0032 002B", "01") + told},
        {"what nobody knows", bytesOf("000A0818"), ""},
        {"leaving", bytesOf("10100001"), answer(module, "00 10100001 00")},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.about);
        ann.ask(one.question);
        if (one.answer.empty()) continue;
        const std::string heard = ann.next();
        EXPECT_EQ(heard.substr(0, one.answer.size()), one.answer);
        EXPECT_EQ(heard.size() - one.answer.size(), one.answer.ends_with(told) ? kDate : 0);
    }

    ChatPlayer bob = talker("Bob");
    for (ChatPlayer* one : {&ann, &bob}) one->ask(bytesOf("000A0607 00000001"));
    bob.ask(bytesOf("10050014"));
    bob.next();
    const std::string stateless = "03 00000100 ", rest = " 0000000000000000 00000000 00000000 ";
    DataStream toBob(true);
    toBob.WriteUInt64(uint64_t(bob.uid));
    ann.say(bytesOf(stateless + "000000CC" + rest) + toBob.ToByteArray() + bytesOf("00000001 00000002") + written);
    EXPECT_EQ(bob.next().substr(0, 42 + told.size()), answer("000000DD", "00") + told);
    ann.say(bytesOf(stateless + "000000EE" + rest + "0001'1'") + written);
    EXPECT_EQ(bob.next().substr(0, 42 + told.size()), answer("000000FF", "00") + told);
}

TEST_F(ChatTest, LinesAndTheirNumbersOutliveTheServer) {
    constexpr int kLines = 104, kLinesOfOne = 8;  // he who says more at once has to wait
    std::vector<Said> all;
    for (int i = 0; i < kLines; i += kLinesOfOne) {
        ChatPlayer one = talker("Talker " + std::to_string(i));
        one.ask(bytesOf(kEnterWorld));
        one.next();
        for (int j = 1; j <= kLinesOfOne; j++) {
            one.write(kWorldChat, std::to_string(i + j));
            all.push_back({uint64_t(i + j), one.said(std::to_string(i + j))});
            EXPECT_EQ(one.lines(), std::vector(1, all.back()));
        }
        if (i == kLinesOfOne) kill(server(), SIGKILL);
    }
    const std::vector last(all.end() - 100, all.end());
    for (bool isRestarted : {false, true}) {
        if (isRestarted) kill(server(), SIGKILL);
        ChatPlayer ann = talker("Ann");
        ann.ask(bytesOf(kEnterWorld));
        EXPECT_EQ(ann.lines(), last);
    }
}

TEST_F(ChatTest, OnlyMembersHearAndSpeakInAGuild) {
    const auto askGuilds = [&](const std::string& operation, auto... arguments) {
        return Json::parse(*askOf(guilds(), operation, "waiting", arguments...))["data"];
    };
    ChatPlayer ann = talker("Ann");
    askGuilds("createAlliance", std::string("Club"), std::string("hz_00"), 1);
    const int guild = askGuilds("queryUserAllianceId")["id"].integer();
    DataStream room(true);
    room.WriteInt32(1);
    room.WriteInt32(guild);
    const std::string open = bytesOf(kOpenGuild) + room.ToByteArray();

    ChatPlayer bob = talker("Bob");
    for (ChatPlayer* one : {&ann, &bob}) one->ask(open);
    bob.write(kGuildChat, "Let me in");
    ann.write(kGuildChat, "Where is Bob?");
    const Said first{1, ann.said("Where is Bob?")}, second{2, ann.said("In another form")};
    EXPECT_EQ(ann.lines(), std::vector{first});
    EXPECT_EQ(bob.lines(.1f), std::vector<Said>());
    ann.ask(bytesOf(kGuildChat + "0025'0|5|0|7|0|icon|Bob|In another form|3|'"));
    EXPECT_EQ(ann.lines(), std::vector{second});

    askGuilds("intentJoinAlliance", guild, 1, 1);
    player("Ann");
    askGuilds("accessJoinAlliance", guild, std::to_string(bob.uid), 1);
    bob.ask(open);
    EXPECT_EQ(bob.lines(), (std::vector{first, second}));
    askGuilds("leaveAlliance", guild, std::to_string(bob.uid));
    ann.write(kGuildChat, "Where is he now?");
    EXPECT_EQ(ann.lines().size(), 1u);
    EXPECT_EQ(bob.lines(.1f), std::vector<Said>());
}

TEST_F(ChatTest, StrangersAndForgersAreRefused) {
    ChatPlayer ann = talker("Ann"), bob = player("Bob");
    ann.ask(bytesOf(kEnterWorld));
    ann.next();
    const std::string bobs = bob.token;
    for (const std::string& token : {std::string(), std::to_string(bob.uid), ann.token, bobs + "0", bobs.substr(1)}) {
        SCOPED_TRACE(token);
        bob.token = token;
        EXPECT_EQ(bob.logIn(gateway()), 1);
        bob.write(kWorldChat, "I am Bob");
        bob.ask(bytesOf(kEnterWorld));
        EXPECT_EQ(bob.next(.05f), "");
    }
    bob.token = bobs;
    EXPECT_EQ(bob.logIn(gateway()), 0);
    bob.write(kWorldChat, "I am Bob", 2);
    EXPECT_EQ(ann.lines(), std::vector({Said{1, bob.said("I am Bob")}}));
}
