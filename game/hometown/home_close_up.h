#pragma once
// Beside a building of the hometown that the camera has come close to: what it is and can do, and the ways to raise,
// remake and enter it.
#include "engine/screen/widget.h"
#include "game/hometown/home_records.h"
#include "game/ui/base_panel.h"

class BuildingFacts;

class HomeCameraNearPanelManager : public BasePanel<HomeCameraNearPanelManager> {
public:
    void BtnOfLevelUp() { OpenWindowWithType(HomeTaskType::升级); }
    void BtnOfRemake() { OpenWindowWithType(HomeTaskType::改造); }
    void BtnOfSpeedUp();
    void BtnOfAccess();
    void ReturnUpperPanel();
    void onFrame() override;  // the wait goes on
    DESCRIBED

private:
    void _OnPanelShown() override;
    void OpenWindowWithType(HomeTaskType taskType);
    void Refresh();
    void showWork(const AdvanceTask& task);
    void celebrate(HomeBuildingType raised);

    Ref<Label> topName, buildGrade, buildDesc, targetBuildingLv, workingTips, LastTime;
    Ref<Box> LevelBar, WorkBar;
    ObjectRef norParent, unOpened;     // one of them shows
    ObjectRef workProcess, newWorks;   // so do these
    ObjectRef levelup, remake, Makes;  // the last holds the goods it makes
    Ref<BuildingFacts> Facts;
};
