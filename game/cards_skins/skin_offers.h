#pragma once
// The skin fragments that the tailors have today: twelve offers, and a legendary one whose discount the player draws.
// What is sold is paid and given by PurchaseConfirmManager, which tells the buy.
#include "game/core/table_reader.h"
#include "game/shop_events/shop_data.h"

struct SkinOffers {
    // ---- The twelve; the rarest come last
    static std::vector<ShopData>
    GetDailyGoodsData();                          // BuyMaxDaily is what is left of it. The first question draws them
    static bool MaxBuyNum(const ShopData& data);  // sold out
    static void RecordYeyBuyNum(const ShopData& shop);

    // ---- The legendary one
    static constexpr std::array ResetDebrisPrice{200, 300, 400, 500, 600, 700, 800, 900, 1000};  // diamonds, by draw
    static bool isCanRefresh();                                                                  // today's draw waits
    static void ExtractDiscount();                                                               // makes it
    static int resetPrice();                        // of the next draw after it
    static int resetsLeft();                        // today
    static bool ResetDebrisDiscount();              // pays and draws again; then it can be bought again
    static Shared<ShopData> CurrentLegendDebris();  // none if the table has lost it: then a draw waits
    static float DebrisDiscount();                  // .7: three tenths off
    static int legendPrice();
    static bool isLegendBought();
    static void RecordLegendBuyNum();

    static int getSkinID(int fragment);  // the skin that it is of; 0: none
    static void ClearData();             // a day begins
};
