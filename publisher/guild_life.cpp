/*
 * Makes up for what happened in the guilds since the time kept in guild_clock. liveGuilds moves
 * that time on, mends the tables and drops old packets; then lookIn replays the visits of the
 * folk, and lead goes through the guilds one by one, where presidents change, free folk knock,
 * applications are answered and levels grow. Luck is drawn from uids, guild numbers and times, so
 * what is replayed late is still dated and decided as of its own time.
 */
#include "publisher/guild_life.h"

#include <algorithm>
#include <set>

#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "publisher/arena.h"
#include "publisher/guild_book.h"
#include "publisher/guild_folk.h"
#include "publisher/guild_packets.h"
#include "publisher/line_ups.h"
#include "publisher/rivals.h"

namespace {
const Table clockTable("guild_clock", "seen TEXT NOT NULL");  // up to when all has happened

// ---- The guilds that are always there

void addAuthored(int number, XmlNode authored, const std::vector<const Folk*>& members) {
    const DateTime now = serverTime();
    Guild guild;
    guild.number = number;
    guild.name = authored.attribute("name");
    guild.icon = authored.attribute("icon");
    guild.level = readInt(authored.attribute("level"), 1);
    guild.notice = authored.attribute("notice");
    guild.asksFirst = authored.find("asks").has_value();
    guild.leastPower = readInt(authored.attribute("power"), 0);
    // Relies on members being in the order of guildFolk and not empty.
    const Folk& president = *members.back();  // the strongest
    found(guild, president.uid, president.power);
    // The president, last in the list, is left out. Of five members, 0 to 3 are enrolled here, and
    // 3, the second strongest, becomes vice president.
    for (size_t i = 0; i + 1 < members.size(); i++)
        enroll(number, members[i]->uid, members[i]->power, i + 2 == members.size() ? kVicePresident : kOrdinary);
    for (const Folk* folk : members) {
        // Between 10 and 99 days of membership are made up. Somebody with 12 days who gives 15 a
        // day gets a contribution of 180 and money of 240.
        const int days = 10 + luckOf(folk->uid, number, 90);
        donate(folk->uid, number, {.contribution = days * (10 + luckOf(folk->uid, days, 40)), .money = days * 20});
        // Only for those who came lately. At most 7 of at least 10 days are taken off, so the news
        // are three days old or more.
        if (days < 20)
            tellNews(number, marked(folk->uid) + "加入了公会", now - TimeSpan::ofDays(days - luckOf(number, days, 8)));
    }
    // With 101 days or more, the guild is older than any membership made up above, which has 99 at
    // most.
    database().run("UPDATE guilds SET founded = ? WHERE guild = ?",
                   (now - TimeSpan::ofDays(101 + luckOf(number, 0, 300))).text(), number);
    // He was last here 8 to 27 days ago. lookIn passes over members who are away, so his visits
    // don't renew came, and a candidate can get his place in settleCandidate.
    if (authored.find("away")) {
        const std::string left = (now - TimeSpan::ofDays(8 + luckOf(number, 1, 20))).text();
        database().run("UPDATE guild_members SET away = 1, came = ?1, went = ?1 WHERE uid = ?2", left, president.uid);
    }
}

// The folk join from the weakest to the strongest; some stay free.
void openBook() {
    constexpr size_t kOneStaysFree = 7;
    auto next = guildFolk().begin();
    int number = 0;
    for (XmlNode authored : guildOffers()) {
        if (authored.name() != std::string_view("Guild")) continue;
        std::vector<const Folk*> members;
        while (members.size() < size_t(readInt(authored.attribute("members"), 1)) && next != guildFolk().end()) {
            const Folk& folk = *next++;
            // next has already moved on, so this counts from 1: the 7th, the 14th and so on are
            // left for findFree. A first guild of ten takes the 1st to 6th and the 8th to 11th.
            if (size_t(next - guildFolk().begin()) % kOneStaysFree) members.push_back(&folk);
        }
        addAuthored(++number, authored, members);
    }
}

int lastLevel() {
    Guild guild;
    while (!levelOf(guild).isLast) guild.level++;
    return guild.level;
}

// One of these that can't be would keep everybody from all guilds.
void mendValues() {
    for (auto [table, player] : {std::pair("guild_applications", "uid"),
                                 {"guild_candidates", "candidate"},
                                 {"guild_packets", "sender"},
                                 {"guild_shares", "taker"}})
        database().run(fillIn("DELETE FROM {0} WHERE typeof({1}) <> 'integer'", table, player).c_str());
    // If 10 is the last level, 0 becomes 1 and 99 becomes 10. Text that is no number is cast to 0
    // and so becomes 1.
    database().run("UPDATE guilds SET level = max(1, min(CAST(level AS INTEGER), ?1)) WHERE level NOT BETWEEN 1 AND ?1",
                   lastLevel());
    database().run("UPDATE guild_members SET post = ?1 WHERE post NOT BETWEEN ?2 AND ?1", int(kOrdinary),
                   int(kPresident));
}

// Where the database was damaged, a table can be gone that others still rely on.
void mendBook() {
    // The order matters: if the members are lost, their guilds go first, so that no authored one
    // is found and openBook makes them anew. Members without a guild are dropped only after that,
    // when the authored guilds are there again.
    database().run("DELETE FROM guilds WHERE guild NOT IN (SELECT guild FROM guild_members)");
    if (database().run("SELECT 1 FROM guilds WHERE guild < ? LIMIT 1", kFirstFounded).empty()) openBook();
    database().run("DELETE FROM guild_members WHERE guild NOT IN (SELECT guild FROM guilds)");
    database().run("DELETE FROM guild_shares WHERE packet NOT IN (SELECT date FROM guild_packets)");
    mendValues();
}

// What happened while the clock was wrong lies in the future: nobody would see its end.
void bringBack(DateTime now) {
    // Dates are compared as text, here as elsewhere. What lies ahead is set to the present, so
    // that the rows themselves are kept.
    for (auto [table, column] : {std::pair("guild_applications", "date"),
                                 {"guild_candidates", "date"},
                                 {"guild_leavers", "date"},
                                 {"guild_news", "date"},
                                 {"guild_messages", "date"},
                                 {"guilds", "founded"},
                                 {"guild_members", "came"},
                                 {"guild_members", "went"},
                                 {"guild_members", "seen"},
                                 {"guild_members", "joined"}})
        database().run(fillIn("UPDATE {0} SET {1} = ?1 WHERE {1} > ?1", table, column).c_str(), now.text());
    // Packets can't be set to the present like the rest: the date is their key, and two of them
    // would collide. Their shares go with the next mendBook.
    database().run("DELETE FROM guild_packets WHERE date > ?", now.text());
    database().run("DELETE FROM guild_allowances WHERE day > ?", dayOf(now));
}

// ---- The folk who look in

struct FolkVisit {
    DateTime when;
    int64_t uid;
    int guild;
};

// A visit gives 10 to 150: one part is the habit of the uid, the other changes with the day. With
// draws of 3 and 4 it is 10 * 8 = 80, and 200 in money. One visit in 40 also buys something.
GuildGift giftOn(int64_t uid, DateTime when) {
    constexpr int kVisitsForAGift = 40;
    const int64_t day = dayOf(when);
    const int contribution = 10 * (1 + luckOf(uid, 2, 6) + luckOf(uid, day, 10));
    const int money = contribution * 5 / 2, bought = !luckOf(uid, day + 1, kVisitsForAGift);
    // A visit made up for later must not count for the current week or day if it wasn't in it, so
    // these sums are compared with the present, not with the other visits.
    const bool isThisWeek = weekOf(when) == weekOf(serverTime()), isToday = when.isSameDay(serverTime());
    return {contribution, isThisWeek ? contribution : 0, money, isToday ? money : 0, bought, isThisWeek ? bought : 0};
}
void add(GuildGift& sum, const GuildGift& gift) {
    sum.contribution += gift.contribution;
    sum.ofWeek += gift.ofWeek;
    sum.money += gift.money;
    sum.moneyOfDay += gift.moneyOfDay;
    sum.bought += gift.bought;
    sum.boughtOfWeek += gift.boughtOfWeek;
}

void lookIn(DateTime since, DateTime now) {
    std::vector<FolkVisit> recent;  // packets that are older are gone
    for (auto& row : database().run("SELECT uid, guild FROM guild_members WHERE NOT away")) {
        const int64_t uid = parseInt64(row[0]);
        if (!findFolk(uid)) continue;
        const int guild = readInt(row[1], 0);
        GuildGift sum;
        for (int64_t day = dayOf(since); day <= dayOf(now); day++) {
            const auto visit = visitOf(uid, day);
            // since itself is excluded and now included: the next run begins at this now, so a
            // visit on the border counts once.
            if (!visit || visit->came <= since || visit->came > now) continue;
            add(sum, giftOn(uid, visit->came));
            if (visit->came > now - TimeSpan::ofDays(kPacketDays)) recent.push_back({visit->came, uid, guild});
        }
        // The whole time goes into one donation for each member, however many visits it had.
        if (sum.contribution) donate(uid, guild, sum);
    }
    // Visits of all members are mixed by time, since PacketHunt can only give shares of packets
    // released in earlier calls.
    std::ranges::sort(recent, {}, &FolkVisit::when);
    PacketHunt hunt;
    for (const FolkVisit& visit : recent) hunt.lookIn(visit.uid, visit.guild, visit.when);
}

// ---- Who wants to join

int levelOfFolk(const Folk& folk) { return readInt(recordField(folk.rival->uid, RecordField::Level), 1); }

// Somebody of about the president's strength who is in no guild, nor waits for this one
const Folk* findFree(const Guild& guild, const GuildMember& president, int64_t turn) {
    constexpr size_t kNearest = 12;
    std::set<std::string> taken;
    // Whoever waits at any guild counts as taken, not only who waits at this one.
    for (auto& row : database().run("SELECT uid FROM guild_members UNION SELECT uid FROM guild_applications"))
        taken.insert(row[0]);
    std::vector<const Folk*> free;
    for (const Folk& folk : guildFolk())
        if (folk.power >= guild.leastPower && !taken.contains(std::to_string(folk.uid))) free.push_back(&folk);
    // For a president of 1000, folk with 950, 1020 and 1300 are 50, 20 and 300 away, so 1020 comes
    // first. Luck then picks one of the nearest twelve.
    std::ranges::stable_sort(free, {}, [&](const Folk* folk) { return std::abs(folk->power - president.power); });
    free.resize(std::min(free.size(), kNearest));
    return free.empty() ? nullptr : free[size_t(luckOf(guild.number, turn, int(free.size())))];
}

// Word of a new guild gets around in its first hours.
void knockAt(const Guild& guild, const GuildMember& president, DateTime since, DateTime now) {
    constexpr int kMostWaiting = 6;
    const TimeSpan turn = TimeSpan::ofMinutes(5), isNewFor = TimeSpan::ofHours(1);
    const DateTime founded = DateTime::parse(guild.founded).value_or(DateTime());
    // Time is cut into turns of five minutes, numbered from tick 0, and starts with the first turn
    // after since, so that no turn is drawn twice. From 12:03 to 12:16 these are 12:05, 12:10 and
    // 12:15. Further back than three days nobody knocks.
    for (int64_t i = std::max(since, now - TimeSpan::ofDays(3)).ticks / turn.ticks + 1; i <= now.ticks / turn.ticks;
         i++) {
        const DateTime when(i * turn.ticks);
        // One turn in 2 brings somebody during the first hour, about six in all; later it is one
        // in 60, about one every five hours.
        if (when < founded || luckOf(guild.number, i, when - founded < isNewFor ? 2 : 60)) continue;
        // Counted anew each time, as the insert below may have added one.
        const int waiting =
            readInt(database().run("SELECT count(*) FROM guild_applications WHERE guild = ?", guild.number)[0][0], 0);
        const Folk* folk = findFree(guild, president, i);
        if (!folk || waiting >= kMostWaiting || isFull(guild)) return;
        if (guild.asksFirst)
            database().run("INSERT INTO guild_applications VALUES (?, ?, ?, ?, ?)", folk->uid, guild.number,
                           levelOfFolk(*folk), folk->power, when.text());
        else join(guild, folk->uid, folk->power);
    }
}

// Where one of the folk leads, he soon looks at who wants to join.
void answerApplications(const Guild& guild, DateTime now) {
    for (auto& row : database().run("SELECT uid, power, date FROM guild_applications WHERE guild = ? ORDER BY date",
                                    guild.number)) {
        const int64_t uid = parseInt64(row[0]);
        // The delay of 3 to 29 minutes hangs on uid and guild, so it is the same at every run.
        // With a draw of 10, an application of 12:00 is accepted by the first run from 12:13 on.
        const DateTime answered =
            DateTime::parse(row[2]).value_or(now) + TimeSpan::ofMinutes(3 + luckOf(uid, guild.number, 27));
        if (answered <= now && !isFull(guild)) join(guild, uid, readInt(row[1], 0));
    }
}

// ---- Who leads

const TimeSpan kCandidateWaits = TimeSpan::ofDays(2);

// Who has waited for so long takes the place of a president who hasn't come back.
void settleCandidate(const Guild& guild, const GuildMember& president, DateTime now) {
    const auto candidate = candidateOf(guild.number);
    // A president who has come since the application keeps his place, and the candidacy ends.
    if (!candidate || president.came > candidate->date) {
        database().run("DELETE FROM guild_candidates WHERE guild = ?", guild.number);
    } else if (candidate->date <= (now - kCandidateWaits).text()) {
        makePresident(guild.number, candidate->member.uid);
        tellNews(guild.number, marked(candidate->member.uid) + "申请会长成功，成为新会长");
    }
}

void lead(const Guild& guild, DateTime since, DateTime now) {
    const auto members = membersOf(guild.number);
    if (members.empty()) return;
    // Counts on membersOf giving the president first, or else the one who is to follow him.
    if (members[0].post != kPresident) makePresident(guild.number, members[0].uid);  // he stayed at another publisher
    settleCandidate(guild, members[0], now);
    // Folk knock only where an account leads. Where one of the folk does, just the applications
    // already there are answered.
    if (!findFolk(members[0].uid)) return knockAt(guild, members[0], since, now);
    answerApplications(guild, now);
    // Guilds made up of folk alone don't grow. The others rise by one step at most in a run.
    const bool isWatched = std::ranges::any_of(members, [](const GuildMember& one) { return !findFolk(one.uid); });
    if (isWatched && canGrow(guild)) grow(guild);
}
}

void liveGuilds() {
    const DateTime now = serverTime();
    const auto known = database().run("SELECT seen FROM guild_clock");
    DateTime since = now - TimeSpan::ofDays(5);  // of the first days there is something to see
    // After a long absence at most 60 days are replayed, which bounds the work of lookIn.
    if (!known.empty()) since = std::max(DateTime::parse(known[0][0]).value_or(now), now - TimeSpan::ofDays(60));
    // If since is ahead by a day or less, the next line just returns until the clock has passed it
    // by a minute. Only a greater lead counts as a wrong clock and has dates brought back.
    const bool wasClockWrong = since > now + TimeSpan::ofDays(1);
    if (now - since < TimeSpan::ofMinutes(1) && !wasClockWrong) return;
    // The table has no key, so the old row must go for the one read above to be the only one.
    database().run("DELETE FROM guild_clock");
    database().run("INSERT INTO guild_clock VALUES (?)", now.text());
    // Mending comes before anything relies on the tables. After a wrong clock there is no time to
    // replay, as since lies after now. Otherwise old packets must go before lookIn, because
    // PacketHunt loads whatever is in the table.
    mendBook();
    if (wasClockWrong) return bringBack(now);
    dropOldPackets();
    lookIn(since, now);
    for (const Guild& guild : allGuilds()) lead(guild, since, now);
}
