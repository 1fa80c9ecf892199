#pragma once
// Work of a frame that other processors share with the game's thread: what it reads and writes must be its own until
// finish() returns.
#include <chrono>
#include <functional>

class Helpers {
public:
    static void add(std::function<void()> work, bool isLong = false);  // long: it is worth waking somebody for it
    static void finish() { finish(Time::max()); }  // the caller helps; then all that was added is done
    using Time = std::chrono::steady_clock::time_point;
    static bool finish(Time until);  // false: it was time, and the others go on
};
