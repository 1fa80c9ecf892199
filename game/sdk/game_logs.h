#pragma once
// Reports what the player gains, spends and plays. Only goods that the publisher tracks are told.
#include "engine/core/describe.h"
#include "game/sdk/i_log.h"

// Where goods come from.
ENUM(OUTPUTTYPE, 不发送, 兑换码 = 2, 邮件, H5活动, 货币兑换, 看视频, 开礼包, 警备队, 航空港, 能量塔, 无限挑战, 宇宙监狱,
     游戏内活动, PVP, 多人pvp, vip特权, 副本, 成就奖励, 峥麓副本, 昀麒鹄副本, 珺琮瑄珑副本, 世界boss副本, 飒晟麟韬副本,
     隼濯泓任务, 瑛澈副本, 骥晗副本, 火花试炼, 星甲勋章)
inline constexpr OUTPUTTYPE kPackContents{1};

class LogManager {
public:
    static const std::vector<int> needOutputItemsId;  // the tracked goods

    static void SendOutputGoods(OUTPUTTYPE type, int itemId, int outputNum);
    static void SendConsumeLog(int itemId, int forItemId, QPayReason reason, int num, int afterLevel);
    static void SendPlayLog(int itemsCosts, int revieveCount, int result, int gameLevel);  // result: 1 won, 0 lost

    // Pages here are numbers that the screens choose.
    static void QAnalyticsSendPageLog(int id);
    static void QAnalyticsSendGainLog(int id, int num, int page);
    static void QAnalyticsUseItemLog(int id, int num, int page, int obj, int ocout);
};
