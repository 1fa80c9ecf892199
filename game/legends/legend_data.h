#pragma once
// Hero legends: chains of missions, what their tokens buy, and how capsules fuse into a hero.
#include "engine/core/describe.h"

// A mission. Which values count depends on its type.
struct EpicMissionInfo {
    int ID = 0;
    int Mission = 0;  // the chain: 1 or 2
    std::string Name, TaskName, TaskInfo, TaskReward;
    int Type = 0, ArerType = 0;
    std::vector<int> MapID;
    int Count = 0;
    int EquipmentId = 0, EquipmentLv = 0;
    int RoleId = 0, RoleStar = 0;
    int RuneColor = 0, RuneCount = 0;
    int CardStar = 0, CardCount = 0;
    int KyvexStar = 0, KyvexCount = 0;
    int ItemId = 0, ItemCount = 0;
    int GiftTime1 = 0, GiftTime2 = 0;
    int RewardItem = 0, RewardItemCount = 0;  // some numbers promote the hero instead
    DESCRIBED
};

struct LegendExchange {
    int Id = 0, RewardItem = 0, RewardItemCount = 0;
    std::vector<int> ItemId, ItemCount;  // the price
    int LegendID = 0;
    DESCRIBED
};

// Two kinds of capsules make a form of the hero, and then raise it star by star.
struct CapsuleData {
    int ID = 0;  // the form's fragment
    int HeroID = 0;
    std::vector<int> CapsuleId;           // the two goods
    std::vector<int> Capsule1, Capsule2;  // how many: first to fuse, then for each star
    DESCRIBED
};
