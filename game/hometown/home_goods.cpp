// What the hometown makes and its expeditions bring, for players who look for it.
#include "engine/base/lists.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/flow/goods_givers.h"
#include "game/hometown/build_data.h"
#include "game/hometown/hometown_data_manager.h"

// The first table with the goods wins: what buildings make, then the core boxes, then the finds of
// expeditions. Goods that are both made and found therefore lead to the maker. Rows of the core
// table are boxes, not buildings, so their building is named outright.
static std::optional<HomeBuildingType> makerOf(GoodsId goods) {
    auto data = DataManager::Instance();
    for (auto& row : *data->BuildRewardInfo)
        if (contains(row->ItemId, goods)) return HomeBuildingType(row->Id);
    for (auto& row : *data->BuildCoreInfo)
        if (contains(row->ItemId, goods)) return HomeBuildingType::核心舱;
    for (auto& row : *data->BuildQuestInfo)
        for (auto* finds : {&row->Constant, &row->ItemId, &row->RareId})
            if (contains(*finds, goods)) return HomeBuildingType(row->BuildId);
    return {};
}
static bool isMadeThere(GoodsId goods) { return makerOf(goods).has_value(); }
// Materials are goods of the hometown that some step of a building's level also asks for.
static bool isMaterial(GoodsId goods) {
    return isMadeThere(goods) && std::ranges::any_of(*DataManager::Instance()->BuildLevelInfo,
                                                     [&](auto& step) { return contains(step->ItemId, goods); });
}
// Only for goods that passed isMadeThere, as an empty maker must not be read.
static std::string nameOfMaker(GoodsId goods) { return hometown()->GetHomeBuildingData(*makerOf(goods)).curName; }

static GoodsGiving whatIsMade(std::function<bool(GoodsId)> which) {
    return {.page = {PanelName::HomeDisplayPanel},
            .gives = which,
            .later = onceOpen(PanelName::HomeDisplayPanel, "家园里就有"),
            .place = nameOfMaker};
}
static const GoodsGiver materials(GiverTurn::HomeMaterials, whatIsMade(isMaterial));
// Materials pass this wider test as well; the two givers differ only in their turn and their test.
static const GoodsGiver otherGoods(GiverTurn::Home, whatIsMade(isMadeThere));
