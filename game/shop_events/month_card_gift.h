#pragma once
// Offers the month card with fragments, now and then, to who doesn't have it.
//     if (MonthCardGift::CanShowGift()) UIManagerBase::Instances()->OpenPanel(PanelName::MonthCardGift_Window);
#include "game/ui/base_panel.h"

class MonthCardGift : public BasePanel<MonthCardGift> {
public:
    static bool CanShowGift();
    static int GetShowCount();  // today
    static void ClearData();
    void BtnOfBuy();
    DESCRIBED

private:
    void _OnPanelShown() override;
};
