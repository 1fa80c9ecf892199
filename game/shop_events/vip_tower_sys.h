#pragma once
// The player's VIP level and what it grants. Levels run from 0 to 12 and only rise.
#include "engine/core/action.h"
#include "engine/core/global.h"

struct VipXmlInfo;

ENUM(Privilege, 无, 自动战斗, 扫荡)

struct VipAward {
    int itemId = 0, itemCount = 0;
};

struct VipInfo {  // the one made without a row stands for level 0
    int vipId = 0, totalMoney = 0;
    std::string vipName = "至尊0", describNew = "无", describOld = "无";
    int awardValue = 0;
    std::vector<VipAward> freeAwardList;
    int addEnergyCeiling = 0;
    float expMulitple = 1, coinMulitple = 1;
    int addEnergyTimes = 1, addPvpTimes = 0, addCoinExchangeTimes = 0, addSkinRefreshTimes = 0;
    Privilege addPrivilege = Privilege::无;
    int headBox = 0;
    int giftValue = 0, giftPrice = 0;
    std::string giftDiscount = "无";
    std::vector<VipAward> vipGiftList;
    int addTownTimes = 0, addBigboss = 0;

    VipInfo() = default;
    explicit VipInfo(const VipXmlInfo& row);
};

// What the current level changes. A privilege, once reached, holds at every higher level.
struct VipBouns {
    int addEnergyCeiling = 0;
    float expMulitple = 1, coinMulitple = 1;
    int addEnergyTimes = 1, addPvpTimes = 0, addCoinExchangeTimes = 0;
    bool autoFight = false, sweeping = false;
    int addTownTimes = 0, addBigboss = 0;
};

class VipTowerSys {
public:
    static constexpr int MAX_VIP_LEVEL = 12;
    static int VipLevel();
    static int TotalPay();
    static const std::vector<VipInfo>& VipList();
    static const VipInfo& GetVipInfo(int ID);  // of the nearest level that there is
    static const VipInfo& GetCurrentVipInfo() { return GetVipInfo(VipLevel()); }
    static VipBouns GetVipBouns();  // ask each time: the level may have risen

    static Global<Event<>> OnTotalTold;        // the server has told what was paid: each run knows it only from then on
    static Global<Event<>> OnVipUpgradeEvent;  // it brought a level that the player never had
    static bool CheckUpgrade();                // raises that event, once for each rise
    static bool VipUpgrade();
    static void ForceVipLevel(int level);  // changes none: the level follows what was paid
};
