#include "game/shop_events/pack_data.h"

DESCRIBE_TYPE(GiftBoxData, fields(ID, Name, Info, CostType, Price, BuyNum, Good, GoodNum))
DESCRIBE_TYPE(BundleData, fields(ID, Good, GoodNum))
DESCRIBE_TYPE(GiftVIPInfo, fields(ID, VipNeed, Goods1, Goods1num, Goods2, Goods2Prob))
DESCRIBE_TYPE(MonthCardData, fields(ID, ItemID, Name, Num, Type, Quality, HeroId))
DESCRIBE_TYPE(GiftControlData, fields(GiftId, OffOn))
DESCRIBE_TYPE(ChargingData, fields(ID, MapID, Point, ChargingID, Probability, Num))
