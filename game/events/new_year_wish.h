#pragma once
// Every five hours of the festival a wish fills a sock. Socks are exchanged for gifts.
#include "engine/base/dates.h"

class NewYearWishManager {
public:
    static TimeSpan sinceWish();
    static bool CanShowRedpoint();  // the next wish can be made
    static bool wish();
    // Gives the goods for so many socks, if there are enough
    static bool exchange(int goods, int count, int socks);
};
