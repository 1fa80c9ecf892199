// What the game reports of its players: one JSON object a line in publisher-log.jsonl, in the player's folder.
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/base/bridge.h"
#include "engine/base/device.h"
#include "engine/base/log.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "publisher/server.h"

namespace {
constexpr off_t kLongestFile = 1 << 20;  // then a new one begins, and the last one is kept

// initLogT empties it, the setters fill it and sendLogT writes it. Sending doesn't empty it, so
// without another initLogT the next record begins with the old fields.
Json open;  // the record that the game is filling in

// The words may stand anywhere in the name and in any case: "accessToken" and "PASSWORD_2" both
// count.
bool isSecret(const std::string& name) {
    std::string lower = lowerCase(name);
    for (const char* word : {"token", "password", "secret"})
        if (lower.find(word) != lower.npos) return true;
    return false;
}
// Builds a new object member by member and goes down into objects within it: {"user": {"token":
// "x", "level": 3}} becomes {"user": {"level": 3}}. An object that loses all its members stays as
// {}.
Json withoutSecrets(const Json& record) {
    Json safe = Json::object();
    for (auto [name, value] : record.members())
        if (!isSecret(name)) safe[name] = value.is(Json::Object) ? withoutSecrets(value) : value;
    return safe;
}

void append(const std::string& kind, const Json& fields) {
    Json record;
    record["time"] = serverTime().text();
    record["uid"] = login().uid;
    record["log"] = kind;
    record["fields"] = fields;
    std::string line = record.write() + "\n", path = userPath("publisher-log.jsonl");

    struct stat facts;
    // The size is looked at before the new line goes in, so a file may pass 1,048,576 bytes by one
    // record. rename replaces an older ".old", so no more than two files are kept.
    if (stat(path.c_str(), &facts) == 0 && facts.st_size > kLongestFile) rename(path.c_str(), (path + ".old").c_str());
    // O_CREAT begins the new file after a rename, O_APPEND puts the line at the end, and 0600 lets
    // only the file's owner read it.
    int file = ::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    // A line goes out in a single write. If only part of it gets written, that counts as a failure
    // too: it is warned of and not tried again.
    if (file < 0 || ::write(file, line.data(), line.size()) != ssize_t(line.size()))
        logWarning("the publisher's log can't be written: " + path);
    if (file >= 0) ::close(file);
}
// Every report comes through here, and those made offline are dropped, not saved for later. The
// copy is made at once, so that setters which change the open record before append has its turn
// don't alter this one.
void write(const std::string& kind, const Json& fields) {
    if (Device::isOnline()) inTurn(append, kind, withoutSecrets(fields));
}

std::vector<BridgeOperation> recordOperations() {
    std::vector<BridgeOperation> all = {
        {"initLogT", [](int) { open = Json::object(); }},
        {"sendLogT", [](int kind, std::string) { write(std::to_string(kind), open); }},
    };
    for (std::string field : {"setDeathScore",
                              "setDeathDistance",
                              "setDeathRoadName",
                              "setDeathRevieveCount",
                              "setDeathCoinCollection",
                              "setDeathGameTime",
                              "setDeathResult",
                              "setDeathItemCosts",
                              "setDeathDiamondNum",
                              "setDeathItems",
                              "setDeathPath",
                              "setConsumeHeroId",
                              "setConsumeCardNum",
                              "setConsumeItemId",
                              "setConsumeDistance",
                              "setConsumeDiamondNum",
                              "setConsumePath",
                              "setConsumeMaxLevel",
                              "setPageType",
                              "setPageFrom",
                              "setPageTo",
                              "setPageRemark",
                              "setOutPutType",
                              "setOutPutItems",
                              "setOutPutParam",
                              "setOutPutParam2"}) {
        // Dropping "set" gives the key: "setDeathScore" fills "DeathScore".
        std::string name = field.substr(3);
        // Three operations share a name and differ in the argument's type, so that a number stays
        // a number in the log and a text a text. The name is captured by copy, as the loop's own
        // is gone by the time the game calls.
        all.emplace_back(field, [=](std::string value) { open[name] = value; });
        all.emplace_back(field, [=](int value) { open[name] = value; });
        all.emplace_back(field, [=](float value) { open[name] = value; });
    }
    return all;
}
const BridgeClass records("com.kalv.gamecenter.sdk.offline.api.LogAPI", recordOperations());

const BridgeClass events("com.kalv.sdk.applog.AppLog", {
                                                           {"reportGameLog",
                                                            [](std::string name, std::string action) {
                                                                Json fields = Json::parse(action);
                                                                // Anything but an object, such as the list "[1,2]",
                                                                // is kept as text under "action", so that the fields
                                                                // are an object either way.
                                                                if (!fields.is(Json::Object))
                                                                    fields = Json(), fields["action"] = action;
                                                                write(name, fields);
                                                            }},
                                                       });
const BridgeClass films("com.games.wmrt.sdks.AdAPIV2",
                        {
                            {"sendQTMLog",
                             [](std::string network, int kind, int place, std::string news, std::string unit) {
                                 Json fields;
                                 fields["network"] = network, fields["kind"] = kind, fields["place"] = place,
                                 fields["news"] = news, fields["unit"] = unit;
                                 write("film", fields);
                             }},
                            {"sendStatsLog",
                             [](std::string name, std::string action) {
                                 Json fields;
                                 fields["name"] = name, fields["action"] = action;
                                 write("films", fields);
                             }},
                            {"sendSocialLog", [](std::string, std::string) {}},  // the same for another network
                        });
// For the score and the partner's task the game sends JSON, which is parsed into the fields. The
// other two are put together from plain arguments.
const BridgeClass suggestions(
    kSdkClass, {
                   {"submitComments",
                    [](std::string text) {
                        Json fields;
                        fields["text"] = text;
                        write("suggestion", fields);
                    }},
                   {"uploadGameUserDataT",
                    [](std::string player, std::string zone, std::string zoneName, std::string name) {
                        Json fields;
                        fields["player"] = player, fields["zone"] = zone, fields["zoneName"] = zoneName,
                        fields["name"] = name;
                        write("partner's player", fields);
                    }},
                   {"addRankDataT", [](std::string score, std::string) { write("score", Json::parse(score)); }},
                   {"uploadGameDataT", [](std::string progress) { write("partner's task", Json::parse(progress)); }},
               });
}
