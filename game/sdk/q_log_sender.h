#pragma once
// Reports to the publisher's log service what the player does. One record is built field by field, then sent.
#include <string>

#include "engine/core/describe.h"

ENUM(QPayReason, 购买物品 = 1, 升级物品 = 4)

class QLogSender {
public:
    void SendPageLog(bool isPage, const std::string& from, const std::string& to, const std::string& mark);
    void sendPlayLog(bool isWin, int revieveCount, float distance, float score, int gameTimeSeconds,
                     int coinCollection);
    // These three are dropped without a network, but for the product log.
    void send812ConsumeLog(QPayReason costType, int costForItem, int costCount, int costItemId, int countAfterCost,
                           int levelAfterCost, int pageId);
    void send812PlayLog(int result, int costItemId, int itemCostCount, int modeName, int diamondNumRemain,
                        const std::string& roleIds, int playerLevel, int gameTimeSeconds);
    void send812ProductLog(int type, const std::string& items, const std::string& param1, const std::string& param2);
};
