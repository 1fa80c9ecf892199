/*
 * Tracks the targets of the first seven days, counts the days and hands out the rewards. Progress
 * lives in the rows of DataManager's tables and not in this class, so Init has to reset them and
 * read the saved text before they mean anything. Reports go through count(), which changes
 * unfinished targets that fit, while CountHeroes measures what the player has now. Both ask
 * ActivityInTime first, which also moves the day on through checkDay. Changes end in save(), which
 * writes the text and then raises onTaskProgressChange.
 */
#include "game/tasks/seven_day_data_manager.h"

#include "engine/base/settings_store.h"
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/player_prefs.h"
#include "game/core/save_entries.h"
#include "game/core/single_mono_once.h"
#include "game/core/time_data_manager.h"
#include "game/guild/union_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/goods_grants.h"
#include "game/items/items_manager.h"
#include "game/modes/trial_tower.h"
#include "game/sdk/game_logs.h"
#include "game/shop_events/top_ups.h"

template class SingleMono<SevenDayDataManager>;
DESCRIBE_TYPE(SevenDayDataManager)
Global<Event<>> SevenDayDataManager::onTaskProgressChange;

// A static object, made at program start; the manager is fetched only when a top-up is reported.
// Amounts add up, so 30 and then 68 count as 98.
static const TopUpCounter firstWeekTopUps([](int amount) {
    SevenDayDataManager::CompleteTask(SevenDayTaskType::充值, amount, true);
});

static auto& sevenDayTasks() { return DataManager::Instance()->SevenDayTasks; }
static auto& sevenDayRewards() { return DataManager::Instance()->SevenDayRewards; }

// ---- Reports ------------------------------------------------------------------------------------------------------

void SevenDayDataManager::count(int times, bool isAdd, const std::function<bool(const SevenDayTask&)>& fits) {
    if (!ActivityInTime()) return;
    bool isCounted = false;
    for (auto& task : sevenDayTasks()) {
        // A finished target is left alone, so a later report cannot lower it. With a target of 5,
        // a report of 3 on top of 4 gives 7, and the next one changes nothing.
        if (task->IsCompleted() || !fits(*task)) continue;
        MDebug::Log(fillIn("{0}完成{1}次！！", task->Describe, times));
        // With isAdd the reports 3 and 5 give 8; without it the second replaces the first and
        // gives 5.
        task->CompleteTimes = isAdd ? task->CompleteTimes + times : times;
        isCounted = true;
    }
    // Saved once after the loop, so listeners hear of a report once however many targets it moved,
    // and not at all if it moved none.
    if (isCounted) save();
}

void SevenDayDataManager::CompleteTask(MapTypeEnum mapType, int mapId, int completeTimes) {
    Instance()->count(completeTimes, true, [&](auto& task) {
        return task.TaskType() == SevenDayTaskType::关卡 && task.MapType == int(mapType) && task.MapID == mapId;
    });
}
void SevenDayDataManager::CompleteTask(SevenDayTaskType taskType, int completeTimes, bool isAdd) {
    Instance()->count(completeTimes, isAdd, [&](auto& task) { return task.TaskType() == taskType; });
}
// A target with EquStar 0 takes any star. Any other value must match exactly: a target of 3 stars
// does not count an item of 4.
void SevenDayDataManager::CompleteEquipTask(EquipTaskType equipTaskType, int equipStar, int completeTimes) {
    Instance()->count(completeTimes, true, [&](auto& task) {
        return task.TaskType() == SevenDayTaskType::装备 && task.EquType == int(equipTaskType) &&
               (!task.EquStar || task.EquStar == equipStar);
    });
}
void SevenDayDataManager::CompleteConsumeTask(int itemID, int completeTimes) {
    Instance()->count(completeTimes, true,
                      [&](auto& task) { return task.TaskType() == SevenDayTaskType::消耗 && task.UseItem == itemID; });
}

// Stars and level are minimums, unlike the exact stars of equipment: a target of 3 stars and level
// 20 accepts a hero of 4 stars at level 25.
static bool isHeroFor(const SevenDayTask& task, int stars, int level) {
    return task.TaskType() == SevenDayTaskType::角色 && task.HeroStar <= stars && task.HeroLevel <= level;
}
// Adds the report only to targets that ignore what was there before; those with New at 1 are
// measured by CountHeroes instead.
void SevenDayDataManager::CompleteHeroTask(int heroStar, int heroLevel, int completeTimes) {
    Instance()->count(completeTimes, true,
                      [&](auto& task) { return !task.CalculateOld() && isHeroFor(task, heroStar, heroLevel); });
    Instance()->CountHeroes();  // else one who is raised twice would be two
}

// isHeroFor checks the task type too, so any target that is not about heroes gives 0 here. The
// default case of thereFor rests on that.
static int heroesFor(const SevenDayTask& task) {
    return int(std::ranges::count_if(RoleDataManager::Instance()->RoleList, [&](auto& hero) {
        return hero->isOwn && isHeroFor(task, hero->Quality, hero->Level);
    }));
}

// What the player has already of what such a target asks for
static int thereFor(const SevenDayTask& task) {
    switch (task.TaskType()) {
        case SevenDayTaskType::关卡:
            // The truth value becomes a count of 1 or 0. Levels of other map types give 0, so
            // CountHeroes leaves their targets as they are.
            return task.MapType == int(MapTypeEnum::火花试炼) && SparkDataManager::Instance()->MapIsPass(task.MapID);
        case SevenDayTaskType::公会: return UnionManager::MyUnionID() > 0;
        case SevenDayTaskType::基地:
            // The building's level itself is the progress: level 4 against a target of 5 is
            // unfinished.
            return HometownDataManager::Instance()->GetHomeBuildingData(HomeBuildingType::指挥塔).level;
        default: return heroesFor(task);
    }
}

// Covers every target with New at 1, not heroes alone. It sets the measured amount and does not
// add to it, so calling it again counts nothing twice.
void SevenDayDataManager::CountHeroes() {
    if (!ActivityInTime()) return;
    bool isCounted = false;
    for (auto& task : sevenDayTasks()) {
        if (!task->CalculateOld() || task->IsCompleted()) continue;
        const int there = thereFor(*task);
        // Progress only rises: after 3 fitting heroes, a count of 2 keeps the 3. Equal counts are
        // skipped as well, which avoids a needless save and event.
        if (there <= task->CompleteTimes) continue;
        task->CompleteTimes = there;
        isCounted = true;
    }
    if (isCounted) save();
}

// ---- Days. Only a trusted clock begins one ------------------------------------------------------------------------

void SevenDayDataManager::checkDay() {
    const DateTime today = TimeDataManager::NowTime().midnight();
    if (!TimeDataManager::isServerTime || today == curDataTime || curDay > kDays) return;
    // Once the count has begun, an earlier date is ignored. Before that it is accepted, since only
    // the date is kept then.
    if (firstEnter && today < curDataTime) return;
    // Days on which the player was away count too: day 1 last seen three days ago becomes day 4.
    // Until the page is first opened curDay stays at 1 and only the date moves.
    if (firstEnter) curDay += int((today - curDataTime).totalDays());
    // Must be set before save(), whose event reaches listeners that ask CurDay() and so come back
    // into checkDay; the equal date then ends that call.
    curDataTime = today;
    save();
}
bool SevenDayDataManager::ActivityInTime() { return CurDay() <= kDays && !AllRewardsReceived(); }
int SevenDayDataManager::CurDay() {
    checkDay();
    return curDay;
}

std::string SevenDayDataManager::ActivityRemainTimeString() {
    // The week ends at the midnight after its last day. On day 3 that is 8 - 3 = 5 days after the
    // day's own midnight, so at noon 4 days and 12 hours are left.
    const TimeSpan left = curDataTime + TimeSpan::ofDays(kDays + 1 - CurDay()) - TimeDataManager::NowTime();
    if (left < TimeSpan()) return "";
    return fillIn("剩余时间: {0} 天 {1} 时 {2} 分", left.days(), left.hours(), left.minutes());
}

void SevenDayDataManager::SetFirstEnter() {
    if (!TimeDataManager::isServerTime) return;  // a wrong clock might name a day that is years away
    // Brings the date up to today while firstEnter is still false. In the reverse order, a player
    // who first opens the page four days after the stored date would start on day 5.
    checkDay();
    // exchange returns the old value, so only the first opening saves.
    if (!std::exchange(firstEnter, true)) save();
}

// ---- Rewards ------------------------------------------------------------------------------------------------------

Rows<SevenDayTask> SevenDayDataManager::GetTasks(int day) {
    return filtered(sevenDayTasks(), [&](auto& task) { return task->Day == day; });
}
int SevenDayDataManager::CurExp() { return int(ItemsManager::Instances()->GetItems(AllItems::七日目标积分)); }

// One unclaimed target or reward is enough to keep the week open. If both tables are empty this is
// true, and ActivityInTime is false.
bool SevenDayDataManager::AllRewardsReceived() const {
    auto isReceived = [](auto& row) { return row->IsReceived; };
    return std::ranges::all_of(sevenDayTasks(), isReceived) && std::ranges::all_of(sevenDayRewards(), isReceived);
}
// ActivityInTime has already run checkDay, so curDay can be read directly. A finished target of a
// later day does not count until its day has come.
bool SevenDayDataManager::hasReward() {
    return ActivityInTime() &&
           (std::ranges::any_of(sevenDayRewards(), [](auto& reward) { return canReceive(*reward); }) ||
            std::ranges::any_of(sevenDayTasks(),
                                [&](auto& task) { return task->CanReceive() && task->Day <= curDay; }));
}

void SevenDayDataManager::ReceiveTaskReward(SevenDayTask& task) {
    if (!ActivityInTime() || !task.CanReceive()) return;
    SettingsStore::Group together(settings());
    // Marked before the grants, so whatever they set off already finds the target taken.
    task.IsReceived = true;
    // Item and ItemNum go in pairs; an Item without a number makes at() throw.
    for (size_t i = 0; i < task.Item.size(); i++) {
        GoodsGrants::AddAllData(task.Item[i], task.ItemNum.at(i));
        if (task.Item[i] == int(AllItems::七日目标积分))
            LogManager::QAnalyticsSendGainLog(task.Item[i], task.ItemNum[i], kLogPage);
    }
    save();
    GoodsGrants::SetGetWindowUI(task.Item, task.ItemNum);
}

void SevenDayDataManager::ReceiveReward(SevenDayReward& reward) {
    // Checks again on the press, whatever the page showed: the points must reach AwardSeven and
    // the reward must be untaken. Taking it spends no points.
    if (!ActivityInTime() || !canReceive(reward)) return;
    SettingsStore::Group together(settings());
    reward.IsReceived = true;
    GoodsInfo goods = reward.ItemDatas();
    GoodsGrants::AddAllData(goods.Type, goods.Num);
    save();
    GoodsGrants::SetGetWindowUI(goods.Type, goods.Num, 1);
}

// ---- For developers -----------------------------------------------------------------------------------------------

void SevenDayDataManager::TestAddDay() {
    // Stops at day 7, so this cannot end the week. The date stays, so the time left shrinks by a
    // day with each step.
    curDay = std::min(curDay + 1, kDays);
    save();
}
void SevenDayDataManager::TestAddCompleteTimes(int target) {
    auto task = rowOf<SevenDayTask>(sevenDayTasks(), target);
    if (!task) return;
    constexpr int kLarge = 101;  // smaller ones count by one
    // A target of 250 moves by 25 at a time, one of 100 by 1.
    count(task->Target >= kLarge ? task->Target / 10 : 1, true, [&](auto& other) { return other.ID == target; });
}
void SevenDayDataManager::TestClearData() {
    SettingsStore::Group together(settings());
    begin();
    // The points are goods held by ItemsManager, which begin() does not touch, so they are used up
    // separately.
    ItemsManager::Instances()->UseItem(AllItems::七日目标积分, CurExp());
    save();
}
void SevenDayDataManager::TestAddExp() {
    constexpr int kPoints = 10;
    GoodsGrants::AddAllData(AllItems::七日目标积分, kPoints);
    save();
}

// ---- The save: day, whether it counts, its date, the targets and the rewards --------------------------------------

static constexpr const char* kDateForm = "MM/dd/yyyy";  // '-' parts the fields

void SevenDayDataManager::Init() {
    const std::string text = MPlayerPrefs::GetString(saveKey);
    // Sets the defaults first: whatever the saved text lacks or gets wrong keeps these values.
    begin();
    if (!text.empty()) return read(text);
    // Only for a player without a save: credits what he already has.
    CountHeroes();
    // CountHeroes saves only when it has counted something, so this makes sure that a first save
    // exists.
    save();
}

void SevenDayDataManager::begin() {
    curDay = 1;
    firstEnter = false;
    curDataTime = TimeDataManager::NowTime().midnight();
    for (auto& task : sevenDayTasks()) {
        task->CompleteTimes = 0;
        task->IsReceived = false;
    }
    for (auto& reward : sevenDayRewards()) reward->IsReceived = false;
}

static const std::string kTargets = "SevenDaySaveData/targets", kPrizes = "SevenDaySaveData/prizes";

void SevenDayDataManager::read(const std::string& text) {
    auto fields = split(text, "-");
    // A text with the wrong number of fields is handed to keepDamaged and then still read as far
    // as it goes; resize makes the absent fields empty, so the indexes below hold.
    if (fields.size() != 5) keepDamaged(saveKey, text);
    fields.resize(5);
    // Day 8 is the highest value and means that the week is over: 12 becomes 8 and 0 becomes 1.
    curDay = std::clamp(readInt(fields[0], 1), 1, kDays + 1);
    firstEnter = fields[1] == "1";
    if (auto date = DateTime::parse(fields[2])) curDataTime = *date;
    readEntries(kTargets, fields[3], ",", [](const std::string& entry) {
        auto parts = split(entry, "_");
        auto task = rowOf<SevenDayTask>(sevenDayTasks(), parseInt(parts[0]));
        if (!task || parts.size() != 3) throw std::invalid_argument("there is no such target");
        // Both values are parsed before either is stored, so an entry that throws leaves its
        // target as begin() set it.
        const int times = parseInt(parts[1]);
        task->IsReceived = parseBool(parts[2]);
        task->CompleteTimes = times;
    });
    readEntries(kPrizes, fields[4], ",", [](const std::string& entry) {
        auto parts = split(entry, "_");
        auto reward = rowOf<SevenDayReward>(sevenDayRewards(), parseInt(parts[0]));
        if (!reward || parts.size() != 2) throw std::invalid_argument("there is no such prize");
        reward->IsReceived = parseBool(parts[1]);
    });
}

// The order of the fields and the three separators must match read(): '-' between fields, ','
// between entries and '_' inside one. Target 12 with 4 counts starts as "12_4_".
void SevenDayDataManager::save() {
    std::vector<std::string> tasks, rewards;
    for (auto& task : sevenDayTasks())
        tasks.push_back(fillIn("{0}_{1}_{2}", task->ID, task->CompleteTimes, task->IsReceived));
    for (auto& reward : sevenDayRewards()) rewards.push_back(fillIn("{0}_{1}", reward->ID, reward->IsReceived));
    MPlayerPrefs::SetString(saveKey, fillIn("{0}-{1}-{2}-{3}-{4}", curDay, int(firstEnter), curDataTime.text(kDateForm),
                                            writeEntries(kTargets, tasks, ","), writeEntries(kPrizes, rewards, ",")));
    // Raised after the text is written, and on every save, so a listener that saves without a
    // condition would call itself again.
    onTaskProgressChange.get()();
}
