#pragma once
// What the player has of the gift center, and what he has taken there: month cards, top-up gifts, small packs and what
// its further pages count. They share a save slot. What belongs to a day is gone when that is over.
#include "engine/base/dates.h"
#include "engine/core/action.h"
#include "engine/core/global.h"

class GiftRecord {
public:
    // ---- Month cards: 0 gives diamonds, 1 fragments
    static DateTime GetBuyDate(int card);  // its last moment
    static void SetBuyDate(int card);      // it begins today, and runs for thirty days
    static DateTime GetGetDate(int card);  // the day of its last gift
    static void SetGetDate(int card);      // today

    // ---- Gifts for what was topped up today
    static std::vector<int> GetGetList();
    static void SetGetList(int tier);
    static int GetTodayPay();
    static void SetTodayPay(int todayPay);  // so much more; not after the event's end
    static DateTime GetEndTime();

    // ---- Small packs of today
    static std::vector<int> GetPayState();
    static void SetPayState(int pack);

    // ---- Other pages
    static std::vector<int> GetRebateBuyState();
    static void SetRebateBuyState(int pack);
    static DateTime GetRebateEndTime();
    static bool haveOffersBegun();
    static void BeginOffers();  // what runs for a few days counts them from the first visit
    static int GetAdvanceBuyNum();
    static void SetAdvanceBuyNum(int buyNum);

    static void ResetData();  // reads it again at the next question
    static Global<Event<>> onChange;

private:
    struct OfDay {
        DateTime day;
        std::vector<int> taken;
        int pay = 0;
    };
    struct Fields {
        std::array<DateTime, 2> cardEnd, cardGot;
        OfDay tiers, packs;
        DateTime tiersEnd, rebateEnd;  // none: as long as an event runs, from now on
        std::vector<int> rebate;
        int advance = 0;
    };
    static OfDay today(const OfDay& last);
    static Fields& fields();
    static Fields read();
    static void save();
    static Global<std::optional<Fields>> kept;
};
