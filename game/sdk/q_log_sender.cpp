#include "game/sdk/q_log_sender.h"

#include "engine/base/bridge.h"
#include "engine/base/log.h"
#include "game/flow/ui_game_manager.h"
#include "game/sdk/qkalvora.h"

namespace {
constexpr const char* kLogClass = "com.kalv.gamecenter.sdk.offline.api.LogAPI";
enum Kind { kPlay = 1, kConsume = 2, kProduct = 5, kPageJump = 8 };

// The service keeps the open record between the calls.
void sendRecord(Kind kind, const std::vector<std::pair<const char*, BridgeValue>>& fields) {
    if (!AndroidClass::exists(kLogClass)) return;
    try {
        AndroidClass service(kLogClass);
        service.call("initLogT", int(kind));
        for (auto& [name, value] : fields) service.callWith(name, {value});
        service.call("sendLogT", int(kind), std::string("OnSendLogResult"));
    } catch (const BridgeError& e) { logError(std::string("a log record wasn't sent: ") + e.what()); }
}
}

void QLogSender::SendPageLog(bool isPage, const std::string& from, const std::string& to, const std::string& mark) {
    sendRecord(kPageJump,
               {{"setPageType", isPage ? 1 : 2}, {"setPageFrom", from}, {"setPageTo", to}, {"setPageRemark", mark}});
}

void QLogSender::send812ConsumeLog(QPayReason costType, int costForItem, int costCount, int costItemId,
                                   int countAfterCost, int levelAfterCost, int pageId) {
    if (!QKalvora::IsHaveInternet()) return;
    std::string detail = (costType == QPayReason::购买物品 ? "1_" : "0_") + std::to_string(costForItem);
    sendRecord(kConsume, {{"setConsumeCardNum", costItemId},
                          {"setConsumeItemId", costForItem},
                          {"setConsumeHeroId", detail},
                          {"setConsumeDiamondNum", costCount},
                          {"setConsumeDistance", countAfterCost},
                          {"setConsumeMaxLevel", levelAfterCost},
                          {"setConsumePath", pageId}});
}

void QLogSender::sendPlayLog(bool isWin, int revieveCount, float distance, float score, int gameTimeSeconds,
                             int coinCollection) {
    if (!QKalvora::IsHaveInternet()) return;
    sendRecord(kPlay, {{"setDeathScore", int(score)},
                       {"setDeathDistance", int(distance)},
                       {"setDeathRoadName", *UIGameManager::CurrentLevel},
                       {"setDeathRevieveCount", revieveCount},
                       {"setDeathCoinCollection", coinCollection},
                       {"setDeathGameTime", gameTimeSeconds},
                       {"setDeathResult", int(isWin)}});
}

void QLogSender::send812PlayLog(int result, int costItemId, int itemCostCount, int modeName, int diamondNumRemain,
                                const std::string& roleIds, int playerLevel, int gameTimeSeconds) {
    if (!QKalvora::IsHaveInternet()) return;
    sendRecord(kPlay, {{"setDeathItemCosts", std::to_string(costItemId)},
                       {"setDeathRevieveCount", itemCostCount},
                       {"setDeathRoadName", modeName},
                       {"setDeathResult", result},
                       {"setDeathDiamondNum", diamondNumRemain},
                       {"setDeathItems", roleIds},
                       {"setDeathGameTime", gameTimeSeconds},
                       {"setDeathPath", playerLevel}});
}

void QLogSender::send812ProductLog(int type, const std::string& items, const std::string& param1,
                                   const std::string& param2) {
    sendRecord(
        kProduct,
        {{"setOutPutType", type}, {"setOutPutItems", items}, {"setOutPutParam", param1}, {"setOutPutParam2", param2}});
}
