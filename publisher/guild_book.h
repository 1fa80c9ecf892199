#pragma once
// The book of guilds: which there are, who is in them, and what they have been given. What games ask is answered in
// guilds.cpp; what happens without anybody looking stands in guild_life.cpp.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/dates.h"
#include "engine/base/json.h"

constexpr int kFirstFounded = 1001;  // the number of the first one that a player founds
enum GuildPost { kPresident = 1, kVicePresident, kElite, kOrdinary };
constexpr int kGuildNameTaken = 4003, kNoSuchGuild = 4004, kInAGuild = 4005, kNotInGuild = 4006;  // statuses

struct Guild {
    int number = 0;
    std::string name, icon;
    int level = 1;
    std::string notice;
    Json titles;  // {"1": the first, ...}
    bool asksFirst = false;
    int leastPower = 0, money = 0, contribution = 0;
    int moneyOfDay = 0;
    std::string founded, changed;
};
struct GuildMember {
    int64_t uid = 0;
    int guild = 0, post = kOrdinary;
    int contribution = 0, ofWeek = 0, power = 0;
    int packets = 0, gifts = 0, giftsOfWeek = 0;
    std::string came, went;  // went before he came: he is there
    bool leads() const { return post <= kVicePresident; }
    bool isThere() const { return went < came; }
};
struct Candidate {  // wants to lead in place of a president who stays away
    GuildMember member;
    std::string date;  // since when
};
struct GuildGift {
    int contribution = 0, ofWeek = 0;  // how much of it was given this week
    int money = 0, moneyOfDay = 0;     // or today
    int bought = 0, boughtOfWeek = 0;  // gifts in the guild's shop
};
struct GuildLevel {
    int seats = 0, money = 0, contribution = 0;  // and what the next one takes
    bool isLast = false;
};

Guild guildAt(int number);  // refuses the request if there is none
std::vector<Guild> allGuilds();
GuildLevel levelOf(const Guild& guild);
std::vector<GuildMember> membersOf(int guild);  // by post, then by contribution
std::optional<GuildMember> membershipOf(int64_t uid);
GuildMember askingMember(int guild);              // refuses a player who isn't in it
std::optional<Candidate> candidateOf(int guild);  // as long as he is in it
bool isFull(const Guild& guild);
bool isGuildNameTaken(const std::string& name);
int nameGuildOf(int64_t president, const std::string& name);  // a status: it may be taken, or he leads none any more
void forgetGuildName(int64_t president);                      // the one that he has handed in (names.cpp)

int found(Guild guild, int64_t president, int power);      // the new number; one that has a number keeps it
void enroll(int guild, int64_t uid, int power, int post);  // without a word
void join(const Guild& guild, int64_t uid, int power);
void leave(const GuildMember& member, const std::string& news);  // who leads hands over; the last one closes it
void seeMember(int64_t uid);                                     // his game still runs
void setPost(int64_t uid, int post);
void makePresident(int guild, int64_t uid);
void donate(int64_t uid, int guild, const GuildGift& gift);
bool canGrow(const Guild& guild);
void grow(const Guild& guild);

void tellNews(int guild, const std::string& sentence, std::optional<DateTime> when = {});  // its dynamics
void tellChat(int guild, const std::string& coded, DateTime when);  // its messages, "6-Ann-Club"; 0: everybody's

std::string playerName(int64_t uid);
std::string marked(int64_t uid);               // his name, as news show it
std::string codable(const std::string& name);  // without the signs that part coded texts
