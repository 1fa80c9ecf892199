#pragma once
// What an ordinary hero is worth at a level: as he is, and with the gear that players have by then. Gear is measured by
// the first, foes by the second.
struct Strength {
    double life, attack, defence;
    int stars;
};
Strength ordinaryAt(double level);
Strength expectedAt(double level);
