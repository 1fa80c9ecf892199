#pragma once
// The tasks of a player's first seven days.
class SevenDayDataManager {
public:
    static void CompleteHeroTask(int /*stars*/, int /*level*/, int /*times*/) {}
};
