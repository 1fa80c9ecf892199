#include "game/flow/goods_drops.h"

#include "engine/base/lists.h"
#include "engine/base/settings_store.h"
#include "game/core/goods_kinds.h"
#include "game/gear/equipment_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/lookups.h"
#include "game/modes/spark_data.h"
#include "game/modes/trial_tower.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/ui/goods_cells.h"

static bool isEquipment(int id) { return kindOf(id) == GoodsKind::Equipment; }

// Money comes with the victory itself.
static void giveDrop(const MapDropThings& drop) {
    if (drop.ID == int(AllItems::钻石) || drop.ID == int(AllItems::金币)) return;
    if (!isEquipment(drop.ID)) return void(GoodsGrants::AddAllData(drop.ID, drop.Num, OUTPUTTYPE::副本, drop.Quality));
    for (int i = 0; i < drop.Num; i++) {
        auto piece = EquipmentDataManager::CreateEquipment(drop.ID, 1, true);
        EquipmentDataManager::Instance()->AddToPackage(piece);
        bool isBetter = false;
        EquipmentDataManager::CheckNewEqu(piece, isBetter);
    }
}

std::vector<MapDropThings> GoodsDrops::UpdateDropThing(const std::vector<Ref<PrizeUI>>& PirzeUIList,
                                                       const MapData& Map) {
    ReSetDropListUI(PirzeUIList);
    std::vector<MapDropThings> possible;
    for (int id : Map.DropThingsID) possible.push_back({id, 1, 1});
    for (size_t i = 0; i < std::min(PirzeUIList.size(), possible.size()); i++) PirzeUIList[i]->show(possible[i].ID, 1);
    return possible;
}

std::vector<MapDropThings> GoodsDrops::give(const MapData& map, const std::vector<GoodsInfo>& found) {
    SettingsStore::Group together(settings());
    auto drops = AddCheckpointItme(MapDataManager::getDropItem(map), found);
    for (auto& drop : drops) giveDrop(drop);
    AchievementDataManager::Instance()->CountStoryMode();
    AchievementDataManager::Instance()->FinishLevel(1, map.MapID);
    return drops;
}

void GoodsDrops::ReSetDropListUI(const std::vector<Ref<PrizeUI>>& cells) {
    for (auto& cell : cells) cell->clear();
}

// What was both dropped and picked up comes first, as one; then what was only picked up, then the other drops.
std::vector<MapDropThings> GoodsDrops::AddCheckpointItme(std::vector<MapDropThings> SurfaceDropList,
                                                         const std::vector<GoodsInfo>& GameDropList) {
    std::vector<MapDropThings> merged, picked, rolled;
    for (auto& goods : GameDropList) picked.push_back({goods.Type, goods.Num, goods.Quality});
    for (auto& drop : SurfaceDropList) {
        auto same = std::find_if(picked.begin(), picked.end(), [&](auto& one) { return one.ID == drop.ID; });
        if (same == picked.end()) {
            rolled.push_back(drop);
            continue;
        }
        merged.push_back(drop);
        merged.back().Num += same->Num;
        picked.erase(same);
    }
    merged.insert(merged.end(), picked.begin(), picked.end());
    merged.insert(merged.end(), rolled.begin(), rolled.end());
    return merged;
}

std::vector<SparkDropItem> GoodsDrops::GetSparkDropItem(const SparkLevel& data) {
    std::vector<SparkDropItem> drops;
    auto roll = [&](const std::vector<int>& goods, const std::vector<int>& percent, bool isFirst) {
        for (size_t i = 0; i < goods.size(); i++)
            if (int count = MapDataManager::rollCount(percent.at(i))) drops.push_back({goods[i], count, isFirst});
    };
    auto given = SparkDataManager::FirstGiftMapList();
    if (!contains(given, data.MapId)) roll(data.FirstGift, data.FirstGiftProb, true);
    roll(data.Gift, data.GiftProb, false);
    return drops;
}
