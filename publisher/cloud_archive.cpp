// The one whole copy of a player's settings file that an account can hold, to take it to another device. Each download
// has a key of its own, which serves once.
#include <fstream>
#include <random>

#include "engine/base/bridge.h"
#include "engine/base/files.h"
#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/server.h"

namespace {
// A uid has one account, but several uids can share the same account, which is how another device
// reaches the archive.
const Table owners("cloud_owners", "uid INTEGER PRIMARY KEY, account INTEGER NOT NULL");
// As account is unique, INSERT OR REPLACE removes the old row and adds a new one. That one has a
// higher id, which status() tells as the code, and no key yet, so a key given out before the
// upload no longer fits.
const Table archives("cloud_archives",
                     "id INTEGER PRIMARY KEY AUTOINCREMENT, account INTEGER NOT NULL UNIQUE, date TEXT, content TEXT, "
                     "key TEXT NOT NULL DEFAULT ''");

enum Refused { kNoArchive = -3, kNotBound = -400 };
enum Question { kForDownload = 0, kUploadTime = 1 };  // 2 asks for the code alone

// The account that the current player is bound to. Until bind() has run for him, status, upload,
// download and taken all end here with kNotBound.
int64_t account() {
    auto found = database().run("SELECT account FROM cloud_owners WHERE uid = ?", player());
    if (found.empty()) throw Refusal{kNotBound, "请先绑定账号"};
    return parseInt64(found[0][0]);
}

// With the name that the archive is found by on other devices: a guest has never typed it.
Json acceptedFor(int64_t owner, Json data = {}) {
    Json reply = accepted(data);
    reply["account"] = trim(database().run("SELECT name FROM accounts WHERE uid = ?", owner).at(0)[0]);
    return reply;
}

// Binding again replaces the former account of this uid; archives stay with the accounts they were
// stored under.
Json bind() {
    const int64_t uid = player(), owner = accountFor(uid);
    database().run("INSERT OR REPLACE INTO cloud_owners VALUES (?, ?)", uid, owner);
    return acceptedFor(owner);
}

// 32 digits of four random bits each make 128 bits.
std::string makeKey() {
    std::random_device chance;
    std::string key;
    while (key.size() < 32) key += "0123456789abcdef"[chance() % 16];
    return key;
}

// A missing archive is an answer only for kUploadTime, which then gets the time "0" and no code.
// The other questions are refused with kNoArchive.
Json status(int question) {
    int64_t owner = account();
    auto found = database().run("SELECT id, date FROM cloud_archives WHERE account = ?", owner);
    if (found.empty() && question != kUploadTime) throw Refusal{kNoArchive, "没有云存档"};
    Json data;
    if (!found.empty()) data["code"] = found[0][0];
    if (question == kForDownload) {
        std::string key = makeKey();
        // There is room for one key per account: asking again, even from another device, makes the
        // previous key useless.
        database().run("UPDATE cloud_archives SET key = ? WHERE account = ?", key, owner);
        data["secret_key"] = key;
    }
    Json reply = acceptedFor(owner, data);
    reply["upload_time"] = found.empty() ? "0" : found[0][1];
    return reply;
}

Json upload(const std::string& path) {
    int64_t owner = account();
    std::string content = readFile(path), date = serverTime().text();
    // Refused before the row is touched, so that an empty or unread file can't displace the copy
    // that is there.
    if (content.empty()) throw Refusal{0, "存档为空"};
    database().run("INSERT OR REPLACE INTO cloud_archives (account, date, content) VALUES (?, ?, ?)", owner, date,
                   content);
    Json reply = acceptedFor(owner);
    reply["upload_time"] = date;
    return reply;
}

// Looking up the key doesn't use it up. The game can download again with it until taken() is
// called, so a failure on the way doesn't cost the player his key.
Json download(const std::string& key) {
    auto found = database().run("SELECT content FROM cloud_archives WHERE account = ? AND key = ? AND key <> ''",
                                account(), key);
    if (found.empty()) throw Refusal{kNoArchive, "云存档不存在或者已被使用"};
    std::string path = userPath("cloud/downloaded");
    replaceFile(path, found[0][0]);
    Json reply = accepted();
    reply["path"] = path;
    reply["key"] = key;
    return reply;
}

Json taken(const std::string& key) {
    int64_t owner = account();
    if (database().run("SELECT 1 FROM cloud_archives WHERE account = ? AND key = ? AND key <> ''", owner, key).empty())
        throw Refusal{kNoArchive, "云存档不存在或者已被使用"};
    // Only the key goes. The content stays, and status() can give out a new key for the next
    // download.
    database().run("UPDATE cloud_archives SET key = '' WHERE account = ?", owner);
    return accepted();
}

// The game packs no fewer than two files.
std::string files() {
    std::string own = userPath("cloud/player.xml");
    // The stream is a temporary that closes at the end of this statement, so the file is written
    // out before its path is handed over. The nickname stands inside a quoted attribute and has to
    // be escaped.
    std::ofstream(own) << "<player nickname=\"" + escapeXml(ownNickname()) + "\"/>\n";  // needn't last
    Json all;
    all["game_archive"] = settings().file();
    all["sdk_player"] = own;
    return all.write();
}

// A download takes three calls in this order: status with kForDownload for a key, download with
// that key, and taken to end it. All of them need the binding first.
const BridgeClass sdk("com.kalv.gamecenter.sdk.p812.CloudArchiveAPI",
                      {
                          forListener("BdLoginCloudArchive", bind),
                          forListener("getClourArchiveStatus", status),
                          forListener("uploadCloudArchive", [](std::string path, int) { return upload(path); }),
                          forListener("downloadClourArchive", download),
                          forListener("notifyCloudArchiveResult", taken),
                          {"getGameArchivePath", [] { return settings().file(); }},
                          {"getGameArchivePathWithSDK", files},
                      });
}
