#pragma once
// Work of a frame that other processors share with the game's thread: what it reads and writes must be its own until
// finish() returns.
#include <functional>

class Helpers {
public:
    static void add(std::function<void()> work, bool isLong = false);  // long: it is worth waking somebody for it
    static void finish();  // the caller helps; then all that was added is done
};
