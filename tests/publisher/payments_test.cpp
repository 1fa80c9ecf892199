/*
 * Uploads saves that tell what a player has spent and reads from the heartbeat how much of it
 * counts as paid. A fifth counts, rounded down, and a day adds at most 60. The total belongs to
 * whoever is logged in and outlasts a restart of the SDK.
 */
#include "engine/base/text.h"
#include "tests/publisher/phone.h"

namespace {
struct PaymentsTest : PhoneTest {
    // The save tells what was spent in all.
    void save(int spent, const std::string& player = "") {
        Json slots;
        slots["30"] = "curr=1_2_3_4;wb80z7e577dl=7_" + textOf(spent) + "_0_0";
        if (!player.empty()) slots["1"] = player;
        EXPECT_EQ(askJson("gameArchiveT", slots.write())["status"].integer(), 1);
    }
    std::string paid() { return askJson("checkHeartT")["data"]["pay_sum"].text("unknown"); }
};
}

TEST_F(PaymentsTest, APartOfWhatIsSpentCountsOnceAndSoMuchADay) {
    ask("doInit", 0);
    EXPECT_EQ(paid(), "unknown");
    auto next = [&] { return askJson("checkHeartT")["data"]["time"].integer(); };
    EXPECT_LT(next(), 60) << "his save may be on its way";
    for (int i = 0; i < 5; i++) next();
    EXPECT_EQ(next(), 300) << "a new guest has none";
    save(52);
    EXPECT_EQ(paid(), "10");
    EXPECT_EQ(paid(), "10");
    save(55);
    start();  // both start again
    ask("doInit", 0);
    EXPECT_EQ(paid(), "11");
    save(1055);
    EXPECT_EQ(paid(), "60");
    date += TimeSpan::ofDays(1);
    EXPECT_EQ(paid(), "120") << "the rest counts on the next days";
    ask("doInit", 1);
    EXPECT_EQ(paid(), "unknown") << "the guest has spent nothing";
    ask("doInit", 0);
    date += TimeSpan::ofDays(9);
    // Nine days without a heartbeat add one day's 60, not nine; the next day adds the 31 that
    // remain of 1055 / 5 = 211.
    EXPECT_EQ(paid(), "180");
    date += TimeSpan::ofDays(1);
    EXPECT_EQ(paid(), "211");
    script().call("paid", 20000);
    EXPECT_EQ(paid(), "20000");
}

TEST_F(PaymentsTest, APlayersOwnSaveBringsBackWhatTheServerLost) {
    ask("doInit", 0);
    // A fifth of 5000 is 1000, which counts at once here, far above a day's 60, because the
    // player's own slot comes along.
    save(5000, "星尘+head+0+30+1+20+6+1000+0+500");
    EXPECT_EQ(paid(), "1000");
    save(5005);
    EXPECT_EQ(paid(), "1001");
}
