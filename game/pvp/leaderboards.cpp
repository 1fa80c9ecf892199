/*
 * Carries values to the leaderboards and turns their answers into ServerRankData. Sending is done
 * without a callback to the feature, while GetRankData passes the raw reply on, and the receiver
 * chooses how to read it: Parse leaves a failure to him, AnyalRankData's counterpart for pages
 * also tells the player.
 */
#include "game/pvp/leaderboards.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/screen/widget.h"
#include "game/core/mdebug.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/hero_data.h"
#include "game/items/lookups.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/web_api.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(SendRankInfo)
DESCRIBE_TYPE(RankInfo, fields(RankSign, RankDescrib, Rank, Score, WinRate, WinningStreak))
template class SingleMono<SendRankInfo>;

// Only the board of the strongest hero gets JSON, with the hero's ID, level and quality as role1
// to role3; Parse reads them back under the same names. Without a hero the plain number is sent
// there, too.
static std::string valueText(RANK_TYPE type, int value, const Shared<HeroData>& hero) {
    if (type != RANK_TYPE::role_highest_fighting_power || !hero) return textOf(value);
    Json entry;
    entry["value"] = value;
    entry["role1"] = textOf(hero->RoleID);
    entry["role2"] = textOf(hero->Level);
    entry["role3"] = textOf(hero->Quality);
    return entry.write();
}

void SendRankInfo::SendRankData(RANK_TYPE type, int value, const Shared<HeroData>& heroData) {
    QKalvora::setAllRanks(textOf(int(type)), valueText(type, value, heroData), {});
}
void SendRankInfo::SendRankData(RANK_TYPE type, int value, const Shared<HeroData>& heroData, const std::string& uid) {
    auto me = Instance();
    me->start(me->sendAs(uid, type, valueText(type, value, heroData)));
}
// The strings are taken by value because the coroutine goes on after its caller has returned, when
// references might be dangling.
Routine SendRankInfo::sendAs(std::string uid, RANK_TYPE type, std::string value) {
    WebCall call = WebApi::post("vtxandroid/setAllRanks", uid, {{"type", textOf(int(type))}, {"value", value}});
    co_await call;
    logError(call.answer().text);
}

void SendRankInfo::GetRankData(RANK_TYPE type, Action<std::string> onGetOver) {
    logDebug("ranktype:" + enumName(type));
    QKalvora::getAllRanks(textOf(int(type)), onGetOver);
}

// ---- Boards -------------------------------------------------------------------------------------------------------

std::optional<ServerRankData> ServerRankData::Parse(const std::string& reply) {
    MDebug::LogError(reply);
    const Json json = Json::parse(reply);
    if (!json["status"].exists()) return {};
    ServerRankData board{.status = json["status"].integer(), .msg = json["msg"].text()};
    // A refusal is returned with its status and message but no board, so callers must check for
    // status 1 before they use the rest.
    if (board.status != 1) return board;
    const Json& data = json["data"];
    const int type = data["type"].integer();
    // Callers use the type as an index, so a number outside 1 to 6 makes the whole answer void.
    if (type <= 0 || type > int(RANK_TYPE::role_highest_fighting_power)) return {};
    board.type = RANK_TYPE(type);
    board.myRank = MyInfo::Parse(data["my_info"]);
    const bool hasHeroes = board.type == RANK_TYPE::role_highest_fighting_power;
    // The try stands inside the loop: one unreadable player is logged and left out, and the others
    // stay.
    for (size_t i = 0; i < data["list"].size(); i++) try {
            board.ranking_info.push_back(UserData::Parse(data["list"][int(i)]));
            if (!hasHeroes) continue;
            const Json& hero = data["role_info"][int(i)];
            // An empty entry is added before the hero is read. A player without one thus still
            // takes up a place, and role_info stays in step with ranking_info.
            board.role_info.emplace_back();
            if (hero.is(Json::Object))
                board.role_info.back() =
                    Role_Info{hero["role1"].integer(), hero["role2"].integer(), hero["role3"].integer()};
        } catch (const std::exception& e) { logError(std::string("a player is missing on a board: ") + e.what()); }
    return board;
}

std::optional<ServerRankData> SendRankInfo::AnalyRankData(const std::string& reply) {
    // A reply that doesn't mention my_info is turned down before parsing, whatever its status.
    auto board = reply.find("my_info") == reply.npos ? std::nullopt : ServerRankData::Parse(reply);
    if (!board) TipsWindow::Instance()->CreatPopWindow("获取排行榜数据失败!请联系客服解决\n[错误码:10009]", {}, {});
    return board;
}

ArenaTier ArenaTier::of(int level) {
    static constexpr std::array kNames{"青铜", "白银", "黄金", "白金", "钻石"};
    // Level 7 becomes 4 and level -1 becomes 0, so the table is never read outside.
    int tier = std::clamp(level, 0, int(kNames.size()) - 1);
    return {kNames[tier], Lookups::RankSign(tier)};
}
