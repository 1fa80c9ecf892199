// The server's copy of each player's save: texts and line-ups by slot.
#include "engine/base/bridge.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/server.h"

namespace {
const Table archives("archives", "uid INTEGER, slot TEXT, value TEXT NOT NULL, PRIMARY KEY (uid, slot)");  // JSON

// Slots that aren't named stay as they are.
Json keep(const std::string& text) {
    int64_t uid = player();
    Json slots = Json::parse(text);
    if (!slots.is(Json::Object)) throw Refusal{0, "存档格式错误"};
    for (auto [slot, value] : slots.members())
        database().run("INSERT OR REPLACE INTO archives VALUES (?, ?, ?)", uid, slot, value.write());
    return accepted();
}

Json give(const std::string& wanted) {
    int64_t uid = player();
    Json slots = Json::object();
    for (const std::string& slot : splitNonEmpty(wanted, "|"))
        for (auto& row : database().run("SELECT value FROM archives WHERE uid = ? AND slot = ?", uid, slot))
            slots[slot] = Json::parse(row[0]);
    return accepted(slots);
}

const BridgeClass sdk("com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                      {
                          {"gameArchiveT",
                           [](std::string slots, std::string operation) {
                               request("gameArchiveT", facade(operation), [&] { return keep(slots); });
                           }},
                          {"getgameArchiveT",
                           [](std::string slots, std::string operation) {
                               request("getgameArchiveT", facade(operation), [&] { return give(slots); });
                           }},
                          {"resetgameArchiveT",
                           [](std::string object) {
                               request("resetgameArchiveT", {object}, [] {
                                   database().run("DELETE FROM archives WHERE uid = ?", player());
                                   return accepted();
                               });
                           }},
                      });
}
