#include "publisher/arena.h"

#include <algorithm>
#include <array>
#include <optional>

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/line_ups.h"
#include "publisher/mail.h"
#include "publisher/rivals.h"
#include "publisher/server.h"

namespace {
const Table table("standings",
                  "uid INTEGER PRIMARY KEY, score INTEGER, level INTEGER, wins INTEGER, total INTEGER, streak INTEGER, "
                  "fights INTEGER, last_score INTEGER, last_level INTEGER, last_rank INTEGER");
const Index byTier("standings_by_tier", "standings (level, score DESC) WHERE total > 0");
// The hour up to which the rivals have fought, and all past weeks are settled.
const Table clock("arena_clock", "hour INTEGER NOT NULL");
// Of past weeks, until their players look into their mailboxes
const Table awards("arena_awards", "uid INTEGER, score INTEGER, level INTEGER, rank INTEGER, day TEXT");
const Index byWinner("arena_awards_by_player", "arena_awards (uid)");
// How each player's last fight ended. One result counts, however often it is told: the first.
const Table results("arena_results",
                    "uid INTEGER PRIMARY KEY, rival_score INTEGER NOT NULL, my_score INTEGER, reply TEXT");

constexpr int kTiers = 5, kHoursOfWeek = 7 * 24, kClosedHour = 23;
constexpr size_t kOpponents = 10;
constexpr int kAwards[kTiers][4] = {  // diamonds for rank 1, up to 10, up to 50 and beyond
    {1000, 500, 250, 20},
    {1500, 750, 300, 50},
    {2000, 1000, 500, 80},
    {2500, 1250, 600, 120},
    {3500, 1750, 875, 150}};

int awardFor(int level, int rank) { return kAwards[level][rank == 1 ? 0 : rank <= 10 ? 1 : rank <= 50 ? 2 : 3]; }

// In single precision, and cut: the game shows the same before the fight.
int scoreChange(bool isWin, int mine, int theirs) {
    const float lead = float(isWin ? theirs - mine : mine - theirs);
    const int change = std::clamp(int(lead / 14 + 22), 5, isWin ? 46 : 26);
    return isWin ? change : -change;
}
int streakBonus(int streak) { return std::clamp(streak - 1, 0, 10); }

struct Change {
    int score, bonus;
};
Change count(ArenaStanding& player, bool isWin, int theirs) {
    player.streak = isWin ? player.streak + 1 : 0;
    const int bonus = streakBonus(player.streak), change = scoreChange(isWin, player.score, theirs) + bonus;
    player.score += change;
    player.wins += isWin;
    player.total++;
    player.fights++;
    return {change, bonus};
}

// ---- Storage

template <class... Values>
std::vector<ArenaStanding> read(const char* statement, const Values&... values) {
    std::vector<ArenaStanding> all;
    for (auto& row : database().run(statement, values...)) {
        auto number = [&, i = 1]() mutable { return readInt(row[size_t(i++)], 0); };
        ArenaStanding one{parseInt64(row[0])};
        for (int* value : {&one.score, &one.level, &one.wins, &one.total, &one.streak, &one.fights, &one.lastScore,
                           &one.lastLevel, &one.lastRank})
            *value = number();
        one.level = std::clamp(one.level, 0, kTiers - 1);
        all.push_back(one);
    }
    return all;
}
std::optional<ArenaStanding> find(int64_t uid) {
    const auto found = read("SELECT * FROM standings WHERE uid = ?", uid);
    return found.empty() ? std::nullopt : std::optional(found[0]);
}
void write(const ArenaStanding& s) {
    database().run("INSERT OR REPLACE INTO standings VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)", s.uid, s.score, s.level,
                   s.wins, s.total, s.streak, s.fights, s.lastScore, s.lastLevel, s.lastRank);
}

// ---- What happens without anybody looking

// Each rival has an hour of the day at which he fights, against others of about his score.
void fight(ArenaStanding& rival, int middle, int64_t hour) {
    const int times = luckOf(rival.uid, hour, 9);
    for (int i = 0; i < times; i++) {
        const int64_t now = hour * 16 + i;
        const int odds = std::clamp(50 + (middle - rival.score) / 4, 10, 90);
        count(rival, luckOf(rival.uid, now, 100) < odds, rival.score + luckOf(-rival.uid, now, 101) - 50);
    }
}

// The best fifth of each tier rises, the last fifth falls. Who hasn't fought this week stays out of it.
void settle(int64_t hour) {
    database().run(
        "UPDATE standings SET last_score = score, last_level = level, last_rank = 0 "
        "WHERE fights = 0 AND (last_rank <> 0 OR last_score <> score OR last_level <> level)");
    database().run(
        "UPDATE standings SET fights = 0, last_score = score, last_level = level, last_rank = place, "
        "level = max(0, min(?, level + (place <= members / 5) - (place > members - members / 5))) "
        "FROM (SELECT uid AS who, row_number() OVER (PARTITION BY level ORDER BY score DESC, uid) AS place, "
        "count(*) OVER (PARTITION BY level) AS members FROM standings WHERE fights > 0) WHERE uid = who",
        kTiers - 1);
    database().run(
        "INSERT INTO arena_awards SELECT uid, last_score, last_level, last_rank, ? FROM standings WHERE last_rank > 0",
        DateTime(hour * TimeSpan::ofHours(1).ticks).dayText());
    for (const Rival& rival : rivals()) database().run("DELETE FROM arena_awards WHERE uid = ?", rival.uid);
}

// In their own order. Who hasn't been seen yet is as he begins.
std::vector<ArenaStanding> readRivals() {
    std::vector<ArenaStanding> all;
    for (const Rival& rival : rivals())
        all.push_back(find(rival.uid).value_or(
            ArenaStanding{rival.uid, rival.score, rival.place * kTiers / int(rivals().size())}));
    return all;
}

// Whoever looks first makes up for all that has happened since somebody looked.
void catchUp() {
    const int64_t now = serverTime().ticks / TimeSpan::ofHours(1).ticks;
    auto known = database().run("SELECT hour FROM arena_clock");
    const int64_t yearAgo = now - 52 * kHoursOfWeek;  // a damaged hour would have them fight for ages, or never again
    int64_t hour = known.empty() ? now : std::max(readInt64(known[0][0], 0), yearAgo);
    const bool wasClockWrong = hour > now + 24;
    if (!known.empty() && hour >= now && !wasClockWrong) return;

    std::vector<ArenaStanding> joined;  // with weeks of their own behind them, before anybody has looked here
    if (!find(rivals()[0].uid)) {
        joined = read("SELECT * FROM standings");
        database().run("DELETE FROM standings");
        hour -= 2 * kHoursOfWeek;  // the rivals have been there for a while
    }
    std::vector<ArenaStanding> all = readRivals();
    const auto keep = [&] { std::ranges::for_each(all, write); };
    while (++hour <= now) {
        if (hour % kHoursOfWeek == 0) {
            keep();
            settle(hour);
            all = readRivals();
        }
        if (hour % 24 == kClosedHour) continue;
        for (size_t i = size_t(hour % 24); i < rivals().size(); i += kClosedHour)
            fight(all[i], rivals()[i].score, hour);
    }
    keep();
    std::ranges::for_each(joined, write);
    database().run("DELETE FROM arena_clock");
    database().run("INSERT INTO arena_clock VALUES (?)", now);
}

// ---- Requests

Ranking tier(int level) {
    return Ranking("SELECT uid, score AS value, uid AS turn FROM standings WHERE total > 0 AND level = ?", {level});
}

Json answer(const ArenaStanding& me, const std::vector<int64_t>& list) {
    const auto rankOf = [](const ArenaStanding& one) { return tier(one.level).placeOf(one.uid).rank; };
    Json data;
    data["list"] = Json::list();
    for (const int64_t uid : list) {
        const ArenaStanding one = standingOf(uid);
        data["list"].add(describe(one, rankOf(one), introduce(uid)));
    }
    Json mine = describe(me, rankOf(me));
    mine["last_score"] = me.lastScore;
    mine["last_level"] = me.lastLevel;
    mine["last_rank"] = me.lastRank;
    data["my_info"] = mine;
    data["count"] = tier(me.level).count();
    return accepted(data);
}

// Those whose scores are nearest to his own. From now on he is there for the others, too.
Json opponents(int64_t uid) {
    const ArenaStanding me = standingOf(uid);
    if (!find(uid)) write(me);
    return answer(me, firstWhole(kOpponents, Slot::Arena, [&](int most, int from) {
                      return database().run(
                          "SELECT uid FROM standings WHERE uid <> ? "
                          "ORDER BY abs(score - ?), score DESC, uid LIMIT ? OFFSET ?",
                          uid, me.score, most, from);
                  }));
}

Json ranking(int64_t uid, int limit) {
    const ArenaStanding me = standingOf(uid);
    std::vector<int64_t> best;
    for (const Ranked& one : tier(me.level).best(limit)) best.push_back(one.uid);
    return answer(me, best);
}

Json handOut(int64_t uid, int64_t rival) {
    Json team = rival == uid ? Json() : teamOf(rival, Slot::Arena);
    if (!team.exists()) throw Refusal{0, "找不到这位对手"};
    const int score = standingOf(rival).score;
    team["score"] = score;
    database().run("INSERT OR REPLACE INTO arena_results VALUES (?, ?, NULL, NULL)", uid, score);
    return accepted(team);
}

Json change(int score, int bonus) {
    Json data;
    data["add_score"] = score;
    data["still_win_score"] = bonus;
    return accepted(data);
}

// A fight goes by the two scores that the game has kept since it began. If the answer to a victory was lost, it reports
// the same fight as lost the next time: that gets the answer of the first time. One that has never begun changes
// nothing.
Json keepResult(int64_t uid, bool isWin, int rivalScore, int myScore) {
    auto fight =
        database().run("SELECT my_score, reply FROM arena_results WHERE uid = ? AND rival_score = ?", uid, rivalScore);
    if (fight.empty()) return change(0, 0);
    if (!fight[0][1].empty()) return readInt(fight[0][0], 0) == myScore ? Json::parse(fight[0][1]) : change(0, 0);

    ArenaStanding player = standingOf(uid);
    const auto [score, bonus] = count(player, isWin, rivalScore);
    write(player);
    Json reply = change(score, bonus);
    database().run("UPDATE arena_results SET my_score = ?, reply = ? WHERE uid = ?", myScore, reply.write(), uid);
    return reply;
}

void place(int score, int level) {
    Database::Transaction change(database());
    ArenaStanding player = standingOf(login().uid);
    player.score = score;
    player.level = level;
    write(player);
    change.commit();
}

const BridgeClass sdk(
    kSdkClass,
    {
        forFacade("getPvpUserListT", [] { return opponents(player()); }),
        forFacade("getPvpRankT", [](std::string limit) { return ranking(player(), readInt(limit, 10)); }),
        forFacade("getPvpUserDataT", [](std::string rival) { return handOut(player(), readInt64(rival, 0)); }),
        forFacade("addPvpScoreT",
                  [](std::string isWin, std::string rivalScore, std::string, std::string myScore) {
                      return keepResult(player(), readBool(isWin, false), readInt(rivalScore, 0), readInt(myScore, 0));
                  }),
    });
const BridgeClass script("com.vantorix.publisher.Script",
                         {{"arena", [](int score, int level) { inTurn(place, score, level); }}});
}

int64_t dayOf(DateTime date) { return date.ticks / TimeSpan::ofDays(1).ticks; }
int64_t weekOf(DateTime date) { return dayOf(date) / 7; }

void writeAwards(int64_t uid) {
    catchUp();
    if (!awardsFor(uid)) return;
    for (auto& row :
         database().run("SELECT score, level, rank, day FROM arena_awards WHERE uid = ? ORDER BY rowid", uid)) {
        const int score = readInt(row[0], 0), level = std::clamp(readInt(row[1], 0), 0, kTiers - 1),
                  rank = readInt(row[2], 0), diamonds = awardFor(level, rank);
        sendMail(uid, "竞技场每周结算",
                 fillIn("骑士，辛苦了！\n　　上周你在竞技场以{0}分获得本段位第{1}名，奖励{2}"
                        "钻石。\n　　新的一周已经开始，赛场上见！\n"
                        "—— 竞技场裁判长",
                        score + 1000, rank, diamonds),
                 fillIn("1_1_{0}", diamonds), row[3]);
    }
    database().run("DELETE FROM arena_awards WHERE uid = ?", uid);
}
int awardsFor(int64_t uid) {
    return readInt(database().run("SELECT count(*) FROM arena_awards WHERE uid = ?", uid)[0][0], 0);
}

ArenaStanding standingOf(int64_t uid) {
    catchUp();
    return find(uid).value_or(ArenaStanding{uid});
}

Ranking arenaRanking() {
    catchUp();
    return Ranking("SELECT uid, score AS value, uid AS turn FROM standings WHERE total > 0", {});
}

Json describe(const ArenaStanding& player, int rank, Json into) {
    into["score"] = player.score;
    into["rank"] = rank;
    into["level"] = player.level;
    into["wins"] = player.wins;
    into["total"] = player.total;
    into["still_win"] = player.streak;
    return into;
}
