#pragma once
// The daily lottery: a ring of prizes that is laid anew for each draw. It costs diamonds, and needs an hour of rest
// after each of the three draws of a day. The days are those of the device, which keeps the count.
#include "game/core/table_reader.h"

struct LotteryItemInfo;

class RotaryLottery {
public:
    static constexpr int MAX_LOTTERY_NUM = 3, NUM_OF_AWARD = 14, CD_TIME = 3600, costMoney = 50;
    static constexpr const char *SAVE_LOTTERY_TODAY_DATE = "lotteryTodayDate",
                                *SAVE_LOTTERY_REMAIN_TIMES = "lotteryRemainTimes",
                                *SAVE_LAST_SELECT_POS = "lotteryLastSelectPos", *SAVE_REMAIN_CD = "remainLotteryCD";

    static Rows<LotteryItemInfo> SelectAward();  // a ring; the better the fewer
    static int remainLotteryTimes();
    static int remainLotteryCD();  // seconds
    static int lastSelectPos();
    static bool canClearRemainCD();  // there is a film for it
    static void ClearRemainCD();     // who has seen one may draw at once
    // Takes the price and gives the prize. Gives back its place; -1: nothing has happened.
    static int Draw(const Rows<LotteryItemInfo>& ring);
};
