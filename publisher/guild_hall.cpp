// Who is in a guild's hall, and what is told there.
#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/accounts.h"
#include "publisher/guild_book.h"
#include "publisher/guild_folk.h"
#include "publisher/guild_life.h"
#include "publisher/line_ups.h"
#include "publisher/offers.h"

namespace {
Json come(int guild) {
    const DateTime now = serverTime();  // he may have left in this very second
    database().run("UPDATE guild_members SET came = ?1, seen = ?1, went = min(went, ?2) WHERE uid = ?3", now.text(),
                   (now - TimeSpan::ofSeconds(1)).text(), askingMember(guild).uid);
    return accepted();
}
Json go(int guild) {
    database().run("UPDATE guild_members SET went = ?1, seen = ?1 WHERE uid = ?2", serverTime().text(),
                   askingMember(guild).uid);
    return accepted();
}

// His hero: the middle one of his team, or else any that he has
int heroOf(int64_t uid) {
    if (const Folk* folk = findFolk(uid)) return folk->hero;
    if (const int hero = introduce(uid)["pvp"]["tids"][1].integer(); hero > 0) return hero;
    const auto any = database().run(
        "SELECT slot FROM archives WHERE uid = ? AND length(slot) = 4 AND slot BETWEEN '5001' AND '5999' ORDER BY slot "
        "LIMIT 1",
        uid);
    return any.empty() ? 5001 : readInt(any[0][0], 0);
}

// Who has been here in the last day strolls in the hall, the last ones first: also early in the morning it isn't empty.
// Who asks is there anyway.
Json tellVisitors(int guild) {
    constexpr size_t kMost = 16;
    const int64_t uid = askingMember(guild).uid;
    const std::string recent = (serverTime() - TimeSpan::ofDays(1)).text();
    auto members = membersOf(guild);
    std::erase_if(members, [&](const GuildMember& one) { return one.uid == uid || one.came < recent; });
    std::ranges::stable_sort(members, std::greater(), &GuildMember::came);
    members.resize(std::min(members.size(), kMost));
    Json all = Json::list();
    for (const GuildMember& member : members) {
        Json one;
        one["uid"] = std::to_string(member.uid);
        one["role_name"] = playerName(member.uid);
        one["role_id"] = heroOf(member.uid);
        all.add(one);
    }
    return accepted(all);
}

Json tellDynamics(int guild) {
    askingMember(guild);
    Json all = Json::list();
    for (auto& row :
         database().run("SELECT date, text FROM guild_news WHERE guild = ? ORDER BY date DESC, id DESC", guild)) {
        Json one;
        one["time"] = row[0];
        one["message"] = row[1];
        all.add(one);
    }
    return accepted(all);
}

// In a guild, games only say thanks for red packets: all other news are the guild's own.
Json say(int guild, std::string, std::string message) {
    constexpr size_t kLongest = 200;
    constexpr int kEverybody = 0;
    player();
    if (guild != kEverybody) {
        askingMember(guild);
        if (!message.starts_with("5-")) throw Refusal{0, "这条消息不能发送"};
    } else if (isForbidden(message) || characterCount(message) > kLongest) throw Refusal{0, "含有敏感字，请重新输入"};
    tellChat(guild, message, serverTime());
    return accepted();
}
Json tellMessages(int guild) {
    if (guild) askingMember(guild);
    Json all = Json::list();
    for (auto& row :
         database().run("SELECT id, date, text FROM guild_messages WHERE guild = ? ORDER BY date, id", guild)) {
        Json one;
        one["id"] = row[0];
        one["type"] = readInt(row[2].substr(0, row[2].find_first_of("-_")), 0);
        one["message"] = row[2];
        one["time"] = row[1];
        all.add(one);
    }
    return accepted(all);
}

const BridgeClass halls(kGuildClass, {
                                         guildOperation("uploadEnterGameStatus", come),
                                         guildOperation("uploadExitGameStaus", go),
                                         guildOperation("getAllianceOnlineInfo", tellVisitors),
                                         guildOperation("getAllianceDynamicInfo", tellDynamics),
                                         guildOperation("addAllianceSystemMessage", say),
                                         guildOperation("getAllianceSystemMessages", tellMessages),
                                     });
}
