/*
 * Shows the expeditions of an airport as a sorted list, and the window that sends heroes on one of
 * them. Rows pass their buttons' presses up to HomeAPUnit with the quest's id. To start one, it
 * leaves the quest in CurTask of the hometown data and opens the window, which reads it from
 * there. The window works out the chance anew whenever the team changes, and on start hands the
 * team over before the task.
 */
#include "game/hometown/home_airport.h"

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/heroes/role_data_manager.h"
#include "game/hometown/airport_missions.h"
#include "game/hometown/errand_heroes.h"
#include "game/hometown/hometown_data_manager.h"
#include "game/items/lookups.h"
#include "game/ui/price_button.h"
#include "game/ui/text_format.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"
#include "game/ui/ui_manager.h"

DESCRIBE_TYPE(TaskUnit,
              fields(taskBg, taskQuality, rareReward, taskName, taskLv, taskTime, taskNeedTime, taskProcess, startBtn,
                     speedBtn, rewardBtn, workingPic, Done),
              calls(BtnOfStart, BtnOfSpeed, BtnOfEnd))
DESCRIBE_TYPE(HomeAPUnit, fields(Tasks, refreshTime, btnRefresh), calls(BtnOfReset))
DESCRIBE_TYPE(HomeSelectedWindow, fields(Sight, Heroes, Rewards, taskLv, taskSuccess, Chance, startTask),
              calls(BtnOfStartTask))

// ---- An expedition ------------------------------------------------------------------------------------------------

void TaskUnit::show(const AirPortTask& task, bool canStart) {
    // Indexed by quality: 1 gives 日常 and 6 gives 罕见, while a value above 6 makes at throw.
    static constexpr std::array kBadges{"", "日常", "冒险", "试炼", "精英", "挑战", "罕见"};
    const auto quest = HometownDataManager::GetBuildingQuestForID(task.id);
    // A task can still count as running when its ship is back, so isAway rules that out. The
    // buttons for speed and reward are thus never on together.
    const bool isBack = task.isBack(HometownDataManager::GetTimeStamp()), isAway = task.isRunning() && !isBack;
    ID = task.id;
    taskBg->sprite = Lookups::GetSprite(quest->PicName);
    taskQuality->sprite = Lookups::GetSprite(std::string(kBadges.at(size_t(quest->Quality))));
    // The first preview item stands for the whole reward, so a quest needs at least one.
    rareReward->showGoods(quest->RewardPreview.at(0));
    taskName->text = fillIn("[{0}]{1}", enumName(HomeTaskQuality(quest->Quality)), quest->QName);
    taskLv->text = fillIn("等级 {0}", quest->Level);
    taskNeedTime->text = TextFormatUtil::SetTimeText(task.durationTime);
    taskTime->text = TextFormatUtil::SetTimeText(HometownDataManager::leftOf(task));
    taskProcess->amount = HometownDataManager::partDone(task);
    workingPic->setActive(isAway);
    speedBtn->setActive(isAway);
    rewardBtn->setActive(isBack);
    Done->setActive(task.done);
    startBtn->setActive(!task.done && !task.isRunning());
    // Without a free ship the button stays in sight but is off, and its caption gives the reason.
    startBtn->get<Button>()->on = canStart;
    startBtn->below<Label>(Hidden::With)->text = canStart ? "远征" : "没有空船";
}

// A row knows no more than its quest's id and must lie below a HomeAPUnit, which does the work.
void TaskUnit::BtnOfStart() { object()->above<HomeAPUnit>()->StartBtn(ID); }
void TaskUnit::BtnOfSpeed() { object()->above<HomeAPUnit>()->SpeedBtn(ID); }
void TaskUnit::BtnOfEnd() { object()->above<HomeAPUnit>()->EndBtn(ID); }

// ---- The airport --------------------------------------------------------------------------------------------------

// Who is away comes first, what is done last, and in each group the best.
static auto rankOf(const AirPortTask& task) {
    // Tuples sort upwards and false comes before true, hence the negations. An expedition under
    // way with quality 3 precedes a waiting one with quality 5; among waiting ones 5 precedes 3.
    return std::tuple(task.done, !task.isRunning(), -task.quality, -task.level);
}

void HomeAPUnit::refresh() {
    const HomeBuildingType airport = hometown()->curHomeBuilding;
    // The current building is shared by the whole hometown and need not be an airport.
    if (!isAirport(airport)) return;
    HomeUnit::refresh();
    // Comes before the tasks are fetched below, so that the list shows what was loaded.
    hometown()->LoadExpeditions(airport);
    refreshTime->text = TimeDataManager::CountDownOfDay();
    btnRefresh->ask(AllItems::钻石, HometownDataManager::kResetPrice);

    auto id = [](auto& task) { return task.id; };
    // The exchange hands back the list as it was last shown, already sorted, and stores a copy of
    // the present tasks. Sorting that copy leaves the order in the hometown data alone.
    const auto before = mapped(std::exchange(tasks, hometown()->GetAirPortTasks(airport)), id);
    std::ranges::stable_sort(tasks, {}, rankOf);
    // With the same ids in the same order the rows are redrawn where they are, and the player's
    // scroll position stays. If 7, 3, 9 becomes 9, 7, 3 because 9 set off, the rows are set anew
    // and the list returns to its start.
    if (mapped(tasks, id) == before) return Tasks->refresh();
    Tasks->setRows(int(tasks.size()), {this, &HomeAPUnit::fill});
    Tasks->setOffset({});
}
void HomeAPUnit::fill(int place, ObjectRef row) {
    row->get<TaskUnit>()->show(tasks.at(size_t(place)), hometown()->canStartExpedition(hometown()->curHomeBuilding));
}

void HomeAPUnit::StartBtn(int id) {
    // Set before the window opens, which looks here for its quest.
    hometown()->CurTask = HometownDataManager::GetBuildingQuestForID(id);
    UIManagerBase::Instances()->OpenPanel(PanelName::HomeSelected_Window);
}
void HomeAPUnit::SpeedBtn(int id) {
    hometown()->OpenSpeedUpWindow(hometown()->curHomeBuilding, HomeSpeedType::远征加速, id);
}
void HomeAPUnit::EndBtn(int id) { hometown()->EndAirPortTask(id); }
void HomeAPUnit::BtnOfReset() {
    if (hometown()->ResetExpeditions(hometown()->curHomeBuilding)) sayTip("重置任务成功！");
}

// ---- Who goes -----------------------------------------------------------------------------------------------------

void HomeSelectedWindow::_OnPanelCreated() {
    // Joined on creation, since doing it at each showing would add the handlers once more.
    Sight->join(Heroes);
    Heroes->changed.add(this, &HomeSelectedWindow::CheckSuccessProb);
}

void HomeSelectedWindow::_OnPanelShown() {
    auto& quest = hometown()->CurTask;
    // quest is a reference, so the fallback is stored in CurTask itself. CheckSuccessProb and
    // BtnOfStartTask dereference that without a test.
    if (!quest) quest = HometownDataManager::GetBuildingQuestForBuildID(HomeBuildingType::第一空港).at(0);
    Sight->show(quest->PicName, quest->QName, enumName(HomeTaskQuality(quest->Quality)));
    Tile::showRow(Rewards, mapped(quest->RewardPreview, [](int goods) { return GoodsInfo(goods, 1, 1); }));
    taskLv->text = textOf(quest->Level);
    Sight->Time->text = TextFormatUtil::SetTimeText(hometown()->flightTime(*quest));
    // Must come last: offer raises changed, which runs CheckSuccessProb for the empty team and so
    // resets the chance and turns the start button off. Heroes already away are listed but cannot
    // be chosen.
    Heroes->offer(strongestFirst(), hometown()->GetUnselectRoles());
}

void HomeSelectedWindow::CheckSuccessProb() {
    successProb = AirportMissions::chance(Heroes->team, hometown()->CurTask->Level);
    taskSuccess->text = TextFormatUtil::SetPercentText(successProb);
    Chance->amount = successProb;
    startTask->on = Heroes->isAnybody();
    Sight->Team->show(Heroes->team);
}

void HomeSelectedWindow::BtnOfStartTask() {
    const BuildQuest& quest = *hometown()->CurTask;
    // Qtime is in minutes and the duration in seconds, so 90 becomes 5400.
    TaskRole team{.taskId = quest.Id, .successProb = successProb, .durationTime = quest.Qtime * 60};
    for (auto& hero : Heroes->team)
        if (hero) team.roles.push_back(hero->heroID());
    // The start below gets just the quest's id, so the team has to be on record by then.
    hometown()->SetAirPortTaskRole(team);
    hometown()->StartAirPortTask(quest.Id);
    // Read back to learn whether the expedition really set off. If not, the player is told, and
    // the window closes either way.
    const auto task = hometown()->GetAirPortTask(HomeBuildingType(quest.BuildId), quest.Id);
    if (!task || !task->isRunning()) sayTip("这趟远征赶不上了，看看别的吧");
    HidePanelSelf();
}
