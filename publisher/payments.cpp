#include "publisher/payments.h"

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/server.h"

namespace {
// Who plays daily finds some 150 diamonds a day in his goals, gifts and sign-ins, and over a year about as many again
// in packs, levels of honour and first victories: 365 x 300 = 110,000. A fifth of that is 22,000; the highest level
// takes 20,000. Who spends 150 a day has 30 x 6 = 180 after a week, and the third level takes 168. Much can be found on
// the first day, so that what is above a day's most waits for the next ones: 365 x 60 = 21,900.
constexpr int64_t kDiamondsForOne = 5, kMostADay = 60;

const Table payments("payments",
                     "uid INTEGER PRIMARY KEY, total INTEGER NOT NULL, counted INTEGER NOT NULL, day TEXT NOT NULL, "
                     "today INTEGER NOT NULL");
struct Payments {
    int64_t total = 0, counted = 0;  // diamonds that are in the total
    std::string day;
    int64_t today = 0;
};

std::string saved(int64_t uid, const char* slot) {
    auto row = database().run("SELECT value FROM archives WHERE uid = ? AND slot = ?", uid, slot);
    return row.empty() ? "" : Json::parse(row[0][0]).text();
}

// The save tells what was ever spent: among its flags, as "gold_diamonds_plasma_honour". So each spend counts once,
// however often reports are lost or sent again.
std::optional<int64_t> spentBy(int64_t uid) {
    constexpr const char* kFlags = "30";
    constexpr std::string_view kSpent = "wb80z7e577dl=";
    const std::string flags = saved(uid, kFlags);
    if (flags.empty()) return {};
    for (auto& flag : split(flags, ";"))
        if (flag.starts_with(kSpent)) {
            auto totals = split(flag.substr(kSpent.size()), "_");
            return totals.size() > 1 ? readInt64(totals[1], 0) : 0;
        }
    return 0;
}

// Where the publisher's records were lost, the player's own still says what he had been told.
int64_t toldBefore(int64_t uid) {
    constexpr const char* kPlayer = "1";
    constexpr size_t kTotalPay = 7;
    auto player = split(saved(uid, kPlayer), "+");
    return player.size() > kTotalPay ? readInt64(player[kTotalPay], 0) : 0;
}

Payments paymentsOf(int64_t uid, int64_t spent) {
    auto row = database().run("SELECT total, counted, day, today FROM payments WHERE uid = ?", uid);
    if (!row.empty()) return {readInt64(row[0][0], 0), readInt64(row[0][1], 0), row[0][2], readInt64(row[0][3], 0)};
    const int64_t told = toldBefore(uid);
    return {told, std::min(spent, told * kDiamondsForOne)};
}
void keep(int64_t uid, const Payments& p) {
    database().run("INSERT OR REPLACE INTO payments VALUES (?, ?, ?, ?, ?)", uid, p.total, p.counted, p.day, p.today);
}

// For developers: as if he had paid so much in all.
void pay(int total) {
    const int64_t uid = login().uid;
    Payments p = paymentsOf(uid, 0);
    p.total = total;
    keep(uid, p);
}
const BridgeClass script("com.vantorix.publisher.Script", {
                                                              {"paid", [](int total) { inTurn(pay, total); }},
                                                          });
}

std::optional<int64_t> paidBy(int64_t uid) {
    const auto spent = spentBy(uid);
    const bool isKnown = !database().run("SELECT 1 FROM payments WHERE uid = ?", uid).empty();
    if (!spent && !isKnown) return {};
    Payments p = paymentsOf(uid, spent.value_or(0));
    if (const std::string day = serverTime().dayText(); p.day != day) p.day = day, p.today = 0;
    const int64_t more = std::min((spent.value_or(0) - p.counted) / kDiamondsForOne, kMostADay - p.today);
    if (more > 0) {
        p.counted += more * kDiamondsForOne;
        p.total += more;
        p.today += more;
    }
    if (more > 0 || !isKnown) keep(uid, p);
    return p.total;
}
