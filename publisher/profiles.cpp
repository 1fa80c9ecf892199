// What players see of each other outside the arena: a card for each, and the likes that he was given.
#include "engine/base/numbers.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/guild_book.h"
#include "publisher/guild_folk.h"
#include "publisher/guild_life.h"
#include "publisher/line_ups.h"
#include "publisher/rivals.h"

namespace {
const Table likes("likes",
                  "giver INTEGER, receiver INTEGER, day INTEGER, times INTEGER, PRIMARY KEY (giver, receiver)");

int64_t knownPlayer(const std::string& uid) {
    const int64_t number = readInt64(uid, 0);
    if (!findFolk(number) && nicknameOf(number).empty()) throw Refusal{0, "找不到这位玩家"};
    return number;
}

int likesOf(int64_t uid) {
    const int given =
        readInt(database().run("SELECT ifnull(sum(times), 0) FROM likes WHERE receiver = ?", uid)[0][0], 0);
    return given + (findFolk(uid) ? luckOf(uid, 3, 60) : 0);
}

Json introduceTo(std::string asked) {
    player();
    const int64_t uid = knownPlayer(asked);
    const Folk* folk = findFolk(uid);
    const int64_t shown = folk ? folk->rival->uid : uid;
    const Json lineUp = introduce(shown)["pvp"];
    const auto member = membershipOf(uid);
    Json card;
    card["uid"] = asked;
    card["name"] = playerName(uid);
    card["icon"] = recordField(shown, RecordField::Icon);
    card["vipLevel"] = readInt(recordField(shown, RecordField::Vip), 0);
    card["fight"] = folk ? folk->power : powerOf(uid);
    card["allianceName"] = member ? guildAt(member->guild).name : "";
    card["rank"] = standingOf(uid).level;
    card["likeNum"] = likesOf(uid);
    for (const char* list : {"tids", "lvs", "sts"})
        card["atm"][list] = lineUp[list].exists() ? lineUp[list] : Json::list();
    return accepted(card);
}

Json like(std::string liked) {
    const int64_t uid = player(), other = knownPlayer(liked), today = dayOf(serverTime());
    const auto last = database().run("SELECT day FROM likes WHERE giver = ? AND receiver = ?", uid, other);
    if (!last.empty() && parseInt64(last[0][0]) == today) throw Refusal{0, "今天已经点过赞了"};
    database().run(
        "INSERT INTO likes VALUES (?, ?, ?, 1) ON CONFLICT DO UPDATE SET day = excluded.day, times = times + 1", uid,
        other, today);
    Json data;
    data["num"] = likesOf(other);
    return accepted(data);
}

Json nameChatServer() {
    player();
    Json data;
    data["serverId"] = 1;  // there is one
    return accepted(data);
}

const BridgeClass cards(kGuildClass, {
                                         guildOperation("queryRoleInfo", introduceTo),
                                         guildOperation("uploadLikeSomeoneEvent", like),
                                         guildOperation("queryChatServerId", nameChatServer),
                                     });
}
