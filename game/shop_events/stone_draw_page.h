#pragma once
// The page of a draw that takes stones. What it may bring slides by, one group after the other.
#include "game/shop_events/summon_show.h"
#include "game/ui/live_page.h"

class PriceButton;
struct StoneDraw;

class StoneDrawPage : public LivePage {
public:
    void onEnabled() override;
    void onDisabled() override;
    void BtnOfCallOne();
    void BtnOfCallTen();
    DESCRIBED

protected:
    virtual const StoneDraw& draw() const = 0;
    virtual std::vector<int> showPool() const = 0;  // goods
    virtual std::string nameOf(int goods) const = 0;
    virtual SummonShow::Source source() const { return SummonShow::Source::Gate; }
    void refresh() override;

private:
    void show(const std::vector<GoodsInfo>& prizes);
    void CallFail();
    void SetGroup(ObjectRef group);
    void SwapIcon();

    int posIndex = 1;  // slides; an odd one takes the first group out
    float delatX = 0, moveTime = 0;
    ObjectRef cellParent1, cellParent2;
    Ref<Label> remainNumText, nextFreeText, Held;
    Ref<Button> Free;  // in place of the price
    Ref<PriceButton> One, Ten;
};
