#include "game/pvp/leaderboards.h"

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/screen/widget.h"
#include "game/flow/lookups.h"
#include "game/heroes/hero_data.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/web_api.h"

DESCRIBE_TYPE(SendRankInfo)
DESCRIBE_TYPE(RankInfo, fields(RankSign, RankDescrib, Rank, Score, WinRate, WinningStreak))
template class SingleMono<SendRankInfo>;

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
Routine SendRankInfo::sendAs(std::string uid, RANK_TYPE type, std::string value) {
    WebCall call = WebApi::post("vtxandroid/setAllRanks", uid, {{"type", textOf(int(type))}, {"value", value}});
    co_await call;
    logError(call.answer().text);
}

void SendRankInfo::GetRankData(RANK_TYPE type, Action<std::string> onGetOver) {
    logDebug("ranktype:" + enumName(type));
    QKalvora::getAllRanks(textOf(int(type)), onGetOver);
}

ArenaTier ArenaTier::of(int level) {
    static constexpr std::array kNames{"青铜", "白银", "黄金", "白金", "王者"};
    int tier = std::clamp(level, 0, int(kNames.size()) - 1);
    return {kNames[tier], Lookups::RankSign(tier)};
}
