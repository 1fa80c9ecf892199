// The publisher's web API, for those who make the game: forms in any player's name, answered by the same operations
// that phones call. Each form bears a key that only they have.
#include <map>

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/web.h"
#include "engine/base/xml.h"
#include "publisher/guild_life.h"
#include "publisher/server.h"

namespace {

// The fields that become the operation's arguments, those with # as numbers. "" stays empty.
struct Form {
    const char *service, *operation;
    std::vector<std::string> fields = {};
};
const std::map<std::string, Form>& forms() {
    static const std::map<std::string, Form> all = {
        {"/vtxandroid/setArchive", {kSdkClass, "gameArchiveT", {"data"}}},
        {"/vtxandroid/getArchive", {kSdkClass, "getgameArchiveT", {"archive_type"}}},
        {"/vtxandroid/getGameParam", {kSdkClass, "getGameParamWithCallback", {"data", ""}}},
        {"/vtxandroid/pvp1GetNearScoreList", {kSdkClass, "getPvpUserListT"}},
        {"/vtxandroid/pvp1GetRival", {kSdkClass, "getPvpUserDataT", {"rival_id"}}},
        {"/vtxandroid/pvp1AddScore", {kSdkClass, "addPvpScoreT", {"is_win", "rival_score", "max_count", "my_score"}}},
        {"/vtxandroid/pvp1GetScoreRankList", {kSdkClass, "getPvpRankT", {"limit"}}},
        {"/vtxandroid/pvp3GetRandomRival", {kSdkClass, "get3V3RandomByRangeT"}},
        {"/vtxandroid/pvp3AddWins", {kSdkClass, "save3V3ScoreT", {"is_win", "max_count"}}},
        {"/vtxandroid/pvp3LastGetTop10", {kSdkClass, "get3V3Top10T"}},
        {"/vtxandroid/pvp3GetWinsRank", {kSdkClass, "get3V3RankT", {"#limit"}}},
        {"/vtxandroid/setAllRanks", {kSdkClass, "setAllRanksT", {"type", "value"}}},
        {"/vtxandroid/getAllRanks", {kSdkClass, "getAllRanksT", {"type"}}},
        {"/user/heartbeat", {kSdkClass, "checkHeartT"}},
        {"/user/mails", {kSdkClass, "getAllMailListT"}},
        {"/vtxalliance/createAlliance", {kGuildClass, "createAlliance", {"name", "icon", "#fighting"}}},
        {"/vtxalliance/getAllianceId", {kGuildClass, "queryUserAllianceId"}},
        {"/vtxalliance/applyJoinAlliance", {kGuildClass, "intentJoinAlliance", {"#allianceId", "#level", "#fighting"}}},
        {"/vtxalliance/getAllianceInfo/id", {kGuildClass, "queryAllianceById", {"#allianceId"}}},
        {"/vtxalliance/getAllianceInfo/name", {kGuildClass, "queryAllianceByName", {"name"}}},
        {"/vtxalliance/getAllianceInfo/all", {kGuildClass, "getAllAlliance"}},
        {"/vtxalliance/leaveAlliance", {kGuildClass, "leaveAlliance", {"#allianceId", "target_id"}}},
        {"/vtxalliance/getApplyPresident", {kGuildClass, "getIntentAlliancePresidentInfo", {"#allianceId"}}},
        {"/vtxalliance/joinAlliance", {kGuildClass, "accessJoinAlliance", {"#allianceId", "join_uid", "#fighting"}}},
        {"/vtxalliance/refuseJoinAlliance", {kGuildClass, "refuseJoinAlliance", {"#allianceId", "join_uid"}}},
        {"/vtxalliance/upgradeAlliance", {kGuildClass, "upgradeAlliance", {"#allianceId", "#level"}}},
        {"/vtxalliance/updateAllianceInfo", {kGuildClass, "updateAllianceInfo", {"#allianceId", "type", "#num"}}},
        {"/vtxalliance/getAllianceMembers", {kGuildClass, "getAllianceUsers", {"#allianceId"}}},
        {"/vtxalliance/modifyAllianceInfo", {kGuildClass, "modifyAllianceInfo", {"#allianceId", "type", "data"}}},
        {"/vtxalliance/enterGame", {kGuildClass, "uploadEnterGameStatus", {"#allianceId"}}},
        {"/vtxalliance/exitGame", {kGuildClass, "uploadExitGameStaus", {"#allianceId"}}},
        {"/vtxalliance/dynamicInfo", {kGuildClass, "getAllianceDynamicInfo", {"#allianceId"}}},
        {"/vtxalliance/changePosition", {kGuildClass, "changeAlliancePosition", {"#allianceId", "#type", "target_id"}}},
        {"/vtxalliance/applyPresident", {kGuildClass, "intentAlliancePresident", {"#allianceId"}}},
        {"/vtxalliance/getApplyInfo", {kGuildClass, "getIntentJoinAllianceDatas", {"#allianceId"}}},
        {"/vtxalliance/getAllianceRedPack", {kGuildClass, "queryAllianceRedPackInfo", {"#allianceId"}}},
        {"/vtxalliance/openAllianceRedPack",
         {kGuildClass, "uploadOpenAllianceRedPack", {"#allianceId", "target_id", "time"}}},
        {"/vtxalliance/getAllianceOnlineInfo", {kGuildClass, "getAllianceOnlineInfo", {"#allianceId"}}},
        {"/vtxalliance/addSystemInfo", {kGuildClass, "addAllianceSystemMessage", {"#allianceId", "", "message"}}},
        {"/vtxalliance/getSystemInfo", {kGuildClass, "getAllianceSystemMessages", {"#allianceId"}}},
        {"/vtxalliance/getRoleInfo", {kGuildClass, "queryRoleInfo", {"target_id"}}},
        {"/vtxalliance/likeNum", {kGuildClass, "uploadLikeSomeoneEvent", {"target_id"}}},
        {"/vtxalliance/getChatServer", {kGuildClass, "queryChatServerId"}}};
    return all;
}

std::string apiKey() {
    static const XmlDocument keys = XmlDocument::load(contentPath("keys.xml"));
    return keys.root().attribute("webApi");
}

const WebHost api("api.vantorix.example", [](const WebRequest& request, WebHost::Reply reply) {
    const std::string kind = request.path == "/vtxalliance/getAllianceInfo" ? "/" + request.field("type") : "";
    const auto found = forms().find(request.path + kind);
    if (found == forms().end()) return reply({404});
    const int64_t uid = readInt64(request.field("guid"), 0);
    if (apiKey().empty() || request.field("singing") != apiKey() || uid <= 0) return reply({403});
    const Form& form = found->second;
    std::vector<BridgeValue> arguments;
    for (const std::string& field : form.fields)
        if (field.starts_with('#')) arguments.emplace_back(readInt(request.field(field.substr(1)), 0));
        else arguments.emplace_back(request.field(field));
    arguments.push_back(std::string("web"));
    askAs(
        uid,
        [reply](std::string text) {
            reply({200, std::move(text)});
        },
        [&] { AndroidClass(form.service).callWith(form.operation, arguments); });
});
}
