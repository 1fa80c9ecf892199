#pragma once
// The tasks of a player's first seven days. There are none yet.
#include "engine/core/describe.h"

ENUM(EquipTaskType, 无, 获取装备, 装备升级, 获取变身器, 变身器升级, 获取卡牌, 卡牌升级, 获取源晶, 源晶升级)

class SevenDayDataManager {
public:
    static void CompleteHeroTask(int /*stars*/, int /*level*/, int /*times*/) {}
    static void CompleteEquipTask(EquipTaskType, int /*stars*/, int /*times*/) {}
    static void CompleteConsumeTask(int /*goods*/, int /*count*/) {}
};
