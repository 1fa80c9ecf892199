#include "game/shop_events/vip_data.h"

DESCRIBE_TYPE(VipXmlInfo,
              fields(vipId, totalMoney, vipName, describNew, describOld, awardValue, freeAwardList, addEnergyCeiling,
                     expMulitple, coinMulitple, addEnergyTimes, addPvpTimes, addCoinExchangeTimes, addSkinRefreshTimes,
                     addPrivilege, headBox, giftValue, giftPrice, giftDiscount, vipGiftList, addTownTimes, addBigboss))
DESCRIBE_TYPE(VIPInfoXml, fields(ID, Now, Next))
