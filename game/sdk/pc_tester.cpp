/*
 * Sends small requests to the publisher's web API and hands the text of the reply to the caller's
 * callback. A public method mostly picks a path and turns its arguments into named text fields.
 * From there the way leads through getFromServer, which adds the uid kept in this object, or
 * through askGuild, which first puts the guild's number in front. Both arrive in
 * getFromServerByuid, which starts the routine that posts, waits and calls back. The uid is read
 * when a request is made, so it has to be set before the call that is to use it.
 */
#include "game/sdk/pc_tester.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/core/player_data_manager.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/fight_team.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/web_api.h"

// An explicit instantiation may stand only once in a program, so SingleMono's members for PCTester
// are generated here and must not be instantiated like this in a second source file.
template class SingleMono<PCTester>;
DESCRIBE_TYPE(PCTester, fields(uid))

void PCTester::getFromServerByuid(const char* path, Text who, Fields fields, Answer callback) {
    // The log gets the address and the path, but neither the fields nor the name that is asked
    // for.
    logInfo(fillIn("{0}/{1}", WebApi::kAddress, path));
    // An empty name becomes the player's own UID at this one point, so getFromServer, askGuild and
    // CreatUnion needn't check for it.
    start(ask(path, who.empty() ? QKalvora::UID() : who, std::move(fields), std::move(callback)));
}
// The parameters are values because they must outlive the wait: a coroutine copies them into its
// frame, while a reference to a caller's temporary would dangle after the first suspension.
Routine PCTester::ask(std::string path, std::string who, Fields fields, Answer callback) {
    WebCall call = WebApi::post(path, who, fields);
    co_await call;
    // The text is passed on without a look at whether the request succeeded; judging it is left to
    // the callback.
    callback(call.answer().text);
}
void PCTester::askGuild(const char* path, int guild, Answer callback, Fields more) {
    // The guild's number goes before the other fields: guild 7 with a level of 3 is sent as
    // allianceId=7, level=3. `more` is this call's own copy, so the insertion doesn't reach the
    // caller.
    more.insert(more.begin(), {"allianceId", textOf(guild)});
    getFromServer(path, std::move(more), std::move(callback));
}

// ---- Saves, arena and boards --------------------------------------------------------------------------------------

void PCTester::GameArchive(Text data, Action<bool, std::string> callback) { VirtulGameArchive(data, callback, uid); }
void PCTester::VirtulGameArchive(Text data, Action<bool, std::string> callback, Text who) {
    // `who` goes on as it is; if it's empty, the request is made for the player and not for `uid`.
    // GameArchive is the way that passes `uid`.
    getFromServerByuid("vtxandroid/setArchive", who, {{"data", data}}, Answer([callback](const std::string& reply) {
                           logInfo(reply);
                           // Only a status that reads as "1" counts as taken. The whole reply goes
                           // along, so that the caller can find out why it wasn't.
                           callback(Json::parse(reply)["status"].text() == "1", reply);
                       }));
}
void PCTester::getGameArchive(Text archive_type, Answer callback) {
    getFromServer("vtxandroid/getArchive", {{"archive_type", archive_type}}, callback);
}
void PCTester::getPvpUserList(Answer callback) { getFromServer("vtxandroid/pvp1GetNearScoreList", {}, callback); }
void PCTester::getPvpUserData(Text fuid, Answer callback) {
    getFromServer("vtxandroid/pvp1GetRival", {{"rival_id", fuid}}, callback);
}
void PCTester::addPvpScore(bool is_win, int rival_score, int max_count, int my_score, Answer callback) {
    // Fields carry nothing but text, so numbers go through textOf, and the bool first becomes an
    // int: a win is sent as "1", a defeat as "0".
    getFromServer("vtxandroid/pvp1AddScore",
                  {{"is_win", textOf(int(is_win))},
                   {"rival_score", textOf(rival_score)},
                   {"max_count", textOf(max_count)},
                   {"my_score", textOf(my_score)}},
                  callback);
}
void PCTester::getPvpRank(int limit, Answer callback) {
    getFromServer("vtxandroid/pvp1GetScoreRankList", {{"limit", textOf(limit)}}, callback);
}
void PCTester::save3V3Archive(Text, Answer) { logError("功能废弃"); }
void PCTester::get3V3RandomByRange(Answer callback) { getFromServer("vtxandroid/pvp3GetRandomRival", {}, callback); }
void PCTester::save3V3Score(bool is_win, int max_count, Answer callback) {
    getFromServer("vtxandroid/pvp3AddWins", {{"is_win", textOf(int(is_win))}, {"max_count", textOf(max_count)}},
                  callback);
}
void PCTester::get3V3Top10(Answer callback) { getFromServer("vtxandroid/pvp3LastGetTop10", {}, callback); }
void PCTester::get3V3Rank(int limit, Answer callback) {
    getFromServer("vtxandroid/pvp3GetWinsRank", {{"limit", textOf(limit)}}, callback);
}
void PCTester::setAllRanks(Text type, Text value, Answer callback) {
    getFromServer("vtxandroid/setAllRanks", {{"type", type}, {"value", value}}, callback);
}
void PCTester::getAllRanks(Text type, Answer callback) {
    getFromServer("vtxandroid/getAllRanks", {{"type", type}}, callback);
}
// The callback is empty, so nobody gets to see this reply, and it isn't logged either.
void PCTester::GetGameParam(Text json) { getFromServer("vtxandroid/getGameParam", {{"data", json}}, {}); }

// ---- Guilds -------------------------------------------------------------------------------------------------------

void PCTester::CreatUnion(Text UnionName, Text icon, Answer onSuccess, Text who) {
    // The name is looked for in three steps: `who`, then `uid`, then the player's own UID in
    // getFromServerByuid. The fighting power is that of the team in the running game, even if
    // another player is named as the one who asks.
    getFromServerByuid(
        "vtxalliance/createAlliance", who.empty() ? uid : who,
        {{"icon", icon}, {"fighting", textOf(FightTeam::Instance()->GetMaxTotalPower())}, {"name", UnionName}},
        onSuccess);
}
void PCTester::GetUnionID(Answer onSuccess) { getFromServer("vtxalliance/getAllianceId", {}, onSuccess); }
void PCTester::ApplyJoinUnion(int UnionNameId, int fightPower, Answer onSuccess) {
    // The power comes from the caller, but the level is read from the player data of the running
    // game, whoever `uid` names.
    askGuild("vtxalliance/applyJoinAlliance", UnionNameId, onSuccess,
             {{"fighting", textOf(fightPower)}, {"level", textOf(PlayerDataManager::Instance()->Player.Level)}});
}
void PCTester::GetUnionInfo(Text type, Text arg, Answer onSuccess) {
    Fields fields{{"type", type}};
    // The type decides under which name `arg` is sent: "id" with "12" gives allianceId=12, "name"
    // gives name=12. With another type, like "all", `arg` isn't sent. That is why this doesn't go
    // through askGuild, which adds a guild's number in each case.
    if (type == "id") fields.emplace_back("allianceId", arg);
    if (type == "name") fields.emplace_back("name", arg);
    getFromServer("vtxalliance/getAllianceInfo", fields, onSuccess);
}
void PCTester::ExitUnionInfo(int UnionId, Text tagetId, Answer onSuccess) {
    askGuild("vtxalliance/leaveAlliance", UnionId, onSuccess, {{"target_id", tagetId}});
}
void PCTester::GetApplyPerInfo(int UnionId, Answer onSuccess) {
    askGuild("vtxalliance/getApplyPresident", UnionId, onSuccess);
}
void PCTester::AgreeUnionApply(int UnionId, Text joinId, int joinfight, Answer onSuccess) {
    askGuild("vtxalliance/joinAlliance", UnionId, onSuccess, {{"join_uid", joinId}, {"fighting", textOf(joinfight)}});
}
void PCTester::RefuseUnionApply(int UnionId, Text joinId, Answer onSuccess) {
    askGuild("vtxalliance/refuseJoinAlliance", UnionId, onSuccess, {{"join_uid", joinId}});
}
void PCTester::UpLevelUnion(int UnionId, int level, Answer onSuccess) {
    askGuild("vtxalliance/upgradeAlliance", UnionId, onSuccess, {{"level", textOf(level)}});
}
void PCTester::UpdateUnionData(int UnionId, UnionAssetType assetType, int num, Answer onSuccess) {
    // The enumerator's name itself is what the server gets, so renaming one in UnionAssetType
    // changes the request.
    askGuild("vtxalliance/updateAllianceInfo", UnionId, onSuccess,
             {{"type", std::string(enumName(assetType))}, {"num", textOf(num)}});
}
void PCTester::GetUnionMembers(int UnionId, Answer onSuccess) {
    askGuild("vtxalliance/getAllianceMembers", UnionId, onSuccess);
}
void PCTester::ModifyUnionInfo(int UnionId, UnionModifyType type, Text value, Answer onSuccess, int index) {
    Json data;
    data["value"] = value;
    // Only a prefix has a position; for the other types `index` is dropped without notice. A
    // prefix "A" at 2 gives an object with the value "A" and the index "2" as text, which then
    // travels as JSON inside the single field `data`.
    if (type == UnionModifyType::prefix) data["index"] = textOf(index);
    askGuild("vtxalliance/modifyAllianceInfo", UnionId, onSuccess,
             {{"type", std::string(enumName(type))}, {"data", data.write()}});
}
void PCTester::EnterUnion(int UnionId, Answer onSuccess) { askGuild("vtxalliance/enterGame", UnionId, onSuccess); }
void PCTester::ExitUnion(int UnionId, Answer onSuccess) { askGuild("vtxalliance/exitGame", UnionId, onSuccess); }
void PCTester::GetDynamicInfo(int Unionid, Answer onSuccess) {
    askGuild("vtxalliance/dynamicInfo", Unionid, onSuccess);
}
void PCTester::ChangeUnionPost(int Unionid, Text targetID, int type, Answer onSuccess) {
    askGuild("vtxalliance/changePosition", Unionid, onSuccess, {{"target_id", targetID}, {"type", textOf(type)}});
}
void PCTester::ApplyUnionPost(int Unionid, Answer onSuccess) {
    askGuild("vtxalliance/applyPresident", Unionid, onSuccess);
}
void PCTester::GetUnionApplyInfo(int UnionId, Answer onSuccess) {
    askGuild("vtxalliance/getApplyInfo", UnionId, onSuccess);
}
void PCTester::GetRedPack(int unionId, Answer onSuccess) {
    askGuild("vtxalliance/getAllianceRedPack", unionId, onSuccess);
}
void PCTester::ClickRedPack(int unionId, Text targetId, Text time, Answer onSuccess) {
    askGuild("vtxalliance/openAllianceRedPack", unionId, onSuccess, {{"target_id", targetId}, {"time", time}});
}
void PCTester::GetModelInfo(int unionId, Answer onSuccess) {
    askGuild("vtxalliance/getAllianceOnlineInfo", unionId, onSuccess);
}
void PCTester::AddSystemInfo(int unionId, int type, Text name1, Text name2, Answer onSuccess) {
    // The three parts are joined by dashes into one text: type 3 with "Ann" and "Bob" becomes
    // "3-Ann-Bob".
    askGuild("vtxalliance/addSystemInfo", unionId, onSuccess, {{"message", fillIn("{0}-{1}-{2}", type, name1, name2)}});
}
void PCTester::GetSystemInfo(int unionId, Answer onSuccess) {
    askGuild("vtxalliance/getSystemInfo", unionId, onSuccess);
}

// ---- Chat, heartbeat and mail -------------------------------------------------------------------------------------

void PCTester::AddWorldMsg(Text nickname, Text msg, Answer onSuccess) {
    // World chat shares the path of AddSystemInfo: guild 0 stands in the guild's place and 1001 in
    // the type's, followed by the nickname and the text.
    askGuild("vtxalliance/addSystemInfo", 0, onSuccess, {{"message", "1001-" + nickname + "-" + msg}});
}
void PCTester::GetChatInfo(Text targetUID, Answer onSuccess) {
    getFromServer("vtxalliance/getRoleInfo", {{"target_id", targetUID}}, onSuccess);
}
void PCTester::AddLike(Text targetUID, Answer onSuccess) {
    getFromServer("vtxalliance/likeNum", {{"target_id", targetUID}}, onSuccess);
}
void PCTester::GetServerID(Answer onSuccess) { getFromServer("vtxalliance/getChatServer", {}, onSuccess); }
// The device's id isn't read for this; a fixed "1" is sent, so it works on a computer as well.
void PCTester::CheckHeart(Answer onSuccess) { getFromServer("user/heartbeat", {{"androidid", "1"}}, onSuccess); }
// The list is only passed on as text: no mail is opened, given out or marked here.
void PCTester::GetMailist(Answer callback) { getFromServer("user/mails", {}, callback); }
