#pragma once
// Every five hours a wish fills a sock. Socks are exchanged for gifts.
#include <functional>

#include "engine/base/dates.h"

class SockWishes {
public:
    SockWishes(std::string lastWish, std::function<bool()> isOn);
    bool isDue() const;          // the next one can be made
    int secondsLeft() const;     // until then
    bool wish() const;           // false: it isn't due, or the event is over
    void TestResetWish() const;  // for developers: it is due in five seconds

    // Gives the goods for so many socks, if there are enough
    static bool exchange(int goods, int count, int socks);

private:
    TimeSpan sinceWish() const;
    std::string lastWish;  // its flag
    std::function<bool()> isOn;
};

// Those of a festival
struct NewYearWishManager {
    static const SockWishes wishes;
    static bool CanShowRedpoint() { return wishes.isDue(); }
};
