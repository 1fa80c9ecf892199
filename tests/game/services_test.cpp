// Services of the publisher that other games use: what is asked, and what is read in the answers.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "game/core/developer_page.h"
#include "game/sdk/account_api.h"
#include "game/sdk/alliance_modules.h"
#include "game/sdk/auction_api.h"
#include "game/sdk/new_server_activity.h"
#include "game/sdk/res_model.h"
#include "tests/game/game_fixture.h"

namespace {
// Java class names as the bridge looks them up. The tests use them to replace a class or to take
// it away.
constexpr const char *kPlatform = "com.kalv.gamecenter.sdk.p62048.GameAPI",
                     *kAuctions = "com.kalv.sdk.auction.AuctionAPI",
                     *kGuilds = "com.kalv.gamecenter.sdk.offline.api.AllianceAPI";

struct Services : GameTest {
    std::string heard;  // by whoever asked
    // Brackets around each answer make an empty one visible as <> and show two answers as two. The
    // action holds this, so the fixture must outlive the request.
    Action<std::string> hear = Action<std::string>([this](const std::string& text) { heard += "<" + text + ">"; });
    AndroidClass publisher{"com.vantorix.publisher.Script"};

    // Turns a login into one line: status and message first, then the details if there is a
    // result. The reply is laid up before the asking, and heard is emptied so that one fixture can
    // log in repeatedly.
    std::string logIn(const std::string& reply) {
        heard = "";
        publisher.call("answer", "doGameLogin", reply);
        AccountAPI::doGameLogin([this](int status, const std::string& msg, const auto& result) {
            heard += textOf(status) + " " + msg;
            if (!result) return;
            heard += "; blocked " + result->black_uid + "; accounts " + textOf(result->userAccountMap.size());
            for (auto& server : result->servers) heard += "; " + textOf(server.id) + server.name;
            if (result->lastLoginServer) heard += "; last " + result->lastLoginServer->name;
        });
        game.frames(3);
        return heard;
    }
};
}

TEST_F(Services, ThePlatformNamesItsServers) {
    // The entry 7 isn't an object and is skipped, the id "3" and the name 5 are converted, and the
    // missing message reads as 0.
    EXPECT_EQ(
        logIn(R"({"status":"1","data":{"map":{"a":1,"b":"2"},"servers":[{"id":"3","name":"x"},7,{"id":4,"name":5}],
                       "last_login_server":{"id":3,"name":"x"}}})"),
        "1 0; blocked ; accounts 2; 3x; 45; last x");
    // For a blocked account the uid is taken from the message behind the colon; without a colon it
    // stays empty. A last server with id 0 counts as none.
    EXPECT_EQ(logIn(R"({"status":1001,"msg":"blocked: 12345","data":{"last_login_server":{"id":0,"name":"x"}}})"),
              "1001 blocked: 12345; blocked 12345; accounts 0");
    EXPECT_EQ(logIn(R"({"status":1001,"msg":"blocked"})"), "1001 blocked; blocked ; accounts 0");
    // No text at all gives -1, and JSON that isn't an object gives -2; neither brings a result.
    EXPECT_EQ(logIn(""), "-1 服务器获取数据失败");
    EXPECT_EQ(logIn("[1]"), "-2 服务器数据解析失败");
}

TEST_F(Services, AServerTellsWhoLoggedIn) {
    for (auto [reply, expected] : {
             std::pair(R"({"status":1,"msg":"ok","guest_bind":1,"data":{"user":{"uid":7,"nickname":"n","regTime":"x",
                          "time":5,"archive":{"time":9}}}})",
                       "1 ok 7n 0 5 9 True"),
             {R"({"status":1,"msg":"ok","data":{"user":{"uid":7,"guest_bind":1}}})", "1 ok 7 0 0  False"},
             {R"({"status":1,"data":{}})", "1 0"},
             {R"({"status":1,"data":{"user":"7"}})", "1 0"},
         }) {
        publisher.call("answer", "doGameServerLogin", reply);
        std::string found;
        AccountAPI::doGameServerLogin("1", "me", [&](int status, const std::string& msg, const auto& who) {
            found = fillIn("{0} {1}", status, msg);
            if (who)
                found += fillIn(" {0}{1} {2} {3} {4} {5}", who->uid, who->nickname, who->regTime, who->serverTime,
                                who->archiveTime, who->isGuestBindMode);
        });
        game.frames(3);
        EXPECT_EQ(found, expected);
    }
}

TEST_F(Services, WhoAsksIsAnsweredOnceAlsoWhereTheServiceIsBrokenOrMissing) {
    // Asks three services whose callbacks differ in shape. The joined text shows a callback that
    // was skipped as well as one that ran twice.
    auto askAll = [&] {
        heard = "";
        QAllianceBattleModule::getPlanetList(hear);
        AuctionAPI::cancelAction("b1", [this](const std::string& reply, int status, bool isDone) {
            heard += fillIn("<{0}{1}{2}>", reply, status, isDone);
        });
        QNewServerActivityAPI::uploadRank("1", 5,
                                          [this](const std::string& reply, bool isDone, int stage, const auto&) {
                                              heard += fillIn("<{0}{1}{2}>", reply, isDone, stage);
                                          });
        game.frames(3);
        return heard;
    };
    // What each caller hears on failure: an empty text, then status 0 and False, then False with
    // stage -1.
    const std::string nothing = "<><0False><False-1>";
    {
        // The classes are missing only within this block; they have to be back before the throwing
        // ones take their names.
        WithoutBridgeClass guilds(kGuilds), auctions(kAuctions), platform(kPlatform);
        EXPECT_EQ(askAll(), nothing);
    }
    using Text = std::string;
    auto broken = [] { throw std::runtime_error("broken"); };
    BridgeClass guilds(kGuilds, {{"getPlanetList", [=](Text) { broken(); }}});
    BridgeClass auctions(kAuctions, {{"cancelAction", [=](Text, Text, Text) { broken(); }}});
    BridgeClass platform(kPlatform, {{"setSeverRankData", [=](Text, Text, Text, Text) { broken(); }}});
    EXPECT_EQ(askAll(), nothing);
    // The receiver objects must be gone as well, or each failed request would leave one behind.
    EXPECT_FALSE(findFirst<QSDK_StringCallback>());  // nobody waits any more
}

TEST_F(Services, TheArgumentsComeInThePhonesOrder) {
    std::string asked;
    using Text = const std::string&;
    BridgeClass auctions(
        kAuctions,
        {{"bidding", [&](std::string box, std::string price, std::string isBreak, std::string, std::string operation) {
              asked = box + " " + price + " " + isBreak + " " + operation;
          }}});
    // The two names are swapped on the way: the C++ call takes planet then guild, the phone guild
    // then planet.
    BridgeClass guilds(kGuilds, {{"getPlanetWarRank", [&](std::string guild, std::string planet, std::string) {
                                      asked += "; " + guild + " " + planet;
                                  }}});
    AuctionAPI::bidding(true, "b1", 12.5f, [](Text, int, bool) {});
    QAllianceBattleModule::getPlanetWarRank("planet", "guild", hear);
    EXPECT_EQ(asked, "b1 12.5 1 OnResult; guild planet");
}

TEST_F(Services, AuctionsListWhatBoxesHeld) {
    // The countdown is too large for an int and reads as 0 instead of a cut-off number. A missing
    // reward count means 1, and the price stays text.
    const Json item = Json::parse(R"({"hash_code":"b","price":"12.5","countdown_seconds":99999999999,"rarity":"4"})");
    BoxItem read = BoxItem::parse(item);
    EXPECT_EQ(fillIn("{0} {1} {2} {3} {4}", read.boxId, read.price, read.countdownSeconds, read.rarity, read.rewardNum),
              "b 12.5 0 4 1");
    publisher.call("answer", "getAuctionList", R"({"status":1,"data":{"counts":"40","list":[{"hash_code":"b"},1]}})");
    int total = 0, listed = 0;
    AuctionAPI::getAuctionList(1, 1, "", "", [&](const std::string&, int count, const BoxItems& items) {
        total = count, listed = int(items.size());
    });
    game.frames(3);
    EXPECT_EQ(total, 40);
    // The list entry that isn't an object still takes a place, so two boxes are listed. The total
    // comes from counts and is independent of the list's length.
    EXPECT_EQ(listed, 2);
}

TEST(NewServerActivities, RowsThatDontFitAreLeftOut) {
    auto parse = [](const std::string& activities) {
        return QServerActivityConfig::Parse(R"({"data":{"activities":[)" + activities + "]}}");
    };
    // No activities at all give no configuration, just like a reply that isn't an object.
    EXPECT_FALSE(parse(""));
    EXPECT_FALSE(QServerActivityConfig::Parse("[]"));
    // Rows that aren't objects or have an unknown type are passed over. Type 1 comes three times:
    // the second replaces the first, but the third has a negative bound in its only tier and so
    // doesn't replace the second.
    auto config = parse(R"(7, {"activity_type":9},
        {"activity_type":1,"extra_params":["1|2|[1]"]},
        {"activity_type":1,"end_time":"E","extra_params":["x|9|[\" a \"]", "-1|9|[1]", "1|9|[]", "1|9", "5|6|[2,3]"]},
        {"activity_type":1,"extra_params":["-1|2|[1]"]},
        {"activity_type":3,"extra_params":["[1,2]"]},
        {"activity_type":6,"extra_params":["1|2|-3|4|5"]},
        {"activity_type":7,"rank_type":1,"extra_params":["1|[1]|[2]", "2||[2]"]},
        {"activity_type":7,"rank_type":2,"extra_params":["1|[1]|[2]", "2|no|[2]"]},
        {"activity_type":7,"rank_type":3,"extra_params":["3|[1]|[2]"]})");
    ASSERT_TRUE(config && config->TotalPayActivity && config->LuckyLotteryActivity && config->ExchangeActivity);
    auto& tiers = config->TotalPayActivity->Datas;
    ASSERT_EQ(tiers.size(), 2u);
    // Two of the five tiers stay. In the first the bound x reads as 0 and the reward " a " loses
    // its blanks; with the end time this makes 0aE.
    EXPECT_EQ(textOf(tiers[0].from) + tiers[0].rewards[0] + config->TotalPayActivity->EndTime, "0aE");
    // These two activities exist although their own lists stay empty, so users of them must cope
    // with empty lists.
    EXPECT_TRUE(config->LuckyLotteryActivity->SpecialRewardsList.empty());
    EXPECT_TRUE(config->ExchangeActivity->ConfigList.empty());
    EXPECT_FALSE(config->TotalConsumeActivity || config->WishingActivity);
    // Three rank activities are given and two stay. Damaged values are dropped one by one, which
    // leaves the first with a single value.
    ASSERT_EQ(config->RankActivities.size(), 2u);
    EXPECT_EQ(config->RankActivities[0].Values.size(), 1u);
    EXPECT_EQ(config->RankActivities[1].RankType, QServerActivityRankType::玩家等级活动);
}

TEST_F(Services, RacesTellStageAndRanks) {
    for (auto [reply, expected] : {
             std::pair(R"({"status":1,"data":{"stage":2,"list":{"1":{"uid":7,"score":5},"x":{},"2":3}}})",
                       "True 2 2: 7"),
             {R"({"status":1,"data":{}})", "True 0 0:"},
             {R"({"status":0})", "False -1 0:"},
         }) {
        publisher.call("answer", "setSeverRankData", reply);
        std::string found;
        QNewServerActivityAPI::uploadRank("1", 5, [&](const std::string&, bool isDone, int stage, const auto& list) {
            found = fillIn("{0} {1} {2}:", isDone, stage, list ? list->ranks.size() : 0);
            if (list && list->ranks.at(1)) found += " " + list->ranks.at(1)->uid;
        });
        game.frames(3);
        EXPECT_EQ(found, expected);
    }
}

TEST(ResourceVersions, AreTexts) {
    auto model = QResModel::parse(R"({"status":1,"data":[{"name":"a","version":3},5]})");
    ASSERT_TRUE(model && model->models);
    ASSERT_EQ(model->models->size(), 1u);
    EXPECT_EQ(model->models->at(0).version, "3");
    // An empty list leaves models unset though the reply itself was read, so both have to be
    // checked before use.
    EXPECT_FALSE(QResModel::parse(R"({"status":1,"data":[]})")->models);
    EXPECT_FALSE(QResModel::parse("[]"));
}

// The developers' page reaches them all, and the stand-in has an answer for each.
TEST_F(Services, EachAnswersOnTheDevelopersPage) {
    auto& pages = DeveloperPage::all();
    auto page = *std::find_if(pages.begin(), pages.end(), [](auto* one) { return one->title == "Services"; });
    // All actions get the same line of arguments, written for a bid with box, price and flag.
    for (auto& action : page->actions) action.run("bidding b7f2 12.5 1");
    game.wait(1);
    const std::string text = page->text("");
    EXPECT_EQ(text.find("no answer"), text.npos) << text;
    EXPECT_EQ(text.find("    ..."), text.npos) << text;
    // Refusals have to be readable on the page too, and the server name below shows that content
    // arrived and not just a status.
    EXPECT_NE(text.find("refused, status 0"), text.npos);
    EXPECT_NE(text.find("晨曦一区"), text.npos);
}
