#pragma once
// The end of a guard fight, however it went: the goods that were picked up and the gold of the foes are the player's.
#include "game/ui/base_panel.h"

class GoodsTip;
class Label;
class PrizeUI;

class PoliceSuccessManager : public BasePanel<PoliceSuccessManager> {
public:
    void BtnExit();
    DESCRIBED

private:
    void _OnPanelCreated() override;
    void _OnPanelShown() override;
    void _OnPanelHidden() override;

    ObjectRef PoliceDropParent;
    std::vector<Ref<PrizeUI>> PoliceDropList;
    Ref<Label> PoliceDropCoin;
    Ref<GoodsTip> Tip;
};
