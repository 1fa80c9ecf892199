#include "game/shop_events/shop_data.h"

DESCRIBE_TYPE(ShopData, fields(ID, GiftID, GoodsID, ShopID, Num, Order, PriceType, Price, BuyMax, BuyMaxDaily,
                               AppearOdds, CoolingTime))
DESCRIBE_TYPE(DrawShop, fields(ID, Item, Price, Limit, Type))
