// The chat server from outside: a program of its own that speaks with games by bytes.
#include <signal.h>
#include <sys/wait.h>

#include <chrono>
#include <random>
#include <set>

#include "engine/base/files.h"
#include "publisher/chat_door.h"
#include "publisher/server.h"
#include "tests/publisher/chat_player.h"
#include "tests/publisher/phone.h"
#include "tests/small_disk.h"

namespace {
// Players here are of two kinds at once: the fixture's game, which has one account at a time and
// hands out tickets, and ChatPlayer objects, which hold their own connections and stay logged in
// when the game's account changes.
struct ChatTest : PhoneTest {
    static AndroidClass chat() { return AndroidClass("com.vantorix.publisher.Chat"); }
    static AndroidClass guilds() { return AndroidClass("com.kalv.gamecenter.sdk.offline.api.AllianceAPI"); }

    static std::string gateway() {
        // A minute at most, since a server may just be starting. If none comes, the test fails,
        // but callers still get an address that can be parsed.
        for (int i = 0; i < 60000; i++) {
            if (auto address = chat().call<std::string>("gateway"); !address.empty()) return address;
            usleep(1000);
        }
        ADD_FAILURE() << "no server";
        return "127.0.0.1:1";
    }
    static pid_t processOf(const std::string& publisher) {
        const std::string note = readFile(publisher + "/chat-server");
        return std::stoi(note.substr(note.rfind(' ')));
    }
    pid_t server() const {
        gateway();
        return processOf(folder / "data");
    }
    // Changes the account of the game itself, so whatever a test asks through the game afterwards
    // is done in this name. The uid and the ticket belong to whoever is logged in, hence doInit
    // comes before them.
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
        // Only -1, no answer, is worth another try; a refusal ends the loop and fails the test.
        // The gateway is asked anew each time, since a new server may have another address.
        for (int i = 0; i < 6000 && answer < 0; i++) {
            if (i) usleep(10000);  // a server that was killed, or whose note is spoiled, is back in a moment
            answer = one.logIn(gateway());
        }
        EXPECT_EQ(answer, 0);
        return one;
    }
};

// The first four bytes of a module, written for bytesOf; the rest of the module depends on them.
const std::string kEnterWorld = "001A0207", kWorldChat = "100A0504", kOpenGuild = "000A080B", kGuildChat = "000A0809";
}

TEST_F(ChatTest, SpeaksToTheByte) {
    // The 41 bytes of header, then the rest. Only the last byte of the line's number can be
    // chosen, which is enough for the single line said here.
    const auto answer = [](const std::string& message, const std::string& rest, const std::string& number = "00") {
        return bytesOf("01 00000000 00000001 00000000000000" + number + " 00000000 " + message +
                       " 0000000000000000 00000000 00000000 " + rest);
    };
    ChatPlayer ann = talker("Ann");
    EXPECT_EQ(askJson("gameArchiveT", R"({"1":"Admin+icon+0"})")["status"].integer(), 1);  // no name of hers
    DataStream sender(true), nickname(true);
    sender.WriteUInt64(uint64_t(ann.uid));
    nickname.WriteString16(ann.nickname());
    // What she writes bears a false uid, the name Bob and a guild; what others are told bears her
    // own uid, the server's name for her and no guild. The closing 0013 is the date's length, 19,
    // so the changing date itself stays out of the comparison.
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
        // No reply is expected here. If one came, the next case would read it as its own and fail.
        if (one.answer.empty()) continue;
        const std::string heard = ann.next();
        EXPECT_EQ(heard.substr(0, one.answer.size()), one.answer);
        EXPECT_EQ(heard.size() - one.answer.size(), one.answer.ends_with(told) ? kDate : 0);
    }

    ChatPlayer bob = talker("Bob");
    for (ChatPlayer* one : {&ann, &bob}) one->ask(bytesOf("000A0607 00000001"));
    // Requests of one connection are answered in turn, so once the heartbeat is answered, the
    // server has dealt with his request before it, and Ann's line can reach him.
    bob.ask(bytesOf("10050014"));
    bob.next();
    // Another second word in the header than request uses, and modules of their own: what is sent
    // to 000000CC is told from 000000DD, what is sent to 000000EE from 000000FF. The first names
    // Bob by his uid, the second carries only the text "1".
    const std::string stateless = "03 00000100 ", rest = " 0000000000000000 00000000 00000000 ";
    DataStream toBob(true);
    toBob.WriteUInt64(uint64_t(bob.uid));
    ann.say(bytesOf(stateless + "000000CC" + rest) + toBob.ToByteArray() + bytesOf("00000001 00000002") + written);
    // 42 is the header with its status byte; told follows, and the date is left out again.
    EXPECT_EQ(bob.next().substr(0, 42 + told.size()), answer("000000DD", "00") + told);
    ann.say(bytesOf(stateless + "000000EE" + rest + "0001'1'") + written);
    EXPECT_EQ(bob.next().substr(0, 42 + told.size()), answer("000000FF", "00") + told);
}

TEST_F(ChatTest, LinesAndTheirNumbersOutliveTheServer) {
    constexpr int kLines = 104, kLinesOfOne = 8;  // he who says more at once has to wait
    std::vector<Said> all;
    // Thirteen talkers with eight lines each make 104, four more than a newcomer is told.
    for (int i = 0; i < kLines; i += kLinesOfOne) {
        ChatPlayer one = talker("Talker " + std::to_string(i));
        one.ask(bytesOf(kEnterWorld));
        // The answer to entering brings the older lines. It has to be taken away, or lines would
        // return those instead of the one just written.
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

    Database(userPath("publisher.db")).run("DELETE FROM chat_lines");
    Database(userPath("publisher.db")).run("PRAGMA user_version = 1");  // so often the database was damaged
    // The running server still knows its last number; the next one has only the emptied table and
    // the version to go by.
    kill(server(), SIGKILL);
    ChatPlayer ann = talker("Ann");
    ann.ask(bytesOf(kEnterWorld));
    ann.write(kWorldChat, "Again");
    EXPECT_GT(ann.lines().at(0).number, uint64_t(kLines)) << "others would take it for a line that they have heard";
}

TEST_F(ChatTest, ADamagedLineSilencesNobody) {
    // Each is the SET part of an UPDATE. hex doubles the 99999 zero bytes, so the text or date
    // grows to 199998 characters; the others put values of the wrong type where a number, a guild
    // or a sender belongs.
    for (const char* damage : {"text = hex(zeroblob(99999))", "date = hex(zeroblob(99999))", "number = 'x'",
                               "guild = 'x'", "text = x'FF', sender = NULL, type = 'x'"}) {
        SCOPED_TRACE(damage);
        ChatPlayer ann = talker("Ann");
        ann.ask(bytesOf(kEnterWorld));
        for (const char* text : {"1", "2", "3"}) ann.write(kWorldChat, text);
        // The three may come in one frame or in several, so they are counted rather than compared.
        for (size_t heard = 0; heard < 3;) heard += ann.lines().size();
        const pid_t before = server();
        // The server has these lines in memory. It has to go, so that the next one reads them from
        // the file.
        kill(before, SIGKILL);
        Database(userPath("publisher.db"))
            .run(("UPDATE chat_lines SET " + std::string(damage) + " WHERE number = 2").c_str());

        ann = talker("Ann");
        ann.ask(bytesOf(kEnterWorld));
        // Whether the damaged second line is among them is left open; the third must be there with
        // its right number, and the count must go on with 4.
        const std::vector<Said> told = ann.lines();
        ASSERT_FALSE(told.empty());
        EXPECT_EQ(told.back(), (Said{3, ann.said("3")}));
        ann.write(kWorldChat, "4");
        EXPECT_EQ(ann.lines(), std::vector({Said{4, ann.said("4")}}));
        // The next damage again expects numbers from 1, so both the rows and the server that
        // remembers its count have to go.
        Database(userPath("publisher.db")).run("DELETE FROM chat_lines");
        kill(server(), SIGKILL);
    }
}

TEST_F(ChatTest, ItIsFoundAgainWhenItsFileIsSpoiled) {
    const std::string file = folder / "data/chat-server", nonsense = "127.0.0.1:1 ";
    talker("Ann");
    // An address without a process behind the blank. The loop below waits until somebody has
    // written another note; the second talker then shows that it leads to a server.
    overwrite(file, nonsense);
    for (int i = 0; i < 60000 && readFile(file) == nonsense; i++) usleep(1000);
    talker("Ann");
    std::filesystem::remove(file);
    talker("Ann");
    // Other games find the server through this file, so after its removal it must be back and say
    // the same as the gateway.
    EXPECT_EQ(ChatDoor(folder / "data").address(), gateway()) << "others look there";
}

TEST_F(ChatTest, OnAFullDiskTheServerStillEndsWithTheLastGame) {
    const std::string place = folder / "small";
    const OnDisk result = onSmallDisk(place, [&] {
        set("data", place);
        start();
        ChatPlayer ann = talker("Ann");
        ann.ask(bytesOf(kEnterWorld));
        ann.next();
        // Filled only after she has entered, so what fails is the storing of lines and not the
        // start of the server.
        fillDisk(place);
        for (const char* text : {"1", "2"}) ann.write(kWorldChat, text);
        // What can't be stored isn't told to anybody either, not even to her who wrote it.
        EXPECT_EQ(ann.lines(.1f), std::vector<Said>());
        // Her connection is closed as well, so that neither a player nor a game holds the server
        // any longer.
        ann = ChatPlayer();
        set("data", folder / "elsewhere");  // the game goes
        start();
        gateway();
        const ChatDoor door(place);
        // Leaving takes the server a while, so it gets up to a minute; on the full disk it mustn't
        // hang on what it can't write.
        for (int i = 0; i < 60000 && door.isServed(); i++) usleep(1000);
        EXPECT_FALSE(door.isServed());
    });
    if (result == OnDisk::Impossible) GTEST_SKIP() << "this system lets nobody mount a small disk";
    EXPECT_EQ(result, OnDisk::Passed);
}

TEST_F(ChatTest, LongLinesAreCutBetweenCharacters) {
    // Each character takes three bytes in UTF-8, so 20000 of them are 60000 bytes and still fit
    // the two-byte length before the text.
    const auto repeated = [](size_t count) {
        std::string text;
        while (count-- > 0) text += "长";
        return text;
    };
    ChatPlayer ann = talker("Ann");
    ann.ask(bytesOf(kEnterWorld));
    ann.write(kWorldChat, repeated(20000));
    // 666 characters are 1998 bytes; a cut at 2000 would go through the middle of the next one.
    EXPECT_EQ(ann.lines(), std::vector({Said{1, ann.said(repeated(666))}}));
}

TEST_F(ChatTest, OnlyMembersHearAndSpeakInAGuild) {
    // Asks as the account that the game has at the moment, which is the one that player or talker
    // named last.
    const auto askGuilds = [&](const std::string& operation, auto... arguments) {
        return Json::parse(*askOf(guilds(), operation, "waiting", arguments...))["data"];
    };
    // Takes one frame from him. Byte 41 is the status, 1 for no, and behind it comes the command
    // for opening a guild, even if it was a line that was refused.
    const auto isRefused = [](ChatPlayer& one) {
        const std::string heard = one.next();
        return heard.size() > 41 && heard[41] == 1 && heard.substr(42) == bytesOf(kOpenGuild + "00");
    };
    ChatPlayer ann = talker("Ann");
    askGuilds("createAlliance", std::string("Club"), std::string("hz_00"), 1);
    const int guild = askGuilds("queryUserAllianceId")["id"].integer();
    DataStream room(true);
    room.WriteInt32(1);
    room.WriteInt32(guild);
    const std::string open = bytesOf(kOpenGuild) + room.ToByteArray();

    ChatPlayer bob = talker("Bob");
    // At this point only Ann is a member, so Bob gets two refusals, for opening the room and for
    // speaking in it.
    for (ChatPlayer* one : {&ann, &bob}) one->ask(open);
    bob.write(kGuildChat, "Let me in");
    ann.write(kGuildChat, "Where is Bob?");
    const Said first{1, ann.said("Where is Bob?")}, second{2, ann.said("In another form")};
    EXPECT_EQ(ann.lines(), std::vector{first});
    EXPECT_TRUE(isRefused(bob) && isRefused(bob));
    // The same kind of message as one text with bars between its values; 0025 is its length, 37.
    // It names Bob, but is told as Ann's, for the name comes from the connection.
    ann.ask(bytesOf(kGuildChat + "0025'0|5|0|7|0|icon|Bob|In another form|3|'"));
    EXPECT_EQ(ann.lines(), std::vector{second});

    askGuilds("intentJoinAlliance", guild, 1, 1);
    // Only the game changes its account here, since it is Ann who must let Bob in. Her connection
    // from above stays in use.
    player("Ann");
    askGuilds("accessJoinAlliance", guild, std::to_string(bob.uid), 1);
    // Bob's connection is the old one, so membership is looked up when he opens the room and not
    // just when he logs in. He is told what was said before he came.
    bob.ask(open);
    EXPECT_EQ(bob.lines(), (std::vector{first, second}));
    askGuilds("leaveAlliance", guild, std::to_string(bob.uid));
    ann.write(kGuildChat, "Where is he now?");
    EXPECT_EQ(ann.lines().size(), 1u);
    // This refusal answers no request: the server sends it to him in place of Ann's line.
    EXPECT_TRUE(isRefused(bob)) << "his room closes";
    bob.write(kGuildChat, "I am still here");
    EXPECT_TRUE(isRefused(bob));
    EXPECT_EQ(ann.lines(.1f), std::vector<Said>());
}

TEST_F(ChatTest, StrangersAndForgersAreRefused) {
    ChatPlayer ann = talker("Ann"), bob = player("Bob");
    ann.ask(bytesOf(kEnterWorld));
    ann.next();
    const std::string bobs = bob.token;
    // No token, a uid without a ticket, Ann's ticket with Ann's uid, and his own with one
    // character too many or too few.
    for (const std::string& token : {std::string(), std::to_string(bob.uid), ann.token, bobs + "0", bobs.substr(1)}) {
        SCOPED_TRACE(token);
        bob.token = token;
        EXPECT_EQ(bob.logIn(gateway()), 1);
        bob.write(kWorldChat, "I am Bob");
        bob.ask(bytesOf(kEnterWorld));
        // Once refused, his connection gets no more answers, neither to a line nor to entering.
        EXPECT_EQ(bob.next(.05f), "");
    }
    bob.token = bobs;
    EXPECT_EQ(bob.logIn(gateway()), 0);
    // Type 2 would put a "!" before the line if the server passed it on for him. Number 1 shows
    // that none of his earlier attempts was kept.
    bob.write(kWorldChat, "I am Bob", 2);
    EXPECT_EQ(ann.lines(), std::vector({Said{1, bob.said("I am Bob")}}));
}

TEST_F(ChatTest, ACrowdOfStrangersKeepsNobodyOut) {
    constexpr int kCrowd = 450;
    ChatPlayer ann = player("Ann");
    const std::string place = ann.way(gateway());
    const pid_t busy = server();
    kill(busy, SIGSTOP);  // all come within one round of the server
    // She comes before the crowd, while the server is stopped; her connection and the 450 others
    // wait for it together.
    ann.connect(gateway());
    std::vector<ChatPlayer> crowd(kCrowd);
    for (ChatPlayer& stranger : crowd) stranger.connect(place);
    kill(busy, SIGCONT);
    EXPECT_FALSE(ann.next().empty());
    // The crowd is still connected and silent, so its open connections mustn't use up the room for
    // a real player.
    EXPECT_EQ(ann.logIn(gateway()), 0);
}

// Frames that nobody would send: at random, cut off, changed, or of a length that can't be
TEST_F(ChatTest, DamagedFramesHurtNobodyButTheirSender) {
    constexpr int kFrames = 100000, kAtOnce = 100, kTalks = 30;
    ChatPlayer ann = talker("Ann"), bob = talker("Bob"), sleeper = talker("Sleeper");
    const pid_t before = server();
    const std::string place = ann.way(gateway());
    // Asking the way replaced her logged-in connection by one to the gateway, so she has to log in
    // again.
    ann.logIn(gateway());
    for (ChatPlayer* one : {&ann, &bob, &sleeper}) one->ask(bytesOf(kEnterWorld));
    const std::string heartbeat = framed(ChatPlayer::request(bytesOf("10050014")));
    // 41 bytes of header, a status, four of command and one more: 47.
    constexpr size_t kHeartbeatAnswer = 47;
    // Four bytes of length and five of the body, then silence. Waiting for the rest must neither
    // hold up the others nor cost him his connection.
    sleeper.send(heartbeat.substr(0, 9));
    // They have valid tokens, so their frames get past the login to the code that reads modules.
    ChatPlayer vandals[] = {player("Eve"), player("Mallory"), player("Trudy")};

    // A fixed seed, so a failure comes again at the same frame.
    std::mt19937 chance(7);
    const auto noise = [&](size_t least, size_t most) {
        std::string bytes(least + chance() % (most - least + 1), 0);
        for (char& byte : bytes) byte = char(chance());
        return bytes;
    };
    const std::vector<std::string> modules{kEnterWorld, kWorldChat, kOpenGuild, kGuildChat,
                                           "10000001",  "10050014", "000A0607"};
    const auto frame = [&]() -> std::string {
        std::string known = ChatPlayer::request(bytesOf(modules[chance() % modules.size()]) + ann.lineOf("Noise"));
        // Of 200 draws four are spoiled frames, about two in a batch of 100; the others are well
        // formed and carry a random module.
        switch (chance() % 200) {  // most end the connection, and what comes after them isn't read
            case 0: return framed(noise(1, 99));
            case 1: return framed(known.substr(0, chance() % known.size()));
            // Without a length in front, so the server takes the first noise for one.
            case 2: return noise(1, 9);
            case 3: known[chance() % known.size()] = char(chance()); return framed(known);
            default: return framed(ChatPlayer::request(noise(4, 99)));
        }
    };
    // The vandals' lines can reach the world too, so other lines are passed over until this one
    // comes or a minute goes by without any.
    const auto hears = [](ChatPlayer& one, const std::string& text) {
        for (std::vector<Said> all; !(all = one.lines()).empty();)
            for (const Said& line : all)
                if (line.text == text) return true;
        return false;
    };
    for (int sent = 0, talks = 0; sent < kFrames; sent += kAtOnce) {
        ChatPlayer& vandal = vandals[sent / kAtOnce % std::size(vandals)];
        // A new connection for each batch, since the last one may have been ended by a spoiled
        // frame.
        vandal.knock(place);
        std::string frames;
        for (int i = 0; i < kAtOnce; i++) frames += frame();
        vandal.send(frames + heartbeat);
        // The heartbeat closes the batch: its answer, or the end of the connection, shows that the
        // server has done with these frames. The login's answer, 42 bytes, is passed over.
        for (size_t length = 1; length && length != kHeartbeatAnswer;) length = vandal.next().size();
        // Spreads the talks evenly: one at the start, the next at the first batch from 3333 on,
        // which is 3400. Bob begins, then they take turns.
        if (sent < talks * (kFrames / kTalks)) continue;
        ChatPlayer& speaker = talks++ % 2 ? ann : bob;
        speaker.write(kWorldChat, std::to_string(talks));
        for (ChatPlayer* one : {&ann, &bob}) ASSERT_TRUE(hears(*one, speaker.said(std::to_string(talks)))) << talks;
    }
    // The same process as before the noise, so it didn't fall and get replaced unseen.
    EXPECT_EQ(server(), before);
    EXPECT_TRUE(sleeper.isConnected());
}

// Each game tells where it finds the server, and again when that changes.
TEST_F(ChatTest, GamesShareOneServerAsLongAsOneIsThere) {
    set("publisher", folder / "together");
    struct Game {
        pid_t process;
        int tells;
        // Waits until the game has something to tell. Each message is 32 bytes, filled up with
        // zeros, so one read takes exactly one; "" means that the game is gone.
        std::string address() const {
            char text[32] = {};
            return read(tells, text, sizeof text) == sizeof text ? text : "";
        }
    };
    const auto play = [&](const std::string& name) {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        const pid_t process = fork();
        if (process) {
            // Only the child keeps the writing end, so if it dies, reading ends instead of waiting
            // for ever.
            close(ends[1]);
            return Game{process, ends[0]};
        }
        // Ends the child by itself after ten minutes, should the test stop before it kills its
        // games.
        alarm(600);
        // A data folder and a device of its own for each game; only the publisher's folder, set
        // before the fork, is shared.
        setOption("data", folder / name);
        start();
        replaceFile(userPath("device-id"), name);
        for (std::string known;; usleep(1000)) {
            const std::string address = gateway();
            // Told only if it is new and somebody answers there, for right after a kill the old
            // address may still be given. The loop has no other end, so the child doesn't return
            // into the test.
            if (address == known || ChatPlayer().way(address).empty()) continue;
            known = address;
            char text[32] = {};
            address.copy(text, sizeof text - 1);
            if (write(ends[1], text, sizeof text) < 0) _exit(0);
        }
    };
    // Takes one message from each game and waits for it. One element in the set means that they
    // all found the same server.
    const auto addresses = [](const std::vector<Game>& games) {
        std::set<std::string> all;
        for (const Game& game : games) all.insert(game.address());
        return all;
    };
    for (int round = 0; round < 3; round++) {  // the next games come while the server of the last ones ends
        std::vector<Game> games;
        for (int i = 0; i < 5; i++) games.push_back(play(std::to_string(i)));
        const auto before = addresses(games);
        EXPECT_EQ(before.size(), 1u);
        kill(processOf(folder / "together"), SIGKILL);
        const auto after = addresses(games);
        EXPECT_EQ(after.size(), 1u);
        EXPECT_NE(after, before);
        for (const Game& game : games) {
            // Looked up before each kill: the server must stay where it is as long as one of the
            // five games is left.
            EXPECT_EQ(ChatDoor(folder / "together").address(), *after.begin());
            kill(game.process, SIGKILL);
            waitpid(game.process, nullptr, 0);
            close(game.tells);
        }
    }
    // With the last game of the last round gone, nobody needs the server, and it has to end by
    // itself.
    const ChatDoor door(folder / "together");
    for (int i = 0; i < 60000 && door.isServed(); i++) usleep(1000);
    EXPECT_FALSE(door.isServed());
}
