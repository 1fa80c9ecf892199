#include "game/tasks/presents.h"

DESCRIBE_TYPE(PresentData, fields(For, Need, Good, GoodNum))

std::vector<GoodsInfo> PresentData::goods() const { return goodsListed(Good, GoodNum); }

Rows<PresentData> presentsOf(std::string_view screen) {
    static const LateTable<Rows<PresentData>> presents{"Present"};
    Rows<PresentData> its;
    for (auto& present : presents)
        if (present->For == screen) its.push_back(present);
    return its;
}
