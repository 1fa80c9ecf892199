#pragma once
// Turns energy restorers into energy, as many a day as the VIP level allows.
#include "engine/core/shared.h"
#include "engine/screen/controls.h"
#include "game/ui/base_panel.h"

struct ItemData;

class UseEnergyPowerManager : public BasePanel<UseEnergyPowerManager> {
public:
    static constexpr const char* SAVE_USE_TIMES = "useene";
    static Global<Shared<ItemData>> EnergyPowerData;  // what will be used; set before the window is opened
    static Global<bool> IsFromPackage;

    static int RemainTimes();
    static void ClearData();

    void ClickAddOrReduce(int addOrReduceCount);  // 0: as many as possible
    void ClickSuerUse();
    void ClickCancel() { HidePanelSelf(); }
    DESCRIBED

private:
    void _OnPanelShown() override;
    void refresh();
    void draw();

    int ChoicedEnergyCount = 0, remainTimes = 0;
    Ref<Label> EnergyPowerName, EnergyPowerCount, EnergyCount, ChoiceEnergyPowerText;
    Ref<Image> EnergyPowerTile, EnergyPowerIcon;
    Ref<Slider> ChoiceEnergyPowerSlider;
    Ref<Button> BtnAdd, BtnReduce, BtnMax;
};
