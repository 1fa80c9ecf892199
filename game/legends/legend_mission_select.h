#pragma once
// The legends of four heroes. Each opens with its hero; until then it shows the way to him.
#include "game/ui/base_panel.h"

class LegendMissionSelect : public BasePanel<class LegendMissionSelect> {
public:
    static Global<int> selected;  // it is still there at the next visit
    void BtnOfSelectPanel(int id);
    void BtnOfEnterMission();
    void BtnOfLock();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override { RefreshUI(); }
    void RefreshUI();
    std::vector<ObjectRef> missionSelect, missionInfoPanel;
    ObjectRef unlockButton, enterMissionButton;
};
