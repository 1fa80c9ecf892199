/*
 * Keeps the player's climb through the trial tower and moves it on after a victory. The climb is
 * one State in memory: state() reads it from the prefs when first asked, and SaveData writes it
 * back. A level counts as passed or next by its layer and place in the tables, compared with that
 * State. A won fight arrives through trialWon, where countVictory takes a fight from the heroes
 * and moves the player on, and giveRewards hands out the goods. The two resets drop the State, so
 * that it is read anew.
 */
#include "game/modes/trial_tower.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/player_prefs.h"
#include "game/core/reset_table.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/flow/game_options.h"
#include "game/flow/goods_drops.h"
#include "game/flow/play.h"
#include "game/heroes/hero_data.h"
#include "game/heroes/role_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/modes/spark_data.h"
#include "game/stages/map_data.h"
#include "game/stages/map_data_manager.h"
#include "game/stages/victories.h"

template class SingleMono<SparkDataManager>;
// ClearData erases the saved climb as well, while ResetData forgets the copy in memory and leaves
// the prefs alone.
static const AtReset newWeek("SparkDataManager::ClearData", &SparkDataManager::ClearData);
static const AtReset otherClimb("SparkDataManager::ResetData", &SparkDataManager::ResetData);

// ---- What is there ------------------------------------------------------------------------------------------------

template <class Row>
static Shared<Row> rowWith(const Rows<Row>& rows, int Row::*column, int value) {
    // The first match wins, and null says that no row has the value, so callers have to test for
    // it.
    auto found = std::ranges::find_if(rows, [&](auto& row) { return (*row).*column == value; });
    return found == rows.end() ? nullptr : *found;
}
Shared<SparkData> SparkDataManager::GetSparkData(int layer) {
    return rowWith(DataManager::Instance()->SparkDatas, &SparkData::Level, layer);
}
Shared<SparkLevel> SparkDataManager::GetSparkLevel(int level) {
    return rowWith(DataManager::Instance()->SparkLevels, &SparkLevel::LevelId, level);
}
Shared<SparkLevel> SparkDataManager::GetSparkLevelForMapId(int map) {
    return rowWith(DataManager::Instance()->SparkLevels, &SparkLevel::MapId, map);
}
// Ids without a row are left out, and the order of LevelId stays. SparkLevelPanel::Refresh counts
// on two levels of the same place standing next to each other here.
Rows<SparkLevel> SparkDataManager::GetSparkLevelList(int layer) {
    Rows<SparkLevel> levels;
    if (auto row = GetSparkData(layer))
        for (int id : row->LevelId)
            if (auto level = GetSparkLevel(id)) levels.push_back(level);
    return levels;
}

// Gives 0 when no layer lists the level.
static int layerOf(const SparkLevel& level) {
    for (auto& row : DataManager::Instance()->SparkDatas)
        if (contains(row->LevelId, level.LevelId)) return row->Level;
    return 0;
}

// ---- Where the player is ------------------------------------------------------------------------------------------

SparkDataManager::State SparkDataManager::fresh() const {
    // Needs the tables loaded, with a first layer that has at least one level. The uses stay
    // empty, so everybody is rested.
    auto& first = *DataManager::Instance()->SparkDatas.front();
    return {.layer = first.Level, .level = first.LevelId.at(0)};
}

// Turns a text such as 2+14+0+0+7_1,9_0 into layer 2, level 14, and roles 7 and 9 with one fight
// and none left. The saved place has to fit the tables: level 14 must be listed in layer 2, and
// level 0 goes only with layer 8, the top. Otherwise the climb starts afresh, and what the heroes
// had left is dropped too.
SparkDataManager::State SparkDataManager::read() const {
    const std::string text = MPlayerPrefs::GetString(DATA_SPARK);
    if (text.empty()) return fresh();
    SavedValues saved(DATA_SPARK, text, "+", 5);
    State read{saved.number(0), saved.number(1), saved.number(2), saved.number(3), {}};
    for (auto& use : splitNonEmpty(saved.entry(4), ",")) {
        // The added underscore gives even an entry without one a second part, so that parts[1] can
        // be read.
        auto parts = split(use + "_", "_");
        auto worn = RoleDataManager::FindRoleNotClone(readInt(parts[0], 0));  // once each skin was counted on its own
        if (!worn) continue;
        // Several entries can lead to the same heroID. The count starts at 3, and each number is
        // held between 0 and what is there, so the lowest wins: 2 and then 1 leave 1, and so do 1
        // and then 2.
        int& left = read.uses.try_emplace(worn->heroID(), kFightsAWeek).first->second;
        left = std::clamp(readInt(parts[1], 0), 0, left);
    }
    saved.keepIfDamaged();
    auto level = GetSparkLevel(read.level);
    const bool isKnown = read.level ? level && layerOf(*level) == read.layer : read.layer == kLayers;
    return isKnown ? read : fresh();
}

SparkDataManager::State& SparkDataManager::state() {
    if (kept) return *kept;
    // kept has to be filled before SaveData, which calls state() itself and would otherwise come
    // back here without end. The reference handed out lasts until ResetData or ClearData empties
    // kept, so don't hold it across them.
    kept = read();
    if (!MPlayerPrefs::HasKey(DATA_SPARK)) SaveData();
    return *kept;
}

void SparkDataManager::SaveData() {
    const State& now = state();
    std::vector<std::string> uses;
    for (auto [hero, left] : now.uses) uses.push_back(textOf(hero) + "_" + textOf(left));
    MPlayerPrefs::SetString(DATA_SPARK,
                            fillIn("{0}+{1}+{2}+{3}+{4}", now.layer, now.level, now.score, now.last, join(uses, ",")));
}

// With the key gone, state() starts afresh and writes the new climb at once. That needs the first
// row of the tables; before they are loaded it is left to the next call of state().
void SparkDataManager::ClearData() {  // maybe before the tables are there
    MPlayerPrefs::DeleteKey(DATA_SPARK);
    ResetData();
    if (*DataManager::LoadOver) state();
}
void SparkDataManager::ResetData() { kept.reset(); }

// At the top no level is found, and the 6 lets IsPass count place 5 of layer 8 as passed too.
int SparkDataManager::CurrentLevelPoint() {
    auto level = GetSparkLevel(CurrentLevelId());
    return level ? level->Point : kPlaces + 1;
}
// Changes the State in memory; the next SaveData writes it.
void SparkDataManager::choose(const SparkLevel& level) { state().level = level.LevelId; }

bool SparkDataManager::IsPass(const SparkLevel& level) {
    const int layer = layerOf(level);
    return layer < CurrentLayer() || (layer == CurrentLayer() && level.Point < CurrentLevelPoint());
}
bool SparkDataManager::MapIsPass(int map) {
    auto level = GetSparkLevelForMapId(map);
    return level && IsPass(*level);
}
// Compares places and not ids, so either of two levels at the player's place will do, whichever he
// chose.
bool SparkDataManager::isNext(const SparkLevel& level) {
    return layerOf(level) == CurrentLayer() && level.Point == CurrentLevelPoint();
}

// ---- Who may go ---------------------------------------------------------------------------------------------------

int SparkDataManager::usesLeft(const HeroData& hero) {
    auto found = state().uses.find(hero.heroID());
    return found == state().uses.end() ? kFightsAWeek : found->second;
}

static bool meets(int value, const std::vector<int>& needed) {
    // An empty list or a leading 0 asks for nothing. Otherwise one match is enough: {1, 3} takes 3
    // and refuses 2.
    return needed.empty() || needed[0] == 0 || contains(needed, value);
}
bool SparkDataManager::suits(const HeroData& hero, const SparkLevel& level) {
    return hero.Level >= kLeastHeroLevel && meets(hero.Species, level.RaceNeed) &&
           meets(hero.AttackType, level.AtkTypeNeed);
}

// ---- After a victory ----------------------------------------------------------------------------------------------

void SparkDataManager::SetPassLevel(int id) {
    // Whether the player stands at this level isn't asked here; callers see to that first. An id
    // without a row changes nothing.
    auto won = GetSparkLevel(id);
    if (!won) return;
    State& now = state();
    // A boss opens the next layer, up to 8. The next level comes from the first map in Follow and
    // has to lie in the layer now reached, or read() will refuse the saved pair. Where no tower
    // level follows, level becomes 0, which read() accepts in layer 8.
    if (won->Boss && now.layer < kLayers) now.layer++;
    auto map = MapDataManager::getMapData(won->MapId);
    auto next = map && !map->Follow.empty() ? GetSparkLevelForMapId(map->Follow[0]) : nullptr;
    now.level = next ? next->LevelId : 0;
    SaveData();
}

void SparkDataManager::UpToUseList(const Rows<HeroData>& heroes) {
    // With the test button allowed, a hero who already has an entry keeps his number, so repeated
    // wins stop at 2. Otherwise they go 3, 2, 1, 0.
    const bool tires = !GameOptions::Instance()->AllowTestButton;
    // C++17 works out the right side of an assignment first, so usesLeft still finds no entry for
    // a newcomer and gives 3. Were the entry made first, it would hold 0 and he would be tired at
    // once.
    for (auto& hero : heroes)
        if (hero && (tires || !state().uses.contains(hero->heroID())))
            state().uses[hero->heroID()] = std::max(0, usesLeft(*hero) - 1);
    SaveData();
}

std::vector<int> SparkDataManager::FirstGiftMapList() {
    std::vector<int> maps;
    for (auto& map : splitNonEmpty(MPlayerPrefs::GetString(DATA_SPARK_FIRST_GIFT), ","))
        maps.push_back(readInt(map, 0));
    return maps;
}
void SparkDataManager::SetFirstGiftMapData(int map) {
    auto maps = FirstGiftMapList();
    // A map won again in a later week stays in the list once.
    if (contains(maps, map)) return;
    maps.push_back(map);
    MPlayerPrefs::SetString(DATA_SPARK_FIRST_GIFT, join(maps, ","));
}

static void countVictory(const Play& won) {
    auto tower = SparkDataManager::Instance();
    auto level = SparkDataManager::GetSparkLevelForMapId(won.stage);
    // Has to be asked before SetPassLevel moves the place. A level of layer 3, won when the new
    // week has put the player back in layer 1, costs no hero a fight and moves nobody.
    if (!level || !tower->isNext(*level)) return;  // a new week has begun in the fight
    tower->UpToUseList(won.team);
    tower->SetPassLevel(level->LevelId);
}

// What the level holds, and with a layer's boss the treasure that its page shows.
static std::vector<MapDropThings> giveRewards(const Play& won) {
    // Works from the stage and not from the player's place, so it makes no difference whether
    // countVictory has moved him already. The list that is granted is also the one returned, and
    // the stage is noted as having given its first gift after its drops have been read.
    auto level = SparkDataManager::GetSparkLevelForMapId(won.stage);
    if (!level) return {};
    std::vector<MapDropThings> given;
    for (auto& drop : GoodsDrops::GetSparkDropItem(*level)) given.push_back({drop.RewardId, drop.Num});
    auto layer = SparkDataManager::GetSparkData(layerOf(*level));
    if (level->Boss && layer) given.push_back({layer->LevelGift, layer->GiftNum});
    for (auto& one : given) GoodsGrants::AddAllData(one.ID, one.Num, OUTPUTTYPE::火花试炼);
    SparkDataManager::SetFirstGiftMapData(won.stage);
    return given;
}
// SparkReadyPanel starts its fights with the same FROMTYPE, which ties their victories to these
// two functions.
static const VictoryOf trialWon(FROMTYPE::火花试炼,
                                {.energy = 4, .canTryAgain = false, .won = countVictory, .give = giveRewards});
