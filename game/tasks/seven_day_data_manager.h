#pragma once
// The tasks of a player's first seven days. There are none yet.
#include "engine/core/describe.h"

ENUM(EquipTaskType, 无, 获取装备, 装备升级, 获取变身器, 变身器升级, 获取卡牌, 卡牌升级, 获取源晶, 源晶升级)
// What is won
ENUM(MapTypeEnum, 无, 剧情, 竞技场1v1, 能量塔, 宇宙监狱, 竞技场3v3, 无限挑战, 远古遗迹, 暄铖靖, 火花试炼)

class SevenDayDataManager {
public:
    static void CompleteTask(MapTypeEnum /*what*/, int /*mapId*/, int /*times*/) {}
    static void CompleteHeroTask(int /*stars*/, int /*level*/, int /*times*/) {}
    static void CompleteEquipTask(EquipTaskType, int /*stars*/, int /*times*/) {}
    static void CompleteConsumeTask(int /*goods*/, int /*count*/) {}
};
