#pragma once
// The targets of a player's first seven days, and what their points unlock.
#include "engine/core/describe.h"
#include "game/ui/goods_info.h"

ENUM(SevenDayTaskType, 无, 关卡, 装备, 消耗, 公会, 基地, 充值, 角色)
ENUM(EquipTaskType, 无, 获取装备, 装备升级, 获取变身器, 变身器升级, 获取卡牌, 卡牌升级, 获取源晶, 源晶升级)
ENUM(MapTypeEnum, 无, 剧情, 竞技场1v1, 能量塔, 宇宙监狱, 竞技场3v3, 无限挑战, 远古遗迹, 暄铖靖, 火花试炼)

struct SevenDayTask {
    int ID = 0, Day = 0;
    std::string Describe;
    int Type = 0;  // what is counted; decides which of the values below matter
    int MapType = 0, MapID = 0, EquType = 0, EquStar = 0, UseItem = 0, HeroStar = 0, HeroLevel = 0;
    int Target = 0;
    std::vector<int> Item, ItemNum;  // the reward
    int New = 0;                     // 1: counts what the player had before, too

    int CompleteTimes = 0;
    bool IsReceived = false;
    SevenDayTaskType TaskType() const { return SevenDayTaskType(Type); }
    bool CalculateOld() const { return New == 1; }
    bool IsCompleted() const { return CompleteTimes >= Target; }
    bool CanReceive() const { return IsCompleted() && !IsReceived; }
    DESCRIBED
};

struct SevenDayReward {
    int ID = 0, Type = 0;
    int AwardSeven = 0;  // points
    std::string Item;    // "id:count"
    bool IsReceived = false;
    GoodsInfo ItemDatas() const;
    DESCRIBED
};
