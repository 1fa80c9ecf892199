#pragma once
constexpr int kLevelOfStar[] = {20, 30, 38, 46, 53, 60};  // the highest that heroes with one star, two ... reach

// What an ordinary hero is worth at a level: as he is, and with the gear that players have by then. Gear is measured by
// the first, foes by the second.
struct Strength {
    double life, attack, defence;
    int stars;
};
Strength ordinaryAt(double level);
Strength expectedAt(double level);

// The stars and the level that make a hero who fights for the other side a match for players of a level. He has no star
// more than his stage advises them to have: it would make each of his blows much harder.
struct Rival {
    int stars, level;
};
Rival rivalAt(double level, int advised);
