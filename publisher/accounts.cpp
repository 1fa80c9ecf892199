#include "publisher/accounts.h"

#include <filesystem>

#include "engine/base/bridge.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/options.h"
#include "engine/base/settings_file.h"
#include "engine/base/text.h"
#include "publisher/parameters.h"
#include "publisher/server.h"

namespace {
const Option accountOption("account", "NAME", "log in with this account; it is created when it is new");

// Numbers of sessions rise over all accounts, so that the highest one tells who logged in last.
const Table accounts("accounts",
                     "uid INTEGER PRIMARY KEY AUTOINCREMENT, name TEXT NOT NULL UNIQUE, nickname TEXT NOT NULL, "
                     "created TEXT NOT NULL, session INTEGER NOT NULL DEFAULT 0");
// Which accounts a phone knows, and when it logged in to them last.
const Table logins("logins", "phone TEXT, uid INTEGER, session INTEGER NOT NULL, PRIMARY KEY (phone, uid)");
// Who wants his account closed. That is done by hand, after a time in which he can think better of it.
const Table farewells("farewells", "uid INTEGER PRIMARY KEY, asked TEXT NOT NULL");
// The same once more, by name, as the saves on this device bear the numbers
constexpr const char* kDirectory = "publisher-accounts";
constexpr const char* kLast = " ";  // no account is called so: who logged in last on the phone that keeps it
constexpr int64_t kFirstUid = 10000001, kUidsBetweenLosses = 100000;
constexpr int kGuestLogin = 1;
constexpr int kNoRoom = -28;  // a status

std::string directoryFile() { return databaseState().folder + "/" + kDirectory; }

SettingsFile readDirectory() {
    SettingsFile uids = openSettings(directoryFile() + ".xml");
    if (!uids.lines.empty() || !std::filesystem::exists(directoryFile())) return uids;
    for (const std::string& line : splitNonEmpty(readFile(directoryFile()), "\n"))  // as it was written at first
        if (const size_t blank = line.find(' '); blank != line.npos && readInt64(line.substr(0, blank)))
            uids.set(unescapeUrl(line.substr(blank + 1)), line.substr(0, blank));
    return uids;
}

// The SDK's login screen: the account that the option names, or else the last one of this phone, or else a first one.
std::string chooseName() {
    std::string name = trim(accountOption.text());
    if (!name.empty()) return name;
    auto last = database().run(
        "SELECT name FROM accounts JOIN logins USING (uid) WHERE phone = ? AND name <> '' "
        "AND name NOT LIKE ' %' ORDER BY logins.session DESC LIMIT 1",
        databaseState().phone);
    if (!last.empty()) return last[0][0];
    const std::string lost = databaseState().phone.empty() ? readDirectory().text(kLast) : "";
    return lost.empty() ? freeName(database(), "玩家") : lost;
}

void updateDirectory(const std::string& last) {
    SettingsFile uids = readDirectory();
    for (auto& row : database().run("SELECT name, uid FROM accounts WHERE name <> '' AND name NOT LIKE ' %'"))
        uids.set(row[0], row[1]);
    if (!last.empty() && databaseState().phone.empty()) uids.set(kLast, last);
    const std::string file = directoryFile() + ".xml", text = settingsText(uids.lines);
    for (const std::string& one : {file, earlierSettings(file)})
        if (!std::filesystem::exists(one) || readFile(one) != text) replaceFile(one, text);
}

// Where the database was lost, an account gets the number that it had, and nobody else does.
int64_t numberFor(const std::string& name) {
    const auto isFree = [](int64_t uid) { return database().run("SELECT 1 FROM accounts WHERE uid = ?", uid).empty(); };
    int64_t next = nextNumber(database());
    for (auto& [known, value] : readDirectory().values) {
        const std::string* text = std::get_if<std::string>(&value);
        const int64_t uid = text ? readInt64(*text).value_or(0) : 0;
        if (known == name && uid > 0 && isFree(uid)) {
            logError("the publisher has lost the account " + name + ": it begins anew with what this device has of it");
            return uid;
        }
        next = std::max(next, uid + 1);
    }
    return next;
}

int64_t findOrCreate(const std::string& name) {
    auto known = database().run("SELECT uid FROM accounts WHERE name = ?", name);
    if (!known.empty()) return parseInt64(known[0][0]);
    const bool isGuest = name == databaseState().phone;
    if (!isGuest && databaseState().isTemporary) throw Refusal{kNoRoom, "磁盘无法写入，账号暂时不能登录"};
    int64_t uid = numberFor(name);
    std::string nickname = (isGuest ? "游客" : "玩家") + std::to_string(uid);
    database().run("INSERT INTO accounts (uid, name, nickname, created) VALUES (?, ?, ?, ?)", uid, name, nickname,
                   serverTime().text());
    database().run("INSERT OR REPLACE INTO logins VALUES (?, ?, 0)", databaseState().phone, uid);
    return uid;
}

Json logIn(int kind) {
    // Accounts from before there were several phones are those of the phone whose folder this is.
    database().run(
        "INSERT INTO logins SELECT '', uid, session FROM accounts WHERE uid NOT IN (SELECT uid FROM logins)");
    const std::string& phone = databaseState().phone;
    const std::string name = kind == kGuestLogin ? phone : chooseName();
    int64_t uid = findOrCreate(name);
    database().run("UPDATE accounts SET session = (SELECT max(session) + 1 FROM accounts) WHERE uid = ?", uid);
    int64_t session = parseInt64(database().run("SELECT session FROM accounts WHERE uid = ?", uid).at(0)[0]);
    database().run("INSERT OR REPLACE INTO logins VALUES (?, ?, ?)", phone, uid, session);
    login() = {uid, session};
    if (!databaseState().isTemporary) updateDirectory(kind == kGuestLogin ? "" : name);
    return accepted();
}

Json accountOf(int64_t uid) {
    auto row = database().run("SELECT name, nickname FROM accounts WHERE uid = ?", uid).at(0);
    Json account;
    account["uid"] = std::to_string(uid);
    account["nickname"] = row[1];
    account["userType"] = row[0] == databaseState().phone ? 1 : 2;
    account["is_black"] = parameter("is_black");
    account["changed"] = 0;
    return account;
}

Json closeAccount() {
    database().run("INSERT OR IGNORE INTO farewells VALUES (?, ?)", player(), serverTime().text());
    return accepted();
}

const AtOnce account([] { return login().uid ? accountOf(login().uid).write() : ""; });
const AtOnce uid([] { return login().uid ? std::to_string(login().uid) : ""; });
const AtOnce nickname([] { return nicknameOf(login().uid); });

// The platform's own login, in two steps: the account first, then the one game server that there is.
const BridgeClass platform("com.kalv.gamecenter.sdk.acc.AccInterface",
                           {
                               forObject("doPlatLogin", logIn),
                               forObject("doAutoPlatLogin", logIn),
                               {"doGameServerLogin",
                                [](std::string, std::string, std::string object) {
                                    request("doGameServerLogin", {.object = object, .form = AnswerForm::JsonOrStatus},
                                            [] { return accountOf(player()); });
                                }},
                           });

const BridgeClass sdk(kSdkClass, {
                                     {"initAPIT", [](std::string, int, std::string) { startSdk(); }},
                                     {"doInit",
                                      [](int kind, std::string object) {
                                          request("doInit", {.object = object, .form = AnswerForm::Status}, logIn,
                                                  kind);
                                      }},
                                     {"loginUI",
                                      [](std::string object) {
                                          request("loginUI", {.object = object, .form = AnswerForm::Status}, logIn, 0);
                                      }},
                                     forListener("AccountLogout", closeAccount),
                                     {"getAccount", account},
                                     {"getUid", uid},
                                     {"getNickNameT", nickname},
                                 });
}

int64_t player() {
    if (!login().uid) throw Refusal{0, "请先登录"};
    auto row = database().run("SELECT session FROM accounts WHERE uid = ?", login().uid);
    if (row.empty() || row[0][0] != std::to_string(login().session)) throw Refusal{2005, "账号已在其他设备登录"};
    return login().uid;
}

Login loginOf(int64_t uid) {
    const std::string number = std::to_string(uid);
    database().run("INSERT OR IGNORE INTO accounts (uid, name, nickname, created) VALUES (?, ?, ?, ?)", uid,
                   " " + number, "玩家" + number, serverTime().text());
    return {uid, parseInt64(database().run("SELECT session FROM accounts WHERE uid = ?", uid).at(0)[0])};
}

int64_t accountFor(int64_t uid) {
    bool isGuest =
        !database().run("SELECT 1 FROM accounts WHERE uid = ? AND name = ?", uid, databaseState().phone).empty();
    return isGuest ? findOrCreate(chooseName()) : uid;
}

std::string nicknameOf(int64_t uid) {
    auto row = database().run("SELECT nickname FROM accounts WHERE uid = ?", uid);
    return row.empty() ? "" : row[0][0];
}
std::string ownNickname() { return nickname(); }
void setNickname(int64_t uid, const std::string& nickname) {
    database().run("UPDATE accounts SET nickname = ? WHERE uid = ?", nickname, uid);
}

int64_t nextNumber(Database& database) {
    // Where the database was lost, saves on this device still bear the numbers of before: they aren't given again.
    int64_t first = kFirstUid + kUidsBetweenLosses * parseInt64(database.run("PRAGMA user_version")[0][0]);
    return parseInt64(database.run("SELECT max(?, ifnull(max(uid) + 1, 0)) FROM accounts", first)[0][0]);
}

std::string freeName(Database& database, const std::string& wanted) {
    std::string name = wanted;
    for (int i = 2; !database.run("SELECT 1 FROM accounts WHERE name = ?", name).empty(); i++)
        name = wanted + std::to_string(i);
    return name;
}
