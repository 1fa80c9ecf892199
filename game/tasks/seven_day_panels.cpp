/*
 * Shows the seven-day targets by day with the prize bar for their points, and the window that
 * invites to them. Opening SevenDayPanel starts the count of days through SetFirstEnter.
 * UpdateInfos then redraws the tabs, the chosen day's list and the bar whenever progress, the
 * choice or the day changes. Presses go to the manager, whose save raises the event that brings
 * the panel back to UpdateInfos, so the actions do not redraw anything themselves.
 */
#include "game/tasks/seven_day_panels.h"

#include "engine/base/text.h"
#include "game/core/panel_name.h"
#include "game/flow/goods_givers.h"
#include "game/items/items_manager.h"
#include "game/sdk/game_logs.h"
#include "game/tasks/goal_row.h"
#include "game/tasks/goal_ways.h"
#include "game/tasks/prize_bar.h"
#include "game/ui/tile.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(SevenDayPanel, fields(SevenDayBtns, TasksScroll, ExpNumText, RemainTimeText, Rewards))
DESCRIBE_TYPE(SevenDayActivityWindow, calls(BtnOfOpenSevenDay))

static constexpr int kFragmentOfTheWeek = 2071;
static bool isFirstWeek() { return firstWeek()->ActivityInTime(); }
// isFirstWeek is passed as a function and not called here, because this object is made at program
// start.
static const GoodsGiver targets(GiverTurn::OwnPages,
                                {.page = {PanelName::SevenDayPanel}, .gives = only({kFragmentOfTheWeek}, isFirstWeek)});

void SevenDayPanel::_OnPanelCreated() { whenChosen(SevenDayBtns, {this, &SevenDayPanel::select}); }

void SevenDayPanel::_OnPanelShown() {
    // Comes before SetFirstEnter, so a week that is over is not entered again.
    if (!firstWeek()->ActivityInTime()) return leave();
    firstWeek()->SetFirstEnter();
    listen(SevenDayDataManager::onTaskProgressChange, &SevenDayPanel::UpdateInfos);
    listen(ItemsManager::onAddItems, &SevenDayPanel::showRewards);  // the points are goods
    // A negative index means that no tab was chosen yet: on day 3 the page opens on index 2. Later
    // showings keep the player's choice.
    if (selectDayIndex < 0) selectDayIndex = std::min(firstWeek()->CurDay(), SevenDayDataManager::kDays) - 1;
    SevenDayBtns.at(size_t(selectDayIndex))->set(true);
    UpdateInfos();
    LogManager::QAnalyticsSendPageLog(SevenDayDataManager::kLogPage);
}
void SevenDayPanel::onFrame() {
    // Looks only at the day. A player who takes the last reward stays on the page, and is turned
    // away at the next showing.
    if (firstWeek()->CurDay() > SevenDayDataManager::kDays) return leave();
    RemainTimeText->text = firstWeek()->ActivityRemainTimeString();
    if (firstWeek()->CurDay() != shownDay) UpdateInfos();  // midnight has passed
}
void SevenDayPanel::leave() {
    sayTip("七日目标活动已结束！");
    ShowPanel(PanelName::MainPanel);
}

void SevenDayPanel::select(int day) {
    selectDayIndex = day;
    UpdateInfos();
    // Follows UpdateInfos, so the jump to the top applies to the new day's rows.
    TasksScroll->jumpTo(0);
}

void SevenDayPanel::UpdateInfos() {
    // Noted on every redraw; onFrame compares against it and would otherwise redraw on each frame
    // after a change of day.
    shownDay = firstWeek()->CurDay();
    for (int day = 0; day < int(SevenDayBtns.size()); day++) {
        auto tab = SevenDayBtns[size_t(day)];
        // On day 3 the tabs 0, 1 and 2 are open and the rest show the lock.
        tab->on = day < shownDay;
        tab->object()->child("Lock")->setActive(!tab->on);
        const bool waits =
            std::ranges::any_of(SevenDayDataManager::GetTasks(day + 1), [](auto& task) { return task->CanReceive(); });
        // Targets of later days make progress already, so a locked tab can have a reward waiting;
        // its dot stays hidden until the day opens.
        tab->object()->child("Dot")->setActive(tab->on && waits);
    }
    // Tabs count from 0 and the table's days from 1. The rows are kept in the member because fill
    // reads them by index.
    sevenDayTasks = SevenDayDataManager::GetTasks(selectDayIndex + 1);
    TasksScroll->setRows(int(sevenDayTasks.size()), {this, &SevenDayPanel::fill});
    showRewards();
}

void SevenDayPanel::showRewards() {
    const auto& rewards = DataManager::Instance()->SevenDayRewards;
    ExpNumText->text = textOf(SevenDayDataManager::CurExp());
    // Keeps the order of the table, so the index that the bar passes back is the row's own. The
    // bar also needs the highest AwardSeven to come last.
    const auto prizes = mapped(rewards, [](auto& reward) {
        return BarPrize{reward->AwardSeven, reward->ItemDatas(), reward->IsReceived};
    });
    Rewards->show(SevenDayDataManager::CurExp(), prizes, Action<int>([](int i) {
                      firstWeek()->ReceiveReward(*DataManager::Instance()->SevenDayRewards.at(size_t(i)));
                  }));
}

// Null means that there is no screen to go to, and fill then gives the row an empty action.
PanelName SevenDayPanel::wayOf(const SevenDayTask& task) {
    switch (task.TaskType()) {
        case SevenDayTaskType::关卡: return GoalWays::of(MapTypeEnum(task.MapType));
        case SevenDayTaskType::装备: return GoalWays::of(EquipTaskType(task.EquType));
        case SevenDayTaskType::角色: return PanelName::TeamPanel;
        case SevenDayTaskType::消耗: return PanelName::WShopPanel;
        case SevenDayTaskType::公会: return PanelName::UnionPanel;
        case SevenDayTaskType::基地: return PanelName::HomeDisplayPanel;
        case SevenDayTaskType::充值: return PanelName::ChargePanel_Window;
        default: return PanelName::Null;
    }
}

void SevenDayPanel::fill(int index, ObjectRef row) {
    auto task = sevenDayTasks.at(size_t(index));
    std::vector<GoodsInfo> gifts;
    for (size_t i = 0; i < task->Item.size(); i++) gifts.emplace_back(task->Item[i], task->ItemNum.at(i), 0);
    // Holds its own copy of the row handle, so the press still reaches this target after
    // sevenDayTasks has been replaced by another day's.
    Action<> take(this, [task] { firstWeek()->ReceiveTaskReward(*task); });
    const PanelName way = wayOf(*task);
    Action<> go(this, [this, way] { GoalWays::go(*this, way, GoalWays::firstOfRoster()); });
    row->get<GoalRow>()->show({.text = task->Describe,
                               .done = task->CompleteTimes,
                               .target = task->Target,
                               .gives = gifts,
                               .isTaken = task->IsReceived,
                               .way = way},
                              take, way == PanelName::Null ? Action<>() : go);
}

// ---- The invitation -----------------------------------------------------------------------------------------------

bool SevenDayActivityWindow::isWanted() { return firstWeek()->ActivityInTime(); }
void SevenDayActivityWindow::BtnOfOpenSevenDay() {
    // The invitation itself does not start the count of days; that happens when SevenDayPanel is
    // shown.
    ShowPanel(PanelName::SevenDayPanel);
    HidePanelSelf();
}
