/*
 * Plays the arena, the three-a-side fights and the ranking boards through the same calls a game
 * makes, and compares scores, places and award letters with values worked out here. A fight takes
 * two steps: the rival is met, which brings his score, and then the result is reported with that
 * score. Standings belong to whoever is logged in and periods follow the shared date, so tests
 * switch accounts and move the date forward instead of waiting. Some tests fork further programs
 * on the same database, to kill them or let them run at once.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <set>

#include "engine/base/text.h"
#include "publisher/database.h"
#include "tests/publisher/phone.h"

namespace {
struct ArenaTest : PhoneTest {
    // Each test begins as Ann, with no login of its own.
    ArenaTest() { logIn("Ann"); }
    void logIn(const std::string& name) {
        set("account", name);
        EXPECT_EQ(ask("doInit", 0), "1");
    }
    // Belongs to whoever is logged in now, so a test keeps it in a variable before it changes the
    // account.
    static std::string uid() { return sdk().call<std::string>("getUid"); }

    // Another program on the same database. This one has to log in again.
    pid_t elsewhere(const std::function<void()>& play) {
        // Starting in another folder lets go of the shared database before the fork, so that
        // parent and child don't both carry the same open connection. The path is set back before
        // the fork too, and so holds for both.
        const std::string here = userPath("");
        setOption("data", folder / "elsewhere");
        start();  // closes the database
        setOption("data", here);
        const pid_t game = fork();
        if (game) return game;
        play();
        // The child's failed expectations can't reach the parent's test; they become its exit
        // status, which is 0 if all held.
        _exit(HasFailure());
    }

    // As a game does it: three heroes, in both line-ups
    Json upload(int power, const std::string& thirdHero = "5003_9_1_0_0_1_0_5003_1;;;;;;;") {
        Json slots = Json::parse(R"({"1":"Hero of )" + uid() + R"(+icon+0+1+1+12+0+0+0+0",
            "5001":"5001_9_1_0_0_1_0_5001_1;;;;;;;","5002":"5002_9_1_0_0_1_0_5002_1;;;;;;;"})");
        slots["5003"] = thirdHero;
        // The arena gives slot 2 back and the three-a-side fights slot 3, so the same team goes
        // into both.
        for (const char* slot : {"2", "3"}) {
            slots[slot] =
                Json::parse(R"({"ids":[5001,5002,5003],"tids":[5001,5002,5003],"lvs":[9,9,9],"sts":[1,1,1]})");
            slots[slot]["p"] = power;
        }
        EXPECT_EQ(askJson("gameArchiveT", slots.write())["status"].integer(), 1);
        return slots;
    }
    Json opponents() { return askJson("getPvpUserListT")["data"]; }
    // Comes with the list of opponents, so each look at oneself also asks for that list.
    Json me() { return opponents()["my_info"]; }
    static Json find(const Json& list, const std::string& uid) {
        for (const Json& one : list.items())
            if (one["uid"].text() == uid) return one;
        // An empty Json, for which exists() is false, tells that the player isn't in the list.
        return {};
    }

    // The whole fight: who is met, and what the report brings
    int meet(const std::string& rival) { return askJson("getPvpUserDataT", rival)["data"]["score"].integer(-1); }
    Json report(bool isWin, int rivalScore, int myScore) {
        return askJson("addPvpScoreT", std::string(isWin ? "1" : "0"), std::to_string(rivalScore), std::string("10"),
                       std::to_string(myScore));
    }
    // Takes the first opponent offered. The score reported has to be the one that meet() brought,
    // or the fight isn't counted.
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
        // The list and the single reply have to tell the same score, since a report is checked
        // against it.
        EXPECT_EQ(rival["score"].text(), one["score"].text());
        EXPECT_EQ(rival["role_data"].size(), 3u);
        for (const Json& id : rival["2"]["ids"].items())
            EXPECT_TRUE(rival["role_data"][id.text()].text().starts_with(id.text() + "_"));
    }
    // Nobody can meet himself.
    EXPECT_EQ(askJson("getPvpUserDataT", uid())["status"].integer(), 0);
}

TEST_F(ArenaTest, AFightCountsOnceAsItWasToldFirst) {
    Json all = opponents();
    const std::string rival = all["list"][0]["uid"].text();
    const int theirs = meet(rival);
    // The score is one off from what meet() brought, so the report fits no meeting and adds
    // nothing.
    EXPECT_EQ(report(true, theirs + 1, 0)["data"]["add_score"].text(), "0") << "nobody has met this one";
    Json won = report(true, theirs, 0);
    const int gain = won["data"]["add_score"].integer();
    // The gain grows with the rival's score: 700 gives 700 / 14 + 22 = 72, and fractions are cut
    // off.
    EXPECT_EQ(gain, int(float(theirs) / 14 + 22));
    // Sent again, even with the opposite result, the report brings the first answer word for word
    // and changes neither score nor total.
    for (bool isWin : {false, true}) EXPECT_EQ(report(isWin, theirs, 0).write(), won.write());
    EXPECT_EQ(me()["score"].integer(), gain);
    EXPECT_EQ(me()["total"].integer(), 1);

    const int now = meet(rival);
    set("server-failures", "addPvpScoreT=never");
    // The reply is lost but the victory has been counted. Asking again, now with a defeat,
    // therefore brings the victory's answer, and two wins in a row stand afterwards.
    EXPECT_EQ(report(true, now, gain).exists(), false);
    set("server-failures", "");
    EXPECT_EQ(report(false, now, gain)["data"]["still_win_score"].integer(), 1) << "the victory before";
    EXPECT_EQ(me()["still_win"].integer(), 2);
}

TEST_F(ArenaTest, AKilledGameHasFoughtOnce) {
    int score = 0, wins = 0, ready[2];
    ASSERT_EQ(pipe(ready), 0);
    for (int i = 1; i <= 12; i++) {
        SCOPED_TRACE(i);
        // Met before the other program starts, so the open meeting is in the database and either
        // program can report it.
        const int theirs = meet("900005");
        const pid_t game = elsewhere([&] {
            logIn("Ann");
            (void)!write(ready[1], "", 1);
            report(true, theirs, score);
        });
        char begins;
        (void)!read(ready[0], &begins, 1);
        // The waits grow from 25 to 300 microseconds, so that the kill falls at different points
        // of the login's last moments and the report.
        usleep(useconds_t(25 * i));
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        logIn("Ann");
        // The killed game reported a victory, this one reports a defeat. A gain means that the
        // victory was kept before the kill, a loss that it wasn't; in both cases the fight counts
        // once.
        const int change = report(false, theirs, score)["data"]["add_score"].integer();
        const Json now = me();
        wins += change > 0;
        EXPECT_NE(change, 0);
        EXPECT_EQ(now["score"].integer(), score += change);
        EXPECT_EQ(now["wins"].integer(), wins);
        EXPECT_EQ(now["total"].integer(), i);
    }
}

// Rankings as they stand on Sunday night, all five tiers of them; what must become of them is worked out here.
TEST_F(ArenaTest, EachWeekTheBestFifthRisesAndTheLastFifthFalls) {
    struct Place {
        int tier, rank, score;
    };
    auto rankings = [&] {
        logIn("Judge");  // who never fights, and so has no rank of his own
        std::map<std::string, Place> all;
        for (int tier = 0; tier < 5; tier++) {
            // Puts the judge into each tier in turn, because the ranking shown is that of one's
            // own tier.
            script().call("arena", 0, tier);
            int rank = 0, above = 1 << 20;
            for (const Json& one : askJson("getPvpRankT", "500")["data"]["list"].items()) {
                all[one["uid"].text()] = {tier, ++rank, one["score"].integer()};
                EXPECT_EQ(one["rank"].integer(), rank);
                EXPECT_LE(one["score"].integer(), above);
                above = one["score"].integer();
            }
        }
        return all;
    };
    struct Player {
        const char* name;
        int tier, score, wins, losses;  // in each week
        std::string uid = {};
        std::vector<std::string> letters = {};
    };
    Player players[]{{"Ann", 0, 300, 5, 0}, {"Bob", 3, 1250, 0, 3}, {"Cy", 4, 2500, 1, 0}, {"Di", 2, 1000, 0, 0}};
    for (Player& player : players) {
        logIn(player.name);
        player.uid = uid();
        script().call("arena", player.score, player.tier);
        // One fight before the first week's end gives even Di, who has no others planned, a place
        // in that week.
        fight(true);
    }
    const std::vector<std::vector<int>> awards{{1000, 500, 250, 20},
                                               {1500, 750, 300, 50},
                                               {2000, 1000, 500, 80},
                                               {2500, 1250, 600, 120},
                                               {3500, 1750, 875, 150}};

    for (int week = 0; week < 4; week++) {
        SCOPED_TRACE(week);
        for (Player& player : players) {
            logIn(player.name);
            // The victories come first, then the defeats.
            for (int i = 0; i < player.wins + player.losses; i++) fight(i < player.wins);
        }
        // 10 March 2024 is a Sunday, and so is each date seven days on. The rankings are read half
        // an hour before the week ends.
        date = DateTime(2024, 3, 10 + 7 * week, 23, 30);
        auto before = rankings();
        const bool isDiThere = week == 0;  // later on she doesn't fight
        std::map<int, int> members;
        // Tells how many in each tier took part. Di is left out once she no longer fights, as she
        // would make the fifth too large.
        for (auto& [who, place] : before) members[place.tier] += isDiThere || who != players[3].uid;
        // Adding a day to the Sunday also works in the last round, where 31 March has to become 1
        // April.
        date = DateTime(2024, 3, 10 + 7 * week) + TimeSpan::ofDays(1);
        auto after = rankings();
        for (auto& [who, place] : before) {
            if (!isDiThere && place.tier == before[players[3].uid].tier) {
                if (who == players[3].uid) {
                    EXPECT_EQ(after[who].tier, place.tier) << "who doesn't fight stays where he is";
                    continue;
                }
                // Di still stands in the list but takes no place in the week, so those with less
                // than her score move up by one. place is a reference, so the corrected rank is
                // also what the letters and last_rank are compared with below.
                place.rank -= before[players[3].uid].score > place.score;
            }
            const int fifth = members[place.tier] / 5;
            // With 23 members a fifth is 4: ranks 1 to 4 rise, 20 to 23 fall. The clamp keeps the
            // best of the top tier and the last of the bottom tier where they are.
            const int step = place.rank <= fifth ? 1 : place.rank > members[place.tier] - fifth ? -1 : 0;
            EXPECT_EQ(after[who].tier, std::clamp(place.tier + step, 0, 4)) << who << " was " << place.rank;
        }
        for (Player& player : players) {
            logIn(player.name);
            const Place was = before[player.uid];
            const bool isThere = isDiThere || &player != &players[3];
            const Json now = me();
            EXPECT_EQ(now["last_rank"].integer(), isThere ? was.rank : 0);
            EXPECT_EQ(now["last_level"].integer(), was.tier);
            EXPECT_EQ(now["last_score"].integer(), was.score);
            // The award depends on tier and band: rank 7 in tier 0 is band 1 and brings 500, so
            // the letter holds "1_1_500".
            const int band = was.rank == 1 ? 0 : was.rank <= 10 ? 1 : was.rank <= 50 ? 2 : 3;
            if (isThere) player.letters.push_back("1_1_" + std::to_string(awards[size_t(was.tier)][size_t(band)]));
            const std::vector<Json> mails = letters();
            // Letters pile up over the weeks, so the count shows both a missing one and one sent
            // twice. The newest is the last.
            ASSERT_EQ(mails.size(), player.letters.size()) << player.name;
            if (!player.letters.empty())
                EXPECT_EQ(Json::parse(mails.back()["value"].text())["data"][0].text(), player.letters.back());
        }
    }
}

TEST_F(ArenaTest, AWeekIsPaidOnceAlsoWhenNobodyLookedForMonthsAndTwoLookAtOnce) {
    fight(true);
    const DateTime fought = date;
    // Moved before the forks, so that all four programs start with the same late date.
    date += TimeSpan::ofDays(150);
    std::vector<pid_t> games;
    for (const char* name : {"Ann", "Bob", "Cy", "Di"})
        games.push_back(elsewhere([&] {
            logIn(name);
            EXPECT_EQ(opponents()["list"].size(), 10u);
        }));
    for (pid_t game : games) {
        int status = -1;
        waitpid(game, &status, 0);
        // Each program has to have found its ten opponents, even with the others at work on the
        // same database.
        EXPECT_EQ(status, 0);
    }
    logIn("Ann");
    const std::vector<Json> mails = letters();
    ASSERT_EQ(mails.size(), 1u);
    // The title ends in a date after its last underscore. It has to lie within seven days of the
    // fight, not near the day the letter was read.
    const auto written = DateTime::parse(split(mails[0]["title"].text(), "_").back());
    ASSERT_TRUE(written);
    EXPECT_LE((*written - fought).ticks, TimeSpan::ofDays(7).ticks) << "it says: last week";
    EXPECT_EQ(me()["last_rank"].integer(), 0) << "that was months ago";
}

TEST_F(ArenaTest, PlayersMeetEachOtherUnlessALineUpIsDamaged) {
    const std::string ann = uid();
    Json mine = upload(9000);
    opponents();
    logIn("Bob");
    Json seen = find(opponents()["list"], ann);
    EXPECT_EQ(seen["base"].text(), mine["1"].text());
    EXPECT_EQ(seen["pvp"].write(), mine["2"].write());
    Json team = askJson("getPvpUserDataT", ann)["data"];
    EXPECT_EQ(team["2"].write(), mine["2"].write());
    EXPECT_EQ(team["role_data"]["5003"].text(), mine["5003"].text());

    logIn("Ann");
    // Both line-ups still name hero 5003, but his own slot is now empty. That is enough to take
    // Ann off the list and to refuse a meeting with her.
    upload(9000, "");
    logIn("Bob");
    EXPECT_FALSE(find(opponents()["list"], ann).exists());
    EXPECT_EQ(askJson("getPvpUserDataT", ann)["status"].integer(), 0);
}

TEST_F(ArenaTest, HundredsWithoutAWholeLineUpHideNobody) {
    const std::string ann = uid();
    upload(9000);
    opponents();
    logIn("Bob");
    upload(9000);
    // All of them are nearer to Bob than Ann is. Every other line-up has lost its end.
    const std::string hundreds = "WITH RECURSIVE p(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM p WHERE n < 300) ";
    Database all(userPath("publisher.db"));
    all.run((hundreds + "INSERT INTO standings SELECT n, 0, 0, 0, 0, 0, 0, 0, 0, 0 FROM p").c_str());
    // Odd numbers get JSON without its closing brace, even ones get JSON that can be read but
    // names two heroes 0. Both kinds have to be passed over.
    all.run((hundreds + "INSERT INTO archives SELECT n, '3', iif(n % 2, ?, ?) FROM p").c_str(), R"({"p":6750)",
            R"({"ids":[5001,0,0],"p":6750})");
    EXPECT_TRUE(find(opponents()["list"], ann).exists());
    std::set<std::string> met;
    for (int i = 0; i < 50; i++) met.insert(askJson("get3V3RandomByRangeT")["data"]["user"].text());
    // The set drops repeats: fifty draws bring eight different players, and Ann has to be one of
    // them.
    EXPECT_EQ(met.size(), 8u);
    EXPECT_TRUE(met.contains("Hero of " + ann + "+icon+0+1+1+12+0+0+0+0"));
}

TEST_F(ArenaTest, HonourIsCountedByTheDayAndAtTheWeekendTogether) {
    upload(30000);
    // These two hide the fixture's functions of the same name, because the three-a-side fights
    // have calls of their own.
    auto report = [&](bool isWin) {
        return askJson("save3V3ScoreT", std::string(isWin ? "1" : "0"), std::string("10"));
    };
    auto fight = [&](bool isWin) {
        Json rival = askJson("get3V3RandomByRangeT");
        // No rival is offered once the day is over for this player; the caller takes false as that
        // sign.
        if (rival["status"].integer() != 1) return false;
        EXPECT_EQ(rival["data"]["role_data"].size(), 3u);
        // A rival's strength may differ by half: from 15000 to 45000 here.
        EXPECT_NEAR(rival["data"]["3"]["p"].integer(), 30000, 15000);
        Json told = report(isWin);
        EXPECT_EQ(report(!isWin).write(), told.write()) << "each fight counts once";
        return true;
    };
    auto counted = [&](const char* ranking) {
        Json mine = std::string(ranking) == "get3V3RankT" ? askJson(ranking, 10)["data"]["my_info"]
                                                          : askJson(ranking)["data"]["my_info"];
        return mine["wins"].text() + "/" + mine["total"].text();
    };
    EXPECT_EQ(report(true)["data"]["wins"].text(), "0") << "nobody has been met yet";
    // Seven won and two lost leave the day open. The next defeat is the third and closes it.
    for (int i = 0; i < 9; i++) EXPECT_TRUE(fight(i < 7));
    EXPECT_EQ(counted("get3V3Top10T"), "7/9");
    EXPECT_TRUE(fight(false));
    EXPECT_FALSE(fight(true)) << "three lost";
    // A new day counts from zero and opens the fights again, this time until ten are won.
    date += TimeSpan::ofDays(1);
    EXPECT_EQ(counted("get3V3Top10T"), "0/0");
    for (int i = 0; i < 10; i++) EXPECT_TRUE(fight(true));
    EXPECT_FALSE(fight(true)) << "ten won";

    // On Saturday and Sunday neither limit holds. Each day has 25 fights, of which numbers 0, 5,
    // 10, 15 and 20 are lost, so both together make 40 of 50.
    for (int day : {9, 10}) {
        date = DateTime(2024, 3, day, 20);
        for (int i = 0; i < 25; i++) EXPECT_TRUE(fight(i % 5 > 0));
    }
    EXPECT_EQ(counted("get3V3RankT"), "40/50");
    const Json running = askJson("get3V3RankT", 10)["data"];
    EXPECT_EQ(running["list"].size(), 10u);
    // Ranks count from 1, places in the list from 0.
    EXPECT_EQ(running["list"][running["my_info"]["rank"].integer() - 1]["uid"].text(), uid());
    date = DateTime(2024, 3, 13, 12);
    const Json last = askJson("get3V3Top10T")["data"];
    // On Wednesday the list still shows the weekend's 40 victories, while one's own count is
    // already that of the new day.
    EXPECT_EQ(find(last["list"], uid())["wins"].integer(), 40);
    EXPECT_EQ(last["my_info"]["wins"].integer(), 0);
}

TEST_F(ArenaTest, BoardsListTheBestFiftyAndOnesOwnPlace) {
    auto tell = [&](const char* board, const std::string& value) {
        return askJson("setAllRanksT", std::string(board), value)["status"].integer();
    };
    auto show = [&](const char* board) { return askJson("getAllRanksT", std::string(board))["data"]; };
    upload(30000);
    fight(true);
    const std::string hero = R"({"value":999999,"role1":"5003","role2":"60","role3":"6"})";
    for (auto [board, value] :
         std::map<const char*, std::string>{{"1", "900000"}, {"2", "800000"}, {"5", "1"}, {"6", hero}})
        EXPECT_EQ(tell(board, value), 1) << board;
    // Refused are a board that can only be read, one that doesn't exist, a word in place of a
    // number, and a number below zero.
    for (auto [board, value] : std::map<const char*, std::string>{{"3", "9"}, {"7", "9"}, {"1", "many"}, {"5", "-1"}})
        EXPECT_EQ(tell(board, value), 0) << board;

    for (const char* board : {"1", "2", "3", "4", "5", "6"}) {
        SCOPED_TRACE(board);
        const Json shown = show(board);
        EXPECT_EQ(shown["type"].text(), board);
        EXPECT_EQ(shown["list"].size(), 50u);
        // Only board 6 tells of a hero, so only there does each entry have one beside it.
        EXPECT_EQ(shown["role_info"].size(), board == std::string("6") ? 50u : 0u);
        for (int i = 1; i < 50; i++)
            EXPECT_GE(shown["list"][i - 1]["score"].integer(), shown["list"][i]["score"].integer());
    }
    EXPECT_EQ(show("1")["my_info"]["rank"].integer(), 1);
    EXPECT_EQ(show("1")["list"][0]["base"].text(), "Hero of " + uid() + "+icon+0+1+1+12+0+0+0+0");
    EXPECT_EQ(show("6")["role_info"][0]["role1"].text(), "5003");
    // With a value of 1 the player is too low for the fifty shown, yet his own rank is still
    // given.
    EXPECT_GT(show("5")["my_info"]["rank"].integer(), 50);
    EXPECT_EQ(show("2")["my_info"]["score"].integer(), 800000);
    date += TimeSpan::ofDays(7);
    // Board 2 starts again each week, whereas board 1 keeps its value.
    EXPECT_EQ(show("2")["my_info"]["score"].integer(), 0) << "a new week";
    EXPECT_EQ(show("1")["my_info"]["score"].integer(), 900000);
}

TEST_F(ArenaTest, WhoIsOnABoardWhenAWeekEndsGetsOneLetter) {
    askJson("setAllRanksT", "1", "900000");
    askJson("setAllRanksT", "2", "800000");
    EXPECT_TRUE(letters().empty());
    date += TimeSpan::ofDays(7);
    askJson("setAllRanksT", "2", "1");  // belongs to the new week
    // Looking a second time must not bring a second letter.
    for (int i = 0; i < 2; i++) {
        const auto came = letters();
        ASSERT_EQ(came.size(), 1u);
        // One letter names both boards. The first place on board 2 is that of the 800000, so the 1
        // told after the week's end hasn't replaced it.
        EXPECT_NE(came[0]["content"].text().find("钻石榜：第1名\n周消耗榜：第1名\n"), std::string::npos);
        EXPECT_EQ(came[0]["value"].text(), R"({"status":1,"data":["1_1_100"]})");
    }
}
