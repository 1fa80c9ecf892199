/*
 * Calls the publisher's services as a logged-in player and checks mail, events, gift codes,
 * nickname review, cloud saves, the real name reward and logs. The fixture's constructor logs an
 * account in before each test; of and cloud then call a service class and parse the reply, which
 * is matched by the name passed last. Several tests repeat a request, since a reply can be lost: a
 * gift comes back with the same receipt until that is acknowledged, and is refused to this player
 * afterwards.
 */
#include "engine/base/files.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "tests/publisher/phone.h"

namespace {
struct ServicesTest : PhoneTest {
    ServicesTest() { EXPECT_EQ(ask("doInit", 0), "1"); }
    template <class... Arguments>
    Json of(const char* service, const char* operation, Arguments... arguments) {
        return Json::parse(askOf(AndroidClass(service), operation, "waiting", arguments...).value_or(""));
    }
    // For those that also take the operation to answer at
    template <class... Arguments>
    Json cloud(const char* operation, Arguments... arguments) {
        return of("com.kalv.gamecenter.sdk.p812.CloudArchiveAPI", operation, arguments..., "object");
    }
};
constexpr const char* kReview = "com.kalv.sdk.sensitivity.SensitivityAPI";
constexpr const char* kRealName = "com.kalv.gamecenter.sdk.offline.api.CertificationAPI";
constexpr const char* kLogs = "com.kalv.gamecenter.sdk.offline.api.LogAPI";
}

TEST_F(ServicesTest, HeartbeatTellsTimeAndMailAndReportsComeBack) {
    EXPECT_EQ(askJson("checkHeartT")["data"]["has_mail"].text(), "1") << "everybody is welcomed";
    // letters() drops the welcome from its result, but it has fetched the whole box, and that
    // turns has_mail to 0.
    EXPECT_TRUE(letters().empty());
    Json news = askJson("checkHeartT")["data"];
    EXPECT_EQ(news["has_mail"].text(), "0");
    EXPECT_TRUE(news["date"].text().starts_with("2024-03-07 12:00:"));
    EXPECT_GT(news["time"].integer(), 0);

    script().call("mail", "谢谢", "A gift", "1_1_100 1_2_5");
    EXPECT_EQ(sdk().call<int>("getNeverReadMailNum"), 1);
    EXPECT_EQ(askJson("checkHeartT")["data"]["has_mail"].text(), "1");
    const auto box = letters();
    ASSERT_EQ(box.size(), 1u);
    EXPECT_EQ(box[0]["title"].text(), "谢谢_2024-03-07");
    EXPECT_EQ(box[0]["value"].text(), R"({"status":1,"data":["1_1_100","1_2_5"]})");
    EXPECT_EQ(askJson("checkHeartT")["data"]["has_mail"].text(), "0");

    std::string id = box[0]["id"].text();
    // The guest tries to delete the account's letter by its id; the player has to log in again to
    // see that it is still there.
    ask("doInit", 1);
    askJson("delMailT", id);
    ask("doInit", 0);
    EXPECT_EQ(letters().size(), 1u) << "a stranger can't delete it";
    EXPECT_EQ(askJson("delMailT", "77|" + id)["status"].integer(), 1);
    EXPECT_EQ(letters().size(), 0u);

    Json echo = askJson("getGameParamWithCallback", R"({"data":{},"attribute":[],"random":"4711"})", "object");
    EXPECT_EQ(echo["data"]["random"].text(), "4711");
}

// A game forgets what a player has earned when the text changes.
TEST_F(ServicesTest, EventsTakeTurnsAndAreToldBeforeTheyBegin) {
    std::map<std::string, std::string> told;
    std::set<std::string> held;
    // Walks from noon to noon: midnight plus 36 hours is the next day's noon, which also drops the
    // fractions of a second that each ask adds.
    for (date = DateTime(2026, 12, 10, 12); date < DateTime(2029, 1, 1);
         date = date.midnight() + TimeSpan::ofHours(36)) {
        const Json all = askJson("getPacksListT")["param"];
        int running = 0;
        for (const char* event : {"FestivalWinter", "FestivalSpring", "FestivalMay", "FestivalDragonBoat",
                                  "FestivalSummer", "2023Anniversary", "FestivalHarvest"}) {
            const std::string text = all[event].text();
            const DateTime begin = *DateTime::parse(split(text, "/").at(0)),
                           end = *DateTime::parse(split(text, "/").at(1));
            EXPECT_LT(date, end);
            EXPECT_EQ(end - begin, TimeSpan::ofDays(14));
            // Takes yesterday's text while storing today's. A text may change while its event lies
            // ahead, but once begun it must equal that of the day before, so even the first day of
            // an event was told a day earlier.
            const std::string before = std::exchange(told[event], text);
            if (begin > date) continue;
            running++;
            held.insert(text);
            if (!before.empty()) EXPECT_EQ(text, before) << date.text();
        }
        EXPECT_LE(running, 1) << date.text();
    }
    // The loop visits 753 noons; 43 different periods of 14 days cover at most 602 of them, so the
    // events leave gaps.
    EXPECT_EQ(held.size(), 2 * 21 + 1u);
}

TEST_F(ServicesTest, CodesServeEachPlayerOnce) {
    EXPECT_EQ(askJson("getCDKeyT", "no such code")["status"].integer(), 0);
    Json gift = askJson("getCDKeyT", " vantorix ");
    EXPECT_EQ(gift["status"].integer(), 1);
    EXPECT_GT(gift["data"].size(), 0u);
    Json again = askJson("getCDKeyT", "VANTORIX");
    EXPECT_EQ(again["data"].write(), gift["data"].write()) << "the first answer may have been lost";
    // Compares two members at once: the code comes back trimmed and in capitals, and the receipt
    // is that of the first answer.
    EXPECT_EQ(again["subject"].text() + again["receipt"].text(), "VANTORIX" + gift["receipt"].text());
    // Acknowledging twice succeeds both times, because that answer may be lost as well; from then
    // on the code is refused to this player but not to another.
    for (int i = 0; i < 2; i++) EXPECT_EQ(askJson("acknowledgeT", gift["receipt"].text())["status"].integer(), 1);
    EXPECT_EQ(askJson("getCDKeyT", "VANTORIX")["status"].integer(), 0);
    ask("doInit", 1);
    EXPECT_EQ(askJson("getCDKeyT", "VANTORIX")["status"].integer(), 1);

    Json notices = askJson("getNotice", "1", "object");
    ASSERT_GT(notices["data"].size(), 0u);
    for (const char* member : {"title", "value", "id"}) EXPECT_NE(notices["data"][0][member].text(), "") << member;
}

TEST_F(ServicesTest, NicknamesWaitForTheirReview) {
    // Without an entry in data the verdict reads none; otherwise 2 means still under review, 0
    // accepted and 1 refused.
    auto verdict = [&] { return of(kReview, "getSensitivityResult")["data"][0]["is_sensitivity"].text("none"); };
    auto settle = [&](const char* name) { return of(kReview, "delSensitivity", name)["status"].integer(); };
    auto nickname = [] { return sdk().call<std::string>("getNickNameT"); };
    EXPECT_EQ(verdict(), "none");

    EXPECT_EQ(of(kReview, "modifyNickName", "Ann")["status"].integer(), 1);
    EXPECT_EQ(verdict(), "2");
    // Settling fails while the review runs; a minute later the verdict is there and settling
    // removes it.
    EXPECT_EQ(settle("Ann"), 0);
    date += TimeSpan::ofMinutes(1);
    EXPECT_EQ(verdict(), "0");
    for (int i = 0; i < 2; i++) EXPECT_EQ(settle("Ann"), 1) << "the first answer may have been lost";
    EXPECT_EQ(nickname(), "Ann");
    EXPECT_EQ(verdict(), "none");

    EXPECT_EQ(of(kReview, "modifyNickName", "官方Ann")["status"].integer(), 1);
    date += TimeSpan::ofMinutes(1);
    EXPECT_EQ(verdict(), "1");
    // Settling a refused name succeeds too, but only clears the entry: the nickname stays Ann.
    EXPECT_EQ(settle("官方Ann"), 1);
    EXPECT_EQ(nickname(), "Ann");

    EXPECT_EQ(askJson("checkInvalidContentT", "the Admin says")["status"].integer(), 0);
    for (const char* fine : {"hello", "Wolfgangm"})
        EXPECT_EQ(askJson("checkInvalidContentT", fine)["status"].integer(), 1) << fine;
    EXPECT_EQ(askJson("updateUserT", "admin", "")["status"].integer(), 0);
    EXPECT_EQ(askJson("updateUserT", "Bea", "")["status"].integer(), 1);
    EXPECT_EQ(nickname(), "Bea");
}

TEST_F(ServicesTest, CloudArchiveComesBackByItsKey) {
    std::string file = folder / "packed";
    replaceFile(file, "QUJD");
    EXPECT_EQ(cloud("uploadCloudArchive", file, 3)["status"].integer(), -400) << "not bound yet";
    const std::string account = cloud("BdLoginCloudArchive")["account"].text();
    EXPECT_NE(account, "");
    // Argument 0 asks for the key and 1 for the time of upload; before an upload the first fails
    // with -3 and the second says 0.
    EXPECT_EQ(cloud("getClourArchiveStatus", 0)["status"].integer(), -3);
    EXPECT_EQ(cloud("getClourArchiveStatus", 1)["upload_time"].text(), "0");
    EXPECT_EQ(cloud("uploadCloudArchive", file, 3)["status"].integer(), 1);
    EXPECT_NE(cloud("getClourArchiveStatus", 1)["upload_time"].text(), "0");

    std::string key = cloud("getClourArchiveStatus", 0)["data"]["secret_key"].text();
    EXPECT_EQ(cloud("downloadClourArchive", "")["status"].integer(), -3);
    // The copy carries a key of its own, which notifyCloudArchiveResult takes to confirm the
    // download; after that the secret key gets -3.
    Json copy = cloud("downloadClourArchive", key);
    EXPECT_EQ(readFile(copy["path"].text()), "QUJD");
    EXPECT_EQ(cloud("notifyCloudArchiveResult", copy["key"].text())["status"].integer(), 1);
    EXPECT_EQ(cloud("downloadClourArchive", key)["status"].integer(), -3) << "the key has served";
    set("account", account);
    // The account name handed out when binding also serves as a login name, so the archive is
    // found again after a new login and binding.
    EXPECT_EQ(ask("doInit", 0), "1");
    cloud("BdLoginCloudArchive");
    EXPECT_NE(cloud("getClourArchiveStatus", 1)["upload_time"].text(), "0") << "there for who logs in as " << account;

    ASSERT_TRUE(settings().open(folder / "guest.xml"));
    AndroidClass service("com.kalv.gamecenter.sdk.p812.CloudArchiveAPI");
    Json files = Json::parse(service.call<std::string>("getGameArchivePathWithSDK"));
    EXPECT_EQ(files["game_archive"].text(), folder / "guest.xml");
    EXPECT_EQ(files.size(), 2u);
    ASSERT_TRUE(settings().open(""));
}

TEST_F(ServicesTest, RealNameRewardIsGivenOnce) {
    auto status = [&](const char* operation) { return of(kRealName, operation)["status"].integer(); };
    EXPECT_EQ(status("getRealNameReward"), 0);
    EXPECT_EQ(of(kRealName, "showRealNamePage")["age"].integer(), 18);
    EXPECT_EQ(status("checkIsGetRealNameReward"), 0);
    // The receipt stays the same until it is acknowledged; then the reward counts as given, and a
    // further request gets 0 while the check says 1.
    const std::string receipt = of(kRealName, "getRealNameReward")["receipt"].text();
    EXPECT_EQ(of(kRealName, "getRealNameReward")["receipt"].text(), receipt) << "the answer may have been lost";
    askJson("acknowledgeT", receipt);
    EXPECT_EQ(status("getRealNameReward"), 0);
    EXPECT_EQ(status("checkIsGetRealNameReward"), 1);
}

TEST_F(ServicesTest, LogsAreLinesWithoutSecrets) {
    AndroidClass log(kLogs);
    log.call("initLogT", 8);
    log.call("setPageType", 1);
    log.call("setPageFrom", "Cover");
    log.call("sendLogT", 8, "OnSendLogResult");
    AndroidClass("com.kalv.sdk.applog.AppLog").call("reportGameLog", "gain", R"({"item":5,"token":"abc123"})");
    // The log holds one JSON object per line, the first from sendLogT with the page fields in the
    // order they were set. The rest is searched as plain text, so the token's value may not turn
    // up under another name either.
    std::string text = readFile(userPath("publisher-log.jsonl"));
    Json first = Json::parse(text.substr(0, text.find('\n')));
    EXPECT_EQ(first["fields"].write(), R"({"PageType":1,"PageFrom":"Cover"})");
    EXPECT_EQ(first["uid"].text(), sdk().call<std::string>("getUid"));
    EXPECT_NE(text.find("\"item\":5"), text.npos);
    EXPECT_EQ(text.find("abc123"), text.npos);
}
