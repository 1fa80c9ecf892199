#pragma once
// What the player pays counts for more than his VIP level. Whoever adds it up says so beside it:
//     static const TopUpCounter today(GiftRecord::SetTodayPay);
#include <functional>

struct TopUpCounter {
    TopUpCounter(std::function<void(int amount)> count);
};
void countTopUp(int amount);
