#pragma once
// What each VIP level grants. Rows stand for levels 1 to 12.
#include "engine/core/describe.h"

struct VipXmlInfo {
    int vipId = 0, totalMoney = 0;  // reached with this much
    std::string vipName, describNew, describOld;
    int awardValue = 0;
    std::string freeAwardList;  // "id=count,..."
    int addEnergyCeiling = 0;
    float expMulitple = 0, coinMulitple = 0;
    int addEnergyTimes = 0, addPvpTimes = 0, addCoinExchangeTimes = 0, addSkinRefreshTimes = 0;  // a day
    std::string addPrivilege;
    int headBox = 0;
    int giftValue = 0, giftPrice = 0;
    std::string giftDiscount, vipGiftList;
    int addTownTimes = 0, addBigboss = 0;
    DESCRIBED
};

// The levels in words. The first row stands for level 0.
struct VIPInfoXml {
    int ID = 0;
    std::string Now, Next;
    DESCRIBED
};
