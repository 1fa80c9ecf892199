#pragma once
// Reports to the publisher's log service what the player does. A record is built field by field, then sent.
#include <variant>

#include "game/sdk/i_log.h"
#include "game/sdk/q_game_event.h"

class QLogSender {
public:
    void Initialize();  // from then on it also hears of diamonds and gold that leave the SDK's item store

    // A page was opened from another, or a button pressed.
    void SendPageLog(bool isPage, const std::string& from, const std::string& to, const std::string& mark);
    void send812ProductLog(int type, const std::string& items, const std::string& param1, const std::string& param2);
    // The others are dropped without a network.
    void send812ConsumeLog(QPayReason costType, int costForItem, int costCount, int costItemId, int countAfterCost,
                           int levelAfterCost, int pageId);
    void send812PlayLog(int result, int costItemId, int itemCostCount, int modeName, int diamondNumRemain,
                        const std::string& roleIds, int playerLevel, int gameTimeSeconds);
    void sendPlayLog(bool isWin, int revieveCount, float distance, float score, int gameTimeSeconds,
                     int coinCollection);
    void sendPlayLog(int code, int revieveCount, float distance, float score, int gameTimeSeconds, int coinCollection);
    void SendStartGameLog() { sendPlayLog(-100, -1, -1.f, -1.f, 0, 0); }
    void OnItemCountChangeEvt(int itemId, int changeNum, const Shared<LogData>& data);

private:
    using Field = std::pair<const char*, std::variant<int, std::string>>;
    static void send(QLogType type, const std::vector<Field>& fields);
};
