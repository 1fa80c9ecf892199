/*
 * Keeps the hometown going by the clock: what takes time is stored as a start moment, and progress
 * is worked out from the present time. Once LoadGame has set isRead, onFrame calls work whenever
 * GetTimeStamp differs from lastSeen; work fits the moments to the clock, then brings supplies,
 * furnace and boxes up to date and marks buildings where something waits. Changes raise needsSave
 * or needsRefresh, which the end of the frame answers. Levels live in buildings and are copied
 * into town when it is saved.
 */
#include "game/hometown/hometown_data_manager.h"

#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/save_data_manager.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/core/time_utility.h"
#include "game/items/goods_grants.h"
#include "game/stages/tutorial_step_analy.h"
#include "game/ui/live_page.h"

template class SingleMono<HometownDataManager>;
DESCRIBE_TYPE(HometownDataManager)

Global<Event<>> HometownDataManager::timer, HometownDataManager::refreshInterface;
Global<Event<HomeBuildingType>> HometownDataManager::createItemEvent, HometownDataManager::changeBuildingEvent,
    HometownDataManager::showIconEvent, HometownDataManager::hideIconEvent;
Global<Event<int>> HometownDataManager::startAirPortTask;

static const std::string kHomeSlot = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::HomeSystem);

bool HometownDataManager::Refresh() {
    // Cleared before the event goes out, so that a listener that asks for another refresh gets it
    // with the next frame.
    needsRefresh = false;
    refreshInterface->send();
    LivePage::refreshAll();
    // True if anybody listens to refreshInterface; live pages don't count.
    return refreshInterface->size() > 0;
}

// ---- Buildings -----------------------------------------------------------------------------------------------------

HomeBuildingData& HometownDataManager::GetHomeBuildingData(Type type) { return building(type); }
// A detached copy: whatever is done to it doesn't reach the town.
HomeBuildingData HometownDataManager::GetHomeBuildingData(Type type, int level) {
    HomeBuildingData preview;
    preview.SetData(int(type), level);
    return preview;
}
bool HometownDataManager::isLocked(Type type) {
    // The tower never locks itself. A building with tarLv 3 is locked while the tower is at 2 and
    // opens when it reaches 3.
    return type != Type::指挥塔 && building(Type::指挥塔).level < building(type).tarLv;
}

// ---- Tables --------------------------------------------------------------------------------------------------------

template <class Row>
static Shared<Row> homeRow(const Rows<Row>& rows, int Row::*building, HomeBuildingType type, int Row::*step,
                           int value) {
    // The two member pointers name the columns to compare, so that levels and remakes share one
    // search. The first match wins; without one the result is null.
    for (auto& row : rows)
        if (row.get()->*building == int(type) && row.get()->*step == value) return row;
    return nullptr;
}
Shared<BuildLevel> HometownDataManager::GetBuildingLevel(Type type, int level) {
    return homeRow<BuildLevel>(DataManager::Instance()->BuildLevelInfo, &BuildLevel::Id, type, &BuildLevel::Level,
                               level);
}
Shared<BuildBreak> HometownDataManager::GetBuildingBreak(Type type, int changeLv) {
    return homeRow<BuildBreak>(DataManager::Instance()->BuildBreakInfo, &BuildBreak::ID, type, &BuildBreak::ChangeLv,
                               changeLv);
}
Shared<BuildQuest> HometownDataManager::GetBuildingQuestForID(int id) {
    return rowOf<BuildQuest>(DataManager::Instance()->BuildQuestInfo, id, &BuildQuest::Id);
}
Rows<BuildQuest> HometownDataManager::GetBuildingQuestForBuildID(Type airport) {
    return filtered(DataManager::Instance()->BuildQuestInfo,
                    [=](auto& quest) { return quest->BuildId == int(airport); });
}
const Rows<BuildCore>& HometownDataManager::GetBuildCores() { return DataManager::Instance()->BuildCoreInfo; }

// ---- Time ----------------------------------------------------------------------------------------------------------

int64_t HometownDataManager::GetTimeStamp() {
    return TimeDataManager::isServerTime ? TimeUtility::TimeStamp() : Instance()->lastSeen;
}

// Anything new that stores a start moment must be visited here. Otherwise it isn't moved when the
// clock goes back, and LoadGame overlooks it when it looks for the last known moment.
static void eachMoment(HomeSaveData& town, auto visit) {
    auto visitAll = [&](auto& list) {
        for (auto& one : list) visit(one.startTime);
    };
    visit(town.fuel.time);
    visit(town.ccReward.startTime);
    visit(town.sfReward.startTime);
    visitAll(town.tasks);
    visitAll(town.rcReward);
    visitAll(town.firstPort);
    visitAll(town.secondPort);
    visitAll(town.thirdPort);
}

// If the clock was set back, all that goes on has come as far as it had; and nothing begins later than now.
void HometownDataManager::keepUpWithClock(int64_t now) {
    // With lastSeen 1000 and now 900, back is 100: a start at 950 moves to 850, and 50 seconds
    // have still passed. If the clock went forward, back is 0 and only moments later than now are
    // pulled in.
    const int64_t back = std::max<int64_t>(0, lastSeen - now);
    eachMoment(town, [&](int64_t& moment) {
        // Zero means that nothing has begun and must stay zero. For the same reason a real moment
        // is never pushed below 1.
        if (moment) moment = std::clamp<int64_t>(moment - back, 1, now);
    });
}

void HometownDataManager::work() {
    if (!TimeDataManager::isServerTime) return;
    const int64_t now = GetTimeStamp();
    // Needs the old lastSeen to see a step back, so it comes before the assignment. The supplies,
    // furnace and boxes follow, since they count from the corrected moments.
    keepUpWithClock(now);
    lastSeen = now;
    makeSupplies(now);
    workFurnace(now);
    workBoxes(now);
    showReady();
    // Nothing is ended here. While a finished task remains in the list, each call asks for a
    // refresh.
    needsRefresh |= std::ranges::any_of(town.tasks, [=](auto& task) { return task.isOver(now); });  // screens end it
}

void HometownDataManager::onFrame() {
    if (!isRead) return;
    // Until the server has told the time, GetTimeStamp returns lastSeen itself, so the two are
    // equal and nothing is worked out.
    if (GetTimeStamp() != lastSeen) work();
    timer->send();
    // Saving comes first because SaveGame asks for a refresh, which then goes out in the same
    // frame.
    if (needsSave) SaveGame();
    if (needsRefresh) Refresh();
}
void HometownDataManager::onPause(bool paused) { needsRefresh |= !paused; }

// ---- What is ready -------------------------------------------------------------------------------------------------

bool HometownDataManager::GetIconState(Type type) const { return isReady.at(size_t(type) - 1); }

void HometownDataManager::setIcon(Type type, bool ready) {
    // The exchange stores the new state and returns the old one, so the events are sent only when
    // the state changes.
    if (std::exchange(isReady.at(size_t(type) - 1), ready) == ready) return;
    needsRefresh = true;
    (ready ? showIconEvent : hideIconEvent)->send(type);
}

void HometownDataManager::showReady() {
    setIcon(Type::指挥塔, town.ccReward.hasGoods());
    // The furnace counts only when it is full, whereas the tower and the boxes count as soon as
    // they have goods.
    setIcon(Type::火花熔炉, town.sfReward.isFull);
    setIcon(Type::核心舱, std::ranges::any_of(town.rcReward, &TaskReward::hasGoods));
    const int64_t now = GetTimeStamp();
    for (Type airport : {Type::第一空港, Type::第二空港, Type::第三空港})
        setIcon(airport, std::ranges::any_of(GetAirPortTasks(airport), [=](auto& task) { return task.isBack(now); }));
}

// ---- Goods and the save --------------------------------------------------------------------------------------------

// They leave the town and reach the player in one write.
void HometownDataManager::hand(const std::vector<GoodsInfo>& goods) {
    // The caller must have taken the goods out of town before, because SaveGame writes the town as
    // it stands.
    SettingsStore::Group together(settings());
    SaveGame();
    GoodsGrants::AddAllData(goods);
}

// Only raises the flags, so that many changes in one frame cost one write.
void HometownDataManager::changed() { needsSave = needsRefresh = true; }

void HometownDataManager::SaveGame() {
    needsSave = false;
    needsRefresh = true;
    showReady();
    town.hasData = true;
    // The copies in town are renewed only here; between saves the levels in buildings are the ones
    // that count.
    town.buildLevel = mapped(buildings, [](auto& one) { return one.level; });
    town.buildBreak = mapped(buildings, [](auto& one) { return one.changeLv; });
    SaveDataManager::SaveData(kHomeSlot, HomeDataToString::DataToString(town));
    MDebug::Log("保存数据");
}

// A list with a place for each number from 1
template <class Record>
static void putInPlaces(std::vector<Record>& list) {
    // Others find a record by the building's number less one, so every place must exist. A list
    // with ids 3 and 1 fills places 2 and 0, and the rest are blank records with their own id. Ids
    // out of range are dropped, and of duplicates the last stays.
    std::vector<Record> places(kHomeBuildings);
    for (int i = 0; i < kHomeBuildings; i++) places[size_t(i)].id = i + 1;
    for (auto& one : list)
        if (one.id >= 1 && one.id <= kHomeBuildings) places[size_t(one.id) - 1] = one;
    list = std::move(places);
}

void HometownDataManager::LoadGame() {
    town = HomeDataToString::StringToData(SaveDataManager::GetGameArchiveDic(kHomeSlot));
    // A save with fewer buildings is filled up with zeros.
    town.buildLevel.resize(kHomeBuildings);
    town.buildBreak.resize(kHomeBuildings);
    for (int i = 0; i < kHomeBuildings; i++) {
        // Emptied first, since forgetAll loads again over a town in use.
        HomeBuildingData& one = buildings[size_t(i)] = {};
        one.changeLv = town.buildBreak[size_t(i)];
        one.SetData(i + 1, town.buildLevel[size_t(i)]);
    }
    putInPlaces(town.tasks);
    putInPlaces(town.rcReward);
    putInPlaces(town.refreshTime);
    for (auto* store : {&town.ccReward, &town.sfReward}) store->mend();
    for (auto& box : town.rcReward) box.mend();
    // Expeditions whose quest has left the table go before freeLostHeroes runs, so that their
    // heroes are freed as well.
    for (auto* tasks : {&town.firstPort, &town.secondPort, &town.thirdPort})
        std::erase_if(*tasks, [](auto& task) { return !GetBuildingQuestForID(task.id); });
    freeLostHeroes();

    // The last moment that is known to have been, as long as nobody tells the time
    const int64_t device = TimeUtility::TimeStamp();
    lastSeen = 0;
    eachMoment(town, [&](int64_t& moment) {
        // With the device at 1000 and moments 700, 900 and 1200, lastSeen becomes 900: a moment
        // later than the device's clock isn't believed. If none is left, the device's time is
        // taken.
        if (moment <= device) lastSeen = std::max(lastSeen, moment);
    });
    if (!lastSeen) lastSeen = device;
    if (!town.fuel.time) town.fuel.time = lastSeen;
    isRead = true;
    needsSave = false;
    needsRefresh = true;
    // Returns at once if the server's time isn't known yet; onFrame then catches up when it is.
    work();
}

void HometownDataManager::onCreated() {
    // LoadGame looks up quests in the tables, so it has to wait for them. Until then isRead keeps
    // onFrame idle.
    DataManager::WhenLoaded(this, [this] { LoadGame(); });
}

// ---- The first visit, and developers -------------------------------------------------------------------------------

static bool isPlayed(const HomeSaveData& town) {
    auto runs = [](auto& one) { return one.isRunning(); };
    // Level 1 isn't taken as a sign of play, only a building above it.
    return town.totalFuel > 0 || std::ranges::any_of(town.buildLevel, [](int level) { return level > 1; }) ||
           std::ranges::any_of(town.tasks, runs) || !town.taskRoles.empty();
}

void HometownDataManager::StartHomeTeach() {
    if (isPlayed(town)) return;  // it comes from an older game, which showed it
    MDebug::Log("开启航空港教程！");
    TutorialStepAnaly::Instance()->BeginTutorial("teach_hangkong");
}

void HometownDataManager::forgetAll() {
    SaveDataManager::SaveData(kHomeSlot, "");
    // These tips aren't part of the saved town, so LoadGame wouldn't clear them.
    needBuildTips.clear();
    LoadGame();
    MDebug::Log("清空数据，初始化");
}
