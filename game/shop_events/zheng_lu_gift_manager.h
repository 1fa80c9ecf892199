#pragma once
// Diamonds after an early stage, on the way to the level of VIP that brings 峥麓.
#include "game/ui/base_panel.h"

class HeroStage;

class ZHENGluGiftManager : public BasePanel<ZHENGluGiftManager> {
public:
    static bool isWanted();  // he has neither the hero nor these diamonds
    void BtnOfBuyDiamondForVIP();
    DESCRIBED

private:
    void _OnPanelShown() override;
    Ref<HeroStage> Stage;
    ObjectRef btnBuy, Taken;
};
