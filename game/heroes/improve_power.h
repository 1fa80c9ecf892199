#pragma once
// Counts up how much stronger the team or a hero has become, and goes by itself.
#include "engine/core/shared.h"
#include "engine/screen/widget.h"
#include "game/ui/base_panel.h"

struct HeroData;

class ImprovePowerManager : public BasePanel<ImprovePowerManager> {
public:
    static constexpr const char* SAVE_LAST_TOTAL_POWER = "lastP";  // in the settings store
    static Global<bool> intoBattle;                                // the team's power is shown, not that of one hero
    static Global<int> lastTotalPower, lastPower;
    static Global<Shared<HeroData>> role;

    // Whether the power rose: then open the window. Without a hero, or with one of the team, the team's counts.
    static bool OnShow(Shared<HeroData> role);
    static int CalculateTotalPower();

    void ShowPower();
    void OvrrideReturn() { BaseDebug("no return"); }  // the back key leaves it alone
    void onFrame() override;
    DESCRIBED

private:
    void _OnPanelShown() override { ShowPower(); }
    void leave();

    std::vector<Sprite> titleSprite;  // the team, a hero
    Ref<Image> title;
    Ref<Label> TotalPower, addPower;
    ObjectRef effect_Open, effect_Close, mainInfo;
    bool canShowPower = false;
    double since = 0;  // when it began to count
    int beginPower = 0, endPower = 0, deltaPower = 0;
};
