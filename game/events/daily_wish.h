#pragma once
// The festival's wishing wheel: eight prizes, each of which comes once. On each day of the festival it is filled anew,
// and the first turn is free.
#include "engine/core/action.h"
#include "game/events/festival_data.h"

struct PrizeWheelData;

struct WishWheel {
    std::vector<int> rewardsID, isGetRewards;  // its rows of the table, and 1 for those that are won
    int day = 0;                               // whole days until the festival ends
    int festival = 0;
    bool isFirstDraw = true;  // the free turn is left
    bool isAllGet() const;
};

class DailyWish {
public:
    static constexpr int kTurn = 300, kRefill = 200;  // diamonds
    static constexpr const char* SAVE_NationalDay = "FES_ND";

    static bool isOn();
    enum class Day { Same, First, Next };
    static Day ReadData();  // with a new day the wheel is full
    static WishWheel wheel();
    static bool CanShowRedpoint();

    // Takes the free turn or the price of one, and gives the prize. Gives back its place; -1: nothing has happened.
    static int draw(Action<> tooPoor);
    static bool refill(Action<> tooPoor);
    static void ClearData();
};
