#pragma once
// The tasks of a player's first seven days. There are none yet.
class SevenDayDataManager {
public:
    static void CompleteHeroTask(int /*stars*/, int /*level*/, int /*times*/) {}
    static void CompleteConsumeTask(int /*goods*/, int /*count*/) {}
};
