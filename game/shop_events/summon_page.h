#pragma once
// The summoning gate: a card for each kind of stone, and on its back what may come through.
#include "engine/screen/controls.h"
#include "game/ui/goods_info.h"
#include "game/ui/live_page.h"

class PriceButton;
class Tile;
struct HeroData;

class GateCard : public LivePage {
public:
    int box = 0;  // its single summon; ten at once come next
    void flip();
    void turn(bool toBack);  // at once
    void onEnabled() override;
    DESCRIBED

private:
    void refresh() override;
    ObjectRef Front, Back;
    Ref<Button> Free;  // in place of the price
    Ref<PriceButton> Single, Tenfold;
    Ref<Label> Held, FreeTime, freeColdDown;
    std::vector<Ref<Tile>> Best, Prizes;  // beside the gate, and on the back
};

class SummonPage : public LivePage {
public:
    void BtnOfGalaxyCall(int box);
    void BtnOfPreview(int box);
    void BtnOfTeach();
    void ClickChect(int card);
    void onEnabled() override;
    DESCRIBED

private:
    void refresh() override;
    void ShowAd();
    void welcome(const std::vector<GoodsInfo>& prizes);
    std::vector<Ref<GateCard>> chectsBox;
    Ref<Label> remainTimesText;
    ObjectRef Teach;
};
