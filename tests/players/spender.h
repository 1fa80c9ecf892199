#pragma once
// Spends what a player has, by the game's own rules and at its prices: heroes first, then what they wear.
struct Habits {
    bool raisesGear = true, usesRunes = true, usesCards = true, trainsSkills = true, summons = true, shops = true;
    bool spreadsLevels = true;  // else all experience goes to the first of the team
};
void spendAll(const Habits& habits);
