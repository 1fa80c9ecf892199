#pragma once
// Fights against other players are counted by the week, which ends on Sunday. In its last hour they are settled, and
// nobody can begin another one.
#include <string>

class ArenaWeek {
public:
    static bool isWeekend();
    static bool isSettling();                   // and then tells the player
    static std::string timeLeft(int lastHour);  // until the end of that hour on Sunday: "2日3时59分"
};
