// What gives experience for the season pass. Fights and growth are heard of by events, the rest is pressed for.
#include "engine/base/text.h"
#include "game/core/mdebug.h"
#include "game/core/panel_name.h"
#include "game/tasks/goal_ways.h"
#include "game/tasks/medal_data_manager.h"
#include "game/ui/event_center.h"

namespace {
// Joins a pair of numbers from the task table with the event that reports it and the screen where
// it can be done.
struct MedalTaskKind {
    int type, kind;  // in the table
    const char* event;
    PanelName screen;
};
// Built at the first call and never changed afterwards, so the pointers that kindOf gives out stay
// valid.
const std::vector<MedalTaskKind>& kinds() {
    constexpr int kFight = 2, kGrowth = 4;
    auto fight = [](int kind, const char* event, MapTypeEnum mode) {
        return MedalTaskKind{kFight, kind, event, GoalWays::of(mode)};
    };
    auto growth = [](int kind, const char* event, EquipTaskType what) {
        return MedalTaskKind{kGrowth, kind, event, GoalWays::of(what)};
    };
    static const std::vector<MedalTaskKind> all{fight(1, "StoryCopy", MapTypeEnum::剧情),
                                                fight(2, "UniversePrison", MapTypeEnum::宇宙监狱),
                                                fight(3, "Fight_1V1", MapTypeEnum::竞技场1v1),
                                                fight(4, "Fight_3V3", MapTypeEnum::竞技场3v3),
                                                fight(5, "FirePractise", MapTypeEnum::火花试炼),
                                                fight(6, "FireTower", MapTypeEnum::能量塔),
                                                fight(7, "UnlimitedChallenge", MapTypeEnum::无限挑战),
                                                fight(8, "AncientRuins", MapTypeEnum::远古遗迹),
                                                fight(9, "BossChallenge", MapTypeEnum::暄铖靖),
                                                growth(1, "Equipment", EquipTaskType::装备升级),
                                                growth(2, "BodyChange", EquipTaskType::变身器升级),
                                                growth(3, "SourceDiamonds", EquipTaskType::源晶升级),
                                                growth(4, "Card", EquipTaskType::卡牌升级)};
    return all;
}
// fight_type decides unless it is 0, then equip_type does. Type 2 with fight_type 4 finds
// "Fight_3V3"; type 4 with equip_type 2 finds "BodyChange". Null for a pair that isn't listed.
const MedalTaskKind* kindOf(const MedalTask& task) {
    for (auto& one : kinds())
        if (one.type == task.task_type && one.kind == (task.fight_type ? task.fight_type : task.equip_type))
            return &one;
    return nullptr;
}
}

std::string MedalDataManager::GetEventKey(const MedalTask& task) {
    auto kind = kindOf(task);
    // Empty for a task that no event reports; InitMedalTaskEvent gives it no listener.
    return kind ? kind->event : "";
}
PanelName MedalDataManager::screenOf(const MedalTask& task) {
    auto kind = kindOf(task);
    return kind ? kind->screen : PanelName::Null;
}

// Nobody else listens on the bus. Of several tasks with one event only the first is counted by it.
void MedalDataManager::InitMedalTaskEvent() {
    // Listeners of the season before have to go first, or HasEventKey would find them and the new
    // tasks would get none.
    EventCenter::ClearAllEvents();
    for (auto& task : medalTaskList) {
        const std::string key = GetEventKey(*task);
        if (key.empty() || EventCenter::HasEventKey(key)) continue;
        // Holds the id and not the row, as the rows are replaced when another season is loaded.
        EventCenter::AddListener(key, CallBack<>(this, [this, id = task->id] { ExcuteTaskAction(id); }));
    }
}
void MedalDataManager::onDestroyed() { EventCenter::ClearAllEvents(); }

void MedalDataManager::ExcuteTaskAction(int taskId) {
    GetConfigs();  // another season may have begun
    // Looked up only after GetConfigs, which may have changed the list. The id may be missing from
    // the new one.
    auto task = rowOf(medalTaskList, taskId, &MedalTask::id);
    // With a week_time of 3 the third time still counts and the fourth does nothing.
    if (!MedalActivityInTime || !task || task->reachedTimes >= task->week_time) return;
    MDebug::Log("勋章任务[" + task->describe + "]触发");
    task->reachedTimes++;
    // The result doesn't matter here: even if the weekly limit leaves no experience, the task was
    // counted and has to be saved.
    gainExp(task->exp, true);
    SaveMedalData();
}
