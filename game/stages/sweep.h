#pragma once
// Sweeping a stage that was won with three stars: what a fight would give, for the same energy and a ticket. Paying,
// giving and counting are saved together.
//     Sweep::stage = map;
//     if (auto brought = Sweep::once()) show(*brought);
#include <optional>
#include <vector>

#include "engine/core/global.h"
#include "engine/core/shared.h"
#include "game/stages/map_data.h"

struct SweepYield {
    std::vector<MapDropThings> drops;
    int fragments = 0, gold = 0, experience = 0;
};

class Sweep {
public:
    static constexpr int kEnergy = 4;
    static Global<Shared<MapData>> stage;
    static int most();                        // in a row
    static bool isOverForToday();             // elite stages can be fought a few times a day
    static std::optional<SweepYield> once();  // none: the player was told what is missing
    static SweepYield free();                 // a film was watched instead
};
