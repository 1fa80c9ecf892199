/*
 * Releases red packets, lists them and hands out their shares, to accounts through the two
 * operations and to folk through PacketHunt. Accounts release packets by paying: countPaid
 * compares the total with what it was when the week began. Both ways go through release, which
 * finds a free date, stores the packet and tells the chat. What is left is not stored but follows
 * from the number of rows in guild_shares, so a share is taken by adding a row.
 */
#include "publisher/guild_packets.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/xml.h"
#include "publisher/accounts.h"
#include "publisher/arena.h"
#include "publisher/guild_book.h"
#include "publisher/guild_life.h"
#include "publisher/line_ups.h"
#include "publisher/payments.h"
#include "publisher/rivals.h"
#include "publisher/server.h"

namespace {
// Its date names a packet, also in the players' saves: there are no two of the same second.
const Table packetTable("guild_packets",
                        "date TEXT PRIMARY KEY, guild INTEGER, sender INTEGER, name TEXT, diamond INTEGER, "
                        "shares INTEGER");
// The key allows a member one share of a packet; a second insert would fail, so both openPacket
// and PacketHunt check before they insert.
const Table shareTable("guild_shares", "packet TEXT, taker INTEGER, date TEXT, PRIMARY KEY (packet, taker)");
// What a member had paid when the week began and when he was heard of last, and how many packets that has released.
const Table payerTable("guild_payers",
                       "uid INTEGER PRIMARY KEY, week INTEGER, before INTEGER, total INTEGER, "
                       "released INTEGER");

constexpr int kNoneLeft = 4028, kHasShare = 4029;  // statuses
constexpr int kDaysWhenEmpty = 1;
// Who asks for his share again so soon hasn't heard the answer. His game books each packet once.
const TimeSpan kAskedAgain = TimeSpan::ofHours(1);

struct PacketKind {
    std::string name;
    int leastPaid, diamond, shares;
};
// The order of the rows matters: the index is the kind, and countPaid goes through them from the
// first on, so the amounts have to rise.
const std::vector<PacketKind>& packetKinds() {
    static const std::vector<PacketKind> all = [] {
        std::vector<PacketKind> read;
        const XmlDocument table = XmlDocument::load(contentPath("tables/GroupRedPacket.xml"));
        for (XmlNode row : table.root())
            read.push_back({row.attribute("name"), readInt(row.attribute("chargemin"), 0),
                            readInt(row.attribute("diamond"), 0), readInt(row.attribute("number"), 0)});
        return read;
    }();
    return all;
}

std::string release(int64_t uid, int guild, size_t kind, DateTime when) {  // gives its date
    // If 12:00:00 and 12:00:01 are taken, the packet gets 12:00:02. Callers must use the date
    // given back, not the one they passed.
    while (!database().run("SELECT 1 FROM guild_packets WHERE date = ?", when.text()).empty())
        when += TimeSpan::ofSeconds(1);
    const PacketKind& packet = packetKinds()[kind];
    database().run("INSERT INTO guild_packets VALUES (?, ?, ?, ?, ?, ?)", when.text(), guild, uid, packet.name,
                   packet.diamond, packet.shares);
    database().run("UPDATE guild_members SET packets = packets + 1 WHERE uid = ?", uid);
    // The number in front is the kind counted from 1, so kind 0 begins with "1-"; tellMessages
    // reads it back as the type.
    tellChat(guild, fillIn("{0}-{1}-{2}", kind + 1, codable(playerName(uid)), packet.name), when);
    return when.text();
}

struct Packet {
    std::string date, name;
    int64_t sender;
    int diamond, shares, left;
    bool isListed() const {
        const auto published = DateTime::parse(date);
        // Both terms run from the release, not from the last share taken: a packet emptied on its
        // third day disappears at once. One whose date can't be read isn't listed.
        return published && serverTime() < *published + TimeSpan::ofDays(left > 0 ? kPacketDays : kDaysWhenEmpty);
    }
};
std::vector<Packet> packetsOf(int guild) {
    std::vector<Packet> all;
    for (auto& row : database().run("SELECT date, name, sender, diamond, shares, "
                                    "shares - (SELECT count(*) FROM guild_shares WHERE packet = p.date) "
                                    "FROM guild_packets p WHERE guild = ? ORDER BY date DESC",
                                    guild))
        all.push_back({row[0], row[1], parseInt64(row[2]), readInt(row[3], 0), readInt(row[4], 0), readInt(row[5], 0)});
    std::erase_if(all, [](const Packet& packet) { return !packet.isListed(); });
    return all;
}

Json describe(const Packet& packet) {
    Json one;
    one["uid"] = std::to_string(packet.sender);
    one["name"] = playerName(packet.sender);
    one["icon"] = recordField(packet.sender, RecordField::Icon);
    one["redPackName"] = packet.name;
    one["diamond"] = packet.diamond;
    one["number"] = packet.shares;
    one["remainNum"] = packet.left;
    one["time"] = packet.date;
    return one;
}

Json listPackets(int guild) {
    askingMember(guild);
    Json data;
    data["redPacks"] = data["ranks"] = Json::list();
    for (const Packet& packet : packetsOf(guild)) data["redPacks"].add(describe(packet));
    auto senders = membersOf(guild);
    std::erase_if(senders, [](const GuildMember& member) { return !member.packets; });
    // Members with equally many packets stay in the order of membersOf.
    std::ranges::stable_sort(senders, std::greater(), &GuildMember::packets);
    for (const GuildMember& sender : senders) {
        Json one;
        one["uid"] = std::to_string(sender.uid);
        one["name"] = playerName(sender.uid);
        one["count"] = sender.packets;
        data["ranks"].add(one);
    }
    return accepted(data);
}

Json withTakers(int status, const std::string& date) {
    Json reply = accepted(Json::list());
    reply["status"] = status;
    // Shares taken in the same second follow in the order they were added, by rowid.
    for (auto& row : database().run("SELECT taker FROM guild_shares WHERE packet = ? ORDER BY date, rowid", date)) {
        Json taker;
        taker["uid"] = row[0];
        taker["name"] = playerName(parseInt64(row[0]));
        reply["data"].add(taker);
    }
    return reply;
}

Json openPacket(int guild, std::string sender, std::string date) {
    const int64_t uid = askingMember(guild).uid;
    const auto all = packetsOf(guild);
    const auto packet = std::ranges::find_if(
        all, [&](const Packet& one) { return one.date == date && std::to_string(one.sender) == sender; });
    if (packet == all.end()) throw Refusal{0, "这个红包已经过期了"};
    // Asked before looking at what is left, so that who took the last share and asks again isn't
    // told that there is none. With a share of 12:00, he gets 1 again at 12:30, but kHasShare at
    // 13:30.
    const auto had = database().run("SELECT date FROM guild_shares WHERE packet = ? AND taker = ?", date, uid);
    if (!had.empty()) return withTakers(had[0][0] > (serverTime() - kAskedAgain).text() ? 1 : kHasShare, date);
    if (packet->left <= 0) return withTakers(kNoneLeft, date);
    database().run("INSERT INTO guild_shares VALUES (?, ?, ?)", date, uid, serverTime().text());
    return withTakers(1, date);
}

const BridgeClass packets(kGuildClass, {
                                           guildOperation("queryAllianceRedPackInfo", listPackets),
                                           guildOperation("uploadOpenAllianceRedPack", openPacket),
                                       });
}

void startCounting(int64_t uid) {
    // Without a row, countPaid takes the present total as the start, so what he paid before
    // joining releases nothing.
    database().run("DELETE FROM guild_payers WHERE uid = ?", uid);
    if (const auto total = paidBy(uid)) countPaid(uid, *total);
}

// Each week anew: the first packet at the first row's amount, the next one at the second's.
void countPaid(int64_t uid, int64_t total) {
    const auto member = membershipOf(uid);
    if (!member) return;
    const int64_t week = weekOf(serverTime());
    const auto known = database().run("SELECT week, before, total, released FROM guild_payers WHERE uid = ?", uid);
    // Without a row, counting starts at the present total. In the same week the old start stays;
    // in a new one the last known total becomes the start, so what was paid between the last count
    // and this one belongs to the new week.
    int64_t before = total;
    size_t released = 0;
    if (!known.empty() && parseInt64(known[0][0]) == week) {
        before = parseInt64(known[0][1]);
        released = size_t(readInt(known[0][3], 0));
    } else if (!known.empty()) before = parseInt64(known[0][2]);
    // Say the amounts are 60 and 300 and the week began at 1000. A total of 1100 releases the
    // first packet, and 1300 later only the second, as released is kept. A total of 1300 at once
    // releases both, and release gives them different seconds.
    while (released < packetKinds().size() && total - before >= packetKinds()[released].leastPaid)
        release(uid, member->guild, released++, serverTime());
    // Written even if nothing was released, since total may be the start of the next week.
    database().run("INSERT OR REPLACE INTO guild_payers VALUES (?, ?, ?, ?, ?)", uid, week, before, total,
                   int(released));
}

// Loads all packets and their takers once, so that lookIn needn't query them for each visit. A
// packet nobody has taken from gets an empty set here and has all its shares left.
PacketHunt::PacketHunt() {
    std::map<std::string, std::set<int64_t>> takers;
    for (auto& row : database().run("SELECT packet, taker FROM guild_shares"))
        takers[row[0]].insert(parseInt64(row[1]));
    for (auto& row : database().run("SELECT guild, date, shares FROM guild_packets")) {
        auto& had = takers[row[1]];
        open[readInt(row[0], 0)].push_back({row[1], readInt(row[2], 0) - int(had.size()), had});
    }
}

// Must be called in the order of time, since packets released by earlier calls are kept in open
// for the later ones.
void PacketHunt::lookIn(int64_t uid, int guild, DateTime when) {
    constexpr int kVisitsForOne[] = {8, 30, 120, 500};
    const int64_t minute = when.ticks / TimeSpan::ofMinutes(1).ticks;
    // Begins with the last kind, at one visit in 500, and goes down to the first, at one in 8. The
    // first hit ends it, so a visit releases one packet at most. The smaller size counts if the
    // table has fewer rows.
    for (size_t kind = std::min(std::size(kVisitsForOne), packetKinds().size()); kind-- > 0;)
        if (!luckOf(uid, minute + int64_t(kind), kVisitsForOne[kind])) {
            open[guild].push_back({release(uid, guild, kind, when), packetKinds()[kind].shares, {}});
            break;
        }
    const std::string now = when.text(), oldest = (when - TimeSpan::ofDays(kPacketDays)).text();
    // The packet just released is in this list too, but its date is not before now, so he takes no
    // share of it on this visit.
    for (Open& packet : open[guild]) {
        if (packet.left <= 0 || packet.date >= now || packet.date <= oldest) continue;
        // insert tells whether he is new among the takers; if not, nothing is counted or stored,
        // which also keeps the key of guild_shares unique.
        if (!packet.takers.insert(uid).second) continue;
        packet.left--;
        database().run("INSERT INTO guild_shares VALUES (?, ?, ?)", packet.date, uid, now);
    }
}

void dropOldPackets() {
    // A share holds the date of its packet, so the same limit removes both together, even a share
    // that was taken later.
    const std::string end = (serverTime() - TimeSpan::ofDays(kPacketDays)).text();
    database().run("DELETE FROM guild_packets WHERE date < ?", end);
    database().run("DELETE FROM guild_shares WHERE packet < ?", end);
}
