// Names and texts that players write, and the review that a new nickname or the name of a guild waits for.
#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/guild_book.h"
#include "publisher/offers.h"
#include "publisher/server.h"

namespace {
// One name of each kind can wait for its player: a newer one takes its place. One without a date is settled.
const Table reviews("reviews", "uid INTEGER, type INTEGER, content TEXT, date TEXT, PRIMARY KEY (uid, type)");
enum NameType { kNickname = 1, kGuildName };
enum Verdict { kPassed, kRejected, kUnderReview };
constexpr double kReviewSeconds = 20;

Verdict verdictOn(const std::string& content, const std::string& date) {
    TimeSpan waited = serverTime() - DateTime::parse(date).value_or(DateTime());
    if (waited >= TimeSpan() && waited < TimeSpan::ofSeconds(kReviewSeconds)) return kUnderReview;
    return isForbidden(content) ? kRejected : kPassed;
}

Json submit(int type, const std::string& name, int guild) {
    int64_t uid = player();
    if (trim(name).empty()) throw Refusal{0, "名称不能为空"};
    if (type == kGuildName && askingMember(guild).post != kPresident) throw Refusal{0, "只有会长可以修改公会名"};
    if (type != kNickname && type != kGuildName) throw Refusal{0, "没有这种名称"};
    if (characterCount(name) > kLongestName) throw Refusal{0, fillIn("名称最多{0}个字", kLongestName)};
    // Handed in again, as the answer was lost: the review goes on, or its verdict still waits to be acknowledged.
    if (!database()
             .run("SELECT 1 FROM reviews WHERE uid = ? AND type = ? AND content = ? AND date <> ''", uid, type, name)
             .empty())
        return accepted();
    database().run("INSERT OR REPLACE INTO reviews VALUES (?, ?, ?, ?)", uid, type, name, serverTime().text());
    return accepted();
}

// A guild bears its new name from the moment on at which its president hears that it has passed.
Json results() {
    const int64_t uid = player();
    Json list = Json::list();
    for (auto& row : database().run("SELECT type, content, date FROM reviews WHERE uid = ? AND date <> ''", uid)) {
        const Verdict verdict = verdictOn(row[1], row[2]);
        const int type = readInt(row[0], 0);
        Json item;
        item["content"] = row[1];
        item["is_sensitivity"] = int(verdict);
        item["msg"] = "";
        item["type"] = type;
        item["receipt"] = row[2] + " " + row[1];
        if (type == kGuildName && verdict == kPassed) item["game_res"]["status"] = nameGuildOf(uid, row[1]);
        list.add(item);
    }
    return accepted(list);
}

// The verdict is in the player's save; from now on a name that passed is his. He asks again until he hears so.
Json settle(const std::string& content) {
    int64_t uid = player();
    auto found = database().run("SELECT type, date FROM reviews WHERE uid = ? AND content = ?", uid, content);
    if (found.empty() || found[0][1].empty()) return accepted();
    Verdict verdict = verdictOn(content, found[0][1]);
    if (verdict == kUnderReview) throw Refusal{0, "审核中"};
    if (verdict == kPassed && readInt(found[0][0], 0) == kNickname) setNickname(uid, content);
    database().run("UPDATE reviews SET date = '' WHERE uid = ? AND type = ?", uid, found[0][0]);
    return accepted();
}

Json rename(const std::string& nickname) {
    int64_t uid = player();
    if (trim(nickname).empty() || isForbidden(nickname)) throw Refusal{0, "用户名带有敏感词"};
    if (characterCount(nickname) > kLongestName) throw Refusal{0, fillIn("名称最多{0}个字", kLongestName)};
    setNickname(uid, nickname);
    Json reply = accepted();
    reply["nickname"] = nickname;
    return reply;
}

Json check(const std::string& text) {
    if (isForbidden(text)) throw Refusal{0, "内容带有敏感词"};
    return accepted();
}

const BridgeClass sdk(kSdkClass,
                      {
                          // The phone number is of no use here and isn't kept
                          forFacade("updateUserT", [](std::string nickname, std::string) { return rename(nickname); }),
                          forObject("checkInvalidContentT", check),
                      });
const BridgeClass review("com.kalv.sdk.sensitivity.SensitivityAPI",
                         {
                             forObject("modifyNickName", [](std::string name) { return submit(kNickname, name, 0); }),
                             forObject("uploadSensitivity",
                                       [](std::string type, std::string name, std::string more) {
                                           return submit(readInt(type, 0), name,
                                                         Json::parse(more)["alliance_id"].integer());
                                       }),
                             forObject("getSensitivityResult", results),
                             forObject("delSensitivity", settle),
                         });
}

void forgetGuildName(int64_t president) {
    database().run("DELETE FROM reviews WHERE uid = ? AND type = ?", president, int(kGuildName));
}
