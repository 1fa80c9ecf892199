#pragma once
// The guild's daily tasks with the prizes of the day, and who has done how much for the guild.
#include "engine/screen/scroll.h"
#include "game/guild/union_records.h"
#include "game/guild/union_tasks.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class PrizeBar;

class UnionDailyTaskManagerWindow : public BasePanel<UnionDailyTaskManagerWindow> {
public:
    void ChangeToggle(int tab);
    void leadTo(PanelName screen);  // also out of the hall
    DESCRIBED

private:
    enum Tab { Tasks, Board };
    void _OnPanelShown() override { ChangeToggle(Tasks); }
    void _OnPanelHidden() override;
    void onFrame() override;
    void GetMemberInfo(const UnionMembersJson& reply);
    void SetMemberContribution(int place, ObjectRef row);
    std::vector<Ref<Toggle>> memberToggles;
    std::vector<ObjectRef> memberInfoGo;
    Ref<RecyclingList> Members;
    Ref<Label> CutDownTime;
    std::vector<UnionMemberInfo> members;
};

class UnionTaskList : public LivePage {
public:
    void onEnabled() override;
    DESCRIBED

private:
    void refresh() override;
    void fill(int index, ObjectRef row);
    void BtnOfDonate(UnionTasks::Task task);
    void donate(UnionTasks::Task task);
    Ref<Label> ContributeTxt;
    Ref<PrizeBar> Prizes;
    Ref<RecyclingList> DailyTasks;
    std::vector<UnionTasks::Task> tasks;  // as they stand in the list
};
