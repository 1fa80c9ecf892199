#include "game/ads_mail/told_goods.h"

#include "engine/base/text.h"
#include "game/items/goods_grants.h"
#include "game/items/item_data_manager.h"
#include "game/sdk/qkalvora.h"

std::optional<GoodsInfo> goodsToldIn(const std::string& row) {
    const auto parts = split(row, "_");
    if (parts.size() != 3) return {};
    const auto id = readInt(parts[1]), count = readInt(parts[2]);
    if (!id || !count || *count <= 0) return {};
    return GoodsInfo(*id, *count, 1);
}
std::optional<std::vector<GoodsInfo>> goodsTold(const Json& rows) {
    if (!rows.is(Json::List)) return {};
    std::vector<GoodsInfo> goods;
    for (const Json& row : rows.items()) {
        const auto told = goodsToldIn(row.text());
        if (!told) return {};
        goods.push_back(*told);
    }
    return goods;
}

bool canGiveTold(const std::vector<GoodsInfo>& goods) {
    return std::ranges::all_of(goods, [](auto& row) { return GoodsGrants::CanGive(row.Type, row.Num); });
}

static void logOutput(const GoodsInfo& goods) {
    constexpr int kOutput = 3;
    const int held = ItemDataManager::Instance()->getItemAmount(goods.Type);
    QKalvora::Instance()->logSender.send812ProductLog(kOutput, enumName(AllItems(goods.Type)), textOf(goods.Num),
                                                      textOf(std::max(1, held)));
}

std::vector<GoodsInfo> giveToldGoods(const std::vector<GoodsInfo>& goods) {
    std::vector<GoodsInfo> shown;
    for (const GoodsInfo& row : goods) {
        auto given = GoodsGrants::AddAllData(row.Type, row.Num, OUTPUTTYPE::不发送, row.Quality, true);
        shown.insert(shown.end(), given.begin(), given.end());
        logOutput(row);
    }
    return shown;
}
