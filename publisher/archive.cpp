// The server's copy of each player's save: texts and line-ups by slot.
#include "engine/base/bridge.h"
#include "engine/base/cipher.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/server.h"

namespace {
const Table archives("archives", "uid INTEGER, slot TEXT, value TEXT NOT NULL, PRIMARY KEY (uid, slot)");  // JSON
// Of each value, so that damage to the file isn't taken for his save. Old values get one when they are first read.
const Table sums("archive_sums", "uid INTEGER, slot TEXT, sum TEXT NOT NULL, PRIMARY KEY (uid, slot)");

// Slots that aren't named stay as they are.
Json keep(const std::string& text) {
    int64_t uid = player();
    Json slots = Json::parse(text);
    if (!slots.is(Json::Object)) throw Refusal{0, "存档格式错误"};
    for (auto [slot, value] : slots.members()) {
        const std::string text = value.write();
        database().run("INSERT OR REPLACE INTO archives VALUES (?, ?, ?)", uid, slot, text);
        database().run("INSERT OR REPLACE INTO archive_sums VALUES (?, ?, ?)", uid, slot, md5(text));
    }
    return accepted();
}

// What is no JSON any more has lost its end: the rest is a text like others.
Json readValue(const std::string& text) {
    const Json value = Json::parse(text);
    return value.exists() ? value : Json(trim(text, "\""));
}

Json give(const std::string& wanted) {
    int64_t uid = player();
    Json slots = Json::object(), damaged;
    for (const std::string& slot : splitNonEmpty(wanted, "|")) {
        std::string text;
        for (auto& row : database().run("SELECT value FROM archives WHERE uid = ? AND slot = ?", uid, slot)) {
            slots[slot] = readValue(text = row[0]);
            database().run("INSERT OR IGNORE INTO archive_sums VALUES (?, ?, ?)", uid, slot, md5(text));
        }
        for (auto& row : database().run("SELECT sum FROM archive_sums WHERE uid = ? AND slot = ?", uid, slot))
            if (row[0] != md5(text)) damaged.add(slot);
    }
    Json reply = accepted(slots);
    if (damaged.exists()) reply["damaged"] = damaged;
    return reply;
}

Json reset() {
    for (const char* all : {"DELETE FROM archives WHERE uid = ?", "DELETE FROM archive_sums WHERE uid = ?"})
        database().run(all, player());
    return accepted();
}

const BridgeClass sdk(kSdkClass, {
                                     forFacade("gameArchiveT", keep),
                                     forFacade("getgameArchiveT", give),
                                     forObject("resetgameArchiveT", reset),
                                 });
}
