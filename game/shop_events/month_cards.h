#pragma once
// Month cards. One runs for thirty days and has a gift for each of them: card 0 gives diamonds, card 1 fragments of a
// hero whom the player chooses.
#include "game/shop_events/gift_center.h"

struct HeroData;

struct MonthCardSystem {
    static constexpr int kFragments = 20;            // a day
    static int CalculateCardReminingTime(int card);  // seconds; 0 or less: it doesn't run
    static bool QueryBoolGet(int card);              // today's gift was taken
    static bool canGet(int card);
    static bool HaveDebrisMonthCrad() { return CalculateCardReminingTime(1) > 0; }
    static int missing(int card);        // points of honour that it still waits for; 0: it runs, or can begin
    static bool canBegin(int card);
    static bool BuyMonthCard(int card);  // begins it, if that can be
    static bool GetMonthCard(int card, const Shared<HeroData>& whose = {});
};

// Their page in the gift center
class MonthCardManager : public GiftPage {
public:
    static bool CanShowRedpoint();
    void BtnBuyCard(int card);
    void BtnGetCard(int card);
    DESCRIBED

private:
    void refresh() override;
    std::vector<ObjectRef> Cards;
};
