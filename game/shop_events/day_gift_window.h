#pragma once
// Reminds of the small packs that each day brings, and leads there.
#include "game/ui/base_panel.h"

class ActivityDayGift_Window : public BasePanel<ActivityDayGift_Window> {
public:
    void BtnOfBuy();
    void BtnOfExit() { HidePanelSelf(); }
    DESCRIBED
};
