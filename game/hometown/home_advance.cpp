// Raising and remaking buildings, and goods that speed up what takes time.
#include "engine/base/settings_store.h"
#include "game/core/data_manager.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/item_data.h"
#include "game/items/item_data_manager.h"
#include "game/items/items_manager.h"
#include "game/shop_events/vip_tower_sys.h"
#include "game/tasks/achievement_data_manager.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

// None: there is no such step now, or the player may not take it.
const BuildAdvance* HometownDataManager::nextStep(Type type, HomeTaskType taskType) {
    const HomeBuildingData& one = building(type);
    const bool isAtTop = one.level >= one.maxLv;
    // Raising needs a level below the top, remaking needs the top: at 10 of 10, 改造 goes on from
    // here and 升级 gets null; at 9 of 10 it is the other way round.
    if (isLocked(type) || isAtTop != (taskType == HomeTaskType::改造)) return nullptr;
    if (!isAtTop) return GetBuildingLevel(type, one.level + 1).get();
    auto remake = GetBuildingBreak(type, one.changeLv + 1);
    // A missing row passes this test and comes back as null below, without a tip.
    if (remake && VipTowerSys::VipLevel() < remake->VipLv) {
        sayTip(fillIn("当前至尊等级不足，需要至尊等级:{0}级", remake->VipLv));
        return nullptr;
    }
    return remake.get();
}

bool HometownDataManager::AddAdvanceTask(Type type, HomeTaskType taskType) {
    // A building has a single slot for its task, and a second step would overwrite the first.
    if (advanceTask(type).isRunning()) {
        MDebug::Log("创建任务失败！错误：已存在任务！");
        return false;
    }
    const BuildAdvance* step = nextStep(type, taskType);
    if (!step || !TimeDataManager::requireTime()) return false;
    // Copies, because the price is appended to them and the table row must stay as it is.
    // Materials and currency then go into a single payment.
    auto goods = step->ItemId, counts = step->ItemNum;
    goods.push_back(step->PriceType);
    counts.push_back(step->Price);
    // The task is written in this callback and not here, so that the building does not count as
    // busy before the payment calls it. Time is in minutes and the duration in seconds: 5 becomes
    // 300.
    Action<> begin(this, [=, this] {
        advanceTask(type) = {int(type), taskType, GetTimeStamp(), step->Time * 60};
        SaveGame();
    });
    const bool isPaid = ItemsManager::Instances()->UseItems(goods, counts, begin, {}, QPayReason::购买物品, 0, 1);
    if (!isPaid) MDebug::Log("创建任务失败！错误：道具不足！");
    return isPaid;
}

// Asking can change the building: once the time is over, this call completes the step itself and
// answers null. Whoever shows the building must therefore ask first and read its level and look
// afterwards. A pointer comes back only for a step still under way.
AdvanceTask* HometownDataManager::HaveAdvanceTaskWithReturn(Type type) {
    AdvanceTask& task = advanceTask(type);
    if (!task.isRunning()) return nullptr;
    if (!task.isOver(GetTimeStamp())) return &task;
    completeAdvance(type);
    return nullptr;
}

void HometownDataManager::completeAdvance(Type type) {
    SettingsStore::Group together(settings());
    HomeBuildingData& one = building(type);
    AdvanceTask& task = advanceTask(type);
    // Read before the reset below wipes the task's type. The reset in turn comes before levelUp
    // sends its event, so that a listener who asks about the task finds no finished step to
    // complete again.
    const bool isRemake = task.taskType == HomeTaskType::改造;
    task = {int(type)};
    if (isRemake) {
        one.changeLv++;
        // A remake keeps the level; the data is set again because changeLv has gone up.
        one.SetData(one.id, one.level);
    } else levelUp(type);
    SaveGame();
}

void HometownDataManager::levelUp(Type type) {
    if (type == Type::指挥塔) settleFuel();  // what it made until now, it made at the lower level
    HomeBuildingData& one = building(type);
    one.SetData(one.id, one.level + 1);
    // An airport's entry lies at its enum value less one, so value 1 uses entry 0.
    if (isAirport(type)) town.refreshTime.at(size_t(type) - 1).done = false;  // better expeditions come at once
    if (type == Type::指挥塔) {
        // Equality picks the buildings that this very level unlocks: when the tower reaches 5,
        // those with tarLv 5 get a tip and those with 3 are not told again.
        for (auto& other : buildings)
            if (other.type() != type && other.tarLv == one.level) needBuildTips[other.type()] = true;
        AchievementDataManager::UpLoadGameData("Home", textOf(one.level));
        SevenDayDataManager::CompleteTask(SevenDayTaskType::基地, one.level, false);
        MDebug::Log(fillIn("<color=cyan>指挥所升级到 {0} 级！！！！！</color>", one.level));
    }
    // Sent after SetData, so listeners already read the new level.
    changeBuildingEvent->send(type);
}

// ---- Speeding up ---------------------------------------------------------------------------------------------------

std::vector<int> HometownDataManager::GetSpeendList(HomeSpeedType kind) {
    // The item ids accepted for each kind. UsingSpeedUp refuses an item outside the list, so the
    // empty default means that nothing can be hurried.
    switch (kind) {
        case HomeSpeedType::建筑加速: return {62, 63, 64};
        case HomeSpeedType::远征加速: return {84, 85, 86};
        default: return {};
    }
}

// Gives a pointer to the start time inside the task itself, so that a caller can move it. A null
// startTime means that nothing is under way; taskId matters for expeditions only.
HometownDataManager::Running HometownDataManager::running(Type type, HomeSpeedType kind, int taskId) {
    if (kind == HomeSpeedType::建筑加速) {
        AdvanceTask& task = advanceTask(type);
        if (task.isRunning()) return {&task.startTime, task.durationTime};
    } else if (AirPortTask* task = isAirport(type) ? GetAirPortTask(type, taskId) : nullptr;
               task && task->isRunning()) {
        return {&task->startTime, task->durationTime};
    }
    return {};
}

// In seconds; 0 stands both for no task and for one whose time is up.
int HometownDataManager::timeLeft(Type type, HomeSpeedType kind, int taskId) {
    const Running one = running(type, kind, taskId);
    return one.startTime ? std::max(0, one.durationTime - HavePassTime(*one.startTime)) : 0;
}

bool HometownDataManager::UsingSpeedUp(Type type, HomeSpeedType kind, int taskId, int itemId, int count) {
    auto item = ItemDataManager::Instance()->getItemInfo(itemId);
    const int left = timeLeft(type, kind, taskId);
    if (!item || count < 1 || !left || !contains(GetSpeendList(kind), itemId) || !TimeDataManager::requireTime())
        return false;
    const int each = item->Value * 60;
    // Rounds up, so that the last item may be used in part: with 3700 seconds left and 1800 an
    // item, (3700 + 1799) / 1800 is 3, and a choice of 5 is cut to 3.
    count = std::min(count, (left + each - 1) / each);  // time went on while the player chose
    // Moving the start back shortens the wait while durationTime stays the same: two items of 1800
    // turn a start of 10000 into 6400, as if another hour had passed.
    Action<> hurry(this, [=, this] {
        *running(type, kind, taskId).startTime -= count * each;
        SaveGame();
    });
    return ItemsManager::Instances()->UseItem(itemId, count, hurry, {}, QPayReason::购买物品, 0, 1);
}

void HometownDataManager::OpenSpeedUpWindow(Type type, HomeSpeedType kind, int taskId, Action<> onDone) {
    // OpenPanel takes just a name, so what is to be hurried is left here before the window opens.
    speedUp = {type, kind, taskId, onDone};
    UIManagerBase::Instances()->OpenPanel(PanelName::HomeSpeedUp_Window);
}
