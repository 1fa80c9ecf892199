#pragma once
// Notices frames that take long: the game's own work and, if wanted, what it takes to put their pictures together. How
// long those take to draw depends on the machine, and isn't counted.
#include <functional>
#include <map>
#include <string>

#include "tests/players/play.h"

class FrameWatch {
public:
    FrameWatch(PlayedGame& play, std::function<std::string()> doing);  // which tells what happened in a frame
    void tell() const;

private:
    struct Slow {
        int count = 0;
        double longest = 0;
        std::string doing;  // in the longest one
    };
    void see(double milliseconds);
    std::function<std::string()> doing;
    std::map<std::string, Slow> slowFrames;  // by screen
    bool wasLoading = true;
};
