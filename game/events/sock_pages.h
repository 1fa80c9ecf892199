#pragma once
// Socks full of wishes: in a festival's window, and on the old winter pages that developers open
#include "game/events/festival_page.h"
#include "game/events/sock_wishes.h"

class Label;

class SockPage : public FestivalPage {
public:
    void BtnOfWish();
    void BtnOfExchange(int i);
    DESCRIBED

protected:
    void refresh() override;
    virtual const SockWishes& wishes() const { return NewYearWishManager::wishes; }
    ObjectRef wishButton, exchangeTip;  // the tip stands in the button's place when there are no more wishes

private:
    std::vector<ObjectRef> Gifts;
    std::vector<int> awardId, awardNum, consumeNum;  // what comes for how many socks
    Ref<Label> totalCoins, remainTtimeText;
    ObjectRef wishButtonMask;  // over the button until the next wish
    ObjectRef Ready;           // on the button
};

// Wishes until `endTime`; the exchange stays open until `closeTime`.
class ChristmasActivity : public SockPage {
public:
    static Global<DateTime> endTime, closeTime;
    DESCRIBED

private:
    void refresh() override;
    const SockWishes& wishes() const override;
};
