#pragma once
// Goods that lie in the backpack: a row of the table, and as a clone of it what the player holds.
#include "engine/core/describe.h"

ENUM(ItemTypeEnum, 无, 体力恢复器, 星甲核心, 装备礼包, 进阶券, 角色碎片, 万能碎片, 常规道具, 峥麓碎片, 星甲胶囊,
     传说英雄选择器, 特殊星甲胶囊, 皮肤能量碎片, 航空港加速芯片, 不进背包道具, 福气值)

struct ItemData {
    int ItemID = 0;
    int ItemType = 0;
    std::string ItemName, ItemIcon, Describe;
    int CanBeUsed = 0;
    int PileAmount = 0;  // below 2 each one is an entry of its own
    int ForHero = 0;
    int NeedQuality = 0, ToQuality = 0;  // of a voucher that advances heroes
    int SellPrice = 0;                   // gold
    int Value = 0;                       // energy, experience or time, by kind
    int ForRoleID = 0, GiftID = 0;
    std::vector<int> SceneID;  // where a hero's fragments come from (game/core/fragment_sources.h)
    int Quality = 0;
    int Amount = 0;  // held by the player

    ItemTypeEnum Item_Type() const { return ItemTypeEnum(ItemType); }
    DESCRIBED
};
