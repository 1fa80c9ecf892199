// Games with player folders of their own meet at one publisher.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <set>

#include "engine/base/files.h"
#include "tests/publisher/phone.h"

namespace fs = std::filesystem;

namespace {
// Plays several games within one process. play gives each game a data folder and a device id of
// its own, and meet points them all at one publisher folder. Until then each game keeps its
// publisher's database in its own data folder.
struct SharedTest : PhoneTest {
    void play(const std::string& game) {
        setOption("data", folder / "elsewhere");
        start();  // the program that ran before ends
        setOption("data", folder / game);
        replaceFile(userPath("device-id"), game);  // a program makes up one only
        start();
    }
    std::string logIn(int kind) {
        EXPECT_EQ(ask("doInit", kind), "1");
        return sdk().call<std::string>("getUid");
    }
    // The text goes into the JSON as it is, so it must contain no quotation mark or backslash.
    void keep(const std::string& text) {
        EXPECT_EQ(askJson("gameArchiveT", "{\"1\":\"" + text + "\"}")["status"].integer(), 1);
    }
    std::string kept() { return askJson("getgameArchiveT", std::string("1"))["data"]["1"].text("none"); }
    void meet() { set("publisher", folder / "together"); }
};
}

TEST_F(SharedTest, EachGameHasItsPlayersAndFindsThoseOfTheOther) {
    meet();
    play("one");
    const std::string guest = logIn(1), ann = logIn(0);
    keep("ann's");
    script().call("mail", std::string("Hello"), std::string("Ann"), std::string());

    play("two");
    const std::string otherGuest = logIn(1), bob = logIn(0);
    EXPECT_EQ(std::set({guest, ann, otherGuest, bob}).size(), 4u);
    EXPECT_EQ(kept(), "none");
    set("account", "玩家");
    // The first game registered ann without a name, and this name finds her from the second; bob,
    // registered the same way there, goes by another.
    EXPECT_EQ(logIn(0), ann);
    EXPECT_EQ(kept(), "ann's");
    EXPECT_EQ(letters().size(), 1u);

    play("one");
    set("account", "");
    EXPECT_EQ(logIn(0), ann);
    EXPECT_EQ(logIn(1), guest);
    EXPECT_EQ(Json::parse(sdk().call<std::string>("getAccount"))["userType"].integer(), 1);
}

TEST_F(SharedTest, WhoJoinsBringsAllAlongOnceAlsoWhenKilled) {
    quietLog(true);
    std::set<std::string> numbers;
    constexpr int kGames = 12;
    for (int i = 0; i < kGames; i++) {
        SCOPED_TRACE(i);
        const std::string game = std::to_string(i), place = folder / game;
        set("publisher", "");
        play(game);
        logIn(1);
        keep("guest " + game);
        const std::string before = logIn(0);
        keep(game);
        script().call("mail", std::string("Hello"), game, std::string());
        replaceFile(place + "/account-" + before + ".xml", game);
        // Ends this process's use of the game's folder, so that the child alone opens it.
        play("elsewhere");

        meet();
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        // The child joins and is killed after 0, 4, 8 and up to 44 ms, so that the twelve rounds
        // can interrupt different stages. It leaves by _exit, which runs no destructors, as the
        // fixture and its folder still belong to the parent.
        if (!child) {
            play(game);
            ask("getPacksListT");
            _exit(0);
        }
        usleep(useconds_t(4000 * i));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);

        std::string now;
        for (bool isAgain : {false, true}) {
            if (isAgain) {  // killed before the very last step
                play("elsewhere");
                // Copies the database set aside under a .joined- name back to publisher.db, as if
                // the kill had come just before the renaming; the next start must not bring
                // everything a second time. copy_file throws if publisher.db exists, so this also
                // shows that the join was completed.
                for (auto& entry : fs::directory_iterator(place))
                    if (entry.path().string().find(".joined-") != std::string::npos &&
                        entry.path().extension() != ".lock")
                        fs::copy_file(entry.path(), place + "/publisher.db");
            }
            play(game);
            now = logIn(0);
            EXPECT_EQ(kept(), game);
            EXPECT_EQ(letters().size(), 1u);
            // The save file bears the uid in its name: it must have moved from the old number to
            // the new one with its content.
            EXPECT_EQ(readFile(place + "/account-" + now + ".xml"), game);
            EXPECT_FALSE(fs::exists(place + "/account-" + before + ".xml"));
            logIn(1);
            EXPECT_EQ(kept(), "guest " + game);
        }
        EXPECT_TRUE(numbers.insert(now).second);

        set("publisher", "");
        play(game);
        EXPECT_EQ(logIn(0), now) << "he stays, as his saves bear the new number";
    }
    quietLog(false);
}

TEST_F(SharedTest, WhoJoinsIsMetInTheArenaAsHeWas) {
    play("one");
    logIn(0);
    EXPECT_EQ(askJson("gameArchiveT", std::string(R"({"1":"Ann+icon+0+1+1+12+0+0+0+0","5001":"5001_9","5002":"5002_9",
        "5003":"5003_9","2":{"ids":[5001,5002,5003],"tids":[5001,5002,5003],"lvs":[9,9,9],"sts":[1,1,1]}})"))["status"]
                  .integer(),
              1);
    script().call("arena", 321, 2);
    quietLog(true);
    meet();
    // The second game joins first, so the first one brings its player to a publisher that is
    // already in use.
    play("two");
    logIn(0);
    play("one");
    const std::string ann = logIn(0);
    play("two");
    logIn(0);
    script().call("arena", 300, 0);
    quietLog(false);
    std::string seen;
    for (const Json& one : askJson("getPvpUserListT")["data"]["list"].items())
        if (one["uid"].text() == ann) seen = one["score"].text() + " in tier " + one["level"].text();
    EXPECT_EQ(seen, "321 in tier 2");
    EXPECT_GT(askJson("getPvpRankT", "500")["data"]["list"].size(), 10u);  // the rivals have fought before he came
}

TEST_F(SharedTest, WhoJoinsBringsTheGuildThatHeHasFounded) {
    const AndroidClass guilds("com.kalv.gamecenter.sdk.offline.api.AllianceAPI");
    // Hides the fixture's ask within this test and talks to the guild service; the * needs a reply
    // to have come. logIn still uses the fixture's.
    auto ask = [&](const std::string& operation, auto... arguments) {
        return Json::parse(*askOf(guilds, operation, "waiting", arguments...))["data"];
    };
    // Both guilds are founded while each game has a publisher of its own, so their numbers may be
    // equal; after the joins they have to differ.
    for (const char* game : {"one", "two"}) {
        play(game);
        logIn(0);
        ask("createAlliance", std::string(game), std::string("hz_00"), 1);
    }
    quietLog(true);
    meet();
    std::set<int> numbers;
    for (const char* game : {"one", "two"}) {
        play(game);
        logIn(0);
        const int mine = ask("queryUserAllianceId")["id"].integer();
        EXPECT_EQ(ask("queryAllianceById", mine)["alliance"]["name"].text(), game);
        numbers.insert(mine);
    }
    EXPECT_EQ(numbers.size(), 2u);
    EXPECT_EQ(ask("getAllAlliance").size(), 32u);
    quietLog(false);
}

TEST_F(SharedTest, ManyRegisterAndUploadAtOnce) {
    meet();
    constexpr int kGames = 6, kAccounts = 15;
    // Carries the uids from the children to the parent. A write of 8 bytes is far below PIPE_BUF
    // and so stays whole, and all 6 * 15 * 8 = 720 bytes fit without a reader.
    int numbers[2];
    ASSERT_EQ(pipe(numbers), 0);
    std::vector<pid_t> games;
    for (int game = 0; game < kGames; game++) {
        games.push_back(fork());
        ASSERT_GE(games.back(), 0);
        // The parent goes on forking; the child falls through, registers its fifteen accounts and
        // exits with 1 if one of its checks failed.
        if (games.back()) continue;
        setOption("data", folder / std::to_string(game));
        for (int i = 0; i < kAccounts; i++) {
            setOption("account", std::to_string(game) + "_" + std::to_string(i));
            const int64_t uid = std::stoll(logIn(0));
            keep(std::to_string(uid));
            (void)!write(numbers[1], &uid, sizeof uid);
        }
        _exit(HasFailure());
    }
    // The reading loop ends only when no process holds the writing end, so the parent closes its
    // own first.
    close(numbers[1]);
    std::set<int64_t> all;
    for (int64_t uid; read(numbers[0], &uid, sizeof uid) == sizeof uid;) EXPECT_TRUE(all.insert(uid).second) << uid;
    close(numbers[0]);
    for (pid_t game : games) {
        int status = -1;
        waitpid(game, &status, 0);
        EXPECT_EQ(status, 0);
    }
    EXPECT_EQ(all.size(), size_t(kGames * kAccounts));
    // Logs into all 90 accounts by name from the parent's own data folder; each save must hold the
    // uid that the child was told.
    for (int game = 0; game < kGames; game++)
        for (int i = 0; i < kAccounts; i++) {
            set("account", std::to_string(game) + "_" + std::to_string(i));
            const std::string uid = logIn(0);
            EXPECT_EQ(kept(), uid);
        }
}
