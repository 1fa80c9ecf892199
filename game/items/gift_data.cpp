#include "game/items/gift_data.h"

std::array<GiftData::Pool, 3> GiftData::pools() const {
    return {{{GoodID_1, GoodNum_1, GoodLv_1}, {GoodID_2, GoodNum_2, GoodLv_2}, {GoodID_3, GoodNum_3, GoodLv_3}}};
}

DESCRIBE_TYPE(GiftData, fields(ID, Icon, Name, Describe, Type, Tag, GoodID_1, GoodNum_1, GoodLv_1, GoodChance, GoodID_2,
                               GoodNum_2, GoodLv_2, GoodID_3, GoodNum_3, GoodLv_3, Jinpo))
DESCRIBE_TYPE(GiftBattle, fields(GiftId, Goods1, Num1, Goods2, Num2, Prob2, Goods3, Num3, Prob3))
