#include "game/shop_events/shop_data.h"

#include "engine/base/text.h"

DESCRIBE_TYPE(ShopData, fields(ID, GiftID, GoodsID, ShopID, Num, Order, PriceType, Price, BuyMax, BuyMaxDaily,
                               AppearOdds, CoolingTime))
DESCRIBE_TYPE(DrawShop, fields(ID, Item, Price, Limit, Type))

GoodsId ShopData::currency() const {
    switch (PriceType) {
        case 1: return AllItems::钻石;
        case 2: return AllItems::金币;
        default: return AllItems::荣誉币;
    }
}

std::string ShopData::ToString() const {
    const std::array numbers{ID,        GiftID, GoodsID, ShopID,      Num,       Order,
                             PriceType, Price,  BuyMax,  BuyMaxDaily, AppearOdds};
    return join(numbers, "_") + "_" + CoolingTime;
}

ShopData ShopData::Parse(const std::string& str) {
    ShopData row;
    if (str.empty()) return row;
    const auto parts = split(str, "_");
    size_t place = 0;
    for (int* field : {&row.ID, &row.GiftID, &row.GoodsID, &row.ShopID, &row.Num, &row.Order, &row.PriceType,
                       &row.Price, &row.BuyMax, &row.BuyMaxDaily, &row.AppearOdds})
        *field = parseInt(parts.at(place++));
    row.CoolingTime = parts.at(place);
    return row;
}
