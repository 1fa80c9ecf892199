#include "game/tasks/presents.h"

DESCRIBE_TYPE(PresentData, fields(For, Need, Good, GoodNum))

std::vector<GoodsInfo> PresentData::goods() const {
    std::vector<GoodsInfo> all;
    for (size_t i = 0; i < Good.size(); i++) all.emplace_back(Good[i], GoodNum.at(i), 1);
    return all;
}

Rows<PresentData> presentsOf(std::string_view screen) {
    static const LateTable<Rows<PresentData>> presents{"Present"};
    Rows<PresentData> its;
    for (auto& present : presents)
        if (present->For == screen) its.push_back(present);
    return its;
}
