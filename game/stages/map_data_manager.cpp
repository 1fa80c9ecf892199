#include "game/stages/map_data_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "game/core/data_manager.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/single_mono_once.h"
#include "game/flow/current_play.h"
#include "game/stages/map_data.h"

template class SingleMono<MapDataManager>;

DESCRIBE_TYPE(MapDataManager)

Shared<MapData> MapDataManager::getMapData(int id) {
    constexpr int kElite = 1000;  // from here on the table has the elite stages
    bool isElite = id > 0 && CurrentPlay::tollgateMode == TOLLGATE_MODE::精英 &&
                   id <= PlayerDataManager::Instance()->Player.MaxScene;
    return DataManager::Instance()->MapDatas[isElite ? id + kElite : id];
}

int MapDataManager::rollCount(int percent) {
    bool isLucky = Random::until(0, 100) < percent % 100;
    return percent / 100 + isLucky;
}
int MapDataManager::getDebrisNum(const MapData& map) { return rollCount(map.DropDebrisProbability); }

static Rows<SceneBox> cratesNumbered(int map, const std::string& scene, int box) {
    return filtered(DataManager::Instance()->SceneBoxes,
                    [&](auto& row) { return row->MapID == map && row->Scene == scene && row->BoxID == box; });
}
int MapDataManager::getSceneBox(int map, const std::string& scene, int box) {
    auto rows = cratesNumbered(map, scene, box);
    return rows.empty() ? 0 : rows.back()->Items;
}
int MapDataManager::getSceneBoxDroprate(int map, const std::string& scene, int box) {
    auto rows = cratesNumbered(map, scene, box);
    return rows.empty() ? 0 : rows.front()->Droprate;
}

static ThingType typeOfGoods(int id) {
    switch (kindOf(id)) {
        case GoodsKind::Card: return ThingType::Card;
        case GoodsKind::Rune: return ThingType::Rune;
        case GoodsKind::Equipment: return ThingType::Equipment;
        case GoodsKind::Device: return ThingType::Kyvex;
        case GoodsKind::GiftBox: return ThingType::Gift;
        default: return ThingType::Item;
    }
}
std::vector<MapDropThings> MapDataManager::getDropItem(const MapData& map) {
    std::vector<MapDropThings> drops;
    for (size_t i = 0; i < map.DropThingsID.size(); i++) {
        int id = map.DropThingsID[i], count = rollCount(map.DropThingsProbability.at(i));
        if (count > 0) drops.push_back({id, count, map.KyvexQuality, typeOfGoods(id)});
    }
    return drops;
}
