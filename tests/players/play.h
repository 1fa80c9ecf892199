#pragma once
// What the players here share. They play without a window, as fast as the machine goes, on the player folder that
// --data names. They begin at the login; --panel, --script and --full lead them elsewhere, with other things in the
// bag.
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "engine/base/device.h"
#include "engine/screen/input.h"

// The player's own dice: the game's draws don't change what he does.
inline std::mt19937 dice;
inline int roll(int sides) { return sides > 0 ? int(dice() % unsigned(sides)) : 0; }
template <class List>
auto& oneOf(List& list) {
    return list[size_t(roll(int(std::size(list))))];
}
bool oneIn(int times);

class Display;

class PlayedGame {
public:
    PlayedGame();
    ~PlayedGame();
    void begin();        // the program starts
    void restart();      // it ends and starts again
    bool getReady();     // from there to the hub, and on to where the options lead; false: there was no way
    bool beginInTown();  // both, without guides; it says if there was no way
    void frames(int count = 1, float seconds = 1 / 60.f);
    static bool isInHub();

    // The game wants to end or to start again; else it does
    std::function<void(const Device::Wishes&)> onWish = [this](auto&) { restart(); };
    double played = 0;                                 // seconds, by the device's clock
    std::function<void(double milliseconds)> onFrame;  // what the frame's own work took

private:
    bool hasGuides = true;  // of this start and all later ones
    bool reachHub();
    bool runScript();
    void drawInWindow();
    std::unique_ptr<Display> display;
    long frame = 0;
};

struct Target {
    ObjectRef thing;
    Vec2 at;
    std::string path;
};
std::vector<Target> targets();            // all that a press would reach now
std::string pathOf(const Object& thing);  // with the last of its parents
double megabytes();                       // what the program holds
double workingTime();                     // of the game's thread, in milliseconds
