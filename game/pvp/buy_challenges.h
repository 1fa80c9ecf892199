#pragma once
// Sells ten more fights in the arena, as often in a day as the player's VIP level allows, each time for more diamonds.
// The pages of the arena each have one inside.
#include "engine/core/action.h"
#include "engine/core/component.h"

class Label;

class PVPBuyChallengeNum : public Component {
public:
    static constexpr const char* SAVE_YET_BUY_TIMES = "pvpbn";
    static constexpr int EVERY_BUY_ADD_DIAMONDS = 100;

    void OnShow(Action<> Buy);  // what a purchase does; or says that there is none left today
    void BtnBuy();
    void BtnCancel() { object()->hide(); }
    static void ClearData();

    void onEnabled() override;
    void onDisabled() override;
    DESCRIBED

private:
    void count();
    Ref<Label> describTxt;
    int everyDayBuyTimes = 2, yetBuyTimes = 0, remainTimes = 0, consumeDiamond = 0;
    Action<> m_Buy;
};
