#include "game/stages/map_data_manager.h"

#include "engine/base/lists.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/goods_kinds.h"
#include "game/core/player_data_manager.h"
#include "game/core/reset_table.h"
#include "game/core/save_data_manager.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/flow/current_play.h"
#include "game/stages/map_data.h"

template class SingleMono<MapDataManager>;

DESCRIBE_TYPE(MapDataManager)

Global<OrderedMap<std::string, int>> MapDataManager::DropTimesDic;
static const AtReset dayOfStages("MapDataManager::ClearData", MapDataManager::ClearData);
static const AtReset savedStages("MapDataManager::ResetData", &MapDataManager::ResetData);

Shared<MapData> MapDataManager::getMapData(int id) { return formOf(id, CurrentPlay::tollgateMode); }
Shared<MapData> MapDataManager::formOf(int id, TOLLGATE_MODE mode) {
    bool isElite = id > 0 && mode == TOLLGATE_MODE::精英 && id <= PlayerData::MaxScene;
    return DataManager::Instance()->MapDatas[isElite ? id + kEliteFrom : id];
}
std::array<int, 2> MapDataManager::getFirstDrop(int id) {
    auto map = getMapData(id);
    if (!map) return {0, 0};
    return {map->Firstdrop, map->DropNum};
}
std::vector<std::string> MapDataManager::getEnemys(const MapData& map) { return split(map.EnemyIcon, ","); }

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

// ---- Left today ---------------------------------------------------------------------------------------------------

static std::string writtenTimes() {
    std::vector<std::string> entries;
    for (auto& [stage, left] : *MapDataManager::DropTimesDic) entries.push_back(stage + "_" + textOf(left));
    return writeEntries(SaveKey::DebriseDropTimes, entries, ",");
}
static void fillUp() {
    MapDataManager::DropTimesDic->clear();
    for (auto& map : DataManager::Instance()->MapDatas)
        MapDataManager::DropTimesDic.get()[textOf(map->MapID)] = map->MaxDropTimes;
    MapDataManager::SaveData();
}

int MapDataManager::getDropTimes(const MapData& map, TOLLGATE_MODE) {
    auto left = DropTimesDic->find(textOf(map.MapID));
    return left == DropTimesDic->end() ? map.MaxDropTimes : left->second;
}
void MapDataManager::setDropTimes(const MapData& map, bool key, TOLLGATE_MODE mode) {
    if (!key) return;
    DropTimesDic.get()[textOf(map.MapID)] = getDropTimes(map, mode) - 1;
    SaveDataInCache();
}

void MapDataManager::ReadData() {
    DropTimesDic->clear();
    std::string text = SaveDataManager::GetGameArchiveDic(SaveKey::DebriseDropTimes);
    if (text.empty()) return fillUp();
    readEntries(SaveKey::DebriseDropTimes, text, ",", [](const std::string& entry) {
        auto parts = split(entry, "_");
        if (parts.size() != 2) throw std::invalid_argument("a stage without a count");
        DropTimesDic.get()[textOf(parseInt(parts[0]))] = parseInt(parts[1]);
    });
}
void MapDataManager::ResetData() {
    if (DataManager::LoadOver) ReadData();  // else they are read with the tables
}
void MapDataManager::ClearData() { fillUp(); }
void MapDataManager::SaveData() { SaveDataManager::SaveData(SaveKey::DebriseDropTimes, writtenTimes()); }
void MapDataManager::SaveDataInCache() { SaveDataManager::SaveDataInCache(SaveKey::DebriseDropTimes, writtenTimes()); }
