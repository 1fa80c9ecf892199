/*
 * Shows accounts and rivals through one set of functions. lineUpOf, recordOf and heroOf ask
 * findRival first and turn to the archives table only for somebody who isn't a rival, so teamOf
 * and the power functions needn't tell the two apart. Nothing is cached here.
 */
#include "publisher/line_ups.h"

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/rivals.h"
#include "publisher/server.h"

namespace {
Json archived(int64_t uid, const std::string& slot) {
    auto row = database().run("SELECT value FROM archives WHERE uid = ? AND slot = ?", uid, slot);
    return row.empty() ? Json() : Json::parse(row[0][0]);
}
Json lineUpOf(int64_t uid, Slot slot) {
    const Rival* rival = findRival(uid);
    return rival ? rival->lineUp : archived(uid, std::to_string(int(slot)));
}
std::string recordOf(int64_t uid) {
    if (const Rival* rival = findRival(uid)) return rival->player;
    const std::string record = archived(uid, "1").text();
    // Split at the plus signs, the default gives a name, an empty icon, level 1 at index 5, and 0
    // for Vip and Power at 6 and 9.
    return record.empty() ? nicknameOf(uid) + "++0+1+1+1+0+0+0+0" : record;  // of somebody who has just begun
}
std::string heroOf(int64_t uid, const std::string& id) {
    const Rival* rival = findRival(uid);
    return (rival ? rival->heroes[id] : archived(uid, id)).text();
}
}

std::string recordField(int64_t uid, RecordField field) {
    const auto record = split(recordOf(uid), "+");
    return size_t(field) < record.size() ? record[size_t(field)] : "";
}

Json introduce(int64_t uid, Slot slot) {
    const Rival* rival = findRival(uid);
    Json player;
    player["uid"] = std::to_string(uid);
    player["nickname"] = rival ? rival->nickname : nicknameOf(uid);
    player["base"] = recordOf(uid);
    Json lineUp = lineUpOf(uid, slot);
    if (lineUp.exists()) player["pvp"] = std::move(lineUp);
    return player;
}

Json teamOf(int64_t uid, Slot slot) {
    Json team, lineUp = lineUpOf(uid, slot);
    for (const char* list : {"ids", "tids", "lvs", "sts"})
        if (lineUp[list].size() != 3) return {};
    for (const Json& id : lineUp["ids"].items()) {
        std::string hero = heroOf(uid, id.text());
        // The underscore matters: id 12 accepts "12_..." but not "123_...".
        if (!hero.starts_with(id.text() + "_")) return {};  // an empty place, or a damaged one
        team["role_data"][id.text()] = std::move(hero);
    }
    // Members go by id, so a line-up that names one hero twice has only two here and is refused.
    if (team["role_data"].size() != 3) return {};
    team[std::to_string(int(slot))] = std::move(lineUp);
    team["user"] = recordOf(uid);
    return team;
}

std::vector<int64_t> firstWhole(size_t wanted, Slot slot,
                                const std::function<std::vector<Database::Row>(int most, int from)>& query) {
    std::vector<int64_t> found;
    // Each round starts after the rows already seen and asks for eight times as many: with 10
    // wanted, 20 rows from 0, then 160 from 20, then 1280 from 180. A round that brings fewer rows
    // than asked for is the last.
    for (int from = 0, most = 2 * int(wanted);; from += most, most *= 8) {
        const auto rows = query(most, from);
        for (auto& row : rows) {
            if (found.size() == wanted) return found;
            if (const int64_t uid = parseInt64(row[0]); teamOf(uid, slot).exists()) found.push_back(uid);
        }
        if (int(rows.size()) < most) return found;
    }
}

int powerOf(int64_t uid) { return readInt(recordField(uid, RecordField::Power), 0); }
int powerOf(int64_t uid, Slot slot) { return lineUpOf(uid, slot)["p"].integer(); }
