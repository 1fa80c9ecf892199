#include "publisher/honour_battle.h"

#include <algorithm>

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/line_ups.h"
#include "publisher/rivals.h"
#include "publisher/server.h"

namespace {
// `day` is when the count began: that day, or a Saturday.
const Table table("honours", "uid INTEGER, day INTEGER, wins INTEGER, total INTEGER, PRIMARY KEY (uid, day)");
// Each player's last fight: the count it belongs to, and how it ended. That is absent until he has told it.
const Table fights("honour_fights", "uid INTEGER PRIMARY KEY, day INTEGER NOT NULL, reply TEXT");

// The power of each line-up. The index serves queries that say it in the same words.
const std::string kPower = "ifnull(CAST(json_extract(value, '$.p') AS INTEGER), 0)",
                  kIsLineUp = "slot = '3' AND json_valid(value)";
const Index byPower("archives_by_honour_power", "archives (" + kPower + ", uid) WHERE " + kIsLineUp);

constexpr int kSaturday = 5, kWinsOfDay = 10, kLossesOfDay = 3, kListed = 10;  // days of the week from Monday, 0
constexpr int kDrawn = 8;                                                      // the next opponent is one of so many

struct Honour {
    int wins = 0, total = 0;
};

bool isWeekend() { return dayOf(serverTime()) % 7 >= kSaturday; }
int64_t lastSaturday() {
    const int64_t today = dayOf(serverTime());
    return today - (today % 7 + 7 - kSaturday) % 7;
}
int64_t countedSince() { return isWeekend() ? lastSaturday() : dayOf(serverTime()); }

Honour honourOf(int64_t uid, int64_t day) {
    auto row = database().run("SELECT wins, total FROM honours WHERE uid = ? AND day = ?", uid, day);
    return row.empty() ? Honour() : Honour{readInt(row[0][0], 0), readInt(row[0][1], 0)};
}

// The rivals fight all weekend long, the strong ones with more luck.
Honour honourOf(const Rival& rival, int64_t saturday) {
    const TimeSpan since = serverTime() - DateTime(saturday * TimeSpan::ofDays(1).ticks);
    const double part = std::min(1., since.totalHours() / 48);
    const int wins = 2 + rival.place / 4 + luckOf(rival.uid, saturday, 12), losses = luckOf(-rival.uid, saturday, 15);
    return {int(wins * part), int(wins * part) + int(losses * part)};
}

Json ranking(int64_t uid, int limit) {
    const Ranking all = weekendRanking();
    const Honour now = honourOf(uid, countedSince());
    Json data;
    data["list"] = Json::list();
    data["my_info"]["wins"] = now.wins;
    data["my_info"]["total"] = now.total;
    if (const auto mine = all.placeOf(uid); mine.rank)
        data["my_info"]["rank"] = mine.rank, data["my_info"]["score"] = mine.value;
    int rank = 0;
    for (const Ranked& one : all.best(limit)) {
        const Rival* rival = findRival(one.uid);
        const Honour honour = rival ? honourOf(*rival, lastSaturday()) : honourOf(one.uid, lastSaturday());
        const ArenaStanding player{.uid = one.uid, .score = one.value, .wins = one.value, .total = honour.total};
        data["list"].add(describe(player, ++rank, introduce(one.uid, Slot::Honour)));
    }
    data["count"] = all.count();
    return accepted(data);
}

// Each victory brings a stronger one: from three quarters of the player's own power on.
Json handOut(int64_t uid) {
    const int64_t day = countedSince();
    const Honour now = honourOf(uid, day);
    if (!isWeekend() && (now.wins >= kWinsOfDay || now.total - now.wins >= kLossesOfDay))
        throw Refusal{0, "今天挑战次数已用尽！"};
    const int wanted = powerOf(uid, Slot::Honour) * (15 + std::min(now.wins, 10)) / 20;
    std::vector<std::pair<int, int64_t>> near;  // by the difference in power
    for (const Rival& rival : rivals()) near.emplace_back(std::abs(rival.lineUp["p"].integer() - wanted), rival.uid);
    // Players are rarer than rivals, and more fun: they may be farther off.
    static const std::string nearest = "SELECT uid FROM archives WHERE " + kIsLineUp + " AND uid <> ? ORDER BY abs(" +
                                       kPower + " - ?) / 4, uid LIMIT ? OFFSET ?";
    const auto players = firstWhole(kDrawn, Slot::Honour, [&](int most, int from) {
        return database().run(nearest.c_str(), uid, wanted, most, from);
    });
    for (const int64_t other : players) near.emplace_back(std::abs(powerOf(other, Slot::Honour) - wanted) / 4, other);
    std::ranges::sort(near);
    const int64_t rival = near.at(size_t(luckOf(uid, serverTime().ticks, kDrawn))).second;
    database().run("INSERT OR REPLACE INTO honour_fights VALUES (?, ?, NULL)", uid, day);
    return accepted(teamOf(rival, Slot::Honour));
}

Json describe(const Honour& now) {
    Json data;
    data["wins"] = now.wins;
    data["total"] = now.total;
    return accepted(data);
}

// A game that was killed in a fight may tell it on another day: it counts where it began.
Json keepResult(int64_t uid, bool isWin) {
    auto fight = database().run("SELECT day, reply FROM honour_fights WHERE uid = ?", uid);
    if (fight.empty()) return describe(honourOf(uid, countedSince()));  // it has never begun
    if (!fight[0][1].empty()) return Json::parse(fight[0][1]);
    const int64_t day = parseInt64(fight[0][0]);
    Honour now = honourOf(uid, day);
    now.wins += isWin;
    now.total++;
    const Json reply = describe(now);
    database().run("INSERT OR REPLACE INTO honours VALUES (?, ?, ?, ?)", uid, day, now.wins, now.total);
    database().run("DELETE FROM honours WHERE uid = ? AND day < ?", uid, lastSaturday());
    database().run("UPDATE honour_fights SET reply = ? WHERE uid = ?", reply.write(), uid);
    return reply;
}

const BridgeClass sdk(kSdkClass, {
                                     forFacade("get3V3RandomByRangeT", [] { return handOut(player()); }),
                                     forFacade("save3V3ScoreT",
                                               [](std::string isWin, std::string) {
                                                   return keepResult(player(), readBool(isWin, false));
                                               }),
                                     forFacade("get3V3RankT", [](int limit) { return ranking(player(), limit); }),
                                     forFacade("get3V3Top10T", [] { return ranking(player(), kListed); }),
                                 });
}

Ranking weekendRanking() {
    std::vector<Ranked> all;
    for (const Rival& rival : rivals())
        if (const int wins = honourOf(rival, lastSaturday()).wins) all.push_back({rival.uid, wins});
    return Ranking("SELECT uid, wins AS value, rowid AS turn FROM honours WHERE day = ? AND wins > 0", {lastSaturday()},
                   all);
}
