// What the command tower, the spark furnace and the core cabin make.
#include "engine/base/lists.h"
#include "engine/base/numbers.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "game/core/data_manager.h"
#include "game/core/goods_ids.h"
#include "game/core/time_data_manager.h"
#include "game/hometown/home_rolls.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/ui/tips_window.h"

// Empty places hold id 0 and are dropped by the filter. The result is a list of its own, so
// callers can empty the store before they hand the goods out.
static std::vector<GoodsInfo> goodsIn(const TaskReward& store) {
    return filtered(goodsListed(store.itemId, store.itemNum), [](auto& goods) { return goods.Type != 0; });
}

// ---- Fuel: as much as the time since it was filled last has made ---------------------------------------------------

FuelPot HometownDataManager::FuelPool() const {
    // Works out the pot without storing it, so it may be asked at any time.
    const BuildPro& tower = building(Type::指挥塔);
    // A clock that has gone back counts as no time passed, otherwise the pot would lose fuel.
    const int64_t now = GetTimeStamp(), seconds = std::max<int64_t>(0, now - town.fuel.time);
    // At 100 an hour, 1800 seconds make 50. With 480 already there and room for 500, the pot stops
    // at 500.
    const double made = double(tower.GetPropety(BuildPro::FuelPerHour)) / 3600 * double(seconds);
    // The moment goes out with the value: whoever stores the pot must store both, or the same
    // seconds would be counted again.
    return {float(std::clamp<double>(town.fuel.value + made, 0, tower.GetPropety(BuildPro::FuelRoom))), now};
}
// FuelPool applies the present rate to all the time since the last filling, so this must run
// before the tower's rate or room changes.
void HometownDataManager::settleFuel() { town.fuel = FuelPool(); }

bool HometownDataManager::CollectFuel() {
    const FuelPot pot = FuelPool();
    // Less than one whole unit stays in the pot and goes on growing.
    if (pot.value < 1) return false;
    // The pot restarts at the moment its content was worked out. Of 12.7 the total gets 12, and
    // the pot begins again at 0.
    town.fuel = {0, pot.time};
    SetTotalFuel(int(pot.value));
    return true;
}
// Adds to the total rather than replacing it; a negative number spends. The sum is made as a
// double, so it can't overflow an int before it is cut.
void HometownDataManager::SetTotalFuel(int more) {
    town.totalFuel = cut(double(town.totalFuel) + more);
    changed();
}
bool HometownDataManager::UsingFuel(int num) {
    if (!TimeDataManager::requireTime()) return false;
    if (town.totalFuel < num) {
        sayTip(fillIn("聚核能量不足 \n 请在{0}领取能量!", GetHomeBuildingData(Type::指挥塔).curName));
        return false;
    }
    SetTotalFuel(-num);
    return true;
}

// ---- Supplies, and how all places are filled -----------------------------------------------------------------------

static void fillPlace(TaskReward& store, size_t place, HomeBuildingType type, int level) {
    // Prob, ItemId and Num of a row run in parallel, so one drawn index picks both the goods and
    // their number. Without a row for this building and level the place stays as it was.
    for (auto& row : DataManager::Instance()->BuildRewardInfo) {
        if (row->Id != int(type) || row->Blevel != level) continue;
        const auto drawn = size_t(Random::weighted(row->Prob));
        store.itemId.at(place) = row->ItemId.at(drawn);
        store.itemNum.at(place) = row->Num.at(drawn);
    }
}

bool HometownDataManager::CheckCCRewardFilled() const { return !town.ccReward.hasRoom(); }

void HometownDataManager::makeSupplies(int64_t now) {
    TaskReward& store = town.ccReward;
    // A full store makes nothing until it is collected.
    if (!store.hasRoom()) return;
    const HomeBuildingData& tower = building(Type::指挥塔);
    const int interval = int(tower.GetPropety(BuildPro::SupplyMinutes)) * 60;
    // The first call only starts the clock; the first goods come one whole interval later.
    if (!store.isRunning()) {
        store.startTime = now;
        store.durationTime = interval;
        return changed();
    }
    if (store.durationTime <= 0) store.durationTime = interval;  // an older game leaves it open
    if (!store.isOver(now)) return;
    // Catches up on each interval that ended since the last call. Begun at 0 with 1800 seconds
    // each, a call at 4000 fills two places and leaves startTime at 3600, so the next is due at
    // 5400.
    while (store.hasRoom() && store.isOver(now)) {
        fillPlace(store, size_t(indexOf(store.itemId, 0)), Type::指挥塔, tower.level);
        store.startTime += store.durationTime;
        store.durationTime = interval;  // by the level that the tower has now
    }
    // Stops the clock, so that time spent full isn't credited after collecting.
    if (!store.hasRoom()) store.startTime = 0;
    changed();
    createItemEvent->send(Type::指挥塔);
}

void HometownDataManager::ClearCCReward() {
    TaskReward& store = town.ccReward;
    const auto goods = goodsIn(store);
    if (goods.empty()) return;
    const TaskReward before = std::exchange(store, {});
    // A store with room still has its clock running, and collecting early must not lose that
    // progress. A full one has its clock stopped, so work is called instead.
    if (before.hasRoom()) {  // what is being made goes on
        store.startTime = before.startTime;
        store.durationTime = before.durationTime;
    } else work();
    hand(goods);
}

// ---- The furnace ---------------------------------------------------------------------------------------------------

void HometownDataManager::StartSFTimer() {
    TaskReward& run = town.sfReward;
    // A finished batch keeps its startTime, so this also holds off a new run until ClearSFReward
    // has emptied the furnace.
    if (run.isRunning()) return;
    run = {};
    run.startTime = GetTimeStamp();
    // Fixed for the whole run: a furnace raised meanwhile doesn't change it.
    run.durationTime = int(building(Type::火花熔炉).GetPropety(BuildPro::RunMinutes) * 60);
    changed();
}

void HometownDataManager::workFurnace(int64_t now) {
    TaskReward& run = town.sfReward;
    // startTime stays set after the run, so without isFull each later call would draw the goods
    // anew.
    if (run.isFull || !run.isOver(now)) return;
    const HomeBuildingData& furnace = building(Type::火花熔炉);
    const float diamonds = furnace.GetPropety(BuildPro::Diamonds);
    run.extra = IsLucky(furnace.GetPropety(BuildPro::MoreChance));
    run.itemId[0] = int(AllItems::钻石);
    // With 50 diamonds and a multiplier of 1.5 a lucky run gives 75; fractions are dropped.
    run.itemNum[0] = int(run.extra ? diamonds * furnace.GetPropety(BuildPro::MoreTimes) : diamonds);
    // Place 0 belongs to the diamonds; the others are drawn from the table by the furnace's level.
    for (size_t place = 1; place < run.itemId.size(); place++) fillPlace(run, place, Type::火花熔炉, furnace.level);
    run.isFull = true;
    changed();
    createItemEvent->send(Type::火花熔炉);
}

void HometownDataManager::ClearSFReward() {
    if (!town.sfReward.isFull) return;
    // The store is emptied, its clock included, before the goods are handed out, which lets
    // StartSFTimer begin again.
    const auto goods = goodsIn(std::exchange(town.sfReward, {}));
    hand(goods);
}

// ---- The boxes of the core cabin -----------------------------------------------------------------------------------

const TaskReward& HometownDataManager::GetBuildRCRewardForId(int box) { return town.rcReward.at(size_t(box) - 1); }

// Boxes count from 1. A box of 120 minutes with a quarter of the time saved takes 0.75 * 7200 =
// 5400 seconds.
int HometownDataManager::boxTime(int box) {
    const int minutes = GetBuildCores().at(size_t(box) - 1)->Time;
    return int((1 - building(Type::核心舱).GetPropety(BuildPro::TimeSaved)) * float(minutes * 60));
}

void HometownDataManager::SetBuildRCReward(int box, int durationTime) {
    TaskReward& store = town.rcReward.at(size_t(box) - 1);
    if (store.isRunning()) return;
    // Reset leaves the id alone, and workBoxes needs it to find the kind of box.
    store.Reset();
    store.startTime = GetTimeStamp();
    store.durationTime = durationTime;
    changed();
}

void HometownDataManager::workBoxes(int64_t now) {
    for (TaskReward& store : town.rcReward) {
        // A finished box keeps its startTime until it is collected; its goods show that it has
        // been drawn already.
        if (!store.isOver(now) || store.hasGoods()) continue;
        const BuildCore& kind = *GetBuildCores().at(size_t(store.id) - 1);
        // Three draws that may repeat, then two tries at even odds that don't count if they hit
        // one of the three. A box so holds three to five goods, which can be more than kPlaces.
        auto drawn = RandomWithSameProbablity(3, kind.Prob);
        auto more = RandomWithProbablityExceptSome(.5f, 2, kind.Prob, drawn);
        drawn.insert(drawn.end(), more.begin(), more.end());
        store.itemId = GetItemWithArraySub(kind.ItemId, drawn);
        store.itemNum = GetItemWithArraySub(kind.ItemNum, drawn);
        changed();
    }
}

void HometownDataManager::ClearRCReward(int box) {
    TaskReward& store = town.rcReward.at(size_t(box) - 1);
    const auto goods = goodsIn(store);
    // A box that is still being made has no goods yet, so its clock isn't touched.
    if (goods.empty()) return;
    store.Reset();
    hand(goods);
}

void HometownDataManager::moveBack(Type type, int seconds) {
    auto back = [=](int64_t& moment) {
        // 0 means not begun; moving it would make an idle store look as if it were running.
        if (moment) moment -= seconds;
    };
    if (type == Type::指挥塔) back(town.fuel.time), back(town.ccReward.startTime);
    if (type == Type::火花熔炉) back(town.sfReward.startTime);
    if (type == Type::核心舱)
        for (TaskReward& store : town.rcReward) back(store.startTime);
    // What is over by the moved times is made at once, not at the next regular turn.
    work();
    changed();
}
