#include "engine/base/bridge.h"

#include <gtest/gtest.h>

#include <future>
#include <thread>

#include "engine/base/main_queue.h"
#include "engine/base/work_thread.h"

namespace {
int score = 0;
const BridgeClass device("com.example.Device",
                         {
                             {"getUid", [] { return std::string("7"); }},
                             {"add", [](int a, float b, bool negative) { return int((a + b) * (negative ? -1 : 1)); }},
                             {"setScore", [](int s) { score = s; }},
                             {"setScore", [](const std::string& s) { score = -int(s.size()); }},
                             {"fail", []() -> bool { throw std::runtime_error("no network"); }},
                             {"ask",
                              [](std::string object) {
                                  sendReply({object, "OnResult", "1"});
                              }},
                         });

std::string take(float seconds = 0) {
    std::string texts;
    for (auto& reply : takeReplies(seconds)) texts += reply.object + "." + reply.operation + "=" + reply.text + " ";
    return texts;
}
}

TEST(Bridge, CallsOperationsByNameAndArguments) {
    AndroidClass sdk("com/example/Device");
    EXPECT_EQ(sdk.call<std::string>("getUid"), "7");
    EXPECT_EQ(sdk.call<int>("add", 1, 1.5f, true), -2);
    sdk.call("setScore", 12);
    EXPECT_EQ(score, 12);
    sdk.call("setScore", "abc");
    EXPECT_EQ(score, -3);
    sdk.call("getUid");  // a result may be left alone

    EXPECT_THROW(sdk.call("setScore", true), OperationMissing);
    EXPECT_THROW(sdk.callWith("setScore", {BridgeValue()}), OperationMissing);
    EXPECT_THROW(sdk.call("none"), OperationMissing);
    EXPECT_THROW(sdk.call<int>("getUid"), OperationMissing);
    EXPECT_THROW(AndroidClass("com.example.None"), ClassMissing);
    try {
        sdk.call<bool>("fail");
        FAIL();
    } catch (const std::exception& e) { EXPECT_STREQ(e.what(), "no network"); }
}

TEST(Bridge, TestsReplaceOperationsAndTakeClassesAway) {
    AndroidClass sdk("com.example.Device");
    {
        BridgeClass other("com.example.Device", {{"getUid", [] { return std::string("8"); }}});
        EXPECT_EQ(sdk.call<std::string>("getUid"), "8");
        EXPECT_EQ(sdk.call<int>("add", 1, 0.f, false), 1);
        WithoutBridgeClass none("com.example.Device");
        EXPECT_THROW(AndroidClass("com.example.Device"), ClassMissing);
        EXPECT_THROW(sdk.call("getUid"), ClassMissing);
    }
    EXPECT_EQ(sdk.call<std::string>("getUid"), "7");
}

TEST(Bridge, RepliesComeInLaterFrames) {
    dropReplies();
    AndroidClass("com.example.Device").call("ask", "a");
    sendReply({"b", "Late", "2"}, 1);
    sendReply({"c", "Soon", "3"}, .5f);
    sendReply({"d", "Third", "4"}, 0, 3);
    EXPECT_EQ(take(), "a.OnResult=1 ");
    EXPECT_EQ(take(), "");
    EXPECT_EQ(take(.25f), "d.Third=4 ");
    EXPECT_EQ(take(5), "c.Soon=3 b.Late=2 ");
    EXPECT_EQ(take(5), "");
}

TEST(Bridge, AnswersFromAThreadKeepTheirPlaceAndInRealTimeNoFrameWaits) {
    dropReplies();
    WorkThread thread;
    std::promise<void> isDiskReady;
    const auto askSlow = [&](std::shared_future<void> disk) {
        thread.add([disk, asked = bridgeMoment()] {
            if (disk.valid()) disk.wait();
            sendReply({"a", "OnResult", "1"}, 0, 1, asked);
        });
        sendReply({"b", "OnResult", "2"});
    };
    askSlow({});
    EXPECT_EQ(take(), "a.OnResult=1 b.OnResult=2 ");

    letFramesWait(false);
    askSlow(isDiskReady.get_future());
    EXPECT_EQ(take(), "b.OnResult=2 ");
    isDiskReady.set_value();
    finishWork();
    EXPECT_EQ(take(), "a.OnResult=1 ");
    letFramesWait(true);
}

TEST(MainQueue, RunsOnTheCallingThreadInOrder) {
    MainQueue queue;
    std::string done;
    std::thread([&] {
        queue.add([&] {
            done += "a";
            queue.add([&] { done += "later"; });
        });
        queue.add([] { throw std::runtime_error("broken"); });
        queue.add([&] { done += "b"; });
    }).join();
    EXPECT_EQ(done, "");
    queue.runAll();
    EXPECT_EQ(done, "ab");
    EXPECT_TRUE(queue.runOne());
    EXPECT_EQ(done, "ablater");
    EXPECT_FALSE(queue.runOne());
}
