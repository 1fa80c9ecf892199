#pragma once
// What a player's hero is worth at a level, gear included. Foes are measured by it.
struct Strength {
    double life, attack, defence;
    int stars;
};
Strength expectedAt(double level);
