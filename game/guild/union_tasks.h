#pragma once
// The guild's six daily tasks, and what their contribution brings on the same day.
#include "game/core/table_reader.h"
#include "game/guild/guild_data.h"

class UnionTasks {
public:
    enum Task { LogIn, Stages, Arena, Shop, GiveGold, GiveDiamonds, kTasks };
    static constexpr int kPrizes = 5;
    static constexpr int kMerit = 501, kFund = 502;  // what each brings, as the table of goods calls it

    static void lookUp();  // counts those that are done elsewhere
    static void finish(Task task);
    static int finished(Task task);
    static bool canTake(Task task);  // for each time that it was finished
    static bool isOver(Task task);   // until tomorrow
    struct Progress {
        int done, target;
    };
    static Progress progressOf(Task task);
    static void GetDailyReward(Task task);  // what the guild has of it is reported until the guild has heard it

    static int contribution();  // of today
    static bool isPrizeTaken(int prize);
    static bool isAnythingToTake();  // also for coming in today
    static void GetProgressReward(int prize);

    static void ClearData();  // a day begins
};
