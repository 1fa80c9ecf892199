/*
 * Fills the guild's task window. Choosing a tab shows its page; the ranking is requested from
 * UnionManager whenever its tab is chosen, and the answer is sorted before its rows are drawn. The
 * task page fixes the order of its rows when it is enabled, and each refresh reads progress,
 * contribution and prizes anew from UnionTasks. Buttons in the rows take a reward, lead to another
 * screen or donate. Rows are filled by callbacks that look up members or tasks by place, so those
 * lists must be complete before setRows is called.
 */
#include "game/guild/union_tasks_window.h"

#include <algorithm>

#include "engine/base/lists.h"
#include "engine/base/text.h"
#include "engine/core/scene.h"
#include "game/ads_mail/ads_egy_sup_manager.h"
#include "game/core/data_manager.h"
#include "game/core/panel_name.h"
#include "game/core/time_data_manager.h"
#include "game/flow/levels.h"
#include "game/flow/main_panel.h"
#include "game/guild/guild_changes.h"
#include "game/guild/rank_rows.h"
#include "game/guild/union_manager.h"
#include "game/items/items_manager.h"
#include "game/sdk/qkalvora.h"
#include "game/tasks/goal_row.h"
#include "game/tasks/prize_bar.h"
#include "game/ui/cells.h"
#include "game/ui/text_format.h"
#include "game/ui/tips_window.h"

DESCRIBE_TYPE(UnionDailyTaskManagerWindow, fields(memberToggles, memberInfoGo, Members, CutDownTime),
              calls(ChangeToggle))
DESCRIBE_TYPE(UnionTaskList, fields(ContributeTxt, Prizes, DailyTasks))

// ---- The window ----------------------------------------------------------------------------------------------------

void UnionDailyTaskManagerWindow::_OnPanelHidden() {
    // donate reads this flag when it spends, so it must not outlive the window.
    AdsEgySupManager::IsShowDia = false;
    refreshGuild();
}
void UnionDailyTaskManagerWindow::onFrame() { CutDownTime->text = TimeDataManager::CountDownOfDay(); }

// The tab number picks from memberToggles and memberInfoGo alike, so both lists must follow the
// order of Tab: 0 for the tasks, 1 for the ranking.
void UnionDailyTaskManagerWindow::ChangeToggle(int tab) {
    memberToggles.at(size_t(tab))->set(true);
    showOnly(memberInfoGo, tab);
    if (tab == Board)
        UnionManager::GetUnionMembers(UnionManager::MyUnionID(), {this, &UnionDailyTaskManagerWindow::GetMemberInfo});
}

// Who has done most for the guild stands first, whatever he did this week.
void UnionDailyTaskManagerWindow::GetMemberInfo(const UnionMembersJson& reply) {
    // A failed reply leaves the earlier members and their rows as they are.
    if (!reply.isFine()) return;
    members = reply.members;
    // Sorts by the total contribution, while the main figure of a row is that of the week; the
    // total stands below it. Members with equal totals keep the order of the reply.
    std::ranges::stable_sort(members, std::greater(), &UnionMemberInfo::contribution);
    Members->setRows(int(members.size()), {this, &UnionDailyTaskManagerWindow::SetMemberContribution});
}
void UnionDailyTaskManagerWindow::SetMemberContribution(int place, ObjectRef row) {
    const UnionMemberInfo& member = members.at(size_t(place));
    showRank(row, place, member.name(), withCommas(member.week_contribution));
    row->below("Total")->get<Label>()->text = withCommas(member.contribution);
}

// In town the screen opens directly. From anywhere else the window hides, the town is entered, and
// the jump follows as an action that holds only the screen's name, so it doesn't depend on this
// window.
void UnionDailyTaskManagerWindow::leadTo(PanelName screen) {
    constexpr const char* kTown = "0-0";
    if (sceneName() == kTown) return InterfaceJump(screen);
    HidePanelSelf();
    Levels::Instance()->EnterPlace(kTown, PanelName::MainPanel,
                                   Action<>([screen] { MainPanelManager::Instance()->InterfaceJump(screen); }));
}

// ---- The tasks -----------------------------------------------------------------------------------------------------

// First those that give something now, last those that are over. Their order stays while he looks: who gives several
// times would else run after the row.
void UnionTaskList::onEnabled() {
    // The sort below asks for the state of each task, so what was done elsewhere has to be counted
    // first.
    UnionTasks::lookUp();
    tasks.clear();
    for (int task = 0; task < UnionTasks::kTasks; task++) tasks.push_back(UnionTasks::Task(task));
    // Smaller ranks come first: 0 can be taken, 1 is still open, 2 is over. With LogIn over and
    // Arena ready, the list reads Arena, Stages, Shop, GiveGold, GiveDiamonds, LogIn.
    std::ranges::stable_sort(tasks, {}, [](auto& task) {
        return UnionTasks::isOver(task) ? 2 : UnionTasks::canTake(task) ? 0 : 1;
    });
    LivePage::onEnabled();
    DailyTasks->jumpTo(0);
}

void UnionTaskList::refresh() {
    UnionTasks::lookUp();
    ContributeTxt->text = textOf(UnionTasks::contribution());
    std::vector<BarPrize> prizes;
    // The size before the push is the index of the prize being added, so prizes are numbered 0, 1,
    // 2 in the order of the table.
    for (auto& row : DataManager::Instance()->GroupTaskReward)
        prizes.push_back({row->degree, {row->item, row->number, 0}, UnionTasks::isPrizeTaken(int(prizes.size()))});
    Prizes->show(UnionTasks::contribution(), prizes, Action<int>(this, [](int prize) {
                     UnionTasks::GetProgressReward(prize);
                     refreshAll();
                 }));
    DailyTasks->setRows(UnionTasks::kTasks, {this, &UnionTaskList::fill});
}

// The index is a place in the sorted list, not a task. GroupTask is then indexed by the task
// itself, so its rows must stand in the order of the enum.
void UnionTaskList::fill(int index, ObjectRef row) {
    const auto task = tasks.at(size_t(index));
    const GroupTaskData& data = *DataManager::Instance()->GroupTask.at(task);
    const auto progress = UnionTasks::progressOf(task);
    const bool isOver = UnionTasks::isOver(task);
    const std::string gold = withCommas(data.gold), diamonds = withCommas(data.diamond);
    // Both actions keep the task by value, so they still mean the same one when the row is later
    // filled for another place.
    Action<> take(this, [task] {
        UnionTasks::GetDailyReward(task);
        refreshAll();
    });
    Action<> go(this, [this, task] { BtnOfDonate(task); });
    // A task that is over is passed as takeable too; isTaken is what tells it apart. The caption
    // depends on the two gifts being last in the enum: Shop (3) leads somewhere, GiveGold (4) and
    // GiveDiamonds (5) donate.
    row->get<GoalRow>()->show(
        {.title = data.name,
         .text = replace(replace(data.describe, "{gold}", gold), "{diamond}", diamonds),
         .done = progress.done,
         .target = progress.target,
         .gives = {{UnionTasks::kFund, data.money, 0}, {UnionTasks::kMerit, data.contribution, 0}},
         .isTaken = isOver,
         .canTake = isOver || UnionTasks::canTake(task),
         .goes = task >= UnionTasks::GiveGold ? "捐赠" : "前往"},
        take, go);
}

// Offline, only a tip appears. LogIn has no place to go to and ends in the default case.
void UnionTaskList::BtnOfDonate(UnionTasks::Task task) {
    auto window = UnionDailyTaskManagerWindow::Instance();
    if (!QKalvora::IsHaveInternet()) return sayTip("无网络连接!");
    switch (task) {
        case UnionTasks::Stages: return window->leadTo(PanelName::TollgatePanel);
        case UnionTasks::Arena: return window->leadTo(PanelName::PvpSelectPanel);
        case UnionTasks::Shop: window->HidePanelSelf(); return window->ShowPanel(PanelName::UnionShop_Window);
        case UnionTasks::GiveGold:
        case UnionTasks::GiveDiamonds: return donate(task);
        default: return;
    }
}

// The prices must stand in the same order as the items, diamonds before gold. The task is counted
// inside the action handed to UseItems, not here, so that finishing it hangs on the payment.
void UnionTaskList::donate(UnionTasks::Task task) {
    const GroupTaskData& row = *DataManager::Instance()->GroupTask.at(task);
    Action<> count([task] {
        UnionTasks::finish(task);
        sayTip("捐赠成功!");
    });
    ItemsManager::Instances()->UseItems({int(AllItems::钻石), int(AllItems::金币)}, {row.diamond, row.gold}, count,
                                        AdsEgySupManager::haveAward(-4, AdsEgySupManager::IsShowDia),
                                        QPayReason::购买物品, 0, 1);
    refreshAll();
}
