#include "publisher/guild_book.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/guild_folk.h"
#include "publisher/guild_packets.h"
#include "publisher/line_ups.h"
#include "publisher/server.h"

namespace {
// `guild` is a guild's number in all tables: one that joins another publisher gets a new one there (folder.cpp).
const Table guildTable("guilds",
                       "guild INTEGER PRIMARY KEY AUTOINCREMENT, uid INTEGER NOT NULL, name TEXT NOT NULL, icon TEXT, "
                       "level INTEGER NOT NULL, notice TEXT, titles TEXT, asks INTEGER, power INTEGER, "
                       "money INTEGER NOT NULL DEFAULT 0, contribution INTEGER NOT NULL DEFAULT 0, day INTEGER, "
                       "day_money INTEGER, founded TEXT, changed TEXT");
const Table memberTable("guild_members",
                        "uid INTEGER PRIMARY KEY, guild INTEGER NOT NULL, post INTEGER NOT NULL, power INTEGER, "
                        "contribution INTEGER NOT NULL DEFAULT 0, week INTEGER, week_contribution INTEGER, "
                        "week_gifts INTEGER, gifts INTEGER NOT NULL DEFAULT 0, crystal INTEGER NOT NULL DEFAULT 0, "
                        "packets INTEGER NOT NULL DEFAULT 0, away INTEGER NOT NULL DEFAULT 0, came TEXT, went TEXT, "
                        "seen TEXT, joined TEXT");
const Table newsTable("guild_news", "id INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER, date TEXT, text TEXT");
const Table chatTable("guild_messages", "id INTEGER PRIMARY KEY AUTOINCREMENT, guild INTEGER, date TEXT, text TEXT");

constexpr int kElites = 4, kEliteContribution = 2000, kKeptNews = 50;
constexpr double kMinutesUnseen = 11;  // two heartbeats: his game has ended without a word

Json usualTitles() {
    static const XmlDocument table = XmlDocument::load(contentPath("tables/GroupPrefix.xml"));
    Json titles;
    for (XmlNode row : table.root()) titles[row.attribute("level")] = row.attribute("prefix");
    return titles;
}

Guild readGuild(const Database::Row& row) {
    Guild guild;
    guild.number = readInt(row[0], 0);
    guild.name = row[1];
    guild.icon = row[2];
    guild.level = readInt(row[3], 1);
    guild.notice = row[4];
    guild.titles = Json::parse(row[5]);
    guild.asksFirst = row[6] == "1";
    guild.leastPower = readInt(row[7], 0);
    guild.money = readInt(row[8], 0);
    guild.contribution = readInt(row[9], 0);
    guild.moneyOfDay = row[10] == std::to_string(dayOf(serverTime())) ? readInt(row[11], 0) : 0;
    guild.founded = row[12];
    guild.changed = row[13];
    return guild;
}
constexpr const char *kGuild =
                         "SELECT guild, name, icon, level, notice, titles, asks, power, money, contribution, day, "
                         "day_money, founded, changed FROM guilds WHERE guild = ?",
                     *kGuilds =
                         "SELECT guild, name, icon, level, notice, titles, asks, power, money, contribution, day, "
                         "day_money, founded, changed FROM guilds ORDER BY guild";

void seeFolk(GuildMember& member) {
    const DateTime now = serverTime();
    const Visit visit = lastVisit(member.uid, now);
    const bool isThere = visit.went > now;
    member.came = visit.came.text();
    member.went = (isThere ? lastVisit(member.uid, visit.came - TimeSpan::ofMinutes(1)) : visit).went.text();
}

GuildMember readMember(const Database::Row& row) {
    GuildMember member;
    member.uid = parseInt64(row[0]);
    for (size_t i = 1; int* value : {&member.guild, &member.post, &member.power, &member.contribution, &member.packets,
                                     &member.gifts, &member.ofWeek, &member.giftsOfWeek})
        *value = readInt(row[i++], 0);
    const bool isAway = row[9] == "1";  // one of the folk who doesn't look in any more
    member.came = row[10];
    member.went = row[11];
    if (findFolk(member.uid)) {
        if (!isAway) seeFolk(member);
        return member;
    }
    member.power = std::max(member.power, powerOf(member.uid));
    const std::string recent = (serverTime() - TimeSpan::ofMinutes(kMinutesUnseen)).text();
    if (member.isThere() && row[12] < recent) member.went = std::max(row[12], member.came);
    return member;
}

void keepLine(const std::string& table, int guild, const std::string& text, DateTime when) {
    const std::string add = "INSERT INTO " + table + " (guild, date, text) VALUES (?, ?, ?)";
    const std::string keepNewest = "DELETE FROM " + table + " WHERE guild = ?1 AND id <= (SELECT id FROM " + table +
                                   " WHERE guild = ?1 ORDER BY id DESC LIMIT 1 OFFSET ?2)";
    database().run(add.c_str(), guild, when.text(), text);
    database().run(keepNewest.c_str(), guild, kKeptNews);
}

void closeGuild(int guild) {
    for (const char* table :
         {"guilds", "guild_news", "guild_messages", "guild_applications", "guild_candidates", "guild_packets"})
        database().run(("DELETE FROM " + std::string(table) + " WHERE guild = ?").c_str(), guild);
}
}

// ---- What stands in it --------------------------------------------------------------------------------------------

Guild guildAt(int number) {
    auto row = database().run(kGuild, number);
    if (row.empty()) throw Refusal{kNoSuchGuild, "这个公会已经不在了"};
    return readGuild(row[0]);
}
std::vector<Guild> allGuilds() {
    std::vector<Guild> all;
    for (auto& row : database().run(kGuilds)) all.push_back(readGuild(row));
    return all;
}

GuildLevel levelOf(const Guild& guild) {
    int number = 0;
    for (XmlNode level : guildOffers().child("Levels"))
        if (++number == guild.level)
            return {readInt(level.attribute("seats"), 0), readInt(level.attribute("money"), 0),
                    readInt(level.attribute("contribution"), 0), !level.next()};
    throw std::runtime_error("no guild has the level " + std::to_string(guild.level));
}

std::vector<GuildMember> membersOf(int guild) {
    std::vector<GuildMember> all;
    for (auto& row :
         database().run("SELECT uid, guild, post, power, contribution, packets, gifts, "
                        "CASE week WHEN ?1 THEN week_contribution END, CASE week WHEN ?1 THEN week_gifts END, "
                        "away, came, went, seen FROM guild_members WHERE guild = ?2 "
                        "ORDER BY post, contribution DESC, uid",
                        weekOf(serverTime()), guild))
        all.push_back(readMember(row));
    int elites = 0;  // those of the ordinary members who have given most
    for (GuildMember& member : all)
        if (member.post == kOrdinary && member.contribution >= kEliteContribution && elites++ < kElites)
            member.post = kElite;
    return all;
}

std::optional<GuildMember> membershipOf(int64_t uid) {
    auto row = database().run("SELECT guild FROM guild_members WHERE uid = ?", uid);
    if (row.empty()) return {};
    const auto members = membersOf(readInt(row[0][0], 0));
    const auto found = std::ranges::find(members, uid, &GuildMember::uid);
    return found == members.end() ? std::nullopt : std::optional(*found);
}

GuildMember askingMember(int guild) {
    auto member = membershipOf(player());
    if (!member || member->guild != guild) throw Refusal{kNotInGuild, "你不在这个公会里"};
    return *member;
}

std::optional<Candidate> candidateOf(int guild) {
    const auto row = database().run("SELECT candidate, date FROM guild_candidates WHERE guild = ?", guild);
    if (row.empty()) return {};
    const auto member = membershipOf(parseInt64(row[0][0]));
    if (!member || member->guild != guild) return {};
    return Candidate{*member, row[0][1]};
}

bool isFull(const Guild& guild) { return int(membersOf(guild.number).size()) >= levelOf(guild).seats; }
int nameGuildOf(int64_t uid, const std::string& name) {
    const auto member = membershipOf(uid);
    if (!member || member->post != kPresident) return kNoSuchGuild;
    if (guildAt(member->guild).name == name) return 1;
    if (isGuildNameTaken(name)) return kGuildNameTaken;
    database().run("UPDATE guilds SET name = ?, changed = ? WHERE guild = ?", name, serverTime().text(), member->guild);
    tellNews(member->guild, "公会改名为" + name);
    return 1;
}
bool isGuildNameTaken(const std::string& name) {
    return !database().run("SELECT 1 FROM guilds WHERE name = ?", name).empty();
}

// ---- Who comes and goes -------------------------------------------------------------------------------------------

void enroll(int guild, int64_t uid, int power, int post) {
    const std::string now = serverTime().text();
    database().run(
        "INSERT OR REPLACE INTO guild_members (uid, guild, post, power, came, went, seen, joined) "
        "VALUES (?1, ?2, ?3, ?4, ?5, ?5, ?5, ?5)",
        uid, guild, post, power, now);
    database().run("DELETE FROM guild_applications WHERE uid = ?", uid);
    if (!findFolk(uid)) startCounting(uid);
}

int found(Guild guild, int64_t president, int power) {
    if (!guild.number)
        guild.number = std::max(
            kFirstFounded,
            readInt(database().run("SELECT ifnull(max(seq), 0) + 1 FROM sqlite_sequence WHERE name = 'guilds'")[0][0],
                    0));
    const std::string now = serverTime().text();
    database().run(
        "INSERT INTO guilds (guild, uid, name, icon, level, notice, titles, asks, power, founded, changed) "
        "VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?10)",
        guild.number, president, guild.name, guild.icon, guild.level, guild.notice, usualTitles().write(),
        int(guild.asksFirst), guild.leastPower, now);
    enroll(guild.number, president, power, kPresident);
    return guild.number;
}

void join(const Guild& guild, int64_t uid, int power) {
    enroll(guild.number, uid, power, kOrdinary);
    tellNews(guild.number, marked(uid) + "加入了公会");
    tellChat(guild.number, "6-" + codable(playerName(uid)) + "-" + codable(guild.name), serverTime());
}

void leave(const GuildMember& member, const std::string& news) {
    database().run("DELETE FROM guild_members WHERE uid = ?", member.uid);
    forgetGuildName(member.uid);
    const auto others = membersOf(member.guild);
    if (others.empty()) return closeGuild(member.guild);
    tellNews(member.guild, news);
    if (member.post != kPresident) return;
    makePresident(member.guild, others[0].uid);
    tellNews(member.guild, marked(others[0].uid) + "成为新会长");
}

void seeMember(int64_t uid) {
    database().run("UPDATE guild_members SET seen = ? WHERE uid = ?", serverTime().text(), uid);
}
void setPost(int64_t uid, int post) { database().run("UPDATE guild_members SET post = ? WHERE uid = ?", post, uid); }

void makePresident(int guild, int64_t uid) {
    database().run("UPDATE guild_members SET post = ? WHERE guild = ? AND post = ?", int(kOrdinary), guild,
                   int(kPresident));
    setPost(uid, kPresident);
    database().run("DELETE FROM guild_candidates WHERE guild = ?", guild);
}

// ---- What it is given ---------------------------------------------------------------------------------------------

void donate(int64_t uid, int guild, const GuildGift& gift) {
    database().run(
        "UPDATE guild_members SET contribution = contribution + ?1, gifts = gifts + ?2, "
        "week_contribution = CASE week WHEN ?3 THEN week_contribution ELSE 0 END + ?4, "
        "week_gifts = CASE week WHEN ?3 THEN week_gifts ELSE 0 END + ?5, week = ?3 WHERE uid = ?6",
        gift.contribution, gift.bought, weekOf(serverTime()), gift.ofWeek, gift.boughtOfWeek, uid);
    database().run(
        "UPDATE guilds SET contribution = contribution + ?1, money = money + ?2, "
        "day_money = CASE day WHEN ?3 THEN day_money ELSE 0 END + ?4, day = ?3 WHERE guild = ?5",
        gift.contribution, gift.money, dayOf(serverTime()), gift.moneyOfDay, guild);
}

bool canGrow(const Guild& guild) {
    const GuildLevel level = levelOf(guild);
    return !level.isLast && guild.money >= level.money && guild.contribution >= level.contribution;
}
void grow(const Guild& guild) {
    database().run("UPDATE guilds SET level = level + 1, money = money - ?, changed = ? WHERE guild = ?",
                   levelOf(guild).money, serverTime().text(), guild.number);
    tellNews(guild.number, fillIn("公会升到了{0}级", guild.level + 1));
}

// ---- What is said -------------------------------------------------------------------------------------------------

void tellNews(int guild, const std::string& sentence, std::optional<DateTime> when) {
    keepLine("guild_news", guild, sentence, when.value_or(serverTime()));
}
void tellChat(int guild, const std::string& coded, DateTime when) { keepLine("guild_messages", guild, coded, when); }

std::string playerName(int64_t uid) {
    const Folk* folk = findFolk(uid);
    return folk ? folk->name : nicknameOf(uid);
}
// Behind the character that isn't seen, nothing in a name is markup.
std::string marked(int64_t uid) { return "<color=#EEAE04FF>" + replace(playerName(uid), "<", "<\u2060") + "</color>"; }
std::string codable(const std::string& name) { return replace(name, "-", "–"); }
