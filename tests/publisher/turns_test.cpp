// In real time the publisher's answers come when they come. Who holds the right to write stands for a disk that is
// slow.
#include <chrono>

#include "engine/base/main_queue.h"
#include "engine/base/work_thread.h"
#include "publisher/database.h"
#include "tests/publisher/phone.h"

namespace {
// Keeps a write transaction open on a second Database, so that saves made meanwhile have to wait,
// and checks when their answers come, how long closing takes and whether all is stored at exit.
// The fixture asks doInit before it calls letFramesWait(false), and its destructor sets it back to
// true. Tests that read with kept set it to true first.
struct TurnsTest : PhoneTest {
    TurnsTest() {
        EXPECT_EQ(ask("doInit", 1), "1");
        letFramesWait(false);
    }
    ~TurnsTest() override { letFramesWait(true); }
    // Overwrites field 1 each time, so kept returns the last number saved.
    static void keep(int number) {
        sdk().call("gameArchiveT", R"({"1":)" + std::to_string(number) + "}", "answer " + std::to_string(number));
    }
    std::string kept() { return askJson("getgameArchiveT", std::string("1"))["data"]["1"].text(); }
};
}

TEST_F(TurnsTest, NoFrameWaitsForTheDiskAndAnswersKeepTheirOrder) {
    const std::string uid = sdk().call<std::string>("getUid");
    std::string answers;
    const auto playFor = [&](std::chrono::milliseconds time) {
        for (const auto end = std::chrono::steady_clock::now() + time; std::chrono::steady_clock::now() < end;
             usleep(1000))
            for (auto& reply : takeReplies(.001f)) answers += reply.operation + reply.text.substr(0, 11) + "; ";
    };
    {
        Database other(userPath("publisher.db"));
        Database::Transaction writes(other);
        for (int i = 1; i <= 3; i++) keep(i);
        playFor(std::chrono::milliseconds(50));
        EXPECT_EQ(answers, "");
        EXPECT_EQ(sdk().call<std::string>("getUid"), uid);
    }
    // One answer adds 8 + 11 + 2 = 21 characters: two make 42, three 63, so the loop ends with the
    // third or gives up after about ten seconds.
    for (int i = 0; i < 1000 && answers.size() < 60; i++) playFor(std::chrono::milliseconds(10));
    EXPECT_EQ(answers, R"(answer 1{"status":1; answer 2{"status":1; answer 3{"status":1; )");
    letFramesWait(true);
    EXPECT_EQ(kept(), "3");
}

TEST_F(TurnsTest, WhoClosesTheGameDoesNotWaitLongForAnotherProgram) {
    Database other(userPath("publisher.db"));
    Database::Transaction writes(other);
    for (int i = 1; i <= 3; i++) keep(i);
    const auto begin = std::chrono::steady_clock::now();
    finishLastWork();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(4));
}

TEST_F(TurnsTest, WhatWasAskedIsDoneBeforeTheProgramEnds) {
    const std::string here = userPath("");
    setOption("data", folder / "elsewhere");
    start();  // closes the database
    setOption("data", here);
    // What is still buffered would be printed twice, as the child flushes its own copy on exit.
    std::fflush(stdout);
    const pid_t game = fork();
    if (!game) {
        letFramesWait(true);
        ask("doInit", 1);
        letFramesWait(false);
        Database other(userPath("publisher.db"));
        // On the heap because std::exit destroys no locals: the lock has to be let go by hand.
        auto writes = std::make_unique<Database::Transaction>(other);
        for (int i = 1; i <= 50; i++) keep(i);
        writes.reset();
        // Unlike _exit, this runs exit handlers and static destructors, the last chance for saves
        // still queued.
        std::exit(0);
    }
    int status = -1;
    waitpid(game, &status, 0);
    EXPECT_EQ(status, 0);
    letFramesWait(true);
    EXPECT_EQ(ask("doInit", 1), "1");
    EXPECT_EQ(kept(), "50");
}
