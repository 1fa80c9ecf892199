#pragma once
// A festival brings the falcon's supply box, once for each player. It opens once a day, a hundred days long.
#include "game/events/festival_page.h"

class HeroStage;

class SunzhuohongBox : public FestivalPage {
public:
    static void ReadOldData();
    static bool yetBuy();
    static void TestRepeatBuy();  // for developers: a new box, whatever the player had
    void BtnOfBuyBox();
    void BtnOfShowProbability();
    void onEnabled() override;
    DESCRIBED

private:
    void refresh() override;
    static void give();
    Ref<HeroStage> Stage;
    ObjectRef buyButton, Obtained;
};
