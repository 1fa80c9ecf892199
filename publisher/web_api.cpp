// The publisher's web API, for those who make the game: forms in any player's name, answered by the same operations
// that phones call. Each form bears a key that only they have.
#include <map>

#include "engine/base/bridge.h"
#include "engine/base/numbers.h"
#include "engine/base/paths.h"
#include "engine/base/text.h"
#include "engine/base/web.h"
#include "engine/base/xml.h"
#include "publisher/server.h"

namespace {
constexpr const char *kSdk = "com.kalv.gamecenter.sdk.offline.api.SdkAPI",
                     *kAlliances = "com.kalv.gamecenter.sdk.offline.api.AllianceAPI";

// The fields that become the operation's arguments, those with # as numbers. "" stays empty.
struct Form {
    const char *service, *operation;
    std::vector<std::string> fields = {};
};
const std::map<std::string, Form>& forms() {
    static const std::map<std::string, Form> all = {
        {"/vtxandroid/setArchive", {kSdk, "gameArchiveT", {"data"}}},
        {"/vtxandroid/getArchive", {kSdk, "getgameArchiveT", {"archive_type"}}},
        {"/vtxandroid/getGameParam", {kSdk, "getGameParamWithCallback", {"data", ""}}},
        {"/vtxandroid/pvp1GetNearScoreList", {kSdk, "getPvpUserListT"}},
        {"/vtxandroid/pvp1GetRival", {kSdk, "getPvpUserDataT", {"rival_id"}}},
        {"/vtxandroid/pvp1AddScore", {kSdk, "addPvpScoreT", {"is_win", "rival_score", "max_count", "my_score"}}},
        {"/vtxandroid/pvp1GetScoreRankList", {kSdk, "getPvpRankT", {"limit"}}},
        {"/vtxandroid/pvp3GetRandomRival", {kSdk, "get3V3RandomByRangeT"}},
        {"/vtxandroid/pvp3AddWins", {kSdk, "save3V3ScoreT", {"is_win", "max_count"}}},
        {"/vtxandroid/pvp3LastGetTop10", {kSdk, "get3V3Top10T"}},
        {"/vtxandroid/pvp3GetWinsRank", {kSdk, "get3V3RankT", {"#limit"}}},
        {"/vtxandroid/setAllRanks", {kSdk, "setAllRanksT", {"type", "value"}}},
        {"/vtxandroid/getAllRanks", {kSdk, "getAllRanksT", {"type"}}},
        {"/user/heartbeat", {kSdk, "checkHeartT"}},
        {"/user/mails", {kSdk, "getAllMailListT"}},
        {"/vtxalliance/createAlliance", {kAlliances, "createAlliance", {"name", "icon", "#fighting"}}},
        {"/vtxalliance/getAllianceId", {kAlliances, "queryUserAllianceId"}},
        {"/vtxalliance/applyJoinAlliance", {kAlliances, "intentJoinAlliance", {"#allianceId", "#level", "#fighting"}}},
        {"/vtxalliance/getAllianceInfo/id", {kAlliances, "queryAllianceById", {"#allianceId"}}},
        {"/vtxalliance/getAllianceInfo/name", {kAlliances, "queryAllianceByName", {"name"}}},
        {"/vtxalliance/getAllianceInfo/all", {kAlliances, "getAllAlliance"}},
        {"/vtxalliance/leaveAlliance", {kAlliances, "leaveAlliance", {"#allianceId", "target_id"}}},
        {"/vtxalliance/getApplyPresident", {kAlliances, "getIntentAlliancePresidentInfo", {"#allianceId"}}},
        {"/vtxalliance/joinAlliance", {kAlliances, "accessJoinAlliance", {"#allianceId", "join_uid", "#fighting"}}},
        {"/vtxalliance/refuseJoinAlliance", {kAlliances, "refuseJoinAlliance", {"#allianceId", "join_uid"}}},
        {"/vtxalliance/upgradeAlliance", {kAlliances, "upgradeAlliance", {"#allianceId", "#level"}}},
        {"/vtxalliance/updateAllianceInfo", {kAlliances, "updateAllianceInfo", {"#allianceId", "type", "#num"}}},
        {"/vtxalliance/getAllianceMembers", {kAlliances, "getAllianceUsers", {"#allianceId"}}},
        {"/vtxalliance/modifyAllianceInfo", {kAlliances, "modifyAllianceInfo", {"#allianceId", "type", "data"}}},
        {"/vtxalliance/enterGame", {kAlliances, "uploadEnterGameStatus", {"#allianceId"}}},
        {"/vtxalliance/exitGame", {kAlliances, "uploadExitGameStaus", {"#allianceId"}}},
        {"/vtxalliance/dynamicInfo", {kAlliances, "getAllianceDynamicInfo", {"#allianceId"}}},
        {"/vtxalliance/changePosition", {kAlliances, "changeAlliancePosition", {"#allianceId", "#type", "target_id"}}},
        {"/vtxalliance/applyPresident", {kAlliances, "intentAlliancePresident", {"#allianceId"}}},
        {"/vtxalliance/getApplyInfo", {kAlliances, "getIntentJoinAllianceDatas", {"#allianceId"}}},
        {"/vtxalliance/getAllianceRedPack", {kAlliances, "queryAllianceRedPackInfo", {"#allianceId"}}},
        {"/vtxalliance/openAllianceRedPack",
         {kAlliances, "uploadOpenAllianceRedPack", {"#allianceId", "target_id", "time"}}},
        {"/vtxalliance/getAllianceOnlineInfo", {kAlliances, "getAllianceOnlineInfo", {"#allianceId"}}},
        {"/vtxalliance/addSystemInfo", {kAlliances, "addAllianceSystemMessage", {"#allianceId", "", "message"}}},
        {"/vtxalliance/getSystemInfo", {kAlliances, "getAllianceSystemMessages", {"#allianceId"}}},
        {"/vtxalliance/getRoleInfo", {kAlliances, "queryRoleInfo", {"target_id"}}},
        {"/vtxalliance/likeNum", {kAlliances, "uploadLikeSomeoneEvent", {"target_id"}}},
        {"/vtxalliance/getChatServer", {kAlliances, "queryChatServerId"}}};
    return all;
}

std::string apiKey() {
    static const XmlDocument keys = XmlDocument::load(contentPath("keys.xml"));
    return keys.root().attribute("webApi");
}

const WebHost api("api.vantorix.example", [](const WebRequest& request) -> WebAnswer {
    const std::string kind = request.path == "/vtxalliance/getAllianceInfo" ? "/" + request.field("type") : "";
    const auto found = forms().find(request.path + kind);
    if (found == forms().end()) return {404};
    const int64_t uid = readInt64(request.field("guid"), 0);
    if (apiKey().empty() || request.field("singing") != apiKey() || uid <= 0) return {403};
    const Form& form = found->second;
    std::vector<BridgeValue> arguments;
    for (const std::string& field : form.fields)
        if (field.starts_with('#')) arguments.push_back(readInt(request.field(field.substr(1)), 0));
        else arguments.push_back(request.field(field));
    arguments.push_back(std::string("web"));
    return {200, answerTo(uid, [&] { AndroidClass(form.service).callWith(form.operation, arguments); })};
});
}
