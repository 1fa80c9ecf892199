/*
 * Holds the Present table in a local static made on the first call, and filters it by exact screen
 * name on every call.
 */
#include "game/tasks/presents.h"

#include "engine/base/lists.h"

DESCRIBE_TYPE(PresentData, fields(For, Need, Good, GoodNum))

std::vector<GoodsInfo> PresentData::goods() const { return goodsListed(Good, GoodNum); }

Rows<PresentData> presentsOf(std::string_view screen) {
    static const LateTable<Rows<PresentData>> presents{"Present"};
    return filtered(*presents, [screen](auto& present) { return present->For == screen; });
}
