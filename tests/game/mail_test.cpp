// What letters and the publisher's pages bring comes once, whatever becomes of the answers.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "engine/screen/scroll.h"
#include "game/ads_mail/activity_system.h"
#include "game/ads_mail/mail_system.h"
#include "game/ads_mail/web_page.h"
#include "game/core/panel_name.h"
#include "game/items/items_manager.h"
#include "game/items/reward_window.h"
#include "game/sdk/heart_beat_manager.h"
#include "game/sdk/open_requests.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"
#include "tests/game/online_game.h"

namespace {
struct Post : testing::Test {
    // The option would otherwise outlive the test and disturb the next one.
    ~Post() override { clearOption("server-failures"); }
    static int held(AllItems goods) { return ItemsManager::Instances()->GetItems(goods); }
    // Puts a letter on the server through the publisher's class. The last number of the goods is
    // the amount: "1_1_20" brings 20 diamonds.
    static void write(const std::string& title, const std::string& goods) {
        AndroidClass("com.vantorix.publisher.Script").call("mail", title, std::string("..."), goods);
    }
    static void fetch(Game& game) {
        MailSystem::FetchServerMail();
        game.wait(1);
    }
    static void press(Game& game, const char* path) {
        game.wait(.5f);
        ASSERT_TRUE(tap(path)) << path;
        game.wait(.5f);
    }
    // As the title, where letters can be read, too
    static void begin(Game& game) {
        logIn(true);
        game.loadTables();
        // Set to 0 after the tables are loaded, so that the checks can count exactly what letters
        // and pages bring.
        ItemsManager::Instances()->SetItems(AllItems::钻石, 0);
    }
    // Either the game is cut short .3 seconds after the request, with the settings written and a
    // new login, or it runs on for 70 seconds with the request still open.
    static void stop(Game& game, bool isRestarted) {
        game.wait(isRestarted ? .3f : 70);
        if (!isRestarted) return;
        (void)settings().flush();
        logIn(true);
        game.loadTables();
    }
    // The server answers properly again, and whatever is still open gets up to 500 seconds to go
    // through.
    static void finish(Game& game) {
        setOption("server-failures", "");
        for (int i = 0; i < 100 && !OpenRequests::All().empty(); i++) game.wait(5);
        EXPECT_TRUE(OpenRequests::All().empty());
    }
};
// Each of these is tried with and without a restart, which makes eight runs for a test that goes
// through them.
constexpr const char* kFates[]{"late", "error", "lost", "never"};
}

TEST_F(Post, LettersBringTheirGoodsOnce) {
    // The first fetch also brings a letter of welcome with 100 diamonds, so taking everything
    // gives 100 + 20 + 3.
    constexpr int kWelcome = 100;
    for (const char* fate : kFates)
        for (bool isRestarted : {false, true}) {
            SCOPED_TRACE(std::string(fate) + (isRestarted ? ", restarted" : ""));
            Game game;
            begin(game);
            write("One", "1_1_20");
            write("Two", "1_1_3");
            fetch(game);
            UIManagerBase::Instances()->OpenPanel(PanelName::MailShow_Window);
            // Set only now, when the letters have arrived, so that the failure hits their deletion
            // and not the list.
            setOption("server-failures", std::string("delMailT=") + fate);
            press(game, "MailShow_Window/TakeAll");
            EXPECT_EQ(held(AllItems::钻石), kWelcome + 23);
            EXPECT_EQ(std::ranges::count(*GetGoodsWindowManager::GoodsList, 1, &GoodsInfo::Type), 1) << "their sum";
            stop(game, isRestarted);
            // The server may still hold letters whose deletion didn't get through. They must not
            // come up again.
            fetch(game);
            EXPECT_EQ(MailSystem::GetTotalMailNum(), 0);

            write("Three", "1_1_4");  // while the others may still be on their way out
            fetch(game);
            ASSERT_EQ(MailSystem::GetTotalMailNum(), 1);
            MailSystem::GetAward({}, MailSystem::GetMailList()[0].mailId);
            finish(game);
            // After a last restart the sum is 100 + 20 + 3 + 4 = 127, with each letter counted
            // once.
            restartWorld();
            logIn(true);
            fetch(game);
            EXPECT_EQ(MailSystem::GetTotalMailNum(), 0);
            EXPECT_EQ(held(AllItems::钻石), kWelcome + 27);
        }
}

TEST_F(Post, AListFromBeforeALetterWasTakenBringsItNoSecondTime) {
    Game game;
    begin(game);
    write("One", "1_1_20");
    fetch(game);
    // The goods are taken but the deletion fails, so the server goes on listing the letter.
    setOption("server-failures", "delMailT=error");
    MailSystem::GetAward();
    game.wait(.3f);
    (void)settings().flush();
    setOption("server-failures", "getAllMailListT=late");
    logIn(true);
    // Asked for before the tables are loaded, so that the answer still names the letter and comes
    // in after its deletion.
    MailSystem::FetchServerMail();
    game.loadTables();
    const int had = held(AllItems::钻石);
    game.wait(20);  // the letter is deleted first, then the list is here
    EXPECT_TRUE(OpenRequests::All().empty());
    EXPECT_EQ(MailSystem::GetTotalMailNum(), 0);
    // Taking everything once more must find nothing to take.
    MailSystem::GetAward();
    EXPECT_EQ(held(AllItems::钻石), had);
}

TEST_F(Post, IsAskedForAgainUntilItArrives) {
    setOption("server-failures", "getAllMailListT=never");  // the server takes it for read
    Game game;
    begin(game);
    HeartBeatManager::CheckHeartOnStart();
    game.wait(60);
    EXPECT_EQ(MailSystem::GetTotalMailNum(), 0);
    setOption("server-failures", "");
    HeartBeatManager::CheckHeartOnStart();
    game.wait(1);
    // Nothing was written in this test, so the one letter is the welcome.
    EXPECT_EQ(MailSystem::GetTotalMailNum(), 1);
}

TEST_F(Post, ThrowsNothingAwayThatIsWorthSomething) {
    Game game;
    begin(game);
    fetch(game);
    // Deleted without being taken, so the diamonds stay at 0 for the checks below.
    MailSystem::DeletMail({MailSystem::GetMailList().at(0).mailId});  // the welcome
    // Of these six only two are kept. 901 comes twice, once as a number and once as text, and the
    // first one stands. An unknown type, a type that is no number and a missing icon each keep a
    // letter out.
    MailSystem::GetSeverMailList(R"({"mail":[
        {"id":901,"title":"Gift_2024-03-07_x","content":"","type":"2","value":"{\"data\":[\"1_1_7\"]}","icon":""},
        {"id":"901","title":"Again","content":"","type":2,"value":"{\"data\":[\"1_1_7\"]}","icon":""},
        {"id":"902","title":"Notice","content":"","type":1,"value":"","icon":""},
        {"id":"903","title":"Hidden","content":"","type":12,"value":"","icon":""},
        {"id":"904","title":"No type","content":"","type":"x","value":"","icon":""},
        {"id":"905","title":"No icon","content":"","type":1,"value":""}]})");
    std::string titles;
    for (auto& mail : MailSystem::GetMailList()) titles += mail.mailTitle + "," + mail.mailDateTime + ";";
    // The title of the gift is split at its underscores into name and date, and the rest is
    // dropped. The notice has no date and leaves that place empty.
    EXPECT_EQ(titles, "Notice,;Gift,2024-03-07;");

    UIManagerBase::Instances()->OpenPanel(PanelName::MailShow_Window);
    // Opening both rows makes both letters read. Clear then removes the notice but keeps the gift,
    // whose goods haven't been taken.
    for (int i = 0; i < 2; i++) {
        findShown("MailShow_Window")->below<RecyclingList>()->row(i)->get<Button>()->onClick();
        game.wait(.5f);
    }
    EXPECT_EQ(MailSystem::GetNotReadMailNum(), 0);
    press(game, "MailShow_Window/Clear");
    ASSERT_EQ(MailSystem::GetTotalMailNum(), 1);

    // One that can't be read keeps the others from being taken together, and nothing is lost.
    MailSystem::GetSeverMailList(
        R"({"mail":[{"id":906,"title":"Torn","content":"","type":2,"value":"{\"data\":[\"1_1\"]}","icon":""}]})");
    press(game, "MailShow_Window/TakeAll");
    EXPECT_EQ(MailSystem::GetTotalMailNum(), 2);
    EXPECT_EQ(held(AllItems::钻石), 0);
    // The first of its goods is good, the second doesn't exist. The letter is refused as a whole,
    // so not even the 9 diamonds are given.
    MailSystem::GetSeverMailList(
        R"({"mail":[{"id":907,"title":"Unknown","content":"","type":2,"value":"{\"data\":[\"1_1_9\",\"1_999_1\"]}","icon":""}]})");
    MailSystem::GetAward({}, "907");
    EXPECT_EQ(MailSystem::GetTotalMailNum(), 3);
    EXPECT_EQ(held(AllItems::钻石), 0);
    // Taken on its own, the gift isn't held up by the two that can't be.
    MailSystem::GetAward({}, "901");
    EXPECT_EQ(held(AllItems::钻石), 7);
}

TEST_F(Post, PagesBringTheirRewardOnce) {
    constexpr int kDaily = 10;
    for (const char* fate : kFates)
        for (bool isRestarted : {false, true}) {
            SCOPED_TRACE(std::string(fate) + (isRestarted ? ", restarted" : ""));
            Game game;
            begin(game);
            UIManagerBase::Instances()->OpenPanel(PanelName::DailyActivity_Window);
            // Both the question for the reward and the message that it has arrived meet the same
            // fate.
            setOption("server-failures", std::string("activityReward=") + fate + ",acknowledgeT=" + fate);
            press(game, "DailyActivity_Window/PageButton");
            stop(game, isRestarted);
            finish(game);
            EXPECT_EQ(held(AllItems::钻石), kDaily);
            // Asking again on the same day brings nothing, as this day's reward has been given.
            ActivitySystem::TakeReward("101", "2024-03-07");
            ActivitySystem::TakeReward("103", "once");  // nobody has come that far
            finish(game);
            EXPECT_EQ(held(AllItems::钻石), kDaily);
            // A new day opens a new reward, but only under its own date: yesterday's still gives
            // nothing, today's makes 20 in all.
            game.date += TimeSpan::ofDays(1);
            ActivitySystem::TakeReward("101", "2024-03-07");  // still that of yesterday
            finish(game);
            EXPECT_EQ(held(AllItems::钻石), kDaily);
            ActivitySystem::TakeReward("101", "2024-03-08");
            finish(game);
            EXPECT_EQ(held(AllItems::钻石), 2 * kDaily);
        }
}

TEST_F(Post, ThePublishersPageTellsOfThePlayersDay) {
    Game game;
    begin(game);
    PlayerDataManager::Instance()->Player.Level = 36;
    UIManagerBase::Instances()->OpenPanel(PanelName::DailyActivity_Window);
    // Opens the page and gives back its text, or an empty one if the page isn't shown inside the
    // game.
    const auto pageText = [&] {
        press(game, "DailyActivity_Window/OpenActivity");
        ObjectRef text = findShown("nameUpdateContent");
        return text ? text->get<Label>()->text : "";
    };
    EXPECT_TRUE(pageText().starts_with("36级"));
    TipsWindow::Instance()->GoBack();
    std::string told;
    // While this object lives it answers for the publisher's class and keeps what it is told, so
    // the second call of pageText() goes there.
    const BridgeClass browser("com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                              {{"showGameH5Activity", [&](std::string text) { told = text; }}});
    pageText();
    EXPECT_TRUE(told.starts_with(R"({"score":0,"dropCount":0,"level":"36","data":"36_)")) << told;
    setOption("offline", "1");
    press(game, "DailyActivity_Window/OpenActivity");
    EXPECT_TRUE(game.logged("数据异常，请检查你的网络"));
    // Cleared by hand, since the destructor sees only to server-failures.
    clearOption("offline");
}

TEST_F(Post, ActivitiesAreReadInEachFormTheyComeIn) {
    const std::string one =
        R"({"image":"i","id":7,"type":"1","small_type":2,"content":"c","url":"","reward":"","site":"2_1_3"})";
    // The replies are read one after the other into the same list, so their order matters. The
    // refused one with status 0 carries two entries and would give 2; the 1 left from before shows
    // that it was passed over. Only the empty reply makes the list unknown.
    const struct {
        std::string reply;
        int count;  // -1: none are known any more
    } cases[]{{R"({"status":1,"data":[)" + one + "," + one + "]}", 2},
              {"[" + one + "]", 1},
              {R"({"status":0,"data":[)" + one + "," + one + "]}", 1},
              {R"({"status":1,"data":[]})", 1},
              {R"({"status":1})", 1},
              {R"({"status":1,"data":[{"id":7},)" + one + "]}", 1},
              {"", -1}};
    Game game;
    for (auto& form : cases) {
        ActivitySystem::AnalyActivityJson(form.reply);
        auto& all = ActivitySystem::HaveActivity();
        EXPECT_EQ(all ? int(all->size()) : -1, form.count) << form.reply;
    }
}

TEST_F(Post, StrangePagesAreCutToSize) {
    Json page;
    // Four texts of 100,000 letters each have to come down to 500 in all, and the 99 goods further
    // on to 4.
    page["title"] = page["text"] = page["button"]["text"] = page["button"]["take"] = std::string(100000, 'x');
    // A name that leads out of the folder of pictures is replaced by the ordinary gift.
    page["picture"]["icon"] = "../../etc/passwd";
    for (auto colour : {"#12", "red", "#11223344", "#zzzzzz"}) page["picture"]["colours"].add(colour);
    for (int i = 0; i < 99; i++) page["goods"].add("1_1_5");
    Json answer;
    answer["status"] = 1;
    answer["data"] = page;
    auto read = WebPage::of(answer.write());
    ASSERT_TRUE(read);
    EXPECT_LE(read->title.size() + read->text.size() + read->button.size() + read->take.size(), 500u);
    EXPECT_LE(read->goods.size(), 4u);
    EXPECT_EQ(read->picture.icon.name(), "gift");
    // Some colour has to be left to paint with, however many of the four are refused.
    EXPECT_FALSE(read->picture.colours.empty());
    // Nothing at all, no JSON, data that is no object and a refusing status each give no page
    // instead of an empty one.
    for (auto broken : {"", "<html>", R"({"status":1,"data":7})", R"({"status":0,"data":{"title":"x"}})"})
        EXPECT_FALSE(WebPage::of(broken)) << broken;
}
