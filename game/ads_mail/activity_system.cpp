#include "game/ads_mail/activity_system.h"

#include "engine/base/log.h"
#include "engine/base/options.h"
#include "engine/base/text.h"
#include "engine/base/web.h"
#include "game/ads_mail/told_goods.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/single_mono_once.h"
#include "game/heroes/fight_team.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/modes/guard_mode.h"
#include "game/modes/plasma_tower.h"
#include "game/modes/universe_prison.h"
#include "game/modes/world_boss.h"
#include "game/sdk/open_requests.h"
#include "game/sdk/qkalvora.h"
#include "game/shop_events/summons.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/ui/tips_window.h"

template class SingleMono<ActivitySystem>;
DESCRIBE_TYPE(ActivitySystem)

Global<std::optional<std::vector<ActivityClass>>> ActivitySystem::activityList;
Global<Event<>> ActivitySystem::onReward;

static const AtReset webActivities("ActivitySystem::GetGetActivityList", ActivitySystem::GetGetActivityList);

// ---- Which there are ----------------------------------------------------------------------------------------------

void ActivitySystem::GetGetActivityList() {
    QKalvora::GetActivityPageData(Action<std::string>(&ActivitySystem::AnalyActivityJson));
}

static std::optional<std::vector<ActivityClass>> activitiesIn(const Json& list) {
    std::vector<ActivityClass> all;
    for (const Json& entry : list.items()) {
        for (const char* key : {"image", "id", "type", "small_type", "content", "url", "reward", "site"})
            if (entry[key].is(Json::Absent)) return {};
        if (!readInt(entry["type"].text()) || !readInt(entry["small_type"].text())) return {};
        all.push_back({.image = entry["image"].text(),
                       .id = entry["id"].text(),
                       .content = entry["content"].text(),
                       .site = entry["site"].text()});
    }
    return all.empty() ? std::nullopt : std::optional(all);
}

// The list may also come without anything around it.
void ActivitySystem::AnalyActivityJson(const std::string& reply) {
    logDebug(reply);
    if (reply.empty()) {
        logDebug("没有活动数据！");
        activityList = std::optional<std::vector<ActivityClass>>();
        return;
    }
    const Json told = Json::parse(reply);
    const bool isBare = reply.find("status") == reply.npos;
    const auto found = activitiesIn(isBare ? told : told["data"]);
    if (!found || (!isBare && told["status"].text() == "0")) return logDebug("没有活动！");
    activityList = found;
}

// ---- Their pages --------------------------------------------------------------------------------------------------

std::string ActivitySystem::progressText() {
    const auto player = PlayerDataManager::Instance();
    const auto flag = [](int value) { return textOf(int(value > 0)); };
    return join(
        std::vector<std::string>{
            textOf(player->Player.Level), textOf(VipTowerSys::VipLevel()), textOf(player->Player.Scene),
            textOf(player->Player.EliteScene), textOf(PSTDataManager::Instance()->GetMaxScene()),
            flag(WSetTeamManager::GetTodayPoliceData()), flag(WPrisonManager::GetTodayPrison()),
            textOf(FightTeam::Instance()->GetTotalPower()), flag(WorldBossRedyPanel::GetTodayWorldBoss()), "0",
            AllChectManager::GetTodayTenCall(), RoleDataManager::Instance()->GetLegendHeroInfo(),
            textOf(ItemsManager::GetTodayConsumeDiamond())},
        "_");
}

std::string ActivitySystem::GetWebViewUrl(const std::string& id, int width, int height) {
    static const Option host("activity-host", "HOST", "the server with the pages of web activities");
    const auto player = PlayerDataManager::Instance();
    Json progress;
    progress["score"] = 0;
    progress["dropCount"] = 0;
    progress["dayCharge"] = 0;
    progress["level"] = textOf(player->Player.Level);
    progress["total"] = player->GetTotal();
    progress["data"] = progressText();
    MDebug::LogError(progress.write());

    std::string url = "http://" + host.text("activity.vantorix.example") + ":8100/activity/?deleteX=1&";
    url += "uid=" + QKalvora::UID() + "&channel_id=" + QKalvora::getChannelID() + "&id=" + id;
    url += "&data=" + QKalvora::DesEncrypt(progress.write());
    url += "&width=" + textOf(width) + "&height=" + textOf(height) + "&appid=812&app_id=812";
    const Json basics = Json::parse(QKalvora::getBasicWebParams());
    for (const char* key : {"language", "country", "versionCode", "token"})
        if (basics[key].exists()) url += std::string("&") + key + "=" + basics[key].text();
    return url;
}

// ---- Their rewards ------------------------------------------------------------------------------------------------

static constexpr const char* kPageReward = "page reward";

void ActivitySystem::TakeReward(const std::string& id, const std::string& reward) {
    OpenRequests::Open(kPageReward, id + "/" + reward);
}

Routine ActivitySystem::askForReward(OpenRequest request) {
    const size_t slash = request.subject.find('/');
    WebCall page = webGet(GetWebViewUrl(request.subject.substr(0, slash), 0, 0) +
                          "&take=" + escapeUrl(request.subject.substr(slash + 1)));
    co_await page;
    const std::string reply = page.answer().text;
    const Json told = Json::parse(reply);
    const auto goods = goodsTold(told["data"]);
    if (told["status"].integer() == 1 && (!goods || !canGiveTold(*goods)))
        co_return logError("the reward of a page can't be read: " + reply);  // it is asked for again
    OpenRequests::Answer(kPageReward, request.subject, reply);
    onReward.get()();
}

static void givePageReward(const OpenRequest&, const Json& reply) {
    GoodsGrants::SetGetWindowUI(giveToldGoods(*goodsTold(reply["data"])));
}
static const RequestKind pageRewards(
    kPageReward,
    {.ask =
         [](const OpenRequest& r) { ActivitySystem::Instance()->start(ActivitySystem::Instance()->askForReward(r)); },
     .granted = givePageReward,
     .refused = [](const OpenRequest&) { sayTip("这份奖励已经领过，或者活动已经结束了"); },
     .acknowledge = OpenRequests::AcknowledgeReceipt});
