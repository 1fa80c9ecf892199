// The expeditions of the airports: which there are today, who is on them, and what they bring.
#include "engine/base/random.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/hometown/home_rolls.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/items_manager.h"
#include "game/ui/ui_manager.h"

// Gives the town's own list, not a copy, so changes to its tasks are changes to the town. The
// third airport is what remains after the two tests, which is why other buildings must be turned
// away first.
std::vector<AirPortTask>& HometownDataManager::GetAirPortTasks(Type airport) {
    if (!isAirport(airport)) throw std::invalid_argument(enumName(airport) + " has no expeditions");
    return airport == Type::第一空港 ? town.firstPort : airport == Type::第二空港 ? town.secondPort : town.thirdPort;
}
// The pointer leads into the airport's list and is good only until drawExpeditions clears and
// refills that list. It is null for an id that is not among today's tasks.
AirPortTask* HometownDataManager::GetAirPortTask(Type airport, int taskId) {
    auto& tasks = GetAirPortTasks(airport);
    auto found = std::ranges::find(tasks, taskId, &AirPortTask::id);
    return found == tasks.end() ? nullptr : &*found;
}

// ---- Those of the day ----------------------------------------------------------------------------------------------

// Of the quests of one level: at least two if there are so many that the airport is good enough for.
static std::vector<int> drawQuests(const Rows<BuildQuest>& quests, float bestQuality, const std::vector<int>& away) {
    constexpr int kDraws = 4, kMoreDraws = 100;
    constexpr size_t kLeast = 2;
    std::vector<int> drawn;
    // Four draws are made in any case; while fewer than two quests have been found, up to a
    // hundred more follow. The limit ends the loop where two can't be had, as with a level of one
    // quest: it stops after 104 draws with one at most.
    for (int i = 0; !quests.empty() && (i < kDraws || (drawn.size() < kLeast && i < kDraws + kMoreDraws)); i++) {
        auto& quest = Random::of(quests);
        const bool comes = IsLucky(quest->QProb) && float(quest->Quality) <= bestQuality;
        // The same quest can be drawn again, and one that is under way keeps its place anyway.
        // Neither is added, so neither counts towards the two.
        if (comes && !contains(drawn, quest->Id) && !contains(away, quest->Id)) drawn.push_back(quest->Id);
    }
    return drawn;
}

void HometownDataManager::drawExpeditions(Type airport) {
    auto& tasks = GetAirPortTasks(airport);
    // Copies, since the list is cleared below: expeditions under way must outlive the new draw
    // with their start and goods.
    const auto away = filtered(tasks, [](auto& task) { return task.isRunning(); });
    const auto awayIds = mapped(away, [](auto& task) { return task.id; });
    const HomeBuildingData& port = building(airport);
    const auto quests = GetBuildingQuestForBuildID(airport);
    std::vector<int> drawn;
    // Each quest level that the airport's own level lists is drawn for by itself, so the least of
    // two holds per level.
    for (int level : GetBuildingLevel(airport, port.level)->QuestLv) {
        auto ofLevel = filtered(quests, [=](auto& quest) { return quest->Level == level; });
        auto more = drawQuests(ofLevel, port.GetPropety(BuildPro::BestQuality), awayIds);
        drawn.insert(drawn.end(), more.begin(), more.end());
    }
    tasks.clear();
    for (auto& quest : quests) {
        // away and awayIds have the same order, so a place in one fits the other. Going through
        // the quests rather than the drawn ids keeps the list in table order, whatever the order
        // of the draws.
        if (const int place = indexOf(awayIds, quest->Id); place >= 0) tasks.push_back(away[size_t(place)]);
        else if (contains(drawn, quest->Id))
            tasks.push_back({.id = quest->Id, .level = quest->Level, .quality = quest->Quality});
    }
}

static DateTime dateOf(int64_t moment) { return DateTime(1970, 1, 1) + TimeSpan::ofSeconds(double(moment)); }

// In seconds, from a quest time in minutes and the share that the airport saves: 40 minutes with a
// quarter saved are 2400 * 0.75 = 1800.
int HometownDataManager::flightTime(const BuildQuest& quest) const {
    const float saved = building(Type(quest.BuildId)).GetPropety(BuildPro::FlightTimeSaved);
    return int((1 - saved) * float(quest.Qtime * 60));
}

void HometownDataManager::LoadExpeditions(Type airport) {
    RefreshTime& last = town.refreshTime.at(size_t(airport) - 1);
    // An airport that has never drawn has done unset and draws at once; after that it takes a new
    // day.
    if (!last.done || TimeDataManager::isNewDay(dateOf(last.lastTime))) {
        last.done = true;
        last.lastTime = GetTimeStamp();
        drawExpeditions(airport);
        changed();
    }
    // Expeditions that wait follow the airport's present flight time, so a better airport shortens
    // them. Those under way keep the time they left with.
    for (AirPortTask& task : GetAirPortTasks(airport))
        if (!task.isRunning()) task.durationTime = flightTime(*GetBuildingQuestForID(task.id));
}

bool HometownDataManager::ResetExpeditions(Type airport) {
    if (!TimeDataManager::requireTime()) return false;
    // The new draw sits in the callback handed to UseItem, so it happens only when that is run.
    // LoadExpeditions must follow the draw, because new tasks come without a flight time.
    Action<> again(this, [=, this] {
        drawExpeditions(airport);
        LoadExpeditions(airport);
        SaveGame();
    });
    return ItemsManager::Instances()->UseItem(AllItems::钻石, kResetPrice, again);
}

bool HometownDataManager::canStartExpedition(Type airport) {
    auto away = std::ranges::count_if(GetAirPortTasks(airport), &AirPortTask::isRunning);
    // With two allowed at a time, one away leaves room for another and two do not.
    return away < building(airport).GetPropety(BuildPro::AtATime);
}

// ---- Heroes --------------------------------------------------------------------------------------------------------

std::vector<int> HometownDataManager::GetUnselectRoles() {
    // Collects the heroes of all stored teams, each once, also of a team whose expedition has not
    // left yet.
    std::vector<int> away;
    for (auto& team : town.taskRoles)
        for (int hero : team.roles)
            if (!contains(away, hero)) away.push_back(hero);
    return away;
}

void HometownDataManager::SetAirPortTaskRole(TaskRole role) {
    // Keeps one team per task: a new choice replaces the old one, and StartAirPortTask can take
    // the first it finds.
    std::erase_if(town.taskRoles, [&](auto& other) { return other.taskId == role.taskId; });
    town.taskRoles.push_back(std::move(role));
    changed();
}

void HometownDataManager::freeLostHeroes() {
    // A team stays only while its task is in an airport's list and running. One that was chosen
    // but has not left is dropped too, so call this only after the start or end has been written
    // to the task.
    std::erase_if(town.taskRoles, [&](auto& team) {
        auto quest = GetBuildingQuestForID(team.taskId);
        auto task = quest ? GetAirPortTask(Type(quest->BuildId), team.taskId) : nullptr;
        return !task || !task->isRunning();
    });
}

// ---- There and back ------------------------------------------------------------------------------------------------

static void drawGoods(AirPortTask& task, const BuildQuest& quest) {
    auto draw = [](int count, auto& weights, auto& ids, auto& counts, auto& drawnIds, auto& drawnCounts) {
        // The same drawn places pick from ids and counts, which keeps each count with its goods.
        const auto places = RandomWithProbablity(count, weights);
        drawnIds = GetItemWithArraySub(ids, places);
        drawnCounts = GetItemWithArraySub(counts, places);
    };
    draw(1, quest.ConstantProb, quest.Constant, quest.ConstantNum, task.constantIds, task.constantNums);
    draw(2, quest.ItemProb, quest.ItemId, quest.ItemNum, task.norItemIds, task.norItemNums);
    task.bigReward = IsLucky(quest.BigProb);
    if (task.bigReward) draw(1, quest.PareProb, quest.RareId, quest.RareNum, task.rareItemIds, task.rareItemNums);
}

void HometownDataManager::StartAirPortTask(int taskId) {
    auto quest = GetBuildingQuestForID(taskId);
    // The tower only fills the gap when there is no such quest. It never reaches
    // canStartExpedition, which would throw for it, because canStart is false then and is tested
    // first.
    const Type airport = quest ? Type(quest->BuildId) : Type::指挥塔;
    AirPortTask* task = quest ? GetAirPortTask(airport, taskId) : nullptr;
    auto team = std::ranges::find(town.taskRoles, taskId, &TaskRole::taskId);
    const bool canStart = task && !task->done && !task->startTime && team != town.taskRoles.end();
    if (!canStart || !canStartExpedition(airport) || !TimeDataManager::requireTime())
        return freeLostHeroes();  // midnight may have brought other ones
    task->startTime = GetTimeStamp();
    // What an expedition brings is settled as it leaves and saved with it. Without luck the lists
    // stay as they are, and empty lists are how EndAirPortTask knows a failure.
    if (IsLucky(team->successProb)) drawGoods(*task, *quest);
    SaveGame();
    startAirPortTask->send(taskId);
}

void HometownDataManager::EndAirPortTask(int taskId) {
    auto quest = GetBuildingQuestForID(taskId);
    AirPortTask* task = quest ? GetAirPortTask(Type(quest->BuildId), taskId) : nullptr;
    if (!task || !task->isBack(GetTimeStamp())) return;
    std::vector<GoodsInfo> goods;
    for (auto [ids, counts] : {std::pair(&task->constantIds, &task->constantNums),
                               {&task->norItemIds, &task->norItemNums},
                               {&task->rareItemIds, &task->rareItemNums}}) {
        // Gives both lists one length before they are read side by side; a missing count becomes
        // 0.
        counts->resize(ids->size());
        for (auto& one : goodsListed(*ids, *counts)) goods.push_back(one);
    }
    *task = {.id = task->id,
             .done = true,
             .level = task->level,
             .quality = task->quality,
             .durationTime = task->durationTime};
    // Comes after the task has been replaced, since a team is kept for as long as its task runs.
    freeLostHeroes();
    // Goods lead to hand and leave here; the window of failure is for a return with nothing.
    if (!goods.empty()) return hand(goods);
    SaveGame();
    UIManagerBase::Instances()->OpenPanel(PanelName::HomeTaskFail_Window);
}

void HometownDataManager::CheckAPTaskGoing() { showReady(); }
