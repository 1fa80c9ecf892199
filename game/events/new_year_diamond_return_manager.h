#pragma once
// New Year gives back a fifth of the diamonds that the player spends on his first seven days of the festival. He can
// take them from his eighth day on.
#include <array>

class NewYearDiamondReturnManager {
public:
    using Week = std::array<int, 7>;

    static bool IsInActivity();
    static void UpdateLoginDayNum();  // today is one of his days
    static int loginDays();
    static void CountSpent(int diamonds);                   // today
    static void SetConsumDiamond(int day, int DiamondNum);  // all that was spent on that day, from 1
    static Week spentByDay();
    static void ClearData();

    static int partOf(int diamonds);  // what of them comes back
    static int reward();
    static bool isOver() { return loginDays() > int(Week().size()); }  // nothing more is counted
    static bool isTaken();
    static void take();
};
