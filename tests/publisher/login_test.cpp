/*
 * Logs players in through doInit and checks who they are, what the server options change, and how
 * answers come late, wrong or not at all. Kind 1 logs in the guest and kind 0 an account: the one
 * named by the option account or, without a name, the last one used. The phone's clock moves with
 * each awaited answer and options stay set until changed, so the steps within a test depend on
 * their order.
 */
#include <sys/stat.h>

#include "tests/publisher/phone.h"

namespace {
struct LoginTest : PhoneTest {
    std::string logIn(int kind) {
        EXPECT_EQ(ask("doInit", kind), "1");
        return sdk().call<std::string>("getUid");
    }
    static Json account() { return Json::parse(sdk().call<std::string>("getAccount")); }
};
}

TEST_F(LoginTest, GuestAndAccountsKeepTheirNumbers) {
    EXPECT_EQ(sdk().call<std::string>("getUid"), "");
    EXPECT_EQ(sdk().call<std::string>("getAccount"), "");

    std::string guest = logIn(1);
    EXPECT_EQ(account()["uid"].text(), guest);
    EXPECT_EQ(account()["userType"].integer(), 1);
    std::string first = logIn(0);
    EXPECT_EQ(account()["userType"].integer(), 2);
    set("account", "ann");
    std::string ann = logIn(0);
    EXPECT_NE(guest, first);
    EXPECT_NE(first, ann);
    EXPECT_NE(guest, ann);

    start();  // the next day
    EXPECT_EQ(sdk().call<std::string>("getUid"), "");
    set("account", "");
    EXPECT_EQ(logIn(0), ann) << "the last account comes back by itself";
    EXPECT_EQ(logIn(1), guest);
    EXPECT_EQ(logIn(0), ann);
}

TEST_F(LoginTest, NamesAreNeverPartOfAStatement) {
    // Each name has to lead back to the same number after the guest was in between, so its quotes
    // and semicolons must survive both storing and lookup.
    for (std::string name : {"o'neil", "'; DROP TABLE accounts; --", "\" OR 1=1"}) {
        set("account", name);
        std::string uid = logIn(0);
        logIn(1);
        EXPECT_EQ(logIn(0), uid) << name;
    }
}

TEST_F(LoginTest, OnlyThePlayerReadsTheFiles) {
    logIn(0);
    for (auto& entry : std::filesystem::directory_iterator(userPath(""))) {
        struct stat facts;
        ASSERT_EQ(stat(entry.path().c_str(), &facts), 0);
        // The mask covers group and others: 0600 & 0077 is 0, while 0644 & 0077 leaves 044.
        EXPECT_EQ(facts.st_mode & 0077, 0u) << entry.path();
    }
}

TEST_F(LoginTest, ParametersAndTimeArriveAsOptionsSay) {
    auto time = [&] { return askJson("getPacksListT")["param"]["datetimes"].text("none"); };
    Json list = askJson("getPacksListT");
    EXPECT_EQ(list["status"].integer(), 1);
    EXPECT_EQ(list["param"]["datetimes"].text(), "2024-03-07 12:00:00");
    EXPECT_EQ(list["param"]["is_black"].text(), "0");

    set("server-parameters", "is_black=1;Victory=2024/3/1;OpenRank=");
    list = askJson("getPacksListT")["param"];
    EXPECT_EQ(list["is_black"].text(), "1");
    EXPECT_EQ(list["Victory"].text(), "2024/3/1");
    EXPECT_TRUE(list["OpenRank"].exists());

    set("server-time", "+3");
    EXPECT_EQ(time().substr(0, 10), "2024-03-10");
    set("server-time", "-0:30");
    // Half an hour before noon is 11:30 and some seconds; 15 characters stop before the last digit
    // of the minute.
    EXPECT_EQ(time().substr(0, 15), "2024-03-07 11:3");
    set("server-time", "never");
    EXPECT_EQ(time(), "none");
    set("server-time", "late");
    EXPECT_EQ(time(), "none");
    date += TimeSpan::ofSeconds(10);
    EXPECT_NE(time(), "none");
}

TEST_F(LoginTest, AnswersAreLateOrWrongOrMissingWhenAsked) {
    set("server-delay", "2");
    EXPECT_EQ(ask("doInit", 0), "1");
    // ask returns before it adds the step in which the answer came: after 2 seconds, or 16 steps
    // of .125, waited is 1.875.
    EXPECT_GE(waited, 1.75f);

    set("server-failures", "doInit, getPacksListT=never");
    EXPECT_EQ(ask("doInit", 1), "0");
    EXPECT_EQ(account()["userType"].integer(), 2) << "who was logged in still is";
    EXPECT_EQ(ask("getPacksListT"), std::nullopt);
    set("server-failures", "doInit=late");
    EXPECT_EQ(ask("doInit", 1), "1");
    EXPECT_GE(waited, 6);

    set("server-delay", "0");
    set("server-seed", "3");
    TemporaryFolder another;  // whose publisher begins with this seed
    set("server-failures", "0.5");
    // No answer counts as silent, "1" as good and other text as refused, so the three add up to
    // 100.
    int good = 0, refused = 0, silent = 0;
    for (int i = 0; i < 100; i++) {
        auto answer = ask("doInit", 0);
        (!answer ? silent : *answer == "1" ? good : refused)++;
    }
    EXPECT_GT(good, 40);
    EXPECT_GT(refused, 4);
    EXPECT_GT(silent, 10);

    set("server-failures", "");
    set("offline", "1");
    // An empty text is still an answer; silence would be std::nullopt and fail here.
    EXPECT_EQ(ask("doInit", 0), "");
}

TEST_F(LoginTest, TestsScriptSingleAnswers) {
    // Scripted answers are used up in the order given, one per ask; the fourth ask gets the usual
    // reply again.
    script().call("answer", "getPacksListT", "{}");
    script().call("answer", "getPacksListT", "later", 3.f);
    script().call("ignore", "getPacksListT");
    EXPECT_EQ(ask("getPacksListT"), "{}");
    EXPECT_EQ(ask("getPacksListT"), "later");
    EXPECT_GE(waited, 2.75f);
    EXPECT_EQ(ask("getPacksListT"), std::nullopt);
    EXPECT_EQ(askJson("getPacksListT")["status"].integer(), 1);
}
