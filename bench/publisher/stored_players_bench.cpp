// What the publisher answers while the game runs, and what the first one in an hour and in a week makes up for.
#include <benchmark/benchmark.h>

#include "engine/base/bridge.h"
#include "engine/base/dates.h"
#include "engine/base/json.h"
#include "engine/base/paths.h"
#include "publisher/arena.h"
#include "publisher/database.h"
#include "tests/temporary_folder.h"

namespace {
// Ten thousand besides the one who is logged in. All have fought, have letters and line-ups (each tenth one isn't
// whole) and stand on the boards.
class StoredPlayers {
public:
    StoredPlayers() {
        // The clock reads the member date, so moving date moves the time for the publisher too. It
        // holds this object, which is why the destructor has to take it away again.
        setDeviceClock([this] { return date; });
        setOption("account", "Ann");
        sdk.call("initAPIT", "activity", 812, "");
        sdk.call("doInit", 0, "waiting");
        ask("getPvpUserListT");  // which brings the rivals
        Database database(userPath("publisher.db"));
        Database::Transaction change(database);
        // Counts n from 1 to 10000. Each statement put behind it makes one row for every n, under
        // the numbers 20000001 to 20010000.
        const std::string players = "WITH RECURSIVE p(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM p WHERE n < 10000) ";
        const auto add = [&](const std::string& rows) { database.run((players + rows).c_str()); };
        add("INSERT INTO accounts SELECT 20000000 + n, 'player ' || n, 'Player ' || n, '2024-03-01', 0 FROM p");
        add("INSERT INTO archives SELECT 20000000 + n, '1', json_quote('Hero+icon+0+1+1+12+0+0+0+' || n * 7) FROM p");
        // Where n divides by 10, iif gives 0 instead of 5003: player 20 has two heroes in his
        // line-up. Multiplying by 7919 and taking the remainder scatters the strength: 7919 for n
        // = 1, but 3352 for n = 8.
        for (const char* slot : {"2", "3"})
            add("INSERT INTO archives SELECT 20000000 + n, '" + std::string(slot) +
                "', json_object('ids', json_array(5001, 5002, iif(n % 10, 5003, 0)), 'tids', json_array(5001, 5002, "
                "5003), 'lvs', json_array(9, 9, 9), 'sts', json_array(1, 1, 1), 'p', n * 7919 % 60000) FROM p");
        for (const std::string hero : {"5001", "5002", "5003"})
            add("INSERT INTO archives SELECT 20000000 + n, '" + hero + "', json_quote('" + hero + "_9_1_0_0_1_0_" +
                hero + "_1;;;;;;;') FROM p");
        add("INSERT INTO mails (uid, title, date, content, rewards) SELECT 20000000 + n, 'Hello', '2024-03-01', '', '' "
            "FROM p");
        add("INSERT INTO standings SELECT 20000000 + n, n * 7919 % 3000, n % 5, 3, 9, 0, n % 3, 0, 0, 0 FROM p");
        // The whole-number division goes back to a multiple of seven, and then two days further:
        // day 17 would give 17 / 7 * 7 - 2 = 12.
        const std::string week = std::to_string(weekOf(date)), saturday = std::to_string(dayOf(date) / 7 * 7 - 2);
        // Only board 6 has details with its values, three roles as JSON; the others get an empty
        // text.
        for (const char* board : {"1", "2", "5", "6"})
            add("INSERT INTO board_values SELECT 20000000 + n, " + std::string(board) + ", n * 7919 % 90000, " +
                (*board == '6' ? "json_object('role1', '5003', 'role2', '60', 'role3', '6')" : "''") + ", " + week +
                " FROM p");
        add("INSERT INTO honours SELECT 20000000 + n, " + saturday + ", n % 40, 50 FROM p");
        // All rows go in as one transaction, which spares the disk a write for every statement.
        change.commit();
    }
    ~StoredPlayers() { setDeviceClock(nullptr); }

    // Every call ends with the argument "waiting", and its reply is fetched right after it. No
    // reply gives an empty text, so callers have to check what they get.
    template <class... Arguments>
    std::string ask(const std::string& operation, Arguments... arguments) {
        sdk.call(operation, arguments..., "waiting");
        const auto replies = takeReplies(1);
        return replies.empty() ? "" : replies.back().text;
    }

    DateTime date{2024, 3, 7, 12};

private:
    // Members are made in this order and before the constructor's body, so the folder is there
    // before the first call.
    TemporaryFolder folder;
    AndroidClass sdk{"com.kalv.gamecenter.sdk.offline.api.SdkAPI"};
};
}

static StoredPlayers& stored() {
    // Made at the first call and shared by all benches from then on, since filling the database is
    // slow. What one bench changes, such as the date, the next one finds.
    static StoredPlayers all;
    return all;
}

// At most 30 ms each, mostly for the disk.
template <class... Arguments>
static void answering(benchmark::State& state, const std::string& operation, Arguments... arguments) {
    // The captured arguments are plain characters and become strings here. Parsing the answer is
    // part of the time, and any status but 1 ends the bench as refused.
    for (auto _ : state)
        if (Json::parse(stored().ask(operation, std::string(arguments)...))["status"].integer() != 1)
            state.SkipWithError("refused");
}
BENCHMARK_CAPTURE(answering, heartbeat, "checkHeartT")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, mail, "getAllMailListT")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, arenaOpponents, "getPvpUserListT")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, arenaRanking, "getPvpRankT", "50")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, arenaOpponent, "getPvpUserDataT", "20000001")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, honourOpponent, "get3V3RandomByRangeT")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, honourRanking, "get3V3Top10T")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, boardOfDiamonds, "getAllRanksT", "1")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, boardOfSpending, "getAllRanksT", "2")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, boardOfTheArena, "getAllRanksT", "3")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, boardOfHonour, "getAllRanksT", "4")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(answering, boardOfHeroes, "getAllRanksT", "6")->Unit(benchmark::kMillisecond);

// Each counts once: he has to be met first.
static void arenaResult(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // The meeting is kept out of the time. Its score is needed below, where it goes back with
        // the result.
        const Json met = Json::parse(stored().ask("getPvpUserDataT", std::string("20000001")));
        state.ResumeTiming();
        stored().ask("addPvpScoreT", std::string("1"), met["data"]["score"].text(), std::string("10"),
                     std::string("0"));
    }
}
BENCHMARK(arenaResult)->Unit(benchmark::kMillisecond);

static void heartbeatAfter(benchmark::State& state, TimeSpan span) {
    for (auto _ : state) {
        // The date isn't set back afterwards, so every heartbeat is the first one after another
        // whole span.
        stored().date += span;
        stored().ask("checkHeartT");
    }
}
// The number of rounds is fixed because each moves the shared date: 48 hours here and four weeks
// below. They stand last, so the benches above keep the date they began with.
BENCHMARK_CAPTURE(heartbeatAfter, anHour, TimeSpan::ofHours(1))->Iterations(48)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(heartbeatAfter, aWeek, TimeSpan::ofDays(7))->Iterations(4)->Unit(benchmark::kMillisecond);
