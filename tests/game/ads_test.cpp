// The publisher's films: what is loaded, shown and counted, and that each request gets one answer.
#include "engine/base/bridge.h"
#include "game/ads_mail/krnsdk.h"
#include "tests/game/game_fixture.h"

namespace {
constexpr const char* kNetworks = "com.games.wmrt.sdks.AdAPIV2";

struct AdsTest : GameTest {
    std::vector<bool> answers;
    AdsTest() { game.wait(1); }
    ~AdsTest() override { clearOption("server-failures"); }

    void ask(int position = -3) {
        game.wait(4);                                                               // after the last one
        if (ObjectRef theatre = Object::find("FilmScreen")) theatre->destroyNow();  // the tests tell how a film goes
        KRNSDK::ShowAdAndVideo(position, [this](bool isSeen, PushType type, AdPlayResultCode code, int) {
            EXPECT_EQ(type, PushType::Video);
            EXPECT_EQ(code, isSeen ? AdPlayResultCode::成功 : AdPlayResultCode::未知);
            answers.push_back(isSeen);
        });
        game.frames(3);
    }
    static void tellPublisher(const char* news, const char* unit) {
        AndroidClass("com.vantorix.publisher.Films").call(news, std::string(unit));
    }
    static void sendConfiguration(const std::string& text) {
        AndroidClass("com.vantorix.publisher.Script").call("answer", std::string("getAdConfig"), text);
    }
    static bool isOffered(int position = -3) { return KRNSDK::checkCanDisplayVideoEnter(position); }
};

// Plays the networks: keeps what they are asked for, and answers as a test says.
struct Networks {
    std::vector<std::vector<std::string>> batches;
    std::map<std::string, Json> reverts;
    BridgeClass over{kNetworks,
                     {{"LoadAd",
                       [this](int, std::string units) {
                           auto& batch = batches.emplace_back();
                           for (auto& unit : Json::parse(units).items()) {
                               batch.push_back(unit["unit"].text());
                               reverts[batch.back()] = unit["revert"];
                           }
                       }},
                      {"ShowAd", [this](int, std::string text) {
                           const Json unit = Json::parse(text);
                           reverts[unit["unit"].text()] = unit["revert"];
                           shown.push_back(unit["unit"].text());
                       }}}};
    std::vector<std::string> shown;
    void tell(const std::string& unit, const std::string& news) {
        Json event;
        event["revert"] = reverts[unit];
        sendReply({"__dynamic_event__", news, event.write()});
    }
};
using Names = std::vector<std::string>;
}

TEST_F(AdsTest, EachFilmHasOneAnswerInTime) {
    struct Case {
        const char *failures, *news;
        bool isSeen;
        float within;
    };
    for (auto [failures, news, isSeen, within] : {Case{"", "ended", true, .2f},
                                                  {"", "left", false, .2f},
                                                  {"", "failed", false, .2f},
                                                  {"ShowAd", "", false, .2f},
                                                  {"ShowAd=never", "", false, 11},
                                                  {"FilmOver=late", "ended", true, 6},
                                                  {"FilmOver=never", "ended", false, 11}}) {
        SCOPED_TRACE(std::string(failures) + " " + news);
        setOption("server-failures", failures);
        answers.clear();
        Clock::setScale(0);
        ask();
        if (*news) {
            for (int second = 0; second < 15; second++) KRNSDK::FilmIsOn(), game.wait(1);
            EXPECT_TRUE(answers.empty());
            tellPublisher(news, "patrol");
            tellPublisher(news, "patrol");
        }
        game.wait(within);
        EXPECT_EQ(answers, std::vector{isSeen});
        game.wait(20);
        EXPECT_EQ(answers.size(), 1u);
    }
}

TEST_F(AdsTest, WhatNetworksRepeatOrTellTooLateBringsNothingTwice) {
    Networks networks;
    ask();
    const std::string first = networks.shown.at(0);
    game.wait(11);
    ask();
    ASSERT_EQ(networks.shown.size(), 2u);
    const std::string second = networks.shown[1];
    ASSERT_NE(first, second);
    networks.tell(first, "onPlaySuccess");  // given up long ago
    game.frames(3);
    EXPECT_EQ(answers, (std::vector{false}));
    for (auto news : {"onPlaySuccess", "onClose", "onPlaySuccess", "onPlayFail"}) networks.tell(second, news);
    game.frames(3);
    EXPECT_EQ(answers, (std::vector{false, true}));
}

TEST_F(AdsTest, FifteenFilmsADay) {
    int seen = 0;
    for (; isOffered() && seen < 30; seen++) {
        ask();
        for (auto unit : {"patrol", "harbour", "workshop"}) tellPublisher("ended", unit);
        game.frames(3);
    }
    EXPECT_EQ(answers, std::vector<bool>(15, true));
    ask();
    EXPECT_FALSE(answers.back());

    game.restart();
    game.wait(1);
    EXPECT_FALSE(isOffered());
    game.date += TimeSpan::ofDays(1);  // the game stays open over midnight
    game.wait(1);
    EXPECT_TRUE(isOffered());
    ask();
    tellPublisher("ended", "patrol");
    game.frames(3);
    EXPECT_TRUE(answers.back());
}

TEST_F(AdsTest, NobodyMeetsFilmsBetweenScreens) {
    Networks networks;
    for (int screen = 0; screen <= 15; screen++) {
        bool isSeen = true;
        KRNSDK::ShowAdAndVideo(screen, [&](bool is, PushType, AdPlayResultCode, int) { isSeen = is; });
        EXPECT_FALSE(isSeen);
    }
    EXPECT_TRUE(networks.shown.empty());
}

TEST_F(AdsTest, ConfigurationsThatAreDamagedOrMissing) {
    const std::string good =
        R"({"status":"1","data":[{"pool_type":1,"pos_control":"-1,-3","ad_detail":["star|a||x|1|2|3"]}]})";
    auto startWith = [&](const std::string& text) {
        sendConfiguration(text);
        game.restart();
        game.wait(1);
        return isOffered(-3);
    };
    EXPECT_TRUE(startWith(R"({"status":1,"coverParam":[7,{"site":"x"},null],"data":[3,{"pool_type":1},{"pool_type":1,
        "ad_detail":["", "half", "|a||x|1|2|3", null, "star|a||x|1|2|3"]}]})"));
    EXPECT_FALSE(startWith(R"({"status":1,"data":[{"pool_type":1,"ad_detail":["star|a||x|1|0|3"]}]})"));  // no plays
    EXPECT_FALSE(
        startWith(R"({"status":1,"data":[{"pool_type":1,"ad_detail":["star|a||x|1|2|3","star|a||x|film|2|3"]}]})"))
        << "it is of another time";
    EXPECT_FALSE(startWith(R"({"status":0,"data":[{"pool_type":1,"ad_detail":["star|a||x|1|2|3"]}]})"));
    EXPECT_TRUE(startWith(good));
    EXPECT_FALSE(isOffered(-2));
    for (auto text : {"", "{\"status\":1,\"da", R"({"status":0,"msg":"","busy":1})"}) {
        EXPECT_TRUE(startWith(text)) << text;
        EXPECT_FALSE(isOffered(-2)) << "the last good one holds";
    }
}

TEST_F(AdsTest, AUnitThatNeverAnswersLeavesTheTurnToTheOthers) {
    Networks networks;
    sendConfiguration(R"({"status":1,"data":[{"pool_type":1,"cacheSize":1,"batchSize":1,"retryTimes":3,"ad_detail":[
        "star|a||silent|1|9|9","star|a||good|1|9|5"]}]})");
    game.restart();
    game.wait(62);
    EXPECT_EQ(networks.batches, (std::vector<Names>{{"silent"}, {"good"}}));
}

TEST_F(AdsTest, TheDearestUnitsAreLoadedFirstAndReplacedWhenTheyFail) {
    Networks networks;
    sendConfiguration(R"({"status":1,"data":[{"pool_type":1,"cacheSize":2,"batchSize":2,"retryTimes":2,"ad_detail":[
        "star|a||cheap|1|9|1","star|a||dear|1|9|9","star|a||good|1|9|5","star|a||fair|1|9|3"]}]})");
    game.restart();
    game.wait(1);
    EXPECT_EQ(networks.batches, (std::vector<Names>{{"dear", "good"}}));
    networks.tell("good", "onLoadFail");
    game.wait(1);
    EXPECT_EQ(networks.batches.back(), (Names{"fair", "cheap"}));
    networks.tell("cheap", "onLoadSuccess");
    networks.tell("fair", "onLoadSuccess");
    game.wait(61);  // the dearest one never answers
    ask();
    EXPECT_EQ(networks.shown, Names{"fair"});
    networks.tell("dear", "onLoadSuccess");  // but does in the end
    networks.tell("fair", "onPlayFail");
    ask();
    EXPECT_EQ(networks.shown.back(), "dear");
    networks.tell("dear", "onPlaySuccess");
    ask();
    EXPECT_EQ(networks.shown.back(), "cheap");
    networks.tell("cheap", "onPlaySuccess");

    // All fail until they rest, and are tried again when that is forgotten.
    networks.batches.clear();
    for (int second = 0; second < 240; second++) {
        for (auto& [unit, revert] : networks.reverts) networks.tell(unit, "onLoadFail");
        game.wait(1);
    }
    const size_t tries = networks.batches.size();
    EXPECT_LE(tries, 8u);
    game.wait(50);
    EXPECT_EQ(networks.batches.size(), tries);
    game.wait(250);
    EXPECT_GT(networks.batches.size(), tries);
}
