#include "game/sdk/q_log_sender.h"

#include "engine/base/bridge.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/sdk/q_item_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/sdk/sdk_control.h"

void QLogSender::Initialize() {
    logDebug("LogSender Initialize");
    QGameEventDispatcher::addListener("QItemCountChangeEvent", OnEvent([this](Ref<Thing>, const QGameEvent& evt) {
                                          auto& change = static_cast<const QItemCountChangeEvent&>(evt);
                                          OnItemCountChangeEvt(change.itemId, change.nums, change.mLogData);
                                      }));
    QSDKControl::getLog().doInitLog();
    logDebug("LogSender Initialize end");
}

void QLogSender::send(QLogType type, const std::vector<Field>& fields) {
    ILog& service = QSDKControl::getLog();
    try {
        service.InitLog(type);
        for (auto& [name, value] : fields)
            std::visit([&, method = name](const auto& v) { service.CallMethod(method, v); }, value);
        service.SendLog(type);
    } catch (const BridgeError& e) { logError(std::string("a log record wasn't sent: ") + e.what()); }
}

void QLogSender::SendPageLog(bool isPage, const std::string& from, const std::string& to, const std::string& mark) {
    logDebug("发送界面跳转日志 ： " + join(std::vector{textOf(isPage), from, to, mark}, "__"));
    send(QLogType::页面跳转日志,
         {{"setPageType", isPage ? 1 : 2}, {"setPageFrom", from}, {"setPageTo", to}, {"setPageRemark", mark}});
}

void QLogSender::send812ProductLog(int type, const std::string& items, const std::string& param1,
                                   const std::string& param2) {
    send(QLogType::产出日志,
         {{"setOutPutType", type}, {"setOutPutItems", items}, {"setOutPutParam", param1}, {"setOutPutParam2", param2}});
}

void QLogSender::send812ConsumeLog(QPayReason costType, int costForItem, int costCount, int costItemId,
                                   int countAfterCost, int levelAfterCost, int pageId) {
    if (!QKalvora::IsHaveInternet()) return;
    std::string detail = (costType == QPayReason::购买物品 ? "1_" : "0_") + textOf(costForItem);
    send(QLogType::消费日志, {{"setConsumeCardNum", costItemId},
                              {"setConsumeItemId", costForItem},
                              {"setConsumeHeroId", detail},
                              {"setConsumeDiamondNum", costCount},
                              {"setConsumeDistance", countAfterCost},
                              {"setConsumeMaxLevel", levelAfterCost},
                              {"setConsumePath", pageId}});
}

void QLogSender::send812PlayLog(int result, int costItemId, int itemCostCount, int modeName, int diamondNumRemain,
                                const std::string& roleIds, int playerLevel, int gameTimeSeconds) {
    if (!QKalvora::IsHaveInternet()) return;
    send(QLogType::死亡日志, {{"setDeathItemCosts", textOf(costItemId)},
                              {"setDeathRevieveCount", itemCostCount},
                              {"setDeathRoadName", modeName},
                              {"setDeathResult", result},
                              {"setDeathDiamondNum", diamondNumRemain},
                              {"setDeathItems", roleIds},
                              {"setDeathGameTime", gameTimeSeconds},
                              {"setDeathPath", playerLevel}});
}

static int gameLevel(bool isMaxLevel) {
    auto inf = QKalvora::Instance()->mInf;
    return inf ? inf->GetGameLevel(isMaxLevel) : -1;
}

void QLogSender::sendPlayLog(bool isWin, int revieveCount, float distance, float score, int gameTimeSeconds,
                             int coinCollection) {
    sendPlayLog(int(isWin), revieveCount, distance, score, gameTimeSeconds, coinCollection);
}
void QLogSender::sendPlayLog(int code, int revieveCount, float distance, float score, int gameTimeSeconds,
                             int coinCollection) {
    if (!QKalvora::IsHaveInternet()) return;
    send(QLogType::死亡日志, {{"setDeathScore", cut(score)},
                              {"setDeathDistance", cut(distance)},
                              {"setDeathRoadName", gameLevel(false)},
                              {"setDeathRevieveCount", revieveCount},
                              {"setDeathCoinCollection", coinCollection},
                              {"setDeathGameTime", gameTimeSeconds},
                              {"setDeathResult", code}});
}

void QLogSender::OnItemCountChangeEvt(int itemId, int changeNum, const Shared<LogData>& data) {
    if ((itemId != 1 && itemId != 2) || changeNum >= 0 || !QKalvora::IsHaveInternet()) return;
    if (LogData::IsNullOrEmpty(data)) {
        auto item = QItemManager::GetItem(itemId);
        logError("调用消费 " + textOf(-changeNum) + "个" + (item ? item->name : "") +
                 " 的日志数据不规范，请检查输出LOG");
    }
    LogData why = data ? *data : LogData{-1, -1, -1, -1};
    send(QLogType::消费日志, {{"setConsumeHeroId", textOf(why.type) + "_" + textOf(why.forItemId)},
                              {"setConsumeCardNum", itemId},
                              {"setConsumeItemId", why.forItemId},
                              {"setConsumeDistance", gameLevel(false)},
                              {"setConsumeDiamondNum", -changeNum},
                              {"setConsumePath", why.pageName},
                              {"setConsumeMaxLevel", gameLevel(true)}});
}
