#pragma once
// The numbered slots in which all progress is kept, and what each holds. A slot's key is its number as text.
#include "engine/core/describe.h"

ENUM(SAVE_KEY_ENUM,
     玩家 = 1,  // the player record
     pvp1 = 2,  // line-ups for other players; only ever part of an upload
     pvp3 = 3,
     节日 = 4,         // unused: the flag maps hold the festivals
     活动中心 = 5,     // gift center
     福利中心 = 6,     // welfare center
     教程 = 7,         // tutorials
     vip = 8,          // privilege awards taken
     监狱 = 9,         // universe prison
     银河召唤 = 10,    // galaxy summon
     超值礼包 = 11,    // counts of the limited goods shop
     无限挑战 = 12,    // infinity challenge
     礼包商城 = 13,    // counts of the value packs
     峥麓角色 = 14,    // first hero legend: heroes used today
     峥麓次数 = 15,    // first hero legend: attempts left
     成就数据 = 16,    // achievement counters
     能量塔 = 17,      // plasma tower
     普关星 = 18,      // stars of normal stages
     精英星 = 19,      // stars of elite stages
     皮肤 = 20,        // owned skins
     装备的卡牌 = 21,  // equipped cards
     装备 = 22, 符石 = 23, 变身器 = 24, 卡牌 = 25, 物品 = 26, 碎片 = 27, 成就列表 = 28,
     礼包 = 29,                          // gift boxes
     字符串 = 30, 整型 = 31, 浮点 = 32,  // the flag maps
     碎片余额 = 33,                      // attempts left on each stage today
     世界boss = 34, 能量宝石 = 35, 皮肤碎片商城 = 36, 皮肤等级 = 37, SkinRoleSaving = 38,
     HomeSystem = 39,                     // hometown
     unShopLitmit = 40, 折扣大礼包 = 41,  // guild shop
     星甲勋章 = 42,                       // medal season pass
     备用8 = 43,                          // dispatch missions
     备用9, 备用10, 备用11, 备用12, 备用13, 备用14, 备用15,
     // One slot a hero; the key is the hero's id
     星甲人1 = 5001, 星甲人2, 星甲人3, 星甲人4, 星甲人5, 星甲人6, 星甲人7, 星甲人8, 星甲人9, 星甲人10, 星甲人11,
     星甲人12, 星甲人13, 星甲人14, 星甲人15, 星甲人16, 星甲人17, 星甲人18, 星甲人19, 星甲人20, 星甲人21, 星甲人22,
     星甲人23, 星甲人24, 星甲人25, 星甲人26, 星甲人27, 星甲人28, 星甲人29, 星甲人30, 星甲人31, 星甲人32, 星甲人33,
     星甲人34, 星甲人35, 星甲人36, 星甲人37, 星甲人38, 星甲人39, 星甲人40, 星甲人41, 星甲人42, 星甲人43, 星甲人44,
     星甲人45, 星甲人46,
     基础 = 10000)  // tells that the server has an archive of this account

struct SaveKey {
    static std::string GetEnumIntValue(SAVE_KEY_ENUM key) { return std::to_string(int(key)); }

private:
    using enum SAVE_KEY_ENUM;
    template <SAVE_KEY_ENUM slot>
    static constexpr std::array<char, 6> digits = [] {
        std::array<char, 6> text{};
        size_t place = 0;
        for (int unit = 10000; unit; unit /= 10)
            if (int(slot) >= unit) text[place++] = char('0' + int(slot) / unit % 10);
        return text;
    }();
    template <SAVE_KEY_ENUM slot>
    static constexpr const char* text = digits<slot>.data();

public:
    static constexpr const char *SAVE_PLAYER_DATA = text<玩家>, *SAVE_F_DATA = text<节日>,
                                *SAVE_GIFT_CENTER_DATA = text<活动中心>, *SAVE_WELFARE_DATA = text<福利中心>,
                                *SAVE_TEACH_DATA = text<教程>, *SAVE_VIP_DATA = text<vip>, *SAVE_WPD_DATA = text<监狱>,
                                *SAVE_CALL_DATA = text<银河召唤>, *SAVE_COMM_DATA = text<超值礼包>,
                                *SAVE_UCOM_DATA = text<无限挑战>, *SAVE_GIFT_DATA = text<礼包商城>,
                                *SAVE_ZL_USE_DATA = text<峥麓角色>, *SAVE_REMAIN_COUNT = text<峥麓次数>,
                                *SAVE_ACHIEVEMENT_DATA = text<成就数据>, *SAVE_PST_DATA = text<能量塔>,
                                *SAVE_LEVELSTAR = text<普关星>, *SAVE_ELITE_LEVEL_STAR = text<精英星>,
                                *SkinSaving = text<皮肤>, *EquipCardSaving = text<装备的卡牌>,
                                *EquipmentSaving = text<装备>, *RuneSaving = text<符石>, *KyvexSaving = text<变身器>,
                                *CardSaving = text<卡牌>, *PropSaving = text<物品>, *DebrisSaving = text<碎片>,
                                *AchievementSaving = text<成就列表>, *GiftSaving = text<礼包>,
                                *DebriseDropTimes = text<碎片余额>, *RECORD_MISSION_STATE = text<备用8>,
                                *LimitPurchaseData = text<皮肤碎片商城>, *SAVE_WB_DATA = text<世界boss>;
    static constexpr std::array SAVE_PREFS_DATA{text<字符串>, text<整型>, text<浮点>};
};

// What parts the pieces of save texts
struct SeparatorString {
    static constexpr std::array roleSaveData{";", ",", ":"};  // heroes
    static constexpr std::array goodSaveData{":", "="};       // goods: before the attributes, between them
    static constexpr const char* otherSaveData = "?";         // between the goods of a list
};
