#pragma once
// The hometown as a whole: a sign at each building, whose tap leads to it.
#include "game/hometown/home_records.h"
#include "game/ui/base_panel.h"
#include "game/ui/live_page.h"

class Box;
class Label;
class HomeBuilding;

// The name of a building, its level, how far its raising has come, or that it is locked; and over its roof what waits
// there.
class HomeUIUnit : public LivePage {
public:
    HomeBuildingType homeType = HomeBuildingType::指挥塔;
    DESCRIBED

private:
    void refresh() override;
    Ref<Label> buildName, buildLv, lockedName, opensAt;
    Ref<Box> slider;
    Ref<Image> waiting;
    ObjectRef display, process, locked, Bubble;
};

class HomeInfoPanel : public BasePanel<HomeInfoPanel> {
public:
    void Refresh();
    void OpenUnlockTips();
    void BtnOfBackToMain();
    void PressTown(bool down);
    void TapTown();
    void TapSign(HomeBuildingType type);
    DESCRIBED

protected:
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

private:
    void InitialWithUI();  // on the first visit
    Routine tellUnlocked();
    Ref<Label> topName;
    ObjectRef Signs;
    std::vector<Ref<HomeUIUnit>> uiPool;
    Ref<HomeBuilding> pressed;
    bool isTelling = false;
};
