/*
 * Asks the platform for the two login steps and turns its JSON replies into typed results. Both
 * logins wrap the caller's callback with readingWith, which parses the text, takes status and
 * message from the top level and leaves the rest to the reader of that call. An answer that is
 * empty or no JSON object ends there with a negative code and no result. Nothing is kept between
 * the calls, so the caller carries the server id from the first to the second.
 */
#include "game/sdk/account_api.h"

#include "engine/base/device.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/sdk/qandroid.h"
#include "game/sdk/test_helper.h"

static constexpr int kBlocked = 1001;
static constexpr QAndroid kAccounts{.classPath = "com/kalv/gamecenter/sdk/p62048/GameAPI",
                                    .editorType = "QSDK_Account"};

static std::optional<GameServeritem> readServer(const Json& server) {
    if (!server.is(Json::Object)) return {};
    return GameServeritem{server["id"].integer(), server["name"].text(), server["status"].integer()};
}

GamePlatLoginResult GamePlatLoginResult::Parse(int status, const std::string& msg, const Json& json) {
    GamePlatLoginResult result{.status = status};
    if (status == kBlocked) {
        // The blocked player stands behind the first colon: "blocked: 42" splits into "blocked"
        // and " 42", which is trimmed to "42".
        auto parts = split(msg, ":");
        if (parts.size() > 1) result.black_uid = trim(parts[1]);
        else logDebug("no player is named as blocked: " + msg);
    }
    for (auto [account, value] : json["map"].members()) result.userAccountMap[account] = value.text();
    for (auto& entry : json["servers"].items())
        if (auto server = readServer(entry)) result.servers.push_back(*server);
    auto last = readServer(json["last_login_server"]);
    // An id of 0 or less counts as no last server, so lastLoginServer stays empty.
    if (last && last->id > 0) result.lastLoginServer = last;
    return result;
}

GameServerLoginResult GameServerLoginResult::Parse(const Json& user) {
    const Json& archive = user["archive"];
    // Without an archive object the time is ""; an object that lacks its time gives "0", so the
    // two cases stay apart.
    return {.uid = user["uid"].text(),
            .nickname = user["nickname"].text(),
            .regTime = user["regTime"].integer64(),
            .archiveTime = archive.is(Json::Object) ? archive["time"].text("0") : "",
            .serverTime = user["time"].integer64()};
}

// `read` makes a result of the whole reply, or none.
template <class Result>
static Action<std::string> readingWith(std::optional<Result> (*read)(int status, const std::string& msg, const Json&),
                                       Action<int, std::string, std::optional<Result>> callback) {
    // Reader and callback are captured by value, since the answer may come after the caller has
    // returned.
    return Action<std::string>([=](const std::string& text) {
        if (text.empty()) return callback(AccountAPI::kNoAnswer, "服务器获取数据失败", {});
        const Json reply = Json::parse(text);
        if (!reply.is(Json::Object)) return callback(AccountAPI::kUnreadable, "服务器数据解析失败", {});
        int status = reply["status"].integer();
        std::string msg = reply["msg"].text("0");
        callback(status, msg, read(status, msg, reply));
    });
}

void AccountAPI::doGameLogin(Action<int, std::string, std::optional<GamePlatLoginResult>> callback) {
    auto read = [](int status, const std::string& msg, const Json& reply) {
        // Makes a result whatever the status is, as a blocked login needs its black_uid. The
        // caller has to look at the status, not just for a result.
        return std::optional(GamePlatLoginResult::Parse(status, msg, reply["data"]));
    };
    kAccounts.tryCallMethod("doGameLogin", readingWith<GamePlatLoginResult>(read, callback));
}

void AccountAPI::doGameServerLogin(const std::string& serverId, const std::string& guid,
                                   Action<int, std::string, std::optional<GameServerLoginResult>> callback) {
    auto read = [](int, const std::string&, const Json& reply) {
        std::optional<GameServerLoginResult> result;
        const Json& user = reply["data"]["user"];
        if (!user.is(Json::Object)) return result;
        result = GameServerLoginResult::Parse(user);
        // The flag stands at the top of the reply, outside the user object that Parse gets, so it
        // is added here.
        result->isGuestBindMode = reply["guest_bind"].integer() == 1;
        return result;
    };
    kAccounts.tryCallMethod("doGameServerLogin", readingWith<GameServerLoginResult>(read, callback), {serverId, guid});
}

void AccountAPI::switchAccount(const std::string& accountName, const std::string& pwd) {
    if (Device::isEditor()) TestHelper::invoke("QPCEditor", kAccounts.editorType, "switchAccount", {accountName, pwd});
}
