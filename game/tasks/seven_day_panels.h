#pragma once
// The targets of the first seven days on their screen, and the invitation to it.
#include "engine/screen/controls.h"
#include "engine/screen/scroll.h"
#include "game/tasks/seven_day_data_manager.h"
#include "game/ui/base_panel.h"

class PrizeBar;

class SevenDayPanel : public BasePanel<SevenDayPanel> {
public:
    static PanelName wayOf(const SevenDayTask& task);  // where its target is reached
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void UpdateInfos();
    void leave();
    void select(int day);
    void fill(int index, ObjectRef row);
    void showRewards();

    std::vector<Ref<Toggle>> SevenDayBtns;
    Ref<RecyclingList> TasksScroll;
    Ref<Label> ExpNumText, RemainTimeText;
    Ref<PrizeBar> Rewards;
    Rows<SevenDayTask> sevenDayTasks;
    int selectDayIndex = -1;
    int shownDay = 0;
};

class SevenDayActivityWindow : public BasePanel<SevenDayActivityWindow> {
public:
    static bool isWanted();
    void BtnOfOpenSevenDay();
    DESCRIBED
};
