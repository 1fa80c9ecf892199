// Guilds: what one player does, others see; what he may not do, the service refuses.
#include <set>

#include "engine/base/web.h"
#include "engine/base/xml.h"
#include "publisher/database.h"
#include "tests/publisher/phone.h"

namespace {
// There is one game, and play changes who sits at it: every call to the service is made as the
// player who was named last, so the order of play and the requests matters throughout.
struct GuildsTest : PhoneTest {
    void play(const std::string& name) {
        set("account", name);
        ASSERT_EQ(ask("doInit", 0), "1");
        uid = sdk().call<std::string>("getUid");
    }
    // An operation without an answer gives an empty text to parse, so a test sees a missing value
    // and not an exception from the optional.
    template <class... Arguments>
    Json guild(const std::string& operation, Arguments... arguments) {
        static const AndroidClass service("com.kalv.gamecenter.sdk.offline.api.AllianceAPI");
        return Json::parse(askOf(service, operation, "waiting", arguments...).value_or(""));
    }
    // -1 where the answer has no status, so that silence can't pass for the 0 that some refusals
    // bear.
    template <class... Arguments>
    int status(const std::string& operation, Arguments... arguments) {
        return guild(operation, arguments...)["status"].integer(-1);
    }
    int found(const std::string& name) {
        return guild("createAlliance", name, std::string("hz_03"), 9000)["data"]["alliance"]["id"].integer();
    }
    Json record(int id) { return guild("queryAllianceById", id)["data"]["alliance"]; }
    // Nothing if he isn't a member; his fields are then missing too.
    Json member(int id, const std::string& who) {
        const Json all = guild("getAllianceUsers", id)["data"];
        for (const Json& one : all.items())
            if (one["uid"].text() == who) return one;
        return {};
    }
    // The index counts only for values that are a list, such as the prefixes; the others leave it
    // at 0.
    int change(int id, const std::string& type, const std::string& value, int index = 0) {
        Json content;
        content["value"] = value;
        content["index"] = index;
        return status("modifyAllianceInfo", id, type, content.write());
    }
    std::string uid;
};
}

TEST_F(GuildsTest, TwoPlayersFoundJoinLeadAndLeave) {
    play("ann");
    const std::string ann = uid;
    const int id = found("晚风");
    ASSERT_GT(id, 0);
    // The same founder asking again for the same name gets the guild she has. Another name is
    // refused with 4002, for she has a guild already, and her name with 4003 if another player
    // wants it.
    EXPECT_EQ(found("晚风"), id) << "the answer was lost";
    EXPECT_EQ(status("createAlliance", std::string("第二个"), std::string("hz_00"), 1), 4002);
    EXPECT_EQ(guild("queryUserAllianceId")["data"]["id"].integer(), id);

    play("bob");
    const std::string bob = uid;
    EXPECT_EQ(status("createAlliance", std::string("晚风"), std::string("hz_00"), 1), 4003);
    const Json applied = guild("intentJoinAlliance", id, 5, 7000);
    EXPECT_EQ(applied["status"].integer(), 1);
    EXPECT_FALSE(applied["data"].exists()) << "he has to wait";
    EXPECT_NE(status("accessJoinAlliance", id, bob, 7000), 1) << "not by himself";

    play("ann");
    std::set<std::string> applicants;
    const Json waiting = guild("getIntentJoinAllianceDatas", id)["data"];
    // Others may apply as well, so Bob is looked for among them and not expected alone.
    for (const Json& one : waiting.items()) applicants.insert(one["uid"].text());
    EXPECT_TRUE(applicants.contains(bob));
    EXPECT_EQ(status("accessJoinAlliance", id, bob, 7000), 1);
    // Kept as text, so that Bob, as a member, must be shown the very same list.
    const std::string seen = guild("getAllianceUsers", id)["data"].write();

    play("bob");
    EXPECT_EQ(guild("getAllianceUsers", id)["data"].write(), seen);
    // Two reports of 120 with the same mark count once, so Ann finds 120 and not 240 below. An
    // amount that is too high or negative is refused.
    EXPECT_EQ(status("updateAllianceInfo", id, std::string("contribution"), 40), 1);
    for (int i = 0; i < 2; i++)
        EXPECT_EQ(status("updateAllianceInfo", id, std::string("money"), 120, std::string("the same report")), 1);
    EXPECT_NE(status("updateAllianceInfo", id, std::string("contribution"), 5000), 1);
    EXPECT_NE(status("updateAllianceInfo", id, std::string("contribution"), -40), 1);
    EXPECT_NE(status("upgradeAlliance", id, 1), 1) << "it has neither the money nor the right";
    EXPECT_NE(change(id, "notice", "我来当家"), 1);
    // A plain member can't put out the president.
    EXPECT_NE(status("leaveAlliance", id, ann), 1);

    play("ann");
    EXPECT_EQ(record(id)["money"].integer(), 120);
    EXPECT_EQ(member(id, bob)["week_contribution"].integer(), 40);
    // With this post he may change the notice, which was refused a moment ago.
    EXPECT_EQ(status("changeAlliancePosition", id, 1, bob), 1);

    play("bob");
    EXPECT_EQ(change(id, "notice", "带\"引号\"的\\公告"), 1);
    // The prefixes are stored as one JSON text with the index as key, so reading them back takes a
    // second parse. 2 is a valid index, 6 isn't.
    EXPECT_EQ(change(id, "prefix", "小队长", 2), 1);
    EXPECT_NE(change(id, "prefix", "太多", 6), 1);
    EXPECT_EQ(record(id)["notice"].text(), "带\"引号\"的\\公告");
    EXPECT_EQ(Json::parse(record(id)["prefix"].text())["2"].text(), "小队长");
    EXPECT_NE(status("changeAlliancePosition", id, 0, bob), 1) << "only the president hands over";

    play("ann");
    // The president herself goes, and Bob, whom she raised, has her post 1 at the end.
    EXPECT_EQ(status("leaveAlliance", id, ann), 1);
    EXPECT_EQ(status("intentJoinAlliance", id, 5, 7000), 0) << "within a day";
    EXPECT_EQ(guild("queryUserAllianceId")["data"]["id"].integer(), 0);
    // Who has left must wait a day, so 25 hours are just enough.
    date += TimeSpan::ofHours(25);
    EXPECT_EQ(status("intentJoinAlliance", id, 5, 7000), 1);

    play("bob");
    EXPECT_EQ(member(id, bob)["post"].integer(), 1);
    EXPECT_GE(guild("getAllianceDynamicInfo", id)["data"].size(), 4u);
}

TEST_F(GuildsTest, WhoIsInTheHallIsSeenThereUntilHisGameEnds) {
    play("ann");
    const int id = found("晚风");
    // Nobody needs to be asked now, so Bob is a member as soon as he applies.
    change(id, "need_approve", "0");
    play("bob");
    const std::string bob = uid;
    guild("intentJoinAlliance", id, 5, 7000);
    // The exit is reported first and the entrance after it, so the entrance is the later of the
    // two and he counts as present.
    EXPECT_EQ(status("uploadExitGameStaus", id), 1);
    EXPECT_EQ(status("uploadEnterGameStatus", id), 1);
    // The message's first number is its kind: 5 is one that a player may send, 1 isn't.
    EXPECT_EQ(status("addAllianceSystemMessage", id, std::string(), std::string("5-ann-小红包")), 1);
    EXPECT_NE(status("addAllianceSystemMessage", id, std::string(), std::string("1-ann-大红包")), 1);

    auto isThere = [&] {
        const Json member = this->member(id, bob);
        // The times are texts with the year first, so comparing them as texts puts them in order.
        return member["exit_time"].text() < member["enter_time"].text();
    };
    play("ann");
    EXPECT_TRUE(isThere());
    EXPECT_EQ(guild("getAllianceOnlineInfo", id)["data"][0]["uid"].text(), bob);
    const Json messages = guild("getAllianceSystemMessages", id)["data"];
    EXPECT_EQ(messages[int(messages.size()) - 1]["message"].text(), "5-ann-小红包");
    // He reports no exit. His game's silence for a quarter of an hour has to be enough.
    date += TimeSpan::ofMinutes(15);
    EXPECT_FALSE(isThere()) << "no heartbeat any more";
}

TEST_F(GuildsTest, GuildsAreThereAndANewOneIsFoundByOthers) {
    play("ann");
    const Json all = guild("getAllAlliance")["data"];
    int full = 0;
    std::set<std::string> names;
    for (const Json& one : all.items()) {
        full += one["current_count"].integer() == one["total_count"].integer();
        EXPECT_LE(one["current_count"].integer(), one["total_count"].integer());
        names.insert(one["name"].text());
    }
    // Counted by name, so this also shows that no two of the 30 guilds share one.
    EXPECT_EQ(names.size(), 30u);
    EXPECT_GT(full, 3);

    const int id = found("晚风");
    // Applicants come by themselves as time passes; nobody plays them.
    date += TimeSpan::ofHours(2);
    const Json waiting = guild("getIntentJoinAllianceDatas", id)["data"];
    ASSERT_GT(waiting.size(), 0u);
    const std::string first = waiting[0]["uid"].text();
    EXPECT_EQ(status("accessJoinAlliance", id, first, 1), 1);
    date += TimeSpan::ofDays(12);  // a Tuesday
    const Json friendly = member(id, first);
    EXPECT_GT(friendly["week_contribution"].integer(), 0);
    // Twelve days reach into a new week, so part of what he gave is older than this week's share.
    EXPECT_GT(friendly["contribution"].integer(), friendly["week_contribution"].integer());
    // Ann has given nothing and he is the only other member let in, so the guild's total must be
    // his.
    EXPECT_EQ(record(id)["contribution"].integer(), friendly["contribution"].integer());
    EXPECT_GT(friendly["enter_time"].text(), "2024-03-15");
}

TEST_F(GuildsTest, WhatAMemberHasPaidComesBackAsRedPacketsOnceForEach) {
    play("ann");
    const std::string ann = uid;
    const int id = found("晚风");
    // A total, not a payment. The first report only sets where counting begins; the second adds
    // 131 - 100 = 31, and the third, with the same total, adds no packet.
    script().call("paid", 100);
    askJson("checkHeartT");
    script().call("paid", 131);  // this week 31: the first two kinds
    askJson("checkHeartT");
    askJson("checkHeartT");
    const Json packets = guild("queryAllianceRedPackInfo", id)["data"]["redPacks"];
    ASSERT_EQ(packets.size(), 2u);
    // A packet is opened by its giver and its time, so two of one giver need different times to be
    // told apart.
    EXPECT_NE(packets[0]["time"].text(), packets[1]["time"].text());
    const std::string time = packets[1]["time"].text();
    EXPECT_EQ(status("uploadOpenAllianceRedPack", id, ann, time), 1);
    // Right after the first time the answer is the same again, in case it was lost. Two hours
    // later it is a refusal, 4029.
    EXPECT_EQ(status("uploadOpenAllianceRedPack", id, ann, time), 1) << "he may not have heard";
    date += TimeSpan::ofHours(2);
    EXPECT_EQ(status("uploadOpenAllianceRedPack", id, ann, time), 4029);
    play("bob");
    EXPECT_EQ(status("uploadOpenAllianceRedPack", id, ann, time), 4006) << "a stranger";
}

TEST_F(GuildsTest, OthersAreQuickerWhereManyAre) {
    play("ann");
    const int id = guild("queryAllianceByName", std::string("最后一班岗"))["data"]["alliance"]["id"].integer();
    // No data means that she has to wait; within the hour the guild itself lets her in.
    EXPECT_FALSE(guild("intentJoinAlliance", id, 30, 100000)["data"].exists());
    date += TimeSpan::ofHours(1);
    ASSERT_EQ(guild("queryUserAllianceId")["data"]["id"].integer(), id) << "its leaders have let her in";
    Json empty;
    // Looks in hour by hour, ten days at most, until the others have taken a packet's last share.
    // A packet without that number counts as not empty.
    for (int hour = 0; hour < 240 && !empty.exists(); hour++) {
        date += TimeSpan::ofHours(1);
        const Json packets = guild("queryAllianceRedPackInfo", id)["data"]["redPacks"];
        for (const Json& packet : packets.items())
            if (!packet["remainNum"].integer(1)) empty = packet;
    }
    ASSERT_TRUE(empty.exists());
    const Json reply = guild("uploadOpenAllianceRedPack", id, empty["uid"].text(), empty["time"].text());
    EXPECT_EQ(reply["status"].integer(), 4028);
    // The refusal still lists who was quicker, one entry for each share of the packet.
    EXPECT_EQ(int(reply["data"].size()), empty["number"].integer());
}

TEST_F(GuildsTest, WhoeverGivesMostReplacesAPresidentWhoStaysAway) {
    play("ann");
    const std::string ann = uid;
    const Json lonely = guild("queryAllianceByName", std::string("等船来"))["data"]["alliance"];
    const int id = lonely["id"].integer();
    EXPECT_TRUE(guild("intentJoinAlliance", id, 9, 90000)["data"].is(Json::Object)) << "it asks nobody";
    // A newcomer can't ask for the post yet.
    EXPECT_NE(status("intentAlliancePresident", id), 1);
    for (int day = 0; day < 12; day++) {
        // 250 on each of twelve days, 3000 in all, which puts her before the other members.
        EXPECT_EQ(status("updateAllianceInfo", id, std::string("contribution"), 250), 1);
        date += TimeSpan::ofDays(1);
    }
    EXPECT_EQ(member(id, ann)["post"].integer(), 3);
    EXPECT_EQ(status("intentAlliancePresident", id), 1);
    EXPECT_EQ(guild("getIntentAlliancePresidentInfo", id)["data"]["uid"].text(), ann);
    // The change takes time after her request: after 47 hours she still has post 3, after 49 she
    // has post 1.
    date += TimeSpan::ofHours(47);
    EXPECT_EQ(member(id, ann)["post"].integer(), 3);
    date += TimeSpan::ofHours(2);
    EXPECT_EQ(member(id, ann)["post"].integer(), 1);
}

TEST_F(GuildsTest, ALostTableLeavesNobodyBehind) {
    play("ann");
    // Each round founds the guild anew, for the last loss took it away, whichever table it was.
    for (const char* lost : {"DELETE FROM guilds", "DELETE FROM guild_members"}) {
        ASSERT_GT(found("晚风"), 0) << lost;
        // The row goes behind the service's back. Whichever half is lost, the guild or its
        // members, the other mustn't leave a guild without members or a player bound to nothing.
        Database(userPath("publisher.db")).run(lost);
        date += TimeSpan::ofMinutes(5);
        EXPECT_EQ(guild("getAllAlliance")["data"].size(), 30u) << lost;
        // A missing id would read as -1, so 0 here is a real answer: she has no guild.
        EXPECT_EQ(guild("queryUserAllianceId")["data"]["id"].integer(-1), 0) << lost;
    }
}

TEST_F(GuildsTest, ANewNamePassesItsReviewUnlessItIsTaken) {
    play("ann");
    const int id = found("公会950517");
    const AndroidClass names("com.kalv.sdk.sensitivity.SensitivityAPI");
    // The new name is handed in with the guild's id, and its result is asked for half a minute
    // later. The answer to handing it in is 1 even for a taken name; only the result tells.
    auto rename = [&](const std::string& name) {
        const std::string more = R"({"alliance_id":")" + std::to_string(id) + "\"}";
        EXPECT_EQ(Json::parse(*askOf(names, "uploadSensitivity", "waiting", std::string("2"), name, more))["status"]
                      .integer(),
                  1);
        date += TimeSpan::ofSeconds(30);
        const Json results = Json::parse(*askOf(names, "getSensitivityResult", "waiting"));
        return results["data"][0]["game_res"]["status"].integer();
    };
    // This name belongs to one of the 30 guilds that are there from the start.
    EXPECT_EQ(rename("慢慢来"), 4003);
    EXPECT_EQ(rename("晚风"), 1);
    EXPECT_EQ(record(id)["name"].text(), "晚风");
}

TEST_F(GuildsTest, WhoMakesTheGameFoundsGuildsInAnyName) {
    play("ann");
    auto post = [](const std::string& path, WebFields form) {
        return webPost("http://api.vantorix.example/vtxalliance/" + path, form).answer();
    };
    // The founder is named by a field of the form and not by a login. Without the key the request
    // gets 403.
    WebFields form{{"guid", "8000123"}, {"name", "八百万"}, {"icon", "hz_01"}, {"fighting", "100"}};
    EXPECT_EQ(post("createAlliance", form).status, 403);
    // The key comes from the game's own content, so the test holds as well when another one is put
    // there.
    form.emplace_back("singing", XmlDocument::load(contentPath("keys.xml")).root().attribute("webApi"));
    EXPECT_EQ(Json::parse(post("createAlliance", form).text)["status"].integer(), 1);
    EXPECT_EQ(guild("queryUserAllianceId")["data"]["id"].integer(), 0) << "she is still herself";
    // The guild belongs to the number in the form and not to Ann, from whose game the request
    // came.
    EXPECT_EQ(guild("queryAllianceByName", std::string("八百万"))["data"]["alliance"]["ownerId"].text(), "8000123");
}

// One value that can't be must not keep everybody from all guilds.
TEST_F(GuildsTest, ADamagedValueCostsNothingButItself) {
    play("ann");
    const int id = found("晚风");
    play("bob");
    // Leaves an application behind, so that the table damaged below has a row.
    guild("intentJoinAlliance", id, 5, 7000);
    // The damages add up, since nothing is repaired between the rounds; the last ones meet a level
    // that is already wrong.
    for (const char* damage : {"UPDATE guilds SET level = 99", "UPDATE guilds SET level = 'x'",
                               "UPDATE guild_applications SET uid = 'x' WHERE rowid = 1",
                               "INSERT INTO guild_candidates SELECT guild, 'x', founded FROM guilds"}) {
        Database(userPath("publisher.db")).run(damage);
        date += TimeSpan::ofMinutes(5);
        // The 30 guilds and hers: not one may be missing from the list because of a bad value in
        // it.
        EXPECT_EQ(guild("getAllAlliance")["data"].size(), 31u) << damage;
        // A level of 99 must be brought down, for 10 is the most a guild is shown with.
        EXPECT_LE(record(id)["level"].integer(), 10) << damage;
    }
}

TEST_F(GuildsTest, AWrongClockLeavesNoTraces) {
    play("ann");
    const int id = found("晚风");
    const DateTime now = date;
    // More than eight years ahead. Ann pays and contributes there, and Bob joins and leaves a
    // guild, so each leaves a date in the future.
    date += TimeSpan::ofDays(3000);
    script().call("paid", 100);
    askJson("checkHeartT");
    script().call("paid", 200);
    askJson("checkHeartT");
    EXPECT_EQ(status("updateAllianceInfo", id, std::string("contribution"), 250), 1);
    play("bob");
    guild("intentJoinAlliance", 1, 5, 7000);
    EXPECT_EQ(status("leaveAlliance", 1, uid), 1);
    // Back to the true time: the red packets of that future are gone, and what she gave then
    // doesn't keep her from giving today.
    date = now;
    play("ann");
    EXPECT_EQ(guild("queryAllianceRedPackInfo", id)["data"]["redPacks"].size(), 0u);
    EXPECT_EQ(status("updateAllianceInfo", id, std::string("contribution"), 250), 1);
    date += TimeSpan::ofHours(25);
    // He left on a day that is still to come. If that date counted, he would be shut out for years
    // and not for one day.
    play("bob");
    EXPECT_EQ(status("intentJoinAlliance", 1, 5, 7000), 1);
}

TEST_F(GuildsTest, WhatHappenedWhileTheClockWasWrongHappensAgain) {
    play("ann");
    // Asks at every step of eight hours, so the service brings the guilds forward bit by bit,
    // twelve times in four days, and not in one leap.
    auto liveOn = [this](int days) {
        for (int hours = 0; hours < days * 24; hours += 8) {
            date += TimeSpan::ofHours(8);
            ASSERT_EQ(guild("getAllAlliance")["data"].size(), 30u) << "after " << hours;
        }
    };
    const DateTime now = date;
    liveOn(4);
    // The clock goes back to the start, and the same four days pass once more over a file that
    // already holds their events. A second copy of an event mustn't keep the guilds from being
    // listed.
    date = now;
    liveOn(4);
}
