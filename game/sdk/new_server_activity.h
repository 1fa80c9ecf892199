#pragma once
// What the publisher's servers offer in their first days: gifts for what was paid or spent, draws, exchanges, races.
// This game opens no new servers.
#include <map>

#include "engine/base/json.h"
#include "engine/core/action.h"

ENUM(QServerActivityType, 无, 累计充值, 小礼包, 翻牌抽奖, 累计消费, 许愿, 兑换, 排行)
ENUM(QServerActivityRankType, 无, 总战力活动, 角色总星级活动, 玩家等级活动, 能量活动)

using RewardTexts = std::vector<std::string>;  // one reward each, in the servers' words

struct QServerActivityConfigItem {
    std::string StartTime, EndTime;
};
struct QServerActivityConfigRewardSplitItem {
    int from = 0, to = 0;
    RewardTexts rewards;
};
struct QServerActivityConfigTotalPayItem : QServerActivityConfigItem {
    std::vector<QServerActivityConfigRewardSplitItem> Datas;
};
struct QServerActivityConfigTotalConsumeItem : QServerActivityConfigTotalPayItem {};
struct QServerActivityConfigLittleGiftItem : QServerActivityConfigItem {
    bool IsOpen = false;
};
struct QServerActivityConfigWishingItem : QServerActivityConfigLittleGiftItem {};
struct QServerActivityConfigLuckyLotteryItem : QServerActivityConfigItem {
    RewardTexts RewardsList;
    std::vector<RewardTexts> SpecialRewardsList;
};
struct QServerActivityConfigExchangeConfigItem {
    int fromItemId = 0, fromItemCoun = 0, toItemId = 0, toItemCount = 0, allowExchangeTimes = 0;
};
struct QServerActivityConfigExchangeItem : QServerActivityConfigItem {
    std::vector<QServerActivityConfigExchangeConfigItem> ConfigList;
};
struct QServerActivityConfigRankLvItem {
    int value = 0;
    RewardTexts rewards, firstRewards;
};
struct QServerActivityConfigRankItem : QServerActivityConfigItem {
    QServerActivityRankType RankType{};
    std::vector<QServerActivityConfigRankLvItem> Values;
};

struct QServerActivityConfig {
    std::optional<QServerActivityConfigTotalPayItem> TotalPayActivity;
    std::optional<QServerActivityConfigLittleGiftItem> LittleGiftActivity;
    std::optional<QServerActivityConfigLuckyLotteryItem> LuckyLotteryActivity;
    std::optional<QServerActivityConfigTotalConsumeItem> TotalConsumeActivity;
    std::optional<QServerActivityConfigWishingItem> WishingActivity;
    std::optional<QServerActivityConfigExchangeItem> ExchangeActivity;
    std::vector<QServerActivityConfigRankItem> RankActivities;

    static std::optional<QServerActivityConfig> Parse(const std::string& reply);  // none if it lists no activities
};

struct NewServerActivityRankItem {
    Json json;  // the whole entry
    std::string uid;
    int score = 0;
    std::string baseArchive, time;
    int rankType = 0;
};
struct NewServerActivityRankData {
    std::map<int, std::optional<NewServerActivityRankItem>> ranks;  // by QServerActivityRankType
    static std::optional<NewServerActivityRankData> Parse(const Json& list);
};

// Callbacks get the publisher's answer as it came, and what it says if it can be read. `type` is the number of a
// QServerActivityRankType.
struct QNewServerActivityAPI {
    using Ranks = std::optional<NewServerActivityRankData>;
    static void getNewServerActivityConfig(Action<std::string, std::optional<QServerActivityConfig>> callback);
    // Whether it was taken, and the stage that the player has reached, or -1
    static void uploadRank(const std::string& type, int score, Action<std::string, bool, int, Ranks> callback);
    static void getRanks(const std::string& type, Action<std::string, Ranks> callback);
};
