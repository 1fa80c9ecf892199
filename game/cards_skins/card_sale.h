#pragma once
// Stands below a list of the bag's cards. While it is on, a press on a card chooses it, and all chosen ones go at once.
//     <CardSale name="Sale" changed="refresh"/>     the list is drawn again
//     if (Sale->isOn()) return Sale->choose(card);
#include "engine/core/shared.h"
#include "engine/screen/widget.h"

struct CardData;

class CardSale : public Component {
public:
    std::string none;  // said if there is nothing to sell
    int most = 0;      // at once; 0: any number
    Event<> changed, sold;

    bool isOn() const { return Selling->shown(); }
    void choose(const Shared<CardData>& card);  // or no longer
    void stop() { turn(false); }

    void BtnOfQuicklySell();
    void BtnOfSureSell();
    void BtnOfCancelSell();
    DESCRIBED

private:
    void turn(bool on);
    ObjectRef Selling, quicklySellButton;
    Ref<Label> Price;
};

// Nobody pays for the best cards: who would give them away is asked first.
void sellAfterAsking(const Rows<CardData>& chosen, Action<> sell);
