/*
 * Turns the guild service's JSON texts into the records that the pages use. Each Parse of a reply
 * hands its text to readReply, mostly by way of readLogged; UnionReply::read takes status and
 * message from the envelope, and a small reader then fills in the data if the status allows it.
 * The readers throw when something necessary is missing, and readReply answers that with a blank
 * reply, so callers get a whole record or none. The Parse functions of EventInfo and Dynamicmsg
 * differ: they turn short coded messages into sentences for the player.
 */
#include "game/guild/union_records.h"

#include <map>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "game/chat/heard.h"
#include "game/core/mdebug.h"

namespace {
// ---- Members that must be there; a reply without them is dropped as a whole

const Json& needed(const Json& from, const char* key) {
    // Throwing here ends the reading of the whole reply; readReply catches it and logs the key.
    // Members read straight from the JSON, without this check, may be missing.
    if (!from[key].exists()) throw std::runtime_error(std::string("the guild service says no ") + key);
    return from[key];
}
int asNumber(const Json& value, const char* key) {
    if (auto number = readInt(value.text())) return *number;
    throw std::runtime_error(std::string("the guild service says no number for ") + key);
}
int number(const Json& from, const char* key) { return asNumber(needed(from, key), key); }
// Only absence gives 0. A member that is there but holds no number still throws.
int numberIfThere(const Json& from, const char* key) { return from[key].exists() ? number(from, key) : 0; }
std::string word(const Json& from, const char* key) { return needed(from, key).text(); }

template <class Record>
std::vector<Record> readEach(const Json& list, Record (*readOne)(const Json&)) {
    // An empty list is fine and gives an empty result; a missing one throws. One bad entry costs
    // the whole list, as readOne's exception isn't caught here.
    if (!list.is(Json::List)) throw std::runtime_error("the guild service answers without its list");
    std::vector<Record> all;
    for (const Json& one : list.items()) all.push_back(readOne(one));
    return all;
}

// ---- One of each

// The titles are a text that holds an object with the members "1", "2", ...
std::vector<std::string> readTitles(const std::string& text) {
    const Json titles = Json::parse(text);
    std::vector<std::string> all;
    // Asks for the keys by number instead of taking the members in their stored order, so index 0
    // is sure to hold level 1. For {"1":"a","2":"b"} the size is 2 and the result is a, b. The
    // keys must run from 1 without gaps.
    for (size_t level = 1; level <= titles.size(); level++) all.push_back(titles[std::to_string(level)].text());
    return all;
}
DiscountInfo readBuyer(const Json& from) {
    return {word(from, "uid"), heardName(word(from, "name")), number(from, "times")};
}

// What lists say of a guild
UnionInof readListed(const Json& from) {
    // Shared by the list of guilds and the full record. Name, icon, leader's name and notice may
    // be missing; ids, level, times and counts may not, and the two conditions for joining become
    // 0.
    UnionInof guild;
    guild.id = number(from, "id");
    guild.name = from["name"].text();
    guild.icon = from["icon"].text();
    guild.level = number(from, "level");
    guild.role_name = heardName(from["role_name"].text());
    guild.ownerId = word(from, "ownerId");
    guild.create_time = word(from, "create_time");
    guild.update_time = word(from, "update_time");
    guild.current_count = number(from, "current_count");
    guild.total_count = number(from, "total_count");
    guild.need_approve = numberIfThere(from, "need_approve");
    guild.fighting_limit = numberIfThere(from, "fighting_limit");
    guild.notice = from["notice"].text();
    return guild;
}
UnionInof readGuild(const Json& from) {
    // Adds what only the reply about a single guild must hold. Using this reader for the list
    // would drop the list if its entries lack these members.
    UnionInof guild = readListed(from);
    guild.contribution = number(from, "contribution");
    guild.money = number(from, "money");
    guild.daily_money = number(from, "daily_money");
    guild.update_money = number(from, "update_money");
    guild.update_contribution = number(from, "update_contribution");
    guild.post = numberIfThere(from, "post");
    guild.discount = numberIfThere(from, "discount");
    guild.Levelprefix = readTitles(from["prefix"].text());
    // Like the titles, the buyers come as a text that holds JSON and has to be parsed a second
    // time. Without the member the list stays empty, but if it is there it must hold a list.
    if (from["discount_info"].exists())
        guild.Discountinfo = readEach(Json::parse(from["discount_info"].text()), readBuyer);
    return guild;
}

UnionMemberInfo readMember(const Json& from) {
    // The initialisers must keep the order in which the record declares its fields, or this
    // doesn't compile. The readers below that give no field names would compile with two fields of
    // one type swapped, so check their order by hand.
    return {.uid = word(from, "uid"),
            .role_name = heardName(from["role_name"].text()),
            .fighting = number(from, "fighting"),
            .allianceId = number(from, "allianceId"),
            .post = number(from, "post"),
            .contribution = number(from, "contribution"),
            .week_contribution = number(from, "week_contribution"),
            .crystal = number(from, "crystal"),
            .enter_time = from["enter_time"].text(),
            .exit_time = word(from, "exit_time"),
            .leave_time = word(from, "leave_time")};
}
ApplyInfo readApplicant(const Json& from) {
    return {word(from, "uid"), heardName(from["name"].text()), number(from, "level"), number(from, "fighting")};
}
Dynamicmsg readNews(const Json& from) { return {word(from, "time"), word(from, "message")}; }
EventInfo readEvent(const Json& from) {
    const std::string message = word(from, "message");
    // Keeps the coded message and adds the sentence made from it. readNews passes its message on
    // as it came.
    return {number(from, "type"), word(from, "id"), message, word(from, "time"), EventInfo::Parse(message)};
}
PackInfo readPack(const Json& from) {
    return {word(from, "uid"),         heardName(word(from, "name")),
            from["icon"].text(),       heardName(word(from, "redPackName")),
            number(from, "diamond"),   number(from, "number"),
            number(from, "remainNum"), word(from, "time")};
}
PackRank readSender(const Json& from) {
    return {word(from, "uid"), heardName(word(from, "name")), number(from, "count")};
}
// Takers come without a count, so that field keeps its default.
PackRank readTaker(const Json& from) { return {word(from, "uid"), heardName(word(from, "name"))}; }
UnionModelInfo readVisitor(const Json& from) {
    return {word(from, "uid"), heardName(word(from, "role_name")), number(from, "role_id")};
}

// ---- The whole

template <class Reply>
Reply readReply(const std::string& text, void (*readData)(const Json&, Reply&)) {
    Reply reply;
    try {
        // The status is set by read before readData runs, which is why the readers can test isFine
        // at once. They are passed as plain function pointers, so the lambdas below can't capture
        // anything, and the reply type has to be named in each call.
        readData(reply.read(text), reply);
    } catch (const std::exception& e) {
        logError(e.what());
        // Returns a new reply, not the one begun: that one may already bear a good status and
        // would pass for complete with half its data.
        return {};
    }
    return reply;
}
template <class Reply>
Reply readLogged(const std::string& text, void (*readData)(const Json&, Reply&)) {
    MDebug::Log(text);
    return readReply(text, readData);
}

std::string fillInCoded(const std::map<std::string, const char*>& templates, const std::string& coded) {
    auto parts = split(coded, "-");
    // Brings the parts to exactly three, so that a code without names, such as "4", can still be
    // indexed below. "3-A-B" picks template 3 and puts A and B into {0} and {1}. An unknown code
    // gives an empty text.
    parts.resize(3);
    auto found = templates.find(parts[0]);
    return found == templates.end() ? "" : fillIn(found->second, heardName(parts[1]), heardName(parts[2]));
}
}

Json UnionReply::read(const std::string& text) {
    // Leaving early, here and below, keeps the status the reply was made with and returns empty
    // data.
    if (text.empty()) return {};
    std::string mistake;
    const Json json = Json::parse(text, &mistake);
    // A parsing mistake alone is only logged; the reply is given up if what came out isn't an
    // object or has no members.
    if (!mistake.empty()) MDebug::Log(mistake);
    if (!json.is(Json::Object) || !json.size()) {
        logError("可能不是json或者没有内容，解析不成功");
        return {};
    }
    const auto answered = readInt(json["status"].text());
    if (!answered) MDebug::Log("没有status参数");
    // A missing or unreadable status becomes 0, the same as no answer at all.
    status = answered.value_or(0);
    msg = json["msg"].text();
    return json["data"];
}

std::string EventInfo::Parse(const std::string& coded) {
    // Built once, at the first call. "6-A-B" becomes "A已经加入B公会！"; in codes 1 to 5 the second part
    // names the red packet.
    static const std::map<std::string, const char*> kTemplates = {
        {"1", "恭喜发财，{0}给大家发了一个{1}，手快有，手慢无，快去抢！"},
        {"2", "大吉大利，{0}给大家发了一个{1}，手快有，手慢无，快去抢！"},
        {"3", "福利连连，{0}给大家发了一个{1}，手快有，手慢无，快去抢！"},
        {"4", "壕气冲天，{0}给大家发了一个{1}，手快有，手慢无，快去抢!"},
        {"5", "感谢{0}发出的{1}，老板大气！"},
        {"6", "{0}已经加入{1}公会！"}};
    return fillInCoded(kTemplates, coded);
}

std::string Dynamicmsg::Parse(const std::string& coded) {
    // The same form of code as for events, but the numbers mean other things: 1 is a red packet
    // there and a new member here. Code 3 takes who was sent away first, then who did it.
    static const std::map<std::string, const char*> kTemplates = {
        {"1", "<color=#EEAE04FF>{0}</color>加入了公会"},
        {"2", "<color=#EEAE04FF>{0}</color>主动离开了公会"},
        {"3", "<color=#EEAE04FF>{0}</color>被<color=#EEAE04FF>{1}</color>踢出公会"},
        {"4", "会长修改了公告"},
        {"5", "会长将<color=#EEAE04FF>{0}</color>任命为副会长"},
        {"6", "会长罢免了<color=#EEAE04FF>{0}</color>的副会长职位"},
        {"7", "<color=#EEAE04FF>{0}</color>将会长职位转让给<color=#EEAE04FF>{1}</color>"},
        {"8", "<color=#EEAE04FF>{0}</color>申请成为新的会长"},
        {"9", "<color=#EEAE04FF>{0}</color>申请会长成功，成为新会长"}};
    return fillInCoded(kTemplates, coded);
}

UnionIDinfo UnionIDinfo::Parse(const std::string& text) {
    return readLogged<UnionIDinfo>(text, [](const Json& data, UnionIDinfo& reply) {
        // The id is demanded only of a fine reply, so a refusal keeps its status and message
        // instead of being dropped for lack of data.
        if (reply.isFine()) reply.id = number(data, "id");
    });
}
UnionJsonAll UnionJsonAll::Parse(const std::string& text) {
    return readLogged<UnionJsonAll>(text, [](const Json& data, UnionJsonAll& reply) {
        if (reply.isFine()) reply.infos = readEach(data, readListed);
    });
}
UnionJsonSingle UnionJsonSingle::Parse(const std::string& text) {
    return readLogged<UnionJsonSingle>(text, [](const Json& data, UnionJsonSingle& reply) {
        if (!reply.isFine()) return;
        reply.info = readGuild(needed(data, "alliance"));
        reply.pre_exit_time = data["pre_exit_time"].text();
        // Despite the plural this is a single member, not a list; it is wrapped in a list of one.
        // Anything but an object leaves the list as it was.
        if (data["members"].is(Json::Object)) reply.members = {readMember(data["members"])};
    });
}
UnionMembersJson UnionMembersJson::Parse(const std::string& text) {
    return readLogged<UnionMembersJson>(text, [](const Json& data, UnionMembersJson& reply) {
        if (reply.isFine()) reply.members = readEach(data, readMember);
    });
}
UnionApplyInfoList UnionApplyInfoList::Parse(const std::string& text) {
    return readLogged<UnionApplyInfoList>(text, [](const Json& data, UnionApplyInfoList& reply) {
        if (reply.isFine()) reply.applyInfos = readEach(data, readApplicant);
    });
}
UnionDynamicInfo UnionDynamicInfo::Parse(const std::string& text) {
    return readLogged<UnionDynamicInfo>(text, [](const Json& data, UnionDynamicInfo& reply) {
        if (reply.isFine()) reply.applyInfos = readEach(data, readNews);
    });
}
URLbackInfo URLbackInfo::Parse(const std::string& text) {
    // Here data is just a yes or no: true if the reply is fine and brought an object.
    return readLogged<URLbackInfo>(
        text, [](const Json& data, URLbackInfo& reply) { reply.data = reply.isFine() && data.is(Json::Object); });
}
UnionerApply UnionerApply::Parse(const std::string& text) {
    return readLogged<UnionerApply>(text, [](const Json& data, UnionerApply& reply) {
        if (!reply.isFine()) return;
        reply.name = heardName(data["name"].text());
        reply.uid = word(data, "uid");
        reply.time = word(data, "time");
        reply.contribution = number(data, "contribution");
    });
}
EventInfoJson EventInfoJson::Parse(const std::string& text) {  // asked for every few minutes, so it isn't logged
    return readReply<EventInfoJson>(text, [](const Json& data, EventInfoJson& reply) {
        if (reply.isFine()) reply.SysInfos = readEach(data, readEvent);
    });
}
RedPackJson RedPackJson::Parse(const std::string& text) {
    return readLogged<RedPackJson>(text, [](const Json& data, RedPackJson& reply) {
        if (!reply.isFine()) return;
        // Both lists must be there, even if empty; if either is missing the packets are dropped
        // along with the ranks.
        reply.packs = readEach(data["redPacks"], readPack);
        reply.ranks = readEach(data["ranks"], readSender);
    });
}
GetRedPackJson GetRedPackJson::Parse(const std::string& text) {
    return readLogged<GetRedPackJson>(text, [](const Json& data, GetRedPackJson& reply) {
        // These two refusals are read on, because they too tell who has taken from the packet.
        // Other failures keep only status and message.
        if (!reply.isFine() && reply.status != kNoneLeft && reply.status != kHadIt) return;
        // Takers come as a list or as one bare object. Whatever isn't a filled list is read as a
        // single taker, and without uid and name the reply is dropped.
        if (data.size() && data.is(Json::List)) reply.ranks = readEach(data, readTaker);
        else reply.ranks = {readTaker(data)};
    });
}
UnionModelJson UnionModelJson::Parse(const std::string& text) {
    return readLogged<UnionModelJson>(text, [](const Json& data, UnionModelJson& reply) {
        if (reply.isFine()) reply.infos = readEach(data, readVisitor);
    });
}
