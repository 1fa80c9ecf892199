#include <sys/wait.h>
#include <unistd.h>

#include <set>

#include "tests/publisher/phone.h"

namespace {
struct ArenaTest : PhoneTest {
    ArenaTest() { logIn("Ann"); }
    void logIn(const std::string& name) {
        set("account", name);
        EXPECT_EQ(ask("doInit", 0), "1");
    }
    static std::string uid() { return sdk().call<std::string>("getUid"); }

    // As a game does it: three heroes, in both line-ups
    Json upload(int power, const std::string& thirdHero = "5003_9_1_0_0_1_0_5003_1;;;;;;;") {
        Json slots = Json::parse(R"({"1":"Hero of )" + uid() + R"(+icon+0+1+1+12+0+0+0+0",
            "5001":"5001_9_1_0_0_1_0_5001_1;;;;;;;","5002":"5002_9_1_0_0_1_0_5002_1;;;;;;;"})");
        slots["5003"] = thirdHero;
        for (const char* slot : {"2", "3"}) {
            slots[slot] =
                Json::parse(R"({"ids":[5001,5002,5003],"tids":[5001,5002,5003],"lvs":[9,9,9],"sts":[1,1,1]})");
            slots[slot]["p"] = power;
        }
        EXPECT_EQ(askJson("gameArchiveT", slots.write())["status"].integer(), 1);
        return slots;
    }
    Json opponents() { return askJson("getPvpUserListT")["data"]; }
    Json me() { return opponents()["my_info"]; }
    static Json find(const Json& list, const std::string& uid) {
        for (const Json& one : list.items())
            if (one["uid"].text() == uid) return one;
        return {};
    }

    // The whole fight: who is met, and what the report brings
    int meet(const std::string& rival) { return askJson("getPvpUserDataT", rival)["data"]["score"].integer(-1); }
    Json report(bool isWin, int rivalScore, int myScore) {
        return askJson("addPvpScoreT", std::string(isWin ? "1" : "0"), std::to_string(rivalScore), std::string("10"),
                       std::to_string(myScore));
    }
    void fight(bool isWin) {
        Json all = opponents();
        const int theirs = meet(all["list"][0]["uid"].text());
        EXPECT_EQ(report(isWin, theirs, all["my_info"]["score"].integer())["status"].integer(), 1);
    }
};
}

TEST_F(ArenaTest, EverybodyFindsWholeOpponentsOfHisStrength) {
    Json all = opponents();
    EXPECT_EQ(all["list"].size(), 10u);
    for (const Json& one : all["list"].items()) {
        EXPECT_LT(std::abs(one["score"].integer()), 500);
        EXPECT_NE(one["nickname"].text(), "");
        Json rival = askJson("getPvpUserDataT", one["uid"].text())["data"];
        EXPECT_EQ(rival["score"].text(), one["score"].text());
        EXPECT_EQ(rival["role_data"].size(), 3u);
        for (const Json& id : rival["2"]["ids"].items())
            EXPECT_TRUE(rival["role_data"][id.text()].text().starts_with(id.text() + "_"));
    }
    EXPECT_EQ(askJson("getPvpUserDataT", uid())["status"].integer(), 0);
}

TEST_F(ArenaTest, AFightCountsOnceAsItWasToldFirst) {
    Json all = opponents();
    const std::string rival = all["list"][0]["uid"].text();
    const int theirs = meet(rival);
    EXPECT_EQ(report(true, theirs + 1, 0)["status"].integer(), 0) << "nobody has met this one";
    Json won = report(true, theirs, 0);
    const int gain = won["data"]["add_score"].integer();
    EXPECT_EQ(gain, int(float(theirs) / 14 + 22));
    for (bool isWin : {false, true}) EXPECT_EQ(report(isWin, theirs, 0).write(), won.write());
    EXPECT_EQ(me()["score"].integer(), gain);
    EXPECT_EQ(me()["total"].integer(), 1);

    const int now = meet(rival);
    set("server-failures", "addPvpScoreT=never");
    EXPECT_EQ(report(true, now, gain).exists(), false);
    set("server-failures", "");
    EXPECT_EQ(report(false, now, gain)["data"]["still_win_score"].integer(), 1) << "the victory before";
    EXPECT_EQ(me()["still_win"].integer(), 2);
}
