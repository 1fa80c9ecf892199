/*
 * Checks that each player's numbered slots outlast restarts, damaged rows, a second program and a
 * kill. Slots are sent as one JSON object and asked for as a list split by bars, and a call counts
 * for whoever logged in last, so the tests log in again after each start. Where two processes are
 * needed, one is forked and a pipe sets the order between them.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "publisher/database.h"
#include "tests/publisher/phone.h"

namespace {
struct ArchiveTest : PhoneTest {
    std::string keep(const std::string& slots) { return askJson("gameArchiveT", slots)["status"].text("silent"); }
    Json give(const std::string& slots) { return askJson("getgameArchiveT", slots); }
};
}

TEST_F(ArchiveTest, EachPlayerFindsHisSlotsTheNextDay) {
    EXPECT_EQ(keep(R"({"1":"nobody"})"), "0") << "nobody is logged in";
    EXPECT_FALSE(give("1")["data"].exists());

    ask("doInit", 0);
    EXPECT_EQ(give("10000|1").write(), R"({"status":1,"msg":"","data":{}})");
    EXPECT_EQ(keep(R"({"1":"7_\"x\"_星甲","26":"a","2":{"ids":[5002,5004,5006],"p":12}})"), "1");
    EXPECT_EQ(keep(R"({"26":"","10000":"存档上传"})"), "1");
    EXPECT_EQ(keep("[1]"), "0");
    EXPECT_EQ(keep("not json"), "0");
    ask("doInit", 1);
    EXPECT_EQ(keep(R"({"1":"guest"})"), "1");

    start();
    ask("doInit", 0);
    EXPECT_EQ(give("1|2|3|26|10000")["data"].write(),
              R"({"1":"7_\"x\"_星甲","2":{"ids":[5002,5004,5006],"p":12},"26":"","10000":"存档上传"})");
    ask("doInit", 1);
    EXPECT_EQ(give("1|26")["data"].write(), R"({"1":"guest"})");
    EXPECT_EQ(askJson("resetgameArchiveT")["status"].integer(), 1);
    EXPECT_EQ(give("1")["data"].size(), 0u);
    ask("doInit", 0);
    EXPECT_EQ(give("1|26")["data"].size(), 2u);
}

TEST_F(ArchiveTest, DamagedSlotsAreNamedAndGivenAsFarAsTheyGo) {
    ask("doInit", 0);
    keep(R"({"1":"whole","2":"gone","3":"changed","4":"cut off"})");
    // One row is gone, one holds other but valid text, one has lost its closing quote. All three
    // must be named, even the missing one, but not slot 5, which was never written.
    for (const char* damage :
         {"DELETE FROM archives WHERE slot = '2'", "UPDATE archives SET value = '\"chanced\"' WHERE slot = '3'",
          "UPDATE archives SET value = '\"cut' WHERE slot = '4'"})
        Database(userPath("publisher.db")).run(damage);
    const Json reply = give("1|2|3|4|5");
    EXPECT_EQ(reply["data"].write(), R"({"1":"whole","3":"chanced","4":"cut"})");
    EXPECT_EQ(reply["damaged"].write(), R"(["2","3","4"])");
    keep(R"({"2":"","3":"new","4":"new"})");
    EXPECT_FALSE(give("1|2|3|4")["damaged"].exists());
}

TEST_F(ArchiveTest, ThePhoneThatLoggedInLastWrites) {
    int turn[2];
    ASSERT_EQ(pipe(turn), 0);
    pid_t other = fork();  // the game runs twice
    ASSERT_GE(other, 0);
    if (!other) {
        // Waits for the parent's byte, so that this login comes after the parent's. _exit keeps
        // the child from going on with the tests that follow.
        char go;
        bool isGood = read(turn[0], &go, 1) == 1 && ask("doInit", 0) == "1" && keep(R"({"1":"new"})") == "1";
        _exit(!isGood);
    }
    EXPECT_EQ(ask("doInit", 0), "1");
    EXPECT_EQ(keep(R"({"1":"old"})"), "1");
    EXPECT_EQ(write(turn[1], "", 1), 1);
    int status = -1;
    waitpid(other, &status, 0);
    close(turn[0]);
    close(turn[1]);
    EXPECT_EQ(status, 0);

    // The child has logged in since, so this write is refused with 2005 and "new" stays.
    EXPECT_EQ(keep(R"({"1":"old"})"), "2005");
    EXPECT_EQ(askJson("checkHeartT")["status"].integer(), 2005);
    EXPECT_EQ(ask("doInit", 0), "1");
    EXPECT_EQ(give("1")["data"]["1"].text(), "new");
}

TEST_F(ArchiveTest, WhatWasConfirmedSurvivesAKill) {
    for (int round = 0; round < 12; round++) {
        setOption("data", folder / std::to_string(round));
        start();
        int confirmed[2];
        ASSERT_EQ(pipe(confirmed), 0);
        pid_t child = fork();
        ASSERT_GE(child, 0);
        if (!child) {
            ask("doInit", 0);
            for (int i = 1;; i++) {
                std::string text = std::to_string(i);
                // A number is told only after its slots were confirmed, and what is in the pipe
                // outlives the child.
                if (keep("{\"1\":" + text + ",\"5002\":" + text + "}") == "1") (void)!write(confirmed[1], &i, sizeof i);
            }
        }
        // As long as the parent holds a writing end, the loop below would never see the pipe's
        // end.
        close(confirmed[1]);
        int last = 0, first = 0;
        ASSERT_GT(read(confirmed[0], &first, sizeof first), 0);
        usleep(useconds_t(1000 + 1700 * round));
        kill(child, SIGKILL);
        while (read(confirmed[0], &last, sizeof last) > 0) {}
        close(confirmed[0]);
        waitpid(child, nullptr, 0);

        ask("doInit", 0);
        Json slots = give("1|5002")["data"];
        // The child may die after keeping a number but before telling it, so the slot may be ahead
        // of the pipe but not behind. Both slots came in one call and must agree.
        EXPECT_GE(slots["1"].integer(), std::max(first, last));
        EXPECT_EQ(slots["1"].integer(), slots["5002"].integer());
    }
}

TEST_F(ArchiveTest, RepeatingUntilConfirmedLosesNothing) {
    set("server-seed", "5");
    set("server-failures", "0.6");
    while (ask("doInit", 0) != "1") {}
    // Slot 1 is overwritten each time and the other slot is new each time, so a lost write shows
    // in one of them.
    for (int i = 1; i <= 30; i++)
        while (keep("{\"1\":" + std::to_string(i) + ",\"" + std::to_string(5000 + i) + "\":\"hero\"}") != "1") {}
    set("server-failures", "");
    EXPECT_EQ(give("1")["data"]["1"].integer(), 30);
    EXPECT_EQ(give("5001|5015|5030")["data"].size(), 3u);
}
