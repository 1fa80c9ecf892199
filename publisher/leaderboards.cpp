// Six boards. The players' games tell what they hold, spend and can do; the arenas' results are known here.
#include <algorithm>
#include <map>

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/honour_battle.h"
#include "publisher/leaderboards.h"
#include "publisher/line_ups.h"
#include "publisher/mail.h"
#include "publisher/rivals.h"
#include "publisher/server.h"

namespace {
// One row for each player and board: a new value takes the place of the old. `week` says when it
// was told, which matters for what was spent.
const Table table("board_values",
                  "uid INTEGER, board INTEGER, value INTEGER NOT NULL, hero TEXT NOT NULL, week INTEGER NOT NULL, "
                  "PRIMARY KEY (uid, board)");
// Follows the ranking's query: one board, highest values first.
const Index byValue("board_values_by_value", "board_values (board, value DESC, week)");
// Holds a single row, the last week that settleBoards has dealt with.
const Table settledWeek("board_weeks", "week INTEGER NOT NULL");
// The game sends these numbers. show takes everything from the first to the last as valid, so a
// new board belongs between them or needs that check changed.
enum Board { kDiamonds = 1, kSpent, kArena, kHonour, kPower, kBestHero };
constexpr int kListed = 50;

Json keep(int64_t uid, int board, const std::string& text) {
    const bool isHero = board == kBestHero,
               isKnown = board == kDiamonds || board == kSpent || board == kPower || isHero;
    Json told = Json::parse(text);
    // The best hero comes as an object with its value inside, the others may be a plain number.
    // What can't be read becomes -1 and is refused below.
    const int value = (told.is(Json::Object) ? told["value"] : told).integer(-1);
    if (!isKnown || value < 0) throw Refusal{0, "排行数据格式错误"};
    // Must come before the insert: otherwise a value of the new week would replace the one that
    // last week's letters are based on.
    settleBoards();
    Json hero;
    if (isHero)
        for (const char* part : {"role1", "role2", "role3"}) hero[part] = told[part].text("0");
    // The latest value counts, even if it is lower than the one before.
    database().run("INSERT OR REPLACE INTO board_values VALUES (?, ?, ?, ?, ?)", uid, board, value,
                   isHero ? hero.write() : std::string(), weekOf(serverTime()));
    return accepted();
}

DateTime beginOfWeek(int64_t week) { return DateTime(week * TimeSpan::ofDays(7).ticks); }

// The rich ones hold more, and spend it all week long.
int valueOf(const Rival& rival, int board, DateTime now) {
    const int64_t today = dayOf(now), week = weekOf(now);
    const TimeSpan since = now - beginOfWeek(week);
    // Grows with the square of the place: 200 at place 10, 500 at place 20.
    const int wealth = 100 + rival.place * rival.place;
    switch (board) {
        case kDiamonds: return wealth * (60 + luckOf(rival.uid, today, 80)) / 100;
        // With a wealth of 200 and a luck of 30 it comes to 100 by the end of the week, and to 50
        // after three and a half days.
        case kSpent: return int(wealth * (20 + luckOf(rival.uid, week, 100)) / 100 * since.totalDays() / 7);
        case kPower: return rival.lineUp["p"].integer();
        // Only the best hero gets here, as rankingOn has already answered for the arena and the
        // honour battle.
        default: return rival.best["value"].integer();
    }
}

Ranking rankingOn(int board, DateTime now = serverTime()) {
    // These two boards keep their own results and take no notice of `now`.
    if (board == kArena) return arenaRanking();
    if (board == kHonour) return weekendRanking();
    std::vector<Ranked> all;
    for (const Rival& rival : rivals())
        if (const int value = valueOf(rival, board, now); value > 0) all.push_back({rival.uid, value});
    // What was spent counts only from the week of `now` on; for the other boards week 0 lets
    // values of any age in.
    return Ranking("SELECT uid, value, rowid AS turn FROM board_values WHERE board = ? AND week >= ? AND value > 0",
                   {board, board == kSpent ? weekOf(now) : 0}, all);
}

Json bestHeroOf(int64_t uid) {
    if (const Rival* rival = findRival(uid)) return rival->best;
    const auto row = database().run("SELECT hero FROM board_values WHERE uid = ? AND board = ?", uid, int(kBestHero));
    return row.empty() ? Json() : Json::parse(row[0][0]);
}

Json show(int64_t uid, int board) {
    if (board < kDiamonds || board > kBestHero) throw Refusal{0, "没有这个排行榜"};
    const Ranking all = rankingOn(board);
    auto row = [&](int64_t who, Ranking::Place place, Json into = {}) {
        ArenaStanding player = standingOf(who);
        // The standing gives the rest of the row, but its arena score makes way for the value on
        // this board.
        player.score = place.value;
        return describe(player, place.rank, std::move(into));
    };
    Json data;
    data["type"] = board;
    data["list"] = data["role_info"] = Json::list();
    // Looked up by itself, since the player may stand below the fifty that are listed.
    data["my_info"] = row(uid, all.placeOf(uid));
    int rank = 0;
    for (const Ranked& one : all.best(kListed)) {
        const Slot slot = board == kHonour ? Slot::Honour : Slot::Arena;
        data["list"].add(row(one.uid, {++rank, one.value}, introduce(one.uid, slot)));
        // Added in step with the list, so the same index belongs to the same player. On other
        // boards it stays empty.
        if (board == kBestHero) data["role_info"].add(bestHeroOf(one.uid));
    }
    data["count"] = all.count();
    return accepted(data);
}

// A board that is no number becomes 0, which both functions refuse.
const BridgeClass sdk(
    kSdkClass,
    {
        forFacade("setAllRanksT",
                  [](std::string board, std::string value) { return keep(player(), readInt(board, 0), value); }),
        forFacade("getAllRanksT", [](std::string board) { return show(player(), readInt(board, 0)); }),
    });
}

// Whoever asks first after a week's end has the letters of that week written, before anything new is counted.
void settleBoards() {
    constexpr struct {
        Board board;
        const char* name;
    } kSettled[]{{kDiamonds, "钻石榜"},
                 {kSpent, "周消耗榜"},
                 {kHonour, "荣誉之战榜"},
                 {kPower, "战力榜"},
                 {kBestHero, "最强英雄榜"}};
    const int64_t week = weekOf(serverTime());
    const auto known = database().run("SELECT week FROM board_weeks");
    if (!known.empty() && readInt64(known[0][0], 0) == week) return;
    database().run("DELETE FROM board_weeks");
    database().run("INSERT INTO board_weeks VALUES (?)", week);
    // The very first call has no week to settle, and a clock that went back must not send letters
    // again. After a gap of several weeks only the last one is settled.
    if (known.empty() || readInt64(known[0][0], 0) > week) return;

    std::map<int64_t, std::pair<std::string, int>> places;  // what each player is told, and his diamonds
    for (auto& [board, name] : kSettled) {
        int rank = 0;
        // One second before this week began still lies in the old one, so spending is taken from
        // that week and the rivals stand as they did at its end.
        for (const Ranked& one : rankingOn(board, beginOfWeek(week) - TimeSpan::ofSeconds(1)).best(kListed)) {
            rank++;
            // Rivals get no letter but keep their rank, so the letter names the same place as the
            // board did.
            if (findRival(one.uid)) continue;
            auto& [text, diamonds] = places[one.uid];
            text += fillIn("{0}：第{1}名\n", name, rank);
            // First place brings 50, second to tenth 30, the rest 10. They add up over the boards:
            // first on one and seventh on another makes 80.
            diamonds += rank == 1 ? 50 : rank <= 10 ? 30 : 10;
        }
    }
    // One letter for each player, with all his boards in it and the sum of his diamonds.
    for (auto& [uid, told] : places)
        sendMail(
            uid, "排行榜每周结算",
            "上周的榜单已经封存，你的名字就在上面：\n" + told.first + "附上一点奖励，下周也要加油！\n—— 星甲纪录馆",
            fillIn("1_1_{0}", told.second));
}
