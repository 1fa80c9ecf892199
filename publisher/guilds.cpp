// What games ask about guilds. Who may do what, what it costs and how much there can be is checked here, whatever the
// game has checked.
#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/guild_book.h"
#include "publisher/guild_folk.h"
#include "publisher/guild_life.h"
#include "publisher/line_ups.h"
#include "publisher/offers.h"
#include "publisher/rivals.h"

namespace {
// The key is player and guild together, so one player may wait at several guilds at once, but just
// once at each.
const Table applicationTable("guild_applications",
                             "uid INTEGER, guild INTEGER, level INTEGER, power INTEGER, date TEXT, "
                             "PRIMARY KEY (uid, guild)");
// sendAway writes a row here when a member goes of his own accord, not when a leader sends him
// away. One row for each player: a later leaving replaces the earlier date.
const Table leaverTable("guild_leavers", "uid INTEGER PRIMARY KEY, date TEXT NOT NULL");
// The guild is the key, so there is one candidate at a time, and a new one takes the place of the
// old.
const Table candidateTable("guild_candidates", "guild INTEGER PRIMARY KEY, candidate INTEGER, date TEXT");
// How much more a member may give: as much as a day's tasks bring, and what he has left out lately.
const Table allowanceTable("guild_allowances",
                           "uid INTEGER, type TEXT, day INTEGER, rest INTEGER, "
                           "PRIMARY KEY (uid, type)");

// The player is part of the key: two players may use the same report name without getting in each
// other's way.
const Table reportTable("guild_reports", "uid INTEGER, report TEXT, day INTEGER, PRIMARY KEY (uid, report)");

constexpr int kCreationFailed = 4001, kMostVices = 2;
constexpr size_t kLongestNotice = 100, kLongestTitle = 8;
// Dates are kept as text and compared as text, so these spans are first taken off the server's
// time and the result is written out the same way.
const TimeSpan kBanned = TimeSpan::ofHours(24), kPresidentMissed = TimeSpan::ofDays(7);

// ---- What is told of guilds and members

Json describe(const Guild& guild, const std::vector<GuildMember>& members) {
    Json one;
    one["id"] = guild.number;
    one["name"] = guild.name;
    one["icon"] = guild.icon;
    one["level"] = guild.level;
    // The first member is taken for the president, here and in runForPresident, so membersOf has
    // to list him first. A guild without members throws at this line.
    one["role_name"] = playerName(members.at(0).uid);
    one["ownerId"] = std::to_string(members[0].uid);
    one["create_time"] = guild.founded;
    one["update_time"] = guild.changed;
    one["current_count"] = members.size();
    one["total_count"] = levelOf(guild).seats;
    one["need_approve"] = int(guild.asksFirst);
    one["fighting_limit"] = guild.leastPower;
    one["notice"] = guild.notice;
    return one;
}

// Its level makes its shop cheaper, and for the rest of the week each gift that somebody buys.
int discountOf(const Guild& guild, const std::vector<GuildMember>& members) {
    constexpr int kForLevel = 2, kForGift = 5, kMost = 50;
    // A guild of level 5 whose members bought three gifts this week gives 2 * 4 + 5 * 3 = 23
    // percent. Level 1 without gifts gives 0, and nothing goes beyond 50.
    int percent = kForLevel * (guild.level - 1);
    for (const GuildMember& member : members) percent += kForGift * member.giftsOfWeek;
    return std::min(percent, kMost);
}

Json describe(const GuildMember& member) {
    Json one;
    one["uid"] = std::to_string(member.uid);
    one["role_name"] = playerName(member.uid);
    one["fighting"] = member.power;
    one["allianceId"] = member.guild;
    one["post"] = member.post;
    one["contribution"] = member.contribution;
    one["week_contribution"] = member.ofWeek;
    one["crystal"] = 0;  // nobody gives any
    one["enter_time"] = member.came;
    one["exit_time"] = member.went;
    one["leave_time"] = "";
    return one;
}

// Anyone may ask, member or not. Only the asker's own entry goes into "members", never the whole
// list; that comes from tellMembers.
Json tell(const Guild& guild) {
    const int64_t uid = player();
    const auto members = membersOf(guild.number);
    Json whole = describe(guild, members), buyers = Json::list();
    const GuildLevel level = levelOf(guild);
    whole["contribution"] = guild.contribution;
    whole["money"] = guild.money;
    whole["daily_money"] = guild.moneyOfDay;
    whole["update_money"] = level.money;
    whole["update_contribution"] = level.contribution;
    whole["prefix"] = guild.titles.write();
    whole["discount"] = discountOf(guild, members);
    Json data;
    // Stays false for somebody who looks at a guild that is not his; the loop puts his own entry
    // here if he belongs to it.
    data["members"] = false;
    for (const GuildMember& member : members) {
        // Buyers are listed by `gifts`, while the discount counts `giftsOfWeek`, so a name can
        // stand here that no longer makes anything cheaper.
        if (member.gifts) {
            Json buyer;
            buyer["uid"] = std::to_string(member.uid);
            buyer["name"] = playerName(member.uid);
            buyer["times"] = member.gifts;
            buyers.add(buyer);
        }
        if (member.uid != uid) continue;
        whole["post"] = member.post;
        data["members"] = describe(member);
    }
    // Written out as text inside the answer, as the titles under "prefix" are: the game has to
    // parse these two once more.
    whole["discount_info"] = buyers.write();
    data["alliance"] = whole;
    // The age of the date is not looked at here, so it may be older than the 24 hours for which
    // apply turns a leaver away.
    const auto left = database().run("SELECT date FROM guild_leavers WHERE uid = ?", uid);
    if (!left.empty()) data["pre_exit_time"] = left[0][0];
    return accepted(data);
}

Json tellMine() {
    const auto member = membershipOf(player());
    Json data;
    // Number 0 says that the player has no guild.
    data["id"] = member ? member->guild : 0;
    return accepted(data);
}
Json tellAll() {
    player();
    Json all = Json::list();
    for (const Guild& guild : allGuilds()) all.add(describe(guild, membersOf(guild.number)));
    return accepted(all);
}
Json tellOne(int number) { return tell(guildAt(number)); }

// The one of that name, or else one whose name holds the word
Json tellNamed(std::string word) {
    // `name <> ?1` is 0 for the exact name and 1 for the others, so the exact one sorts first;
    // among the rest the lowest guild number wins. instr takes the word literally, so % and _ are
    // no wildcards as they would be with LIKE.
    const auto found =
        database().run("SELECT guild FROM guilds WHERE instr(name, ?1) ORDER BY name <> ?1, guild LIMIT 1", trim(word));
    if (found.empty() || trim(word).empty()) throw Refusal{kNoSuchGuild, "没有找到这个公会"};
    return tellOne(readInt(found[0][0], 0));
}

Json tellMembers(int guild) {
    askingMember(guild);
    Json all = Json::list();
    for (const GuildMember& member : membersOf(guild)) all.add(describe(member));
    return accepted(all);
}

// ---- Coming and going

GuildMember askingLeader(int guild) {
    // Gives back the asker's membership, so callers that need more than the permission, such as
    // his uid, don't read it again.
    const GuildMember member = askingMember(guild);
    if (!member.leads()) throw Refusal{0, "只有会长和副会长可以这么做"};
    return member;
}
GuildMember askingPresident(int guild) {
    const GuildMember member = askingMember(guild);
    if (member.post != kPresident) throw Refusal{0, "只有会长可以这么做"};
    return member;
}
GuildMember otherMember(int guild, const std::string& uid) {
    // A uid that can't be read becomes 0. The guild is compared as well, so that a leader can't
    // reach members of another guild by their uid.
    const auto member = membershipOf(readInt64(uid, 0));
    if (!member || member->guild != guild) throw Refusal{0, "这位成员已经不在公会里了"};
    return *member;
}

Json create(std::string name, std::string icon, int power) {
    const int64_t uid = player();
    if (const auto member = membershipOf(uid)) {
        // Only the same name, asked by the one who is still president, passes for a repeated
        // request. Any other member gets the refusal, so nobody founds a second guild.
        const Guild own = guildAt(member->guild);
        if (own.name != name || member->post != kPresident) throw Refusal{4002, "你已经有公会了"};
        return tell(own);  // asked again, as the answer was lost
    }
    if (trim(name).empty() || characterCount(name) > kLongestName || isForbidden(name))
        throw Refusal{kCreationFailed, "这个公会名不能用"};
    if (isGuildNameTaken(name)) throw Refusal{kGuildNameTaken, "已经有公会叫这个名字了"};
    Guild guild;
    guild.name = name;
    guild.icon = icon;
    // New guilds let nobody in by themselves: apply stores a request until a leader sets
    // "need_approve" to 0.
    guild.asksFirst = true;
    guild.notice = "公会刚刚成立，欢迎第一批伙伴！";
    // The guild is read back by its new number, so the answer already has the founder among the
    // members.
    return tellOne(found(guild, uid, power));
}

Json apply(int number, int level, int power) {
    const int64_t uid = player();
    const Guild guild = guildAt(number);
    // Membership comes before all other checks: a repeated request must succeed even if the guild
    // has become full since he joined.
    if (const auto member = membershipOf(uid)) {
        if (member->guild != number) throw Refusal{kInAGuild, "你已经有公会了"};
        return accepted(describe(*member));  // asked again
    }
    const auto left = database().run("SELECT date FROM guild_leavers WHERE uid = ?", uid);
    // With the time at 14:00, the limit is 14:00 yesterday: who left at 15:00 yesterday is later
    // than that and must wait, who left at 13:00 may come in.
    if (!left.empty() && left[0][0] > (serverTime() - kBanned).text())
        throw Refusal{0, "退出公会后24小时内不能加入公会"};
    if (power < guild.leastPower) throw Refusal{0, fillIn("战力达到{0}才能加入", guild.leastPower)};
    if (isFull(guild)) throw Refusal{0, "公会人数已满"};
    if (!guild.asksFirst) {
        join(guild, uid, power);
        // Read again from the database, since `join` has only just made the membership; the one
        // looked up above was empty.
        return accepted(describe(*membershipOf(uid)));
    }
    // A second request to the same guild is ignored, so the first date stays and with it the place
    // in the leaders' list. The level and power told at first stay too.
    database().run("INSERT OR IGNORE INTO guild_applications VALUES (?, ?, ?, ?, ?)", uid, number, level, power,
                   serverTime().text());
    return accepted();
}

Json tellApplicants(int guild) {
    askingLeader(guild);
    Json all = Json::list();
    // Oldest request first.
    for (auto& row :
         database().run("SELECT uid, level, power FROM guild_applications WHERE guild = ? ORDER BY date", guild)) {
        Json one;
        one["uid"] = row[0];
        one["name"] = playerName(parseInt64(row[0]));
        one["level"] = readInt(row[1], 1);
        one["fighting"] = readInt(row[2], 0);
        all.add(one);
    }
    return accepted(all);
}

// The last number is taken from the game but not used.
Json accept(int number, std::string uid, int) {
    askingLeader(number);
    const Guild guild = guildAt(number);
    const int64_t who = readInt64(uid, 0);
    // Looked up before the application, so that when two leaders accept the same player, the
    // second hears success and not that the application is gone.
    if (const auto member = membershipOf(who)) {
        if (member->guild == number) return accepted();
        throw Refusal{kInAGuild, "对方已经加入了别的公会"};
    }
    // Without an application nobody can be brought in, so a leader can't add a player who never
    // asked.
    const auto row = database().run("SELECT power FROM guild_applications WHERE uid = ? AND guild = ?", who, number);
    if (row.empty()) throw Refusal{0, "这份申请已经不在了"};
    // Checked again, although apply did so: the guild may have filled up while the request was
    // waiting.
    if (isFull(guild)) throw Refusal{0, "公会人数已满"};
    join(guild, who, readInt(row[0][0], 0));
    return accepted();
}

Json refuse(int guild, std::string uid) {
    askingLeader(guild);
    // Deleting a request that is already gone changes nothing, so asking twice does no harm.
    database().run("DELETE FROM guild_applications WHERE uid = ? AND guild = ?", readInt64(uid, 0), guild);
    return accepted();
}

Json sendAway(int guild, std::string uid) {
    // Serves both ways out: a member who names himself leaves, and one who names another sends him
    // away.
    const GuildMember asks = askingMember(guild), goes = otherMember(guild, uid);
    if (goes.uid == asks.uid) {
        leave(goes, marked(goes.uid) + "主动离开了公会");
        database().run("INSERT OR REPLACE INTO guild_leavers VALUES (?, ?)", goes.uid, serverTime().text());
        return accepted();
    }
    // A smaller post number stands higher, so the asker's must be below the other's. Leaders can't
    // be sent away at all, not even by the president: a vice-president has to be recalled through
    // changePost first.
    if (!asks.leads() || asks.post >= goes.post || goes.leads()) throw Refusal{0, "你不能请这位成员离开"};
    leave(goes, marked(goes.uid) + "被" + marked(asks.uid) + "踢出公会");
    return accepted();
}

// ---- Posts

Json changePost(int guild, int change, std::string uid) {
    // The numbers come from the game: -1 recalls, 0 transfers, 1 appoints.
    enum { kRecall = -1, kTransfer, kAppoint };
    const GuildMember asks = askingPresident(guild), other = otherMember(guild, uid);
    if (other.uid == asks.uid) throw Refusal{0, "你已经是会长了"};
    if (change == kAppoint) {
        if (other.post == kVicePresident) throw Refusal{0, "这位成员已经是副会长了"};
        const auto members = membersOf(guild);
        // Counted before the appointment: with two vice-presidents already there, a third is
        // refused.
        if (std::ranges::count(members, int(kVicePresident), &GuildMember::post) >= kMostVices)
            throw Refusal{0, fillIn("副会长最多{0}位", kMostVices)};
        setPost(other.uid, kVicePresident);
        tellNews(guild, "会长将" + marked(other.uid) + "任命为副会长");
    } else if (change == kRecall) {
        if (other.post != kVicePresident) throw Refusal{0, "这位成员不是副会长"};
        // He becomes an ordinary member, whatever he was before his appointment.
        setPost(other.uid, kOrdinary);
        tellNews(guild, "会长罢免了" + marked(other.uid) + "的副会长职位");
    } else if (change == kTransfer) {
        makePresident(guild, other.uid);
        // `other` was read before makePresident and still holds his old post. The number of
        // vice-presidents stays the same: one moves up and the old president takes the free place.
        // This has to come after makePresident, so that it has the last word on the old
        // president's post.
        if (other.post == kVicePresident) setPost(asks.uid, kVicePresident);  // they change places
        tellNews(guild, marked(asks.uid) + "将会长职位转让给" + marked(other.uid));
    } else throw Refusal{0, "没有这样的职位变动"};
    return accepted();
}

Json runForPresident(int guild) {
    const GuildMember asks = askingMember(guild), president = membersOf(guild).at(0);
    if (asks.post != kVicePresident && asks.post != kElite) throw Refusal{0, "只有副会长和精英可以申请"};
    // Both must hold: the president is not there now, and he last came at least seven days ago.
    // One who came six days ago still blocks the request.
    if (president.isThere() || president.came > (serverTime() - kPresidentMissed).text())
        throw Refusal{0, "会长还在照看公会"};
    if (const auto other = candidateOf(guild)) {
        if (other->member.uid == asks.uid) throw Refusal{0, "你已经申请过了"};
        // An equal contribution is not enough, so of two equals the earlier candidate stays.
        if (other->member.contribution >= asks.contribution) throw Refusal{0, "贡献需要高于当前申请人"};
    }
    // Replaces the candidate before, and the date starts afresh with the new one.
    database().run("INSERT OR REPLACE INTO guild_candidates VALUES (?, ?, ?)", guild, asks.uid, serverTime().text());
    tellNews(guild, marked(asks.uid) + "申请成为新的会长");
    return accepted();
}

Json tellCandidate(int guild) {
    askingMember(guild);
    const auto candidate = candidateOf(guild);
    if (!candidate) throw Refusal{0, ""};
    Json data;
    data["name"] = playerName(candidate->member.uid);
    data["uid"] = std::to_string(candidate->member.uid);
    // This is the amount another member has to exceed in runForPresident.
    data["contribution"] = candidate->member.contribution;
    data["time"] = candidate->date;
    return accepted(data);
}

// ---- Levels, gifts and settings

Json raiseLevel(int number, int level) {
    askingLeader(number);
    const Guild guild = guildAt(number);
    // `level` is the one the game saw when it asked. If two leaders both ask at level 3, the first
    // raises the guild to 4; the second still says 3, hears success, and the guild neither pays
    // nor grows again.
    if (guild.level > level) return accepted();  // asked again, or the other leader was faster
    // The entry of the present level holds the price of the step to the next one, the same figures
    // that tell sends as "update_money" and "update_contribution".
    const GuildLevel next = levelOf(guild);
    if (next.isLast) throw Refusal{0, "公会已经是最高等级"};
    if (guild.contribution < next.contribution) throw Refusal{0, "公会贡献不足"};
    if (guild.money < next.money) throw Refusal{0, "公会资金不足"};
    grow(guild);
    return accepted();
}

int attributeOf(XmlNode row, XmlNode root, const char* name) {
    // The row's own value goes first, then the one on the root as a default for all rows, then 0.
    return readInt(row.attribute(name, root.attribute(name)), 0);
}

// All that the tasks of a day bring in contribution or money
int broughtByTasks(const std::string& type) {
    static const XmlDocument table = XmlDocument::load(contentPath("tables/GroupTask.xml"));
    int sum = 0;
    for (XmlNode row : table.root())
        sum += attributeOf(row, table.root(), type.c_str()) * attributeOf(row, table.root(), "day_time");
    return sum;
}

int64_t dayOfJoining(int64_t uid) {
    const auto row = database().run("SELECT joined FROM guild_members WHERE uid = ?", uid);
    // `at` throws if he is no member, so callers have to check membership first, as give does. A
    // date that can't be parsed counts as today.
    return dayOf(DateTime::parse(row.at(0)[0]).value_or(serverTime()));
}

void allow(int64_t uid, const std::string& type, int more) {
    constexpr int kDays = 7;
    const int ofDay = broughtByTasks(type);
    const int64_t today = dayOf(serverTime());
    const auto row = database().run("SELECT day, rest FROM guild_allowances WHERE uid = ? AND type = ?", uid, type);
    // Without a row he starts on the day before he joined, so the day of joining already brings
    // one full day's allowance.
    const int64_t since = row.empty() ? dayOfJoining(uid) - 1 : parseInt64(row[0][0]);
    const int left = row.empty() ? 0 : readInt(row[0][1], 0);
    // With 100 a day, a row of day 10 with 30 left allows 30 + 2 * 100 = 230 on day 12. Later the
    // same day the difference is 0 and nothing is added. Clamping keeps a clock that went back
    // from taking anything away, and no more than seven days are ever saved up.
    const int rest = std::min(ofDay * kDays, left + ofDay * int(std::clamp<int64_t>(today - since, 0, kDays)));
    // Zero and less are refused here too: a negative amount would make the rest grow.
    if (more <= 0 || more > rest) throw Refusal{0, "今天已经为公会做得够多了"};
    // Today's date goes in with the rest, so the days just counted are not added a second time.
    // After giving 50 out of 230, the row says day 12 and 180.
    database().run("INSERT OR REPLACE INTO guild_allowances VALUES (?, ?, ?, ?)", uid, type, today, rest - more);
}

Json give(int guild, std::string type, int more) {
    const GuildMember member = askingMember(guild);
    // Has to come before allow, where the type is used as an attribute name and as part of a key.
    if (type != "contribution" && type != "money") throw Refusal{0, "公会不收这个"};
    // Throws when it is too much, so donate is not reached and the guild gets nothing.
    allow(member.uid, type, more);
    if (type == "money") donate(member.uid, guild, {.money = more, .moneyOfDay = more});
    else donate(member.uid, guild, {.contribution = more, .ofWeek = more});
    return accepted();
}

// A game that hears no answer tells the same again, under the same name: it counts once. The answer says on which day.
Json once(const std::string& report, const std::function<void()>& count) {
    constexpr int kDaysKept = 30;
    const int64_t uid = player();
    int64_t day = dayOf(serverTime());
    const auto known = database().run("SELECT day FROM guild_reports WHERE uid = ? AND report = ?", uid, report);
    if (known.empty()) {
        // Old reports go when the same player sends a new one. A name can count again once its row
        // is gone, so the days kept are also how long a repeat is recognised.
        database().run("DELETE FROM guild_reports WHERE uid = ? AND day < ?", uid, day - kDaysKept);
        database().run("INSERT INTO guild_reports VALUES (?, ?, ?)", uid, report, day);
        // Runs for a new name only. A repeat skips it and gets the day on which the first was
        // counted.
        count();
    } else day = parseInt64(known[0][0]);
    Json data;
    // Turns the day's number back into a date, the beginning of that day.
    data["date"] = DateTime(day * TimeSpan::ofDays(1).ticks).text();
    return accepted(data);
}
Json giveOnce(int guild, std::string type, int more, std::string report) {
    // What give answers is dropped; the game gets the date from once instead.
    return once(report, [&] { give(guild, type, more); });
}

// Several at once: their names and amounts, each with '|' between them
Json giveAll(int guild, std::string types, std::string amounts) {
    const auto all = split(amounts, "|");
    size_t i = 0;
    // Matched by position: "contribution|money" with "20|5" gives 20 and 5. A missing or
    // unreadable amount becomes 0, which allow refuses.
    for (const std::string& type : split(types, "|")) give(guild, type, i < all.size() ? readInt(all[i], 0) : 0), i++;
    return accepted();
}

void buyGift(const GuildMember& member) {
    static const XmlDocument table = XmlDocument::load(contentPath("tables/GroupShop.xml"));
    // Stays 0 if the table has no row of type 0, and then every purchase is refused.
    int limit = 0;
    for (XmlNode row : table.root())
        if (row.attribute("type") == std::string_view("0")) limit = readInt(row.attribute("limit"), 0);
    if (member.giftsOfWeek >= limit) throw Refusal{0, "超过限购次数"};
    // Raises the week's count that is checked above, and with it the discount that discountOf
    // works out for the whole guild.
    donate(member.uid, member.guild, {.bought = 1, .boughtOfWeek = 1});
}

std::string checkedText(const std::string& text, size_t longest) {
    // Blanks alone don't count as text, but blanks around it count towards the length, and the
    // text is given back as it came, untrimmed.
    if (trim(text).empty() || characterCount(text) > longest) throw Refusal{0, fillIn("请写1到{0}个字", longest)};
    if (isForbidden(text)) throw Refusal{0, "含有敏感字，请重新输入"};
    return text;
}
void keepSetting(int guild, const char* statement, const auto& value) {
    // The values are bound in this order, so each statement passed in needs its placeholders as
    // value, date, guild.
    database().run(statement, value, serverTime().text(), guild);
}

Json change(int number, std::string type, std::string content) {
    const Json wanted = Json::parse(content);
    const std::string value = wanted["value"].text();
    // Comes before the check for leaders, because any member may buy a gift.
    if (type == "discount") {
        buyGift(askingMember(number));
        return accepted();
    }
    askingLeader(number);
    if (type == "need_approve") {
        // Anything but "0" turns the approval on, a missing value too.
        keepSetting(number, "UPDATE guilds SET asks = ?, changed = ? WHERE guild = ?", int(value != "0"));
    } else if (type == "fighting") {
        const auto power = readInt(trim(value));
        // Here readInt has no fallback, so text that is no number is told apart from 0, and 0 is
        // allowed.
        if (!power || *power < 0) throw Refusal{0, "请输入数字"};
        keepSetting(number, "UPDATE guilds SET power = ?, changed = ? WHERE guild = ?", *power);
    } else if (type == "notice") {
        keepSetting(number, "UPDATE guilds SET notice = ?, changed = ? WHERE guild = ?",
                    checkedText(value, kLongestNotice));
        tellNews(number, "会长修改了公告");
    } else if (type == "icon") {
        // A leader has already passed above; the icon is for the president alone.
        askingPresident(number);
        keepSetting(number, "UPDATE guilds SET icon = ?, changed = ? WHERE guild = ?", value);
    } else if (type == "prefix") {
        Json titles = guildAt(number).titles;
        const std::string level = wanted["index"].text();
        // Only titles that are already there can be renamed, so the game can't add entries of its
        // own.
        if (!titles[level].exists()) throw Refusal{0, "没有这个头衔"};
        titles[level] = checkedText(value, kLongestTitle);
        // The titles are stored as one text, so the whole set is written back with the one
        // changed.
        keepSetting(number, "UPDATE guilds SET titles = ?, changed = ? WHERE guild = ?", titles.write());
    } else throw Refusal{0, type == "name" ? "公会名需要先提交审核" : "没有这个设置"};
    return accepted();
}

Json changeOnce(int number, std::string type, std::string content, std::string report) {
    return once(report, [&] { change(number, type, content); });
}

// Two names stand here twice: the longer form takes the report name as one more argument, and goes
// through once.
const BridgeClass guilds(kGuildClass, {
                                          guildOperation("queryUserAllianceId", tellMine),
                                          guildOperation("getAllAlliance", tellAll),
                                          guildOperation("queryAllianceById", tellOne),
                                          guildOperation("queryAllianceByName", tellNamed),
                                          guildOperation("getAllianceUsers", tellMembers),
                                          guildOperation("createAlliance", create),
                                          guildOperation("intentJoinAlliance", apply),
                                          guildOperation("getIntentJoinAllianceDatas", tellApplicants),
                                          guildOperation("accessJoinAlliance", accept),
                                          guildOperation("refuseJoinAlliance", refuse),
                                          guildOperation("leaveAlliance", sendAway),
                                          guildOperation("changeAlliancePosition", changePost),
                                          guildOperation("intentAlliancePresident", runForPresident),
                                          guildOperation("getIntentAlliancePresidentInfo", tellCandidate),
                                          guildOperation("upgradeAlliance", raiseLevel),
                                          guildOperation("updateAllianceInfo", give),
                                          guildOperation("updateAllianceInfo", giveOnce),
                                          guildOperation("updateAllianceInfoMulti", giveAll),
                                          guildOperation("modifyAllianceInfo", change),
                                          guildOperation("modifyAllianceInfo", changeOnce),
                                      });
}
