#include "game/pvp/rivals.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/chat/heard.h"
#include "game/core/mdebug.h"

// The service's numbers choose pictures and texts: none may point beyond the last one.
static int tierOf(const Json& level) { return std::clamp(level.integer(), 0, MyInfo::kTiers - 1); }
static int countOf(const Json& number) { return std::max(0, number.integer()); }
static int scoreOf(const Json& number) {
    constexpr int kMost = 1'000'000'000;  // so that there is room for what is added
    return std::clamp(number.integer(), -kMost, kMost);
}

PvpData PvpData::Parse(const Json& lineUp) {
    if (!lineUp["ids"].size()) throw std::invalid_argument("a line-up without heroes");
    PvpData team;
    auto read = [&](const char* key, std::vector<int>& values, int least, int most) {
        const Json& list = lineUp[key];
        for (int i = 0; i < std::min(int(list.size()), kPlaces); i++)
            values[size_t(i)] = std::clamp(list[i].integer(values[size_t(i)]), least, most);
    };
    constexpr int kAnyId = 1'000'000, kTopLevel = 80, kTopStars = 6;
    read("ids", team.baseIds, 0, kAnyId);
    team.roleIds = team.baseIds;
    read("tids", team.roleIds, 0, kAnyId);
    read("lvs", team.roleLvs, 1, kTopLevel);
    read("sts", team.roleStars, 1, kTopStars);
    team.power = countOf(lineUp["p"]);
    for (auto& id : splitNonEmpty(lineUp["skl"].text(), "_")) team.skillId.push_back(readInt(id, 0));
    return team;
}

MyInfo MyInfo::Parse(const Json& info) {
    return {.wins = countOf(info["wins"]),
            .total = countOf(info["total"]),
            .still_win = countOf(info["still_win"]),
            .score = scoreOf(info["score"]),
            .lastScore = scoreOf(info["last_score"]),
            .level = tierOf(info["level"]),
            .lastLevel = tierOf(info["last_level"]),
            .rank = countOf(info["rank"]),
            .lastRank = countOf(info["last_rank"])};
}

UserData UserData::Parse(const Json& user) {
    if (user["uid"].text().empty()) throw std::invalid_argument("a player without a number");
    UserData data;
    data.uid = user["uid"].text();
    data.nickname = heardName(user["nickname"].text());
    data.baseData = PlayerData::ParseDamaged(user["base"].text());
    data.baseData.PlayerName = heardName(data.baseData.PlayerName);
    try {
        data.pvpData = PvpData::Parse(user["pvp"]);
    } catch (const std::exception&) {  // he stands there with the usual three
    }
    data.score = scoreOf(user["score"]);
    data.rank = countOf(user["rank"]);
    data.level = tierOf(user["level"]);
    data.wins = countOf(user["wins"]);
    data.total = countOf(user["total"]);
    data.still_win = countOf(user["still_win"]);
    return data;
}

std::optional<ServerJsonArray> ServerJsonArray::Parse(const std::string& text) {
    MDebug::Log("pvp存档下发数据" + text);
    const Json reply = Json::parse(text);
    if (!reply.is(Json::Object) || !reply["status"].exists()) {
        if (!text.empty()) MDebug::LogError("json格式不对，解析不成功" + text);
        return {};
    }
    ServerJsonArray answer;
    answer.status = reply["status"].integer();
    answer.msg = reply["msg"].text();
    if (answer.status != 1) return answer;
    const Json& data = reply["data"];
    for (auto& user : data["list"].items()) try {
            answer.list.push_back(UserData::Parse(user));
        } catch (const std::exception& e) { MDebug::LogError(std::string("left out of the list: ") + e.what()); }
    answer.myInfo = MyInfo::Parse(data["my_info"]);
    answer.count = countOf(data["count"]);
    return answer;
}
