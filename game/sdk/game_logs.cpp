#include "game/sdk/game_logs.h"

#include <algorithm>

#include "engine/base/json.h"
#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/player_data_manager.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/log_uploader.h"
#include "game/sdk/q_log_page.h"
#include "game/sdk/qkalvora.h"
#include "game/stages/fighting_panel_manager.h"

const std::vector<int> LogManager::needOutputItemsId = [] {
    std::vector<int> ids{6007, 6008, 6015, 6016, 6023, 6024, 6031, 6032};
    auto add = [&](int from, int to) {
        while (from <= to) ids.push_back(from++);
    };
    add(6101, 6124);
    ids.insert(ids.end(), {1, 2, 7, 8, 14, 15, 16, 17, 21, 200});
    add(22, 28);
    add(2001, 2045);
    return ids;
}();

static bool isTracked(int id) { return contains(LogManager::needOutputItemsId, id); }
static QLogSender& sender() { return QKalvora::Instance()->logSender; }

void LogManager::SendOutputGoods(OUTPUTTYPE type, int itemId, int outputNum) {
    if (!isTracked(itemId)) return;
    int after = std::max(ItemsManager::Instances()->GetItems(itemId), 1);
    MDebug::LogError("发送产出日志---->>>" + std::to_string(itemId));
    sender().send812ProductLog(int(type), std::to_string(itemId), std::to_string(outputNum), std::to_string(after));
}

void LogManager::SendConsumeLog(int itemId, int forItemId, QPayReason reason, int num, int afterLevel) {
    if (!isTracked(itemId)) return;
    int after = ItemsManager::Instances()->GetItems(itemId);
    MDebug::LogError("消耗日志---->>>" + std::to_string(itemId));
    sender().send812ConsumeLog(reason, forItemId, num, itemId, after, afterLevel, QLogPageManager::TopPageId());
}

void LogManager::SendPlayLog(int itemsCosts, int revieveCount, int result, int gameLevel) {
    std::vector<int> team;
    for (auto& hero : Play::now->team)
        if (hero) team.push_back(hero->RoleID);
    sender().send812PlayLog(result, itemsCosts, revieveCount, gameLevel, ItemsManager::Instances()->GetItems(1),
                            join(team, "_"), PlayerDataManager::Instance()->Player.Level, Play::now->seconds());
}

static int held(int id) { return ItemDataManager::Instance()->getItemAmount(id); }

void LogManager::QAnalyticsSendPageLog(int id) {
    Json log;
    log["id"] = id;
    LogUploader::sendGameLog("page", log.write());
}
void LogManager::QAnalyticsSendGainLog(int id, int num, int page) {
    Json log;
    log["items"] = id;
    log["count"] = num;
    log["page"] = page;
    log["total"] = held(id);
    LogUploader::sendGameLog("gain", log.write());
}
void LogManager::QAnalyticsUseItemLog(int id, int num, int page, int obj, int ocout) {
    Json log;
    log["items"] = id;
    log["count"] = num;
    log["page"] = page;
    log["ocount"] = ocout;
    log["object"] = obj;
    log["total"] = held(id);
    LogUploader::sendGameLog("use", log.write());
}
